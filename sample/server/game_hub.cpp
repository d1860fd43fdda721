#include "game_hub.hpp"

#include "engine/base64.hpp"
#include "model/codec.hpp"
#include "model/field_value.hpp"

namespace sample {
namespace {

const RecordType* PacketType(const std::string& name) {
  static const auto types = [] {
    std::map<std::string, const RecordType*> byName;
    for (auto* type : AllRecordTypes()) byName[type->name] = type;
    return byName;
  }();
  auto found = types.find(name);
  return found == types.end() ? nullptr : found->second;
}

void SetChanges(Record& reply, const Ref<ResultData>& changes) {
  for (auto& field : reply.Type().fields)
    if (field.type.kind == FieldKind::Record && field.type.record == &ResultData::Layout) FieldOf<AnyRecord>(reply, field) = changes;
}

// They may be sent before anybody has signed in.
bool IsOpen(std::string_view request) {
  for (auto* one : {"CheckChannelAccountAllReq", "SignUserReq", "CheckSignUserReq", "RegistSignUserReq"})
    if (request == one) return true;
  return false;
}

}  // namespace

void CopySame(const Record& from, Record& to) {
  for (auto& field : to.Type().fields)
    if (auto* same = from.Type().Find(field.name);
        same && same->type.kind == field.type.kind && same->type.element == field.type.element && same->type.record == field.type.record)
      VisitField(from, *same, [&]<class T>(const T& value) {
        if constexpr (std::is_same_v<T, AnyRecord>) if (!value) return;
        FieldOf<T>(to, field) = value;
      });
}

GameHub::GameHub(Players& players) : players(players), answers_(GameAnswers()) {
  answers_.merge(GuildAnswers());
  answers_.merge(RaidAnswers());
  answers_.merge(BossAnswers());
  answers_.merge(ShopAnswers());
}

void GameHub::Received(Caller& caller, const std::string& message, const std::string& text) {
  auto* type = PacketType("P" + message);
  if (!type || !message.ends_with("Req")) return LogWarning("somebody asks for {}, which is unknown", message);
  auto request = type->make();
  if (!type->fields.empty()) {
    auto bytes = FromBase64(text);
    request = bytes ? Decode(*type, *bytes) : nullptr;
    if (!request) return LogWarning("{} can't be read", message);
  }
  asked.Fire(message, *request);
  if (ignore.contains(message)) return;
  if (!caller.player && !IsOpen(message)) return caller.Notice("CheckSignInNotice");

  auto stem = message.substr(0, message.size() - 3);
  if (auto* ranking = dynamic_cast<PGetRangkingReq*>(request.get()))  // answered by one of two others
    stem += ranking->rankType >= Defines::RankPageType::GuildLevel ? "Guild" : "Account";
  auto reply = PacketType("P" + stem + "Ack")->make();
  auto error = Errors::S_OK;
  if (auto refused = refuse.find(message); refused != refuse.end()) error = refused->second;
  else {
    Visit visit{*this, caller, caller.player, {}};
    if (visit.player) visit.changes = visit.player->Changes();
    Fresh(*reply, visit.player ? visit.player->Id() : 0);
    CopySame(*request, *reply);  // what an answer without rules of its own says
    SetChanges(*reply, visit.changes);
    if (auto answer = answers_.find(type->name); answer != answers_.end()) error = answer->second(visit, *request, *reply);
  }
  if (error != Errors::S_OK) reply = reply->Type().make();
  caller.Send(stem + "Ack", error, reply->Type().fields.empty() ? nullptr : reply.get());
}

}  // namespace sample
