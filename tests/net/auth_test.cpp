/*
 * Checks signing in and out as a guest or through outside accounts, and the push topics that
 * follow the player's consent. The SignIns fixture registers its services with Managers, starts an
 * AuthManager and records what OnSignIn and OnSignOut report. Requests may be answered only after
 * some frames, so tests run the Loop before they read the results. App, Prefs and Managers are
 * shared by the whole program; the fixture clears the first two before each test.
 */
#include <gtest/gtest.h>

#include "core/app_config.hpp"
#include "core/device_manager.hpp"
#include "net/auth/auth_manager.hpp"
#include "state/local_data.hpp"
#include "state/push.hpp"

using Defines::AuthType;
namespace Key = LocalData::KeyType;

namespace {

struct Strings : StringManager {
  // The id and the open placeholder let a test see which text was used and what was filled in.
  std::string GetString(int id) const override { return "text " + std::to_string(id) + " {0}"; }
  std::string GetErrorString(int) const override { return ""; }
  void SetExchangeString(const List<Ref<StringInfo>>&) override {}
};

struct SignIns : testing::Test {
  // Must stay above identity, which is built from this path.
  fs::path file = fs::temp_directory_path() / Random::NewGuid();
  LocalIdentityService identity{file};
  DeviceManager device;
  Strings strings;
  AuthManager auth;
  std::vector<SignInData> results;
  int outs = 0;
  SignIns() {
    App() = {};
    Prefs::DeleteAll();
    Managers::Set<IdentityService>(&identity);
    Managers::Set<DeviceManager>(&device);
    Managers::Set<StringManager>(&strings);
    auth.OnSignIn.Subscribe([this](auto& data) { results.push_back(data); });
    auth.OnSignOut.Subscribe([this] { ++outs; });
    // The services and subscriptions have to be in place before Init, and the frame after it lets
    // the start go on.
    auth.Init();
    Loop::Frame(0.01);
  }
  ~SignIns() override { fs::remove(file); }
  // Returns the last result of this request alone. An invented error stands for silence, so a
  // request that gets no answer can be tested too.
  SignInData SignIn(AuthType type) {
    results.clear();
    auth.SignIn(type);
    Loop::Frames(5, 0.01);
    return results.empty() ? SignInData{.Error = "nothing came"} : results.back();
  }
};

}  // namespace

TEST_F(SignIns, AGuestKeepsItsIdUntilItSignsOut) {
  EXPECT_TRUE(auth.IsInit());  // also without a user
  auth.SignIn(AuthType::GuestAuth);
  ASSERT_EQ(results.size(), 1u);  // inside the call
  auto id = results[0].UserID;
  EXPECT_EQ(id.size(), 36u);
  EXPECT_EQ(SignIn(AuthType::GuestAuth).UserID, id);
  EXPECT_EQ(LocalData::Get(Key::GuestID), id);
  // Withdrawal ends the session but keeps the guest id; only SignOut makes the next guest a new
  // one.
  auth.Withdrawal();
  EXPECT_FALSE(auth.SignedIn());
  EXPECT_EQ(SignIn(AuthType::GuestAuth).UserID, id);
  auth.SignOut();
  EXPECT_EQ(outs, 1);
  EXPECT_FALSE(auth.SignedIn());
  EXPECT_NE(SignIn(AuthType::GuestAuth).UserID, id);
}

TEST_F(SignIns, AGuestKeepsHisAccountWhenSomebodyEmptiesItsEntry) {
  auto id = SignIn(AuthType::GuestAuth).UserID;
  // The id must survive when either entry is emptied and when it holds a number in place of text.
  for (auto* entry : {"UserID", "GuestID"}) {
    Prefs::SetString(entry, "");
    LocalData::ForgetUnreadable();
    EXPECT_EQ(SignIn(AuthType::GuestAuth).UserID, id) << entry;
    Prefs::SetInt(entry, 5);
    LocalData::ForgetUnreadable();
    EXPECT_EQ(SignIn(AuthType::GuestAuth).UserID, id) << entry;
  }
}

TEST_F(SignIns, LinkingCanBeUndone) {
  auto guest = SignIn(AuthType::GuestAuth).UserID;
  App().googleAccount = "me";
  auto linked = SignIn(AuthType::GoogleAuth);
  EXPECT_TRUE(linked.IsSiginIn);
  EXPECT_NE(linked.UserID, guest);
  // Steps back from the linked account to the guest who was signed in before it.
  auth.SilentSignOut();
  EXPECT_EQ(auth.SignInData()->UserID, guest);
  EXPECT_EQ(auth.SaveAuthType(), AuthType::GuestAuth);
  auth.SilentSignOut();  // nothing to go back to
  EXPECT_EQ(auth.SignInData()->UserID, guest);
}

TEST_F(SignIns, FailuresSayWhyAndChangeNothing) {
  // No Google account is set, so the error text 55116 comes with 1 filled in; Apple gives 9.
  EXPECT_EQ(SignIn(AuthType::GoogleAuth).Error, "text 55116 1");
  EXPECT_EQ(SignIn(AuthType::AppleAuth).Error, "text 55116 9");
  EXPECT_EQ(SignIn(AuthType::None).Error, "Not Selected AuthType");
  EXPECT_EQ(SignIn(AuthType::GooglePlayAuth).Error, "nothing came");
  results.clear();
  auth.SignOut();
  // A sign-out with nothing saved reports its error through OnSignIn, which is why the results
  // were cleared first.
  EXPECT_EQ(results.at(0).Error, "Not Saved AuthType");
  EXPECT_FALSE(auth.SignedIn());
}

TEST_F(SignIns, TopicsFollowTheConsent) {
  LocalPushService push;
  FirebaseManager firebase;
  Managers::Set<PushService>(&push);
  Managers::Set<AuthManager>(&auth);
  App().applicationId = "com.zelvworks.hlvone";
  Prefs::SetInt(" HLV_TERM_DAY_ADS", 1);
  // Called before Init, the request must be kept until the service is ready, and then it
  // subscribes.
  firebase.PushSetting();  // waits for the service
  firebase.Init();
  Loop::Frames(30, 0.01);
  EXPECT_EQ(push.topics, (std::vector<std::string>{"Day", "Day_ONE"}));
}
