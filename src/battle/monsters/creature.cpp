#include "battle/monsters/creature.h"

using namespace engine;

namespace {

constexpr std::string_view kFar = "far_";

struct Piece {
  std::string joint, drawing;
  std::vector<Joint> joints;
  std::vector<const Piece*> worn;  // what is fixed to it
};

std::optional<Limb::Kind> KindOf(std::string_view joint) {
  if (joint.starts_with(kFar)) joint.remove_prefix(kFar.size());
  constexpr std::pair<std::string_view, Limb::Kind> kKinds[]{{"body", Limb::Kind::Body}, {"head", Limb::Kind::Head},
                                                             {"leg", Limb::Kind::Leg},   {"arm", Limb::Kind::Arm},
                                                             {"wing", Limb::Kind::Wing}, {"tail", Limb::Kind::Tail}};
  const auto* found = std::ranges::find(kKinds, joint, &std::pair<std::string_view, Limb::Kind>::first);
  if (found == std::end(kKinds)) return std::nullopt;
  return found->second;
}

const Joint* FindJoint(const Piece& piece, std::string_view name) {
  const auto found = std::ranges::find(piece.joints, name, &Joint::name);
  return found == piece.joints.end() ? nullptr : &*found;
}

// Where `inner` lies when its drawing is put at `outer`.
Joint Within(const Joint& outer, const Joint& inner) {
  return {.place = outer.Placed() * inner.place,
          .turn = outer.turn + (outer.scale < 0 ? -inner.turn : inner.turn),
          .scale = std::abs(outer.scale) * inner.scale * (outer.scale < 0 ? -1.f : 1.f)};
}

// The piece and, unless it is bare, what it wears, from back to front, as they lie when the piece is put at `place`.
void AddLayers(const std::vector<Piece>& all, const Piece& piece, const Joint& place, bool bare, std::string& name) {
  const auto add = [&](const std::string& layer) { name += (name.empty() ? "" : "+") + layer; };
  for (const Piece& one : all) {
    if (&one == &piece) {
      add(LayerName(piece.drawing, place));
    } else if (!bare && std::ranges::count(piece.worn, &one) > 0) {
      AddLayers(all, one, Within(place, *FindJoint(piece, one.joint)), false, name);
    }
  }
}

// Where the eyes and the mouth lie that the piece wears.
Rect EyesOn(const Piece& piece, const Joint& place) {
  Rect eyes;
  for (const Piece* worn : piece.worn) {
    const Joint at = Within(place, *FindJoint(piece, worn->joint));
    const bool looks = worn->joint == "eyes" || worn->joint == "mouth";
    eyes = Enclosing(eyes, looks ? Enclosing(at.Placed(), Picture(worn->drawing).Box()) : EyesOn(*worn, at));
  }
  return eyes;
}

std::vector<Piece> ReadPieces(std::string_view parts, std::string_view colours) {
  std::vector<Piece> all;
  for (const auto word : std::views::split(parts, ' ')) {
    const std::string_view text(word);
    if (text.empty()) continue;
    const size_t equals = text.find('=');
    const std::string_view file = equals == std::string_view::npos ? text : text.substr(equals + 1);
    Piece& piece = all.emplace_back();
    piece.joint = text.substr(0, std::min(equals, text.find('/')));
    piece.drawing = "creatures/" + std::string(file) + "?" + std::string(colours);
    piece.joints = JointsOf(Picture(piece.drawing));
  }
  return all;
}

// Gives what doesn't move by itself to the last piece with a joint for it, or else to the next.
void FixOn(std::vector<Piece>& all) {
  for (size_t i = 0; i < all.size(); ++i) {
    if (KindOf(all[i].joint)) continue;
    const auto fits = [&](const Piece& piece) { return FindJoint(piece, all[i].joint) != nullptr; };
    const auto before = std::span(all).first(i) | std::views::reverse;
    const auto after = std::span(all).subspan(i);
    if (const auto last = std::ranges::find_if(before, fits); last != before.end()) {
      last->worn.push_back(&all[i]);
    } else if (const auto next = std::ranges::find_if(after, fits); next != after.end()) {
      next->worn.push_back(&all[i]);
    }
  }
}

// Where the body carries a moving piece on the near side, or on the far one.
std::vector<Joint> PlacesOf(const std::vector<Piece>& all, const Piece& body, const Piece& piece, bool far) {
  if (&piece == &body) return far ? std::vector<Joint>() : std::vector<Joint>{{}};
  const bool only_far = piece.joint.starts_with(kFar);
  if (only_far && !far) return {};
  const std::string name = far && !only_far ? std::string(kFar) + piece.joint : piece.joint;
  if (name != piece.joint && std::ranges::count(all, name, &Piece::joint) > 0) return {};  // that side has its own
  std::vector<Joint> places = body.joints;
  std::erase_if(places, [&](const Joint& joint) { return joint.name != name; });
  return places;
}

}  // namespace

Rect Enclosing(const Matrix& place, const Rect& area) {
  const float right = area.x + area.width, bottom = area.y + area.height;
  const std::array corners{place * Vec2{area.x, area.y}, place * Vec2{right, area.y}, place * Vec2{area.x, bottom},
                           place * Vec2{right, bottom}};
  const auto [left, far_right] = std::ranges::minmax(corners | std::views::transform(&Vec2::x));
  const auto [low, high] = std::ranges::minmax(corners | std::views::transform(&Vec2::y));
  return {left, low, far_right - left, high - low};
}

Rect Enclosing(const Rect& a, const Rect& b) {
  if (a.IsEmpty() || b.IsEmpty()) return a.IsEmpty() ? b : a;
  const float left = std::min(a.x, b.x), top = std::min(a.y, b.y);
  return {left, top, std::max(a.x + a.width, b.x + b.width) - left, std::max(a.y + a.height, b.y + b.height) - top};
}

Rect Creature::Face() const {
  const auto head = std::ranges::find(limbs, Limb::Kind::Head, &Limb::kind);
  if (head == limbs.end()) return {whole.Box().x, whole.Box().y, whole.Box().width, whole.Box().height / 2};
  return Enclosing(head->joint.Placed(), head->picture.Box());
}

Creature PutTogether(std::string_view name, std::string_view parts, std::string_view colours, const Manner& manner) {
  std::vector<Piece> all = ReadPieces(parts, colours);
  FixOn(all);
  const auto body = std::ranges::find(all, "body", &Piece::joint);
  if (body == all.end()) throw std::invalid_argument(std::string(name) + " has no body");

  Creature creature{.name = name, .manner = manner};
  std::string whole;
  for (const bool far : {true, false}) {
    for (const Piece& piece : all) {
      const std::optional<Limb::Kind> kind = KindOf(piece.joint);
      if (!kind) continue;
      const bool bare = far && !piece.joint.starts_with(kFar);  // the second hand is empty
      int number = 0;
      for (const Joint& place : PlacesOf(all, *body, piece, far)) {
        std::string own;
        AddLayers(all, piece, {}, bare, own);
        AddLayers(all, piece, place, bare, whole);
        creature.limbs.push_back({*kind, Picture(own), place, far, number++});
        creature.eyes = Enclosing(creature.eyes, EyesOn(piece, place));
      }
    }
  }
  creature.whole = Picture(whole);
  return creature;
}
