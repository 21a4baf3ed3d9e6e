#include "goods/confirm_box.h"
#include "goods/popup_head.h"
#include "guild/guild_state.h"
#include "guild/membership/guild_actions.h"
#include "guild/screens/guild_widgets.h"
#include "shell/parts/time_left.h"
#include "shell/popup.h"
#include "shell/public_library.h"
#include "shell/texts_of.h"

using namespace engine;
namespace rules = backend::guild;

namespace {

constexpr TextsOf Say{LocalTableType::길드장설정변경};

// The master's settings: the week's main buff, the rolled options, the texts and who may join.
struct My_Guild_Setting : PopUp_abstract {
  std::array<Button*, rules::kMainBuffs> 길드메인버프버튼{};
  OptionRows GuildBuff_Add_Items{};
  Part<Text> MaxPoint_Text, 길드코인_Text;
  Part<Button> Dice_Buy_Btn;
  Part<Toggle> HowToSign;
  LoadedGuild guild;

  void Created() override {
    WhileAlive(Game().Of<GuildState>().Guild_Loaded, [this] { OwnGuild() ? Init(OwnGuild()) : Close(); });
    WhileAlive(HowToSign->Changed, [this](bool on) {
      if (on != guild->immediateRegistrationl && !HowToSign_Func(on)) HowToSign->Set(guild->immediateRegistrationl);
    });
    if (OwnGuild()) Init(OwnGuild());
  }

  void Init(LoadedGuild loaded) {
    guild = std::move(loaded);
    const int cost = 추가버프비용함수(guild->Level);
    for (int index = 1; Button * button : 길드메인버프버튼) {
      button->SetLook(index++ == Current_Index(*guild) ? ButtonLook{theme::kBrightPanel, theme::kSmall}
                                                       : ButtonLook{theme::kBluePanel, theme::kSmall});
    }
    for (size_t i = 0; i < GuildBuff_Add_Items.size(); ++i) GuildBuff_Add_Items[i]->Setting(guild->options.at(i));
    MaxPoint_Text->Fill(Get_Max_Point(guild->Level, guild->BuffBuyCount));
    길드코인_Text->Set(Publiclibrary::Change_Unit(guild->Goods(rules::kCoins)));
    Dice_Buy_Btn->label->Fill(Publiclibrary::IntToString(cost));
    Dice_Buy_Btn->SetLook(guild->Goods(rules::kCoins) >= cost ? theme::kGold : theme::kTooDear);
    HowToSign->Set(guild->immediateRegistrationl);
  }

  void ChooseBuff(int index) const {
    if (Current_Index(*guild) != 0) return Publiclibrary::NoticePoPUP(Say("알림_이미버프적용"));
    const MainBuff buff = GuildBuff_Func(index);
    ConfirmBox{.title = Say("메인버프"),
               .text = buff.description + "\n\n" + Say("메인버프확인"),
               .picture = buff.picture,
               .yes = [index] { Buff_Apply(static_cast<GuildBuff>(index)); }}
        .Open();
  }

  void AskToRoll() {
    ConfirmBox{.title = Say("추가옵션"),
               .text = Say("추가옵션확인"),
               .picture = "🎲",
               .yes =
                   [self = Ref(this)] {
                     if (!Buy_Roll() || !self) return;
                     for (size_t i = 0; i < rules::kOptions; ++i) {
                       self->GuildBuff_Add_Items[i]->Spin(self->guild->options.at(i),
                                                          0.6f + 0.4f * static_cast<float>(i));
                     }
                   }}
        .Open();
  }
};

void TextField(Ui& ui, const char* hint, const char* key) {
  ui.Row({.gap = 10}, [&] {
    Input* input = ui.Input(hint, rules::kLongestText, {.height = 60, .grow = 1});
    Button* change = ui.Button("변경", theme::kBlue, {.width = 140, .height = 60});
    change->OnClick([input, key] { SetGuildText(key, input->Get()); });
    input->WhileAlive(input->Confirmed, [change](const std::string&) { change->Click(); });
  });
}

const Template kSettings = Popup<My_Guild_Setting>(
    "길드장설정변경",
    [](Ui& ui, My_Guild_Setting& popup) {
      Head(ui, {.title = "제목", .about = "설명", .picture = "👑", .color = kGuildColor, .beside = [&] {
                  TimeLeftPill(ui)->UntilEach(Buff_Add_End_Time);
                  ui.Panel(theme::kWell, {.height = 44, .flow = Flow::Row, .gap = 8, .padding = {12, 0}}, [&] {
                    ui.Image(PictureOf(rules::kCoins), {.width = 32, .height = 32});
                    popup.길드코인_Text = ui.Text({}, theme::Aligned(theme::kButtonText, Align::End), {.grow = 1});
                  });
                }});
      Section(ui, "✨", "메인버프", [&] {
        ui.Grid(2, {.gap = 10}, [&] {
          for (int index = 1; Button * &button : popup.길드메인버프버튼) {
            const MainBuff buff = GuildBuff_Func(index);
            button = ui.Button(theme::kBlue, {.height = 100, .flow = Flow::Row, .gap = 8, .padding = 10}, [&] {
              ui.Image(buff.picture, {.width = 52, .height = 52});
              ui.Text({}, theme::kSmall, {.grow = 1})->Set(buff.description);
            });
            button->OnClick([&popup, chosen = index++] { popup.ChooseBuff(chosen); });
          }
        });
      });
      Section(ui, "🎲", "추가옵션", [&] {
        popup.GuildBuff_Add_Items = GuildOptions(ui);
        ui.Row({.gap = 10}, [&] {
          popup.MaxPoint_Text = ui.Text("길드버프점수", theme::kBody, {.grow = 1});
          popup.Dice_Buy_Btn =
              ui.Button(PictureOf(rules::kCoins), "굴리기", theme::kGold, {.width = 290, .height = 64});
          popup.Dice_Buy_Btn->OnClick([&popup] { popup.AskToRoll(); });
        });
      });
      TextField(ui, "소개입력", "Introduction");
      TextField(ui, "공지입력", "Notification");
      popup.HowToSign = ui.Toggle("즉시가입허용");
    },
    [](My_Guild_Setting& popup) { popup.Init(ExampleGuild()); });

}  // namespace
