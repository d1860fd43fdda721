// After an attack: the place that its score would take, and the player's choice whether it counts.
#include "battle/fight_end.hpp"
#include "core/notices.hpp"
#include "model/popups/bosses.hpp"
#include "screens/bosses/boss_result.hpp"
#include "screens/dataworld/areas.hpp"
#include "state/units/unit_catalogue.hpp"
#include "ui/popup/examples.hpp"

using Define::EPOPUP_TYPE;
using namespace DataWorlds;

namespace {

// Shows the score of a data world fight and lets the player decide whether it counts. The first
// popup asks the server which place the score would take and writes it into the argument that it
// also hands to the second. The second reads that argument every frame, so a late answer still
// appears, and reports the choice. Afterwards it fetches the data world anew, opens the map and
// closes both popups.
class PopupDataWorldResult final : public PopupOf<PBDataWorldResult, BossResult> {
 public:
  Link<ZWTMPro> preRankTitle{this, "preRankTitle"}, preRankText{this, "preRankText"};

  void PressBackButton() override { Choose(); }  // the score has to be decided on

 private:
  void Start() override {
    if (auto boss = DataManager::GetUnitInfo(arg->monsterID)) bossNameText->SetStringID(boss->nameID);
    confirm->clicked.SubscribeFirst(1, this, [this] { Choose(); });
    // The title stands in until AskForRank has a place, and remains if none comes.
    preRankText->node().SetActive(false);
    Show(arg->partyType, arg->score);
    Run(AskForRank());
  }
  // Back and confirm both end here; the test keeps the choice from opening twice.
  void Choose() {
    if (!Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupDataWorldResultSelect))
      OpenOrGoHome(EPOPUP_TYPE::PopupDataWorldResultSelect, arg);
  }
  Task<> AskForRank() {
    auto season = Season();
    if (!season) co_return;
    auto preview = co_await SendUntilAnswered(EndDataWorldPreRankReq(
        season->seasonCount, season->seasonState, arg->dungeonId, arg->partyType, arg->score));
    if (preview != Errors::S_OK || !preview->rankPreview) co_return;
    preRankTitle->node().SetActive(false);
    preRankText->node().SetActive(true);
    preRankText->SetPlain(RankOf(arg->dungeonId, preview->rankPreview->ranking));
    // For a hidden area the ranking is not passed on; the choice popup then shows what RankOf
    // makes of the old value.
    if (!IsHidden(arg->dungeonId)) arg->preRank = preview->rankPreview->ranking;
  }
};

class PopupDataWorldResultSelect final : public PopupOf<PBDataWorldResult, BossResultSelect> {
 public:
  Link<ZWTMPro> preRankText{this, "preRankText"};

 private:
  void Start() override {
    Show(arg->score);
    EachFrame(this, [this] {  // the place may come late
      constexpr int NoRecord = 25856;
      // -1 stands for no place yet. In an area that is not hidden it gives the NoRecord text,
      // while 3 goes through RankOf.
      bool known = arg->preRank != -1 || IsHidden(arg->dungeonId);
      preRankText->SetPlain(known ? RankOf(arg->dungeonId, arg->preRank) : Managers::String().GetString(NoRecord));
    });
  }
  Task<> End(bool save) override {
    auto season = Season();
    if (!season) co_return Managers::Scene().ReturnAfkScene();
    // Captures copies, not references, as it is used again after the wait.
    auto tell = [save, seconds = waitTime.value](auto& answer) { Tell(save, answer.save, seconds); };
    auto answer = co_await ReportEnd(EndDataWorldReq(save, season->seasonCount, season->seasonState, arg->dungeonId,
                                                     arg->partyType, arg->score), tell);
    if (answer != Errors::S_OK) co_return;
    tell(*answer.packet);
    // Half a second longer than the time given to Tell, so the message has its time before the map
    // opens.
    co_await Seconds(waitTime + 0.5f);
    // Must come before the map, whose tiles read this data when they are made.
    co_await Managers::Server().Send(GetDataWorldInfoReq());
    if (!co_await OpenPopup(EPOPUP_TYPE::PopupDataWorldMap, PopupArg::empty()))
      co_return Managers::Scene().ReturnAfkScene();
    Managers::Popup().ClosePopupBox(EPOPUP_TYPE::PopupDataWorldResult);
    Close();
  }
};

void AfterAFight(PBDataWorldResult& arg) {
  arg.partyType = Defines::PartyType::Story;
  arg.monsterID = 401;
  arg.dungeonId = 1;
  arg.score = 234'567;
  arg.preRank = 3;
}

}  // namespace
static const RegisteredPopup<PopupDataWorldResult> result(
    "PopupDataWorldResult", {.example = Examples::Of<PBDataWorldResult>([](auto& arg) { AfterAFight(arg); })});
static const RegisteredPopup<PopupDataWorldResultSelect> choice(
    "PopupDataWorldResultSelect", {.example = Examples::Of<PBDataWorldResult>([](auto& arg) { AfterAFight(arg); })});
