#pragma once
// The data model as the schema files tell it.
#include <map>
#include <string>
#include <vector>

struct Place { std::string file; int line = 0; };

struct EnumDecl {
  std::string scope, name;  // Defines, Define or nothing
  std::vector<std::pair<std::string, int>> members;
  Place place;
  std::string Full() const { return scope.empty() ? "::" + name : "::" + scope + "::" + name; }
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
  std::vector<std::string> key, delta;
  std::vector<FieldDecl> fields;
  Place place;
};

struct Schema {
  std::vector<EnumDecl> enums;
  std::vector<RecordDecl> records;
  std::vector<std::string> loadOrder;
  std::map<std::string, const EnumDecl*> enumsByName;
  std::map<std::string, const RecordDecl*> recordsByType;
};

[[noreturn]] void Fail(const Place& place, const std::string& what);
Schema ReadSchema(const std::string& folder);  // exits with file and line at a mistake
void WriteModel(const Schema& schema, const std::string& folder);
