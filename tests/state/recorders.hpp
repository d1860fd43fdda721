/*
 * Replaces the managers that the player state talks to by ones that need no screen, scene or
 * server. PlayerTest owns one of each and registers its address under the base type; the code
 * under test finds it through Managers, and the test reads afterwards what was written down. Tests
 * steer the answers through plain fields such as refuses, open, loaded, replies, value and done.
 * The fixture also empties the shared player state and stops the clock at a fixed time, so a test
 * starts from the same point whatever ran before it.
 */
#pragma once
// Managers that write down what the player state asks of them.
#include <gtest/gtest.h>

#include "core/collection_counts.hpp"
#include "core/device_manager.hpp"
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/missions.hpp"
#include "core/option.hpp"
#include "model/popups/common.hpp"
#include "state/tables/indexes.hpp"
#include "state/user_info.hpp"

using Strings = std::vector<std::string>;

struct RecordedPopups : PopupManager {
  struct Shown {
    Define::EPOPUP_TYPE type;
    Ref<PopupArg> arg;
  };
  std::vector<Shown> shown;
  std::vector<Define::EPOPUP_TYPE> open, closed;  // what is open is up to the test
  Strings notices;                                // texts of short notices
  // While this is set, ShowPopupBox returns -1 and writes nothing down.
  bool refuses = false;

  // Needs at least one shown popup, and Arg has to be the type that the last one was opened with.
  // Short notices don't count, as they never get into shown.
  template <class Arg>
  Arg& Last() {
    return *Ref<Arg>(shown.back().arg);
  }

  // The result is the number of popups shown so far: 1 for the first. A short notice leaves that
  // number as it was, so a notice before any popup returns 0.
  int ShowPopupBox(Define::EPOPUP_TYPE type, Ref<PopupArg> arg, bool) override {
    if (refuses) return -1;
    if (type == Define::EPOPUP_TYPE::PopupPush) notices.push_back(Ref<PBPush>(arg)->strDesc);
    else {
      shown.push_back({type, arg});
      open.push_back(type);
    }
    return int(shown.size());
  }
  // Each call is written down, even for a popup that isn't open. All open entries of the type go
  // at once, so two popups of one type are closed by a single call.
  void ClosePopupBox(Define::EPOPUP_TYPE type) override { closed.push_back(type), std::erase(open, type); }
  void ClosePopupBox(int) override {}
  bool IsPopupActive(Define::EPOPUP_TYPE type) const override { return std::ranges::find(open, type) != open.end(); }
  bool IsWaitPopup(Define::EPOPUP_TYPE) const override { return false; }
  int ReservationPopup(Define::EPOPUP_TYPE, Ref<PopupArg>, bool, bool) override { return 0; }
  // Nothing is ever queued here, so to contain a popup means the same as to have it open.
  bool CheckContainPopup(Define::EPOPUP_TYPE type) const override { return IsPopupActive(type); }
  void ShowServerError(Errors, bool, std::function<void()>) override {}
  // Client errors land among the notices under their enum name, next to the texts of real notices.
  void ShowClientError(Errors error, bool) override { notices.push_back(std::string(EnumName(error))); }
  void ShowMiniPushPopup(const std::string& text, float, float) override { notices.push_back(text); }
};

struct NumberedStrings : StringManager {  // string 5 reads "5 {0}"
  List<Ref<StringInfo>> exchanged;
  // The placeholder stays in the text, so a test can see both which string was used and what was
  // put into it.
  std::string GetString(int id) const override { return std::to_string(id) + " {0}"; }
  std::string GetErrorString(int error) const override { return std::to_string(error); }
  void SetExchangeString(const List<Ref<StringInfo>>& texts) override { exchanged = texts; }
};

struct RecordedScenes : SceneManagerEx {
  std::vector<Define::Scene> loaded;
  void LoadScene(Define::Scene scene) override { loaded.push_back(scene); }
  Define::Scene CurrentSceneType() const override {
    // Until a scene is loaded the player is in AFK training. A test moves the player elsewhere by
    // filling loaded, and back by clearing it.
    return loaded.empty() ? Define::Scene::AFKTrainingScene : loaded.back();
  }
  BaseScene* CurrentScene() const override { return nullptr; }
  bool MoveScene() const override { return false; }
};

// Builds a turn that already has its result: S_OK when good, otherwise E_Client_Unknown.
inline std::shared_ptr<Awaited::Turn> Answered(bool good) {
  return std::make_shared<Awaited::Turn>(Awaited::Turn{true, true, good ? Errors::S_OK : Errors::E_Client_Unknown});
}

// It is the connection and the hub in one, so Ask can hand itself to Post and the request's name
// ends up in sent.
struct RecordedServer : GameConnection, Hub {
  Strings sent;  // names of the requests
  Ref<Record> packet;  // what the last one carried
  // Held by a shared pointer because the waits that Ask returns keep a copy of it and may live
  // longer than this object.
  std::shared_ptr<std::map<EPGameServer, bool>> answers = std::make_shared<std::map<EPGameServer, bool>>();
  // Refers to the map above, so it has to be declared after answers.
  std::map<EPGameServer, bool>& replies = *answers;  // what waits for them get; others wait on
  GameServerEvents events;
  bool IsConnected() const override { return true; }
  GameServerEvents& Events() override { return events; }
  // The answer is looked up when the returned function is called and not when the request is made.
  // A test can therefore send first and set replies[...] later, and a wait that is already running
  // still gets it. Without an entry the turn stays untouched.
  Awaited Ask(const RequestData& request) override {
    Post(*this, request);
    packet = request.packet;
    auto turn = std::make_shared<Awaited::Turn>();
    return {turn, [turn, all = answers, reply = EPGameServer(request.reply)] {  // it may outlive its test
              if (auto found = all->find(reply); found != all->end()) *turn = *Answered(found->second);
              return false;
            }};
  }
  bool Connected() const override { return true; }
  // The body of the message is dropped here; a test that needs it overrides Send.
  std::shared_ptr<SendResult> Send(const std::string& message, std::optional<std::string>) override {
    sent.push_back(message);
    return std::make_shared<SendResult>();
  }
  void On(const std::string&, Handler) override {}
};

struct RecordedOption : ZKOption {
  List<Ref<ClientOptionData>> fromServer;
  std::int64_t GetGamePlayOption(Defines::GamePlayOption, int) const override { return -1; }
  void FrameInit() override {}
  void SetGamePlayOptionByServerData(const List<Ref<ClientOptionData>>& options) override { fromServer = options; }
};

struct CountedCollection : CollectionManager {
  std::int64_t value = 0;
  // One number answers for each type and ID, so a test can't give two collections different
  // values.
  std::int64_t GetCollectionValue(Defines::CollectionType, int) const override { return value; }
  std::int64_t GetCollectionExpeditionAllCompleteCount() const override { return 0; }
  std::int64_t GetCollectionExpeditionCompleteCount(Defines::ExpeditionGradeType) const override { return 0; }
  std::int64_t GetCollectionGachaTotalCount() const override { return 0; }
  std::int64_t GetCollectionSummonUnitGachaByRarity(Defines::ItemRarity) const override { return 0; }
  std::int64_t GetCollectionSummonIgnitionGachaByRarity(Defines::ItemRarity) const override { return 0; }
};

struct CountedMissions : MissionManager {  // those in `done` can be collected
  std::set<int> done;
  // Whether a mission can be collected depends on done alone, not on the fields of the mission, so
  // an ID may also be put into done later.
  void Add(int missionID, bool isDone) {
    auto mission = New<MissionData>();
    mission->missionID = missionID;
    AddMissionData(mission);
    if (isDone) done.insert(missionID);
  }
  bool ConfirmClearMission(const MissionData& mission) const override { return done.contains(mission.missionID); }
  bool ConfirmClearSummonMission(const MissionData& mission) const override { return done.contains(mission.missionID); }
};

// A player without anything, and all of the above.
struct PlayerTest : testing::Test {
  RecordedPopups popups;
  NumberedStrings strings;
  RecordedScenes scenes;
  RecordedServer server;
  RecordedOption option;
  CountedCollection collection;
  CountedMissions missions;
  DeviceManager device;

  // Derived fixtures run their constructors after this one, so they can register another manager
  // in its place. Tables() isn't touched here, so a test should fill the tables it depends on.
  PlayerTest() {
    Managers::Set<PopupManager>(&popups);
    Managers::Set<StringManager>(&strings);
    Managers::Set<SceneManagerEx>(&scenes);
    Managers::Set<GameConnection>(&server);
    Managers::Set<ZKOption>(&option);
    Managers::Set<CollectionManager>(&collection);
    Managers::Set<MissionManager>(&missions);
    Managers::Set<DeviceManager>(&device);
    Prefs::DeleteAll();
    // Has to come before the lines that fill parts of my, or it would throw them away again.
    ZKUserInfo::my = {};
    DataManager::indexes = {};
    ZKUserInfo::my.gameProgressInfo = New<GameProgressInfo>();
    ZKUserInfo::my.accountInfo = New<AccountInfo>();
    // Shows up in keys and comparisons: 7 is the player's own ID wherever a test uses it as a
    // sender or a suffix.
    ZKUserInfo::my.accountInfo->AccountID = 7;
    Clock::SetUtc(now);
  }
  // Static, so that helpers outside the fixture can place their times around it.
  static inline const DateTime now = DateTime::Of(2025, 1, 1);
};

// Adds a season that runs for one more hour. An earlier one of the same type isn't removed.
inline void SetSeason(Defines::SeasonType type, int count, int state = 0) {
  auto season = New<SeasonData>();
  season->seasonType = type, season->seasonCount = count, season->seasonState = state;
  season->endTime = season->stateTime = PlayerTest::now + TimeSpan::Hours(1);
  ZKUserInfo::my.seasonData.push_back(season);
}
