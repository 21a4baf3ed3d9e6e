#include "backend/secrets.h"
#include "game_test.h"
#include "server/service.h"

namespace {

using namespace engine;
namespace fs = std::filesystem;

// What this device keeps for a server that is met at several addresses.
class MovedServerTest : public GameTest {
 protected:
  // By the title, where the server with this secret answers. Returns whether it has to open the service anew.
  static bool Meet(const std::string& secret, const std::string& typed, const std::string& address) {
    ChooseService(typed);
    OpenService(0);
    return MeetServer(0, "word", {.body = {{"proof", backend::ProofOf(secret, "word", address)}}});
  }
  static bool Meet(const std::string& secret, const std::string& address) { return Meet(secret, address, address); }
  static std::string Token() { return AccountFor(0).token; }
  const fs::path servers = folder.path / "servers";
};

TEST_F(MovedServerTest, AnAddressLeadsOnlyToAHeroAndTwoServersThereTakeNoTurnsForEver) {
  Meet("one", "https://one.example.org");
  Meet("two", "https://two.example.org");
  for (const char* secret : {"one", "two", "one", "two"}) EXPECT_FALSE(Meet(secret, "https://both.example.org"));
  Meet("two", "https://two.example.org");
  KeepToken(0, "his");
  EXPECT_FALSE(Meet("one", "https://later.example.org"));
  EXPECT_EQ(Token(), "");
  EXPECT_TRUE(Meet("two", "https://later.example.org"));
  for (const char* secret : {"one", "two"}) {
    EXPECT_FALSE(Meet(secret, "https://later.example.org"));
    EXPECT_EQ(Token(), "his");
  }
}

TEST_F(MovedServerTest, HisHeroIsFoundOnADiskWithoutLinksAndByThoseOfOlderGames) {
  Meet("secret", "https://first.example.org");
  KeepToken(0, "his");
  EXPECT_TRUE(Meet("secret", "https://second.example.org"));
  std::vector<fs::path> signs;
  for (const auto& entry : fs::recursive_directory_iterator(servers)) {
    EXPECT_FALSE(entry.is_symlink());
    if (entry.path().extension() == ".txt") signs.push_back(entry.path());
  }
  ASSERT_EQ(signs.size(), 2u);
  for (const fs::path& sign : signs) {
    std::string name;
    std::ifstream(sign) >> name;
    fs::create_directory_symlink(fs::relative(servers / name, sign.parent_path()), sign.parent_path() / sign.stem());
    fs::remove(sign);
  }
  EXPECT_EQ(Token(), "his");
  EXPECT_TRUE(Meet("secret", "https://third.example.org"));
  EXPECT_EQ(Token(), "his");
  // Whoever copies the folder may get folders in the place of these links.
  fs::copy(servers, folder.path / "copy", fs::copy_options::recursive);
  fs::remove_all(servers);
  fs::rename(folder.path / "copy", servers);
  EXPECT_TRUE(Meet("secret", "https://fourth.example.org"));
  EXPECT_FALSE(Meet("next", "https://fourth.example.org"));
  EXPECT_EQ(Token(), "his");
}

// Whoever has the former one may pose as the server at an address of his own.
TEST_F(MovedServerTest, OnlyTheLastKeyOfAServerLeadsToHisHero) {
  Meet("former", "https://play.example.org");
  KeepToken(0, "his");
  EXPECT_TRUE(Meet("former", "https://moved.example.org"));
  EXPECT_FALSE(Meet("last", "https://moved.example.org"));
  KeepToken(0, "his");
  EXPECT_FALSE(Meet("former", "https://thief.example.org"));
  EXPECT_EQ(Token(), "");
  EXPECT_TRUE(Meet("last", "https://next.example.org"));
  EXPECT_EQ(Token(), "his");
}

// He had begun anew at the next address before his server came there, and the operator has brought his hero to that
// one.
TEST_F(MovedServerTest, AnAddressWhereHeIsRefusedDoesntCount) {
  const std::string former = "https://play.example.org", next = "https://moved.example.org";
  for (const auto& [secret, address] : {std::pair("secret", former), {"another", next}, {"secret", next}}) {
    EXPECT_FALSE(Meet(secret, address));
    KeepToken(0, "his at " + address);
  }
  EXPECT_FALSE(Meet("secret", former));
  EXPECT_TRUE(Meet("secret", "https://third.example.org"));
  EXPECT_EQ(Token(), "his at " + next);
}

// Or whoever answers there could take his hero from him, and ask for another account again and again.
TEST_F(MovedServerTest, AnInvitationIsGoodForOneNewAccount) {
  const std::string address = "https://play.example.org";
  Meet("secret", address + "#forall", address);
  KeepToken(0, "his");
  EXPECT_FALSE(RenewAccount(0));
  Meet("secret", address + "#own", address);
  KeepToken(0, "his");  // as each start does before it asks the server
  const std::string id = AccountFor(0).id;
  EXPECT_TRUE(RenewAccount(0));
  EXPECT_NE(AccountFor(0).id, id);
  EXPECT_FALSE(RenewAccount(0));
}

TEST_F(MovedServerTest, ThisMachineIsOneAddressByNameAndByNumber) {
  const std::string name = "http://localhost:8470", number = "http://127.0.0.1:8470";
  Meet("secret", name, number);
  KeepToken(0, "his");
  EXPECT_TRUE(fs::exists(servers / backend::HashOf(name).substr(0, 32) / "korea-account.json")) << "as it was before";
  for (const std::string& address : {number, std::string("https://play.example.org")}) {
    EXPECT_TRUE(Meet("secret", address));
    EXPECT_EQ(Token(), "his");
  }
}

// He may have been given the folder by somebody else.
TEST_F(MovedServerTest, NoNameLeadsOutOfTheServersFolder) {
  Meet("secret", "https://play.example.org");
  const fs::path place = FileFor(0, "account.json").parent_path(), outside = folder.path / "outside";
  fs::create_directory(outside);
  for (const std::string& name : {std::string("../outside"), outside.string(), std::string("missing"), std::string()}) {
    std::ofstream(place / "korea.txt") << name;
    EXPECT_EQ(FileFor(0, "account.json").parent_path(), place) << name;
  }
}

}  // namespace
