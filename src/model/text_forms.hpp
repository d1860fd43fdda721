#pragma once
// Values that travel as texts.
#include <string>
#include <string_view>

#include "model/record.hpp"

std::string GuidText(const Guid& guid);                      // 00112233-4455-6677-8899-aabbccddeeff
bool GuidFromText(std::string_view text, Guid& guid);        // only that form, in either case
std::string TimeText(DateTime time);                         // 2024-01-02T03:04:05.6Z, with as many decimals as it has
bool TimeFromText(std::string_view text, DateTime& time);    // also with an offset, or none for UTC
std::string PlainText(std::string_view text);                // what players write: its tags are seen, not obeyed
std::string ValidUtf8(std::string_view text);                // bytes that are no UTF-8 become U+FFFD
