#pragma once
#include "backend/session.h"
#include "engine/objects/object.h"
#include "server/device_copy.h"
#include "server/save.h"
#include "server/tables/table_name.h"

namespace backend {
class Backend;
class Line;
struct Answer;
struct Request;
}  // namespace backend
namespace engine {
class Slider;
}

// Stands between the game and its service: the load at the start and every save.
class DataManager {
 public:
  DataManager();
  ~DataManager();
  DataManager(const DataManager&) = delete;

  static DataManager* instance;

  // Reads the device's settings and makes the object that lives as long as the world does.
  void Start();

  // --- The way into the game ---

  int 현재서버 = 0;  // 0 Korea, 1 Global
  // Opens the service of that server in the player's folder; throws when another game uses it. The session is for
  // signing in and for all that is asked of the service.
  backend::Session& Connect(backend::Session::Queue queue = backend::Session::Queue::Worker, bool with_charts = true);
  bool IsConnected() const { return session_ != nullptr; }
  backend::Session& session() const;     // like the next one, throws before that
  backend::Backend& service() const;     // the game's own; throws where it plays on a server
  backend::Backend* OwnService() const;  // none there
  // Loads the charts and the signed-in player's tables, then changes to the main scene.
  void Server_Date_Load();
  // For tests and simulations: the same within this call, with the charts from their functions and without leaving the
  // scene.
  void LoadAtOnce();
  engine::Property<std::string> Current_Process;  // what the loading screen says meanwhile
  engine::Ref<engine::Slider> Load_slider;        // its bar, from 0 to 100
  int MaxPercent = 0;                             // where the bar is going

  // Something could not be loaded, so the records hold defaults, which must never be saved.
  bool Load_Error = false;
  void LoadFailed(const std::string& reason);

  // --- Saves ---

  // A save takes all records that have changed, in one transaction and between two frames. So whatever asks for it, the
  // service never has the price of something without the goods. By itself the game saves every few seconds.

  // Saves with the next frame, or soon. While the service has trouble, the player is told that it may take longer.
  // Before the start is complete, it saves at its end.
  void Server_Save(SaveTime when = SaveTime::Now);
  // Sends the save that is due. It is called every frame; others need it only before they ask the service for more.
  void SendSaves();
  // Makes a change, saves it in one transaction with these requests, and waits for the answer. Without a success all
  // that the player's tables keep is as it was before.
  backend::Answer SaveWith(std::vector<backend::Request> requests, const std::function<void()>& change);
  // The id of the player's row, for what names it itself; empty for a table that isn't loaded.
  const std::string& Indate(TableName table) const;
  // Saves everything and ends the game, after ten seconds at the latest. Where that is refused, it asks the player; who
  // calls it again meanwhile insists.
  void SaveAndQuit();
  engine::Signal<> GoesOn;  // the game after that: what the last batch has given up is taken up again
  // Is told the server's row of the hero. Where that is older than the last save, a backup was restored there, so all
  // tables go with the next one; once an hour they do in any case.
  void FillUp(const Json& hero);
  // The last save, within this call. False where it is lost; a server gets its saves later if not now.
  bool SaveAtOnce();

  // Whether the last load gave the server back what it had lost; tells it once.
  bool TakeGaveBack() { return std::exchange(gave_back_, false); }
  // The name that this device's player had on the server; empty without one.
  std::string NicknameBefore() const { return copy_.Nickname(); }

  // Ends the game with a popup that shows these texts. While it is open, no other error counts.
  void Error(const std::string& context, const std::string& message);
  // Whether the service has lately answered, and taken the last save. Nothing is bought without that; it is soon asked
  // again.
  bool ServiceListens();
  // What is wrong with the service, for who tells that a request has failed; empty where nothing more is known.
  std::string Trouble() const;
  void WatchConnection();  // every frame, like the next
  void WatchUnsaved();     // what a server hasn't taken yet goes to this device
  // The popup of a fatal error, while which all that runs on its own stands still; none without an error.
  engine::Object* GetErrorPopUp() const { return ErrorPopUp.Get(); }

  // --- The clock ---

  void Get_ServerTime();
  // What the service's answer to that says; none without one.
  static std::optional<engine::ServerTime> TimeOf(const backend::Answer& answer);
  // --- Time away ---

  // The minutes for which the player was away and not yet paid, at most 16 hours. They are stored with the table
  // PlayerInfo, so who pays takes off what he paid for before that is saved.
  engine::Property<double> OfflineTime;
  static constexpr int kMostMinutesAway = 960;

 private:
  friend struct StartUp;
  static constexpr int kMostFailures = 5;
  static constexpr double kNoHurry = std::numeric_limits<double>::infinity();
  using Rows = std::map<TableName, std::string>;  // each as `Table::Bytes` gives it

  void LoadEnds();
  void Pause(bool paused);
  void OffineCheck();
  void StartTimers();
  void Rest(bool& flag);  // sets it for half a minute
  void SaveBatch(bool isAutoSave);
  void SaveAll();
  void SaveAtTheEnd();
  Rows Changed() const;
  std::vector<backend::Request> UpdatesOf(const Rows& rows) const;
  void Stored(int save, Rows rows);
  void SaveWithin(double seconds);
  void SaveNext();
  bool 저장유무판단() const;
  void Error_Check(const backend::Answer& answer);
  void Listen();
  bool IsSilent() const;
  void NoteWelcome(const Json& welcome);
  void KeepCopy();
  void KeepUnsaved();
  void Server_IsAccessToken_Check();
  void Token_Refresh();

  std::unique_ptr<backend::Line> line_;
  std::unique_ptr<backend::Session> session_;
  engine::Ref<engine::Component> work_;

  std::map<TableName, std::string> in_dates_;
  DeviceCopy copy_;
  double copied_at_ = -kNoHurry, kept_at_ = -kNoHurry;  // by the clock, like the next
  std::optional<double> save_sent_;                     // without an answer so far
  bool has_unsaved_ = false;                            // on this device, for the next start
  bool gave_back_ = false;
  // The rows as the service has them. One that isn't here goes with the next save, as the answer to the last one isn't
  // there yet.
  Rows stored_;
  std::vector<TableName> refused_;  // for good, so only the next batch brings these again, or a change
  bool is_whole_ = true;            // what the server has, as far as is known
  bool refused_for_now_ = false;    // the last save, so it goes with the next one
  int saves_ = 0;
  double save_due_ = kNoHurry;       // by the clock
  bool Refresh_NetworkTime = false;  // a pause after an answer that didn't come in time
  bool Refresh_TokenTime = false;    // a pause after a refused token
  bool 서버점검상태 = false;         // the service is under maintenance
  int Refresh_Count = 0;             // the answers to saves that didn't come in time, since the last success
  int LocalTime_errorCount = 0;      // the clock's failed answers in a row
  bool loading_ = false, quitting_ = false;
  bool closing_told_ = false;
  bool disk_is_full_ = false;       // the service's last answer said so
  bool last_save_refused_ = false;  // when the player last asked to quit
  std::string load_failure_;        // what the error popup says in place of its usual advice
  engine::Ref<engine::Object> ErrorPopUp;
  engine::Ref<engine::Object> warning_, asks_to_quit_;
};
