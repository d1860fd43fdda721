/*
 * Stands in for the server connection and the game's managers, and writes down as text whatever
 * the handlers do to them. Feed turns JSON into a real packet and calls the handler that
 * GameServerClient registered on SilentHub; requests, popups, scenes and events then come back
 * through the overrides and subscriptions as steps. The managers and ZKUserInfo::my are shared by
 * the whole process, so only one Trace should live at a time.
 */
#include "trace.hpp"

#include "core/app_config.hpp"
#include "engine/assets/bundle.hpp"
#include "engine/base64.hpp"
#include "model/field_value.hpp"
#include "model/json.hpp"
#include "model/popups/summon.hpp"

namespace {

// Gives null for a message that has no record type of its own; Feed then sends empty text.
const RecordType* PacketOf(const std::string& name) {
  for (auto* type : AllRecordTypes()) if (type->name == name) return type;
  return nullptr;
}

// Declared ahead because Said and SaidRecord call each other for records within records.
std::string SaidRecord(const Record& record);

// Values as short as they can be told: of a record only what differs from a new one.
template <class T>
std::string Said(const T& value) {
  // The order of the branches matters: a string also has begin(), so it has to be caught before
  // the lists, and so does a map, whose elements have first.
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
// Compares the texts of the fields, not their values. A Party with only CharacterType2 set to 7
// becomes Party{CharacterType2 7}. A map is "map" on both sides and so never shows up as a
// difference.
std::string SaidRecord(const Record& record) {
  std::string said;
  auto fresh = record.Type().make();
  for (auto& field : record.Type().fields) {
    auto say = [&](const auto& value) { return Said(value); };
    auto now = VisitField(record, field, say);
    if (now != VisitField(const_cast<const Record&>(*fresh), field, say))
      said += (said.empty() ? "" : ", ") + std::string(field.name) + " " + now;
  }
  return fmt::format("{}{{{}}}", record.Type().name, said);
}
// A null argument passes through every cast as null and ends, like an unlisted type, in empty
// text; the step is then the popup's name alone.
std::string SaidArg(PopupArg* arg) {
  if (auto* reward = dynamic_cast<PBGetReward*>(arg))
    return fmt::format("items {}", reward->resourceList.size() + reward->resourceItemDataList.size());
  if (auto* units = dynamic_cast<PBGetNewUnit*>(arg)) return "units " + Said(units->newUnitList);
  if (auto* box = dynamic_cast<PBConfirm*>(arg))
    return fmt::format("{} {}", box->strTitleID,
                       box->strDesc.empty() ? std::to_string(box->strDescID) : Said(box->strDesc));
  if (auto* box = dynamic_cast<PBYesNo*>(arg)) return Said(box->strDesc);
  if (auto* push = dynamic_cast<PBPush*>(arg)) return Said(push->strDesc);
  return "";
}

}  // namespace

struct Trace::SilentHub : Hub {
  explicit SilentHub(Trace& trace) : trace(trace) {}
  Trace& trace;
  std::map<std::string, Handler> handlers;
  Steps names;                                        // the three notices, then all that can be waited for
  bool Connected() const override { return true; }
  // Unpacks the request again so that a step shows its fields. Without a packet only the name is
  // noted; with one that holds nothing but defaults, the record's name follows with empty braces.
  std::shared_ptr<SendResult> Send(const std::string& message, std::optional<std::string> packet) override {
    auto* type = PacketOf("P" + message);
    trace.Add("request " + message, packet ? Said(Decode(*type, *FromBase64(*packet))) : "");
    return std::make_shared<SendResult>();
  }
  void On(const std::string& message, Handler handler) override {
    handlers[message] = std::move(handler);
    names.push_back(message);
  }
};

// Only the pointer what is kept, so it has to outlive the subscription; the callers pass string
// literals. Several values are joined with spaces.
template <class... Args>
void Trace::Follow(const char* what, Event<Args...>& event) {
  followed_.push_back(event.Subscribe([this, what](const Args&... values) {
    std::string said;
    ((said += (said.empty() ? "" : " ") + Said(values)), ...);
    Add(what, said);
  }));
}

Trace::Trace() : hub(std::make_shared<SilentHub>(*this)), client(hub) {
  // Replaced before anything is followed, because the subscriptions below hang on the events
  // inside it.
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
// The included list expands to one Follow for each event it names.
#define EVENT(name, ...) Follow("event " #name, client.name);
#include "core/game_server_events.inc"
  Follow("event OnSignUserAck", GameServerEvents::OnSignUserAck);
  Follow("event OnSignUserErrorAck", GameServerEvents::OnSignUserErrorAck);
  Follow("event OnCheckChannelAccountAllAck", GameServerEvents::OnCheckChannelAccountAllAck);
#undef EVENT
  Follow("state OnChangeResult", my.OnChangeResult);
  Follow("state OnUserLevelUp", my.OnUserLevelUp);
  Follow("state OnPostNew", my.OnPostNew);
  // What the set-up itself recorded isn't part of a test's steps.
  steps_.clear();
}
Trace::~Trace() {
  // The events of GameServerEvents and of my outlive this object, while their subscribers point to
  // it.
  for (auto& one : followed_) one.End();
  Loop::Exit();                                       // popups that still wait for others would ask the next test's
}

// Fields the JSON leaves out keep their defaults. The handler runs before this returns, and a
// message nobody registered throws from at().
Trace::Steps Trace::Feed(const std::string& message, std::string_view packet, Errors error) {
  auto* type = PacketOf("P" + message);
  auto text = type && !type->fields.empty() ? ToBase64(Encode(FromJson(*type, packet))) : "";
  static_cast<SilentHub&>(*hub).handlers.at(message)(int(error), text);
  return Take();
}
Trace::Steps Trace::Frames(int count, double seconds) {
  Loop::Frames(count, seconds);
  return Take();
}
const Trace::Steps& Trace::Messages() const { return static_cast<SilentHub&>(*hub).names; }

int Trace::ShowPopupBox(Define::EPOPUP_TYPE type, Ref<PopupArg> with, bool) {
  arg = with;
  Add("popup " + std::string(EnumName(type)), SaidArg(with.get()));
  return 1;
}
int Trace::ReservationPopup(Define::EPOPUP_TYPE type, Ref<PopupArg> with, bool, bool) {
  arg = with;
  Add("reserve " + std::string(EnumName(type)), SaidArg(with.get()));
  return 1;
}
// The request is recorded like any other, but the wait is settled by answer alone; no reply is
// fed.
Awaited Trace::Ask(const RequestData& request) {
  Post(*hub, request);
  return {Answered(answer), [] { return false; }};
}
