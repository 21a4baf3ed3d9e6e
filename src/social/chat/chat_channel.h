#pragma once
#include "engine/objects/object.h"
#include "social/chat/chat_line.h"

namespace backend {
struct Answer;
struct Request;
}  // namespace backend

// The player's place in one group of channels, the public one or his guild's. It has no screen.
class ChatChannel : public engine::Component {
 public:
  enum class State {
    Off,  // not asked for, left, or he has no guild
    Joining,
    In,
    Out,   // by a fault, or dropped by the service: he may try again
    Shut,  // the operator has switched the chat off: he may try again
  };
  explicit ChatChannel(std::string group) : group_(std::move(group)) {}

  void Join();  // finds a channel with room; answers to what was asked before are dropped
  void Leave();
  void Send(const std::string& message, bool Is_Notice = false);
  void Poll();
  bool IsPolling() const { return polling_; }
  bool HasSent() const { return sent_; }  // since the last poll, which brings his own lines too

  engine::Property<State> state;
  engine::Signal<const std::vector<Chat_Struct>&> Entered;  // with the recent lines
  engine::Signal<const Chat_Struct&> Heard;
  engine::Signal<std::string /*nickname*/, std::string /*id*/> Arrived;  // another player
  engine::Signal<> TooFast;
  engine::Signal<bool /*arrived*/> Sent;  // his own line, after `Send` and in its order

 private:
  void Ask(backend::Request request, void (ChatChannel::*take)(const backend::Answer&));
  void SearchChannel(const backend::Answer& status);
  void Join_Channel(const backend::Answer& channels);
  void TakeRecent(const backend::Answer& answer);
  void TakeSent(const backend::Answer& answer);
  void TakeNoticeSent(const backend::Answer& answer);
  void TakeNews(const backend::Answer& answer);
  void Fail(const char* notice);

  std::string group_, id_;
  int64_t number_ = 0;  // of the last line that he has
  int visit_ = 0;       // counts joining and leaving, to know stale answers
  bool polling_ = false, sent_ = false;
};
