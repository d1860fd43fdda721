#include "model/codec.hpp"

#include <gtest/gtest.h>

#define MSGPACK_NO_BOOST
#include <msgpack.hpp>
#include <random>

#include "model/field_value.hpp"
#include "model/json.hpp"
#include "model/table_file.hpp"

namespace {

std::string Bytes(std::string_view hex) {
  std::string bytes;
  for (std::size_t at = 0; at < hex.size(); ++at)
    if (hex[at] != ' ') bytes += char(std::stoi(std::string(hex.substr(at++, 2)), nullptr, 16));
  return bytes;
}
std::string Hex(std::string_view bytes) {
  std::string hex;
  for (auto byte : bytes) hex += fmt::format("{}{:02x}", hex.empty() ? "" : " ", std::uint8_t(byte));
  return hex;
}
const RecordType& TypeNamed(std::string_view name) {
  for (auto* type : AllRecordTypes()) if (type->name == name) return *type;
  throw Absent();
}

// What the formats fix to the byte, both ways: a record, and the same as JSON.
struct Worked { const char *type, *json, *hex; };
const Worked worked[] = {
    {"PAccessoryEnhanceReq", R"({"targetItemUID":5,"enhanceGoalLevel":300})", "92 05 cd 01 2c"},
    {"PPostListReq", "{}", "90"},
    {"ItemData", "null", "c0"},
    {"PCheckRewardAck", R"({"contentsList":[2,9]})", "91 92 02 09"},
    {"PCheckRewardAck", R"({"contentsList":null})", "91 c0"},
    {"WorldRankerArenaSeasonData", R"({"seasonCount":12,"areaGroup":3,"checkRankerWarSeasonCount":300})",
     "93 0c 03 cd 01 2c"},
    {"PFusionPetReq", R"({"petID":-32769})", "91 d2 ff ff 7f ff"},
    {"PFusionPetsReq", R"({"petIDs":[1,200,-1]})", "91 93 01 cc c8 ff"},
    {"PGetShopInfoReq", R"({"marketType":20})", "91 14"},
    {"PGetFindWorldRakerReq", R"({"rankTier":2,"nickName":"Kai"})", "92 02 a3 4b 61 69"},
    {"PGuildChatReq", R"({"userUID":1,"accountID":70000,"message":"hi"})", "93 01 ce 00 01 11 70 a2 68 69"},
    {"PGetAIUserPlayDataReq", R"({"userAccountID":5000000000,"partyType":8})", "92 cf 00 00 00 01 2a 05 f2 00 08"},
    {"PGetTradeItemQuoteReq", R"({"itemType":3001005,"awake":2,"enhance":-40})", "93 ce 00 2d ca ad 02 d0 d8"},
    {"PFusionCitizenCollectionReq", "{}", "91 c0"},
    {"AccountInfo", "{}",
     "dc 00 16 00 00 00 00 c0 c7 0c ff 00 00 00 00 ff ff ff f1 88 6e 09 00 c7 0c ff 00 00 00 00 ff ff ff f1 88 6e 09 "
     "00 00 00 c2 00 00 00 00 00 00 00 00 00 00 00 00"},
    {"PS_LogoutUserReq",
     R"({"clientConnectID":"","userUID":5,"connectionHostID":"00112233-4455-6677-8899-aabbccddeeff"})",
     "93 a0 05 d9 24 30 30 31 31 32 32 33 33 2d 34 34 35 35 2d 36 36 37 37 2d 38 38 39 39 2d 61 61 62 62 63 63 64 64 "
     "65 65 66 66"},
    // integers take the smallest form
    {"PairInt64", R"({"key":127,"value":128})", "92 7f cc 80"},
    {"PairInt64", R"({"key":255,"value":256})", "92 cc ff cd 01 00"},
    {"PairInt64", R"({"key":65535,"value":65536})", "92 cd ff ff ce 00 01 00 00"},
    {"PairInt64", R"({"key":4294967295,"value":4294967296})", "92 ce ff ff ff ff cf 00 00 00 01 00 00 00 00"},
    {"PairInt64", R"({"key":-1,"value":-32})", "92 ff e0"},
    {"PairInt64", R"({"key":-33,"value":-128})", "92 d0 df d0 80"},
    {"PairInt64", R"({"key":-129,"value":-32768})", "92 d1 ff 7f d1 80 00"},
    {"PairInt64", R"({"key":-32769,"value":-2147483649})", "92 d2 ff ff 7f ff d3 ff ff ff ff 7f ff ff ff"},
    {"StartPartyScript", R"({"partyIndex":2147483647,"unitID":-2147483648})", "92 ce 7f ff ff ff d2 80 00 00 00"},
    {"CitizenFusionInfoScript", R"({"citizenRarity":9999,"successRatio1000000":18446744073709551615})",
     "92 cd 27 0f cf ff ff ff ff ff ff ff ff"},
    {"EquipDecompReturnRateScript", R"({"returnRate":1.5})", "93 00 00 ca 3f c0 00 00"},
    // times, texts, lists, maps, identifiers
    {"AssetDonwloadInfo", R"({"streammingAssetDateTime":"0001-01-01T00:00:00Z","patchlist":{}})",
     "92 c7 0c ff 00 00 00 00 ff ff ff f1 88 6e 09 00 80"},
    {"AssetDonwloadInfo", R"({"streammingAssetDateTime":"1970-01-01T00:00:01Z","patchlist":null})",
     "92 d6 ff 00 00 00 01 c0"},
    {"AssetDonwloadInfo", R"({"streammingAssetDateTime":"1970-01-01T00:00:01.0000001Z","patchlist":{}})",
     "92 d7 ff 00 00 01 90 00 00 00 01 80"},
    {"AssetDonwloadInfo", R"({"streammingAssetDateTime":"2020-01-01T00:00:00.5Z","patchlist":{}})",
     "92 d7 ff 77 35 94 00 5e 0b e1 00 80"},
    {"AssetDonwloadInfo", R"({"streammingAssetDateTime":"2600-01-01T00:00:00Z","patchlist":{}})",
     "92 c7 0c ff 00 00 00 00 00 00 00 04 a0 fe 72 80 80"},
    {"AssetBundleDependencyInfo", R"({"data":{"a/root":{"dependencyList":["b"]}}})",
     "91 81 a6 61 2f 72 6f 6f 74 91 91 a1 62"},
    {"PatchInfo", R"({"manifestCRC":"x","patchlist":[],"writeTime":"0001-01-01T00:00:00Z"})",
     "93 a1 78 90 c7 0c ff 00 00 00 00 ff ff ff f1 88 6e 09 00"},
    {"DefaultAssetData", R"({"assets":["ab","",null]})", "91 93 a2 61 62 a0 c0"},
};

TEST(Codec, WorkedExamplesToTheByte) {
  for (auto& one : worked) {
    auto& type = TypeNamed(one.type);
    EXPECT_EQ(Hex(Encode(FromJson(type, one.json))), one.hex) << one.type << one.json;
    EXPECT_EQ(ToJson(Decode(type, Bytes(one.hex))), ToJson(FromJson(type, one.json))) << one.hex;
  }
}

// What other writers may send, and what it reads as.
const Worked accepted[] = {
    {"PairInt64", R"({"key":5,"value":-1})", "92 cf 00 00 00 00 00 00 00 05 d3 ff ff ff ff ff ff ff ff"},
    {"PairInt64", R"({"key":7,"value":0})", "91 07"},                                                  // too short
    {"PairInt64", R"({"key":7,"value":8})", "dc 00 04 07 08 92 81 a1 61 c0 c7 01 05 ff c4 02 00 00"},  // too long
    {"PPostListReq", "{}", "93 01 02 03"},
    {"PPostListReq", "{}", "a1 41"},
    {"EquipDecompReturnRateScript", R"({"equipGroup":0,"equipRarity":0,"returnRate":5})", "93 00 00 05"},
    {"EquipDecompReturnRateScript", R"({"equipGroup":0,"equipRarity":0,"returnRate":1.5})",
     "93 00 00 cb 3f f8 00 00 00 00 00 00"},
    {"AssetDonwloadInfo", R"({"streammingAssetDateTime":"1970-01-01T00:00:01Z","patchlist":{}})",
     "91 d6 ff 00 00 00 01"},
    {"DefaultAssetData", "{\"assets\":[\"a\uFFFDb\"]}", "91 91 a3 61 ff 62"},          // no UTF-8
    {"DefaultAssetData", R"({"assets":["ab"]})", "91 91 db 00 00 00 02 61 62 ff ff"},  // something follows
};

TEST(Codec, ReadsWhatOtherWritersMaySend) {
  for (auto& one : accepted) EXPECT_EQ(ToJson(Decode(TypeNamed(one.type), Bytes(one.hex))), one.json) << one.hex;
}

TEST(Codec, RefusesWhatIsNoSuchRecord) {
  const std::pair<const char*, std::string> refused[] = {
      {"PairInt64", ""},
      {"PairInt64", "80"},
      {"PairInt64", "92 01"},
      {"PairInt64", "92 01 c0"},
      {"PairInt64", "92 01 cf 80 00 00 00 00 00 00 00"},  // 2^63
      {"PairInt64", "93 01 02 c1"},                       // a byte that means nothing
      {"StartPartyScript", "91 ce 80 00 00 00"},          // 2^31
      {"CitizenFusionInfoScript", "92 01 ff"},            // below 0 in an unsigned field
      {"PCheckStringAck", "91 01"},
      {"PS_LogoutUserReq",
       "93 a0 05 d9 20 30 30 31 31 32 32 33 33 34 34 35 35 36 36 37 37 38 38 39 39 61 61 62 62 63 63 64 64 65 65 66 "
       "66"},
      {"DefaultAssetData", "91 91 c4 01 61"},     // bytes for a text
      {"DefaultAssetData", "91 dd ff ff ff ff"},  // more elements than the input holds
      {"DefaultAssetData", "91 91 db ff ff ff ff 61"},
      {"AssetDonwloadInfo", "91 d6 00 00 00 00 01"},  // an extension, but no time
      {"AssetDonwloadInfo", "91 c7 0c ff 00 00 00 00 7f ff ff ff ff ff ff ff"},
      {"AssetDonwloadInfo", "91 c7 0c ff ff ff ff ff 00 00 00 00 00 00 00 00"},
      {"AssetBundleDependencyInfo", "91 82 a1 61 c0 a1 61 c0"},  // a key twice
      {"ServerShopData", "91 dc 40 00" +
                             [] {
                               std::string bare;
                               for (int i = 0; i < 0x4000; ++i) bare += " 90";
                               return bare;
                             }()},  // all fields left out
      {"PairInt64", "93 01 02" +
                        [] {
                          std::string deep;
                          for (int i = 0; i < 100'000; ++i) deep += " 91";
                          return deep;
                        }()},
  };
  for (auto& [type, hex] : refused)
    EXPECT_THROW(Decode(TypeNamed(type), Bytes(hex)), CodecError) << type << " " << hex.substr(0, 60);
}

TEST(Codec, SkipsWhatIsNestedDeeply) {
  std::string deep = "\x93\x01\x02" + std::string(1'000'000, '\x91') + "\xc0";
  EXPECT_EQ(Decode<PairInt64>(deep)->value, 2);
}

TEST(Codec, NobodyIsAwakenedForEver) {           // each awakening is a star on the screen
  ItemData item;
  item.awake = INT32_MAX;
  EXPECT_EQ(Decode<ItemData>(Encode(&item))->awake, 100);

  UnitVoiceScript voice;                          // the line of an awakening, not how many there were
  voice.awaken = 3900026;
  EXPECT_EQ(Decode<UnitVoiceScript>(Encode(&voice))->awaken, 3900026);
  AgitExpeditionUnitPointScript points;
  points.awake6 = 150;
  EXPECT_EQ(Decode<AgitExpeditionUnitPointScript>(Encode(&points))->awake6, 150);
}

TEST(Codec, TableFiles) {
  auto& row = AccessoryFusionMaterialScript::Layout;
  auto bytes = Bytes("91 91 9a 03 0c ce 00 f4 37 89 05 00 00 ce 00 0c 35 00 ce 00 03 0d 40 cd 3a 98 01");
  auto rows = ReadTable(row, bytes);
  EXPECT_EQ(
      ToJson(rows[0]),
      R"({"accessoryRarity":3,"accessorySetID":12,"materialType":16005001,"materialCount":5,"materialType2":0,)"
      R"("materialCount2":0,"successRatio1000000":800000,"declineRatio1000000":200000,"gold":15000,"failRewardCount":1})");
  EXPECT_EQ(Hex(WriteTable(rows)), Hex(bytes));
  for (auto text : {"[" + ToJson(rows[0]) + "]", "{\"result\":[" + ToJson(rows[0]) + "]}"})
    EXPECT_EQ(Hex(WriteTable(ReadTableJson(row, text))), Hex(bytes));
  for (auto none : {"c0", "90", "91 c0"}) EXPECT_FALSE(ReadTable(row, Bytes(none)).Present()) << none;
  for (auto empty : {"91 90", "92 90 c3"}) EXPECT_TRUE(ReadTable(row, Bytes(empty)).Present()) << empty;
  EXPECT_FALSE(ReadTable(row, Bytes("91 91 c0"))[0]);
  EXPECT_THROW(ReadTable(row, ""), CodecError);
}

TEST(Codec, JsonThatDoesNotFit) {
  for (auto text :
       {"", "{", "[]", R"({"key":"5"})", R"({"key":1.5})", R"({"key":9223372036854775808})", R"({"key":1e999})"})
    EXPECT_THROW(FromJson<PairInt64>(text), CodecError) << text;
  EXPECT_THROW(FromJson<PairInt64>(std::string(100'000, '[') + std::string(100'000, ']')), CodecError);
  EXPECT_EQ(FromJson<PairInt64>(R"({"Key":1,"value":null,"other":{}})")->key, 0);
  EXPECT_EQ(Encode(FromJson<PatchInfo>(R"({"writeTime":"2024-01-01T09:00:00+09:00"})")),
            Encode(FromJson<PatchInfo>(R"({"writeTime":"2024-01-01T00:00:00"})")));
  for (auto time : {"2023-02-29T00:00:00", "2024-01-01", "2024-01-01T24:00:00Z", "2024-01-01T00:00:00Zz",
                    "0001-01-01T00:00:00+01:00"})
    EXPECT_THROW(FromJson<PatchInfo>(fmt::format(R"({{"writeTime":"{}"}})", time)), CodecError) << time;
}

// Every record of the data model ------------------------------------------------------------------

// Fills all fields, some of them with nothing.
class Filler {
 public:
  Ref<Record> One(const RecordType& type) {
    auto record = type.make();
    for (auto& field : type.fields)
      VisitField(*record, field, [&]<class T>(T& value) {
        Fill(value, field.type.record);
        if constexpr (std::is_same_v<T, std::int32_t>)
          if (field.type.kind == FieldKind::Stars) value %= 100;  // more of them are never read
      });
    return record;
  }

 private:
  std::uint64_t Next() { return random_() >> random_() % 64; }  // as many small ones as large
  void Fill(bool& value, const RecordType*) { value = Next() % 2; }
  template <class T> requires std::is_integral_v<T>
  void Fill(T& value, const RecordType*) { value = T(Next()); }
  template <class T> requires std::is_floating_point_v<T>
  void Fill(T& value, const RecordType*) { value = T(Next() % 100'000) + T(0.5); }
  void Fill(Text& value, const RecordType*) {
    value = Next() % 4 ? Text(std::string(Next() % 300, 'x') + "\u00e9") : Text();
  }
  void Fill(DateTime& value, const RecordType*) { value.ticks = std::int64_t(Next() % DateTime::Last); }
  void Fill(Guid& value, const RecordType*) { for (auto& byte : value.bytes) byte = std::uint8_t(Next()); }
  void Fill(Ref<Record>& value, const RecordType* type) { value = Next() % 4 ? One(*type) : nullptr; }
  template <class T>
  void Fill(List<T>& list, const RecordType* type) {
    list = {};
    if (Next() % 4 == 0) return;
    list.Make().resize(Next() % 3);
    for (auto& element : list) Fill(element, type);
  }
  void Fill(Map<Ref<Record>>& map, const RecordType* type) { map.Make() = {{"a", One(*type)}, {"b", nullptr}}; }

  std::mt19937_64 random_{5};
};

// The same bytes, written by another library.
class OtherWriter {
 public:
  void Put(const Ref<Record>& record) {
    if (!record) { packer_.pack_nil(); return; }
    packer_.pack_array(std::uint32_t(record->Type().fields.size()));
    for (auto& field : record->Type().fields) VisitField(*record, field, [&](auto& value) { Put(value); });
  }
  std::string Bytes() const { return {buffer_.data(), buffer_.size()}; }

 private:
  template <class T> requires std::is_integral_v<T>
  void Put(const T& value) { packer_.pack(value); }
  void Put(const float& value) { packer_.pack_float(value); }
  void Put(const double& value) { packer_.pack_double(value); }
  void Put(const Text& value) { value.Present() ? packer_.pack(value.str()) : packer_.pack_nil(); }
  void Put(const DateTime& value) {
    auto ticks = value.ticks - DateTime::FromUnix(0).ticks;
    auto seconds = (ticks < 0 ? ticks - TimeSpan::PerSecond + 1 : ticks) / TimeSpan::PerSecond;
    packer_.pack(timespec{seconds, (ticks - seconds * TimeSpan::PerSecond) * 100});
  }
  void Put(const Guid& value) {
    std::string text;
    for (std::size_t i = 0; i < 16; ++i)
      text += fmt::format("{}{:02x}", i == 4 || i == 6 || i == 8 || i == 10 ? "-" : "", value.bytes[i]);
    packer_.pack(text);
  }
  template <class T>
  void Put(const List<T>& list) {
    if (!list.Present()) { packer_.pack_nil(); return; }
    packer_.pack_array(std::uint32_t(list.size()));
    for (auto& element : list) Put(element);
  }
  void Put(const Map<Ref<Record>>& map) {
    if (!map.Present()) { packer_.pack_nil(); return; }
    packer_.pack_map(std::uint32_t(map.size()));
    for (auto& [key, value] : map) {
      packer_.pack(key);
      Put(value);
    }
  }

  msgpack::sbuffer buffer_;
  msgpack::packer<msgpack::sbuffer> packer_{buffer_};
};

TEST(Codec, AllRecordsTravelAndAgreeWithAnotherLibrary) {
  Filler filler;
  for (auto* type : AllRecordTypes()) {
    auto record = filler.One(*type);
    OtherWriter other;
    other.Put(record);
    auto bytes = other.Bytes();
    ASSERT_EQ(Hex(Encode(record)), Hex(bytes)) << type->name;
    ASSERT_EQ(Hex(Encode(Decode(*type, bytes))), Hex(bytes)) << type->name;
    ASSERT_EQ(Hex(Encode(FromJson(*type, ToJson(record)))), Hex(bytes)) << type->name << ToJson(record);
  }
}

}  // namespace
