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
#include "net/game/game_server_client.hpp"
#include "state/attribution.hpp"

class Trace : PopupManager, SceneManagerEx, StringManager, AttributionService, GameConnection {
 public:
  using Steps = std::vector<std::string>;

  std::shared_ptr<Hub> hub;
  GameServerClient client;
  Ref<PopupArg> arg;                                  // of the last popup
  std::set<Define::EPOPUP_TYPE> open, queued;         // popups that count as open, or as about to open
  Define::Scene scene{};                              // where the player is
  RecordedOption option;
  CountedCollection collection;
  CountedMissions missions;
  bool answer = true;                                 // what a wait for an answer gives
  CancelSource visit;                                 // until the player signs out
  std::function<void()> confirm;                      // what the last error box does when it is confirmed

  Trace();
  ~Trace();

  Steps Feed(const std::string& message, std::string_view packet = "{}", Errors error = Errors::S_OK);
  Steps Frames(int count = 1, double seconds = 0.1);  // what follows later
  Steps Take() { return std::exchange(steps_, {}); }
  const Steps& Messages() const;                      // all that the server may send

 private:
  struct SilentHub;

  void Add(std::string step, const std::string& more = "") {
    steps_.push_back(more.empty() ? step : step + " " + more);
  }
  template <class... Args>
  void Follow(const char* what, Event<Args...>& event);

  // PopupManager
  int ShowPopupBox(Define::EPOPUP_TYPE type, Ref<PopupArg> with, bool) override;
  void ClosePopupBox(Define::EPOPUP_TYPE type) override { Add("close " + std::string(EnumName(type))); }
  void ClosePopupBox(int) override { Add("close a popup"); }
  bool IsShowPopup() const override { return !open.empty(); }
  bool IsPopupActive(Define::EPOPUP_TYPE type) const override { return open.count(type); }
  bool IsWaitPopup(Define::EPOPUP_TYPE type) const override { return queued.count(type); }
  int ReservationPopup(Define::EPOPUP_TYPE type, Ref<PopupArg> with, bool, bool) override;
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
  Awaited Ask(const RequestData& request) override;
  CancelToken Visit() override { return visit.Token(); }
  GameServerEvents& Events() override { return client; }

  DeviceManager device_;
  SmallStore store_;
  Steps steps_;
  std::vector<Subscription> followed_;
};
