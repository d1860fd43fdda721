#include "model/record.hpp"

std::string_view EnumNames::Name(std::int32_t value) const {
  for (auto& member : members) if (member.value == value) return member.name;
  return {};
}
bool EnumNames::Value(std::string_view name, std::int32_t& value) const {
  for (auto& member : members)
    if (member.name == name) { value = member.value; return true; }
  return false;
}
const Field* RecordType::Find(std::string_view fieldName) const {
  for (auto& field : fields) if (field.name == fieldName) return &field;
  return nullptr;
}
