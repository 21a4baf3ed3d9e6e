#pragma once
#include <csignal>

#include "prelude.h"

// A program that runs beside this one. It ends with this object, and also when this process is killed.
class Process {
 public:
  struct Start {
    std::vector<std::string> words;  // the program's path first
    std::filesystem::path output;    // takes all that it prints
    int last_signal = SIGKILL;       // ends it
    bool never_as_root = false;
  };
  explicit Process(Start start);
  ~Process() { End(start_.last_signal); }
  Process(const Process&) = delete;

  int Id() const { return id_; }
  bool Runs();
  // Sends the signal, 0 none, and waits for the end. Returns the exit code; -1 where a signal ended it.
  int End(int signal);
  std::string Output() const;
  // Waits until `ready` says so. Throws, with the output, when the program ends first or takes minutes.
  void Await(const std::function<bool()>& ready);

  // Lets a program that is `never_as_root` write to the folder.
  static void HandOver(const std::filesystem::path& folder);

 private:
  Start start_;
  int id_ = 0;
  std::optional<int> status_;
};
