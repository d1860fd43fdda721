// The message layer of the hubs: handlers, dispatchers and senders.
#include <algorithm>

#include "cpp.hpp"

namespace {

// Drops the "P" that the reader puts before requests, replies and pushes: PLoginReq becomes
// LoginReq.
std::string MessageName(const RecordDecl& packet) { return packet.type.substr(1); }

// Builds each file as one text and hands it to Put. It reads hub.requests and hub.messages, which
// Resolve fills from the names in the schema, so an unresolved schema would give hubs without
// messages.
class Writer : CppWriter {
 public:
  using CppWriter::CppWriter;

  void All() const {
    std::string header = "#pragma once\n// Written by the schema compiler.\n#include \"model/messages/hub_owner.hpp\"\n";
    std::string source = "// Written by the schema compiler.\n#include \"model/messages/messages.hpp\"\n";
    Put("model/messages/messages.hpp", header + Each(schema_.hubs, [this](auto& hub) { return Declarations(hub); }));
    Put("model/messages/handlers.cpp", source + Each(schema_.hubs, [this](auto& hub) { return Handlers(hub); }));
    Put("model/messages/senders.cpp", source + Each(schema_.hubs, [this](auto& hub) { return Senders(hub); }));
    for (auto& hub : schema_.hubs) Put("model/messages/" + hub.name + "Handlers.inc", Overrides(hub));
  }

 private:
  // Each parameter brings its own leading ", ", so the text can follow "Errors error" directly and
  // is empty for a packet without fields.
  std::string Parameters(const RecordDecl& packet) const {
    return Each(packet.fields, [this](auto& field) {
      auto type = Type(field.type);
      // Decided on the C++ spelling: a '<' stands for lists, maps and references to records, which
      // go by const reference, while numbers and enums go by value.
      bool shared = type.find('<') != type.npos || type == "Text" || type == "Guid";
      return fmt::format(", {}{}{} {}", shared ? "const " : "", type, shared ? "&" : "", Safe(field.name));
    });
  }
  // A request is answered by the message of its name, where there is one.
  static const RecordDecl* ReplyTo(const HubDecl& hub, const RecordDecl& request) {
    // Takes off the three letters of "Req": PLoginReq gives PLogin, and PLoginAck is then sought
    // among the messages of this hub alone. Without a match the sender returns Request<void>.
    auto stem = request.type.substr(0, request.type.size() - 3);
    auto reply =
        std::find_if(hub.messages.begin(), hub.messages.end(), [&](auto* one) { return one->type == stem + "Ack"; });
    return reply == hub.messages.end() ? nullptr : *reply;
  }
  // The signature without its end, used for both the declaration and the definition so that the
  // two agree. The substr(2) removes the ", " before the first parameter.
  std::string Sender(const HubDecl& hub, const RecordDecl& request) const {
    auto* reply = ReplyTo(hub, request);
    auto parameters = Parameters(request);
    return fmt::format("Request<{}> {}({})", reply ? reply->type : "void", MessageName(request),
                       parameters.empty() ? "" : parameters.substr(2));
  }

  // The members of EP get no explicit values, so each one's number is its position in
  // hub.messages. Resolver checks that a numbered message stands at the position of its number,
  // which keeps the two equal.
  std::string Declarations(const HubDecl& hub) const {
    return fmt::format(
        R"(
enum class EP{0} : std::int32_t {{
{1}}};

// A handler that is not overridden fails, which ends that message alone.
class SignalR{0}Ack : public HubOwner {{
 public:
{2}{3}}};

namespace {0}HubClient {{
void Init{0}CallBack(SignalR{0}Ack& hubClient);  // on its present hub, before that connects
}}

{4})",
        hub.name, Each(hub.messages, [](auto* message) { return fmt::format("  {},\n", MessageName(*message)); }),
        Each(hub.notices, [](auto& notice) { return fmt::format("  virtual void {}();\n", notice.text); }),
        Each(hub.messages,
             [this](auto* message) {
               return fmt::format("  virtual void {}(Errors error{});\n", MessageName(*message), Parameters(*message));
             }),
        Each(hub.requests, [&](auto* request) { return Sender(hub, *request) + ";\n"; }));
  }

  // For a class that handles them all.
  std::string Overrides(const HubDecl& hub) const {
    // Bare member declarations without a class or include guard, to be included inside a class
    // body. Parameters writes these signatures as it does those of the base class, or override
    // would not compile.
    return "// Written by the schema compiler.\n" +
           Each(hub.notices, [](auto& notice) { return fmt::format("void {}() override;\n", notice.text); }) +
           Each(hub.messages, [this](auto* message) {
             return fmt::format("void {}(Errors error{}) override;\n", MessageName(*message), Parameters(*message));
           });
  }

  // Writes a default body for each handler, which reports its own name through NotHandled, and
  // then the function that registers the notices one by one and the messages as one table.
  std::string Handlers(const HubDecl& hub) const {
    auto unhandled = [&](const std::string& name, const std::string& parameters) {
      return fmt::format("void SignalR{0}Ack::{1}({2}) {{ NotHandled(\"{1}\"); }}\n", hub.name, name, parameters);
    };
    return fmt::format(
        R"(
{1}{2}
void {0}HubClient::Init{0}CallBack(SignalR{0}Ack& hubClient) {{
{3}  static constexpr IncomingMessage messages[] = {{
{4}  }};
  Listen(hubClient, messages);
}}
)",
        hub.name, Each(hub.notices, [&](auto& notice) { return unhandled(notice.text, ""); }),
        Each(hub.messages,
             [&](auto* message) { return unhandled(MessageName(*message), "Errors" + Parameters(*message)); }),
        Each(hub.notices,
             [&](auto& notice) {
               // The lambda captures nothing; it gets the owner back as HubOwner and casts it
               // down, which holds because hubClient is registered as that very class.
               return fmt::format(
                   "  ListenToNotice(hubClient, \"{1}\", [](HubOwner& to) {{ static_cast<SignalR{0}Ack&>(to).{1}(); "
                   "}});\n",
                   hub.name, notice.text);
             }),
        Each(hub.messages, [&](auto* message) { return Dispatcher(hub, *message); }));
  }
  static std::string Dispatcher(const HubDecl& hub, const RecordDecl& message) {
    // A message without fields has no layout to read and leaves the packet pointer untouched.
    bool bare = message.fields.empty();
    // The number under which the message arrives as an answer: its own, or that of the reply it
    // stands in for. With "to Shop" a BuyAck is entered as EP::ShopAck.
    auto awaited = message.to.empty() ? MessageName(message) : message.to + "Ack";
    return fmt::format(R"(      {{"{1}", int(EP{0}::{5}), {2}, [](HubOwner& to, Errors error, const Record* packet) {{
{3}        static_cast<SignalR{0}Ack&>(to).{1}(error{4});
      }}}},
)", hub.name, MessageName(message), bare ? "nullptr" : "&" + message.type + "::Layout",
                       bare ? "" : fmt::format("        auto& p = static_cast<const {}&>(*packet);\n", message.type),
                       Each(message.fields, [](auto& field) { return ", p." + Safe(field.name); }), awaited);
  }

  std::string Senders(const HubDecl& hub) const {
    return "\n" + Each(hub.requests, [&](auto* request) {
      auto name = MessageName(*request);
      auto* reply = ReplyTo(hub, *request);
      // Optional arguments at the end of the initializer: the reply's number if there is one, then
      // true for a step. The flag counts on the number standing before it.
      auto number = reply ? fmt::format(", int(EP{}::{})", hub.name, MessageName(*reply)) : "";
      if (request->step) number += ", true";
      if (request->fields.empty())
        return fmt::format("{} {{ return {{{{\"{}\", nullptr{}}}}}; }}\n", Sender(hub, *request), name, number);
      // Parameters and packet fields have the same safe name, so each line reads like
      // "packet->count = count;".
      return fmt::format(
          "{} {{\n  auto packet = New<{}>();\n{}  return {{{{\"{}\", packet{}}}}};\n}}\n", Sender(hub, *request),
          request->type,
          Each(request->fields, [](auto& field) { return fmt::format("  packet->{0} = {0};\n", Safe(field.name)); }),
          name, number);
    });
  }
};

}  // namespace

void WriteMessages(const Schema& schema, const std::string& folder) { Writer(schema, folder).All(); }
