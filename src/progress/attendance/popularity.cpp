#include "progress/attendance/popularity.h"

#include "progress/attendance.h"
#include "server/game_clock.h"
#include "server/save.h"
#include "server/session.h"
#include "server/tables/codec.h"
#include "shell/game_manager.h"

namespace {

struct Decoration {
  int likes;
  const char *color, *frame;
};
constexpr Decoration kDecorations[] = {{200, "F8B0E4", "ui/frame?F8B0E4,FFFFFF"},
                                       {100, "F8C9B0", "ui/frame?F8C9B0,FF6F6F"},
                                       {30, "FFEDAA", "ui/frame?FFEDAA,FFB060"},
                                       {std::numeric_limits<int>::min(), "FFFFFF", nullptr}};

const Decoration& DecorationOf(int likes) {
  return *std::ranges::find_if(kDecorations, [likes](const Decoration& one) { return likes >= one.likes; });
}

}  // namespace

void InitOwnerList() {
  Attendance& likes = Game().Of<Attendance>();
  if (likes.Popularity_InitDay >= Now()) return;
  likes.owner_inDate_List.clear();
  likes.Popularity_InitDay = NextMonth();
  Save();
}

void Popularity_Check(std::function<void()> then) {
  if (!IsConnected()) return;
  Service().Send(backend::ReadOwnRows("Attendance"), [then](const backend::Answer& answer) {
    if (!answer.Success() || answer.Rows().empty()) return;
    ReadMember(answer.Rows()[0], "Popularity", Game().Of<Attendance>().Popularity);
    if (then) then();
  });
}

engine::Picture Get_Popularity_Img(int Count) {
  const char* frame = DecorationOf(Count).frame;
  return frame ? engine::Picture(frame) : engine::Picture();
}

std::string Get_Popularity_TextColor(int Count) { return DecorationOf(Count).color; }
