// What the player is told of his service's troubles.
#include "backend/line.h"
#include "backend/session.h"
#include "engine/objects/app.h"
#include "server/data_manager.h"
#include "server/game_clock.h"
#include "server/loading_text.h"
#include "server/play.h"
#include "server/service.h"
#include "shell/notices/connection_signs.h"
#include "shell/public_library.h"

using backend::Answer;
using backend::Line;

namespace {

// A server that is silent for so long is asked, and then the player is told.
constexpr double kAskAfter = 6, kTellAfter = 9;  // seconds; a closed chat polls every five

}  // namespace

void DataManager::Listen() {
  session_->overhears = [this](const Answer& answer) {
    disk_is_full_ = answer.code == Line::kDiskFull;
    if (!OwnService()) NoteWelcome(answer.body);
    if ((loading_ || IsInPlay()) && answer.code == Line::kMaintenance && !서버점검상태) Error_Check(answer);
    if (answer.code == Line::kForgotten || answer.code == Line::kNotInvited) {
      // What he has done since his last save is only here, so this device's rows are newer than any backup's.
      for (const TableName table : in_dates_ | std::views::keys) copy_.Taken(table, Now().AddMinutes(2));
    }
    if (answer.code == Line::kForgotten) Error(LoadingText("에러_서버되돌림_0"), LoadingText("에러_서버되돌림_1"));
    if (answer.code == Line::kNotInvited) Error(LoadingText("에러_초대_0"), LoadingText("에러_초대_1"));
    if (answer.code == Line::kMoved) Error(LoadingText("에러_다른기기_0"), LoadingText("에러_다른기기_1"));
    if (answer.code == Line::kNoRoom) Error(LoadingText("에러_정원_0"), LoadingText("에러_정원_1"));
    if (answer.code == Line::kBlocked) Error(LoadingText("에러_차단_0"), LoadingText("에러_차단_1"));
  };
  session_->while_waiting = [] {
    if (!engine::World::Exists()) return;
    ConnectionSigns::Get().waiting->Show();
    engine::App::HoldStill();
  };
}

// The answer to a sign-in. Where the operator has brought another hero to this device, what it keeps isn't his.
void DataManager::NoteWelcome(const Json& welcome) {
  const auto token = welcome.find("token");
  if (token == welcome.end() || !token->is_string()) return;
  KeepToken(현재서버, *token);
  FollowServer(현재서버, TextOf(welcome.value("address", Json())), *token);
  if (welcome.value("moved", Json()) != true || welcome.value("nickname", Json()) == copy_.Nickname()) return;
  copy_.Forget();
  std::filesystem::remove(FileFor(현재서버, "unsent.json"));
}

void DataManager::WatchConnection() {
  if (!IsInPlay() || quitting_ || OwnService()) return;
  if (session_->Silence() > kAskAfter && session_->Pending() == 0) session_->Send(backend::ServerTime());
  ConnectionSigns& signs = ConnectionSigns::Get();
  const bool is_silent = IsSilent();
  if (is_silent == signs.silent->IsOn()) return;
  signs.silent->Show(is_silent);
  Publiclibrary::NoticePoPUP(LoadingText(is_silent ? "알림_서버침묵" : "알림_서버복구"));
  if (!is_silent) GoesOn();  // who was silent for a minute has lost his place in the chat
}

bool DataManager::IsSilent() const { return session_ && !OwnService() && session_->Silence() > kTellAfter; }

bool DataManager::ServiceListens() {
  if (refused_for_now_) Server_Save(SaveTime::Soon);
  return !refused_for_now_ && !IsSilent();
}

std::string DataManager::Trouble() const {
  if (IsSilent()) return LoadingText("알림_서버필요");
  return disk_is_full_ ? LoadingText(OwnService() ? "알림_기기가득참" : "알림_서버가득참") : std::string();
}
