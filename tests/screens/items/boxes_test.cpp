// Boxes, opened from the bag.
#include "../equipment/equipment_screen.hpp"
#include "model/popups/items.hpp"
#include "model/rules/numbers.hpp"
#include "state/dungeons/idle_training.hpp"

namespace {
constexpr std::int64_t SurpriseBox = 10'001'001, IgnitionBox = 17'001'001, HoursOfGold = 33'001'008,
                       LegendPiece = 6'042'000;

struct Boxes : EquipmentScreen {
  Boxes() { world.server.game.rich = true; }
  // The item has to be in the bag already, since its record is read straight away for the ItemUID
  // that picks the entry. The piece is opened by another button than the boxes. A failed assertion
  // leaves only this helper, and the test goes on.
  void OpenFromTheBag(std::int64_t item, EPOPUP_TYPE opener) {
    Open(EPOPUP_TYPE::PopupEquipInfo);
    Click("filterEtc");
    Choose(ZKUserInfo::GetItemInfoByItemType(item)->ItemUID);
    Click(item == LegendPiece ? "infoBtn" : "boxItemOpenBtn");
    ASSERT_TRUE(Sees(opener));
  }
};
}  // namespace

TEST_F(Boxes, SeveralAreOpenedAtOnce) {
  auto boxes = Held(SurpriseBox);
  OpenFromTheBag(SurpriseBox, EPOPUP_TYPE::PopupBoxItemRepeatOpen);
  // Two presses make three boxes, as the count starts at one: 1 + 1 + 1.
  Click("plusBtn");
  Click("plusBtn");
  Picture("box");
  Click("confirmBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupBoxItemRewardResult));
  Picture("boxresult");
  EXPECT_EQ(Held(SurpriseBox), boxes - 3);
  EXPECT_FALSE(IsOpen(EPOPUP_TYPE::PopupBoxItemRepeatOpen));
}

TEST_F(Boxes, SomeShowWhatTheyHoldLikeASummon) {
  auto pieces = Held(5'002'004);
  // Twenty is more than the slider will allow, so the 10 found below is the limit of one opening
  // and not the stock running out.
  Gain(IgnitionBox, 20);
  OpenFromTheBag(IgnitionBox, EPOPUP_TYPE::PopupBoxItemRepeatOpen);
  Click("maxBtn");
  EXPECT_EQ(Part<Slider>("slider").value, 10.f);  // so many fit a summon's result
  world.server.game.luck.assign(10, 0);           // all the same, and the player has it: pieces of it
  Click("confirmBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupGachaResult));
  EXPECT_EQ(Held(5'002'004), pieces + 10);
}

TEST_F(Boxes, HoursOfTrainingComeAtOnce) {
  auto gold = Held(Gold);
  OpenFromTheBag(HoursOfGold, EPOPUP_TYPE::PopupBoxItemImmediateClearReward);
  Picture("hours");
  // Taken from the floor the player has reached, so it follows the tables: a floor with 100 gold
  // would make 100 * 8 * 60 = 48,000.
  auto each = DataManager::TryGetAFKTrainingInfo(ZKUserInfo::my.traningData->data->floor)->floorScript->gold * 8 * 60;
  EXPECT_NE(Words("rewardValue").find(Extension::ValueToString(each)), std::string::npos);
  Click("confirmBtn");
  ASSERT_TRUE(Sees(EPOPUP_TYPE::PopupRewardWithExperience));
  EXPECT_EQ(Held(Gold), gold + each);
}

TEST_F(Boxes, APieceForAllTellsWhatItServes) {
  OpenFromTheBag(LegendPiece, EPOPUP_TYPE::PopupLegendIgnitionPieceInfo);
  EXPECT_TRUE(Find("scrollView"));
}
