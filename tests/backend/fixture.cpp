#include "backend/fixture.h"

#include <latch>

#include "host/postgres.h"
#include "service/scratch_postgres.h"

ServiceFixture::ServiceFixture() {
  options.now = [this] { return now.load() + wrong_by.load(); };
  options.uptime = [this] { return now.load() - booted_at.load(); };
  options.boot = "first";
  options.is_right = [this] { return is_right.load(); };
  options.report = [](const std::string& fault) { std::cerr << "the service says: " << fault << '\n'; };
}

void ServiceFixture::Boot(std::chrono::minutes before) {
  sessions_.clear();
  service.reset();
  options.boot += " again";
  booted_at = now.load() - before;
}

backend::Backend& ServiceFixture::Start() {
  sessions_.clear();
  service.reset();
  return *(service = std::make_unique<backend::Backend>(options));
}

backend::Session& ServiceFixture::Named(const std::string& name) {
  if (!service) Start();
  backend::Session& session = sessions_.try_emplace(name, *service, Player(name)).first->second;
  if (session.InDate().empty()) EXPECT_EQ(session.SignIn().message, "");
  if (session.Nickname().empty()) EXPECT_EQ(session.Call(backend::SetNickname(name)).message, "");
  return session;
}

std::map<int, int> ServiceFixture::Race(int count, const std::function<int(int)>& act) {
  std::vector<int> statuses(count);
  {
    std::latch ready(count);
    std::vector<std::jthread> threads;
    for (int i = 0; i < count; ++i) {
      threads.emplace_back([&, i] {
        ready.arrive_and_wait();
        statuses[i] = act(i);
      });
    }
  }
  std::map<int, int> counts;
  for (const int status : statuses) ++counts[status];
  return counts;
}

ScratchPostgres& ServiceFixture::Postgres() {
  static ScratchPostgres postgres;
  return postgres;
}

void ServiceFixture::UsePostgres() {
  options.connect = std::bind_front(host::ConnectToPostgres, Postgres().NewPlace());
  options.connections = 8;
}

std::unique_ptr<backend::Database> ServiceFixture::Data() const {
  return options.connect ? options.connect(false) : backend::OpenFile(options.path, true);
}
