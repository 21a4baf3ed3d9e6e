#pragma once
#include "home/loading_manager.h"
#include "shell/popup.h"

// Chooses the server region.
class Select_Server : public PopUp_abstract {
 public:
  void Init(LoadingManager::서버 server);
  void Started() override;

  std::array<engine::Part<engine::Button>, 2> 서버버튼;  // by region
  engine::Part<engine::Text> 현재서버;
  engine::Part<engine::Button> 확인버튼;
  LoadingManager::서버 CurrentServer{};
};
