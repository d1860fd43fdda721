/*
 * Plays the client against a running sample server over a real hub connection. A visitor first
 * lets the client's own registration run on a hub that merely writes down names, then listens for
 * those names on the real one and connects. After a request the loop is turned frame by frame
 * until an answer lies under its name; that one is taken out, checked for its code and decoded. An
 * answer left lying is overwritten by the next of its name.
 */
#pragma once
// Asks the sample world's server as the client does, without the client.
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "engine/base64.hpp"
#include "engine/hub_client.hpp"
#include "model/codec.hpp"
#include "model/json.hpp"
#include "model/lists.hpp"
#include "server/server.hpp"

using Defines::AuthType;

// At most 5000 frames of 0.01 seconds, 50 seconds of the loop's time. A failed ASSERT leaves just
// this function, so the caller goes on. The condition is asked once more after it was met and has
// to bear that.
inline void RunUntil(const std::function<bool()>& met) {
  for (int i = 0; i < 5000 && !met(); ++i) Loop::Frame(0.01);
  ASSERT_TRUE(met());
}

inline std::map<std::string, const RecordType*> PacketTypes() {
  std::map<std::string, const RecordType*> types;
  for (auto* type : AllRecordTypes()) types[type->name] = type;
  return types;
}

// A client that keeps the last answer of each kind.
//
//   Visitor me(server);
//   me.SignIn("me");
//   GameServerHubClient::UnitAwakeReq(me.hub, 101);
//   EXPECT_EQ(me.Take<PUnitAwakeAck>()->unitData->awake, 1);
struct Visitor {
  struct Names : Hub {
    std::vector<std::string> all;
    bool Connected() const override { return false; }
    std::shared_ptr<SendResult> Send(const std::string&, std::optional<std::string>) override { return {}; }
    void On(const std::string& name, Handler) override { all.push_back(name); }
  };
  struct Known : SignalRGameServerAck {};

  engine::HubClient hub;
  std::map<std::string, std::pair<Errors, std::string>> answers;
  std::vector<std::string> messages;  // all that the game server can send

  explicit Visitor(const sample::SampleServer& server) : hub(server.Address("GameServer")) {
    Known known;
    auto names = std::make_shared<Names>();
    known.SetHubInstance(names);
    GameServerHubClient::InitGameServerCallBack(known);
    messages = names->all;
    // The handlers hold this, so a visitor must not be copied or moved. They are set before Start,
    // so that no early message is missed.
    for (auto& name : messages)
      hub.On(name, [this, name](int code, auto& text) { answers[name] = {Errors(code), text}; });
    hub.Start();
    RunUntil([&] { return hub.Connected(); });
  }
  template <class Reply>
  Ref<Reply> Take(Errors expected = Errors::S_OK) {
    // Skips the leading P of the record's name: PPostListAck gives PostListAck.
    std::string name = Reply::Layout.name + 1;
    RunUntil([&] { return answers.count(name); });
    auto [code, text] = answers[name];
    answers.erase(name);
    EXPECT_EQ(code, expected) << name;
    return Decode<Reply>(FromBase64(text).value());
  }
  // The same in one line, with the packets as JSON:  me.Ask("UnitAwake", {{"unitID", 101}})["unitData"]["awake"]
  Json Ask(const std::string& stem, const Json& packet = Json::object(), Errors expected = Errors::S_OK) {
    static auto types = PacketTypes();
    auto& request = *types.at("P" + stem + "Req");
    if (request.fields.empty()) hub.Send(stem + "Req");
    else SendPacket(hub, (stem + "Req").c_str(), *FromJson(request, packet.dump()));
    auto name = stem + "Ack";
    RunUntil([&] { return answers.count(name); });
    auto [code, text] = answers[name];
    answers.erase(name);
    EXPECT_EQ(code, expected) << stem << " " << packet.dump();
    auto& reply = *types.at("P" + name);
    return reply.fields.empty() ? Json() : Json::parse(ToJson(Decode(reply, FromBase64(text).value()).get()));
  }
  Ref<LoginAccountData> SignIn(const std::string& name, int channel = 1) {
    GameServerHubClient::SignUserReq(hub, {}, AuthType::GuestAuth, name, channel, {}, "1.0.0", "", 0);
    return Take<PSignUserAck>()->loginData;
  }
};

inline std::int64_t Held(const LoginAccountData& data, std::int64_t itemType) {
  auto item = Find(data.items, &ItemData::ItemType, itemType);
  return item ? item->ItemCount - item->UsedCount : 0;
}
