#pragma once
// The data model as the schema files tell it. A declaration begins a line, what it holds is indented,
// and # starts a comment:
//
//   enum ItemBindType                      Defines::ItemBindType; "enum Define.Scene" gives Define::Scene
//     None 0, Bind 1                       a member without a number follows the one before
//
//   record ItemData                        travels as MessagePack, element i is field i
//     @key AccountID ItemUID bindType      what tells two of them apart
//     @counts ItemCount UsedCount          what changes add up; a long line is given again
//     AccountID  int64                     also [int64] a list, {string X} a map, and a default: "= 1", "= []"
//     NickName   words                     a string that a player wrote: its tags are seen, not obeyed
//     awake      stars                     an int32 of which a screen draws one for each: 100 of them at most are read
//   local StatData                         never travels; can be made from its fields. "local A : B" extends B
//
//   request OpenSelectBox                  packet POpenSelectBoxReq, message OpenSelectBoxReq
//     @step                                leads the player away, or can't be taken back: he waits for the answer
//   reply OpenSelectBox = 149              packet POpenSelectBoxAck, handled by its number
//   reply GetRangkingGuild = 201 to GetRangking   answers a request of another name
//   push ChangeUserPostData = 419          ...Not
//   packet PChannelChatReq                 of another hub
//   hub ChatServer                         which messages a hub sends and takes
//
//   table PetInfo by petID                 row PetInfoScript, found by its petID
//     @file scripts/pet petInfo            bundle and file
//   jsontable ErrorDescript                rows under their own name, without a MessagePack form
//   load                                   the tables in the order in which they load
//
//   argument PBBoxItemInfo                 what a popup is opened with: any field type, and
//     onClose  action(int32)               a callback, stream(T) events, object a scene object, (A, B) a pair
//
// Arguments, and enumerations that only they use, stand in popups/<feature>.model and are included from
// "model/popups/<feature>.hpp". All the rest is known everywhere.
#include <map>
#include <string>
#include <vector>

struct Place {
  std::string file;
  int line = 0;
  std::string PopupsOf() const;  // the feature whose popups this file describes: popups/shop.model gives "shop"
};
struct Word { std::string text; Place place; };  // a name that something is referred to by

struct EnumDecl {
  std::string scope, name;  // Defines or Define
  std::vector<std::pair<std::string, int>> members;
  Place place;
  std::string Full() const { return "::" + scope + "::" + name; }
};

struct TypeRef {
  enum { Plain, List, Map, Pair, Action, Stream } shape = Plain;
  std::string name;             // of a plain type
  std::vector<TypeRef> inner;   // elements, members of a pair, arguments of an action or stream
};

struct FieldDecl {
  std::string name, value;      // value: the text behind "=", if any
  TypeRef type;
  Place place;
};

struct RecordDecl {
  enum Kind { Plain, Local, Packet, Request, Reply, Push, Table, JsonTable, Argument } kind = Plain;
  std::string name;             // as declared
  std::string type;             // of the C++ struct
  std::string base, by, bundle, file;
  int order = -1;               // of a reply or push among all messages
  std::string to;               // the request that a reply of another name answers
  bool step = false;            // of a request: the player waits for its answer
  std::vector<Word> key, counts;
  std::vector<FieldDecl> fields;
  Place place;
};

struct HubDecl {
  std::string name;
  std::vector<Word> notices, requestNames, messageNames;
  std::vector<const RecordDecl*> requests, messages;  // the packets of what we send and of what is sent to us
};

struct Schema {
  std::vector<EnumDecl> enums;
  std::vector<RecordDecl> records;
  std::vector<HubDecl> hubs;
  std::vector<Word> loadOrder;
  std::map<std::string, const EnumDecl*> enumsByName;
  std::map<std::string, const RecordDecl*> recordsByType;
};

[[noreturn]] void Fail(const Place& place, const std::string& what);  // tells the mistake and ends the program
Schema ReadSchema(const std::string& folder);
void Resolve(Schema& schema);                                         // finds what names refer to, and what doesn't fit
void WriteModel(const Schema& schema, const std::string& folder);
void WriteTables(const Schema& schema, const std::string& folder);
void WriteMessages(const Schema& schema, const std::string& folder);
