#pragma once
// The players of the sample world, one account for each of a player's channels.
#include "client.hpp"

namespace sample {

struct StoreOrder {                              // something paid with real money
  std::string transaction, productID;
  bool delivered = false;                        // the game server has given the goods
  bool finished = false;                         // the device knows it
  template <class V>
  void Fields(V& v) {
    v("transaction", transaction);
    v("productID", productID);
    v("delivered", delivered);
    v("finished", finished);
  }
};

// What a player has, as it travels to the client at sign-in. What changes it also notes the change.
struct Player {
  std::string owner;                             // provider and user id: all that a guest proves himself with
  Ref<LoginAccountData> data;
  List<Ref<UserPurchaseInfo>> purchases = List<Ref<UserPurchaseInfo>>::Empty();
  std::vector<StoreOrder> orders;
  Ref<GuildLoginData> guild;                     // none: in no guild; its members share the guild's record
  Ref<PGetWorldBossDugeonDataAck> worldBosses = ::New<PGetWorldBossDugeonDataAck>();  // his own damage to them, and his records
  Defines::WorldBossDungeonType worldBossFight{};  // that he is in; it counts once
  std::int64_t lastItem = 0;                     // the newest item's uid

  std::int64_t Id() const { return data->AccountID; }
  Ref<ResultData> Changes() const;               // none yet, beside what every change set brings
  void Gain(ResultData& changes, std::int64_t itemType, std::int64_t count);
  bool Spend(ResultData& changes, std::int64_t itemType, std::int64_t count);  // false: there is not enough
  void Learn(ResultData& changes, std::int64_t experience);
  List<Ref<AccountSimpleData>> Card() const;     // how others see the account
};

class Players {
 public:
  explicit Players(fs::path file = {});          // remembers them there, readable by its owner only
  Player& SignIn(Defines::AuthType type, const std::string& userId, int channel);  // a new player starts
  List<Ref<AccountSimpleData>> AccountsOf(Defines::AuthType type, const std::string& userId) const;
  Player* Find(std::int64_t userUID, std::int64_t accountID) const;
  Player* Find(std::int64_t accountID) const;
  std::vector<Player*> MembersOf(std::int64_t guildUID) const;
  std::vector<Ref<GuildInfo>> Guilds() const;
  const auto& All() const { return all_; }
  void Save() const;

 private:
  static std::string Owner(Defines::AuthType type, const std::string& userId) { return fmt::format("{}:{}", int(type), userId); }
  Player& New(std::string owner, int channel);
  fs::path file_;
  std::vector<std::unique_ptr<Player>> all_;
};

// A record as a new account has it: its own records new, its lists empty, and marked with whose it is.
void Fresh(Record& record, std::int64_t accountID);

}  // namespace sample
