#include "game_test.h"
#include "goods/goods_kinds.h"
#include "goods/material_guide.h"
#include "guild/guild_state.h"
#include "modes/challenges/challenge_stage.h"
#include "player/player_info.h"
#include "server/time_away.h"
#include "shell/public_library.h"

namespace {

class Goods : public GameTest {
 protected:
  PlayerInfo& player = game.Of<PlayerInfo>();
};

TEST_F(Goods, EveryKindWithAnAmountIsHeldByItselfAndStaysWithinItsLimits) {
  for (const GoodsKind& kind : GoodsKind::All()) {
    if (std::holds_alternative<std::monostate>(kind.amount())) continue;
    SCOPED_TRACE(engine::EnumName(kind.kind));
    const auto others = [&] {
      BigInteger sum = 0;
      for (const GoodsKind& other : GoodsKind::All()) {
        if (other.kind != kind.kind) sum += other.Held();
      }
      return sum;
    };
    const BigInteger before = Publiclibrary::재화_현재보유개수(kind.kind), before_others = others();
    GameManager::Get_Reword({{kind.kind, 7}, {kind.kind, -2}});
    EXPECT_EQ(Publiclibrary::재화_현재보유개수(kind.kind), before + 5);
    EXPECT_EQ(others(), before_others);
    EXPECT_TRUE(Publiclibrary::재화구매가능확인(kind.kind, before + 5));
    EXPECT_FALSE(Publiclibrary::재화구매가능확인(kind.kind, before + 6));

    Publiclibrary::재화값변동(kind.kind, engine::Power(10, 200));
    EXPECT_GE(kind.Held(), std::numeric_limits<int>::max());
    Publiclibrary::재화값변동(kind.kind, -engine::Power(10, 201));
    EXPECT_EQ(kind.Held(), 0);
  }
}

TEST_F(Goods, EveryKindIsKept) {
  const auto held = [this](const GoodsKind& kind) -> BigInteger {
    switch (kind.kind) {
      case Reword::EXP:
        return *game.Of<PlayerInfo>().exp;
      case Reword::속성경험치:
        return *game.Of<PlayerInfo>().FireExp + *game.Of<PlayerInfo>().WaterExp + *game.Of<PlayerInfo>().EarthExp +
               *game.Of<PlayerInfo>().WindExp;
      case Reword::오프라인시간:
        return static_cast<int>(*game.Of<TimeAway>().unpaid);
      case Reword::길드레이드입장:
        return game.Of<GuildState>().Guild_Rade_Check ? 0 : 1;
      case Reword::길드점령전입장:
        return game.Of<ChallengeStage>().Guildwar_EnterCheck ? 0 : 1;
      default:
        return kind.Held();
    }
  };
  SignIn();
  game.Of<PlayerInfo>().SelectSword.Quiet(Swordsmanship::더블어택);  // which has an element
  GameManager::Get_Reword({{Reword::길드레이드입장, -1}, {Reword::길드점령전입장, -1}});
  std::map<const GoodsKind*, BigInteger> kept;
  for (const GoodsKind& kind : GoodsKind::All()) {
    const bool only_shown = kind.kind == Reword::닉네임변경권 || kind.kind == Reword::지혜의동굴입장;
    if (only_shown) continue;
    const BigInteger before = held(kind);
    Publiclibrary::재화값변동(kind.kind, kind.kind == Reword::오프라인시간 ? 30 : 1);
    EXPECT_GT(held(kind), before) << engine::EnumName(kind.kind);
    kept[&kind];
  }
  for (auto& [kind, count] : kept) count = held(*kind);
  Save();
  Frames(1);
  KillAndRestart();
  for (const auto& [kind, count] : kept) EXPECT_EQ(held(*kind), count) << engine::EnumName(kind->kind);
}

// A new kind fails here until it has its name in enum_Reword.json, its row in material_guide.cpp, and the row's two
// texts in Info_Material.json.
TEST_F(Goods, EveryKindIsNamedAndExplained) {
  using enum Reword;
  const std::set<Reword> shown_only_on_their_screens{이벤트재화, 이벤트코인, 이벤트주사위,   이벤트랜덤뽑기,
                                                     전직포인트, 스태미나,   이벤트특수재화, 이벤트재화2};
  for (const auto language : {engine::Texts::Language::Korean, engine::Texts::Language::English}) {
    engine::Texts::Get().Select(language);
    for (const GoodsKind& kind : GoodsKind::All()) {
      SCOPED_TRACE(engine::EnumName(kind.kind));
      EXPECT_FALSE(GameManager::EnumToString(kind.kind).empty());
      const bool is_held = !std::holds_alternative<std::monostate>(kind.amount());
      const bool explained = is_held && !shown_only_on_their_screens.contains(kind.kind);
      EXPECT_EQ(!AboutGoods(kind.kind).use.empty(), explained);
      EXPECT_EQ(!AboutGoods(kind.kind).source.empty(), explained);
    }
  }
}

TEST_F(Goods, PicturesAreTheirOwn) {
  std::set<std::string> pictures;
  for (const GoodsKind& kind : GoodsKind::All()) {
    EXPECT_TRUE(GameManager::Reword_EnumToImg(kind.kind).Exists()) << engine::EnumName(kind.kind);
    EXPECT_TRUE(pictures.emplace(kind.picture).second) << engine::EnumName(kind.kind);
  }
}

TEST_F(Goods, EntriesAreGivenBackByAPositiveCountOnly) {
  for (const int count : {0, 1, -1, 5}) {
    GameManager::Get_Reword({{Reword::길드레이드입장, count}, {Reword::길드점령전입장, count}});
    EXPECT_EQ(game.Of<GuildState>().Guild_Rade_Check, count <= 0);
    EXPECT_EQ(game.Of<ChallengeStage>().Guildwar_EnterCheck, count <= 0);
  }
}

TEST_F(Goods, AreAnnouncedOneByOneAfterTheirCredit) {
  const auto unknown = static_cast<Reword>(GoodsKind::All().size());
  std::vector<std::string> heard, tallied;
  const auto gain = game.Info_Material_재화획득이벤트.Follow([&](const BigInteger& count, Reword kind) {
    heard.push_back(engine::EnumName(kind) + " " + count.str() + " of " + std::to_string(player.spinel));
  });
  const auto tally = game.PowersaveMode_Show_UI.Follow(
      [&](const BigInteger& count, Reword kind) { tallied.push_back(engine::EnumName(kind) + " " + count.str()); });
  GameManager::Get_Reword(
      {{Reword::스피넬, 5}, {Reword::수련장이용권, 1}, {Reword::스피넬, -2}, {Reword::닉네임변경권, 1}, {unknown, 4}});
  EXPECT_EQ(heard, (std::vector<std::string>{"스피넬 5 of 5", "수련장이용권 1 of 5", "스피넬 -2 of 3",
                                             "닉네임변경권 1 of 3", engine::EnumName(unknown) + " 4 of 3"}));
  EXPECT_EQ(tallied, (std::vector<std::string>{"스피넬 5", "스피넬 -2"}));
}

TEST_F(Goods, WhatHasNoAmountIsPaidInSpinel) {
  player.spinel = 3;
  for (const Reword kind : {Reword::EXP, Reword::오프라인시간, Reword::길드레이드입장, static_cast<Reword>(-1)}) {
    EXPECT_TRUE(Publiclibrary::재화구매가능확인(kind, 3));
    EXPECT_FALSE(Publiclibrary::재화구매가능확인(kind, 4));
    EXPECT_EQ(Publiclibrary::재화_현재보유개수(kind), 0);
  }
}

TEST(MailNames, MapBackToTheirGoods) {
  for (size_t kind = 0; kind < engine::EnumCount<Reword>(); ++kind) {
    const auto goods = static_cast<Reword>(kind);
    const bool nameless = goods == Reword::EXP || goods == Reword::닉네임변경권 || goods == Reword::속성경험치;
    EXPECT_EQ(Publiclibrary::PostNameToReword(Publiclibrary::PostRewordToName(goods)),
              nameless ? Reword::스피넬 : goods)
        << kind;
  }
  EXPECT_EQ(Publiclibrary::PostNameToReword("money"), Reword::골드);
  EXPECT_EQ(Publiclibrary::PostNameToReword("gold"), Reword::황금열쇠);
  for (const std::string_view unknown : {"Gold", "exp", ""})
    EXPECT_EQ(Publiclibrary::PostNameToReword(unknown), Reword::스피넬);
  EXPECT_EQ(Publiclibrary::PostRewordToName(static_cast<Reword>(-1)), "spinel");
}

}  // namespace
