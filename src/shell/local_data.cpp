#include "shell/local_data.h"

#include "server/data_manager.h"
#include "server/play.h"
#include "shell/sound_manager.h"

static const RecordOf<LocalData> kRecord;

// Every setting applies at once, and is kept in the device's file from the end of the start on.
LocalData::LocalData() {
  const auto applies = [](auto& setting, auto apply) {
    setting.SetEffect([apply](auto& value) {
      apply(value);
      if (IsInPlay()) DataManager::instance->_LocalSave();
    });
  };
  const auto nothing = [](const auto&) {};
  applies(BGM_OnOFF, SoundManager::BGM_SetMute);
  applies(BGM_Selected, [](int index) {
    // The title has a music of its own.
    if (IsInPlay()) SoundManager::BGM_Play(BGMIndexToSceneName(index));
  });
  applies(Effect_OnOFF, SoundManager::Effect_SetMute);
  applies(Is_Push_First, nothing);
  applies(Push_OnOFF, nothing);
  applies(Is_DamageTextOff, nothing);
  applies(Is_AttackEffect, nothing);
  applies(Notice_Init_DateTime, nothing);
  applies(Notice_Guild_Init_DateTime, nothing);
}

std::string LocalData::BGMIndexToSceneName(int index) {
  return index == 1 ? "UnknownMen" : index == 2 ? "DarknessTest" : "MainScene";
}
