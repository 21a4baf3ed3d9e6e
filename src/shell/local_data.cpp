#include "shell/local_data.h"

#include "backend/json_text.h"
#include "engine/base/device.h"
#include "engine/base/log.h"
#include "server/play.h"
#include "server/service.h"
#include "shell/sound_manager.h"

using namespace engine;

static const RecordOf<LocalData> kRecord;

// Every setting applies at once, and is kept in the device's file from the end of the start on.
LocalData::LocalData() {
  const auto applies = [this](auto& setting, auto apply) {
    setting.SetEffect([this, apply](auto& value) {
      apply(value);
      if (IsInPlay()) Save();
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

static std::filesystem::path SettingsFile() { return device::DataFolder() / "Local.json"; }

// What a file without this setting means, which isn't what a device without a file gets.
static Json Absent(const std::string& setting, const Json& at_first) {
  if (at_first.is_boolean()) return setting == "AttackEffect";
  if (at_first.is_number()) return 0;
  if (at_first.is_string()) return ServerTime().ToText();
  return at_first;
}

void LocalData::Load() {
  const Json at_first = ToJson(LocalData());
  Json kept = backend::ReadJsonFile(SettingsFile());
  if (!kept.is_object()) kept = at_first;
  // Each by itself, so that a wrong one costs no other.
  for (const auto& [setting, value] : at_first.items()) {
    const Json& own = kept[setting];
    try {
      FromJson(Json::object({{setting, own.is_null() ? Absent(setting, value) : own}}), *this);
    } catch (const std::exception& error) {
      Log("the setting " + setting + " can't be read, so the first one applies: " + error.what());
      FromJson(Json::object({{setting, value}}), *this);
    }
  }
  const auto is_chosen = [&](const char* setting) {
    return Is_OldLogin && (TextOf(kept[setting]) == "0" || TextOf(kept[setting]) == "1");
  };
  const int by_system = device::Language() == "ko" ? 0 : 1;
  if (!is_chosen("SelectLanguage")) SelectLanguage = by_system;
  if (!is_chosen("SelectServer")) SelectServer = RegionLastPlayed().value_or(by_system);
}

void LocalData::Save() const {
  try {
    backend::WriteDurably(SettingsFile(), ToJson(*this).dump());
  } catch (const std::exception& error) {
    LogError(std::string("the settings can't be written: ") + error.what());
  }
}
