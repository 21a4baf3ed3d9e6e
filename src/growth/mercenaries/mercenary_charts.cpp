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
    const char *ending_ko, *ending_en;
  };
  // Ten requests a grade, from the easiest.
  constexpr Request kRequests[] = {
      {"우물가의 짐 나르기", "Loads at the Well", "마을 우물까지 물통을 날라 주세요. 허리가 말을 듣지 않는답니다.",
       "Please carry the buckets up from the well. My back won't have it any more.", 2, 0, 0, Reword::스피넬,
       "물통이 모두 올라왔습니다. 제 허리가 고맙답니다.", "Every bucket is up. My back sends its thanks."},
      {"길 잃은 양 찾기", "The Stray Sheep", "울타리를 넘은 양 세 마리를 찾아 주세요. 한 마리는 아주 빠릅니다.",
       "Three sheep jumped the fence. Please find them. One of them is very fast.", 1, 1, 0, Reword::커버스톤,
       "세 마리 모두 돌아왔습니다. 빠른 녀석이 일등입니다.", "All three are home. The fast one was home first."},
      {"편지 대필", "A Letter to Write", "먼 곳의 아들에게 보낼 편지를 대신 써 주세요.",
       "Please write a letter for me, to my son far away.", 0, 2, 0, Reword::영혼석,
       "아들이 답장했습니다. 누가 대신 써 줬냐고 묻네요.", "My son wrote back. He asks who really wrote it."},
      {"밤 등불 지키기", "Keeper of the Lamp", "등대지기가 앓아누웠습니다. 하룻밤만 불을 지켜 주세요.",
       "The lighthouse keeper is ill. Keep the lamp burning for one night.", 0, 0, 2, Reword::유물잔해,
       "불은 꺼지지 않았습니다. 온 마을의 나방이 고마워합니다.",
       "The lamp never went out. The moths are grateful, too."},
      {"장작 패기", "Firewood for Winter", "겨울이 오기 전에 장작을 쌓아 두어야 합니다.",
       "The wood has to be stacked before the winter comes.", 3, 0, 0, Reword::찢어진비급서,
       "장작이 가득 쌓였습니다. 이제 겨울더러 오라고 하세요.",
       "The wood is stacked. Now the winter may come, if it dares."},
      {"약초 고르기", "Sorting Herbs", "닮은 풀이 많아 눈이 밝은 분이 필요합니다. 하나는 독초입니다.",
       "They all look alike, so we need sharp eyes. One of them is poisonous.", 0, 2, 1, Reword::어빌리티석,
       "독초를 찾았습니다. 다행히 아무도 맛보지 않았습니다.", "The poisonous one is found. Nobody had to taste it."},
      {"시장 순찰", "Market Watch", "장날마다 주머니가 가벼워집니다. 시장을 한 바퀴 돌아 주세요.",
       "Purses grow light on market days. Please walk the stalls once or twice.", 1, 1, 1, Reword::용병의징표,
       "주머니가 묵직합니다. 도둑도 돈을 내고 사과를 샀습니다.",
       "The purses stayed heavy. Even the thief paid for his apple."},
      {"고양이 구출", "Cat in the Tower", "종탑 꼭대기의 고양이가 사흘째 내려오지 않습니다.",
       "The cat has been on top of the bell tower for three days.", 1, 0, 2, Reword::크리스탈,
       "고양이가 내려왔습니다. 그저 경치가 좋았답니다.", "The cat came down. It had only liked the view."},
      {"빵집의 새벽", "Dawn at the Bakery", "축제 빵 삼백 개를 새벽까지 구워야 합니다.",
       "Three hundred festival loaves have to be baked by dawn.", 2, 0, 1, Reword::스피넬,
       "이백구십구 개를 구웠습니다. 하나는 맛을 봐야 했거든요.", "There are 299 loaves. One had to be tasted."},
      {"아이들의 선생님", "Teacher for a Day", "하루만 아이들에게 글과 모험 이야기를 들려주세요.",
       "Teach the children for a day: letters first, adventures after.", 0, 2, 1, Reword::커버스톤,
       "아이들이 세 낱말을 배웠습니다. 검, 용, 그리고 \"또!\"",
       "They can spell three words now: sword, dragon, \"again\"."},

      {"산길 호위", "Escort over the Pass", "상단이 고개를 넘습니다. 산적이 먼저 알고 있을지도 모릅니다.",
       "A caravan crosses the pass. The bandits may know of it already.", 3, 1, 1, Reword::스피넬,
       "산적도 알고 있었습니다. 용병을 보더니 수레를 밀었지만요.",
       "The bandits did know. They took one look and helped push."},
      {"무너진 다리", "The Broken Bridge", "홍수에 끊긴 다리를 다시 놓아야 합니다.",
       "The flood took the bridge, and it has to be built again.", 4, 1, 0, Reword::커버스톤,
       "다리가 섰습니다. 강에는 밑으로 지나라고 일러 두었습니다.",
       "The bridge stands. The river was told to pass below it."},
      {"폐광의 지도", "Map of the Old Mine", "버려진 광산의 갈림길을 빠짐없이 그려 주세요.",
       "Draw every fork of the abandoned mine, and come back out.", 1, 4, 0, Reword::크리스탈,
       "지도가 완성됐습니다. 출구는 두 번 표시했습니다.", "The map is finished. The way out is marked twice."},
      {"늪지의 불빛", "Lights in the Marsh", "밤마다 늪에 떠오르는 불빛의 정체를 밝혀 주세요.",
       "Find out what the lights are that drift over the marsh at night.", 0, 2, 3, Reword::영혼석,
       "반딧불이였습니다. 그들도 마을 불빛이 궁금했답니다.",
       "They are fireflies. They had wondered about our lights, too."},
      {"늑대 무리", "The Wolf Pack", "목장을 노리는 늑대들을 숲 너머로 몰아내 주세요.",
       "Drive the wolves that eye our pasture back beyond the forest.", 4, 0, 1, Reword::용병의징표,
       "늑대들이 이사했습니다. 이제 양치기 개도 늦잠을 잡니다.",
       "The wolves have moved. Now even the dog sleeps late."},
      {"옛 비석 해독", "The Old Inscription", "아무도 읽지 못하는 비석의 글을 옮겨 적어 주세요.",
       "Copy out the inscription that nobody here can read.", 0, 4, 1, Reword::찢어진비급서,
       "옮긴 글을 학자가 읽었습니다. \"외상 사절\"이라는군요.", "A scholar has read the copy. It says: \"No credit.\""},
      {"유령선 조사", "The Empty Ship", "선원 없는 배가 항구에 닿았습니다. 식탁은 아직 따뜻합니다.",
       "A ship came in without a crew. The food on the table is still warm.", 1, 1, 3, Reword::유물잔해,
       "선원들은 주점에 있었습니다. 배의 요리가 맛없었답니다.", "The crew sat in the tavern. Their cook can't cook."},
      {"훈련 교관", "Drill Instructor", "신병들에게 검을 쥐는 법부터 가르쳐 주세요.",
       "Teach the recruits, beginning with which end to hold.", 3, 0, 2, Reword::어빌리티석,
       "이제 모두 손잡이를 잡습니다. 대개는요.", "They all hold the right end now. Most of the time."},
      {"밀수꾼의 창고", "The Smugglers' Store", "창고를 찾되 들키지는 마세요. 그들은 셋이 아니라 서른입니다.",
       "Find their store without being seen. There are thirty of them, not three.", 2, 2, 1, Reword::스피넬,
       "아무도 들키지 않았습니다. 서른 명은 아직 창고를 찾습니다.",
       "Nobody was seen. Thirty men still look for their store."},
      {"눈 덮인 산장", "The Snowed-in Lodge", "눈에 갇힌 여행자들에게 식량을 전해 주세요.",
       "Bring food to the travellers who are snowed in.", 2, 0, 3, Reword::커버스톤,
       "따뜻한 식량이 닿았습니다. 이제 아무도 내려오지 않습니다.", "The food arrived hot. Now nobody wants to leave."},

      {"용의 둥지 정찰", "Scouting the Dragon's Nest", "알이 몇 개인지만 세어 주세요. 어미가 돌아오기 전에요.",
       "Only count the eggs. Do it before the mother is back.", 3, 3, 2, Reword::스피넬,
       "알은 넷입니다. 하나는 벌써 깨어나 인사했습니다.", "There are four eggs. One has hatched, and waved."},
      {"봉인의 수호", "Guarding the Seal", "낡은 봉인이 버티는 동안 문 앞을 지켜 주세요.",
       "Stand before the gate for as long as the old seal must hold.", 2, 2, 4, Reword::바친제물,
       "봉인이 버텼습니다. 문 너머에서 잘 자라고 하더군요.",
       "The seal held. Something behind the gate said good night."},
      {"사라진 기사단", "The Lost Company", "북쪽 골짜기로 떠난 기사단이 돌아오지 않습니다.",
       "The company that rode to the northern valley has not returned.", 4, 2, 2, Reword::용병의징표,
       "기사단을 찾았습니다. 아무도 길을 묻지 않았답니다.", "The company is found. Nobody had wanted to ask the way."},
      {"왕실 도서관의 밤", "Night in the Royal Library",
       "금서가 스스로 책장을 넘깁니다. 무엇을 읽고 있는지 알아 주세요.",
       "A forbidden book turns its own pages. Find out what it is reading.", 0, 5, 3, Reword::찢어진비급서,
       "책은 제 이야기를 읽고 있었습니다. 결말은 비밀이랍니다.", "It was reading itself. It won't say how it ends."},
      {"거인의 발자국", "Footprints of a Giant", "논밭에 연못만 한 발자국이 생겼습니다. 주인을 돌려보내 주세요.",
       "There are footprints as big as ponds in the fields. Send their owner home.", 6, 1, 1, Reword::커버스톤,
       "거인은 집에 갔습니다. 발자국에는 이제 오리가 삽니다.",
       "The giant went home. Ducks live in his footprints now."},
      {"심해의 종소리", "The Bell below the Sea", "가라앉은 도시의 종이 다시 울립니다.",
       "The bell of the sunken city has begun to ring again.", 1, 3, 4, Reword::영혼석,
       "물고기들의 저녁 종이었습니다. 문어만 늦었습니다.",
       "It rings for the fishes' supper. Only the octopus was late."},
      {"그림자 시장", "The Shadow Market", "하룻밤만 열리는 시장에서 도둑맞은 유물을 되사 오세요.",
       "Buy back a stolen relic at the market that opens for one night.", 1, 4, 3, Reword::유물잔해,
       "유물을 되찾았습니다. 영수증은 해가 뜨자 사라졌습니다.",
       "The relic is ours again. The receipt vanished at sunrise."},
      {"성벽의 마지막 밤", "Last Night on the Wall", "새벽에 지원군이 옵니다. 그때까지 성벽을 지켜 주세요.",
       "Help arrives at dawn. Hold the wall until then.", 5, 1, 3, Reword::어빌리티석,
       "성벽을 지켰습니다. 지원군은 아침 식사에 맞춰 왔습니다.",
       "The wall held. Help came at dawn, in time for breakfast."},
      {"별을 읽는 탑", "The Tower That Reads Stars", "탑의 현자가 내는 세 문제를 모두 풀어야 합니다.",
       "The sage of the tower asks three riddles, and all must be solved.", 0, 6, 3, Reword::크리스탈,
       "세 문제를 모두 풀었습니다. 현자도 답은 둘만 알았답니다.", "All three are solved. The sage had known only two."},
      {"잠든 왕의 행렬", "The Sleeping King's Procession", "왕의 관을 고향까지 모십니다. 밤에는 뒤를 돌아보지 마세요.",
       "Carry the king's coffin home. At night, do not look behind you.", 3, 1, 5, Reword::스피넬,
       "왕은 고향에 잠드셨습니다. 뒤에서 고맙다고 하시더군요.",
       "The king is home. Somebody behind them said thank you."},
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
                    .ending_ko = request.ending_ko,
                    .ending_en = request.ending_en,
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
          .Optional("ending_ko", &MercenaryRequest::ending_ko)
          .Optional("ending_en", &MercenaryRequest::ending_en)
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
