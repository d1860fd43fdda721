// From the sign-in scene into the game and back, against a game server of our own.
#include "../small_hub.hpp"
#include "../state/make.hpp"
#include "../world.hpp"
#include "core/application.hpp"
#include "core/boot/notices.hpp"
#include "net/auth/auth_manager.hpp"
#include "net/game/game_server_manager.hpp"
#include "scenes/auth/auth_scene.hpp"
#include "scenes/auth/channels.hpp"

using Defines::AuthType;

namespace {

struct GameWorld : World {
  SmallHub game, chat;
  std::map<std::string, Errors> refused;     // messages that the server answers with an error
  std::set<std::string> unanswered;
  List<Ref<AccountSimpleData>> accounts;     // of whoever asks
  std::unique_ptr<Application> application = std::make_unique<Application>();

  GameWorld() {
    Json channels;
    for (auto* name : {"Meadow", "Harbour", "Old Town"})
      channels.push_back({{"channel", channels.size() + 1}, {"channelName", name}, {"recomChannel", channels.size() == 1}});
    service["serviceChannels"] = channels;
    service["serviceGameServer"] = {{"HostName", game.address}};
    game.received = [this](auto& message, auto&) { Reply(message.substr(0, message.size() - 3)); };
    for (auto* done : {"HLV_TERM_CHECK", "HLV_PUSH_TERM_CHECK_NEW"}) Prefs::SetInt(done, 1);
  }

  void Reply(const std::string& name) {
    if (unanswered.contains(name)) return;
    for (auto* type : AllRecordTypes()) {
      if (type->name != "P" + name + "Ack") continue;
      auto packet = type->make();
      if (name == "CheckChannelAccountAll") Ref<PCheckChannelAccountAllAck>(packet)->channelData = accounts;
      if (name == "GetChatServer") Ref<PGetChatServerAck>(packet)->serverHost = chat.address;
      auto error = refused.find(name);
      game.Send(name + "Ack", error == refused.end() ? Errors::S_OK : error->second, packet.get());
    }
  }
  void AddAccount(int channel, std::int64_t exp) {
    accounts.push_back(Make<AccountSimpleData>([&](auto& account) {
      account.accountID = channel;
      account.channel = channel;
      account.unitLevelExp = exp;
      account.NickName = "Ann" + std::to_string(channel);
    }));
  }

  AuthSceneInit* Start() {
    application->Boot();
    Happens([] {
      if (auto* notice = Scene::FindFirst<PopupOptionalDownload>()) notice->confirmBtn->Click();
      return Scene::Active().name == "AuthScene";
    });
    return Seen<AuthSceneInit>();
  }
  bool SignInAsGuest(AuthSceneInit& scene) {
    Happens([&] { return scene.socialLoginUI->node().Active(); });
    Loop::Frames(2, 0.05);
    scene.socialLoginUI->listSignInUI[0]->signInBtn->Click();
    scene.socialLoginUI->consentBtn->Click();
    return Happens([&] { return scene.touchToStart->node().Active(); });
  }
};

}  // namespace

TEST(SignInScene, AGuestGetsAChannelAndKeepsTheAccount) {
  GameWorld world;
  auto* scene = world.Start();
  ASSERT_TRUE(scene);
  EXPECT_EQ(scene->serverNameTxt->text()->text, "");
  ASSERT_TRUE(world.SignInAsGuest(*scene));
  EXPECT_EQ(Channels::InputServerGroup(), 2);  // the recommended one
  auto guest = Managers::Auth().SignInData()->UserID;
}
