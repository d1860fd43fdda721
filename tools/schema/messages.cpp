// The message layer of the hubs: handlers, dispatchers and senders.
#include "cpp.hpp"

namespace {

std::string MessageName(const RecordDecl& packet) { return packet.type.substr(1); }

class Writer : CppWriter {
 public:
  using CppWriter::CppWriter;

  void All() const {
    std::string header = "#pragma once\n// Written by the schema compiler.\n#include \"net/messages/hub_owner.hpp\"\n";
    std::string source = "// Written by the schema compiler.\n#include \"net/messages/messages.hpp\"\n";
    Put("net/messages/messages.hpp", header + Each(schema_.hubs, [this](auto& hub) { return Declarations(hub); }));
    Put("net/messages/handlers.cpp", source + Each(schema_.hubs, [this](auto& hub) { return Handlers(hub); }));
    Put("net/messages/senders.cpp", source + Each(schema_.hubs, [this](auto& hub) { return Senders(hub); }));
    for (auto& hub : schema_.hubs) Put("net/messages/" + hub.name + "Handlers.inc", Overrides(hub));
  }

 private:
  std::string Parameters(const RecordDecl& packet) const {
    return Each(packet.fields, [this](auto& field) {
      auto type = Type(field.type);
      bool shared = type.find('<') != type.npos || type == "Text" || type == "Guid";
      return fmt::format(", {}{}{} {}", shared ? "const " : "", type, shared ? "&" : "", Safe(field.name));
    });
  }
  std::string Sender(const RecordDecl& request) const {
    return fmt::format("std::shared_ptr<engine::SendResult> {}(engine::Hub& hub{})", MessageName(request), Parameters(request));
  }

  std::string Declarations(const HubDecl& hub) const {
    return fmt::format(R"(
enum class EP{0} : std::int32_t {{
{1}}};

// A handler that is not overridden fails, which ends that message alone.
class SignalR{0}Ack : public HubListener<EP{0}> {{
 public:
{2}{3}}};

namespace {0}HubClient {{
void Init{0}CallBack(SignalR{0}Ack& hubClient);  // on its present hub, before that connects
{4}}}  // namespace {0}HubClient
)", hub.name, Each(hub.messages, [](auto* message) { return fmt::format("  {},\n", MessageName(*message)); }),
                       Each(hub.notices, [](auto& notice) { return fmt::format("  virtual void {}();\n", notice.text); }),
                       Each(hub.messages, [this](auto* message) {
                         return fmt::format("  virtual void {}(Errors error{});\n", MessageName(*message), Parameters(*message));
                       }),
                       Each(hub.requests, [this](auto* request) { return Sender(*request) + ";\n"; }));
  }

  // For a class that handles them all.
  std::string Overrides(const HubDecl& hub) const {
    return "// Written by the schema compiler.\n" +
           Each(hub.notices, [](auto& notice) { return fmt::format("void {}() override;\n", notice.text); }) +
           Each(hub.messages, [this](auto* message) {
             return fmt::format("void {}(Errors error{}) override;\n", MessageName(*message), Parameters(*message));
           });
  }

  std::string Handlers(const HubDecl& hub) const {
    auto unhandled = [&](const std::string& name, const std::string& parameters) {
      return fmt::format("void SignalR{0}Ack::{1}({2}) {{ NotHandled(\"{1}\"); }}\n", hub.name, name, parameters);
    };
    return fmt::format(R"(
{1}{2}
void {0}HubClient::Init{0}CallBack(SignalR{0}Ack& hubClient) {{
{3}  static constexpr IncomingMessage messages[] = {{
{4}  }};
  Listen(hubClient, messages);
}}
)", hub.name, Each(hub.notices, [&](auto& notice) { return unhandled(notice.text, ""); }),
                       Each(hub.messages, [&](auto* message) { return unhandled(MessageName(*message), "Errors" + Parameters(*message)); }),
                       Each(hub.notices, [&](auto& notice) {
                         return fmt::format("  ListenToNotice(hubClient, \"{1}\", [](HubOwner& to) {{ static_cast<SignalR{0}Ack&>(to).{1}(); }});\n",
                                            hub.name, notice.text);
                       }),
                       Each(hub.messages, [&](auto* message) { return Dispatcher(hub, *message); }));
  }
  static std::string Dispatcher(const HubDecl& hub, const RecordDecl& message) {
    bool bare = message.fields.empty();
    return fmt::format(R"(      {{"{1}", {2}, [](HubOwner& to, Errors error, const Record* packet) {{
{3}        static_cast<SignalR{0}Ack&>(to).{1}(error{4});
      }}}},
)", hub.name, MessageName(message), bare ? "nullptr" : "&" + message.type + "::Layout",
                       bare ? "" : fmt::format("        auto& p = static_cast<const {}&>(*packet);\n", message.type),
                       Each(message.fields, [](auto& field) { return ", p." + Safe(field.name); }));
  }

  std::string Senders(const HubDecl& hub) const {
    return fmt::format("\nnamespace {0}HubClient {{\n{1}}}  // namespace {0}HubClient\n", hub.name, Each(hub.requests, [this](auto* request) {
      auto name = MessageName(*request);
      if (request->fields.empty()) return fmt::format("{} {{ return hub.Send(\"{}\"); }}\n", Sender(*request), name);
      return fmt::format("{} {{\n  {} packet;\n{}  return SendPacket(hub, \"{}\", packet);\n}}\n", Sender(*request), request->type,
                         Each(request->fields, [](auto& field) { return fmt::format("  packet.{0} = {0};\n", Safe(field.name)); }), name);
    }));
  }
};

}  // namespace

void WriteMessages(const Schema& schema, const std::string& folder) { Writer(schema, folder).All(); }
