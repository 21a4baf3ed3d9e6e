#pragma once
#include "engine/base/temporary_folder.h"
#include "engine/objects/app.h"
#include "server/data_manager.h"
#include "shell/game_manager.h"

// A command's arguments: words, and options with a value ("--lang en").
struct Arguments {
  std::vector<std::string> words;
  std::map<std::string, std::string> options;

  static Arguments Read(int count, char** texts);
  std::string Text(const std::string& option, std::string otherwise = {}) const;
  double Number(const std::string& option, double otherwise) const;
  bool Has(const std::string& option) const { return options.contains(option); }
};

// Where this run's player is kept: the folder given by --data, or one of its own that is gone afterwards, which may
// begin as a copy of the given one. The data of who plays on this machine is never touched.
class DataFolder {
 public:
  enum class Given { Used, Copied };
  explicit DataFolder(const Arguments& arguments, Given given = Given::Used);

 private:
  std::optional<engine::TemporaryFolder> own_;
};

// Signs in the player of the data folder; a new one gets a name.
backend::Session& SignIn(DataManager& data);

int Balance(const Arguments& arguments);
int Look(const Arguments& arguments);
int Simulate(const Arguments& arguments);
