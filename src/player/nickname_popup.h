#pragma once
#include "shell/popup.h"

// Gives a new player his name, and later another one where he has paid for it.
class NickName_Create : public PopUp_abstract {
 public:
  static engine::Signal<std::string> Renamed;  // the player, in the running game

  // The change costs event goods, which are taken once it has been made.
  void SetEventExchangePurchase(int event_goods);

  void Created() override;
  void Started() override;

  engine::Part<engine::Input> NickNameText;
  engine::Part<engine::Text> ErrorMessege, Final_NickName;
  engine::Part<engine::Toggle> Check;
  engine::Part<engine::Button> Privacy_Btn, Create_Btn, Final_YesBtn, Final_NoBtn, Success_Btn;
  engine::Part<engine::Object> Final_Notice, Success_Notice;

 private:
  void ShowConsent(bool agreed);
  void CreateNickName();
  void Final_Yes();
  bool MayChange() const;
  bool SetName();
  bool WriteLog();
  void Pay();

  bool isEventExchangePurchase = false;
  int price = 0;
};
