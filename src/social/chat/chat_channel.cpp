#include "social/chat/chat_channel.h"

#include "backend/requests/chat.h"
#include "server/session.h"
#include "shell/game_manager.h"
#include "shell/public_library.h"
#include "shell/texts_of.h"
#include "social/chat_notices.h"

using backend::Answer;

namespace {

constexpr int kNotIn = 403, kNoGuild = 412;

}  // namespace

void ChatChannel::Ask(backend::Request request, void (ChatChannel::*take)(const Answer&)) {
  Service().Send(std::move(request), [self = engine::Ref(this), visit = visit_, take](const Answer& answer) {
    if (self && self->visit_ == visit) (*self.*take)(answer);
  });
}

void ChatChannel::Fail(const char* notice) {
  state = State::Out;
  if (notice) Publiclibrary::NoticePoPUP(TextsOf{LocalTableType::CameraUI}(notice));
}

// --- Joining ---

void ChatChannel::Join() {
  ++visit_;
  polling_ = false;
  if (!IsConnected() || Service().Nickname().empty()) return Fail(nullptr);
  state = State::Joining;
  Ask(backend::ChatStatus(), &ChatChannel::SearchChannel);
}

void ChatChannel::SearchChannel(const Answer& status) {
  if (!status.Success()) return Fail(nullptr);
  if (status.body.at("chatServerStatus").at("chatServer") != "y") {
    state = State::Shut;
    return;
  }
  Ask(backend::ChatChannels(group_), &ChatChannel::Join_Channel);
}

void ChatChannel::Join_Channel(const Answer& channels) {
  if (channels.status == kNoGuild) {
    state = State::Off;
    return Entered({});
  }
  if (!channels.Success()) return Fail(nullptr);
  for (const Json& channel : channels.Rows()) {
    if (channel.at("joinedUserCount") >= backend::kChannelHasRoomBelow) continue;
    id_ = channel.at("inDate");
    return Ask(backend::ChatJoin(id_), &ChatChannel::TakeRecent);
  }
  Fail("채팅_접속불가알림");
}

void ChatChannel::TakeRecent(const Answer& answer) {
  if (!answer.Success()) return Fail("채팅_에러알림");
  number_ = answer.body.at("number");
  std::vector<Chat_Struct> recent;
  for (const Json& row : answer.Rows()) {
    if (auto line = Set_Chat_Struct(row)) recent.push_back(std::move(*line));
  }
  state = State::In;
  Entered(recent);
}

void ChatChannel::Leave() {
  if (state == State::In) Service().Send(backend::ChatLeave(id_));
  ++visit_;
  polling_ = false;
  state = State::Off;
}

// --- Lines ---

void ChatChannel::Send(const std::string& message, bool Is_Notice) {
  if (message.empty() || state != State::In) return;
  Ask(backend::ChatSend(id_, Add_Info_Message(message, Is_Notice)),
      Is_Notice ? &ChatChannel::TakeNoticeSent : &ChatChannel::TakeSent);
}

void ChatChannel::TakeSent(const Answer& answer) {
  TakeNoticeSent(answer);
  if (answer.TooManyRequests()) {
    TooFast();
  } else if (state == State::In && !answer.Success()) {
    Publiclibrary::NoticePoPUP_Global(InfoType::네트워크오류);
  }
  Sent(answer.Success());
}

void ChatChannel::TakeNoticeSent(const Answer& answer) {
  if (answer.code == backend::kChatOff) {
    state = State::Shut;
    return;
  }
  if (answer.status == kNotIn) return Fail("채팅_에러알림");
  sent_ |= answer.Success();  // nobody waits for a notice, so its failure is none of his
}

void ChatChannel::Poll() {
  sent_ = false;
  if (state != State::In || std::exchange(polling_, true)) return;
  Ask(backend::ChatPoll(id_, number_), &ChatChannel::TakeNews);
}

void ChatChannel::TakeNews(const Answer& answer) {
  polling_ = false;
  if (answer.status == kNotIn) return Fail(nullptr);
  if (!answer.Success()) return;  // the next poll asks for the same
  number_ = answer.body.at("number");
  for (const Json& row : answer.Rows()) {
    if (const auto line = Set_Chat_Struct(row)) {
      Heard(*line);
    } else if (row.at("nickname") == "") {
      Game().Of<ChatNotices>().Blocked(row.at("gamerInDate"));
    } else if (row.at("message") == "" && row.at("gamerInDate") != Service().InDate()) {
      Arrived(row.at("nickname"), row.at("gamerInDate"));
    }
  }
}
