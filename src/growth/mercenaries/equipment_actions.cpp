#include "growth/mercenaries/equipment_actions.h"

#include "engine/base/numbers.h"
#include "engine/base/random.h"
#include "goods/can_pay.h"
#include "goods/paid_action.h"
#include "shell/public_library.h"

using namespace engine;

namespace {

constexpr int kRatings = SoldierEquipment::kRatings;

SoldierEquipment& Record() { return Game().Of<SoldierEquipment>(); }
size_t ColumnOf(PieceSlot slot) { return static_cast<size_t>(slot) - 1; }
std::string Held(Reword kind) { return Publiclibrary::재화_현재보유개수(kind).str(); }

int& CountOf(const EquipmentPiece& piece) {
  return Record().아이템획득수량.at(piece.Index / kRatings).at(piece.Index % kRatings);
}
void Add(const EquipmentPiece& piece, int count) { CountOf(piece) = AddClamped(CountOf(piece), count); }

// Of grade S a whole set is kept, worn or not.
int SpareOf(const EquipmentPiece& piece) {
  const int set = piece.SlotType == PieceSlot::반지L ? 2 : 1;
  return std::max(CountOf(piece) - (piece.RatingType == PieceGrade::S ? set : TimesWorn(piece)), 0);
}

// The first whose running sum reaches a roll from 0 to 100; the last possible one where rounding leaves none.
size_t Roll(std::span<const float> percents) {
  const float roll = Chance("mercenary equipment").Range(0.f, 100.f);
  size_t last = 0;
  float sum = 0;
  for (size_t i = 0; i < percents.size(); ++i) {
    if (percents[i] == 0) continue;
    last = i;
    sum += percents[i];
    if (sum >= roll) break;
  }
  return last;
}

bool RunOnEquipment(PaidAction action, std::string_view done = {}) {
  if (!action.Run()) return false;
  if (!done.empty()) Publiclibrary::NoticePoPUP(EquipmentText(done));
  MercenariesChanged();
  return true;
}

}  // namespace

std::span<const EquipmentPiece> PiecesOf(SoldierType soldier) {
  const std::vector<EquipmentPiece>& all = Record().용병장비정보들;
  return {&all.at(IndexOf(soldier) * kPiecesEach), kPiecesEach};
}

const EquipmentPiece& PieceOf(SoldierType soldier, PieceSlot slot, PieceGrade grade) {
  return Record().용병장비정보들.at(IndexOf(soldier) * kPiecesEach + ColumnOf(KindFor(slot)) * kRatings +
                                    IndexOf(grade));
}

const EquipmentPiece* WornIn(SoldierType soldier, PieceSlot slot) {
  const int index = Record().장착장비.at(IndexOf(soldier)).at(ColumnOf(slot));
  return index < 0 ? nullptr : &Record().용병장비정보들.at(index);
}

int Get_아이템획득수량(const EquipmentPiece& piece) { return CountOf(piece); }

int TimesWorn(const EquipmentPiece& piece) {
  return static_cast<int>(std::ranges::count(Record().장착장비.at(IndexOf(piece.SoldierType)), piece.Index));
}

int WornOfGrade(SoldierType soldier, PieceGrade least) {
  return static_cast<int>(std::ranges::count_if(kAllSlots, [&](PieceSlot slot) {
    const EquipmentPiece* worn = WornIn(soldier, slot);
    return worn && worn->RatingType >= least;
  }));
}

int Get_장착칸강화수치(SoldierType soldier, PieceSlot slot) {
  return Record().장착칸강화수치.at(IndexOf(soldier)).at(ColumnOf(slot));
}

const EquipmentPiece& SlotStep(SoldierType soldier, int level) {
  return PiecesOf(soldier)[std::clamp(level, 0, kTopSlotLevel - 1)];
}

BigInteger SaleValue(SoldierType soldier) {
  BigInteger value;
  for (const EquipmentPiece& piece : PiecesOf(soldier)) {
    value += BigInteger(SpareOf(piece)) * 장비판매가격.at(IndexOf(piece.RatingType));
  }
  return value;
}

int ProcessingPrice(ProcessWith payment, int count) {
  constexpr int kCountATicket = 5, kSpinelEach = 2000;
  return payment == ProcessWith::Tickets ? count / kCountATicket : count * kSpinelEach;
}

std::optional<SpinelCounts> 스피넬가공(ProcessWith payment, int count) {
  SoldierEquipment& record = Record();
  const bool by_tickets = payment == ProcessWith::Tickets;
  const int price = ProcessingPrice(payment, count), tickets = by_tickets ? price : 0;
  Json log = by_tickets ? Json{{"티켓가공", count}, {"티켓", *record.스피넬가공티켓}}
                        : Json{{"스피넬가공", count}, {"스피넬", Held(Reword::스피넬)}};
  log["스피넬들"] = Json(std::vector<int>(record.가공된스피넬.begin(), record.가공된스피넬.end())).dump();
  SpinelCounts won{};
  PaidAction action{
      .conditions = {{record.스피넬가공티켓 >= tickets, InfoType::재화부족}}, .log = {"용병장비", log}, .change = [&] {
        record.스피넬가공티켓 -= tickets;
        for (int i = 0; i < count; ++i) ++won[Roll(스피넬가공확률)];
        for (size_t kind = 0; Property<int> & held : record.가공된스피넬) {
          held = AddClamped(*held, won[kind++]);
        }
      }};
  if (!by_tickets) action.price = {{Reword::스피넬, price}};
  return RunOnEquipment(action) ? std::optional(won) : std::nullopt;
}

std::optional<PieceCounts> 제작(const PieceOrder& order) {
  SoldierEquipment& record = Record();
  const bool all_kinds = order.spinel == PieceOrder::kAllKinds;
  const int64_t asked = order.most ? std::numeric_limits<int>::max() : order.count.value_or(0);
  SpinelCounts pieces{};  // from each kind of spinel
  int64_t total = 0;
  for (int kind = 0; kind < std::ssize(pieces); ++kind) {
    if (!all_kinds && kind != order.spinel) continue;
    pieces[kind] = static_cast<int>(std::clamp<int64_t>(asked, 0, record.가공된스피넬[kind] / kSpinelsAPiece));
    total += pieces[kind];
  }
  PieceCounts made{};
  const auto make = [&] {
    for (size_t kind = 0; kind < pieces.size(); ++kind) {
      for (int i = 0; i < pieces[kind]; ++i) {
        const size_t first = Chance("mercenary equipment").Range(0, SoldierEquipment::kPieceKinds) * size_t{kRatings};
        ++made[first + Roll(장비등장확률[kind])];
      }
      record.가공된스피넬[kind] -= pieces[kind] * kSpinelsAPiece;
    }
    for (size_t i = 0; const EquipmentPiece& piece : PiecesOf(order.soldier)) Add(piece, made[i++]);
  };
  const bool done =
      RunOnEquipment({.conditions = {{order.spinel >= 0, EquipmentText("알림_재화선택")},
                                     {!all_kinds || order.most, EquipmentText("알림_잘못된접근")},
                                     {order.count || order.most, EquipmentText("알림_수량입력")},
                                     {Get_용병강화레벨(order.soldier) > 0, EquipmentText("알림_용병선택")},
                                     {asked > 0, EquipmentText("알림_잘못된접근")},
                                     {total >= (order.most ? 1 : asked), InfoType::재화부족}},
                      .log = {"용병장비",
                              {{"제작", order.spinel},
                               {"수량", Json(record.아이템획득수량).dump()},
                               {"용병", EnumName(order.soldier)}}},
                      .change = make});
  return done ? std::optional(made) : std::nullopt;
}

PaidAction 선택장비장착(const EquipmentPiece& piece, PieceSlot slot) {
  const SoldierType soldier = piece.SoldierType;
  return {
      .conditions = {{Get_용병강화레벨(soldier) > 0, InfoType::선택불가},
                     {piece.SlotType == KindFor(slot), EquipmentText("알림_다른칸장비")},
                     {CountOf(piece) > 0, EquipmentText("알림_미획득장비")},
                     {WornIn(soldier, slot) != &piece && CountOf(piece) > TimesWorn(piece),
                      EquipmentText("알림_이미장착")}},
      .change =
          [&piece, soldier, slot] {
            Record().장착장비[IndexOf(soldier)][ColumnOf(slot)] = piece.Index;
            Record().장착아이템능력치적용();
          },
      .tell =
          [] {
            Publiclibrary::NoticePoPUP(EquipmentText("알림_장착완료"));
            MercenariesChanged();
          },
  };
}

bool 장착칸강화(SoldierType soldier, PieceSlot slot) {
  const int level = Get_장착칸강화수치(soldier, slot);
  return RunOnEquipment({.conditions = {{level < kTopSlotLevel, InfoType::최대강화}},
                         .price = {{Reword::용병의징표, SlotStep(soldier, level).SlotPrice}},
                         .log = {"용병장비",
                                 {{"칸강화", "O"},
                                  {"Index1", IndexOf(soldier)},
                                  {"Index2", ColumnOf(slot)},
                                  {"레벨", level},
                                  {"용징", Held(Reword::용병의징표)}}},
                         .change =
                             [&] {
                               ++Record().장착칸강화수치[IndexOf(soldier)][ColumnOf(slot)];
                               Record().장착아이템능력치적용();
                             },
                         .tell = [] { Publiclibrary::NoticePoPUP_Global(InfoType::강화성공); }});
}

bool 장비변환(const EquipmentPiece& from, const EquipmentPiece* to) {
  const EquipmentPiece& target = to ? *to : from;
  return RunOnEquipment({.conditions = {{CanPay({Reword::용병초월티켓, 1}), InfoType::재화부족},
                                        {to && to->RatingType == from.RatingType, EquipmentText("알림_장비선택")},
                                        {to != &from, EquipmentText("알림_중복선택")},
                                        {CountOf(from) > 0, EquipmentText("알림_수량부족")},
                                        {CountOf(from) > TimesWorn(from), EquipmentText("알림_해제후시도")}},
                         .price = {{Reword::용병초월티켓, 1}},
                         .log = {"용병장비",
                                 {{"변환", "O"},
                                  {"용초권", Held(Reword::용병초월티켓)},
                                  {"용병1", EnumName(from.SoldierType)},
                                  {"슬롯1", EnumName(from.SlotType)},
                                  {"등급", EnumName(from.RatingType)},
                                  {"용병2", EnumName(target.SoldierType)},
                                  {"슬롯2", EnumName(target.SlotType)}}},
                         .change =
                             [&] {
                               Add(from, -1);
                               Add(target, 1);
                             }},
                        "알림_변환완료");
}

bool 모두판매(SoldierType soldier) {
  const BigInteger value = SaleValue(soldier);
  return RunOnEquipment(
      {.conditions = {{value > 0, EquipmentText("알림_판매불가")}},
       .log = {"용병장비", {{"모두판매", "O"}, {"스피넬", Held(Reword::스피넬)}, {"비용", ClampTo<int64_t>(value)}}},
       .change =
           [&] {
             for (const EquipmentPiece& piece : PiecesOf(soldier)) Add(piece, -SpareOf(piece));
           },
       .gain = {{Reword::스피넬, value}}},
      "알림_판매완료");
}
