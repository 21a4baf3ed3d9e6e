#pragma once
#include "shell/type_name.h"

// A record holds a part of the player's state, or of his device's, with its rules: a struct or class of a feature,
// which everybody reaches by its type, `Game().Of<PetState>().Radu`. One that a table describes (`TableOf`) needs
// nothing else. Any other registers itself:
//   const RecordOf<Dates> kRecord;
// One that is put together from several structs names them, so that who needs only one includes only that:
//   const RecordOf<Store, Passes, DailyItem> kRecord;
template <typename Record, typename... Parts>
struct RecordOf;

// All records, made anew with their first values. None may need another one while it is made.
class Records {
 public:
  Records();
  ~Records();
  Records(const Records&) = delete;

  template <typename Record>
  Record& Of() const {
    void* const record = places_[kPlace<Record>];
    if (!record) Missing(TypeName<Record>());
    return *static_cast<Record*>(record);
  }
  // The same for who has only the member: `Of(&PetState::Radu)`.
  template <typename Record, typename Member>
  Member& Of(Member Record::* member) const {
    return Of<Record>().*member;
  }

  // Makes one unless it is a part of another.
  template <typename Record>
  static void Register() {
    Add<Record>(kTabled);
  }

 private:
  template <typename Record, typename... Parts>
  friend struct RecordOf;
  enum Kind { kWhole, kTabled };
  using Maker = std::shared_ptr<void> (*)(Records& records);

  template <typename Record>
  inline static size_t kPlace = 0;  // where nothing stands
  template <typename Record, typename... Parts>
  static void Add(Kind kind) {
    Reserve(kPlace<Record>), (Reserve(kPlace<Parts>), ...);
    AddMaker(kind, [](Records& records) -> std::shared_ptr<void> {
      if (records.places_[kPlace<Record>]) return nullptr;
      const auto record = std::make_shared<Record>();
      records.places_[kPlace<Record>] = record.get();
      ((records.places_[kPlace<Parts>] = static_cast<Parts*>(record.get())), ...);
      return record;
    });
  }
  static void Reserve(size_t& place);
  static void AddMaker(Kind kind, Maker make);
  [[noreturn]] static void Missing(std::string_view type);

  std::vector<void*> places_;
  std::vector<std::shared_ptr<void>> made_;
};

template <typename Record, typename... Parts>
struct RecordOf {
  RecordOf() { Records::Add<Record, Parts...>(Records::kWhole); }
};
