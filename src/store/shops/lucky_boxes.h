#pragma once
#include "goods/reword.h"
#include "shell/deeds.h"

// clang-format off
enum class HolyMoly_Item_Enum {
  초급상자, 중급상자, 고급상자, 최고급상자, 스피넬대박상자, 영혼석대박상자, 용병의징표대박상자, 어빌리티석대박상자, 코어상자,
  반짝이는초급상자, 반짝이는중급상자, 반짝이는고급상자, 반짝이는최고급상자, 반짝이는스피넬대박상자, 반짝이는영혼석대박상자,
  반짝이는용병의징표대박상자, 반짝이는어빌리티석대박상자, 반짝이는코어상자,
};
// clang-format on

// One prize of a box.
struct 홀리몰리상품 {
  Reword 재화타입;
  int 개수;
  int 확률;  // in percent

  _Reword_Item Goods() const { return {재화타입, 개수}; }
  bool IsJackpot() const { return 확률 == 1; }
};

// A box of the draw shop. The shining ones cost powder too.
struct LuckyBox {
  HolyMoly_Item_Enum type;
  int tickets, powder;
  std::vector<홀리몰리상품> prizes;
  std::optional<Deed> jackpot = {};

  static std::span<const LuckyBox> All();
  static const LuckyBox& Of(HolyMoly_Item_Enum type);

  bool IsShining() const { return powder > 0; }
  std::vector<_Reword_Item> Price() const;
  // The prize of a roll from 0 to 100. One on a boundary takes the earlier prize.
  const 홀리몰리상품& Rate_Result(double roll) const;
  // Pays, draws and credits the prize in one go. None where the player was told why not.
  const 홀리몰리상품* 뽑기() const;
};
