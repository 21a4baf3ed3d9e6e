#include "social/chat/chat_page.h"

#include "battle/hero/player_figure.h"
#include "engine/motion/tween.h"
#include "engine/objects/repeat.h"
#include "progress/attendance/popularity.h"
#include "server/session.h"
#include "shell/game_manager.h"
#include "shell/parts/empty_note.h"
#include "shell/parts/grades.h"
#include "shell/parts/lines.h"
#include "shell/public_library.h"
#include "shell/sound_manager.h"
#include "shell/texts_of.h"
#include "social/chat_notices.h"
#include "social/players/profile.h"

using namespace engine;

namespace {

constexpr const char* kTexts = "메인채팅프리팹";
constexpr float kFace = 84, kSlide = 120;
constexpr Color kOwnColor = Color::Hex(0xff8600), kNoticeColor = Color::Hex(0xa0a4f0), kBlossom = Color::Hex(0xff9ac8);

// By RankingToSprite.
struct Border {
  uint32_t color;
  const char* badge = "";
};
constexpr Border RankingBorders[]{{0xffd24a, "🥇"}, {0xd8e0f4, "🥈"}, {0xf0a070, "🥉"},
                                  {0xff6a6a, "👑"}, {0xd08cff, "⭐"}, {0x6ab8ff},
                                  {0x62e0b4},       {0xb8d870},       {0x8890b8}};

// One line.
struct Chat_Item : Component {
  Part<Text> 채팅Text;
  ServerTime Time;
  std::string player;
  bool isTitleOn = false;  // a notice

  void Shown() override {
    constexpr double kEvery = 10;
    Start(NowAndEvery(kEvery, [this] { 채팅Text->Set(SetLastLoginString(Time)); }));
  }
};

Text* Words(Ui& ui, std::string words, const TextLook& look) {
  Text* text = PlainLines(ui, look);
  text->Set(std::move(words));
  return text;
}

void Sender(Ui& ui, const Chat_Struct& line) {
  const Border& border = RankingBorders[RankingToSprite(line.TestTowerRanking)];
  Button* Profile_Oepn = ui.Button({TintedFrame(Color::Hex(border.color)), {}}, {.width = kFace, .height = kFace}, [&] {
    FaceOfPlayer(ui, kFace - 8)->Show(line.costume);
    ui.Image(Get_Popularity_Img(line.Popularity), {.width = kFace + 10, .height = kFace + 10});
    if (*border.badge) ui.Image(border.badge, {.width = 34, .height = 34, .anchor = {1, 1}, .offset = {6, 6}});
  });
  Profile_Oepn->object().name = "Profile_Oepn";
  Profile_Oepn->OnClick([line] { OpenProfile({line.NickName, line.Owner_InDate, line.costume}); });
}

void Bubble(Ui& ui, Chat_Item& item, const Chat_Struct& line, bool own) {
  const std::string title = line.job ? Format("{0}[{1}]", line.NickName, GameManager::EnumToString(*line.job))
                                     : Format("[{0}]", ui.Find("알림"));
  const Color liked = Color::Hex(static_cast<uint32_t>(std::stoul(Get_Popularity_TextColor(line.Popularity), {}, 16)));
  const Color color = !line.job ? kNoticeColor : own ? kOwnColor : liked;
  const bool blossoms = line.costume.Chat_Window_Num == 1;
  const PanelLook look = blossoms ? TintedCard(kBlossom) : own || !line.job ? TintedCard(color) : theme::kCard;
  ui.Column({.grow = 1, .gap = 4, .across = own ? Across::End : Across::Start}, [&] {
    Words(ui, title, theme::Colored(theme::kNote, color));
    ui.Panel(look, {.flow = Flow::Column, .padding = {16, 10}}, [&] {
      Words(ui, line.job ? line.Context : Format(ui.Find("닉네임포함메세지"), line.NickName, line.Context),
            theme::kBody);
      if (blossoms) ui.Image("🌸", {.width = 28, .height = 28, .anchor = {1, 0}, .offset = {22, -18}, .apart = true});
    });
    item.채팅Text = ui.Text({}, theme::kNote);
  });
}

}  // namespace

ChatPage* ChatPage::Make(Ui& ui, ChatChannel& channel, std::string off) {
  return ui.Part<ChatPage>({.flow = Flow::Column, .gap = 12, .fill = true}, [&](ChatPage& page) {
    page.channel_ = &channel;
    page.off_ = std::move(off);
    ui.Panel(theme::kWell, {.height = 0, .grow = 1, .padding = 4}, [&] {
      page.scroll_ = ui.Scroll({.gap = 10, .padding = 12, .fill = true}, [] {});
      page.empty_ = EmptyNote(ui, "💬", "조용함");
    });
    page.why_out_ = ui.Text({}, theme::kCentered);
    page.rejoin_ = ui.Button("🔌", "재접속", theme::kGold, {.height = 64});
    ui.Panel(theme::kCard, {.flow = Flow::Row, .gap = 10, .padding = 8}, [&] {
      page.input_ = ui.Input("입력", kLongestChatLine, {.height = 64, .grow = 1});
      page.send_ = ui.Button("보내기", theme::kGold, {.width = 140, .height = 64});
    });
  });
}

void ChatPage::Created() {
  WhileShown(channel_->state, [this](ChatChannel::State) { ShowState(); });
  const auto give_back = [this] {
    if (!on_its_way_.empty()) input_->Set(std::exchange(on_its_way_, {}) + input_->Get());
  };
  WhileAlive(channel_->state.Changed, [give_back](ChatChannel::State) { give_back(); });
  WhileAlive(channel_->Sent, [this, give_back](bool arrived) { arrived ? on_its_way_.clear() : give_back(); });
  WhileShown(input_->Confirmed, [this](const std::string&) { Chat(); });
  WhileAlive(Game().Of<ChatNotices>().Blocked, [this](const std::string& player) {
    std::erase_if(rows_, [&](Object* row) {
      const bool his = row->Get<Chat_Item>()->player == player;
      if (his) row->Destroy();
      return his;
    });
    ShowState();
  });
  send_->OnClick([this] { Chat(); });
  rejoin_->OnClick([this] { channel_->Join(); });
}

void ChatPage::ShowState() {
  using enum ChatChannel::State;
  const ChatChannel::State state = channel_->state;
  const bool may_rejoin = state == Out || state == Shut;
  rejoin_->object().Show(may_rejoin);
  to_end_ = to_end_ || may_rejoin;  // the button takes its room from the lines
  send_->SetInteractable(state == In);
  empty_->Show(rows_.empty());
  const std::string key = state == In && OwnService() ? "혼자"
                          : state == In               ? "조용함"
                          : state == Joining          ? "접속중"
                          : state == Out              ? "끊김"
                          : state == Shut             ? "꺼짐"
                                                      : off_;
  for (Text* text : {empty_->GetBelow<Text>(true), why_out_.Get()}) text->Set(TextsOf{kTexts}(key));
  why_out_->object().Show(may_rejoin && !rows_.empty());
}

void ChatPage::Chat() {
  input_->Focus();  // he goes on writing
  if (channel_->state != ChatChannel::State::In || !on_its_way_.empty()) return;
  if (const std::string trouble = ServiceTrouble(); !trouble.empty()) {
    return Publiclibrary::NoticePoPUP(trouble);
  }
  on_its_way_ = input_->Get();
  input_->Set("");  // where he may write on meanwhile
  channel_->Send(on_its_way_);
  to_end_ = true;
}

void ChatPage::Add(const Chat_Struct& line) {
  const bool own = line.job && line.Owner_InDate == Service().InDate();
  // Who reads older lines isn't torn away from them.
  to_end_ = to_end_ || !IsShown() || scroll_->Offset() == 0 || scroll_->Place() > 0.95f;
  Ui ui(scroll_->Content(), kTexts);
  const Box box{.flow = Flow::Row,
                .gap = 12,
                .padding = own ? Insets{kFace, 0, 0, 0} : Insets{0, 0, kFace, 0},
                .across = Across::Start};
  Object& row = ui.Part<Chat_Item>(box, [&](Chat_Item& item) {
                    item.Time = line.Time;
                    item.player = line.Owner_InDate;
                    item.isTitleOn = !line.job;
                    if (!own) Sender(ui, line);
                    Bubble(ui, item, line, own);
                    if (own) Sender(ui, line);
                  })->object();
  row.Show(line.job || notices_);
  rows_.push_back(&row);
  if (rows_.size() > kMostRows) {
    rows_.front()->Destroy();
    rows_.pop_front();
  }
  Added(row, own ? kSlide : -kSlide);
}

void ChatPage::AddWarning() {
  SoundManager::Effect_Play(System_Type::거절);
  if (warning_) warning_->Destroy();
  const TextLook look = theme::Colored(theme::kCentered, theme::kRed);
  warning_ = &Ui(scroll_->Content(), "CameraUI").Text("채팅_도배알림", look)->object();
  to_end_ = true;
  Added(*warning_, kSlide);
}

void ChatPage::Added(Object& row, float from) {
  empty_->Hide();
  if (!IsShown()) return;
  row.position = {from, 0};
  Tween::MoveTo(row, {}, 0.2f).RealTime().Play();
}

void ChatPage::Clear() {
  rows_.clear();
  scroll_->Content().DestroyChildren();
  ShowState();
}

void ChatPage::Title_Check(bool isNoticeActive) {
  notices_ = isNoticeActive;
  for (Object* row : rows_) row->Show(notices_ || !row->Get<Chat_Item>()->isTitleOn);
  to_end_ = true;
}

void ChatPage::LateFrame() {
  if (std::exchange(to_end_, false)) scroll_->SetPlace(1);
}
