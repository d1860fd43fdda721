#include "model/codec.hpp"

#include <gtest/gtest.h>

#include "model/base64.hpp"

namespace {

std::string Bytes(std::string_view hex) {
  std::string bytes;
  for (std::size_t at = 0; at < hex.size(); at += hex[at] == ' ' ? 1 : 2)
    if (hex[at] != ' ') bytes += char(std::stoi(std::string(hex.substr(at, 2)), nullptr, 16));
  return bytes;
}
std::string Hex(std::string_view bytes) {
  std::string hex;
  for (auto byte : bytes) hex += fmt::format("{}{:02x}", hex.empty() ? "" : " ", std::uint8_t(byte));
  return hex;
}

TEST(Codec, WritesAndReadsTheWorkedExample) {
  PAccessoryEnhanceReq packet;
  packet.targetItemUID = 5;
  packet.enhanceGoalLevel = 300;
  EXPECT_EQ(Hex(Encode(&packet)), "92 05 cd 01 2c");
  auto read = Decode<PAccessoryEnhanceReq>(Bytes("92 05 cd 01 2c"));
  EXPECT_EQ(read->targetItemUID, 5);
  EXPECT_EQ(read->enhanceGoalLevel, 300);
}

}  // namespace
