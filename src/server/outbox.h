#pragma once
#include "backend/request.h"

// The game's logs on their way to the service. They go with the next save, and so in one transaction with what they
// tell of. Each goes again with every save until one has been taken; by its id it is written only once.
class Outbox {
 public:
  void Add(const std::string& title, const Json& content);
  // Adds the logs to the requests of a save. Returns what `Stored` is told once that save has been taken.
  int64_t AddTo(std::vector<backend::Request>& save) const;
  void Stored(int64_t count);
  // Whether there are as many as a save takes.
  bool IsFull() const { return std::ssize(logs_) >= kMostTogether; }

  // A refused change takes the logs back that it has added.
  size_t Size() const { return logs_.size(); }
  void Shrink(size_t size) { logs_.resize(size); }

 private:
  static constexpr ptrdiff_t kMostTogether = 100;
  std::vector<backend::Request> logs_;
  int64_t stored_ = 0;  // logs that were stored before these
};
