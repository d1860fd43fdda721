// The house from afar: its name and level, the ways into all that belongs to it, and a sign over each floor.
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "core/request_guard.hpp"
#include "core/screen_covers.hpp"
#include "engine/draw/screen.hpp"
#include "engine/ui/input.hpp"
#include "engine/ui/pointer.hpp"
#include "model/lists.hpp"
#include "model/popups/house.hpp"
#include "scenes/house/agit_scene.hpp"
#include "scenes/house/house_images.hpp"
#include "state/house/agit.hpp"
#include "state/house/citizens.hpp"
#include "state/house/house_alarms.hpp"
#include "state/house/house_catalogue.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/seasons.hpp"
#include "state/user_info.hpp"
#include "ui/lists/copies.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/sparks.hpp"
#include "ui/widgets/unit_profile.hpp"

using Define::EPOPUP_TYPE;
using Defines::AgitObjectType;

// Draws the lobby over the house in view and turns presses and touches into popups, zooms and
// slides. When the scene reports the house open, AgitLobbyUI makes one AgitRoomSign per room; a
// sign redraws itself when its room is rearranged, and tells the lobby before its menu changes so
// that the lobby can close the others. Server answers and a timer of one second refresh the
// numbers and alarm icons. The house in view need not be the player's own, so Open and Redraw ask
// CheckMyAgit.
constexpr int FloorOpensAt = 25644, HouseOf = 16459, ExpeditionSetOut = 21054, HouseGrew = 18747;

namespace {

constexpr float ZoomStep = 2;
constexpr float Pinch = 10;  // pixels

ShownHouse& Shown() { return AgitSceneInit::Shown(); }

}  // namespace

// Beside a floor: its name, who lives there, and the way in.
class AgitRoomSign final : public Component {
 public:
  Link<ZWTMPro> roomNameText{this, "roomNameText"};
  Link<Button> roomManageBtn{this, "roomManageBtn"}, roomViewDetailBtn{this, "roomViewDetailBtn"};
  Link<Node> roomManageObj{this, "roomManageObj"}, lockObj{this, "lockObj"};
  Link<ZWTMPro> unitCountText{this, "unitCountText"}, citizenCountText{this, "citizenCountText"};
  Link<Node> relicParent{this, "relicParent"};
  Link<Image> relicObj{this, "relicObj"};  // copied for each relic that stands there
  Link<Node> tutorialRoomEffect{this, "tutorialRoomEffect"},
      tutorialRoomMenuEffect{this, "tutorialRoomMenuEffect"};  // the tutorial points there

  // The lesson is watched last, so that the closing by SelectUI(false) can't undo a menu which
  // Highlight opens.
  void Init(AgitSceneInit& scene, AgitRoom& room) {
    scene_ = &scene;
    room_ = &room;
    roomNameText->SetStringID(room.NameText());
    roomManageBtn->clicked.Subscribe(this, [this] { PressManage(); });
    roomViewDetailBtn->clicked.Subscribe(this, [this] { scene_->SelectRoom(*room_); });
    room.arranged.Subscribe(this, [this] { Redraw(); });
    SelectUI(false);
    StayBesideFloor();
    Redraw();
    scene.lesson.Watch(this, [this](TutorialEventType asked) { Highlight(asked); });
  }
  void SelectUI(bool shown) { roomManageObj->SetActive(shown); }
  Event<> opens;

 private:
  void PressManage() {
    if (room_->CheckLock())
      return ShowPush(
          Format(Managers::String().GetString(FloorOpensAt), DataManager::GetAgitFloorOpenLevel(room_->roomFloor)),
          PushState::NORMAL);
    // The state is read before opens fires, because the lobby's handler closes every menu, this
    // one too. An open menu gives true and stays closed; a closed one gives false and is opened
    // after the rest are shut.
    bool shown = roomManageObj->ActiveSelf();
    opens.Fire();
    SelectUI(!shown);
  }
  // Both effects belong to floor 1. The room-select lesson also opens the menu; a later lesson
  // takes the effect away but leaves the menu as it is.
  void Highlight(TutorialEventType asked) {
    bool first = room_->roomFloor == 1, menu = first && asked == TutorialEventType::TutorialAgitRoomSelect;
    tutorialRoomEffect->SetActive(first && asked == TutorialEventType::TutorialAgitRoomEffect);
    tutorialRoomMenuEffect->SetActive(menu);
    if (menu) SelectUI(true);
  }
  void Redraw() {
    lockObj->SetActive(room_->CheckLock());
    roomViewDetailBtn->node().SetActive(!room_->CheckLock());
    relics_.Clear();
    relicParent->SetActive(false);
    // A locked floor stops here with its menu shut, so the counts below read currentRoomSpace for
    // open floors alone.
    if (room_->CheckLock()) return SelectUI(false);
    auto living = [this](AgitObjectType type) {
      return CountOf(room_->listArrangement, &AgitArrangement::agitObjectType, type);
    };
    unitCountText->SetText(living(AgitObjectType::Unit), room_->currentRoomSpace->unitMaxCount);
    citizenCountText->SetText(living(AgitObjectType::Citizen), room_->currentRoomSpace->citizenMaxCount);
    if (room_->roomFloor == 1) ShowRelics();
  }
  void ShowRelics() {
    for (auto& slot : Shown().agitRelic) {
      // A slot with itemUID 0 is empty and adds no picture, nor does an item that isn't found or
      // has no row.
      auto relic = slot->itemUID ? ZKUserInfo::GetItemInfo(slot->itemUID) : nullptr;
      auto row = relic ? DataManager::GetItemInfoScriptData(relic->ItemType) : nullptr;
      // The picture number is the rarity less one, at most 4: rarity 3 gives agit_relicgrade_2,
      // while 5 and 6 both give agit_relicgrade_4.
      if (row)
        Run(Icons::Show(&relics_.Add(), Icons::Named("ui/scene/agit", "agit_relicgrade_{}",
                                                     std::min(4, int(row->rarity) - 1))));
    }
    relicParent->SetActive(relics_.size() > 0);
  }
  void Update() override { StayBesideFloor(); }
  void StayBesideFloor() {
    // The offset is added in the world before projecting, so the sign keeps to the same spot by
    // its floor while the camera slides or zooms; this is why Update repeats it.
    auto at = scene_->View().ToScreen(room_->node().WorldPosition() + Vec3(-8.6f, 2.4f, 0));
    node().SetWorldPosition({at.x, at.y, 0});
  }

  AgitSceneInit* scene_ = nullptr;
  AgitRoom* room_ = nullptr;
  Copies<Image> relics_{relicObj};
};

class AgitLobbyUI final : public Component {
 public:
  Link<ZWTMPro> nickText{this, "nickText"}, lvText{this, "lvText"},
      agitExpeditionCountText{this, "agitExpeditionCountText"};
  Link<ResourceSmallProfileUI> userProfile{this, "userProfile"};
  Link<Button> agitUpgradeBtn{this, "agitUpgradeBtn"}, rankBtn{this, "rankBtn"},
      agitExpeditionBtn{this, "agitExpeditionBtn"}, relicCombineBtn{this, "relicCombineBtn"},
      agitCollectionBtn{this, "agitCollectionBtn"}, citizenCollectionBtn{this, "citizenCollectionBtn"},
      agitInfoBtn{this, "agitInfoBtn"}, agitSkinBtn{this, "agitSkinBtn"}, exitBtn{this, "exitBtn"},
      cameraPlusBtn{this, "cameraPlusBtn"}, cameraMinusBtn{this, "cameraMinusBtn"};
  Link<Node> agitLeveupIcon{this, "agitLeveupIcon"}, agitExpeditionIcon{this, "agitExpeditionIcon"},
      agitDayRewardIcon{this, "agitDayRewardIcon"}, agitCitizenCollectionIcon{this, "agitCitizenCollectionIcon"};
  Link<Node> agitLevelUpEffect{this, "agitLevelUpEffect"}, agitUnitRewardEffect{this, "agitUnitRewardEffect"};
  Link<AgitRoomSign> roomSign{this, "roomSign"};
  Links<Image> changeColorImgList{this, "changeColorImgList"};  // tinted by the skin
  Setting<std::vector<Color>> skinColorList{this, "skinColorList", {{0.94f, 0.7f, 0.29f, 1}, {0.36f, 0.75f, 0.84f, 1}}};
  Link<Button> AgitSkin0{this, "AgitSkin0", Optional}, AgitSkin1{this, "AgitSkin1", Optional};  // to try a skin on
  Setting<float> unitRewardEffectTime{this, "unitRewardEffectTime", 2};

 private:
  void Start() override {
    scene_ = AgitSceneInit::Current();
    auto& account = *ZKUserInfo::my.accountInfo;
    nickText->SetPlain(Format(Managers::String().GetString(HouseOf), account.NickName));
    userProfile->Init(account.profileUnit, account.profileBorder);
    // A skin without a colour in the list leaves the images as they were: with the two defaults,
    // skin 1 takes the second colour and skin 2 changes nothing. A negative skin becomes a huge
    // unsigned number and fails the same test.
    for (auto& image : changeColorImgList)
      if (std::size_t(HouseImages::Skin()) < skinColorList->size())
        image->color = skinColorList.value[std::size_t(HouseImages::Skin())];
    agitLevelUpEffect->SetActive(false);
    agitUnitRewardEffect->SetActive(false);
    scene_->OnAgitState.Watch(this, [this](auto state) { node().SetActive(state == AgitSceneInit::State::LOBBY); });
    scene_->bAgitOpen.Watch(this, [this](bool open) {
      if (open) AddSigns();
    });
    Managers::Popup().OncloseFullPopupSubject.Subscribe(this, [this] { pressed_ = false; });
    signs_.Clear();  // they come with the rooms
    WireButtons();
    FollowAnswers();
    Run(ZKUserInfo::FollowSeason(Defines::SeasonType::Day, ZKUserInfo::EndOfSeason));  // each brings new gifts
    Redraw();
    // An expedition can come back without a server answer to call Redraw, so the icons also go by
    // the clock.
    Every(1, this, [this] { ShowAlarms(); });
  }
  void OnEnable() override { pressed_ = false; }

  void WireButtons() {
    struct Way {
      const Link<Button>& button;
      EPOPUP_TYPE popup;
    };
    // The list of ways dies with the loop, so each handler copies the popup type instead of
    // keeping a reference to its Way.
    for (auto& way : {Way{rankBtn, EPOPUP_TYPE::PopupAgitRank},
                      {agitExpeditionBtn, EPOPUP_TYPE::PopupAgitExpedition},
                      {relicCombineBtn, EPOPUP_TYPE::PopupAgitRoomRelic},
                      {citizenCollectionBtn, EPOPUP_TYPE::PopupAgitCitizenCollectionInfo},
                      {agitInfoBtn, EPOPUP_TYPE::PopupAgitCurrentInfo},
                      {agitSkinBtn, EPOPUP_TYPE::PopupAgitSkinSelect}})
      way.button->clicked.SubscribeFirst(1, this, [popup = way.popup] { Open(popup); });
    agitUpgradeBtn->clicked.SubscribeFirst(1, this, [] {
      // The row of the next level decides: at level 5, row 6 is looked up, and if there is none an
      // error is shown instead of the popup.
      if (DataManager::GetAgitLevelUpScript(ZKUserInfo::my.agitData->agitData->agitLevel + 1))
        Open(EPOPUP_TYPE::PopupAgitLevelUp);
      else Managers::Popup().ShowClientError(Errors::E_Client_AgitMaxLevel);
    });
    agitCollectionBtn->clicked.SubscribeFirst(1, this, [this] { Run(OpenCollection()); });
    cameraMinusBtn->clicked.SubscribeFirst(0.5, this, [this] {
      if (scene_->MayZoom()) scene_->Zoom(-ZoomStep, 0.2f);
    });
    cameraPlusBtn->clicked.SubscribeFirst(0.5, this, [this] {
      if (scene_->MayZoom()) scene_->Zoom(ZoomStep, 0.2f);
    });
    for (int skin : {0, 1})
      if (auto* button = (skin ? AgitSkin1 : AgitSkin0).get())
        button->clicked.SubscribeFirst(1, this, [skin] { TryOn(skin); });
    exitBtn->clicked.SubscribeFirst(1, this, [this] {
      if (auto* music = node().Get<PopupBgmController>()) music->StopBgm();
      scene_->Exit();
    });
  }
  static void TryOn(int skin) {  // only here and now: the server hears nothing of it
    // Written before the scene loads again, since the reload is what brings the new look; no image
    // is changed here.
    Shown().agitData->agitSkinType = skin;
    Managers::Scene().LoadScene(Define::Scene::Agit);
  }
  static void Open(EPOPUP_TYPE popup) {
    // In another player's house the press is dropped without a word, and a popup that is already
    // up isn't opened twice.
    if (Shown().CheckMyAgit() && !Managers::Popup().IsPopupActive(popup)) Managers::Popup().ShowPopupBox(popup);
  }
  Task<> OpenCollection() {  // decorations may have run out meanwhile
    InputBlock still;
    if (co_await asked_.Send(TicketTimeCheckReq()) == Errors::S_OK) Open(EPOPUP_TYPE::PopupAgitCollection);
  }

  void AddSigns() {
    // Cleared first, so a second opening doesn't leave two signs on a floor.
    signs_.Clear();
    for (auto& room : scene_->roomList) {
      auto& sign = signs_.Add();
      sign.Init(*scene_, *room);
      sign.opens.Subscribe(this, [this] {
        // The sender is closed along with the rest; PressManage counts on that and sets its own
        // menu afterwards.
        for (auto* one : node().GetAllInChildren<AgitRoomSign>()) one->SelectUI(false);
      });
    }
  }

  void FollowAnswers() {
    auto& events = Managers::Server().Events();
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { Redraw(); });
    events.OnStartAgitExpeditionAck.Subscribe(this, [] { ShowPush(ExpeditionSetOut); });
    events.OnAgitLevelUpAck.Subscribe(this, [this] {
      Run(ShineFor(agitLevelUpEffect, 2));
      ShowPush(HouseGrew);
      Redraw();
    });
    events.OnAgitUnitDayRewardAck.Subscribe(this, [this] {
      if (node().Active()) Run(ShineFor(agitUnitRewardEffect, unitRewardEffectTime));
    });
  }

  void Redraw() {
    bool mine = Shown().CheckMyAgit();
    lvText->SetText(Shown().agitData->agitLevel);
    for (auto* button : {&agitUpgradeBtn, &agitExpeditionBtn, &agitCollectionBtn, &relicCombineBtn})
      (*button)->node().SetActive(mine);
    auto level = DataManager::GetAgitLevelUpScript(Shown().agitData->agitLevel);
    agitExpeditionCountText->node().SetActive(mine);
    // The count is of the player's own expeditions under way, the limit from the row of the shown
    // house's level; without a row the limit is 0.
    agitExpeditionCountText->SetText(
        CountOf(ZKUserInfo::my.agitData->agitExpeditionDatas, &AgitExpeditionImproveData::expeditionState,
                Defines::AgitExpeditionStateType::Doing),
        level ? level->expeditionProgressMaxCount : 0);
    ShowAlarms();
  }
  void ShowAlarms() {
    agitDayRewardIcon->SetActive(HouseAlarms::UnitReward() || HouseAlarms::CitizenReward());
    agitLeveupIcon->SetActive(HouseAlarms::LevelUp());
    agitExpeditionIcon->SetActive(HouseAlarms::ExpeditionBack());
    agitCitizenCollectionIcon->SetActive(ZKUserInfo::CheckForActiveCitizenCollection());
  }

  // One finger slides the house, two change how near it is.
  void Update() override {
    auto pointer = Input::PointerPosition();
    if (Managers::Popup().IsShowPopup()) {  // it may keep the end of the press to itself
      pressed_ = false;
      return;
    }
    if (auto& touches = Input::Touches(); touches.size() == 2) {
      float now = (touches[0].position - touches[1].position).Length();
      // Taking each finger's delta off its position gives where it was, and so the earlier
      // distance. A change from 200 to 208 pixels is ignored; from 200 to 215 exceeds Pinch and
      // zooms one step.
      float before = (touches[0].position - touches[0].delta - touches[1].position + touches[1].delta).Length();
      if (std::abs(before - now) > Pinch) scene_->Zoom(before > now ? ZoomStep : -ZoomStep, 0.5f);
    } else if (Input::PointerDown() && !Pointers::OverUi()) {
      // A press that begins over the interface doesn't start a slide. The frame of the press only
      // notes it; movement counts from the next frame, when pointer_ holds the place of the press.
      pressed_ = true;
    } else if (pressed_) {
      auto& camera = scene_->View().node();
      // The movement is scaled to a screen 720 high and turned round, so the house goes with the
      // finger: on a screen 1440 high, 100 pixels up count as 50, times 0.04 is 2, and the camera
      // goes 2 down.
      scene_->SlideTo(camera.position.y - (pointer.y - pointer_.y) / (Screen::Size().y / 720) * 0.04f);
    }
    if (Input::PointerUp()) pressed_ = false;
    // Not reached while a popup is up, but pressed_ is cleared there, so no slide can start from
    // an old place: a new press stores its own first.
    pointer_ = pointer;
  }

  Handle<AgitSceneInit> scene_;
  Copies<AgitRoomSign> signs_{roomSign};
  RequestGuard asked_{agitCollectionBtn};
  Vec2 pointer_;
  bool pressed_ = false;
};

// What the lobby shows only in a room.
class AgitRoomUI final : public Component {
  void Start() override {
    AgitSceneInit::Current()->OnAgitState.Watch(
        this, [this](auto state) { node().SetActive(state == AgitSceneInit::State::ROOM); });
  }
};

static const Registered<AgitRoomSign> sign("AgitRoomSign");
static const Registered<AgitLobbyUI> lobby("AgitLobbyUI");
static const Registered<AgitRoomUI> room("AgitRoomUI");
