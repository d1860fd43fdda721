/*
 * Saves a volume through ZROption and reads it back from a save folder of its own: the same key
 * returns 0.25, while a missing file or another key gives the default of 0.5.
 */
#include "core/device_options.hpp"

#include <gtest/gtest.h>

#include "core/app_config.hpp"

TEST(DeviceOptions, AreReadWithTheirKeyAlone) {
  auto before = std::exchange(App().saveFolder, (fs::temp_directory_path() / Random::NewGuid()).string());
  auto& option = Scene::Active().AddRoot("options").Add<ZROption>();
  option.key = "abcdefghijklmnopqrst";
  option.LoadData();                           // there is no file yet
  EXPECT_EQ(option.optionData.volumeBG, 0.5f);
  option.optionData.volumeBG = 0.25f;
  option.SaveData();
  // Back to the defaults first, so that the 0.25 below can come from nowhere but the file.
  option.optionData = {};
  option.LoadData();
  EXPECT_EQ(option.optionData.volumeBG, 0.25f);
  option.key = "tsrqponmlkjihgfedcba";
  option.LoadData();
  EXPECT_EQ(option.optionData.volumeBG, 0.5f);
  option.node().DestroyNow();
  fs::remove_all(App().saveFolder);
  App().saveFolder = before;
}
