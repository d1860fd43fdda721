#include <gtest/gtest.h>

#include "model/base64.hpp"
#include "model/codec.hpp"

namespace {

struct RecordingHub : Hub {
  std::vector<std::string> sent;
  std::map<std::string, Handler> handlers;
  bool connected = true;

  bool Connected() const override { return connected; }
  std::shared_ptr<SendResult> Send(const std::string& message, std::optional<std::string> argument) override {
    sent.push_back(message + (argument ? " " + *argument : ""));
    return std::make_shared<SendResult>();
  }
  void On(const std::string& message, Handler handler) override { EXPECT_TRUE(handlers.emplace(message, handler).second) << message; }
};

struct GameServer : SignalRGameServerAck {
  std::shared_ptr<RecordingHub> hub = std::make_shared<RecordingHub>();
  std::vector<std::string> log;

  GameServer() {
    SetHubInstance(hub);
    GameServerHubClient::InitGameServerCallBack(*this);
    OnNextAck(EPGameServer::CheckStringAck).Subscribe([this](Errors error) { log.push_back(fmt::format("acknowledged {}", int(error))); });
  }
  void MaintenanceNotice() override { log.push_back("notice"); }
  void CheckStringAck(Errors error, bool check) override { log.push_back(fmt::format("handled {} {}", int(error), check)); }
  void StartDailyDungeonAck(Errors error) override { log.push_back(fmt::format("started {}", int(error))); }
};

std::string Packet(const Record& packet) { return ToBase64(Encode(&packet)); }

TEST(Messages, RequestsTravelUnderTheirNameWithTheirPacket) {
  RecordingHub hub;
  GameServerHubClient::UnitItemMountReq(hub, 5, Defines::ItemEquipType(9), 0);
  GameServerHubClient::PostListReq(hub);
  EXPECT_EQ(hub.sent, (std::vector<std::string>{"UnitItemMountReq kwUJAA==", "PostListReq"}));
}

TEST(Messages, AMessageIsHandledAndThenAcknowledged) {
  GameServer server;
  EXPECT_EQ(server.hub->handlers.size(), 423u);
  PCheckStringAck packet;
  packet.check = true;
  server.hub->handlers["CheckStringAck"](7, Packet(packet));
  server.hub->handlers["StartDailyDungeonAck"](0, "");
  server.hub->handlers["MaintenanceNotice"](0, "");
  EXPECT_EQ(server.log, (std::vector<std::string>{"handled 7 true", "acknowledged 7", "started 0", "notice"}));
}

}  // namespace
