#pragma once
// Feeds messages of the game server to their handlers and tells what these do, in order. The packet is JSON;
// what isn't named keeps its default:
//
//   Trace trace;
//   EXPECT_EQ(trace.Feed("SetPartyAck", R"({"party": {"PartyID": 3}})"), (Trace::Steps{
//       "state OnChangeResult", "popup PopupGetReward items 2", "event OnSetPartyAck Party{PartyID 3}"}));
//
// A popup's argument is in `arg` afterwards: Ref<PBConfirm>(trace.arg)->subjectConfirm().
#include "../../state/recorders.hpp"
#include "../../state/small_store.hpp"
#include "core/app_config.hpp"
#include "core/attribution.hpp"
#include "engine/assets/bundle.hpp"
#include "engine/base64.hpp"
#include "model/field_value.hpp"
#include "model/json.hpp"
#include "net/game/game_server_client.hpp"

class Trace : PopupManager, SceneManagerEx, StringManager, AttributionService, GameConnection {
 public:
  using Steps = std::vector<std::string>;

  std::shared_ptr<Hub> hub = std::make_shared<SilentHub>(*this);
  GameServerClient client{hub};
  Ref<PopupArg> arg;                                  // of the last popup
  std::set<Define::EPOPUP_TYPE> open, queued;         // popups that count as open, or as about to open
  Define::Scene scene{};                              // where the player is
  RecordedOption option;
  CountedCollection collection;
  CountedMissions missions;
  bool answer = true;                                 // what a wait for an answer gives

  Trace() {
    Managers::LocalTempData() = {};
    auto& my = ZKUserInfo::my = {};
    my.accountInfo = New<AccountInfo>();
    my.accountInfo->AccountID = 7;
    my.gameProgressInfo = New<GameProgressInfo>();
    Managers::Set<PopupManager>(this);
    Managers::Set<SceneManagerEx>(this);
    Managers::Set<StringManager>(this);
    Managers::Set<AttributionService>(this);
    Managers::Set<GameConnection>(this);
    Managers::Set<DeviceManager>(&device_);
    Managers::Set<ZKOption>(&option);
    Managers::Set<CollectionManager>(&collection);
    Managers::Set<MissionManager>(&missions);
    Resources::Open(fs::path(App().packageFolder) / "resources");
    ZKAdjust::StartAdjust();
#define EVENT(name, ...) Follow("event " #name, client.name);
#include "core/game_server_events.inc"
    Follow("event OnSignUserAck", GameServerEvents::OnSignUserAck);
    Follow("event OnSignUserErrorAck", GameServerEvents::OnSignUserErrorAck);
    Follow("event OnCheckChannelAccountAllAck", GameServerEvents::OnCheckChannelAccountAllAck);
#undef EVENT
    Follow("state OnChangeResult", my.OnChangeResult);
    Follow("state OnUserLevelUp", my.OnUserLevelUp);
    Follow("state OnPostNew", my.OnPostNew);
    steps_.clear();
  }
  ~Trace() {
    for (auto& one : followed_) one.End();
    Loop::Exit();                                     // popups that still wait for others would ask the next test's
  }

  Steps Feed(const std::string& message, std::string_view packet = "{}", Errors error = Errors::S_OK) {
    auto* type = PacketOf("P" + message);
    auto text = type && !type->fields.empty() ? ToBase64(Encode(FromJson(*type, packet))) : "";
    static_cast<SilentHub&>(*hub).handlers.at(message)(int(error), text);
    return Take();
  }
  Steps Frames(int count = 1, double seconds = 0.1) {  // what follows later
    Loop::Frames(count, seconds);
    return Take();
  }
  Steps Take() { return std::exchange(steps_, {}); }
  const Steps& Messages() const { return static_cast<SilentHub&>(*hub).names; }  // all that the server may send

 private:
  struct SilentHub : Hub {
    explicit SilentHub(Trace& trace) : trace(trace) {}
    Trace& trace;
    std::map<std::string, Handler> handlers;
    bool Connected() const override { return true; }
    std::shared_ptr<SendResult> Send(const std::string& message, std::optional<std::string> packet) override {
      auto* type = PacketOf("P" + message);
      trace.Add("request " + message, packet ? Said(Decode(*type, *FromBase64(*packet))) : "");
      return std::make_shared<SendResult>();
    }
    void On(const std::string& message, Handler handler) override {
      handlers[message] = std::move(handler);
      names.push_back(message);
    }
    std::vector<std::string> names;                   // the three notices, then all that can be waited for
  };
  static const RecordType* PacketOf(const std::string& name) {
    for (auto* type : AllRecordTypes()) if (type->name == name) return type;
    return nullptr;
  }

  void Add(std::string step, const std::string& more = "") { steps_.push_back(more.empty() ? step : step + " " + more); }
  template <class... Args>
  void Follow(const char* what, Event<Args...>& event) {
    followed_.push_back(event.Subscribe([this, what](const Args&... values) {
      std::string said;
      ((said += (said.empty() ? "" : " ") + Said(values)), ...);
      Add(what, said);
    }));
  }

  // Values as short as they can be told: of a record only what differs from a new one.
  template <class T>
  static std::string Said(const T& value) {
    if constexpr (std::is_enum_v<T>) return std::string(EnumName(value));
    else if constexpr (std::is_arithmetic_v<T>) return fmt::format("{}", value);
    else if constexpr (std::is_convertible_v<T, std::string>) return std::string(value);
    else if constexpr (requires { value->Type(); }) return value ? SaidRecord(*value) : "none";
    else if constexpr (std::is_same_v<T, DateTime>) return value.Format("yyyy-MM-dd HH:mm:ss");
    else if constexpr (requires { value.begin()->first; }) return "map";
    else if constexpr (requires { value.begin(); }) {
      std::string said;
      for (auto& one : value) said += (said.empty() ? "" : " ") + Said(one);
      return "[" + said + "]";
    } else return "?";
  }
  static std::string SaidRecord(const Record& record) {
    std::string said;
    auto fresh = record.Type().make();
    for (auto& field : record.Type().fields) {
      auto say = [&](const auto& value) { return Said(value); };
      auto now = VisitField(record, field, say);
      if (now != VisitField(const_cast<const Record&>(*fresh), field, say)) said += (said.empty() ? "" : ", ") + std::string(field.name) + " " + now;
    }
    return fmt::format("{}{{{}}}", record.Type().name, said);
  }
  static std::string SaidArg(PopupArg* arg) {
    if (auto* reward = dynamic_cast<PBGetReward*>(arg)) return fmt::format("items {}", reward->resourceList.size() + reward->resourceItemDataList.size());
    if (auto* units = dynamic_cast<PBGetNewUnit*>(arg)) return "units " + Said(units->newUnitList);
    if (auto* box = dynamic_cast<PBConfirm*>(arg)) return fmt::format("{} {}", box->strTitleID, box->strDesc.empty() ? std::to_string(box->strDescID) : Said(box->strDesc));
    if (auto* box = dynamic_cast<PBYesNo*>(arg)) return Said(box->strDesc);
    if (auto* push = dynamic_cast<PBPush*>(arg)) return Said(push->strDesc);
    return "";
  }

  // PopupManager
  int ShowPopupBox(Define::EPOPUP_TYPE type, Ref<PopupArg> with, bool) override {
    arg = with;
    Add("popup " + std::string(EnumName(type)), SaidArg(with.get()));
    return 1;
  }
  void ClosePopupBox(Define::EPOPUP_TYPE type) override { Add("close " + std::string(EnumName(type))); }
  void ClosePopupBox(int) override { Add("close a popup"); }
  bool IsPopupActive(Define::EPOPUP_TYPE type) const override { return open.count(type); }
  bool IsWaitPopup(Define::EPOPUP_TYPE type) const override { return queued.count(type); }
  int ReservationPopup(Define::EPOPUP_TYPE type, Ref<PopupArg> with, bool, bool) override {
    arg = with;
    Add("reserve " + std::string(EnumName(type)), SaidArg(with.get()));
    return 1;
  }
  bool CheckContainPopup(Define::EPOPUP_TYPE type) const override { return open.count(type); }
  void ShowServerError(Errors error, bool closeGame, std::function<void()> onConfirm) override {
    confirm = std::move(onConfirm);
    Add(fmt::format("error {}{}", EnumName(error), closeGame ? ", then quit" : ""));
  }
  void ShowClientError(Errors error, bool) override { Add("client error " + std::string(EnumName(error))); }
  void ShowMiniPushPopup(const std::string& text, float, float) override { Add("push " + text); }

  // SceneManagerEx
  void LoadScene(Define::Scene to) override { Add("scene " + std::string(EnumName(to))); }
  Define::Scene CurrentSceneType() const override { return scene; }
  BaseScene* CurrentScene() const override { return nullptr; }
  bool MoveScene() const override { return false; }

  // StringManager: a text is its number
  std::string GetString(int id) const override { return "#" + std::to_string(id); }
  std::string GetErrorString(int error) const override { return "error #" + std::to_string(error); }
  void SetExchangeString(const List<Ref<StringInfo>>&) override { Add("strings"); }

  // AttributionService
  void Start(const std::string&) override {}
  void Track(const Report& report) override { Add("attribution " + report.token); }

  // GameConnection
  bool IsConnected() const override { return true; }
  Awaited Ask(const RequestData& request) override {
    Post(*hub, request);
    return {Answered(answer), [] { return false; }};
  }
  GameServerEvents& Events() override { return client; }

  DeviceManager device_;
  SmallStore store_;
  Steps steps_;
  std::vector<Subscription> followed_;

 public:
  std::function<void()> confirm;                      // what the last error box does when it is confirmed
};
