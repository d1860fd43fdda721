#pragma once
// Records as MessagePack. A record is an array with one element for each field, in their order; an
// absent record, list or text is nil. Reading leaves out elements that are too many and keeps the
// defaults of fields that are missing.
#include <stdexcept>
#include <string>
#include <string_view>

#include "model/record.hpp"

struct CodecError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

std::string Encode(const Record* record);
template <class T>
std::string Encode(const Ref<T>& record) { return Encode(record.get()); }

// Reads one value and ignores what follows it; throws CodecError when it isn't such a record.
Ref<Record> Decode(const RecordType& type, std::string_view bytes);
template <class T>
Ref<T> Decode(std::string_view bytes) { return Ref<T>(Decode(T::Layout, bytes)); }
