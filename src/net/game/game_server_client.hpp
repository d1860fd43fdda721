#pragma once
// One connection to the game server, from signing in to signing out, and the handlers of all that it sends.
//
// The handlers stand in replies/, one file for each family of messages. Their declarations are written from
// the schema; to handle a message, fill its body:
//
//   void GameServerClient::SetPartyAck(Errors error, const Ref<Party>& party, const Ref<ResultData>& addDatas) {
//     if (Failed(error)) return;                // shows the error; nothing else happens
//     ZKUserInfo::SetResultData(addDatas);      // first the player's state,
//     ZKUserInfo::SetParty(party);
//     OnSetPartyAck.Fire(party);                // then the popups, and last the event
//   }
//
// Whoever waits for the answer goes on in a later step of the frame, when its handler has returned. Its test
// is a row in tests/net/game: the message, and all that the handler does, in order.
#include "core/game_server_events.hpp"
#include "engine/hub_client.hpp"

class GameServerClient final : public SignalRGameServerAck, public GameServerEvents {
 public:
  GameServerClient() = default;
  explicit GameServerClient(std::shared_ptr<Hub> hub);  // one that is there already
  ~GameServerClient();

  std::function<void()> connected, lost;                // for the first time or again; for good
  bool bTryConnectGameServer = false;                   // the connection dropped and is not back yet

  void ConnectGameServer();                             // to the address of the service information
  void CloseGameServer();
  void GiveUp();                                        // the line holds, but nobody is there: as if it were lost
  void Reconnecting();                                  // the player reads it until he is signed in again

#include "model/messages/GameServerHandlers.inc"

 private:
  void Asked(const char* message, const Awaited& asked, std::shared_ptr<engine::SendResult> sent) override;
  void Lost();
  Task<> AskToReturn();

  std::shared_ptr<engine::HubClient> hub_;
  std::optional<Task<>> question_;                      // whether to try again, as long as there is no connection
  std::shared_ptr<std::set<std::string>> silent_ = std::make_shared<std::set<std::string>>();  // left without an answer
};
