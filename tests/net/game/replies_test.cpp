/*
 * Checks the helpers that reply handlers share: telling a failure, handing over to a scene, and
 * holding something back until a popup is open. They are called directly here, without a packet,
 * and Trace records what they do.
 */
#include "net/game/replies/reply.hpp"
#include "state/story/story.hpp"
#include "trace.hpp"

using Define::EPOPUP_TYPE;
using Steps = Trace::Steps;

TEST(Replies, ShareTheirWays) {
  Trace trace;
  EXPECT_FALSE(Failed(Errors::S_OK));
  EXPECT_TRUE(Failed(Errors(712)));
  // Only the real failure leaves a step; S_OK stays silent.
  EXPECT_EQ(trace.Take().size(), 1u);

  HandOver(Define::Scene::RicePotLocalScene);
  EXPECT_EQ(trace.Take(), Steps{"popup PopupConnectDummyDedicated"});
  Ref<PBAction>(trace.arg)->action();
  // Frames last 0.1 seconds, so the scene loads more than 0.4 and at most 0.6 seconds after the
  // action.
  EXPECT_EQ(trace.Frames(4), Steps{});
  EXPECT_EQ(trace.Frames(2), Steps{"scene RicePotLocalScene"});

  WhenOpen(EPOPUP_TYPE::PopupShop, [] { ShowRewards(List<Ref<ItemData>>{New<ItemData>()}); });
  EXPECT_EQ(trace.Frames(3), Steps{});
  trace.open.insert(EPOPUP_TYPE::PopupShop);
  EXPECT_EQ(trace.Frames(), Steps{"popup PopupGetReward items 1"});

  auto party = New<Party>();
  party->CharacterType2 = 7;
  trace.client.OnSetPartyAck.Fire(party);
  Managers::Server().Send(UnitItemMountReq(5, Defines::ItemEquipType(9), 0));
  EXPECT_EQ(trace.Take(), (Steps{"event OnSetPartyAck Party{CharacterType2 7}",
                                 "request UnitItemMountReq PUnitItemMountReq{unitID 5, equipSlot 9}"}));
}

TEST(Replies, TellNobodyElseWhatWaitsForItsTurn) {
  Trace trace;
  trace.scene = Define::Scene::AFKTrainingScene;
  trace.open = {EPOPUP_TYPE::PopupFriends};
  ZKUserInfo::ShowInTurn(EPOPUP_TYPE::PopupPushGetReward, New<PBPushGetReward>());
  WhenOpen(EPOPUP_TYPE::PopupRankerwar, [] { ShowRewards(List<Ref<ItemData>>{New<ItemData>()}); });
  // The visit ends while both still wait. From then on even opening PopupRankerwar must not
  // release the rewards.
  trace.visit.Cancel();
  trace.open = {};
  EXPECT_EQ(trace.Frames(2), Steps{});
  trace.open = {EPOPUP_TYPE::PopupRankerwar};
  EXPECT_EQ(trace.Frames(2), Steps{});
}
