// Citizens who have come, or have been awakened further: one after another, each with what he earns now.
#include "engine/ui/widget_tweens.hpp"
#include "model/popups/house.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/house/citizens.hpp"
#include "state/icons.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/units/unit_catalogue.hpp"
#include "ui/lists/copies.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/zw_tmpro.hpp"

// Plays the entries of itemList in turn, each with its picture, awakening and earnings, and lets
// the player go on by a press between them. ShowAll awaits Show for one entry, then sets waits_
// and sleeps until Next sets next_; after the last entry over_ is set and the next press closes
// the popup. The button and the running task meet only in these three flags, so a press during an
// animation does nothing.
class PopupAgitCitizenAwakeResult final : public PopupOf<PBAgitCitizenAwakeResult> {
 public:
  Link<Image> citizenImage{this, "citizenImage"};
  Link<Node> citizenObj{this, "citizenObj"}, awakeObj{this, "awakeObj"};
  Link<ZWTMPro> nameText{this, "nameText"}, firstGetText{this, "firstGetText"};
  Link<ZWTMPro> prevAwake{this, "prevAwake"}, curAwake{this, "curAwake"};
  Link<ZWTMPro> prevSeafishRewardCount{this, "prevSeafishRewardCount"},
      curSeafishRewardCount{this, "curSeafishRewardCount"};
  Link<Node> pointerAwake{this, "pointerAwake"},
      pointerSeafish{this, "pointerSeafish"};  // from what was to what is
  Link<Image> starImage{this, "starImage"};
  Link<Node> awakeStarObj{this, "awakeStarObj"};  // the stars: they come over the citizen, and sink to their place
  Link<CanvasGroup> closeTextCanvas{this, "closeTextCanvas"};
  Link<Button> closeBtn{this, "closeBtn"};
  Setting<float> doLocalMoveTime{this, "doLocalMoveTime", 2}, doLocalMoveY{this, "doLocalMoveY", -164};

 private:
  void Start() override {
    closeBtn->clicked.Subscribe(this, [this] { Next(); });
    Run(ShowAll());
  }
  void Next() {
    if (over_) return Close();
    if (waits_) next_ = true;
  }

  Task<> ShowAll() {
    for (auto& entry : arg->itemList) {
      // An entry whose unit isn't found ends the whole show, not just its own turn. As with an
      // empty list, over_ is then set and the next press closes.
      if (!DataManager::GetUnitInfo(ExtendedHelper::GetItemType3ID(entry->data->ItemType))) break;
      bool last = entry == arg->itemList[arg->itemList.size() - 1];
      co_await Show(*entry);
      closeTextCanvas->alpha = 1;
      // Set before the wait, so that the last entry passes straight through it.
      over_ = last;
      waits_ = true;
      co_await Until([this] { return next_ || over_; });
      waits_ = next_ = false;
    }
    over_ = true;
  }
  static std::int64_t Earns(const ItemData& citizen, int awake) {
    // A copy, so asking for the earnings at an earlier awakening leaves the citizen himself
    // unchanged.
    auto then = New<ItemData>(citizen);
    then->awake = awake;
    return ZKUserInfo::GetAgitCitizenRewardValue(*then);
  }
  Task<> Show(const ChangeItemData& entry) {
    auto& citizen = *entry.data;
    // changeData holds the gain and data the new total: awake 2 with a gain of 1 was 1 before. A
    // gain of 0 marks a new citizen, who gets the shorter show. The earlier value is kept from
    // falling below 0.
    int gained = entry.changeData->awake, before = std::max(0, citizen.awake - gained);
    closeTextCanvas->alpha = 0;
    auto& earned = prevSeafishRewardCount->node();
    auto& earns = curSeafishRewardCount->node();
    for (auto* part : {citizenObj.get(), &prevAwake->node(), pointerAwake.get(), &curAwake->node(), &earned,
                       pointerSeafish.get(), &earns})
      part->GetOrAdd<CanvasGroup>().alpha = 0;
    stars_.Clear();
    auto row = DataManager::GetItemInfoScriptData(citizen.ItemType);
    if (row) nameText->SetStringID(row->nameID);
    firstGetText->node().SetActive(!gained);
    for (auto* part : {awakeObj.get(), &earned, pointerSeafish.get()}) part->SetActive(gained > 0);
    prevAwake->SetText(before);
    curAwake->SetText(citizen.awake);
    prevSeafishRewardCount->SetText(Earns(citizen, before));
    curSeafishRewardCount->SetText(Earns(citizen, citizen.awake));

    co_await Icons::LoadResourceIconAsync(citizenImage.get(), citizen.ItemType, Icons::Scale::Medium);
    co_await Appear(*citizenObj, 0.4f);
    if (!gained) co_return co_await Appear(earns, 0.4f);
    co_await Appear(prevAwake->node(), 0.4f);
    co_await Appear(*pointerAwake, 0.4f);
    co_await Appear(curAwake->node(), 0.75f);
    auto place = awakeStarObj->position;
    // With the default doLocalMoveY of -164 the stars start 164 above their place. The move back
    // must be over before the next Show reads this position: by default it takes 2 seconds, and
    // the pauses after it add up to 2.2.
    awakeStarObj->position = place - Vec3(0, doLocalMoveY, 0);
    awakeStarObj->scale = {1.5f, 1.5f, 1};
    for (int star = 0; star < citizen.awake; ++star) {
      auto& image = stars_.Add();
      image.color = image.color->WithAlpha(0);
      // Loaded without waiting, so the stars keep their beat of a quarter second; three take 0.75
      // seconds.
      Run(Icons::LoadIgnitionAwakeStarImage(&image, row ? int(row->rarity) : 1, Icons::GradeSize::M));
      Tweens::Fade(image, 1, 0.15f);
      co_await Seconds(0.25);
    }
    co_await Seconds(0.25);
    Tween::Scale(*awakeStarObj, {1, 1, 1}, doLocalMoveTime);
    Tween::Move(*awakeStarObj, place, doLocalMoveTime);
    co_await Seconds(0.4);
    co_await Appear(earned, 0.4f);
    co_await Appear(*pointerSeafish, 0.4f);
    co_await Appear(earns, 1);
  }
  static Task<> Appear(Node& part, float then) {
    // The fade isn't awaited: the pause counts from its start, so 0.4 leaves 0.2 seconds of rest
    // once the part is in full view.
    Tweens::Fade(part.GetOrAdd<CanvasGroup>(), 1, 0.2f);
    co_await Seconds(then);
  }

  bool waits_ = false, next_ = false, over_ = false;
  Copies<Image> stars_{starImage};
};

static const RegisteredPopup<PopupAgitCitizenAwakeResult> registered(
    "PopupAgitCitizenAwakeResult", {.example = Examples::Of<PBAgitCitizenAwakeResult>([](auto& arg) {
                                      auto entry = New<ChangeItemData>();
                                      entry->data = New<ItemData>();
                                      entry->data->ItemType = Examples::Keeper;
                                      entry->data->awake = 2;
                                      entry->changeData = New<ItemData>();
                                      // With awake 2 this gain makes 1 the earlier value, so the
                                      // example plays the long show with pointers and stars.
                                      entry->changeData->awake = 1;
                                      arg.itemList.push_back(entry);
                                    })});
