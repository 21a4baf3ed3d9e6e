#include "goods/chart_goods.h"
#include "growth/mercenaries/mercenary_state.h"
#include "growth/mercenaries/soldier_equipment.h"
#include "server/charts/chart.h"
#include "server/charts/curves.h"

namespace {

using namespace curves;

using Equipment = SoldierEquipment::SoldierEquipmentData;

// The pieces are found by arithmetic: by mercenary, then necklace, earring and ring, then grades D to S.
std::vector<Equipment> MakeEquipment() {
  using Slot = SoldierEquipment::SlotType;
  using Ability = SoldierEquipment::AbilityType;
  constexpr std::pair<Slot, Ability> kKinds[] = {{Slot::목걸이, Ability::모험가최종데미지},
                                                 {Slot::귀걸이, Ability::현재무기치명타피해량},
                                                 {Slot::반지L, Ability::무기공격력퍼센트}};
  constexpr int kValues[SoldierEquipment::kRatings] = {8, 16, 32, 60, 110};
  std::vector<Equipment> rows;
  for (int soldier = 1; soldier <= SoldierEquipment::kSoldiers; ++soldier) {
    for (const auto& [slot, ability] : kKinds) {
      for (int rating = 0; rating < SoldierEquipment::kRatings; ++rating) {
        const bool best = rating + 1 == SoldierEquipment::kRatings;
        rows.push_back({.Index = static_cast<int>(rows.size()),
                        .RatingType = static_cast<SoldierEquipment::RatingType>(rating + 1),
                        .SoldierType = static_cast<SoldierType>(soldier),
                        .SlotType = slot,
                        .AbilityType = ability,
                        .AbilityValue = kValues[rating] * (20 + soldier) / 20,
                        .SetAbilityType = !best         ? SoldierEquipment::SetAbilityType::없음
                                          : soldier % 2 ? SoldierEquipment::SetAbilityType::용병공격력
                                                        : SoldierEquipment::SetAbilityType::용병치명타데미지,
                        .SetAbilityValue = best ? 40 + 4 * soldier : 0,
                        // The slots' levels: what each costs, in marks, and how much it raises the piece.
                        .SlotPrice = 500 * (rating + 1) * (rating + 1),
                        .SlotValue = 10 * (rating + 1)});
      }
    }
  }
  return rows;
}

const ChartOf<Equipment> kEquipment(
    "용병장비_v1", MakeEquipment, [](auto rows) { Game().Of<SoldierEquipment>().용병장비정보들 = std::move(rows); },
    [](auto& chart) {
      chart.Column("Index", &Equipment::Index)
          .template Column<MemberName>("RatingType", &Equipment::RatingType)
          .template Column<MemberName>("SoldierType", &Equipment::SoldierType)
          .template Column<MemberName>("SlotType", &Equipment::SlotType)
          .template Column<MemberName>("AbilityType", &Equipment::AbilityType)
          .Column("AbilityValue", &Equipment::AbilityValue)
          .Column("SlotPrice", &Equipment::SlotPrice)
          .Column("SlotValue", &Equipment::SlotValue)
          .template Optional<MemberName>("SetAbilityType", &Equipment::SetAbilityType)
          .Optional("SetAbilityValue", &Equipment::SetAbilityValue)
          .Needs(SoldierEquipment::kSoldiers * SoldierEquipment::kPieceKinds * SoldierEquipment::kRatings);
    });

using MercenaryRequest = MercenaryState::Solider_Request_struct;

std::vector<MercenaryRequest> MakeRequests() {
  struct Request {
    const char *title_ko, *title_en, *context_ko, *context_en;
    int strength, intellect, mentality;  // nine in all for the hardest, which three mercenaries just have
    Reword reward;
  };
  // Ten requests a grade, from the easiest.
  constexpr Request kRequests[] = {
      {"우물가의 짐 나르기", "Loads at the Well", "마을 우물까지 물통을 날라 주세요. 허리가 말을 듣지 않는답니다.",
       "Please carry the buckets up from the well. My back won't have it any more.", 2, 0, 0, Reword::스피넬},
      {"길 잃은 양 찾기", "The Stray Sheep", "울타리를 넘은 양 세 마리를 찾아 주세요. 한 마리는 아주 빠릅니다.",
       "Three sheep jumped the fence. Please find them. One of them is very fast.", 1, 1, 0, Reword::커버스톤},
      {"편지 대필", "A Letter to Write", "먼 곳의 아들에게 보낼 편지를 대신 써 주세요.",
       "Please write a letter for me, to my son far away.", 0, 2, 0, Reword::영혼석},
      {"밤 등불 지키기", "Keeper of the Lamp", "등대지기가 앓아누웠습니다. 하룻밤만 불을 지켜 주세요.",
       "The lighthouse keeper is ill. Keep the lamp burning for one night.", 0, 0, 2, Reword::유물잔해},
      {"장작 패기", "Firewood for Winter", "겨울이 오기 전에 장작을 쌓아 두어야 합니다.",
       "The wood has to be stacked before the winter comes.", 3, 0, 0, Reword::찢어진비급서},
      {"약초 고르기", "Sorting Herbs", "닮은 풀이 많아 눈이 밝은 분이 필요합니다. 하나는 독초입니다.",
       "They all look alike, so we need sharp eyes. One of them is poisonous.", 0, 2, 1, Reword::어빌리티석},
      {"시장 순찰", "Market Watch", "장날마다 주머니가 가벼워집니다. 시장을 한 바퀴 돌아 주세요.",
       "Purses grow light on market days. Please walk the stalls once or twice.", 1, 1, 1, Reword::용병의징표},
      {"고양이 구출", "Cat in the Tower", "종탑 꼭대기의 고양이가 사흘째 내려오지 않습니다.",
       "The cat has been on top of the bell tower for three days.", 1, 0, 2, Reword::크리스탈},
      {"빵집의 새벽", "Dawn at the Bakery", "축제 빵 삼백 개를 새벽까지 구워야 합니다.",
       "Three hundred festival loaves have to be baked by dawn.", 2, 0, 1, Reword::스피넬},
      {"아이들의 선생님", "Teacher for a Day", "하루만 아이들에게 글과 모험 이야기를 들려주세요.",
       "Teach the children for a day: letters first, adventures after.", 0, 2, 1, Reword::커버스톤},

      {"산길 호위", "Escort over the Pass", "상단이 고개를 넘습니다. 산적이 먼저 알고 있을지도 모릅니다.",
       "A caravan crosses the pass. The bandits may know of it already.", 3, 1, 1, Reword::스피넬},
      {"무너진 다리", "The Broken Bridge", "홍수에 끊긴 다리를 다시 놓아야 합니다.",
       "The flood took the bridge, and it has to be built again.", 4, 1, 0, Reword::커버스톤},
      {"폐광의 지도", "Map of the Old Mine", "버려진 광산의 갈림길을 빠짐없이 그려 주세요.",
       "Draw every fork of the abandoned mine, and come back out.", 1, 4, 0, Reword::크리스탈},
      {"늪지의 불빛", "Lights in the Marsh", "밤마다 늪에 떠오르는 불빛의 정체를 밝혀 주세요.",
       "Find out what the lights are that drift over the marsh at night.", 0, 2, 3, Reword::영혼석},
      {"늑대 무리", "The Wolf Pack", "목장을 노리는 늑대들을 숲 너머로 몰아내 주세요.",
       "Drive the wolves that eye our pasture back beyond the forest.", 4, 0, 1, Reword::용병의징표},
      {"옛 비석 해독", "The Old Inscription", "아무도 읽지 못하는 비석의 글을 옮겨 적어 주세요.",
       "Copy out the inscription that nobody here can read.", 0, 4, 1, Reword::찢어진비급서},
      {"유령선 조사", "The Empty Ship", "선원 없는 배가 항구에 닿았습니다. 식탁은 아직 따뜻합니다.",
       "A ship came in without a crew. The food on the table is still warm.", 1, 1, 3, Reword::유물잔해},
      {"훈련 교관", "Drill Instructor", "신병들에게 검을 쥐는 법부터 가르쳐 주세요.",
       "Teach the recruits, beginning with which end to hold.", 3, 0, 2, Reword::어빌리티석},
      {"밀수꾼의 창고", "The Smugglers' Store", "창고를 찾되 들키지는 마세요. 그들은 셋이 아니라 서른입니다.",
       "Find their store without being seen. There are thirty of them, not three.", 2, 2, 1, Reword::스피넬},
      {"눈 덮인 산장", "The Snowed-in Lodge", "눈에 갇힌 여행자들에게 식량을 전해 주세요.",
       "Bring food to the travellers who are snowed in.", 2, 0, 3, Reword::커버스톤},

      {"용의 둥지 정찰", "Scouting the Dragon's Nest", "알이 몇 개인지만 세어 주세요. 어미가 돌아오기 전에요.",
       "Only count the eggs. Do it before the mother is back.", 3, 3, 2, Reword::스피넬},
      {"봉인의 수호", "Guarding the Seal", "낡은 봉인이 버티는 동안 문 앞을 지켜 주세요.",
       "Stand before the gate for as long as the old seal must hold.", 2, 2, 4, Reword::바친제물},
      {"사라진 기사단", "The Lost Company", "북쪽 골짜기로 떠난 기사단이 돌아오지 않습니다.",
       "The company that rode to the northern valley has not returned.", 4, 2, 2, Reword::용병의징표},
      {"왕실 도서관의 밤", "Night in the Royal Library",
       "금서가 스스로 책장을 넘깁니다. 무엇을 읽고 있는지 알아 주세요.",
       "A forbidden book turns its own pages. Find out what it is reading.", 0, 5, 3, Reword::찢어진비급서},
      {"거인의 발자국", "Footprints of a Giant", "논밭에 연못만 한 발자국이 생겼습니다. 주인을 돌려보내 주세요.",
       "There are footprints as big as ponds in the fields. Send their owner home.", 6, 1, 1, Reword::커버스톤},
      {"심해의 종소리", "The Bell below the Sea", "가라앉은 도시의 종이 다시 울립니다.",
       "The bell of the sunken city has begun to ring again.", 1, 3, 4, Reword::영혼석},
      {"그림자 시장", "The Shadow Market", "하룻밤만 열리는 시장에서 도둑맞은 유물을 되사 오세요.",
       "Buy back a stolen relic at the market that opens for one night.", 1, 4, 3, Reword::유물잔해},
      {"성벽의 마지막 밤", "Last Night on the Wall", "새벽에 지원군이 옵니다. 그때까지 성벽을 지켜 주세요.",
       "Help arrives at dawn. Hold the wall until then.", 5, 1, 3, Reword::어빌리티석},
      {"별을 읽는 탑", "The Tower That Reads Stars", "탑의 현자가 내는 세 문제를 모두 풀어야 합니다.",
       "The sage of the tower asks three riddles, and all must be solved.", 0, 6, 3, Reword::크리스탈},
      {"잠든 왕의 행렬", "The Sleeping King's Procession", "왕의 관을 고향까지 모십니다. 밤에는 뒤를 돌아보지 마세요.",
       "Carry the king's coffin home. At night, do not look behind you.", 3, 1, 5, Reword::스피넬},
  };
  constexpr int kGradeSize = 10;
  constexpr int kHours[] = {12, 24, 36};
  constexpr double kWorth[] = {6000, 15000, 30000};
  std::vector<MercenaryRequest> rows;
  for (const Request& request : kRequests) {
    const int index = static_cast<int>(rows.size()), grade = index / kGradeSize;
    rows.push_back({.title_ko = request.title_ko,
                    .title_en = request.title_en,
                    .context_ko = request.context_ko,
                    .context_en = request.context_en,
                    .strength = request.strength,
                    .intellect = request.intellect,
                    .mentality = request.mentality,
                    .timer = kHours[grade],
                    .reward = Publiclibrary::PostRewordToName(request.reward),
                    .count = AmountWorth(request.reward, kWorth[grade]),
                    .rate = grade + 1});
  }
  return rows;
}

const ChartOf<MercenaryRequest> kRequests(
    "용병의뢰_v1", MakeRequests,
    [](auto rows) {
      for (int index = 0; MercenaryRequest & row : rows) row.index = index++;
      Mercenaries().Solider_Request_struct_List = std::move(rows);
    },
    [](auto& chart) {
      chart.Column("title_ko", &MercenaryRequest::title_ko)
          .Column("title_en", &MercenaryRequest::title_en)
          .Column("context_ko", &MercenaryRequest::context_ko)
          .Column("context_en", &MercenaryRequest::context_en)
          .Column("strength", &MercenaryRequest::strength)
          .Column("intellect", &MercenaryRequest::intellect)
          .Column("mentality", &MercenaryRequest::mentality)
          .Column("timer", &MercenaryRequest::timer)
          .Column("reward", &MercenaryRequest::reward)
          .Column("count", &MercenaryRequest::count)
          .Column("rate", &MercenaryRequest::rate)
          .Needs(8);  // seven in play, and one to follow a claim
    });

}  // namespace
