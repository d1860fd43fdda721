// From the first picture to the sign-in scene, against the sample world.
#include <gtest/gtest.h>
#include <zlib.h>

#include "../world.hpp"
#include "core/assets/asset.hpp"
#include "core/patch/asset_path.hpp"
#include "engine/ui/input.hpp"
#include "model/codec.hpp"
#include "net/auth/terms.hpp"
#include "scenes/boot/maintenance.hpp"
#include "scenes/boot/notices.hpp"
#include "state/tables/load.hpp"
#include "ui/widgets/buttons.hpp"

namespace {

// The start button is locked while nothing has been agreed to. The other button agrees to
// everything at once and lets the boot go on without a further click.
void Agree() {
  auto* terms = Seen<TermsUI>();
  ASSERT_TRUE(terms);
  Loop::Frames(2, 0.05);
  EXPECT_FALSE(terms->startBtn->IsInteractable());
  terms->autoAgreementBtn->Click();
}
void AllowDownload() {
  auto* notice = Seen<PopupOptionalDownload>();
  ASSERT_TRUE(notice);
  Loop::Frames(2, 0.05);
  notice->confirmBtn->Click();
}
void StartAgain(World& world) {
  world.application->Boot();
  EXPECT_TRUE(Reaches("StartScene"));
  AllowDownload();                     // what is optional is still missing
  EXPECT_TRUE(Reaches("AuthScene"));
}
// As if it had been packed anew: the time in its first entry is another one.
std::string Renewed(std::string bundle) {
  // Flipping one bit leaves the length as it was, so only the checksum tells the two bundles
  // apart. The change is the same each time, so a bundle renewed from the disk equals the one that
  // was sent.
  bundle[10] ^= 1;
  return bundle;
}
// Enters the checksum and the size that the list gives for a file. Despite its name, `mb` takes
// the size in bytes.
void Describe(PatchFileInfo& file, const std::string& content) {
  file.crc = std::uint32_t(crc32(0, reinterpret_cast<const Bytef*>(content.data()), uInt(content.size())));
  file.mb = std::uint32_t(content.size());
}
// Checks that the panel names the cause, then mends before it clicks, since the click starts the
// next attempt. A `mend` may also set up the next fault, so that one boot runs through several
// failures.
void WhenItFails(const char* why, std::function<void()> mend) {
  Node* panel = nullptr;
  ASSERT_TRUE(Happens([&] { return panel = Scene::Persistent().root().Child("FailurePanel"); }));
  std::string text = panel->Find("Text")->Get<Label>()->text;
  EXPECT_NE(text.find(why), text.npos) << text;
  mend();
  panel->Find("Try again")->Get<Button>()->Click();
  Loop::Frames(2, 0.05);
}

}  // namespace

TEST(Boot, ALaterStartDownloadsOnlyWhatHasChanged) {
  World world{Content::Downloaded};
  world.application->Boot();
  Agree();
  AllowDownload();
  EXPECT_TRUE(Reaches("AuthScene"));
  EXPECT_TRUE(DataManager::loadState.loadingComplete);
  EXPECT_EQ(Prefs::GetInt("HLV_TERM_CHECK"), 1);
  int downloaded = world.server.files;
  EXPECT_GT(downloaded, 50);

  StartAgain(world);
  EXPECT_EQ(world.server.files - downloaded, 3);      // only the lists
  ZKAsset::Clear();
  fs::remove(ZKAssetPath::downloadTargetAssetBundle() / "scenes/auth/root");  // somebody tidied up
  auto newer = [](const std::string& path) { return path == "string/root"; };
  // True until the renewed bundle has been sent once. Up to then the list carries a checksum
  // raised by one, which doesn't fit what arrives; the lists fetched after that describe the
  // renewed bundle correctly.
  bool listsAreOld = true;
  world.server.sent = [&](auto& call, auto& answer) {
    if (call.path.starts_with("/linux/") && newer(call.path.substr(7))) {
      answer.body = Renewed(answer.body);
      listsAreOld = false;
    }
    if (call.path != "/downloadInfo_linux.bson") return;
    auto list = Decode<PatchInfo>(answer.body);
    list->writeTime = list->writeTime + TimeSpan::Hours(1);
    for (auto& file : list->patchlist) {
      if (!newer(file->path)) continue;
      if (listsAreOld) ++file->crc;  // the content is renewed while it is being downloaded
      else Describe(*file, Renewed(*ReadFile("build/content/network/linux/" + file->path.str())));
    }
    answer.body = Encode(list);
  };
  StartAgain(world);
  // Counted from the first start, 13 in all: 3 lists in the quiet start before, 3 in this one,
  // string/root twice against the old checksum, 3 lists again, then string/root with the right
  // checksum and the removed scenes/auth/root.
  EXPECT_EQ(world.server.files - downloaded, 3 + 3 + 2 + 3 + 1 + 1);  // twice the old one, and the lists again
}

TEST(Boot, DamagedFilesComeAnew) {
  World world{Content::Downloaded};
  world.application->Boot();
  Agree();
  AllowDownload();
  EXPECT_TRUE(Reaches("AuthScene"));
  for (auto* bundle : {"string/root", "scripts/config/root", "scenes/auth/root"}) {
    auto file = ZKAssetPath::downloadTargetAssetBundle() / bundle;
    auto content = *ReadFile(file);
    // One flipped bit in the middle keeps the size, so the damage can be found only by looking at
    // the content.
    content[content.size() / 2] ^= 1;
    WriteFile(file, content);
  }
  int downloaded = world.server.files;
  ZKAsset::Clear();
  world.Restart();
  StartAgain(world);
  // The 3 lists and the 3 damaged bundles; whatever is intact on the disk is not fetched again.
  EXPECT_EQ(world.server.files - downloaded, 3 + 3);
}

TEST(Boot, WhateverFailsCanBeTriedAgain) {
  World world{Content::Downloaded};
  // The path that answers with 500 at the moment. The steps below move it to requests that come
  // later in the boot.
  std::string broken = "/Service/PostServiceInfoV2/";
  std::map<std::string, int> bundles;
  world.server.sent = [&](auto& call, auto& answer) {
    if (call.path == broken) answer = {.status = 500, .body = "no"};
    else if (call.path.starts_with("/linux/")) ++bundles[call.path];
  };
  world.application->Boot();
  WhenItFails("HTTP status 500", [&] { broken = "/copy_movie.bson"; });
  Agree();
  WhenItFails("copy_movie.bson: HTTP status 500", [&] { broken = "/linux/scenes/auth/root"; });
  AllowDownload();
  WhenItFails("scenes/auth/root: HTTP status 500", [&] {
    broken = "";
    // The end is fixed when the function is made, not when it is called. So the maintenance is
    // over a second from now, however often the information is fetched, and the boot can go on.
    world.server.service = [end = Clock::Utc() + TimeSpan::Seconds(1)](auto& info) {
      info.serviceState->ServiceState = Defines::ServiceStateType::Maintenance;
      info.serviceState->EndMaintenance = end;
    };
  });
  EXPECT_TRUE(Seen<PopupMaintenanceBox>());
  EXPECT_TRUE(Reaches("AuthScene"));
  for (auto& [path, times] : bundles) EXPECT_EQ(times, 1) << path;  // what had arrived before stays
}

TEST(Touches, SparkleWhereTheyAre) {
  World world{Content::Downloaded};
  auto* effect = Seen<TouchEffectUI>();
  ASSERT_TRUE(effect);
  EXPECT_FALSE(effect->particleStart->node().Active());
  Vec2 finger{300, 200};
  Input::PressPointer(finger);
  Loop::Frames(2, 0.02);
  EXPECT_TRUE(effect->particleStart->Alive());
  // The finger's place as seen from the effect: zero means that it sparkles exactly beneath, and
  // one unit of deviation is allowed.
  auto off = FromScreen(effect->particleStart->node(), finger);
  EXPECT_NEAR(off.x, 0, 1);
  EXPECT_NEAR(off.y, 0, 1);
  Input::ReleasePointer(finger);
  Loop::Frames(2, 0.02);
  EXPECT_TRUE(effect->particleEnd->Alive());
}
