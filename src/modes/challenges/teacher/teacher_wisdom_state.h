#pragma once
#include "server/tables/codec.h"

// The teacher's wisdom: books, and lines that are rolled with them.
struct TeacherWisdomState {
  enum class 스승의지혜_Pattern { 칼, 갑옷, 목걸이 };
  enum class 스승의지혜_옵션능력치 { 현재무기공격력, 현재치명타피해량, 회피율, 순수HP증가 };
  enum class 스승의지혜_Rate { Zero, E, D, C, B, A, S, SS };

  struct TeacherWidom_Item {
    std::array<스승의지혜_Pattern, 3> Pattern_List{};
    스승의지혜_Rate Rate{};
    스승의지혜_옵션능력치 OptionNumber{};
    STORED_MEMBERS(TeacherWidom_Item, Pattern_List, Rate, OptionNumber)
  };

  static constexpr int 스승의지혜_아이템최대개수 = 6;
  static constexpr int 스승의지혜_단계별개방 = 10;  // floors of the teacher's teaching that open a line

  engine::Property<int> WisdomBook;
  std::array<TeacherWidom_Item, 스승의지혜_아이템최대개수> TeacherWidom_List;
};
