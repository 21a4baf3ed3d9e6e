#pragma once
#include "engine/widgets/ui.h"
#include "social/chat/chat_channel.h"

// What the full view shows of one channel: its newest lines as bubbles, and the input. It is filled also while hidden.
class ChatPage : public engine::Component {
 public:
  static constexpr size_t kMostRows = 20;
  // `off` is the key of what it says without a channel.
  static ChatPage* Make(engine::Ui& ui, ChatChannel& channel, std::string off);

  void Add(const Chat_Struct& line);
  void AddWarning();  // that he writes too fast
  void Clear();
  void Title_Check(bool isNoticeActive);

  void Created() override;
  void Shown() override { to_end_ = true; }
  void LateFrame() override;

 private:
  void Chat();
  void Added(engine::Object& row, float from);
  void ShowState();

  engine::Part<ChatChannel> channel_;
  engine::Part<engine::Scroll> scroll_;
  engine::Part<engine::Input> input_;
  engine::Part<engine::Button> send_, rejoin_;
  engine::Part<engine::Text> why_out_;  // where lines leave no room for the note
  engine::Part<engine::Object> empty_;
  engine::Ref<engine::Object> warning_;
  std::deque<engine::Object*> rows_;
  std::string off_;
  std::string on_its_way_;  // the line that he has sent; it comes back to the field if it doesn't arrive
  bool notices_ = true, to_end_ = false;
};
