#pragma once
#include "backend/request.h"

// The game's logs on their way to the service. They go with the next save, and so in one transaction with what they
// tell of; like the rows, with each save until one has brought them. By its id none is written twice.
class Outbox {
 public:
  void Add(const std::string& title, const Json& content);
  // Adds them to the parts of a save, and returns how many there have been when that is stored.
  int64_t AddTo(std::vector<backend::Request>& save) const;
  void Stored(int64_t count);
  // Whether there are as many as a save takes.
  bool IsFull() const { return std::ssize(logs_) >= kMostTogether; }

  // Without a refused change.
  size_t Size() const { return logs_.size(); }
  void Shrink(size_t size) { logs_.resize(size); }

 private:
  static constexpr ptrdiff_t kMostTogether = 100;
  std::vector<backend::Request> logs_;
  int64_t stored_ = 0;  // before these
};
