/*
 * Keeps the accounts in memory and, when a path is given, in one JSON file. The constructor
 * reserves a lock file beside it and then reads it; Save writes in this process and SaveBeside in
 * a forked child, both with the text from Written, whose keys Read depends on. An account belongs
 * to an owner, a text of provider and user id, and linked_ leads further ids to that owner.
 * Without a path nothing is read or written, and the players last as long as the object.
 */
#include "player.hpp"

#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <nlohmann/json.hpp>

#include "engine/kept_file.hpp"
#include "model/json.hpp"
#include "model/lists.hpp"

namespace sample {

// Type 2 with "abc" gives "2:abc". This text is stored in the file as a player's owner and as a
// key of the links, so another form or other numbers for the providers would part players from
// their accounts.
static std::string Owner(Defines::AuthType type, const std::string& userId) {
  return fmt::format("{}:{}", int(type), userId);
}

// Serves new accounts in Add, and in Read as the source of fields that a stored account lacks.
static Ref<LoginAccountData> NewData(std::int64_t id) {
  auto data = New<LoginAccountData>();
  Fresh(*data, id);
  data->AccountID = id;
  data->blockUser = nullptr;
  return data;
}

// The file: {"last": the last account's number, "world": records, "linked": {provider and id: owner}, "players": [one
// object for each]}.
Players::Players(fs::path file) : file_(std::move(file)) {
  if (file_.empty()) return;
  constexpr int Tries = 100, Pause = 10'000;     // one that was killed while it saved has it for a moment still
  // 100 tries with 10,000 microseconds between them wait about a second at most. The cast makes a
  // copy for += to extend, so file_ keeps its own name.
  for (int tries = 0; !(own_ = Reserve(fs::path(file_) += ".lock")) && tries < Tries; ++tries) usleep(Pause);
  if (!own_) throw std::runtime_error(fmt::format("another server has {} already", file_.string()));
  ReadKept(file_, [this](auto& text) { return Guarded(file_.string(), [&] { Read(text); }); });
}

// Whatever can be read, also where some of it can't.
void Players::Read(const std::string& text) {
  auto stored = Json::parse(text, nullptr, false);
  if (stored.is_discarded()) throw std::runtime_error("it can't be read");  // the parser would quote a guest's id
  last_ = stored.at("last");
  linked_ = stored.value("linked", std::map<std::string, std::string>());
  // Starts from nothing, so that a second call wouldn't add to what a first one left behind.
  all_.clear();
  world = {};
  bool whole = true;
  // Each part is read under a guard of its own. A player who fails is skipped alone, because he
  // joins all_ only in the last step, and whole remembers the failure for the throw at the end.
  auto read = [&](auto what) {
    bool done = false;
    Guarded(file_.string(), [&] { what(), done = true; });
    whole &= done;
  };
  read([&] { world.Read(stored.at("world").dump()); });
  for (auto& one : stored.at("players"))
    read([&] {
      auto player = std::make_unique<Player>();
      player->owner = one.at("owner");
      player->lastItem = one.at("lastItem");
      auto& data = one.at("data");
      // insert on a JSON object adds only keys that aren't there yet, so stored values win over
      // the fresh ones. It works on the top level; a nested object that exists is not filled up.
      auto begun = Json::parse(ToJson(NewData(data.at("AccountID"))));
      data.insert(begun.begin(), begun.end());   // only what an earlier version didn't know
      player->data = FromJson<LoginAccountData>(data.dump());
      player->beside.Read(one.at("beside").dump());
      ReadValue(one.at("orders"), player->orders);
      if (one.contains("guild")) {
        // Each member's entry holds the guild in full, so reading gives each his own copy. The
        // loop points the members read before him to this latest one, so that they share one
        // record again and a change reaches them all. He isn't in all_ yet himself.
        player->guild = FromJson<GuildLoginData>(one["guild"].dump());
        for (auto* member : MembersOf(player->guild->guildInfo->guildUID))
          player->guild->guildInfo = member->guild->guildInfo;
      }
      // Keeps the counter at or above each number that was read, or Add could give one out twice.
      last_ = std::max(last_, player->Id());
      all_.push_back(std::move(player));
    });
  if (!whole) throw std::runtime_error("some of it can't be read");
}

// The keys written here must match those that Read fetches with at(), which throws when one is
// missing.
std::string Players::Written() const {
  auto text = fmt::format(R"({{"last":{},"world":{},"linked":{},"players":[)", last_, world.Json(),
                          Json(linked_).dump());
  for (auto& player : all_) {
    Json orders;
    WriteValue(orders, player->orders);
    // Every player but the first gets a comma before him.
    text += player == all_[0] ? "{" : ",{";
    text += fmt::format(R"("owner":{},"lastItem":{},"data":{},"beside":{},"orders":{})",
                        Json(player->owner).dump(), player->lastItem, ToJson(player->data),
                        player->beside.Json(), orders.dump());
    if (player->guild) text += ",\"guild\":" + ToJson(player->guild);
    text += "}";
  }
  return text + "]}";
}
void Players::Save() {
  if (file_.empty()) return;
  if (saving_ > 0) {                             // it knows less, and may try in vain
    // The child must be gone before this process writes the same file, or it could put its older
    // state over the new one. waitpid also clears away the dead process.
    kill(saving_, SIGKILL);
    waitpid(std::exchange(saving_, 0), nullptr, 0);
  }
  WriteKept(file_, Written());
}
// Another process has all of this moment's state to itself, and ends with this one.
bool Players::SaveBeside() {
  if (file_.empty()) return true;
  // With WNOHANG waitpid gives 0 while the child still runs. For one that has ended it collects
  // it, and a new one may start.
  if (saving_ > 0 && waitpid(saving_, nullptr, WNOHANG) == 0) return false;
  saving_ = fork();
  if (saving_ == 0) {
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    // Closes what was inherited from 3 up, except the lock: with the lock at 5 that is 3 to 4,
    // then 6 and above. Connections left open here would stay open after the parent closes them.
    close_range(3, *own_ - 1, 0), close_range(*own_ + 1, ~0u, 0);  // who is cut off meanwhile notices it
    constexpr int Pause = 2;
    // The text is made once, and a failed write is tried again every two seconds.
    for (auto text = Written(); !WriteKept(file_, text);) sleep(Pause);
    // _exit skips the exit handlers and stream buffers copied from the parent, whose output could
    // otherwise appear twice.
    _exit(0);
  }
  if (saving_ < 0) Save();                       // there is no room for one
  return true;
}
// Follows one link at most. A link goes before the id's own text.
std::string Players::OwnerBy(Defines::AuthType type, const std::string& userId) const {
  auto link = linked_.find(Owner(type, userId));
  return link == linked_.end() ? Owner(type, userId) : link->second;
}
void Players::Link(const Player& player, Defines::AuthType type, const std::string& userId) {
  linked_[Owner(type, userId)] = player.owner;
}

Player* Players::Find(Defines::AuthType type, const std::string& userId, int channel) const {
  for (auto& player : all_)
    if (player->owner == OwnerBy(type, userId) && player->data->accountInfo->Channel == channel) return player.get();
  return nullptr;
}
Player* Players::Find(std::int64_t accountID) const {
  for (auto& player : all_)
    if (player->Id() == accountID) return player.get();
  return nullptr;
}
Player* Players::Find(std::int64_t userUID, std::int64_t accountID) const {
  auto* player = Find(accountID);
  return player && player->data->accountInfo->UserUID == userUID ? player : nullptr;
}

List<Ref<AccountSimpleData>> Players::AccountsOf(Defines::AuthType type, const std::string& userId) const {
  auto accounts = List<Ref<AccountSimpleData>>::Empty();
  for (auto& player : all_)
    if (player->owner == OwnerBy(type, userId)) accounts.push_back(player->Card()[0]);
  return accounts;
}

// Doesn't look whether the account exists, so call Find first. On an empty store the first gets id
// 1 and UserUID 1001. The reference stays valid while all_ grows, since that holds pointers.
Player& Players::Add(Defines::AuthType type, const std::string& userId, int channel) {
  auto& player = *all_.emplace_back(std::make_unique<Player>());
  player.owner = OwnerBy(type, userId);
  auto id = ++last_;
  player.data = NewData(id);
  auto& account = *player.data->accountInfo;
  account.UserUID = 1000 + id;
  account.Channel = channel;
  account.ChannelGroup = 1;
  account.RegTime = account.LogoutTime = Clock::Utc();
  account.nationCode = Defines::NationCode::EN;
  return player;
}
void Players::Remove(std::string owner) {        // not a reference into a player who goes
  std::erase_if(all_, [&](auto& player) { return player->owner == owner; });
  // Links that lead to him go as well; otherwise those ids would still point to an owner without
  // accounts.
  std::erase_if(linked_, [&](auto& link) { return link.second == owner; });
}

std::vector<Player*> Players::MembersOf(std::int64_t guildUID) const {
  std::vector<Player*> members;
  for (auto& player : all_)
    if (player->guild && player->guild->guildInfo->guildUID == guildUID) members.push_back(player.get());
  return members;
}

// No list of guilds is kept: each is found through the member whose number is its masterUID, and
// so appears once.
std::vector<Ref<GuildInfo>> Players::Guilds() const {
  std::vector<Ref<GuildInfo>> guilds;
  for (auto& player : all_)
    if (player->guild && player->guild->guildInfo->masterUID == player->Id())
      guilds.push_back(player->guild->guildInfo);
  return guilds;
}

}  // namespace sample
