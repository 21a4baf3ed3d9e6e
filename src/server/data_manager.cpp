#include "server/data_manager.h"

#include "backend/backend.h"
#include "engine/base/device.h"
#include "engine/base/log.h"
#include "engine/objects/world.h"
#include "engine/widgets/widgets.h"
#include "server/service.h"
#include "shell/game_manager.h"
#include "shell/hooks.h"
#include "shell/local_data.h"
#include "shell/popup.h"

using namespace engine;

DataManager* DataManager::instance = nullptr;

namespace {

// Takes the service's answers and moves the loading bar, every frame.
struct ServerWork : Component {
  DataManager* data = nullptr;

  void Frame() override {
    if (data->IsConnected()) data->session().Poll();
    if (Slider* bar = data->Load_slider.Get()) {
      bar->Set(bar->Value() + (static_cast<float>(data->MaxPercent) - bar->Value()) * 0.05f);
    }
  }
};

}  // namespace

DataManager::DataManager() {
  if (!instance) instance = this;
  local_Time.SetEffect([this](ServerTime& now) { ClockMoved(now); });
  OfflineTime.SetEffect([this](double& minutes) {
    minutes = std::clamp(minutes, 0.0, 960.0);
    if (minutes > 10 && Is_Complete && !OfflineOpen && PopupManager::Exists("오프라인보상")) {
      OfflineOpen = true;
      PopupManager::Open_PopUP("오프라인보상");
    }
  });
}

DataManager::~DataManager() {
  if (session_ && GameManager::instance) SaveAll();
  if (session_) KeepUnsentSaves(현재서버, session_->Stop());
  session_.reset();
  if (instance == this) instance = nullptr;
}

void DataManager::Start() {
  LocalData_Load();
  World::Get().Kept().NewChild("DataManager", [this](Object& object) {
    ServerWork& work = object.Add<ServerWork>();
    work.data = this;
    work.WhileAlive(World::Get().Paused, [this](bool paused) { Pause(paused); });
    work_ = &work;
  });
}

backend::Session& DataManager::Connect(backend::Session::Queue queue, bool with_charts) {
  session_.reset();
  line_.reset();
  line_ = OpenService(현재서버, with_charts);
  session_ = std::make_unique<backend::Session>(*line_, AccountFor(현재서버), queue);
  return *session_;
}

backend::Session& DataManager::session() const {
  if (!session_) throw std::logic_error("the service isn't open");
  return *session_;
}

backend::Backend& DataManager::service() const {
  session();
  return dynamic_cast<backend::Backend&>(*line_);
}

// --- The clock ---

ServerTime DataManager::Get_Init_12AM_ServerTime() { return Now().Date().AddDays(1); }

ServerTime DataManager::Get_Init_Monday_12AM_ServerTime() {
  const ServerTime midnight = Get_Init_12AM_ServerTime();
  return midnight.AddDays((8 - midnight.DayOfWeek()) % 7);
}

ServerTime DataManager::Get_Init_MonthFirstDay_12AM_ServerTime() {
  const ServerTime midnight = Get_Init_12AM_ServerTime();
  return midnight.Day() == 1 ? midnight : midnight.AddDays(1 - midnight.Day()).AddMonths(1);
}

void DataManager::ClockMoved(ServerTime now) {
  const bool weekend = now.DayOfWeek() == 0 || now.DayOfWeek() == 6;
  const ServerTime day = now.Date();
  Is_HotTime = now >= day.AddHours(weekend ? 18 : 20) && now <= day.AddHours(22);
  if (Is_Complete) OnClock::Run();
}

void DataManager::Get_ServerTime() {
  if (Refresh_NetworkTime || 서버점검상태 || Refresh_Count > kMostFailures) return Log("서버시간갱신실패");
  session().Send(backend::ServerTime(), [this](const backend::Answer& answer) {
    if (const auto now = ServerTime::Parse(answer.body.value("utcTime", "")); answer.Success() && now) {
      LocalTime_errorCount = 0;
      local_Time = *now;
    } else if (LocalTime_errorCount++ > kMostFailures) {
      Error(SceneText("에러_네트워크오류_2"), SceneText("에러_네트워크오류_1"));
    }
  });
}

// --- Time away ---

void DataManager::Pause(bool paused) {
  if (!session_) return;
  if (paused) {
    // The system may end a game in the background without another word, so everything has to be at the service now.
    SaveAll();
    session_->Call(backend::ServerTime());
    session_->Pause();
    return;
  }
  session_->Resume();
  if (Is_Complete) OffineCheck();
}

void DataManager::OffineCheck() {
  const backend::Answer answer = session_->Call(backend::ServerTime());
  const auto now = ServerTime::Parse(answer.body.value("utcTime", ""));
  if (!answer.Success() || !now || *now <= local_Time.Get()) return;
  const double minutes = std::floor((*now - local_Time) / 60);
  local_Time = *now;  // so that no minute is counted again
  if (minutes > 10) OfflineTime += minutes;
}

// --- The settings of the device ---

static std::filesystem::path SettingsFile() { return device::DataFolder() / "Local.json"; }

// What a file without this setting means, which isn't what a device without a file gets.
static Json Absent(const std::string& setting, const Json& at_first) {
  if (at_first.is_boolean()) return setting == "AttackEffect";
  if (at_first.is_number()) return 0;
  if (at_first.is_string()) return ServerTime().ToText();
  return at_first;
}

void DataManager::LocalData_Load() {
  LocalData& settings = *GameManager::instance->localData;
  const Json at_first = ToJson(LocalData());
  try {
    std::ifstream file(SettingsFile());
    Json kept = file ? Json::parse(file) : at_first;
    for (const auto& [setting, value] : at_first.items()) {
      Json& own = kept[setting];
      if (own.is_null()) own = Absent(setting, value);
    }
    FromJson(kept, settings);
  } catch (const std::exception& error) {
    Log(std::string("the settings can't be read, so the first ones apply: ") + error.what());
    FromJson(at_first, settings);
  }
}

void DataManager::_LocalSave() const {
  try {
    backend::WriteDurably(SettingsFile(), ToJson(*GameManager::instance->localData).dump());
  } catch (const std::exception& error) {
    LogError(std::string("the settings can't be written: ") + error.what());
  }
}
