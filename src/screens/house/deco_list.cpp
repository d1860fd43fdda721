// What the player has to furnish a room with. A tap takes one in hand, a long one tells about it.
#include "core/game_server_events.hpp"
#include "model/lists.hpp"
#include "model/rules/item_numbers.hpp"
#include "scenes/house/agit_scene.hpp"
#include "scenes/house/house_images.hpp"
#include "state/house/agit.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/pref_flag.hpp"
#include "state/time_texts.hpp"
#include "state/user_info.hpp"
#include "ui/lists/base_scroll_view.hpp"
#include "ui/popup/tip_at.hpp"
#include "ui/widgets/countdown.hpp"

using State = AgitRoom::State;
using Decoration = Ref<AgitDecoInfoScript>;

namespace {

const PrefFlag agitDecoEditHide{"AgitDecoEditHide"};  // what the player has none of
constexpr float LongPress = 0.5f;

// Each arrangement with this item type uses up one: 5 owned and 2 standing leave 3. The order of
// the list, the grey icons and whether a tap counts all rest on this number.
std::int64_t Left(std::int64_t itemType) {  // owned, and standing nowhere
  return ZKUserInfo::GetResourceValue(itemType) -
         CountOf(ZKUserInfo::my.agitData->agitArrangements, &AgitArrangement::objectUID, itemType);
}

}  // namespace

// One decoration in the list. The button fires chosen, while the pointer events and Update time a
// long press that opens the tip instead. The count is taken in Init and stays until the next Init
// or until a loan runs out.
class AgitDecoIconItem final : public BaseScrollViewItem<Decoration>, public PressHandler {
 public:
  Link<Image> agitDecoIcon{this, "agitDecoIcon"};
  Link<ZWTMPro> textCount{this, "textCount"};
  Link<Node> eventTimeObj{this, "eventTimeObj"};
  Link<ZWTMPro> eventTime{this, "eventTime"};
  Decoration info;

  Event<> chosen;
  void Init(const Decoration& decoration, int) override {
    info = decoration;
    count_ = Left(info->itemType);
    Run(Icons::Show(agitDecoIcon.get(), HouseImages::Decoration(info->itemType)));
    agitDecoIcon->material = count_ ? nullptr : Material::Gray();
    textCount->SetText(count_);
    eventTimeObj->SetActive(false);
    // The cell may have shown a lent decoration before, and that countdown must not go on to
    // change the new one.
    countdown_.Stop();
    if (count_) ShowLimit();
    // Comes last because visibility depends on the new count as well as on the remembered setting.
    SetHide(hidden_);
  }
  void SetHide(bool hide) {
    hidden_ = hide;
    node().SetActive(count_ || !hide);
  }

 private:
  void Start() override {
    node().Get<Button>()->clicked.Subscribe(this, [this] {
      // After a long press told_ stays set until the next press begins, so letting go of the
      // button doesn't also take the decoration in hand.
      if (count_ && !told_) chosen.Fire();
    });
  }
  // Some decorations are only lent, and some wait for a level.
  void ShowLimit() {
    auto row = DataManager::GetItemInfoScriptData(info->itemType);
    auto item = ZKUserInfo::GetItemInfoByItemType(info->itemType);
    std::int64_t level = row ? row->limitedExpItem : 0;
    // A loan needs both a time limit in the item's data and the player's own item, since the end
    // time is read from the latter.
    bool lent = row && row->limitedTimeItem != Defines::LimitedTimeItemType::Not && item;
    eventTimeObj->SetActive(lent || level >= 1);
    if (level >= 1) eventTime->SetPlain(ZKUserInfo::GetLevelOverString(level));
    if (!lent) return;
    countdown_.To(
        item->limitedTime,
        [this, level](TimeSpan left) {
          // A level limit has already written its text, so the countdown leaves that alone and
          // only watches for the end.
          if (level < 1) eventTime->SetPlain(ZKUserInfo::GetTimeOverStringVer2(left));
        },
        [this] {
          // The end shows at once, without waiting for the server: the count drops to 0, which
          // blocks taps and greys the icon, and SetHide then removes the cell if empty ones are
          // hidden.
          count_ = 0;
          textCount->SetText(count_);
          agitDecoIcon->material = Material::Gray();
          eventTimeObj->SetActive(false);
          SetHide(hidden_);
          Managers::Server().Send(TicketTimeCheckReq());  // its answer takes it out of the house
        });
  }

  void OnPointerDown(PointerEvent&) override {
    told_ = false;
    held_ = 0;
  }
  void OnPointerUp(PointerEvent&) override { held_ = -1; }
  void Update() override {
    // A negative value means that nothing is being timed. Otherwise the frame's time is added
    // inside the condition: with frames of 0.2 seconds the sum goes 0.2, 0.4, 0.6, and the tip
    // opens on the third.
    if (held_ < 0 || (held_ += float(Clock::Delta())) <= LongPress) return;
    // Ends the timing, so one press opens the tip just once.
    held_ = -1;
    told_ = true;
    auto tip = New<PBToolTipTouchOff>();
    tip->type = Define::ETOOLTIP_TYPE::PopupToolTipCommon;
    tip->itemType = info->itemType;
    ShowTipAt(node(), tip);
  }

  Countdown countdown_{this};
  std::int64_t count_ = 0;
  float held_ = -1;  // seconds; below 0: it isn't
  bool hidden_ = false, told_ = false;
};

class AgitDecoScrollView final : public BaseRemindScrollView<AgitDecoIconItem, Decoration> {
 public:
  bool isHide = false;
  // This reaches the cells that exist now; InitItem passes the kept value on to cells that are
  // filled later.
  void SetHide(bool hide) {
    isHide = hide;
    for (auto& item : GetItem()) item->SetHide(hide);
  }

 private:
  void InitFirstItem(AgitDecoIconItem& item) override {
    item.chosen.Subscribe(this, [this, &item] { OnItemClick.Fire(&item); });
  }
  void InitItem(AgitDecoIconItem& item, const Decoration& info, int index) override {
    item.Init(info, index);
    item.SetHide(isHide);
  }
};

// Follows the selected room: the panel shows while that room is in the DECO state and lists
// decorations of the kind its floor takes. A tapped one is handed to the room. Closing only sets
// the room to VIEW, and the watch on its state then hides the panel.
class AgitDecoEditUI final : public Component {
 public:
  Link<Toggle> agitDecoTabBottom{this, "agitDecoTabBottom"}, agitDecoTabWall{this, "agitDecoTabWall"};
  Link<Toggle> agitDecoHideBtn{this, "agitDecoHideBtn"};
  Link<AgitDecoScrollView> scrollView{this, "scrollView"};
  Link<Button> closeBtn{this, "closeBtn"};

 private:
  void Start() override {
    scene_ = AgitSceneInit::Current();
    scene_->selectRoom.Watch(this, [this](auto& room) { Follow(room); });
    closeBtn->clicked.Subscribe(this, [this] {
      if (room_) room_->state.Set(State::VIEW);
    });
    scrollView->OnItemClick.Subscribe(this, [this](auto* item) { room_->SetDecoSimulate(item->info); });
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] {
      if (room_) UpdateScrollView();
    });
    // The saved choice is put in before the toggle is watched, so the watch can't write an older
    // value over it.
    agitDecoHideBtn->isOn = bool(agitDecoEditHide);
    agitDecoHideBtn->isOn.Watch(this, [this](bool hide) {
      agitDecoEditHide = hide;
      scrollView->SetHide(hide);
    });
  }
  void Follow(Handle<AgitRoom> room) {
    // The former room must no longer show or hide this panel, so its subscription ends first, even
    // when no new room follows.
    followed_.End();
    room_ = room;
    if (!room) return node().SetActive(false);
    auto row = Tables().AgitFloorDeco.Find(&AgitFloorDecoScript::floor, room->roomFloor);
    kind_ = row ? row->decoType : 0;
    agitDecoTabBottom->node().SetActive(room->roomFloor == 2);
    agitDecoTabWall->node().SetActive(room->roomFloor == 3);
    (room->roomFloor == 2 ? agitDecoTabBottom : agitDecoTabWall)->isOn = true;
    followed_ = room->state.Watch(this, [this](State state) {
      node().SetActive(state == State::DECO);
      if (state == State::DECO) UpdateScrollView();
    });
  }
  void UpdateScrollView() {
    auto rows = Tables().AgitDecoInfo.All(
        [this](auto& row) { return ExtendedHelper::GetItemType2ID(row.itemType) == kind_; });
    // Negated so that the largest number left comes first; decorations with none left, at 0,
    // follow those that can still be placed.
    scrollView->SetItemList(SortedByKey(rows, [](auto& row) { return -Left(row.itemType); }));
    // std::exchange stores the new kind and returns the one listed before. The position is set
    // only when both are the same, as after a change in the account. The initial -1 differs from
    // the fallback kind 0, so a first listing doesn't count as a repeat.
    if (std::exchange(listed_, kind_) == kind_) scrollView->SetContentPos();  // where the player looks
  }

  Handle<AgitSceneInit> scene_;
  Handle<AgitRoom> room_;
  Subscription followed_;
  int kind_ = 0, listed_ = -1;                 // of decorations: for this room, and in the list
};

// A ring that fills while a finger rests on something.
class AgitDecoFocusUI final : public Component {
 public:
  Link<Image> progress{this, "progress"};

 private:
  void Update() override {
    auto* scene = AgitSceneInit::Current();
    // Scene and room are looked up anew in each frame, so the ring goes away when either is gone.
    auto room = scene ? scene->selectRoom.Get() : nullptr;
    progress->node().SetActive(room && room->IsPressed());
    if (!room || !room->IsPressed()) return;
    progress->fillAmount = room->GetPressProgres() / AgitRoom::PressTime;
    // The press is a point in the scene, while the ring is placed by screen pixels.
    auto pixel = scene->View().ToScreen(room->PressPosition());
    progress->node().SetWorldPosition({pixel.x, pixel.y, 0});
  }
};

static const Registered<AgitDecoIconItem> item("AgitDecoIconItem");
static const Registered<AgitDecoScrollView> list("AgitDecoScrollView");
static const Registered<AgitDecoEditUI> edit("AgitDecoEditUI");
static const Registered<AgitDecoFocusUI> focus("AgitDecoFocusUI");
