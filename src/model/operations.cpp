#include "model/operations.hpp"

#include <algorithm>

namespace {

template <class F>
void EachCount(Record& record, F&& change) {
  for (auto index : record.Type().counts) {
    auto& field = record.Type().fields[index];
    VisitField(record, field, [&]<class T>(T& value) {
      if constexpr (std::is_integral_v<T>) change(value, field);
    });
  }
}

}  // namespace

bool CompareKey(const Record& record, const Record& rdata) {
  auto& type = record.Type();
  return !type.key.empty() && std::all_of(type.key.begin(), type.key.end(), [&](auto index) {
    auto& field = type.fields[index];
    return VisitField(record, field,
                      [&]<class T>(const T& value) { return SameValue(value, FieldOf<T>(rdata, field)); });
  });
}

void ClearCounts(Record& record) {
  EachCount(record, [](auto& count, auto&) { count = 0; });
}

void AddCounts(Record& record, const Record& addData) {
  EachCount(record, [&]<class T>(T& count, const Field& field) { count += FieldOf<T>(addData, field); });
}
