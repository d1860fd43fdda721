/*
 * Plays the results of a craft one after another and then opens a popup with the totals. Init
 * stores the results and starts ItemSequence, which moves them one by one into the shown list,
 * with a flash and a pause for each. Skip only sets a flag that the sequence reads before each
 * result, so the rest then follow at once. When the totals popup closes, its callback leads back
 * to the panel's OnClose. The panel and that popup share the helpers that count, add up and name
 * the results, so their figures agree.
 */
#include "screens/items/craft_result.hpp"

#include "core/sound_manager.hpp"
#include "engine/ui/widget_tweens.hpp"
#include "model/lists.hpp"
#include "model/popups/common.hpp"
#include "model/popups/items.hpp"
#include "state/items/item_catalogue.hpp"
#include "ui/lists/copies.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/game_texts.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;
using Results = List<Ref<ItemCraftResult>>;

namespace {

// Only fail counts as a failure; each other value, GreatSuccess and SeaFishSuccess among them, is
// a success. Both functions also serve as the filter passed to Amount, FirstItem and Show.
bool Failed(const ItemCraftResult& result) { return result.craftResult == CraftResult::fail; }
bool Succeeded(const ItemCraftResult& result) { return !Failed(result); }

// A sea fish sometimes saves one that went wrong: those are successes that are told apart.
std::string Successes(const Results& results) {
  // The saved ones are part of the first number, not an addition to it. Of 10 results with 2 fails
  // and 3 SeaFishSuccess, 8 succeeded, which reads "8 (+3)".
  int all = CountOf(results, Succeeded),
      saved = CountOf(results, &ItemCraftResult::craftResult, CraftResult::SeaFishSuccess);
  return saved ? fmt::format("{} (+{})", all, saved) : std::to_string(all);
}
// Adds up item counts, not results: two successes that bring 5 each make 10.
std::int64_t Amount(const Results& results, bool (*which)(const ItemCraftResult&)) {
  std::int64_t amount = 0;
  for (auto& result : results)
    if (which(*result)) amount += result->craftItem->ItemCount;
  return amount;
}
// Gives null if no result matches, which callers use to hide that side.
Ref<ItemData> FirstItem(const Results& results, bool (*which)(const ItemCraftResult&)) {
  auto first = Find(results, which);
  return first ? first->craftItem : nullptr;
}
// Names the first success, or the first failure if nothing succeeded. With no results at all the
// title is left alone.
void ShowMade(ZWTMPro& title, const Results& results) {
  auto item = FirstItem(results, Succeeded);
  if (!item) item = FirstItem(results, Failed);
  auto row = item ? DataManager::GetItemInfoScriptData(item->ItemType) : nullptr;
  if (row) title.SetStringID(row->nameID, GameTexts::GetEquipItemRarityToStringColor(int(row->rarity)));
}

}  // namespace

// Single results --------------------------------------------------------------------------------

void ItemCraftResultScrollViewItem::Init(const Ref<ItemCraftResult>& result, int) {
  // Each mark is set on or off, so a cell used again does not keep an old one. A plain Success
  // matches none of the three and shows no mark.
  for (auto [mark, kind] : {std::pair(&great, CraftResult::GreatSuccess),
                            {&fail, CraftResult::fail},
                            {&SeaFishSuccess, CraftResult::SeaFishSuccess}})
    (*mark)->SetActive(result->craftResult == kind);
  auto& item = *result->craftItem;
  rewardUI->Init(item.ItemType, item.ItemCount, item.enhance, item.awake);
  if (auto row = DataManager::GetItemInfoScriptData(item.ItemType))
    itemname->SetStringID(row->nameID, GameTexts::GetEquipItemRarityToStringColor(int(row->rarity)));
}

// The show --------------------------------------------------------------------------------------

void ItemCraftResultUI::Init(const Results& results, const Ref<ItemCraftScript>& recipe) {
  results_ = results;
  recipe_ = recipe;
  // The shown list and the skip flag have to be reset before InitializeUI, which draws the
  // counters from the shown list, and before the sequence reads the flag.
  shown_ = Results::Empty();
  isSkip = false;
  node().SetActive(true);
  skipBtn->node().SetActive(true);
  InitializeUI();
  Run(ItemSequence());
}
void ItemCraftResultUI::InitializeUI() {
  ShowMade(*resultTitleText, results_);
  // Only the alpha is changed, so the flashes keep their colors for Flash to fade in.
  for (auto* flash : {&successUI, &failUI, &seaFishRestoreImg}) (*flash)->color = (*flash)->color->WithAlpha(0);
  seaFishRestoreText->text()->color = seaFishRestoreText->text()->color->WithAlpha(0);
  // The particle links are optional, hence the test here and in Flash.
  for (auto* burst : {&successParticle, &failParticle}) if (*burst) (*burst)->node().SetActive(false);
  auto show = [](ResourceIconUI& icon, const Ref<ItemData>& item) {
    item ? icon.SetAlphaVisible() : icon.SetAlphaInvisible();
    if (item) icon.Init(item->ItemType);
  };
  show(*successIconUI, FirstItem(results_, Succeeded));
  show(*failIconUI, FirstItem(results_, Failed));
  // Depends on whether the recipe can fail, not on whether something did, so a lucky craft still
  // shows a failure count of 0. Without a recipe the part is hidden.
  failObj->SetActive(recipe_ && recipe_->failFrequency != 0);
  UpdateResultUI();
}

// Waits half a second, then craftSpeed seconds for each result, so a larger craftSpeed is slower.
// With the default of 0.25, ten results take about 0.5 + 10 * 0.25 = 3 seconds.
Task<> ItemCraftResultUI::ItemSequence() {
  co_await Seconds(0.5);
  // Chosen by the number of results, failures included. A sound that is not set is passed over.
  auto& sound = results_.size() > 1 ? sfx_success_many : sfx_success;
  if (sound.value) Managers::Sound().Play(sound, Define::Sound::Effect);
  for (auto& result : results_) {
    // Read anew for each result. A skip during the pause lets that pause run out, and the
    // remaining results are added without flash or wait.
    if (!isSkip) {
      Flash(result->craftResult);
      co_await Seconds(craftSpeed);
    }
    shown_.push_back(result);
    if (!isSkip) UpdateResultUI();
  }
  // Needed after a skip, because the loop then adds results without redrawing the counts and the
  // list.
  UpdateResultUI();
  skipBtn->node().SetActive(false);
  auto totals = New<PBItemCraftResult>();
  totals->itemCraftResults = results_;
  // The same callback goes into both fields. It holds a Handle, since the panel may be gone by the
  // time the popup closes.
  totals->otherwise = totals->onClose = [self = Handle<ItemCraftResultUI>(this)] {
    if (self && self->OnClose) self->OnClose();
  };
  Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupItemCraftResult, totals);
}
// A flash takes 0.6 seconds in all, longer than the default pause of 0.25, so the next result can
// begin while it still runs. That is why each fade starts by setting the alpha back to 0.
void ItemCraftResultUI::Flash(CraftResult result) {
  constexpr float In = 0.4f, Out = 0.2f;
  bool failed = result == CraftResult::fail;
  auto fade = [=](engine::Graphic& flash) {
    flash.color = flash.color->WithAlpha(0);
    Tweens::Fade(flash, 1, In).OnComplete([flash = Handle<engine::Graphic>(&flash)] {
      if (flash) Tweens::Fade(*flash, 0, Out);
    });
  };
  fade(failed ? *failUI : *successUI);
  // A SeaFishSuccess is not a failure, so it gets the success flash and this image and text on
  // top.
  if (result == CraftResult::SeaFishSuccess) fade(*seaFishRestoreImg), fade(*seaFishRestoreText->text());
  if (auto& burst = failed ? failParticle : successParticle) {
    burst->node().SetActive(true);
    burst->Play();
  }
  auto& icon = (failed ? failIconUI : successIconUI)->node();
  // Ends a shake that is still running, so that two of them do not move the icon at once.
  Tween::Kill(icon);
  Tween::Shake(icon, 0.1f, {10, 10, 0});
}
// Draws everything from the shown list, so it may be called at any point of the sequence. The list
// goes to the view reversed: a, b, c is shown as c, b, a, while the shown list keeps its order for
// appending.
void ItemCraftResultUI::UpdateResultUI() {
  successCountText->SetText(Successes(shown_));
  failCountText->SetText(CountOf(shown_, Failed));
  resultScrollView->SetItemList(
      std::vector(std::reverse_iterator(shown_.end()), std::reverse_iterator(shown_.begin())));
}

static const Registered<ItemCraftResultScrollViewItem> cell("ItemCraftResultScrollViewItem");
static const Registered<ItemCraftResultScrollView> list("ItemCraftResultScrollView");
static const Registered<ItemCraftResultUI> panel("ItemCraftResultUI");

namespace {

// The totals ------------------------------------------------------------------------------------

class PopupItemCraftResult final : public PopupOf<PBItemCraftResult> {
 public:
  Link<ZWTMPro> resultTitleText{this, "resultTitleText"};
  Link<ResourceRewardUI> successRewardUI{this, "successRewardUI"}, failRewardUI{this, "failRewardUI"};
  Link<ZWTMPro> successCountText{this, "successCountText"}, failCountText{this, "failCountText"};
  Link<Node> successObj{this, "successObj"}, failObj{this, "failObj"};
  Link<Button> OkBtn{this, "OkBtn"};

 private:
  void Start() override {
    OkBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    auto& results = arg->itemCraftResults;
    ShowMade(*resultTitleText, results);
    Show(*successObj, *successRewardUI, Succeeded);
    Show(*failObj, *failRewardUI, Failed);
    successCountText->SetText(Successes(results));
    failCountText->SetText(CountOf(results, Failed));
  }
  // One card stands for the whole group: type, enhancement, awakening and uid come from the first
  // matching item, the amount from all of them. A group without results is hidden.
  void Show(Node& part, ResourceRewardUI& reward, bool (*which)(const ItemCraftResult&)) {
    auto item = FirstItem(arg->itemCraftResults, which);
    part.SetActive(bool(item));
    if (item)
      reward.Init(item->ItemType, Amount(arg->itemCraftResults, which), item->enhance, item->awake, item->ItemUID);
  }
  // The callback runs after the base class has done its part of the closing.
  void OnClosePopup() override {
    PopupOf::OnClosePopup();
    if (arg->onClose) arg->onClose();
  }
};

// A plain list of what is left of materials.
class PopupItemCraftFailResult final : public PopupOf<PBGetReward> {
 public:
  Link<ResourceRewardUI> origin{this, "origin"};  // copied for each thing
  Link<Button> OkBtn{this, "OkBtn"};

 private:
  void Start() override {
    OkBtn->clicked.Subscribe(this, [this] { PressBackButton(); });
    things_.Clear();
    for (auto& item : arg->resourceItemDataList) things_.Add().Init(item->ItemType, item->ItemCount);
  }
  // Here the callback runs before Close, so the popup is still open at that moment, unlike in the
  // totals popup.
  void PressBackButton() override {
    if (arg->onClose) arg->onClose();
    Close();
  }
  Copies<ResourceRewardUI> things_{origin};
};

// The count is set to 1 so that the example's amounts add up to something visible.
Ref<ItemCraftResult> Example(CraftResult result, std::int64_t item) {
  auto made = New<ItemCraftResult>();
  made->craftResult = result;
  made->craftItem = Examples::Unowned(item);
  made->craftItem->ItemCount = 1;
  return made;
}

static const RegisteredPopup<PopupItemCraftResult> totals(
    "PopupItemCraftResult", {.example = Examples::Of<PBItemCraftResult>([](auto& arg) {
                               // One success and one failure, so that both parts of the popup
                               // appear.
                               arg.itemCraftResults = {Example(CraftResult::Success, Examples::Sword),
                                                       Example(CraftResult::fail, Examples::Stone)};
                             })});
static const RegisteredPopup<PopupItemCraftFailResult> leftOver(
    "PopupItemCraftFailResult", {.example = Examples::Of<PBGetReward>([](auto& arg) {
                                   arg.resourceItemDataList = Examples::Rewards();
                                 })});

}  // namespace
