// What a fight against a boss of the guild dungeon has brought, the player's choice whether it counts, and
// the rewards that follow: for a boss's defeat, and for the guild's place in the last season.
#include "battle/fight_end.hpp"
#include "core/notices.hpp"
#include "model/lists.hpp"
#include "model/popups/common.hpp"
#include "model/popups/guild.hpp"
#include "screens/bosses/boss_result.hpp"
#include "screens/guild/dungeon_parts.hpp"
#include "state/units/unit_catalogue.hpp"
#include "state/user_info.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/popup/popup_stack.hpp"
#include "ui/rewards/reward_show.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

namespace {

// The first of two steps. It shows the boss and the score, then hands the same argument on to the
// popup with the choice, so both work on one result and nothing is reported to the server here.
class PopupGuildDungeonResult final : public PopupOf<PBGuildDungeonResult, BossResult> {
 public:
  Link<ZWTMPro> bossTypeText{this, "bossTypeText"};

  void PressBackButton() override {}  // the way on leads through the choice

 private:
  void Start() override {
    bossTypeText->SetStringID(GuildDungeon::PositionText(arg->bossType));
    // Without a unit for this ID the name keeps what it had; the rest of the result is shown all
    // the same.
    if (auto boss = DataManager::GetUnitInfo(arg->monsterID)) bossNameText->SetStringID(boss->nameID);
    confirm->clicked.SubscribeFirst(1, this, [this] { OpenOrGoHome(EPOPUP_TYPE::PopupGuildDungeonResultSelect, arg); });
    Show(arg->partyType, arg->score);
  }
};

// The second step: End() sends the choice with the party and the score, tells the player how it
// went, and leads back to the choice of bosses.
class PopupGuildDungeonResultSelect final : public PopupOf<PBGuildDungeonResult, BossResultSelect> {
  void Start() override { Show(arg->score); }
  Task<> End(bool save) override {
    // Used twice: ReportEnd() receives it, and it is called below on the answer. It holds copies
    // of the choice and the waiting time instead of the popup, so it can run without touching the
    // popup.
    auto tell = [save, seconds = waitTime.value](auto& answer) { Tell(save, answer.saveData, seconds); };
    auto answer = co_await ReportEnd(EndGuildDungeonReq(save, arg->partyType, arg->score), tell);
    // After any other answer nothing more is told from here and the way back to the bosses isn't
    // taken.
    if (answer != Errors::S_OK) co_return;
    tell(*answer.packet);
    // Half a second longer than the time given to Tell(): a waitTime of 2 makes 2.5 seconds before
    // the next popup opens.
    co_await Seconds(waitTime + 0.5f);
    OpenOrGoHome(EPOPUP_TYPE::PopupGuildDungeonBossSelectUI);
  }
};

// Rewards -----------------------------------------------------------------------------------------

class PopupGuildDungeonClear final : public PopupOf<PBGetReward> {
 public:
  Link<ResourceRewardUI> origin{this, "origin"};
  Link<Button> closeBtn{this, "closeBtn"};

  // The close button comes through here as well, so neither way closes the popup before the fade
  // in FadeIn() has ended.
  void PressBackButton() override {
    if (shown_) Close();
  }

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    // This has to come before the cells are made and the fade begins, since nothing is shown
    // beside an open tutorial.
    if (Managers::Get<PopupStack>().IsOpenPopupTutorials()) return Close();
    rewards_.Clear();
    auto add = [this](const ItemData& item) {
      rewards_.Add().Init(item.ItemType, item.ItemCount, item.enhance, item.awake);
    };
    // Both lists end up in one row of cells, changes first: two changes with data and three items
    // make five cells. A change without changeData is passed over, while the items below are read
    // unchecked and must not be null.
    for (auto& change : arg->resourceList)
      if (change->changeData) add(*change->changeData);
    for (auto& item : arg->resourceItemDataList) add(*item);
    Run(FadeIn());
  }
  Task<> FadeIn() {
    co_await Tweens::FadeIn(node(), 1).Ended();
    shown_ = true;
  }
  // Declared after origin, because members are built in the order of their declaration and the
  // copies are made from it.
  Copies<ResourceRewardUI> rewards_{origin};
  bool shown_ = false;
};

class PopupGuildDungeonRankingReward final : public RewardShow<PBGuildDungeonRankingReward> {
 public:
  Link<ZWTMPro> rankText{this, "rankText"};
  Link<Image> trophyImage{this, "trophyImage"}, wingImage{this, "wingImage"};
  Link<Button> closeBtn{this, "closeBtn"};

  // The base class finishes its part before the caller's callback runs. The callback may be left
  // empty.
  void OnClosePopup() override {
    PopupBase::OnClosePopup();
    if (arg->subjectYes) arg->subjectYes();
  }

 private:
  void Start() override {
    constexpr double Stays = 2;  // for the button, so that nobody presses it away unseen
    // The time of opening is taken once, when the handler is made. A press after 1.5 seconds does
    // nothing, one after 2 seconds closes.
    closeBtn->clicked.Subscribe(this, [this, opened = Clock::Real()] {
      if (Clock::Real() - opened >= Stays) PressBackButton();
    });
    // Without data of the last season there is no rank to show, and everything below reads it.
    if (!arg->preWeekData) return Close();
    int rank = arg->preWeekData->rank;
    rankText->SetText(rank);
    // Takes the first row that ends at or after the rank, so the table must run from the best rank
    // downwards. With rows ending at 1, 3 and 10, rank 5 gets the third. rankStart isn't looked
    // at.
    auto row = Tables().GuildDungeonRankingReward.Find([=](auto& row) { return row.rankEnd >= rank; });
    // A rank beyond the last row keeps its number on the screen but gets no trophy and no rewards.
    if (!row) return;
    Run(Icons::Show(trophyImage, Icons::Named("ui/scene/guilddungeon", "guilddungeon_trophy_{}", row->trophyImg)));
    Run(Icons::Show(wingImage, Icons::Named("ui/scene/guilddungeon", "guilddungeon_bx_1000")));
    // Counts the rows of the table, not the rewards found. If the table lists three and the second
    // wasn't received, the others still stand at places 0 and 2. The amount comes from what was
    // received, as the match is by type.
    int place = 0;
    for (auto& item : RewardsOf(*row)) {  // in the order of the table, as far as he has got them
      if (auto won = Find(arg->rewards, &ItemData::ItemType, item->ItemType)) AddReward(*won, place, -1);
      ++place;
    }
    Run(Show());
  }
};

void Fight(PBGuildDungeonResult& arg) {
  arg.partyType = PartyType::Story;
  arg.monsterID = 401;
  arg.score = 123'456;
}
// The rewards are read from the row whose rankEnd is exactly 2, the same row that Start() finds
// for rank 2, so each of them has its match there.
void LastSeason(PBGuildDungeonRankingReward& arg) {
  arg.preWeekData = New<GuildDungeonData>();
  arg.preWeekData->rank = 2;
  arg.rewards = RewardsOf(*Tables().GuildDungeonRankingReward.Find(&GuildDungeonRankingRewardScript::rankEnd, 2));
}

}  // namespace
static const RegisteredPopup<PopupGuildDungeonResult> result(
    "PopupGuildDungeonResult", {.example = Examples::Of<PBGuildDungeonResult>([](auto& arg) { Fight(arg); })});
static const RegisteredPopup<PopupGuildDungeonResultSelect> choice(
    "PopupGuildDungeonResultSelect", {.example = Examples::Of<PBGuildDungeonResult>([](auto& arg) { Fight(arg); })});
static const RegisteredPopup<PopupGuildDungeonClear> cleared("PopupGuildDungeonClear",
                                                             {.example = Examples::Of<PBGetReward>([](auto& arg) {
                                                                arg.resourceItemDataList = Examples::Rewards();
                                                              })});
static const RegisteredPopup<PopupGuildDungeonRankingReward> ranked(
    "PopupGuildDungeonRankingReward",
    {.example = Examples::Of<PBGuildDungeonRankingReward>([](auto& arg) { LastSeason(arg); })});
