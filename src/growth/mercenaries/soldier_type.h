#pragma once

// The sixteen mercenaries.
enum class SoldierType {
  없음,
  톰,
  아샤,
  리디,
  티아,
  데일,
  렉터,
  란제,
  린제,
  라비,
  세라,
  지오,
  레오,
  엘라,
  이안,
  루크,
  미카
};

namespace 용병의뢰 {

// The same mercenaries as requests number them.
enum class 용병타입 {
  톰,
  아샤,
  리디,
  티아,
  데일,
  렉터,
  란제,
  린제,
  라비,
  세라,
  지오,
  레오,
  엘라,
  이안,
  루크,
  미카,
  없음
};
enum class 능력치 { 없음, 힘, 지능, 정신력 };

}  // namespace 용병의뢰

// Requests store their own numbers; everything else takes a SoldierType.
inline 용병의뢰::용병타입 ToRequestType(SoldierType soldier) {
  return soldier == SoldierType::없음 ? 용병의뢰::용병타입::없음 : 용병의뢰::용병타입(static_cast<int>(soldier) - 1);
}
inline SoldierType ToSoldierType(용병의뢰::용병타입 soldier) {
  return soldier == 용병의뢰::용병타입::없음 ? SoldierType::없음 : SoldierType(static_cast<int>(soldier) + 1);
}
