#pragma once
#include "shell/parts/ranking_list.h"

// How the rows of each ranked content show their scores.
//
//   ranking->Load(RankSource(RankItem::PVERankItem, kArenaRanking));
enum class RankItem {
  StageRankItem,
  TestTowerRankItem,  // the swordsman's path too
  PVERankItem,
  WisdomRankItem,
  ChallengeRankItem,
  SlimeEvasion_RankItem,
  CookieHouseBreaking_RankItem,
  SecretGate_RankItem,
  MiniGameRankItem,
  ForgottenSanctuary_RankItem,
};
// The caller may change it further, as by `most`.
RankingList::Source RankSource(RankItem item, std::string ranking);
