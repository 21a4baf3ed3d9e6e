#include "goods/confirm_box.h"
#include "goods/popup_head.h"
#include "guild/guild_state.h"
#include "guild/membership/guild_actions.h"
#include "guild/screens/guild_pages.h"
#include "shell/parts/empty_note.h"
#include "shell/parts/grades.h"
#include "shell/parts/lines.h"
#include "shell/popup.h"
#include "shell/public_library.h"
#include "shell/red_dot.h"
#include "shell/texts_of.h"

using namespace engine;

namespace {

// --- The window ---

struct My_Guild : PopUp_abstract {
  Part<Object> LoadingBar, Guild_Not_Info, own_view;
  Part<Image> crest;
  Part<Text> GuildName_Text, GuildLevel_Text, GuildMasterName_Text, GuildCount_Text, GuildTotalPoint_Text;
  Part<Slider> Point_Slider;
  Part<Button> Option_Setting_Btn;

  void Started() override {
    PopUp_abstract::Started();
    Guild_BuffCheck([self = Ref(this)](GuildLoad load) {
      if (!self) return;
      if (load != GuildLoad::Failed) return self->Follow();
      Publiclibrary::NoticePoPUP_Global(InfoType::네트워크오류);
      self->Close();
    });
  }

  // The members' rows are read at each opening, and again when the members have changed.
  void Follow() {
    Game().Of<GuildBattle>().MyGuildDatas = nullptr;
    WhileAlive(Game().Of<GuildState>().Guild_Loaded, [this] { Refresh(); });
    Refresh();
  }

  void Refresh() {
    if (!OwnGuild()) return View(*Guild_Not_Info);
    if (const LoadedMembers members = Game().Of<GuildBattle>().MyGuildDatas) return Show(OwnGuild(), members);
    SetMyGuildMemberDatas([self = Ref(this)](const LoadedMembers& members) {
      if (!self || !OwnGuild()) return;
      if (!members) Publiclibrary::NoticePoPUP_Global(InfoType::네트워크오류);
      const bool first = !self->own_view->IsOn();
      self->Show(OwnGuild(), members ? members : std::make_shared<const GuildDatas>());
      if (first && !Game().Of<GuildState>().notice_seen) PopupManager::Open_PopUP("길드공지사항");
    });
  }

  void View(const Object& chosen) {
    for (Object* view : {LoadingBar.Get(), Guild_Not_Info.Get(), own_view.Get()}) view->Show(view == &chosen);
  }

  void Show(const LoadedGuild& guild, const LoadedMembers& members) {
    View(*own_view);
    const int64_t exp = guild->Goods(backend::guild::kExp), end = CurrentLevel_MaxPoint(guild->Level);
    crest->Set(CrestOf(guild->guildName));
    GuildName_Text->Set(guild->guildName);
    GuildLevel_Text->Set(Format("Lv.{0}", guild->Level));
    GuildMasterName_Text->Set(guild->masterNickname);
    GuildCount_Text->Set(Format("{0}/{1}", guild->memberCount, guild->Max_Count_Member()));
    GuildTotalPoint_Text->Set(Format("{0:N0}/{1:N0}", exp, end));
    Point_Slider->Set(Publiclibrary::Change_BigIntegerToFloat(exp, end));
    Option_Setting_Btn->object().Show(guild->Is_Master());
    for (GuildPage* page : object().GetAllBelow<GuildPage>(true)) page->Show(guild, members);
  }
};

void Banner(Ui& ui, My_Guild& popup) {
  ui.Panel(TintedCard(kGuildColor), {.flow = Flow::Row, .gap = 14, .padding = 12}, [&] {
    popup.crest = ui.Image({}, {.width = 100, .height = 110});
    ui.Column({.grow = 1, .gap = 6}, [&] {
      ui.Row({.gap = 10}, [&] {
        popup.GuildLevel_Text = ui.Text({}, theme::Sized(theme::kLevel, 28));
        popup.GuildName_Text = PlainText(ui, theme::kHeading, {.grow = 1});
      });
      ui.Row({.gap = 8}, [&] {
        ui.Image(PictureOf(GuildPositionType::Master), {.width = 28, .height = 28});
        popup.GuildMasterName_Text = PlainText(ui, theme::kBody, {.grow = 1});
        ui.Image("👥", {.width = 28, .height = 28});
        popup.GuildCount_Text = ui.Text();
      });
      ui.Free({.height = 32}, [&] {
        popup.Point_Slider = ui.Bar(theme::kGreen, {.height = 32, .fill = true});
        popup.GuildTotalPoint_Text = ui.Text({}, theme::Aligned(theme::kOutside, Align::Center), {.fill = true});
      });
    });
    popup.Option_Setting_Btn = ui.Button("⚙️", {}, theme::kBlue, {.width = 68, .height = 68});
    popup.Option_Setting_Btn->OnClick([] { PopupManager::Open_PopUP("길드장설정변경"); });
  });
}

// A bar of tabs over the room that is left.
struct Page {
  const char* name;
  Object* (*make)(Ui&);
  const char* dot = nullptr;
};
void Pages(Ui& ui, std::initializer_list<Page> pages) {
  Tabs* tabs = ui.Tabs(theme::kBlue, theme::kBright);
  std::vector<Button*> buttons;
  ui.Row({.gap = 8}, [&] {
    for (const Page& page : pages) {
      buttons.push_back(ui.Button(page.name, theme::kBlue, {.width = 0, .height = 58, .grow = 1, .padding = 4}));
      Ui on_button(buttons.back()->object(), {});
      if (page.dot) DotOf(on_button, page.dot);
    }
  });
  ui.Free({.height = 0, .grow = 1}, [&] {
    for (size_t i = 0; const Page& page : pages) tabs->Add(*buttons[i++], page.make(ui));
  });
}

// --- Its page of texts and buffs ---

struct InfoPage : GuildPage {
  Part<Text> Introduction_Text, Notice_Text, Benefit_Exp, Max_Count_Member_Text;
  BuffCard buffs;

  void Show(const LoadedGuild& guild, const LoadedMembers&) override {
    Introduction_Text->Set(guild->Introduction);
    Notice_Text->Set(guild->Notification);
    Benefit_Exp->Fill(Guild_Level_Benefits_EXP(guild->Level));
    Max_Count_Member_Text->Fill(guild->Max_Count_Member());
    buffs.Show(*guild);
  }

  // What he loses by it, besides the buffs.
  static std::string CostOfLeaving(const Info_Guild& guild) {
    if (guild.memberCount == 1) return GuildText("탈퇴확인_해체", guild.Goods(backend::guild::kExp), kGuildPrice.Count);
    const Guild_Member_Info& own = guild.Own();
    const bool has_fought = own.Rade.total > 0 || own.Region.total > 0 || own.Battle.total > 0;
    return has_fought ? GuildText("탈퇴확인_점수") : "";
  }

  void AskToLeave() {
    const LoadedGuild guild = OwnGuild();
    if (!guild) return;
    if (guild->Is_Master() && guild->memberCount > 1)
      return Publiclibrary::NoticePoPUP(GuildText("알림_길드탈퇴실패_길드장"));
    const std::string cost = CostOfLeaving(*guild);
    ConfirmBox{.title = GuildText("탈퇴"),
               .text = GuildText("탈퇴확인") + (cost.empty() ? "" : "\n\n" + InColor(cost, theme::kRed)),
               .picture = "🚪",
               .danger = true,
               .yes =
                   [window = Ref(object().GetAbove<My_Guild>())] {
                     Secession_Func();
                     if (window) window->Close();
                   }}
        .Open();
  }

  static Object* Make(Ui& ui) {
    const auto fill = [&](InfoPage& page) {
      ui.Scroll({.height = 0, .grow = 1}, [&] {
        ui.Column({.gap = 10}, [&] {
          Section(ui, "📜", "소개", [&] { page.Introduction_Text = PlainLines(ui, theme::kBody); });
          Section(ui, "📢", "공지", [&] { page.Notice_Text = PlainLines(ui, theme::kBody); });
          Section(ui, "🏰", "레벨혜택", [&] {
            page.Benefit_Exp = ui.Text("길드경험치버프");
            page.Max_Count_Member_Text = ui.Text("길드인원");
          });
          page.buffs = GuildBuffs(ui);
        });
      });
      ui.Button("탈퇴", theme::kDanger, {.height = 60})->OnClick([&page] { page.AskToLeave(); });
    };
    return &ui.Part<InfoPage>(kGuildPage, fill)->object();
  }
};

const Template kWindow = Popup<My_Guild>("길드", [](Ui& ui, My_Guild& popup) {
  Head(ui, {.title = "제목", .about = "설명", .picture = "🚩", .color = kGuildColor});
  ui.Free({.height = 1060}, [&] {
    popup.LoadingBar = EmptyNote(ui, "⏳", "불러오는중");
    popup.Guild_Not_Info =
        ui.Column(kGuildPage, [&] { Pages(ui, {{"길드찾기", FindPage}, {"길드만들기", CreatePage}}); });
    popup.own_view = ui.Column(kGuildPage, [&] {
      Banner(ui, popup);
      Pages(ui, {{"로비", LobbyPage, kLobbyDot},
                 {"정보", InfoPage::Make},
                 {"길드원", MembersPage, kApplicantsDot},
                 {"상점", ShopPage}});
    });
    popup.View(*popup.LoadingBar);
  });
});

// --- The notice, which greets a member once a run ---

struct GuildNotice_Popup : PopUp_abstract {
  Part<Image> crest;
  Part<Text> GuildName, GuilMaster, GuilNotice;
  BuffCard buffs;

  void Created() override {
    Game().Of<GuildState>().notice_seen = true;
    if (OwnGuild()) Get_Data(*OwnGuild());
  }

  void Get_Data(const Info_Guild& guild) const {
    crest->Set(CrestOf(guild.guildName));
    GuildName->Set(guild.guildName);
    GuilMaster->Set(TextsOf{LocalTableType::길드공지사항}("길드마스터", guild.masterNickname));
    GuilNotice->Set(guild.Notification);
    buffs.Show(guild);
  }
};

const Template kNotice = Popup<GuildNotice_Popup>(
    "길드공지사항",
    [](Ui& ui, GuildNotice_Popup& popup) {
      Title(ui, "제목");
      ui.Panel(TintedCard(kGuildColor), {.flow = Flow::Row, .gap = 16, .padding = 14}, [&] {
        popup.crest = ui.Image({}, {.width = 90, .height = 100});
        ui.Column({.grow = 1, .gap = 4}, [&] {
          popup.GuildName = PlainText(ui, theme::Aligned(theme::kTitle, Align::Start));
          popup.GuilMaster = PlainText(ui, theme::kBody);
        });
      });
      Section(ui, "📢", "공지", [&] { popup.GuilNotice = PlainLines(ui, theme::kBody); });
      popup.buffs = GuildBuffs(ui);
      BackButton(*ui.Button("확인", theme::kGold, {.height = 68}));
    },
    [](GuildNotice_Popup& popup) { popup.Get_Data(*ExampleGuild()); });

}  // namespace
