#pragma once
#include "server/tables/codec.h"

// The settings of this device, as its file keeps them.
class LocalData {
 public:
  LocalData();

  engine::Property<bool> BGM_OnOFF = true;
  engine::Property<int> BGM_Selected = 0;  // the main scene's music, 0 to 2
  engine::Property<bool> Effect_OnOFF = true;
  engine::Property<bool> Is_Push_First = false;  // the question about push messages was shown
  engine::Property<bool> Push_OnOFF = false;
  engine::Property<bool> Is_DamageTextOff = false;
  engine::Property<bool> Is_AttackEffect = true;
  engine::Property<engine::ServerTime> Notice_Init_DateTime = TwoDaysAgo();
  engine::Property<engine::ServerTime> Notice_Guild_Init_DateTime = TwoDaysAgo();
  std::vector<int> Reword_View_OnOff = {0, 2, 3};          // the goods pinned to the goods bar, the oldest first
  bool Is_Icon_Close = false;                              // the foldable icons are folded
  std::vector<int> Last_Look;                              // the hero's, in numbers, for the title
  bool Is_Units_Explained = false;                         // what "A" after a number means
  bool Is_OldLogin = false;                                // language and server were chosen once
  engine::Property<int> SelectServer = engine::UpTo(1);    // 0 Korea, 1 Global
  engine::Property<int> SelectLanguage = engine::UpTo(1);  // 0 Korean, 1 English

  // Not kept in the file.
  engine::ServerTime Init_DateTime;  // when the service's token is renewed next

  void Load();        // from the device's file
  void Save() const;  // whole

  // The music of the main scene.
  static std::string BGMIndexToSceneName(int index);

  template <typename Self = LocalData>
  static constexpr auto StoredMembers() {
    return std::tuple{StoredMember{"BGM_OnOFF", &Self::BGM_OnOFF},
                      StoredMember{"BGM_Selected", &Self::BGM_Selected},
                      StoredMember{"Effect_OnOFF", &Self::Effect_OnOFF},
                      StoredMember{"Is_PushFirst", &Self::Is_Push_First},
                      StoredMember{"Push_OnOff", &Self::Push_OnOFF},
                      StoredMember{"DamageText", &Self::Is_DamageTextOff},
                      StoredMember{"AttackEffect", &Self::Is_AttackEffect},
                      StoredMember{"Notice_Time", &Self::Notice_Init_DateTime},
                      StoredMember{"Guild_Time", &Self::Notice_Guild_Init_DateTime},
                      StoredMember{"Reword_Custom", &Self::Reword_View_OnOff},
                      StoredMember{"Is_Icon_Close", &Self::Is_Icon_Close},
                      StoredMember{"Last_Look", &Self::Last_Look},
                      StoredMember{"Units_Explained", &Self::Is_Units_Explained},
                      StoredMember{"Is_FirstLogin", &Self::Is_OldLogin},
                      StoredMember{"SelectServer", &Self::SelectServer},
                      StoredMember{"SelectLanguage", &Self::SelectLanguage}};
  }

 private:
  static engine::ServerTime TwoDaysAgo() {
    const auto now = std::chrono::floor<std::chrono::milliseconds>(std::chrono::system_clock::now());
    return engine::ServerTime::FromUtc(now).AddDays(-2);
  }
};
