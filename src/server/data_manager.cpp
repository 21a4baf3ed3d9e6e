// DataManager but for its saves (saves.cpp, joint_save.cpp), its load (start_up.cpp) and its line (connection.cpp).
#include "server/data_manager.h"

#include "backend/backend.h"
#include "engine/base/log.h"
#include "engine/objects/server_clock.h"
#include "engine/objects/world.h"
#include "engine/widgets/widgets.h"
#include "server/absence.h"
#include "server/game_clock.h"
#include "server/loading_text.h"
#include "server/play.h"
#include "server/service.h"
#include "server/session.h"
#include "server/snapshot.h"
#include "shell/game_manager.h"
#include "shell/hooks.h"
#include "shell/local_data.h"
#include "shell/popup.h"

using namespace engine;

DataManager* DataManager::instance = nullptr;

namespace {

constexpr double kLeastMinutesAway = 10;  // only a longer absence is paid

void TakeTime(DataManager& data, ServerTime now) {
  if (now < Now()) return;  // it was asked for before he went
  const double minutes = Game().Of<Absence>().TakeTime(now);
  Game().Of<GameClock>().time = now;
  if (minutes <= kLeastMinutesAway) return;
  data.OfflineTime += minutes;
  data.Server_Save(SaveTime::Soon);  // his row may have been written since he came back, and tells of no absence
}

// The service's days begin at other moments: the player has travelled, summer time begins, or its date was set right.
// The moments in his tables stay, so his waits go on and his time away is what it was; midnights are the new days'.
void FollowDays(std::chrono::minutes ahead) {
  if (ahead == ServerClock()) return;
  const Utc now = Now().ToUtc();
  const Snapshot rows;
  SetServerClock(ahead);
  Game().Of<GameClock>().time.Quiet(ServerTime::FromUtc(now));
  rows.TakeBack();
}

// Nobody who opens his laptop waits for its network.
bool IsWakingUp() { return Game().Of<Absence>().WasSleep() && !DataManager::instance->OwnService(); }

// Takes the service's answers and moves the loading bar, every frame.
struct ServerWork : Component {
  DataManager* data = nullptr;

  void Frame() override {
    Game().Of<Absence>().Frame();
    data->SendSaves();
    if (data->IsConnected()) {
      data->session().Poll();
      data->WatchConnection();
      data->WatchUnsaved();
    }
    if (Slider* bar = data->Load_slider.Get()) {
      bar->Set(bar->Value() + (static_cast<float>(data->MaxPercent) - bar->Value()) * 0.05f);
    }
  }
};

}  // namespace

DataManager::DataManager() {
  if (!instance) instance = this;
  OfflineTime.SetEffect([this](double& minutes) {
    minutes = std::clamp<double>(minutes, 0, kMostMinutesAway);
    const std::string pays = "오프라인보상";
    if (minutes > kLeastMinutesAway && IsInPlay() && !World::Get().FindName(pays)) PopupManager::Open_PopUP(pays);
  });
}

DataManager::~DataManager() {
  if (session_ && GameManager::instance) SaveAll();
  if (session_ && !OwnService()) {
    const std::vector<backend::Request> unanswered = session_->Stop();
    // Without a load, they are those of the last time, which the device has.
    if (IsInPlay()) KeepUnsentSaves(현재서버, unanswered);
  }
  KeepCopy();
  session_.reset();
  if (instance == this) instance = nullptr;
}

void DataManager::Start() {
  Game().Of<LocalData>().Load();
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
  const backend::Account account = AccountFor(현재서버);
  // Who holds the file owns its player, whatever became of the account.
  if (backend::Backend* own = OwnService()) own->TakeBack(account);
  session_ = std::make_unique<backend::Session>(*line_, account, queue);
  Listen();
  if (!OwnService()) copy_.Load(FileFor(현재서버, "copy.json"));
  return *session_;
}

void DataManager::KeepCopy() {
  if (!IsInPlay() || !session_ || OwnService()) return;
  copy_.Keep(session_->Nickname(), Indate(DeviceCopy::kHero));
  if (World::Exists()) copied_at_ = World::Get().clock().Seconds();
}

backend::Session& DataManager::session() const {
  if (!session_) throw std::logic_error("the service isn't open");
  return *session_;
}

backend::Backend& DataManager::service() const {
  session();
  return dynamic_cast<backend::Backend&>(*line_);
}

backend::Backend* DataManager::OwnService() const { return dynamic_cast<backend::Backend*>(line_.get()); }

// --- The clock ---

void DataManager::Get_ServerTime() {
  if (Refresh_NetworkTime || 서버점검상태 || Refresh_Count > kMostFailures) return Log("서버시간갱신실패");
  session().Send(backend::ServerTime(), [this](const backend::Answer& answer) {
    if (const auto now = TimeOf(answer)) {
      LocalTime_errorCount = 0;
      TakeTime(*this, *now);
    } else if (LocalTime_errorCount++ > kMostFailures) {
      Error(LoadingText("에러_네트워크오류_2"), LoadingText("에러_네트워크오류_1"));
    }
  });
}

// --- Time away ---

void DataManager::Pause(bool paused) {
  if (!session_) return;
  Game().Of<Absence>().Pause(paused);
  if (paused) {
    // The system may end a game in the background without another word, so everything has to be at the service now.
    SaveAll();
    KeepCopy();
    if (!IsWakingUp()) session_->Call(backend::ServerTime());
    session_->Pause();
    return;
  }
  session_->Resume();
  if (IsInPlay()) OffineCheck();
}

std::optional<ServerTime> DataManager::TimeOf(const backend::Answer& answer) {
  if (!answer.Success()) return std::nullopt;
  constexpr int kUsual = 9 * 60;  // by an older server
  FollowDays(std::chrono::minutes(answer.body.value("ahead", kUsual)));
  return ServerTime::Parse(answer.body.value("utcTime", ""));
}

// Where the network wakes up later than the player, he hears as soon as it has how long he was away.
void DataManager::OffineCheck() {
  const auto now = IsWakingUp() ? std::nullopt : TimeOf(session_->Call(backend::ServerTime()));
  now ? TakeTime(*this, *now) : Get_ServerTime();
}

// --- What the features see ---

void Save(SaveTime when) {
  if (DataManager::instance) DataManager::instance->Server_Save(when);
}
void SendSaves() { DataManager::instance->SendSaves(); }
backend::Answer SaveWith(std::vector<backend::Request> requests, const std::function<void()>& change) {
  return DataManager::instance->SaveWith(std::move(requests), change);
}
bool ServiceListens() { return !DataManager::instance || DataManager::instance->ServiceListens(); }
const std::string& RowId(TableName table) { return DataManager::instance->Indate(table); }

backend::Session& Service() { return DataManager::instance->session(); }
bool IsConnected() { return DataManager::instance && DataManager::instance->IsConnected(); }
backend::Backend* OwnService() { return DataManager::instance->OwnService(); }
int ServiceRegion() { return DataManager::instance ? DataManager::instance->현재서버 : 0; }
std::string ServiceTrouble() { return DataManager::instance ? DataManager::instance->Trouble() : std::string(); }
