#include "service/scratch_postgres.h"

#include <libpq-fe.h>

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
  server_.emplace(Process::Start{.words = {Program("postgres"), "-D", folder_.path / "data", "-k", folder_.path,
                                           "--listen_addresses=", durable_ ? "--fsync=on" : "--fsync=off"},
                                 .output = folder_.path / "postgres.log",
                                 .last_signal = SIGQUIT,  // which ends its children too
                                 .never_as_root = true});
  server_->Await([this] { return PQping(Address().c_str()) == PQPING_OK; });
}

std::string ScratchPostgres::Address() const { return "postgresql://wayblade@/postgres?host=" + folder_.path.string(); }

std::string ScratchPostgres::NewPlace() {
  const std::string schema = "place_" + std::to_string(++places_);
  host::ConnectToPostgres(Address())->Script("CREATE SCHEMA " + schema);
  return Address() + "&options=-csearch_path%3D" + schema;
}

std::string ScratchPostgres::Program(const std::string& name) {
  // Debian has a folder for each version.
  std::error_code none;
  for (const auto& version : std::filesystem::directory_iterator("/usr/lib/postgresql", none)) {
    if (std::filesystem::exists(version.path() / "bin/postgres")) return version.path() / "bin" / name;
  }
  throw std::runtime_error("PostgreSQL isn't installed; ./test does that");
}
