/*
 * Fills the result of a finished duel, then clears room for what the mode adds. Show reads the
 * chosen duel, gives each unit a row on its side and takes isWin from the player's own side;
 * Reveal then shrinks the verdict and the portraits. Both wait for infoDelay, so Reveal belongs
 * right after Show and moves as the rows begin to grow.
 */
#include "screens/arena/duel_result.hpp"

#include "model/rules/item_numbers.hpp"
#include "state/user_info.hpp"
#include "ui/party/fighters.hpp"

void BattleResultUnitInfo::Init(const LocalTempUnitBattleLog& log, float delay) {
  profileIcon->node().SetActive(false);
  perObj->SetActive(false);
  if (log.unitID > 0) Run(Grow(log, delay));
}
// The log comes by value, since this goes on after Init has returned and a reference might no
// longer hold.
Task<> BattleResultUnitInfo::Grow(LocalTempUnitBattleLog log, float delay) {
  co_await Seconds(delay);
  profileIcon->node().SetActive(true);
  perObj->SetActive(true);
  profileIcon->Init(ExtendedHelper::GetItemTypeNum(Defines::ItemType::Unit, log.unitID));
  auto grow = [](Link<Image>& bar, Link<ZWTMPro>& text, float share, float textAfter) {
    constexpr float Least = 0.04f;           // something is always seen of the bar
    bar->fillAmount = 0;
    // A share of 0.01 fills 0.04 of the bar while its text still says 1.
    Tweens::Fill(*bar, std::max(Least, share), 1).SetEase(Ease::OutQuart).SetDelay(0.3f);
    text->SetText(int(std::lround(share * 100)));
    text->text()->color = text->text()->color->WithAlpha(0);
    Tweens::Fade(*text->text(), 1, 0.3f).SetDelay(textAfter);
  };
  grow(attackPerGague, attackPer, log.damageRate, 1.2f);
  grow(deffencePerGague, deffencePer, log.defenseRate, 1.5f);
}

void DuelResult::Show(Defines::PartyType party) {
  mine_.Clear();
  theirs_.Clear();
  UnitBattleLogs fight;
  for (auto& side : Duel().listBattleLog) {
    bool own = side.accountID == ZKUserInfo::GetAccountID();
    (own ? myNickName : enemyNickName)->text = side.nick;
    for (auto& unit : side.listBattleLog) (own ? mine_ : theirs_).Add().Init(unit, infoDelay);
    if (own) isWin = side.isWin, fight = side.listBattleLog;
  }
  winText->SetActive(isWin);
  loseText->SetActive(!isWin);
  winLoseObj->node().scale = {1.5f, 1.5f, 1};
  Tweens::FadeIn(winLoseObj->node(), 0.5f);
  ShowFighters({&profileImage1, &profileImage2, &profileImage3, &profileImage4, &profileImage5}, party, fight);
}

Task<> DuelResult::Reveal() {
  co_await Seconds(infoDelay);
  rightUI->StartPlay();
  Tween::Scale(winLoseObj->node(), {1, 1, 1}, leftMove).SetEase(Ease::OutQuart);
  MakeRoom({&profileImage1, &profileImage2, &profileImage3, &profileImage4, &profileImage5}, selectSize);
  // With the default leftMove of 0.5 the caller goes on after 0.7 seconds, when the shrinking is
  // done.
  co_await Seconds(leftMove + 0.2);
}

static const Registered<BattleResultUnitInfo> registered("BattleResultUnitInfo");
