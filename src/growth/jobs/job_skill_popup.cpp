#include "goods/goods_widgets.h"
#include "goods/popup_head.h"
#include "growth/jobs/job_skill_state.h"
#include "growth/jobs/job_skills.h"
#include "player/player_info.h"
#include "server/save.h"
#include "shell/game_manager.h"
#include "shell/parts/cards.h"
#include "shell/parts/grades.h"
#include "shell/parts/tree_node.h"
#include "shell/popup.h"
#include "shell/public_library.h"
#include "shell/red_dot.h"
#include "shell/texts_of.h"

using namespace engine;

namespace {

constexpr const char* kTree = "전직스킬트리";
constexpr float kWidth = 608, kNodeWidth = 296, kPitch = TreeNode::kHeight + 28;

constexpr struct {
  const char *name, *picture;
  Color color;
} kBranches[]{{"물리", "⚔️", theme::kOrange}, {"마법", "🔮", theme::kViolet}};

constexpr TextsOf TreeText{LocalTableType::전직스킬트리};

// By the first of these words that the effect's key has.
Picture PictureOf(std::string_view effect) {
  constexpr std::pair<const char*, const char*> kPictures[]{
      {"방어력", "🛡️"}, {"확률", "🎯"},   {"강한", "☄️"},      {"더블", "✌️"},  {"트리플", "🔱"}, {"각성", "🌟"},
      {"치명", "💥"},  {"보너스", "🗡️"}, {"최종물리", "🔥"}, {"최종", "🌀"}, {"증가", "⚡"},   {"마법", "🔮"}};
  const auto found = std::ranges::find_if(kPictures, [&](const auto& row) { return effect.contains(row.first); });
  return found == std::end(kPictures) ? "⚔️" : found->second;
}

struct JobSkill_abstract : Component {
  const JobSkillNode* node = nullptr;
  Part<TreeNode> view;

  void Created() override {
    view->Upgrade_button->OnClick([this] {
      if (node->GetPoint()) view->Celebrate();
    });
    view->Upgrade_button->ClickWhileHeld();
    WhileShown(node->Level(), [this](int) { GetInfo(); });
    WhileShown(Game().Of<PlayerInfo>().Job_Point.Changed, [this](int) { GetInfo(); });
    if (node->Prerequisite()) WhileShown(node->Prerequisite()->Level().Changed, [this](int) { GetInfo(); });
  }

  void GetInfo() {
    const int level = node->Level();
    const auto values = [&](int (JobSkillNode::*value)(int) const) {
      return NowAndNext(Format(node->form, (node->*value)(level)),
                        node->IsFull() ? "" : Format(node->form, (node->*value)(level + 1)));
    };
    const bool mercenary = node->shown != JobSkillNode::Mercenary::Unshown;
    view->Show(
        {.picture = PictureOf(node->effect),
         .name = TreeText(node->effect),
         .value = values(&JobSkillNode::Value),
         .second_value = mercenary ? InColor("🏕️ " + values(&JobSkillNode::MercenaryValue), theme::kCyan) : "",
         .level = node->IsFull() ? Format("Max : {0}", node->MaxLevel()) : Format("{0}/{1}", level, node->MaxLevel()),
         .full = node->IsFull(),
         .affordable = node->CanBuy(),
         .lock = node->IsOpen() ? "" : TreeText("잠금", node->Prerequisite()->MaxLevel())});
  }
};

// The main line runs down on the left, the second one on the right. Gives the first node that isn't full.
TreeNode* MakeBranch(Ui& ui, JobBranch branch) {
  const std::span<const JobSkillNode> nodes = JobSkillNodes(branch);
  std::vector<TreeNode*> views;
  std::vector<float> tops;
  TreeNode* next = nullptr;
  Object* tree = ui.Free({}, [&] {
    for (const JobSkillNode& node : nodes) {
      const JobSkillNode* before = node.Prerequisite();
      tops.push_back(before ? tops.at(before - nodes.data()) + kPitch : 0);
      TreeNode* view =
          TreeNodeAt(ui, {views.size() < kMainLineNodes ? 0 : kWidth - kNodeWidth, tops.back()}, kNodeWidth,
                     kBranches[std::to_underlying(branch)].color, before ? views.at(before - nodes.data()) : nullptr);
      view->object().name = node.name;
      JobSkill_abstract& skill = view->object().Add<JobSkill_abstract>();
      skill.node = &node;
      skill.view = view;
      views.push_back(view);
      if (!next && !node.IsFull()) next = view;
    }
  });
  tree->GetLayout().box.height = std::ranges::max(tops) + kPitch;
  tree->LayoutChanged();
  return next ? next : views.front();
}

bool CanBuyIn(JobBranch branch) { return std::ranges::any_of(JobSkillNodes(branch), &JobSkillNode::CanBuy); }

struct Info_Job_SkillTree : PopUp_abstract {
  Part<Tabs> branches;
  Part<Scroll> scroll;

  void Started() override {
    PopUp_abstract::Started();
    const bool buys = CanBuyIn(JobBranch::Physical);
    const bool physical = buys == CanBuyIn(JobBranch::Magic) ? Game().Of<JobSkillState>().Job_Type_Check() : buys;
    branches->Select(physical ? 0 : 1);
    WhileAlive(branches->Changed, [this](int) { ShowBranch(); });
    ShowBranch();
  }
  void Hidden() override { Save(); }

  void ShowBranch() {
    scroll->Content().DestroyChildren();
    Ui ui(scroll->Content(), kTree);
    const auto branch = static_cast<JobBranch>(branches->Selected());
    scroll->ScrollTo(MakeBranch(ui, branch)->object());
  }
};

const Template kTreePopup = Popup<Info_Job_SkillTree>(kTree, [](Ui& ui, Info_Job_SkillTree& popup) {
  Head(ui, {.title = "제목",
            .about = "설명",
            .picture = "🌳",
            .color = theme::kGreen,
            .goods = {Reword::전직포인트, Reword::전직티켓},
            .beside = [&] {
              Button* Init_Button = ui.Button("초기화", theme::kDanger, {.height = 44});
              Init_Button->OnClick([] { PopupManager::Open_PopUP("전직스킬초기화"); });
            }});
  popup.branches = ui.Tabs();
  ui.Row({.gap = 10}, [&] {
    for (const auto& branch : kBranches) {
      popup.branches->Add(*ui.Button(branch.picture, branch.name, theme::kBlue, {.width = 0, .height = 56, .grow = 1}));
    }
  });
  popup.scroll = ui.Scroll({.height = 880}, [] {});
});

const DotRule kTreeDot(kTree, [] { return CanBuyIn(JobBranch::Physical) || CanBuyIn(JobBranch::Magic); });

struct JobPoint_Init : PopUp_abstract {
  void Init_Event() {
    if (!Job_Use_TicketInit().Run()) return;
    Close();
    Publiclibrary::NoticePoPUP_Global(InfoType::초기화);
  }
};

const Template kResetPopup = Popup<JobPoint_Init>("전직스킬초기화", [](Ui& ui, JobPoint_Init& popup) {
  Head(ui, {.title = "제목", .picture = "🔄", .color = theme::kRed, .goods = {Reword::전직포인트, Reword::전직티켓}});
  ui.Text("내용", theme::kCentered)->Fill(SpentJobPoints());
  Material_Box* Confirm = PriceButton(ui, "확인", {.height = 92});
  Confirm->Setting(Job_Use_TicketInit());
  Confirm->button->OnClick([&popup] { popup.Init_Event(); });
});

}  // namespace
