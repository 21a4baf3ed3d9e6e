#include "goods/chart_goods.h"

#include "server/charts/curves.h"

namespace {

// Amounts that are worth 1,000 spinel.
struct Worth {
  Reword goods;
  double amount;
};
constexpr Worth kWorth[] = {
    {Reword::스피넬, 1000},          {Reword::커버스톤, 1000},     {Reword::영혼석, 3000},
    {Reword::크리스탈, 750},         {Reword::찢어진비급서, 2000}, {Reword::유물잔해, 50},
    {Reword::이벤트재화, 50},        {Reword::이벤트코인, 50},     {Reword::이벤트재화2, 50},
    {Reword::어빌리티석, 25},        {Reword::용병의징표, 20},     {Reword::에테르, 60},
    {Reword::정령의기운, 55},        {Reword::시험의탑메달, 5},    {Reword::공적치, 5},
    {Reword::각성촉진제, 1},         {Reword::바친제물, 0.75},     {Reword::가공된크리스탈, 0.7},
    {Reword::홀리몰리뽑기티켓, 0.6}, {Reword::잔해가공품, 0.5},    {Reword::신비한알, 0.5},
    {Reword::전직포인트, 0.5},       {Reword::이벤트주사위, 0.5},  {Reword::무기강화권, 0.2},
    {Reword::빛나는제련석, 0.2},     {Reword::재설정권, 0.2},      {Reword::지혜의책, 0.2},
    {Reword::수련장이용권, 0.1},     {Reword::황금열쇠, 0.1},      {Reword::메리트권, 0.5},
    {Reword::디메리트권, 0.5},       {Reword::용병포인트, 0.1},    {Reword::암시장이용권, 0.1},
    {Reword::전직티켓, 0.05},        {Reword::펫초기화권, 0.05},   {Reword::각성비급초기화권, 0.05},
};

}  // namespace

static double AmountFor1000(Reword goods) {
  const auto worth = std::ranges::find(kWorth, goods, &Worth::goods);
  if (worth == std::end(kWorth)) throw std::invalid_argument("no worth for " + engine::EnumName(goods));
  return worth->amount;
}

int AmountWorth(Reword goods, double spinel) {
  return std::max(1, curves::Whole<int>(curves::Round(AmountFor1000(goods) * spinel / 1000, 2)));
}

double WorthOf(const _Reword_Item& item) {
  if (std::ranges::count(kWorth, item.reword, &Worth::goods) == 0) return 0;
  return item.Count.convert_to<double>() * 1000 / AmountFor1000(item.reword);
}

bool IsOfEvent(Reword kind) {
  return kind == Reword::이벤트재화 || kind == Reword::이벤트코인 || kind == Reword::이벤트주사위 ||
         kind == Reword::이벤트재화2;
}

Json GoodsName::Write(Reword goods) { return Publiclibrary::PostRewordToName(goods); }
void GoodsName::Read(const Json& json, Reword& goods) { goods = Publiclibrary::PostNameToReword(TextOf(json)); }
