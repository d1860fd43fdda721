#pragma once
// Records as JSON: an object with the fields under their names; enumerations are numbers, times and
// identifiers texts, and null is an absent text, record, list or map. Reading ignores names that it
// doesn't know; a field that is missing keeps its default. It throws CodecError.
//
// Records may hold credentials: their JSON is for files and servers, never for the log.
#include <string>
#include <string_view>

#include "model/codec.hpp"

std::string ToJson(const Record* record);
template <class T>
std::string ToJson(const Ref<T>& record) { return ToJson(record.get()); }

Ref<Record> FromJson(const RecordType& type, std::string_view text);
template <class T>
Ref<T> FromJson(std::string_view text) { return Ref<T>(FromJson(T::Layout, text)); }
