/*
 * Sets up the local server and answers what reaches it over HTTP. The constructor reads the tables
 * and the content, hands them to the game hub and the store, and hooks both hubs to the web
 * server; after that one loop callback polls the running servers. Web calls go through Answer,
 * which chooses by path and falls back to files of the content, while sockets go to the game or
 * the chat hub. Requests to the game or the store mark the players as changed, and Poll saves
 * them.
 */
#include "server.hpp"

#include "engine/assets/bundle.hpp"
#include "model/json.hpp"
#include "model/table_file.hpp"
#include "pages.hpp"
#include "state/tables/indexes.hpp"
#include "state/tables/load.hpp"
#include "translation.hpp"

namespace sample {
namespace {

constexpr double SaveAfter = 2;                  // seconds, when anybody has asked for something

// A server is in here from the end of its constructor to the start of its destructor, so the loop
// doesn't reach one that is half built.
std::vector<SampleServer*> running;

// Inside a test the client may have read them already.
void ReadTables(const fs::path& content) {
  if (std::error_code unknown; !fs::is_directory(content, unknown))
    throw std::runtime_error(
        fmt::format("{} can't be read: the server starts in the project's folder, once it is built", content.string()));
  // Several tables can share a bundle, so an opened one is kept until all are read.
  std::map<std::string, Ref<Bundle>> bundles;
  auto read = [&](TableBase& table) {
    // A table that has rows already is left alone, which also makes a second server in the same
    // process cheap to start.
    if (table.Count()) return;
    auto& bundle = bundles[table.bundle];
    if (!bundle) bundle = Bundle::Open(content / "linux" / table.bundle / "root");
    // Not fatal: the table stays empty and the others are still read.
    if (!bundle) return LogError("there is no table {} in {}", table.name, content.string());
    if (table.kind == TableFile::MessagePackOrJson)
      table.ReplaceByFile(std::string(bundle->File(table.file + std::string(".bytes"))));
    else table.Replace(ReadTableJson(table.rowType, bundle->File(table.file + std::string(".json"))));
  };
  for (auto* table : TablesInLoadOrder()) read(*table);
  for (auto* table : DataManager::JsonTables()) read(*table);
  // Comes last, when the rows are in place.
  DataManager::BuildIndexes();
}

// Which requests have an answer with rules of its own.
std::string ListOfRequests() {
  std::string text;
  int own = 0, all = 0;
  for (auto* type : AllRecordTypes()) {
    std::string_view name = type->name;
    // Cuts off the P in front and the Req behind: PBuyShopItemReq has 15 letters, and the 11 from
    // the second on give BuyShopItem. The answers are looked up under the whole name.
    if (!name.starts_with('P') || !name.ends_with("Req")) continue;
    bool has = GameHub::Answers().contains(std::string(name));
    own += has, ++all;
    text += fmt::format("{} {}\n", has ? "has rules " : "is refused", name.substr(1, name.size() - 4));
  }
  return fmt::format("{} of {} requests have rules of their own\n\n{}", own, all, text);
}

}  // namespace

SampleServer::SampleServer(ServerOptions options)
    : web_(options.port, options.orAnotherPort), players(options.players), content_(options.content),
      name_(options.name) {
  // Comes before the rest, so that a missing content folder ends the start with its message before
  // anything is hooked up.
  ReadTables(content_);
  // The key stands for the account: when the chat socket opens, OwnerOf turns it back into its
  // owner. The port is known here because web_ is the first member to be made.
  game.chatAddress = [this](auto account) { return Address("ChatServer?key=" + chat.KeyOf(account)); };
  // A missing file counts as an empty object, so the server also starts without events, banners,
  // shop or products.
  auto goingOn = FromJson<LoginAccountData>(ReadFile(content_ / "events.json").value_or("{}"));
  game.events = goingOn->userTimeEvent;
  game.news = goingOn->popupBanners;
  for (auto& banner : game.news) {
    banner->uidBanner = banner->Index;
    banner->playformType = Defines::PlatformType::All;
    // Turns the name from the file into an address on this server, which Answer serves under
    // /news/.
    banner->downloadURL = Address("news/" + banner->downloadURL.str());
  }
  // Only events without a number get one: type 3 with sub ID 12 becomes 3012. Sub IDs have to stay
  // below 1000 for the numbers of two types to keep apart.
  for (auto& event : game.events)                            // some are known by a number of their own
    if (!event->UUID) event->UUID = int(event->eventType) * 1000 + event->eventSubID;
  game.rich = options.rich;
  game.prologue = options.prologue;
  game.blocked = options.blocked;
  game.shop = ReadShop(ReadFile(content_ / "shop.json").value_or("{}"));
  store.products = ReadFile(content_ / "store.json").value_or("[]");
  game.asked.Subscribe([this](auto&&...) { changed_ = true; });
  web_.answer = [this](auto& call) {
    auto answer = Answer(call);
    // The hook sees the answer before it goes out and may change it.
    if (sent) sent(call, answer);
    return answer;
  };
  web_.opened = [this](auto socket, auto& call) {
    if (call.path == "/GameServer") game.Open(std::move(socket));
    else if (call.path == "/ChatServer") chat.Open(std::move(socket), chat.OwnerOf(call.Value("key")));
    else socket->Close();
  };
  // Being static, this adds the callback once per process, however many servers are started.
  static bool polled = (Loop::Add(Loop::Phase::Messages,
                                  [] {
                                    // Goes over a copy, so that a server started during a Poll
                                    // doesn't upset the loop.
                                    for (auto* server : std::vector(running)) server->Poll();
                                  }),
                        true);
  (void)polled;
  running.push_back(this);
}
// Leaves the list first, then saves at once, whatever the waiting time says.
SampleServer::~SampleServer() {
  std::erase(running, this);
  players.Save();
}

std::string SampleServer::Address(const std::string& path) const {
  return fmt::format("http://127.0.0.1:{}/{}", web_.Port(), path);
}

void SampleServer::Poll() {
  web_.Poll();
  game.Poll();
  chat.Poll();
  // Saves at most once in SaveAfter seconds, however many requests come in. If SaveBeside returns
  // false, changed_ stays set and the next Poll tries again. Real time is used because a test may
  // set Clock::Utc.
  if (changed_ && Clock::Real() - saved_ >= SaveAfter && players.SaveBeside())
    changed_ = false, saved_ = Clock::Real();
}

// The first match wins, so the order counts: /page/requests has to stand before the /page/ prefix,
// and the files come after all the fixed paths.
WebAnswer SampleServer::Answer(const WebCall& call) {
  if (call.path == "/GameServer/negotiate" || call.path == "/ChatServer/negotiate") return HubServer::Negotiate();
  if (call.path == "/Service/PostServiceInfoV2/" || call.path == "/Service/GameService/")
    return {.body = ServiceInformation(call)};
  // The comma marks the players as changed before the store answers.
  if (call.path.starts_with("/Store/")) return changed_ = true, store.Answer(call);
  if (call.path.starts_with("/Translation/")) return Translate(call);
  if (call.path == "/Country") return {.body = "1;FR;FRA;France", .type = "text/plain"};
  if (call.path.starts_with("/news/")) {                     // the only picture of a bundle
    auto bundle = Bundle::Open(SafeJoin(content_ / "linux", call.path.substr(1) + "/root").value_or(""));
    auto picture = bundle ? bundle->Load<TextAsset>("sprites1.png") : nullptr;
    return picture ? WebAnswer{.body = picture->text, .type = "image/png"} : WebAnswer{.status = 404};
  }
  if (call.path == "/page/requests") return {.body = ListOfRequests(), .type = "text/plain"};
  if (call.path.starts_with("/page/")) return Page(call.path.substr(6), players, content_);
  // Counts requests for content, those that end in 404 too; the paths handled above don't count.
  ++files;
  // When SafeJoin gives no path, the answer is the same 404 as for a file that isn't there.
  auto file = SafeJoin(content_, call.path.substr(1));
  auto text = file ? ReadFile(*file) : std::nullopt;
  if (!text) return {.status = 404, .body = "There is nothing here.", .type = "text/plain"};
  return {.body = std::move(*text), .type = "application/octet-stream"};
}

std::string SampleServer::ServiceInformation(const WebCall& call) const {
  // Only a POST brings a question in its body; otherwise the defaults of a new one are used.
  auto ask = call.method == "POST" ? FromJson<RGameService>(call.body) : New<RGameService>();
  auto texts = ReadFile(content_ / "service_strings.json").value_or("[]");
  // The same strings fill both tables, which is why {0} appears twice; the doubled braces are how
  // fmt writes a single one.
  auto say = FromJson<AGameService>(fmt::format(R"({{"serviceStringTable": {0}, "serverStringTable": {0}}})", texts));
  // Fresh comes before the fields are set, because it replaces records and lists inside.
  Fresh(*(say->serviceInfo = New<ServiceInfo>()), 0);
  say->clinetIP = "127.0.0.1";
  // Whatever version the client names is given back as the current and the wanted one, so the two
  // agree.
  say->serviceInfo->ServiceVersion = say->serverceTargetVersion = ask->serviceVersion;
  say->serviceInfo->PlatformType = ask->platformType;
  // The bare address of this server: downloads arrive at the end of Answer, where paths are looked
  // up in the content folder.
  say->serviceInfo->CDNInfo = Address();
  say->serviceState = New<TotalServiceStateInfo>();
  say->serviceState->ServiceState = Defines::ServiceStateType::Service;
  say->serviceState->recomUpdateStrID = 25324;
  say->serviceState->updateStrID = 25325;
  say->serviceState->noticeStrID = 25326;
  say->serviceGameServer = New<ServiceGameServer>();
  say->serviceGameServer->HostName = Address("GameServer");
  say->serviceGameServer->AreaGroup = ask->areaGroup;
  say->serviceGameServer->ServerName = name_;
  auto names = {"Aurora", "Borealis"};
  for (auto* name : names) {
    auto channel = New<ChannelInfo>();
    // Channels are numbered from 1 by the length of the list so far. The first is marked as
    // recommended, the second as new.
    channel->channel = int(say->serviceChannels.size()) + 1;
    channel->AreaGroup = ask->areaGroup;
    channel->channelGroup = channel->guildGroup = channel->communityGroup = 1;
    channel->channelName = name;
    channel->nationCode = Defines::NationCode::EN;
    channel->recomChannel = channel->channel == 1;
    channel->newChannel = channel->channel == 2;
    say->serviceChannels.push_back(channel);
  }
  // Runs when all is filled in, so that a test can override any of it.
  if (service) service(*say);
  return ToJson(say);
}

}  // namespace sample
