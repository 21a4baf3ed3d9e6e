#include "goods/goods_kinds.h"

#include "battle/stage/stage.h"
#include "engine/base/numbers.h"
#include "events/event.h"
#include "events/event2.h"
#include "events/event_missions.h"
#include "events/minigames/marble/marble_board.h"
#include "growth/abilities/ability_state.h"
#include "growth/arcana/arcana.h"
#include "growth/arcana/artifact.h"
#include "growth/manuals/awakening_sword_info.h"
#include "growth/mercenaries/mercenary_state.h"
#include "growth/pets/pet_state.h"
#include "growth/relics/relics.h"
#include "growth/weapon/weapon.h"
#include "guild/guild_state.h"
#include "modes/challenges/challenge_stage.h"
#include "modes/challenges/teacher/teacher_wisdom_state.h"
#include "modes/dungeons/sanctuary/forgotten_sanctuary.h"
#include "modes/dungeons/training/training_center.h"
#include "modes/mine/mine_state.h"
#include "player/player_info.h"
#include "progress/mission.h"
#include "server/time_away.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"
#include "store/store.h"

namespace {

using enum Reword;
using Amount = GoodsKind::Amount;

template <auto member>
Amount In() {
  return &Game().Of(member);
}
Amount None() { return {}; }

void GainExp(const BigInteger& count) {
  auto& exp = Game().Of<PlayerInfo>().exp;
  exp = engine::ClampTo<uint64_t>(BigInteger(exp.Get() + count));
}

void GainElementExp(const BigInteger& count) { Game().Of<PlayerInfo>().Get_Property_Exp(engine::ClampTo<int>(count)); }

void GainOfflineTime(const BigInteger& minutes) { Game().Of<TimeAway>().unpaid += engine::ClampTo<int>(minutes); }

// An entry counts as used until one is granted.
template <auto used>
void GrantEntry(const BigInteger& count) {
  Game().Of(used) = count <= 0;
}

using Tally = std::optional<int>;
constexpr std::nullopt_t kSilent = std::nullopt;

constexpr GoodsKind kKinds[]{
    {골드, "money", "goods/gold", 0, Tally(0), In<&PlayerInfo::gold>},
    {스피넬, "spinel", "goods/spinel", 0, Tally(2), In<&PlayerInfo::spinel>},
    {커버스톤, "coverstone", "goods/cover_stone", 0, Tally(3), In<&PlayerInfo::coverStone>},
    {황금열쇠, "gold", "goods/golden_key", 2, kSilent, In<&Stage::GD_Ticket>},
    {EXP, "", "goods/exp", 0, Tally(1), None, GainExp},
    {유물잔해, "powder", "goods/relic_debris", 0, Tally(5), In<&Relics::CurrentPowder>},
    {수련장이용권, "training", "goods/training_pass", 2, kSilent, In<&TrainingCenter::TC_Ticket>},
    {영혼석, "soulstone", "goods/soulstone", 0, Tally(4), In<&PlayerInfo::SoulStone>},
    {바친제물, "offering", "goods/offering", 0, Tally(6), In<&Relics::Current_offering>},
    {무기강화권, "weaponticket", "goods/reinforcement_pass", 2, kSilent, In<&Weapon::Success_Pass>},
    {잔해가공품, "artifacts", "goods/processed_debris", 1, kSilent, In<&Relics::Artifacts>},
    {찢어진비급서, "swordpaper", "goods/torn_manual", 0, Tally(7), In<&PlayerInfo::SwordPaper>},
    {펫초기화권, "petskillinit", "goods/pet_reset", 2, kSilent, In<&PetState::Pet_Init_Ticket>},
    {어빌리티석, "abilitystone", "goods/ability_stone", 1, kSilent, In<&PlayerInfo::AbilityStone>},
    {디메리트권, "demeritticket", "goods/demerit", 2, kSilent, In<&AbilityState::Ability_DeMerit_Ticket>},
    {메리트권, "meritticket", "goods/merit", 2, kSilent, In<&AbilityState::Ability_Merit_Ticket>},
    {마일리지, "mileage", "goods/mileage", 1, kSilent, In<&Store::Mileage>},
    {용병의징표, "soldiermark", "goods/mercenary_mark", 0, Tally(8), In<&PlayerInfo::SoliderMark>},
    {전직티켓, "jobskillinit", "goods/job_reset", 2, kSilent, In<&PlayerInfo::Job_Init_Ticket>},
    {홀리몰리뽑기티켓, "holymoly", "goods/holy_moly", 1, kSilent, In<&Store::HolyMoly_Ticket>},
    {크리스탈, "crystal", "goods/crystal", 0, Tally(9), In<&PlayerInfo::Mine_Crystal>},
    {재설정권, "rollticket", "goods/reroll", 2, kSilent, In<&AbilityState::Ability_Roll_Ticket>},
    {가공된크리스탈, "processedcrystal", "goods/processed_crystal", 1, kSilent, In<&MineState::Processed_crystal>},
    {각성비급초기화권, "awakeninginit", "goods/secret_art_reset", 2, kSilent,
     In<&Awakening_SwordInfo::Awakening_Init_Ticket>},
    {빛나는제련석, "shiningstone", "goods/shining_stone", 2, kSilent, In<&Relics::ShiningStone>},
    {용병초월티켓, "soldierexchange", "goods/transfer", 2, kSilent, In<&MercenaryState::Soldier_Evolution_Ex_Ticket>},
    {각성촉진제, "accelerant", "goods/accelerant", 1, kSilent, In<&PlayerInfo::Accelerant>},
    {신비한알, "mysteriousegg", "goods/mysterious_egg", 1, kSilent, In<&PlayerInfo::MysteriousEgg>},
    {이벤트재화, "eventgoods", "goods/watermelon", 0, Tally(10), In<&Event::Event_Goods_Count>},
    {이벤트코인, "eventcoin", "goods/radu_coin", 0, Tally(11), In<&Event::Event_Coin_Count>},
    {이벤트주사위, "eventdice", "goods/dice", 0, Tally(12), In<&MarbleBoard::Event_Dice_Count>},
    {이벤트랜덤뽑기, "eventrandom", "goods/lucky_coin", 0, kSilent, In<&Event::Event_Random_Coin>},
    {백금화, "platinum", "goods/platinum", 0, Tally(13), In<&PlayerInfo::platinum>},
    {암시장이용권, "blackmarketticket", "goods/black_market", 2, kSilent, In<&AbilityState::BlackMarket_Ticket>},
    {닉네임변경권, "", "goods/name_change", 0, kSilent, None, nullptr, false},
    {정령의기운, "spiritenergy", "goods/spirit_energy", 2, kSilent, In<&Arcana::SpiritEnergy>},
    {시험의탑메달, "testtowermedal", "goods/tower_medal", 1, kSilent, In<&ChallengeStage::TestTower_Medal>},
    {에테르, "ether", "goods/ether", 0, Tally(14), In<&PlayerInfo::Ether>},
    {운명포인트, "destinypoint", "goods/destiny_point", 2, kSilent, In<&Arcana::DestinyPoint>},
    {속성경험치, "", "goods/element_exp", 0, kSilent, None, GainElementExp},
    {전직포인트, "jobpoint", "goods/job_point", 0, kSilent, In<&PlayerInfo::Job_Point>},
    {길드개인코인, "guildmycoin", "goods/guild_coin", 0, kSilent, In<&Mission::Guild_MyCoin>},
    {홀리몰리파우더, "holymolypowder", "goods/holy_moly_powder", 1, kSilent, In<&Store::HolyMoly_Powder>},
    {스태미나, "stamina", "goods/stamina", 0, kSilent, In<&Artifact::Stamina>},
    {이벤트특수재화, "eventspecialgoods", "goods/leaf_basket", 0, kSilent, In<&EventMissions::FallenLeafBasket>},
    {공적치, "exploit", "goods/honour", 0, kSilent, In<&ForgottenSanctuary::Exploit>},
    {오프라인시간, "offlinetime", "goods/offline_time", 0, kSilent, None, GainOfflineTime},
    {이벤트재화2, "eventgoods2", "goods/cherry_petal", 0, Tally(15), In<&Event2::Event_Goods_Count>},
    {지혜의동굴입장, "wisdomcave", "goods/wisdom_cave", 0, kSilent, None},
    {길드레이드입장, "guildrade", "goods/guild_raid", 0, kSilent, None, GrantEntry<&GuildState::Guild_Rade_Check>},
    {길드점령전입장, "guildwar", "goods/guild_war", 0, kSilent, None, GrantEntry<&ChallengeStage::Guildwar_EnterCheck>},
    {지혜의책, "wisdombook", "goods/wisdom_book", 0, Tally(16), In<&TeacherWisdomState::WisdomBook>},
    {용병포인트, "soldierpoint", "goods/mercenary_point", 2, kSilent, In<&MercenaryState::Soldier_Current_Point>},
};
// A row stands at its kind's number.
static_assert([] {
  for (size_t i = 0; i < std::size(kKinds); ++i) {
    if (static_cast<size_t>(kKinds[i].kind) != i) return false;
  }
  return true;
}());

}  // namespace

std::span<const GoodsKind> GoodsKind::All() { return kKinds; }

const GoodsKind* GoodsKind::Find(Reword kind) {
  const auto number = static_cast<size_t>(kind);
  return number < std::size(kKinds) ? &kKinds[number] : nullptr;
}

BigInteger GoodsKind::Held() const {
  BigInteger held;
  WithAmount([&](const auto& property) { held = property.Get(); });
  return held;
}

void GoodsKind::Credit(const BigInteger& count) const {
  if (credit) return credit(count);
  WithAmount([&]<typename Value>(engine::Property<Value>& property) {
    const BigInteger sum = std::max(BigInteger(property.Get() + count), BigInteger(0));
    if constexpr (std::same_as<Value, int>) {
      property = engine::ClampTo<int>(sum);
    } else {
      property = sum;
    }
  });
}

int HeldCount(Reword kind) { return engine::ClampTo<int>(Publiclibrary::재화_현재보유개수(kind)); }
