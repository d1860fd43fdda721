/*
 * Checks how typed settings travel through LocalData into the text entries of Prefs and back.
 * Values are written by typed key, compared as raw text under the key's name, and read again. The
 * other tests plant raw text or foreign entries first and watch what reading and deleting do to
 * them. Prefs is shared by the tests, so each one has to empty it before it starts.
 */
#include "state/local_data.hpp"

#include <gtest/gtest.h>

namespace Key = LocalData::KeyType;

TEST(LocalData, KeepsValuesInTheirStoredForm) {
  Prefs::DeleteAll();
  // Nothing is stored yet, so a read gives the type's default, or the second argument where one is
  // passed.
  EXPECT_FALSE(LocalData::Get(Key::RicePotRepeat));
  EXPECT_EQ(LocalData::Get(Key::AncientMovie, 7), 7);
  EXPECT_EQ(LocalData::Get(Key::ViewModeIllustList, {true}), std::vector{true});

  LocalData::Set(Key::RicePotRepeat, true);
  LocalData::Set(Key::AncientMovie, -5);
  LocalData::Set(Key::UserID, "a\"b");
  LocalData::Set(Key::Auth, Defines::AuthType::GoogleAuth);
  LocalData::Set(Key::ViewModeIllustList, {true, false});
  auto one = New<MetamorphosisData>();
  one->PartyID = Defines::PartyType::Story;
  one->TFOff2 = true;
  LocalData::Set(Key::MetamorphosisData, {one});

  // The stored text has to match to the letter. The code follows the type: 3 for the bool, 9 for
  // the int, 18 for strings and lists, 19 for the enum. The value is a string in each row, so a
  // list is JSON text within JSON and its quotes are escaped once more.
  const char* stored[][2] = {
      {"RicePotRepeat", R"({"_code":3,"_value":"True"})"},
      {"AncientMovie", R"({"_code":9,"_value":"-5"})"},
      {"UserID", R"({"_code":18,"_value":"a\"b"})"},
      {"Auth", R"({"_code":19,"_value":"GoogleAuth"})"},
      {"ViewModeIllustList", R"({"_code":18,"_value":"{\"_list\":[true,false]}"})"},
      {"MetamorphosisData", R"({"_code":18,"_value":"{\"_list\":[{\"PartyID\":1,\"TFOff1\":false,\"TFOff2\":true,)"
                            R"(\"TFOff3\":false,\"TFOff4\":false,\"TFOff5\":false,\"TFOff6\":false}]}"})"},
  };
  for (auto& [name, text] : stored) EXPECT_EQ(Prefs::GetString(name), text);

  EXPECT_TRUE(LocalData::Get(Key::RicePotRepeat));
  EXPECT_EQ(LocalData::Get(Key::AncientMovie), -5);
  EXPECT_EQ(LocalData::Get(Key::UserID), "a\"b");
  EXPECT_EQ(LocalData::Get(Key::Auth), Defines::AuthType::GoogleAuth);
  EXPECT_EQ(LocalData::Get(Key::ViewModeIllustList), (std::vector{true, false}));
  auto read = LocalData::Get(Key::MetamorphosisData);
  ASSERT_EQ(read.size(), 1u);
  EXPECT_TRUE(read[0]->TFOff2 && !read[0]->TFOff1);
}

TEST(LocalData, WhatCannotBeReadFailsAndStays) {
  Prefs::DeleteAll();
  // Four ways to be unreadable: the code of an int under a bool key, text that isn't JSON, an enum
  // name that doesn't exist, and a bare array where an object with a list belongs.
  Prefs::SetString("RicePotRepeat", R"({"_code":9,"_value":"1"})");
  Prefs::SetString("AncientMovie", "rubbish");
  Prefs::SetString("Auth", R"({"_code":19,"_value":"Gone"})");
  Prefs::SetString("ViewModeIllustList", R"({"_code":18,"_value":"[]"})");
  EXPECT_THROW(LocalData::Get(Key::RicePotRepeat), std::invalid_argument);
  EXPECT_THROW(LocalData::Get(Key::AncientMovie), std::invalid_argument);
  EXPECT_THROW(LocalData::Get(Key::Auth), std::invalid_argument);
  EXPECT_THROW(LocalData::Get(Key::ViewModeIllustList), std::invalid_argument);
  EXPECT_EQ(Prefs::GetString("AncientMovie"), "rubbish");

  LocalData::Set(Key::UserID, "user");
  // Only the entries that fail to read are dropped. Their keys then give defaults again, while the
  // user ID, which was stored properly, survives.
  LocalData::ForgetUnreadable();
  EXPECT_FALSE(LocalData::Get(Key::RicePotRepeat));
  EXPECT_EQ(LocalData::Get(Key::AncientMovie), 0);
  EXPECT_EQ(LocalData::Get(Key::UserID), "user");
}

TEST(LocalData, DeletingAllKeepsTheGuestAndOtherFeaturesEntries) {
  Prefs::DeleteAll();
  LocalData::Set(Key::GuestID, "guest");
  LocalData::Set(Key::UserID, "user");
  // Written past LocalData, so its DeleteAll must leave it alone. Emptying Prefs as a whole would
  // lose it.
  Prefs::SetInt("GachaMovieSkip", 1);
  LocalData::DeleteAll();
  EXPECT_EQ(LocalData::Get(Key::GuestID), "guest");
  EXPECT_FALSE(LocalData::HasKey(Key::UserID));
  EXPECT_TRUE(Prefs::Has("GachaMovieSkip"));
}
