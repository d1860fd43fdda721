// The seabirds that guard the house.
#include "core/game_connection.hpp"
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "core/screen_covers.hpp"
#include "core/sound_manager.hpp"
#include "engine/world/figure.hpp"
#include "model/popups/house.hpp"
#include "scenes/house/house_images.hpp"
#include "scenes/tutorial/tutorial_manager.hpp"
#include "state/events/boosting.hpp"
#include "state/house/agit.hpp"
#include "state/house/citizens.hpp"
#include "state/house/house_alarms.hpp"
#include "state/house/house_catalogue.hpp"
#include "state/icons.hpp"
#include "state/items/items.hpp"
#include "state/user_info.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/game_texts.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/reward_cell.hpp"

using Define::EPOPUP_TYPE;
using Page = Defines::PopupAgitSeafishInfo_EPAGE;

constexpr int SeabirdGrown = 32711, SeabirdNests = 33837;

namespace {

// Of the player's own; the first one of another
Ref<SeafishLevelInfoScript> LevelRow(int guardian) {
  auto own = ZKUserInfo::GetAgitSeafishData(guardian);
  // The table may lack the level, so the callers test the result before using it.
  return DataManager::GetSeafishLevelInfo(guardian, own ? own->seafishLevel : 1);
}
// The number of values depends on the row, and the text behind Desc has to fit it. With a first
// reward of 80 and no second, the text gets 80 and the stat; with a second of 3, it gets 80, 3 and
// the stat.
void ShowGifts(ZWTMPro& text, const SeafishLevelInfoScript& row) {
  text.SetStringID(row.Desc);
  auto stat = GameTexts::GetStatValueToString(row.statType, row.statVal);
  if (row.seafishReward2Type < 1) text.SetText(row.seafishReward1Val, stat);
  else text.SetText(row.seafishReward1Val, row.seafishReward2Val, stat);
}
Task<> ShowFigure(Handle<Figure> figure, Ref<SeafishInfoScript> row) {
  auto data = co_await Managers::Resource().LoadAsync<FigureData>(
      "player/" + row->assetPath.str() + "/" + row->prefabName.str(),
      "spine_" + row->prefabName.str() + "_SkeletonData.asset");
  // The figure can disappear while its data loads, which is why it comes as a handle and is tested
  // after the wait. If the data can't be had, the figure stays as it was.
  if (!figure || !data) co_return;
  figure->SetData(data);
  figure->Play("idle", true);
}

}  // namespace

// One of them on its perch in the house. It flies in before it takes notice of anybody.
class AgitSeafishSpineAniUI final : public Component {
 public:
  Setting<int> seafishID{this, "seafishID", 1}, floor{this, "floor", 1};
  Setting<float> waitMinTime{this, "waitMinTime", 10}, waitMaxTime{this, "waitMaxTime", 300},
      entryDelay{this, "entryDelay", 2.5f};
  Setting<Ref<AudioClip>> sfx_entry{this, "sfx_entry"}, sfx_wait{this, "sfx_wait"}, sfx_voice{this, "sfx_voice"};
  Link<Image> backImage{this, "backImage"};
  Link<Figure> skeletonGraphic{this, "skeletonGraphic"};
  Link<Node> lockImg{this, "lockImg"}, openAni{this, "openAni"}, tutorialEffect{this, "tutorialEffect"};
  Link<ZWTMPro> lockText{this, "lockText"}, dayRewardText{this, "dayRewardText"},
      dayReward2Text{this, "dayReward2Text"};
  Link<ResourceIconUI> dayRewardImg{this, "dayRewardImg"}, dayReward2Img{this, "dayReward2Img"};
  Link<Node> dayReward2{this, "dayReward2"};  // only some bring two things
  Link<Button> openSeaFishBtn{this, "openSeaFishBtn"}, infoBtn{this, "infoBtn"}, levelUp{this, "levelUp"},
      dayReward{this, "dayReward"};

 private:
  // Prepares the perch with the figure and effects hidden, subscribes, and only then shows the
  // current state. A guardian that the player owns flies in at once; another waits for OpenUp or
  // for a sign-in that brings it.
  void Start() override {
    row_ = Tables().SeafishInfo.Find(&SeafishInfoScript::seafishID, seafishID.value);
    // The other methods use row_ without a test. That holds because an unknown guardian gets no
    // subscriptions here.
    if (!row_) return node().SetActive(false);
    Run(Icons::Show(backImage.get(), Icons::Named("ui/agit/back/guardian", "guardian_{}_{}", floor.value,
                                                  HouseImages::Skin())));
    dayReward->clicked.SubscribeFirst(1, this, [this] { asked_.Send(AgitSeafishDayRewardReq(seafishID)); });
    openSeaFishBtn->clicked.SubscribeFirst(1, this, [this] { Run(OpenUp()); });
    infoBtn->clicked.SubscribeFirst(1, this, [this] { ShowInfo(Page::PAGE1); });
    levelUp->clicked.SubscribeFirst(3, this, [this] { ShowInfo(Page::PAGE2); });
    openAni->SetActive(false);
    tutorialEffect->SetActive(false);
    skeletonGraphic->node().SetActive(false);
    auto& events = Managers::Server().Events();
    // These events tell of any guardian, and each perch hears them. Answer picks out the one that
    // is meant, so the notice of a new level comes from that perch alone.
    events.OnAgitSeafishDayRewardAck.Subscribe(this, [this](auto& guardian) { Answer(guardian); });
    events.OnLevelupSeafishAck.Subscribe(this, [this](auto& guardian) {
      if (Answer(guardian)) ShowPush(SeabirdGrown);
    });
    // Whether a level can be paid for depends on what the player holds, so the buttons follow each
    // change.
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { UpdateUI(); });
    // A sign-in may bring a guardian that Start didn't find. comes_ keeps one that has already set
    // off from flying in again.
    GameServerEvents::OnSignUserAck.Subscribe(this, [this] {
      if (Own() && !comes_) Run(FlyIn());
    });
    // Of all perches, only that of guardian 1 follows the tutorial, and only where a tutorial is
    // running its manager.
    if (seafishID == 1 && Managers::Has<PlayingTutorial>())
      Managers::Get<PlayingTutorial>().OnDispatchTutorial.Subscribe(
          this, [this](auto& event) { Follow(event.tutorialEventType); });
    UpdateUI();
    if (Own()) Run(FlyIn());
    Run(Idle());
  }
  Ref<AgitSeafishData> Own() const { return ZKUserInfo::GetAgitSeafishData(seafishID); }

  // comes_ is set before the first wait, here_ after the landing. In between, the gift and the
  // level button stay hidden, clicks for information do nothing and Idle leaves the figure alone.
  Task<> FlyIn() {
    comes_ = true;
    skeletonGraphic->node().SetActive(false);
    UpdateUI();
    // Loading and the delay both pass while the figure is hidden, so the player first sees it as
    // it flies in.
    co_await ShowFigure(skeletonGraphic.get(), row_);
    co_await Seconds(entryDelay);
    skeletonGraphic->node().SetActive(true);
    // The sound is kept to stop it when the entry animation ends. Without such an animation there
    // is no wait, and it stops at once. The source may be gone by then, hence the handle.
    Handle<AudioSource> wings = Managers::Sound().PlayAudioClipEffectSound(sfx_entry, true);
    if (skeletonGraphic->Play("entry")) co_await Seconds(skeletonGraphic->Duration("entry"));
    if (wings) wings->Stop();
    skeletonGraphic->Play("idle", true);
    here_ = true;
    UpdateUI();
  }
  Task<> Idle() {  // now and then it stretches its wings
    // The first pass runs without a wait, and continue still goes through the wait in the loop's
    // head. By default it looks every 10 seconds until the bird sits idle, then stretches and
    // draws a new rest; after a draw of 120 it looks again 120 seconds later.
    for (float rest = waitMinTime;; co_await Seconds(rest)) {
      if (!here_ || skeletonGraphic->Playing() != "idle") continue;
      Once("wait");
      Sound(sfx_wait);
      rest = Random::Range(waitMinTime, waitMaxTime);
    }
  }
  void Once(std::string_view animation) {
    // Idle is queued only behind an animation that did start. Returning to it matters, as Idle
    // stretches the wings only while "idle" is playing.
    if (skeletonGraphic->Play(animation)) skeletonGraphic->Queue("idle", true);
  }
  void Touch() {
    Once("touch");
    Sound(sfx_voice);
    Sound(sfx_wait);
  }
  static void Sound(const Ref<AudioClip>& clip) { Managers::Sound().PlayAudioClipEffectSound(clip); }

  // A refused request changes nothing on the perch. Otherwise the opening effect stays until the
  // flight has ended, because FlyIn is awaited.
  Task<> OpenUp() {
    if (co_await asked_.Send(OpenSeafishReq(seafishID)) != Errors::S_OK) co_return;
    ShowPush(SeabirdNests);
    openAni->SetActive(true);
    co_await FlyIn();
    openAni->SetActive(false);
  }
  // Tells whether the answer was for this guardian, which lets the caller add its own notice.
  bool Answer(const Ref<AgitSeafishData>& guardian) {
    if (!guardian || guardian->seafishID != seafishID) return false;
    Touch();
    UpdateUI();
    return true;
  }
  void ShowInfo(Page page) {
    if (!here_) return;
    // The bird reacts when the player asks about it, not when the level button opens the second
    // page.
    if (page == Page::PAGE1) Touch();
    auto arg = New<PBAgitSeafishInfo>();
    arg->seafishID = seafishID;
    arg->startState = page;
    Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAgitSeafishInfo, arg);
  }
  void Follow(TutorialEventType asked) {
    using enum TutorialEventType;
    // One event turns the effect on and the other turns it off; further events must leave it as it
    // is.
    if (asked == TutorialAgitSeafishEffect || asked == TutorialAgitRoomEffect)
      tutorialEffect->SetActive(asked == TutorialAgitSeafishEffect);
    if (asked != TutorialAgitSeafishOpen) return;
    // The tutorial moves on without waiting for the request or the flight, and also when the
    // guardian is already owned.
    if (!Own()) Run(OpenUp());
    Managers::Tutorial().SendEvent(NextStep);
  }

  void UpdateUI() {
    auto own = Own();
    bool closed = ZKUserInfo::my.agitData->agitData->agitLevel < row_->openAgitLevel;
    lockImg->SetActive(closed);
    lockText->SetText(row_->openAgitLevel);
    openSeaFishBtn->node().SetActive(!closed && !own);
    infoBtn->node().SetActive(bool(own));
    bool gift = own && here_ && !HouseAlarms::ClaimedToday(own->rewardDaySeason);
    dayReward->node().SetActive(gift);
    auto level = LevelRow(seafishID);
    // Without a level row the lock, the open button and the gift button are up to date, while the
    // amounts keep their last values.
    if (!level) return;
    // Guardians 1 and 2 both use boost 1, guardian 3 uses 2, and so on: the maximum keeps the
    // number from falling to 0.
    auto boost = ZKUserInfo::GetBoostingBuffValue(Defines::ContentsType::Agit, std::max(seafishID - 1, 1));
    dayRewardImg->Init(level->seafishReward1Type);
    dayRewardText->SetText(level->seafishReward1Val * boost);
    // Guardian 1 shows no second gift, whatever its row says.
    dayReward2->SetActive(gift && seafishID > 1 && level->seafishReward2Type > 0);
    dayReward2Img->Init(level->seafishReward2Type);
    dayReward2Text->SetText(level->seafishReward2Val * boost);
    // The price of the next level stands in the row of the present one. The next row is looked up
    // only to see that there is such a level.
    levelUp->node().SetActive(own && here_ && DataManager::GetSeafishLevelInfo(seafishID, own->seafishLevel + 1) &&
                              ZKUserInfo::GetResourceValue(level->levelupMaterialType) >= level->levelupMaterialVal);
  }
  Ref<SeafishInfoScript> row_;
  // Set when it takes off and when it has landed; neither goes back to false.
  bool comes_ = false, here_ = false;
  RequestGuard asked_{openSeaFishBtn, dayReward};
};

// Shows one guardian in two pages that are filled together, so switching pages changes only which
// is visible. The page to begin with comes from the argument.
class PopupAgitSeafishInfo final : public PopupOf<PBAgitSeafishInfo> {
 public:
  Link<Node> page1{this, "page1"}, page2{this, "page2"};  // who it is; what its next level gives
  Link<Figure> skeletonGraphic{this, "skeletonGraphic"};
  Link<ZWTMPro> nameText{this, "nameText"}, descText{this, "descText"}, gradeText{this, "gradeText"};
  Link<ZWTMPro> preGrade{this, "preGrade"}, preLeveltDesc{this, "preLeveltDesc"},
      nextGrade{this, "nextGrade"}, nextLeveltDesc{this, "nextLeveltDesc"};
  Link<ResourceRewardUI> requireMaterial{this, "requireMaterial"};
  Link<ZWTMPro> requireText{this, "requireText"};
  Link<Node> requireObj{this, "requireObj"}, maxObj{this, "maxObj"};
  Link<Button> levelUpPageBtn{this, "levelUpPageBtn"}, levelUpBtn{this, "levelUpBtn"}, closeBtn{this, "closeBtn"};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    levelUpPageBtn->clicked.Subscribe(this, [this] { Show(Page::PAGE2); });
    levelUpBtn->clicked.SubscribeFirst(3, this, [this] { Run(LevelUp()); });
    auto row = Tables().SeafishInfo.Find(&SeafishInfoScript::seafishID, arg->seafishID);
    if (!row) return Close();
    Run(ShowFigure(skeletonGraphic.get(), row));
    nameText->SetStringID(row->nameID);
    descText->SetStringID(row->descID);
    Show(arg->startState);
    ShowLevels();
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { ShowLevels(); });
  }
  void Show(Page page) {
    page1->SetActive(page == Page::PAGE1);
    page2->SetActive(page == Page::PAGE2);
  }
  // For a guardian not yet owned, LevelRow gives level 1, so the next part shows level 2 while the
  // present level stays hidden. With no further level, the note for the maximum replaces the price
  // and the button.
  void ShowLevels() {
    auto own = ZKUserInfo::GetAgitSeafishData(arg->seafishID);
    auto now = LevelRow(arg->seafishID);
    auto next = now ? DataManager::GetSeafishLevelInfo(arg->seafishID, now->seafishLevel + 1) : nullptr;
    for (auto* text : {&gradeText, &preGrade, &preLeveltDesc}) (*text)->node().SetActive(own && now);
    for (auto* part : {&nextGrade->node(), &nextLeveltDesc->node(), requireObj.get(), &levelUpBtn->node()})
      part->SetActive(bool(next));
    maxObj->SetActive(!next);
    if (!now) return;
    gradeText->SetText(now->seafishLevel);
    preGrade->SetText(now->seafishLevel);
    ShowGifts(*preLeveltDesc, *now);
    if (!next) return;
    nextGrade->SetText(next->seafishLevel);
    ShowGifts(*nextLeveltDesc, *next);
    auto held = ZKUserInfo::GetResourceValue(now->levelupMaterialType);
    requireMaterial->Init(now->levelupMaterialType, -1);
    requireText->SetText(held, now->levelupMaterialVal);
    // Holding exactly the price is enough: 50 held for a price of 50 enables the button, if the
    // guardian is owned.
    levelUpBtn->interactable = own && held >= now->levelupMaterialVal;
  }
  Task<> LevelUp() {  // the guardian itself tells how it went
    // Lives until the coroutine ends, so input is blocked through both the request and the
    // closing, whatever the answer was.
    InputBlock still;  // nobody pays for the next level, too, before he sees this one
    co_await asked_.Send(LevelupSeafishReq(arg->seafishID));
    Close();
  }
  RequestGuard asked_{levelUpBtn};
};

// A card among the collections of the house.
class GuardianItem final : public Component {
 public:
  Setting<int> seafishID{this, "seafishID", 1};
  Link<Figure> skeletonGraphic{this, "skeletonGraphic"};
  Link<ZWTMPro> guardianNameText{this, "guardianNameText"}, guardianDescText{this, "guardianDescText"},
      guardianLevelText{this, "guardianLevelText"}, lockText{this, "lockText"};
  Link<Node> lockObj{this, "lockObj"}, getIconObj{this, "getIconObj"};

 private:
  // Fills the card once; it follows no later changes. A guardian not owned shows level 0 and the
  // house level that it needs.
  void Start() override {
    auto row = Tables().SeafishInfo.Find(&SeafishInfoScript::seafishID, seafishID.value);
    if (!row) return;
    auto own = ZKUserInfo::GetAgitSeafishData(seafishID);
    Run(ShowFigure(skeletonGraphic.get(), row));
    guardianNameText->SetStringID(row->nameID);
    guardianLevelText->SetText(own ? own->seafishLevel : 0);
    guardianDescText->node().SetActive(bool(own));
    // LevelRow would give level 1 for a guardian not owned, so it is asked only for an owned one.
    if (auto level = own ? LevelRow(seafishID) : nullptr) ShowGifts(*guardianDescText, *level);
    getIconObj->SetActive(bool(own));
    lockObj->SetActive(!own);
    lockText->SetText(row->openAgitLevel);
  }
};

static const Registered<AgitSeafishSpineAniUI> guardian("AgitSeafishSpineAniUI");
static const Registered<GuardianItem> card("GuardianItem");
static const RegisteredPopup<PopupAgitSeafishInfo> info("PopupAgitSeafishInfo", {
    .example = Examples::Of<PBAgitSeafishInfo>([](auto& arg) { arg.seafishID = 1; })});
