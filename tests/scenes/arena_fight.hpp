/*
 * Signs a guest into the sample world, sends the request that opens a fight and waits until the
 * arena scene has loaded, so that a test can begin with the fight itself. SignIn has to come
 * before Enter, which needs the connection, and Enter before Rules and Beats, which reach the
 * battle through the scene handle that it fills.
 */
#pragma once
// A rich player's fight in one place, with the sample server behind it.
#include "../world.hpp"
#include "battle/rules.hpp"
#include "core/game_connection.hpp"
#include "scenes/auth/guest_entry.hpp"
#include "scenes/battle/arena_scene.hpp"
#include "state/party/party_rules.hpp"
#include "ui/popup/popup_stack.hpp"

struct InArena : testing::Test {
  World world;
  Handle<ArenaSceneBase> scene;

  explicit InArena(Content content = Content::Shipped) : world(content) {}

  void SignIn(Defines::PartyType party) {
    world.server.game.rich = true;
    world.application->Boot();
    Start(EnterAsGuest());
    ASSERT_TRUE(Reaches("AFKTrainingScene"));
    ASSERT_TRUE(Happens([] { return Managers::Server().IsConnected() && !Managers::Scene().MoveScene(); }));
    auto ready = ZKUserInfo::EnsureParty(party);
    ASSERT_TRUE(Happens([&] { return ready.Done(); }));
  }
  // If the wait ends without an answer, E_Client_Unknown comes back, so silence can't be taken for
  // S_OK.
  static Errors Asks(const RequestData& request) {
    auto answer = Managers::Server().Ask(request);
    return Happens([&] { return answer.Over(); }) ? answer.Result().error : Errors::E_Client_Unknown;
  }
  // `lobby`: the scene that it loads after the answer; most answers do that themselves
  template <class Packet>
  void Enter(const Request<Packet>& request, std::optional<Define::Scene> lobby = {}) {
    ASSERT_EQ(Asks(request), Errors::S_OK);
    if (lobby) Managers::Scene().LoadScene(*lobby);
    scene = Seen<ArenaSceneBase>();
    // Looks at the last value rather than waiting for the event, so a scene that was complete
    // earlier passes as well.
    ASSERT_TRUE(scene && Happens([&] { return scene->OnLoadingComplete.Last().has_value(); }));
    Rules().testGodModeType = Define::GodModeType::Player;
  }
  DungeonBattleInfo& Rules() { return *scene->BattleInfo; }
  bool Beats(std::function<bool()> until) {    // everybody who comes
    // The comma strikes anew before each test of the condition, so monsters that appear later are
    // met too.
    return Happens([&] { return Rules().CheatMonsterDie(), until(); });
  }
  static bool IsOpen(Define::EPOPUP_TYPE popup) { return Managers::Popup().IsPopupActive(popup); }
  static bool Opens(Define::EPOPUP_TYPE popup) { return Happens([=] { return IsOpen(popup); }); }
};
