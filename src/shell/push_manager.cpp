#include "shell/push_manager.h"

#include "engine/base/log.h"
#include "server/session.h"
#include "shell/game_manager.h"
#include "shell/local_data.h"
#include "shell/public_library.h"

void PushManager::SetPush(bool isCheck, bool isPopup) {
  Service().Send(backend::SetPush(isCheck), [=](const backend::Answer& answer) {
    if (!answer.Success()) engine::Log("push messages: " + answer.message);
    if (isCheck && !answer.Success()) Game().Of<LocalData>().Push_OnOFF = false;
    if (!isPopup) return;
    if (!isCheck) {
      Publiclibrary::NoticePoPUP_Global_To_Direct("알림을 거부하셨습니다.", "Notifications are off.");
    } else if (answer.Success()) {
      Publiclibrary::NoticePoPUP_Global_To_Direct("알림을 설정하셨습니다.", "Notifications are on.");
    } else {
      Publiclibrary::NoticePoPUP_Global_To_Direct("네트워크 상태를 확인해주세요.", "Please check your network.");
    }
  });
}
