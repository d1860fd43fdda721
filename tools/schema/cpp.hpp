#pragma once
// What all generated C++ has in common: how a type and a name are written, and files that change only with their
// content.
#include <fmt/format.h>

#include <filesystem>
#include <string>

#include "schema.hpp"

class CppWriter {
 public:
  CppWriter(const Schema& schema, std::filesystem::path folder) : schema_(schema), folder_(std::move(folder)) {}
  static const char* BasicKind(const std::string& name);  // of a basic type its FieldKind, "" when no record holds it

 protected:
  void Put(const std::string& name, const std::string& content) const;  // leaves a file alone that has this content
  const EnumDecl* EnumOf(const std::string& name) const;
  std::string Type(const TypeRef& type) const;
  static std::string Safe(const std::string& name);  // a field or member name that C++ allows

  const Schema& schema_;
  const std::filesystem::path folder_;
};

// The texts that `write` gives for each element, one after the other.
template <class L, class F>
std::string Each(const L& list, F&& write, const char* between = "") {
  std::string all;
  for (auto& one : list) {
    if (!all.empty()) all += between;
    all += write(one);
  }
  return all;
}
