#pragma once
// The two forms of a table file. In both an absent list means that the file holds none, which differs
// from an empty one; a row may be absent.
#include "model/codec.hpp"

List<Ref<Record>> ReadTable(const RecordType& row, std::string_view bytes);     // MessagePack; throws CodecError
// Whether ReadTable will give a list; throws as it does.
bool HoldsTable(const RecordType& row, std::string_view bytes);
// A list of rows, or an object with it as "result".
List<Ref<Record>> ReadTableJson(const RecordType& row, std::string_view text);
std::string WriteTable(const List<Ref<Record>>& rows);                           // MessagePack
