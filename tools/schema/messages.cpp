// The message layer of the hubs.
#include <fmt/format.h>

#include "cpp.hpp"

namespace {

std::string MessageName(const RecordDecl& packet) { return packet.type.substr(1); }

class Writer : CppWriter {
 public:
  using CppWriter::CppWriter;

  void All() const {
    std::string header = "#pragma once\n// Written by the schema compiler.\n#include \"net/messages/hub_client.hpp\"\n";
    std::string handlers = "// Written by the schema compiler.\n#include \"net/messages/messages.hpp\"\n";
    std::string senders = handlers;
    for (auto& hub : schema_.hubs) {
      header += Interface(hub) + Client(hub);
      handlers += Handlers(hub);
      senders += Senders(hub);
    }
    Put("net/messages/messages.hpp", header);
    Put("net/messages/handlers.cpp", handlers);
    Put("net/messages/senders.cpp", senders);
  }

 private:
  // Numbers and enumerations by value, all else by reference.
  std::string Parameter(const FieldDecl& field) const {
    auto type = Type(field.type);
    auto kind = field.type.shape == TypeRef::Plain ? BasicKind(field.type.name) : "List";
    bool small = EnumOf(field.type.name) || (kind && std::string_view("Bool Int32 Int64 UInt32 UInt64 Float32 Float64 Time").find(kind) != std::string_view::npos);
    return (small ? type : "const " + type + "&") + " " + Safe(field.name);
  }
  std::string Parameters(const RecordDecl& packet) const {
    std::string all;
    for (auto& field : packet.fields) all += ", " + Parameter(field);
    return all;
  }

  std::string Interface(const HubDecl& hub) const {
    std::string members, functions;
    for (auto& notice : hub.notices) functions += fmt::format("  virtual void {}();\n", notice.text);
    for (auto* message : hub.messages) {
      members += fmt::format("  {},\n", MessageName(*message));
      functions += fmt::format("  virtual void {}(Errors error{});\n", MessageName(*message), Parameters(*message));
    }
    return fmt::format("\nenum class EP{0} : std::int32_t {{\n{1}}};\n\n"
                       "// A handler that is not overridden fails, which ends that message alone.\n"
                       "class SignalR{0}Ack : public HubClient<EP{0}> {{\n public:\n{2}}};\n", hub.name, members, functions);
  }
  std::string Client(const HubDecl& hub) const {
    std::string functions;
    for (auto* request : hub.requests)
      functions += fmt::format("std::shared_ptr<engine::SendResult> {}(engine::Hub& hub{});\n", MessageName(*request), Parameters(*request));
    return fmt::format("\nnamespace {0}HubClient {{\nvoid Init{0}CallBack(SignalR{0}Ack& hubClient);  // on its present hub, before that connects\n"
                       "{1}}}  // namespace {0}HubClient\n", hub.name, functions);
  }

  std::string Handlers(const HubDecl& hub) const {
    std::string bodies, table, notices;
    auto body = [&](const std::string& name, const std::string& parameters) {
      bodies += fmt::format("void SignalR{0}Ack::{1}({2}) {{ NotHandled(\"{1}\"); }}\n", hub.name, name, parameters);
    };
    for (auto& notice : hub.notices) {
      body(notice.text, "");
      notices += fmt::format("  ListenToNotice(hubClient, \"{1}\", [](HubOwner& to) {{ static_cast<SignalR{0}Ack&>(to).{1}(); }});\n", hub.name, notice.text);
    }
    for (auto* message : hub.messages) {
      auto name = MessageName(*message);
      body(name, "Errors" + Parameters(*message));
      std::string arguments = "error";
      for (auto& field : message->fields) arguments += fmt::format(", static_cast<const {}*>(packet)->{}", message->type, Safe(field.name));
      table += fmt::format("    {{\"{0}\", {1}, [](HubOwner& to, Errors error, const Record* packet) {{ static_cast<SignalR{2}Ack&>(to).{0}({3}); }}}},\n",
                           name, message->fields.empty() ? "nullptr" : "&" + message->type + "::Layout", hub.name, arguments);
    }
    return fmt::format("\n{1}\nvoid {0}HubClient::Init{0}CallBack(SignalR{0}Ack& hubClient) {{\n{2}  static constexpr IncomingMessage messages[] = {{\n{3}  }};\n"
                       "  Listen(hubClient, messages);\n}}\n", hub.name, bodies, notices, table);
  }

  std::string Senders(const HubDecl& hub) const {
    std::string all;
    for (auto* request : hub.requests) {
      auto name = MessageName(*request);
      all += fmt::format("std::shared_ptr<engine::SendResult> {}(engine::Hub& hub{}) {{", name, Parameters(*request));
      if (request->fields.empty()) all += fmt::format(" return hub.Send(\"{}\"); }}\n", name);
      else {
        all += fmt::format("\n  {} packet;\n", request->type);
        for (auto& field : request->fields) all += fmt::format("  packet.{0} = {0};\n", Safe(field.name));
        all += fmt::format("  return SendPacket(hub, \"{}\", packet);\n}}\n", name);
      }
    }
    return fmt::format("\nnamespace {0}HubClient {{\n{1}}}  // namespace {0}HubClient\n", hub.name, all);
  }
};

}  // namespace

void WriteMessages(const Schema& schema, const std::string& folder) { Writer(schema, folder).All(); }
