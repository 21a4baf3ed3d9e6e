#include "engine/objects/world.h"
#include "goods/goods_widgets.h"
#include "guild/membership/guild_actions.h"
#include "guild/screens/guild_pages.h"
#include "server/session.h"
#include "shell/parts/empty_note.h"
#include "shell/parts/lines.h"
#include "shell/popup.h"
#include "shell/public_library.h"

using namespace engine;
namespace rules = backend::guild;

namespace {

struct GuildList_Item : Component {
  Part<Image> crest;
  Part<Text> name, master, members, introduction, immediateRegistration_Text;
  Part<Button> Join_Btn;
  std::string id;

  void Created() override {
    WhileShown(Game().Of<GuildState>().applied_to, [this](const auto&) { ShowApplied(); });
  }
  void Init(const GuildItem& guild) {
    id = guild.inDate;
    crest->Set(CrestOf(guild.guildName));
    name->Set(Format("{0} (Lv.{1})", guild.guildName, guild.Level));
    master->Set(guild.masterNickname);
    members->Set(Format("{0}/{1}", guild.memberCount, guild.Max_Count_Member()));
    introduction->Set(guild.Introduction);
    immediateRegistration_Text->Set(GuildText(guild.immediateRegistrationl ? "즉시가입" : "가입신청"));
    immediateRegistration_Text->SetColor(guild.immediateRegistrationl ? Color::Hex(0xffeb04) : theme::kWhite);
    ShowApplied();
    Join_Btn->OnClick([id = id] { Join_Func(id); });
  }
  void ShowApplied() const {
    const bool applied = Game().Of<GuildState>().applied_to->contains(id);
    Join_Btn->SetLook(applied ? theme::kGrey : theme::kGold);
    Join_Btn->SetText(GuildText(applied ? "신청함" : "가입"));
  }

  static void Make(Ui& ui, GuildList_Item& row) {
    ui.Set({.flow = Flow::Row, .gap = 12, .padding = {12, 6}});
    ui.Here().Add<Panel>(theme::kCard);
    row.crest = ui.Image({}, {.width = 72, .height = 80});
    ui.Column({.grow = 1, .gap = 2}, [&] {
      row.name = PlainText(ui, theme::Sized(theme::kHeading, 26));  // the whole width, which the longest name needs
      ui.Row({.gap = 12}, [&] {
        ui.Column({.grow = 1, .gap = 4}, [&] {
          ui.Row({.gap = 6}, [&] {
            ui.Image(PictureOf(GuildPositionType::Master), {.width = 26, .height = 26});
            row.master = PlainText(ui, theme::kNote, {.grow = 1});
            row.members = ui.Text({}, theme::kLevel);
          });
          row.introduction = PlainText(ui, theme::Sized(theme::kBody, 22));
        });
        ui.Column({.width = 140, .gap = 4}, [&] {
          row.immediateRegistration_Text = ui.Text({}, theme::kSmall);
          row.Join_Btn = ui.Button("가입", theme::kGold, {.height = 56});
        });
      });
    });
  }
};

struct Find_Guild : Component {
  Part<Input> Search_Enter;
  Part<List<GuildList_Item>> Item_List;
  Part<Object> nothing;
  double next_search = 0;

  void FindGuild_Func() {
    constexpr double kBetweenSearches = 4;
    const double now = World::Get().clock().Seconds();
    if (now < next_search) return Publiclibrary::NoticePoPUP_Global(InfoType::잠시후시도);
    next_search = now + kBetweenSearches;
    constexpr int kLevelOfServer[]{10, 5};  // around which guilds are offered
    Service().Send(backend::RandomGuilds(kLevelOfServer[ServiceRegion() != 0]),
                   [self = Ref(this)](const backend::Answer& answer) {
                     if (!self) return;
                     if (!answer.Success()) return Publiclibrary::NoticePoPUP_Global(InfoType::네트워크오류);
                     std::vector<GuildItem> found;
                     for (const Json& row : answer.Rows()) found.push_back(GuildItem::From(row));
                     self->Show(std::move(found));
                   });
  }

  void SearchByName() {
    const std::optional<GuildItem> found = Search_Guild(Search_Enter->Get());
    if (!found) return;
    Search_Enter->Set("");
    Show({*found});
  }

  void Show(std::vector<GuildItem> guilds) const {
    nothing->Show(guilds.empty());
    Item_List->Show(guilds.size(), [guilds](GuildList_Item& row, size_t index) { row.Init(guilds.at(index)); });
  }
};

struct Create_Guild : Component {
  Part<Image> crest;
  Part<Input> Naming, Introduction, Notification;
  Part<Toggle> HowToSign;
  Part<Material_Box> Create_Button;

  void Created() override {
    WhileAlive(Naming->Changed, [this](const std::string& name) { crest->Set(CrestOf(name)); });
    Create_Button->Setting(kGuildPrice.reword, kGuildPrice.Count);
    Create_Button->button->OnClick([this] {
      if (Creat_Guild_Func(Naming->Get(), Introduction->Get(), Notification->Get(), HowToSign->IsOn())) {
        return object().GetAbove<PopUp_abstract>()->Close();
      }
      for (const Part<Input>& field : {Naming, Introduction, Notification}) {
        if (field->Get().empty()) return field->Focus();
      }
    });
  }
};

}  // namespace

Object* FindPage(Ui& ui) {
  const auto fill = [&](Find_Guild& page) {
    ui.Row({.gap = 10}, [&] {
      page.Search_Enter = ui.Input("이름입력", rules::kLongestName, {.height = 64, .grow = 1});
      ui.Button("🔍", "검색", theme::kBlue, {.width = 170, .height = 64})->OnClick([&page] { page.SearchByName(); });
    });
    page.WhileAlive(page.Search_Enter->Confirmed, [&page](const std::string&) { page.SearchByName(); });
    ui.Panel(theme::kWell, {.height = 0, .grow = 1, .padding = 8}, [&] {
      page.Item_List = ui.List<GuildList_Item>(140, {.fill = true}, GuildList_Item::Make);
      page.nothing = EmptyNote(ui, "🏕️", "길드없음");
      page.nothing->Hide();  // until he has searched
    });
    ui.Button("🎲", "추천길드", theme::kBlue, {.height = 68})->OnClick([&page] { page.FindGuild_Func(); });
  };
  return &ui.Part<Find_Guild>(kGuildPage, fill)->object();
}

Object* CreatePage(Ui& ui) {
  const auto fill = [&](Create_Guild& page) {
    const auto field = [&](const char* name, const char* hint, int limit) {
      ui.Text(name, theme::kLevel);
      return ui.Input(hint, limit);
    };
    ui.Free({.height = 330}, [&] {
      ui.Image("guild/hall_1", {.width = 608, .height = 330});
      page.crest = ui.Image(CrestOf(""), {.width = 180, .height = 200});
    });
    ui.Text("만들기안내", theme::Aligned(theme::kNote, Align::Center));
    page.Naming = field("길드이름", "이름입력", rules::kLongestName);
    page.Introduction = field("소개", "소개입력", rules::kLongestText);
    page.Notification = field("공지", "공지입력", rules::kLongestText);
    page.HowToSign = ui.Toggle("즉시가입허용", {.height = 60});
    ui.Space();
    ShowGoods(ui, kGuildPrice.reword, {.height = 44});
    page.Create_Button = PriceButton(ui, "창설", {.height = 92});
  };
  return &ui.Part<Create_Guild>(kGuildPage, fill)->object();
}
