#include "battle/monsters/creature.h"

#include "engine/base/log.h"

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

const Joint* FindJoint(const Piece& part, std::string_view name) {
  const auto found = std::ranges::find(part.joints, name, &Joint::name);
  return found == part.joints.end() ? nullptr : &*found;
}

// Where `inner` lies when its drawing is put at `outer`.
Joint Within(const Joint& outer, const Joint& inner) {
  return {.place = outer.Placed() * inner.place,
          .turn = outer.turn + (outer.scale < 0 ? -inner.turn : inner.turn),
          .scale = std::abs(outer.scale) * inner.scale * (outer.scale < 0 ? -1.f : 1.f)};
}

// The part and, unless it is bare, what it wears, from back to front, as they lie when the part is put at `place`.
void AddLayers(const std::vector<Piece>& all, const Piece& part, const Joint& place, bool bare, std::string& name) {
  const auto add = [&](const std::string& layer) { name += (name.empty() ? "" : "+") + layer; };
  for (const Piece& one : all) {
    if (&one == &part) {
      add(LayerName(part.drawing, place));
    } else if (!bare && std::ranges::count(part.worn, &one) > 0) {
      AddLayers(all, one, Within(place, *FindJoint(part, one.joint)), false, name);
    }
  }
}

}  // namespace

Creature PutTogether(std::string_view name, std::string_view parts, std::string_view colours, const Manner& manner) {
  std::vector<Piece> all;
  for (const auto word : std::views::split(parts, ' ')) {
    const std::string_view text(word);
    if (text.empty()) continue;
    const size_t equals = text.find('=');
    const std::string_view file = equals == std::string_view::npos ? text : text.substr(equals + 1);
    Piece& part = all.emplace_back();
    part.joint = text.substr(0, std::min(equals, text.find('/')));
    part.drawing = "creatures/" + std::string(file) + "?" + std::string(colours);
    part.joints = JointsOf(Picture(part.drawing));
  }
  const auto body = std::ranges::find(all, "body", &Piece::joint);
  if (body == all.end()) throw std::invalid_argument(std::string(name) + " has no body");

  for (size_t i = 0; i < all.size(); ++i) {
    if (KindOf(all[i].joint)) continue;
    const auto fits = [&](const Piece& part) { return FindJoint(part, all[i].joint) != nullptr; };
    const auto before = std::span(all).first(i) | std::views::reverse;
    const auto last = std::ranges::find_if(before, fits);
    const auto next = std::ranges::find_if(all.begin() + static_cast<ptrdiff_t>(i), all.end(), fits);
    if (last != before.end()) {
      last->worn.push_back(&all[i]);
    } else if (next != all.end()) {
      next->worn.push_back(&all[i]);
    }
  }

  Creature creature{.name = name, .manner = manner};
  std::string whole;
  const auto add = [&](const Piece& part, const Joint& joint, bool far) {
    const bool bare = far && !part.joint.starts_with(kFar);  // the second hand is empty
    std::string own;
    AddLayers(all, part, {}, bare, own);
    AddLayers(all, part, joint, bare, whole);
    const Limb::Kind kind = *KindOf(part.joint);
    const auto alike =
        std::ranges::count_if(creature.limbs, [&](const Limb& limb) { return limb.kind == kind && limb.far == far; });
    creature.limbs.push_back({kind, Picture(own), joint, far, static_cast<int>(alike)});
  };
  for (const bool far : {true, false}) {
    for (const Piece& part : all) {
      if (!KindOf(part.joint)) continue;
      if (&part == &*body) {
        if (!far) add(part, {}, false);
        continue;
      }
      const bool only_far = part.joint.starts_with(kFar);
      const std::string name = far && !only_far ? std::string(kFar) + part.joint : part.joint;
      if (far && !only_far && std::ranges::count(all, name, &Piece::joint) > 0) continue;  // it has one of its own
      if (!far && only_far) continue;
      for (const Joint& joint : body->joints) {
        if (joint.name == name) add(part, joint, far);
      }
    }
  }
  creature.whole = Picture(whole);
  return creature;
}
