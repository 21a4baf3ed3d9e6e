#include "engine/motion/flourish.h"
#include "engine/motion/tween.h"
#include "goods/goods_widgets.h"
#include "goods/popup_head.h"
#include "growth/jobs/job_change.h"
#include "player/job_retention.h"
#include "player/player_info.h"
#include "player/stats/calculate_manager.h"
#include "shell/game_manager.h"
#include "shell/panel_page.h"
#include "shell/parts/cards.h"
#include "shell/parts/finger_marks.h"
#include "shell/parts/grades.h"
#include "shell/parts/lines.h"
#include "shell/popup.h"
#include "shell/public_library.h"
#include "shell/red_dot.h"
#include "shell/sound_manager.h"
#include "shell/texts_of.h"

using namespace engine;

namespace {

constexpr const char* kTexts = "전직";
constexpr int kGrades = 4;  // of a job
constexpr float kRowHeight = 130;

constexpr TextsOf Say{kTexts};
std::string JobName(int job) { return GameManager::EnumToString(static_cast<ChangeJob>(job)); }

// A job's emblem, with a star for each grade that it has.
struct JobEmblem : Component {
  Part<Panel> frame;
  Part<Image> picture;
  std::array<Part<Image>, kGrades> stars;

  void Set(int job) {
    constexpr const char* kPictures[]{"🥾", "🎒", "🗡️", "🎯", "🏇", "🛡️",  "🌑", "👁️", "🥷", "⚔️",  "💨", "👹",
                                      "🪓", "🏹", "🌠", "🦁", "🏰", "🧙", "🤴", "🔱", "💀", "🕊️", "♾️",  "📜",
                                      "🎖️", "👑", "🌩️", "😈", "🌞", "👼", "⚡", "☁️",  "🐉", "🪐", "😇"};
    constexpr int kJobsARarity = 5;
    const int kind = (job + kGrades - 1) / kGrades;
    frame->look = GradeFrame(static_cast<Rarity>(kind / kJobsARarity));
    picture->Set(kPictures[kind]);
    for (int i = 0; i < kGrades; ++i) stars[i]->object().Show(job > 0 && i <= (job - 1) % kGrades);
  }
};

JobEmblem* Emblem(Ui& ui, float size) {
  return ui.Part<JobEmblem>({.width = size, .height = size}, [&](JobEmblem& emblem) {
    emblem.frame = &emblem.object().Add<Panel>(theme::kFrame);
    emblem.picture = ui.Image({}, {.width = size * 0.64f, .height = size * 0.64f, .anchor = {0.5f, 0.3f}});
    ui.Row({.anchor = {0.5f, 0.96f}}, [&] {
      for (auto& star : emblem.stars) star = ui.Image("⭐", {.width = size * 0.22f, .height = size * 0.22f});
    });
  });
}

// --- What holding a job gives ---

struct RetentionLine : Component {
  const JobRetention* kept = nullptr;
  int until_then = 0;  // what it shows while it doesn't hold
  Part<Text> name, value;

  void Created() override {
    WhileShown(Game().Of<PlayerInfo>().Current_Job, [this](ChangeJob job) {
      const bool holds = job >= kept->from;
      value->Fill(holds ? (HeroStats().*kept->raised)() : until_then);
      for (const auto& text : {name, value}) text->SetColor(Color::Hex(holds ? 0x82F231 : 0xA8A8A8));
    });
  }
};

void Retention(Ui& ui, size_t index, int until_then) {
  ui.Part<RetentionLine>({.flow = Flow::Row, .gap = 8}, [&](RetentionLine& line) {
    line.kept = &kJobRetentions[index];
    line.until_then = until_then;
    line.name = ui.Text(Format("보유효과_{0}", index), theme::kNote, {.grow = 1});
    line.value = ui.Text("+ {0}%", theme::kNote);
  });
}

const Template kRetentionPopup = Popup<PopUp_abstract>("JobRetention_Info", [](Ui& own, PopUp_abstract&) {
  Ui ui(own.Here(), kTexts);
  Head(ui, {.title = "보유효과", .about = "보유효과설명", .picture = "🎖️", .color = theme::kGreen});
  for (size_t i = 0; i < std::size(kJobRetentions); ++i) {
    const int job = std::to_underlying(kJobRetentions[i].from);
    ui.Panel(theme::kCard, {.flow = Flow::Row, .gap = 14, .padding = 12}, [&] {
      Emblem(ui, 76)->Set(job);
      ui.Column({.grow = 1, .gap = 4}, [&] {
        ui.Text("보유효과조건", theme::kBody)->Fill(JobName(job));
        Retention(ui, i, kJobRetentions[i].percent);
      });
    });
  }
});

// --- The new title ---

struct NewJobPopup : PopUp_abstract {
  Part<JobEmblem> emblem;
  Part<Text> name, stats;
  Part<MaterialSetting> reward;

  void Set(int job) {
    const JobInfo& info = Game().Of<PlayerInfo>().jobInfos.at(job);
    emblem->Set(job);
    name->Set(JobName(job));
    const JobInfo& before = Game().Of<PlayerInfo>().jobInfos.at(job - 1);
    const auto gain = [&](auto JobInfo::* value) {
      return NowAndNext(Publiclibrary::Change_Unit(before.*value), Publiclibrary::Change_Unit(info.*value));
    };
    stats->Fill(gain(&JobInfo::Damage), gain(&JobInfo::HP));
    reward->Set(Reword_Info(job).value_or(_Reword_Item{}));
  }
  void Started() override {
    PopUp_abstract::Started();
    SoundManager::Effect_Play(System_Type::레벨업);
    Burst(emblem->object());
    Confetti(emblem->object());
    Tween::PopIn(emblem->object(), 0.4f).RealTime().Play();
    Tween::PopIn(reward->object()).Delay(0.4f).RealTime().Play();
  }
};

const Template kNewJob = Popup<NewJobPopup>(
    "전직성공",
    [](Ui& own, NewJobPopup& popup) {
      Ui ui(own.Here(), kTexts);
      ui.Text("전직성공", theme::kTitle);
      ui.Free({.height = 220}, [&] {
        ui.Image("effects/glow", {.width = 400, .height = 400})->look.tint = theme::kYellow.WithAlpha(0.7f);
        popup.emblem = Emblem(ui, 170);
      });
      popup.name = ui.Text({}, theme::Colored(theme::kTitle, theme::kYellow));
      popup.stats = ui.Text("전직능력치", theme::kCentered);
      ui.Text("보상", theme::Colored(theme::kCentered, theme::kGreen));
      ui.Free({}, [&] { popup.reward = GoodsFrame(ui, {}, 104); });
      Button* ok = ui.Button("확인");
      ok->object().name = kGoOn;
      BackButton(*ok);
    },
    [](NewJobPopup& popup) { popup.Set(std::max(CurrentJob(), 1)); },
    {.width = 560, .flow = Flow::Column, .gap = 18, .padding = 28});

// --- The ladder ---

struct GettingJob_Item : Component {
  Part<Panel> card;
  Part<JobEmblem> emblem;
  Part<Text> Job_Name, Job_Level, stats, condition;
  Part<MaterialSetting> reward;
  Part<Button> button;
  Part<Object> 잠금표시;

  void Setting(int job) {
    const JobInfo& info = Game().Of<PlayerInfo>().jobInfos.at(job);
    const bool complete = job <= CurrentJob(), locked = !complete && !조건체크(job);
    card->look = complete ? TintedCard(theme::kYellow) : theme::kCard;
    emblem->Set(job);
    Job_Name->Set(JobName(job));
    Job_Level->Fill(job);
    stats->Fill("+" + Publiclibrary::Change_Unit(info.Damage), "+" + Publiclibrary::Change_Unit(info.HP));
    condition->Set(Condition_Info(info));
    condition->SetColor(locked ? theme::kRed : theme::kGreen);
    reward->Set(Reword_Info(job).value_or(_Reword_Item{}));
    잠금표시->Show(locked);
    button->SetInteractable(true);
    button->SetLook(complete ? theme::kPlain : CanChangeJob(job) ? theme::kGold : theme::kGrey);
    button->SetInteractable(job == CurrentJob() + 1);
    button->SetText(Say(complete ? "전직완료" : "전직하기"));
    button->OnClick([job] {
      if (ChangeJobTo(job)) PopupManager::Open<NewJobPopup>("전직성공").Set(job);
    });
  }

  static std::string Condition_Info(const JobInfo& info) {
    constexpr int kAltar = 2;
    if (info.Conditionindex < 0 || info.Conditionindex > kAltar) return "-";
    return Say(Format("전직_조건_{0}", info.Conditionindex), info.Conditioncount);
  }
};

void FillRow(Ui& ui, GettingJob_Item& row) {
  ui.Set({.flow = Flow::Row, .gap = 10, .padding = {12, 4}});
  row.card = &row.object().Add<Panel>(theme::kCard);
  ui.Column({.across = Across::Center}, [&] {
    row.emblem = Emblem(ui, 80);
    row.Job_Level = ui.Text("레벨", theme::kLevel);
  });
  ui.Column({.grow = 1}, [&] {
    row.Job_Name = ui.Text({}, theme::kBody);
    row.stats = ui.Text("전직능력치", theme::kNote);
    row.condition = ui.Text({}, theme::kNote);
    for (const auto& text : {row.Job_Name, row.stats, row.condition}) text->wrap = false;
  });
  ui.Column({.gap = 0, .across = Across::Center}, [&] {
    ui.Text("보상", theme::Colored(theme::kSmall, theme::kGreen));
    row.reward = GoodsFrame(ui, {}, 92);
  });
  row.button = ui.Button(" ", theme::kGold, {.width = 130, .height = 64, .padding = {6, 4}});
  const Box corner{.width = 32, .height = 32, .anchor = {1, 0}, .offset = {6, -12}, .apart = true};
  row.잠금표시 = &Ui(row.button->object(), {}).Image("🔒", corner)->object();
}

// His job, and the ladder from there on.
struct Info_ChangeJob : Component {
  Part<JobEmblem> emblem;
  Part<Text> CurrentJob_Text, CurrentJob_Level_Text;
  Part<Button> 접기펴기;
  Part<Object> 전직보유효과내용;
  Part<List<GettingJob_Item>> ChangeJob_List;

  void Created() override {
    접기펴기->OnClick([this] { 고유효과보유기OnOff(); });
    고유효과보유기OnOff();
    WhileShown(Game().Of<PlayerInfo>().Current_Job, [this](ChangeJob) { Get_Name(); });
    for (const ChangeJob first : {ChangeJob::모험가4급, ChangeJob::숙련자1급, ChangeJob::학살자1급}) {
      WhileShown(JobConditionValue(std::to_underlying(first)).Changed, [this](int) { ChangeJob_List->Refill(); });
    }
  }

  void Get_Name() {
    emblem->Set(CurrentJob());
    CurrentJob_Text->Set(JobName(CurrentJob()));
    CurrentJob_Level_Text->Fill(CurrentJob());
    const int first = std::max(CurrentJob(), 1);
    ChangeJob_List->Show(kLastJob - first + 1,
                         [first](GettingJob_Item& row, size_t index) { row.Setting(first + static_cast<int>(index)); });
    ChangeJob_List->SetOffset(0);
  }

  void 고유효과보유기OnOff() {
    전직보유효과내용->Show(!전직보유효과내용->IsOn());
    접기펴기->SetText(Say(전직보유효과내용->IsOn() ? "접기" : "펴기"));
  }
};

void FillPage(Ui& ui, Info_ChangeJob& page) {
  ui.Set({.flow = Flow::Column, .gap = 10, .fill = true});
  ui.Row({.height = 60, .gap = 10}, [&] {
    page.emblem = Emblem(ui, 60);
    ui.Column({.grow = 1}, [&] {
      page.CurrentJob_Text = OneLine(ui, theme::kBody);
      page.CurrentJob_Level_Text = ui.Text("레벨", theme::kLevel);
    });
    page.접기펴기 = ui.Button("접기", theme::kBlue, {.width = 160, .height = 54, .padding = {6, 4}});
    Button* JobTree_Open = ui.Button("🌳", "스킬트리", theme::kBright, {.width = 180, .height = 54, .padding = {6, 4}});
    JobTree_Open->OnClick([] { PopupManager::Open_PopUP("전직스킬트리"); });
    Ui on_button(JobTree_Open->object(), {});
    DotOf(on_button, "전직스킬트리");
  });
  Button* effects = ui.Button({theme::kWell, theme::kNote}, {.flow = Flow::Column, .gap = 2, .padding = {18, 10}}, [&] {
    for (size_t i = 0; i < std::size(kJobRetentions); ++i) Retention(ui, i, 0);
  });
  effects->OnClick([] { PopupManager::Open_PopUP("JobRetention_Info"); });
  page.전직보유효과내용 = &effects->object();
  page.ChangeJob_List = ui.List<GettingJob_Item>(kRowHeight, {.grow = 1}, FillRow);
}

const PanelPage kJobs({.name = "전직", .panel = "능력치상점", .place = 2, .label = "탭_전직"},
                      Screen<Info_ChangeJob>(kTexts, FillPage));

const DotRule kDot(
    "전직", [] { return CanChangeJob(CurrentJob() + 1) || DotRule::Waits("전직스킬트리"); },
    [](RedDot& dot) { dot.Watch(Game().Of<PlayerInfo>().Current_Job); });

}  // namespace
