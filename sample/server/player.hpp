#pragma once
// The players of the sample world, one account for each of a player's channels.
#include "records.hpp"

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

// What a player has. All that is gained or spent is noted in a change set, for his client.
struct Player {
  std::string owner;                             // provider and user id: all that a guest proves himself with
  Ref<LoginAccountData> data;                    // as it travels to the client at sign-in
  RecordStore beside;                            // what else the server remembers of him
  std::vector<StoreOrder> orders;
  Ref<GuildLoginData> guild;                     // none: in no guild; its members share the guild's record
  std::int64_t lastItem = 0;                     // the newest item's uid
  Ref<ResultData> untold;  // changes, as of a new day, that go with the next answer in which he reads them

  std::int64_t Id() const { return data->AccountID; }
  template <class T>
  List<Ref<T>>& All() {
    static const auto* field = ListOf(LoginAccountData::Layout, T::Layout);
    return field ? FieldOf<List<Ref<T>>>(*data, *field) : beside.All<T>();
  }
  template <class T>
  Ref<T> One() {
    static const auto* field = PlaceOf(LoginAccountData::Layout, T::Layout);
    return field ? FieldOf<Ref<T>>(*data, *field) : beside.One<T>();
  }

  // Gains of every kind; each gives the item, or for what is no item its number and count
  Ref<ItemData> Gain(ResultData& changes, const ItemData& what);
  Ref<ItemData> Gain(ResultData& changes, std::int64_t itemType, std::int64_t count);
  std::int64_t Held(std::int64_t itemType) const;
  bool Spend(ResultData& changes, std::int64_t itemType, std::int64_t count);  // false: there is not enough
  void UseUp(ResultData& changes, const Ref<ItemData>& item);
  void Count(ResultData& changes, Defines::CollectionType deeds, int slot, std::int64_t by);
  void ForgetEvent(std::int64_t number);         // all that is marked with it

  template <class T>
  void Tell(ResultData& changes, const Ref<T>& record) { Tell(changes, T::Layout, record); }
  void Tell(ResultData& changes, const Ref<ItemData>& item);
  void Tell(ResultData& changes, const Ref<UnitData>& unit);
  void Complete(ResultData& changes) const;      // with what every change set brings

  List<Ref<AccountSimpleData>> Card() const;     // how others see the account

 private:
  void Tell(ResultData& changes, const RecordType& type, const AnyRecord& record);
  void Learn(ResultData& changes, std::int64_t experience);
  Ref<ItemData> GainUnit(ResultData& changes, const ItemData& what);
  Ref<ItemData> GainIgnitionWeapon(ResultData& changes, const ItemData& what);
  Ref<ItemData> GainPiece(ResultData& changes, const ItemData& what);
};

class Players {
 public:
  // Remembers them there, readable by its owner only. Throws when it can't: nobody may begin anew then.
  explicit Players(fs::path file = {});
  RecordStore world;                             // what belongs to all of them

  Player* Find(Defines::AuthType type, const std::string& userId, int channel) const;
  Player& Add(Defines::AuthType type, const std::string& userId, int channel);
  // Who signs in with these finds his accounts.
  void Link(const Player& player, Defines::AuthType type, const std::string& userId);
  List<Ref<AccountSimpleData>> AccountsOf(Defines::AuthType type, const std::string& userId) const;
  Player* Find(std::int64_t userUID, std::int64_t accountID) const;
  Player* Find(std::int64_t accountID) const;
  void Remove(std::string owner);                // with the accounts on all channels
  std::vector<Player*> MembersOf(std::int64_t guildUID) const;
  std::vector<Ref<GuildInfo>> Guilds() const;
  const auto& All() const { return all_; }
  void Save();
  bool SaveBeside();                             // the state of this moment, while it goes on; false: one is under way

 private:
  void Read(const std::string& text);
  std::string Written() const;
  std::string OwnerBy(Defines::AuthType type, const std::string& userId) const;
  fs::path file_;
  std::shared_ptr<const int> own_;               // no other server has the file
  int saving_ = 0;                               // the process that does so
  std::int64_t last_ = 0;                        // the highest account number that was ever given
  std::vector<std::unique_ptr<Player>> all_;
  std::map<std::string, std::string> linked_;    // further providers and user ids, and whose accounts they lead to
};

}  // namespace sample
