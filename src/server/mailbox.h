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
};

// The player's mail as the service has it: gifts and rank rewards, and what he bought.
class Mailbox {
 public:
  using Mails = std::map<std::string, PostItemClass>;  // by id, the oldest first
  Mails postItems_Admin, postItems_User;
  engine::Signal<> PostCheck;  // the mail has changed
  bool is_asked_for = false;   // so more may come

  using Failed = std::function<void(const std::string& reason)>;
  void Server_GetPostLoad(const Failed& failed);
  // The operator's mail and that of the rankings. What fails later than at the start comes with the next try.
  void Server_GetPostLoad_Admin(const Failed& failed = nullptr);

  void Remove_Post_User(const std::string& id);
  void Remove_Post_Admin(const std::string& id);

 private:
  std::set<std::string> received_;  // a list that was asked for before may still hold them
};

constexpr int kPlayerMailDays = 365;  // for which a purchase or a coupon's gift waits
// For player mail that goes in a transaction with what has earned it: the request that writes it, and afterwards the
// read that brings it into the mailbox.
backend::Request InsertMail(const PostItemClass& mail);
void FetchPlayerMail(const Mailbox::Failed& failed = nullptr);
