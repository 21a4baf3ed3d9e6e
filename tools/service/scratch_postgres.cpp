#include "service/scratch_postgres.h"

#include <libpq-fe.h>
#include <unistd.h>

#include "host/postgres.h"

ScratchPostgres::ScratchPostgres(bool durable) : durable_(durable) {
  Process::HandOver(folder_.path);
  Process making({.words = {Program("initdb"), "--pgdata", folder_.path / "data", "--username=wayblade", "--auth=trust",
                            "--encoding=UTF8", "--locale=C", "--no-sync"},
                  .output = folder_.path / "initdb.log",
                  .never_as_root = true});
  if (making.End(0) != 0) throw std::runtime_error("initdb failed: " + making.Output());
  Start();
}

void ScratchPostgres::Start() {
  server_.emplace(Process::Start{
      .words = {Program("postgres"), "-D", folder_.path / "data", "-k", folder_.path,
                "--listen_addresses=" + listens_at_, "--port=" + port_, "--autovacuum_vacuum_cost_delay=0",
                "--autovacuum_naptime=5s", durable_ ? "--fsync=on" : "--fsync=off"},
      .output = folder_.path / "postgres.log",
      .last_signal = SIGQUIT,  // which ends its children too
      .never_as_root = true});
  server_->Await([this] { return PQping(Address().c_str()) == PQPING_OK; });
}

std::string ScratchPostgres::Address() const {
  return "postgresql://wayblade@/postgres?host=" + folder_.path.string() + "&port=" + port_;
}

std::string ScratchPostgres::NewPlace() {
  const std::string schema = "place_" + std::to_string(++places_);
  host::ConnectToPostgres(Address())->Script("CREATE SCHEMA " + schema);
  return Address() + "&options=-csearch_path%3D" + schema;
}

std::string ScratchPostgres::MoveAway(const std::string& method) {
  const std::filesystem::path data = folder_.path / "data";
  Process certifying({.words = {"/usr/bin/openssl", "req", "-x509", "-newkey", "rsa:2048", "-nodes", "-subj", "/CN=far",
                                "-out", data / "server.crt", "-keyout", data / "server.key"},
                      .output = folder_.path / "openssl.log",
                      .never_as_root = true});
  if (certifying.End(0) != 0) throw std::runtime_error("openssl failed: " + certifying.Output());
  const auto database = host::ConnectToPostgres(Address());
  for (const char* sql : {"ALTER USER wayblade PASSWORD 'secret'", "ALTER SYSTEM SET ssl = on"}) database->Script(sql);
  std::ofstream(data / "pg_hba.conf") << "local all all trust\nhostssl all all 127.0.0.1/32 " << method << '\n';
  Crash();
  port_ = std::to_string(20'000 + (getpid() % 10'000));
  listens_at_ = "127.0.0.1";
  Start();
  return "postgresql://wayblade:secret@far.example/postgres?hostaddr=127.0.0.1&port=" + port_;
}

std::string ScratchPostgres::Program(const std::string& name) {
  // Debian has a folder for each version.
  std::error_code none;
  for (const auto& version : std::filesystem::directory_iterator("/usr/lib/postgresql", none)) {
    if (std::filesystem::exists(version.path() / "bin/postgres")) return version.path() / "bin" / name;
  }
  throw std::runtime_error("PostgreSQL isn't installed; ./test does that");
}
