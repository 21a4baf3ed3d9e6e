#pragma once
#include "backend/session.h"
#include "engine/base/signal.h"
#include "server/tables/codec.h"

// One piece of mail: goods with a title.
struct PostItemClass {
  std::string Context;
  engine::ServerTime EndDate;
  std::string Indate;  // its id at the service, empty before it is sent
  std::string reword;  // the goods by their name in mails
  int Price = 0;       // how many
  backend::MailKind Type = backend::MailKind::Player;

  STORED_MEMBERS(PostItemClass, Context, EndDate, Indate, reword, Price, Type)

  bool SameGoods(const PostItemClass& other) const {
    return std::tie(Context, EndDate, reword, Price) ==
           std::tie(other.Context, other.EndDate, other.reword, other.Price);
  }
};

// The player's mail as the service has it: gifts and rank rewards, and what he bought.
class Mailbox {
 public:
  using Mails = std::map<std::string, PostItemClass>;  // by id, the oldest first
  Mails postItems_Admin, postItems_User;
  engine::Signal<> PostCheck;  // the mail has changed

  // At the start, when mail that can't be read is a load error.
  void Server_GetPostLoad();
  // The operator's mail and that of the rankings.
  void Server_GetPostLoad_Admin(bool isRepeat);
  // Sends the player what he bought or got for a coupon. Until the service has it, it is kept on this device and tried
  // again, also by the next start of the game.
  void Server_PostInsert(PostItemClass mail);
  void SendAgain();

  void Remove_Post_User(const std::string& id);
  void Remove_Post_Admin(const std::string& id);

 private:
  struct Unsent {
    PostItemClass mail;
    bool on_its_way = false;
  };

  void TakeRow(const Json& row);
  void Send(Unsent& unsent);
  bool IsKnown(const PostItemClass& mail) const;
  void LoadUnsent();
  void KeepUnsent() const;

  std::list<Unsent> unsent_;
  std::set<std::string> received_;  // a list that was asked for before may still hold them
};
