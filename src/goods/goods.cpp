#include "engine/base/log.h"
#include "engine/drawing/painter.h"
#include "goods/goods_kinds.h"
#include "server/service.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"

namespace {

constexpr std::string_view kSpinel = "spinel";

}  // namespace

void GameManager::Get_Reword(const std::vector<_Reword_Item>& rewordList) {
  // By index, and from a copy: what follows the goods may lengthen the list.
  for (size_t i = 0; i < rewordList.size(); ++i) {
    const _Reword_Item item = rewordList[i];
    if (const GoodsKind* kind = GoodsKind::Find(item.reword)) {
      kind->Credit(item.Count);
    } else {
      engine::Log("Goods of an unknown kind: " + engine::EnumName(item.reword));
    }
    GoodsKind::Announce(item);
  }
}

void GoodsKind::Announce(const _Reword_Item& item) {
  const GoodsKind* kind = Find(item.reword);
  if (kind && kind->tally) Game().PowersaveMode_Show_UI(item.Count, item.reword);
  Game().Info_Material_재화획득이벤트(item.Count, item.reword);
}

engine::Picture GameManager::Reword_EnumToImg(Reword reword) {
  const GoodsKind* kind = GoodsKind::Find(reword);
  return kind ? engine::Picture(kind->picture) : engine::Picture();
}

std::string Publiclibrary::PostRewordToName(Reword reword) {
  const GoodsKind* kind = GoodsKind::Find(reword);
  return std::string(kind && !kind->mail_name.empty() ? kind->mail_name : kSpinel);
}

Reword Publiclibrary::PostNameToReword(std::string_view Word) {
  const auto kinds = GoodsKind::All();
  const auto found = std::ranges::find(kinds, Word.empty() ? kSpinel : Word, &GoodsKind::mail_name);
  if (found != kinds.end()) return found->kind;
  engine::Log("Goods of an unknown name, taken as spinel: " + std::string(Word));
  return Reword::스피넬;
}

bool Publiclibrary::재화구매가능확인(Reword reword, const BigInteger& Count) {
  const GoodsKind* kind = GoodsKind::Find(reword);
  // What can't be held is paid in spinel.
  if (!kind || std::holds_alternative<std::monostate>(kind->amount())) kind = GoodsKind::Find(Reword::스피넬);
  return kind->Held() >= Count;
}

void Publiclibrary::재화값변동(Reword reword, const BigInteger& Count) { GameManager::Get_Reword({{reword, Count}}); }

BigInteger Publiclibrary::재화_현재보유개수(Reword reword) {
  const GoodsKind* kind = GoodsKind::Find(reword);
  return kind ? kind->Held() : 0;
}

// An operator knows the goods as players do.
static const ServiceEntry kMailNames([](backend::Options& options) {
  for (const GoodsKind& kind : GoodsKind::All()) {
    if (kind.mail_name.empty()) continue;
    backend::GoodsName& goods = options.goods.emplace_back(std::string(kind.mail_name));
    engine::Texts::Get().InBoth([&] { goods.known_as.push_back(GameManager::EnumToString(kind.kind)); });
  }
});
