/*
 * Turns a named message with a base64 packet into a typed request, runs the handler registered for
 * it and sends back a record with a code. Received settles what needs no handler: requests that
 * can't be read, are ignored or refused by name, or come before sign-in. Reply does the rest with
 * a Visit, whose changes go out in the answer or wait in the player's untold for a later one.
 */
#include "game_hub.hpp"

#include "answer.hpp"
#include "engine/base64.hpp"
#include "model/codec.hpp"
#include "model/rules/one_of.hpp"
#include "residents.hpp"

namespace sample {
namespace {

// They may be sent before anybody has signed in.
bool IsOpen(std::string_view request) {
  for (auto* one : {"CheckChannelAccountAllReq", "SignUserReq", "CheckSignUserReq", "RegistSignUserReq"})
    if (request == one) return true;
  return false;
}

std::string StemOf(const Record& request) {      // "SetParty" of PSetPartyReq
  std::string_view name = request.Type().name;
  return std::string(name.substr(1, name.size() - 4));
}
Ref<Record> RequestIn(const RecordType& type, const std::string& text) {  // null: it can't be read
  if (type.fields.empty()) return type.make();
  auto bytes = FromBase64(text);
  return bytes ? Decode(type, *bytes) : nullptr;
}
const RecordType* ReplyTo(const Record& request) {  // null: there is none
  auto answer = StemOf(request);
  // The stem GetRangking becomes PGetRangkingGuildAck from GuildLevel up and
  // PGetRangkingAccountAck below it, so this rests on the order of RankPageType.
  if (auto* ranking = dynamic_cast<const PGetRangkingReq*>(&request))  // answered by one of two others
    answer += ranking->rankType >= Defines::RankPageType::GuildLevel ? "Guild" : "Account";
  return TypeNamed("P" + answer + "Ack");
}

bool SetChanges(Record& reply, const Ref<ResultData>& changes) {  // false: it has no place for them
  bool told = false;
  // The reference goes in before the handler runs, so what the handler adds to the changes later
  // is in the reply too.
  for (auto& field : reply.Type().fields)
    if (field.type.kind == FieldKind::Record && field.type.record == &ResultData::Layout)
      FieldOf<AnyRecord>(reply, field) = changes, told = true;
  return told;
}

// The client leaves them unread in these answers, and in most that bring a code.
bool ReadsChanges(std::string_view stem, Errors code) {
  using enum Errors;
  for (auto* one : {"ChatBlockAdd", "ChatBlockDelete", "StartMemberRevolutionRoadDungeon", "StartRegionTypeDungeon"})
    if (stem == one) return false;
  return IsOneOf(code, S_OK, E_CheckEquipForgeOption_AchieveForgeGoal, E_CheckEquipForgeOption_AchieveForgeLegend);
}

// A code of the request's own without words of its own, for refusals that no player is to explain.
Errors CodeOf(const std::string& stem) {
  // The underscore after the stem keeps SetParty from matching a code such as E_SetPartyName_X.
  // The first match in the enum's order wins.
  for (auto& member : NamesOf(Errors()).members)
    if (std::string_view(member.name).starts_with("E_" + stem + "_") && !Tables().ErrorDescript.Find(int(member.value)))
      return Errors(member.value);
  return Errors::E_Client_Unknown;
}

}  // namespace

std::map<std::string, GameHub::Answer>& GameHub::Answers() {
  // Made on the first call, so that static initialisers can register here whatever order they run
  // in.
  static std::map<std::string, Answer> all;
  return all;
}
std::map<Moment, std::vector<void (*)(Visit&)>>& GameHub::Arrangements() {
  static std::map<Moment, std::vector<void (*)(Visit&)>> all;
  return all;
}

GameHub::GameHub(Players& players) : players(players), seasons(players.world) {}

bool GameHub::IsHere(std::int64_t accountID) const {
  auto* player = players.Find(accountID);
  return (player && IsAbout(*player)) || std::ranges::any_of(Callers(), [&](auto& caller) {
           return caller->player && caller->player->Id() == accountID;
         });
}

void GameHub::Received(Caller& caller, const std::string& message, const std::string& text) {
  auto* type = message.ends_with("Req") ? TypeNamed("P" + message) : nullptr;
  auto request = type ? RequestIn(*type, text) : nullptr;
  auto* replyType = request ? ReplyTo(*request) : nullptr;
  if (!replyType) throw std::runtime_error("nobody answers this");
  asked.Fire(message, *request);
  if (ignore.contains(message)) return;
  if (!caller.player && !IsOpen(message)) return caller.Notice("CheckSignInNotice");

  auto reply = replyType->make();
  auto refused = refuse.find(message);
  auto error = refused != refuse.end() ? refused->second : Reply(caller, StemOf(*request), *request, reply);
  // The + 1 drops the P of the type's name. The type is asked of reply, since Reply may have put
  // another record there.
  caller.Send(reply->Type().name + 1, error, reply->Type().fields.empty() ? nullptr : reply.get());
}

Errors GameHub::Reply(Caller& caller, const std::string& stem, const Record& request, Ref<Record>& reply) {
  auto* known = caller.player;                   // who signs in is told everything
  // Changes that an earlier answer couldn't tell are taken up again and go out together with the
  // new ones.
  Visit my{*this, caller, known, known && known->untold ? known->untold : New<ResultData>()};
  Fresh(*reply, my.Id());
  CopySame(request, *reply);
  bool tells = SetChanges(*reply, my.changes);
  auto refused = Errors::S_OK;
  try {
    if (my.player) my.BeginDay();
    auto answer = Answers().find(request.Type().name);
    if (answer == Answers().end()) throw Refusal{CodeOf(stem)};  // nothing is done, so nobody is told that it was
    answer->second(my, request, *reply);
    if (my.player) my.Arrange(Moment::AfterAnswer);
  } catch (const Refusal& refusal) {
    // S_OK thrown as a refusal would pass for success below, so it is replaced by a code of the
    // request's own.
    refused = refusal.code == Errors::S_OK ? CodeOf(stem) : refusal.code;
  } catch (const std::exception& error) {
    LogError("{}: {}", stem, error.what());
    refused = CodeOf(stem);
  }
  bool told = tells && refused == Errors::S_OK && ReadsChanges(stem, my.code);
  // Unless this reply told them, the changes wait for the player's next request, also after a
  // refusal. Nothing is kept when the handler has changed my.player.
  if (known && known == my.player) known->untold = told ? nullptr : my.changes;
  // A new record, so that nothing a handler filled in before it gave up goes out with the code.
  if (refused != Errors::S_OK) return reply = reply->Type().make(), refused;
  if (my.player && tells) my.player->Complete(*my.changes);
  if (my.instead) reply = my.instead;
  return my.code;
}

}  // namespace sample
