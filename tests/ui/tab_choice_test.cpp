/*
 * Checks that FollowChoice tells the starting choice once and then the tab that is clicked.
 */
#include "ui/widgets/tab_choice.hpp"

#include <gtest/gtest.h>

#include "client.hpp"

TEST(TabChoice, TheFirstIsToldOnceWhicheverWasOn) {
  for (int on : {0, 1}) {
    auto& root = Scene::Active().AddRoot("tabs");
    auto& group = root.Add<ToggleGroup>();
    Toggle* tabs[] = {&root.AddChild("a").Add<Toggle>(), &root.AddChild("b").Add<Toggle>()};
    for (auto* tab : tabs) tab->SetGroup(&group);
    tabs[on]->isOn = true;
    std::vector<char> shown;
    // If b is already on, nothing changes, yet it must be told; if a was on, the switch must not
    // tell b twice.
    FollowChoice<char>(&group, {{tabs[0], 'a'}, {tabs[1], 'b'}}, 'b', [&](char choice) { shown.push_back(choice); });
    EXPECT_EQ(shown, std::vector{'b'});
    EXPECT_TRUE(tabs[1]->isOn);
    tabs[0]->Click();
    EXPECT_EQ(shown, (std::vector{'b', 'a'}));
    root.DestroyNow();
  }
}
