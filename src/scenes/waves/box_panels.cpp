/*
 * Turns table rows into words and shows them in two panels, the offer and the list of taken boxes.
 * Both panels hand BoxWords to BoxView, so neither needs to know the row type. In the offer, a
 * press on a slot merely sets chosen; BoxOfferUI passes that on to the rules when selectBtn is
 * pressed.
 */
#include "scenes/waves/box_panels.hpp"

#include "core/zelv_setting.hpp"
#include "model/rules/stats.hpp"
#include "state/icons.hpp"
#include "state/units/effect_texts.hpp"

using Define::EBUFF_TYPE;

static std::string Word(int id) { return Managers::String().GetString(id); }

BoxWords WordsOf(const RegionFloorRandomBoxScript& box) {
  return {Word(box.Title), Word(box.Desc), box.Icon, box.IconGrade};
}

// "Damage +15%, until the end"
BoxWords WordsOf(const SummerWaveRandomBoxScript& box) {
  constexpr int ForSeconds = 62789, UntilTheEnd = 62790;
  auto buff = EBUFF_TYPE(box.ArgType);
  BoxWords words{.icon = box.Icon, .grade = box.IconGrade};
  auto effect =
      DataManager::GetUtilInfoScript(DataManagerExtension::GetUtilType(buff), box.ArgType, float(box.ArgValue));
  // Without an effect entry the box still has its icon and grade, but title and text stay empty.
  if (!effect) return words;
  words.title = words.desc = Word(effect->nameStr);
  if (buff == EBUFF_TYPE::IGNORE_SELECTED_DEBUFF) return words;
  // The sign is written apart from the absolute value, so -15 becomes " -15", with "%" if the buff
  // counts in percent. A value of 0 adds nothing.
  if (box.ArgValue)
    words.desc += fmt::format(" {}{}{}", box.ArgValue > 0 ? "+" : "-", std::abs(box.ArgValue),
                              ExtendedHelper::IsPercentageArg(buff) ? "%" : "");
  // -1 stands for the rest of the fight, 0 adds no words, and other durations are put into the
  // text for seconds.
  if (box.Duration) words.desc += box.Duration == -1 ? Word(UntilTheEnd) : Format(Word(ForSeconds), box.Duration);
  return words;
}

void BoxView::Show(const BoxWords& box) {
  // TakenBoxesPanel hides its detail view until an item is pressed, so showing a box has to switch
  // the node on.
  node().SetActive(true);
  title->SetPlain(box.title);
  if (desc) desc->SetPlain(box.desc);
  // Grade 1 asks for colour 2 and grade 3 for colour 4. Outside 1 to 3 the icon keeps the colour
  // it had.
  if (box.grade >= 1 && box.grade <= 3) icon->color = ZelvSetting::Instance().GetEquipItemRarityColor(box.grade + 1);
  Run(Icons::Show(icon, Icons::Named("ui/scene/regiondungeon", "regiondungeon_stats_icon_{}", box.icon)));
}

void BoxOfferPanel::Start() {
  // Each handler holds its own copy of place, so the slots report 0, 1 and 2 in the order of
  // Slots().
  for (int place = 0; auto* slot : Slots())
    slot->btn->clicked.Subscribe(this, [this, place = place++] { Choose(place); });
}
void BoxOfferPanel::Choose(int place) {
  chosen = place;
  for (int other = 0; auto* slot : Slots()) slot->selectObj->SetActive(other++ == place);
}
void BoxOfferPanel::ShowBoxes(const std::vector<BoxWords>& boxes) {
  std::size_t place = 0;
  for (auto* slot : Slots()) {
    slot->node().SetActive(place < boxes.size());
    if (place < boxes.size()) slot->Show(boxes[place]);
    ++place;
  }
  // Clears the choice left from the last offer. Index 0 is also what WaitForChoice falls back on
  // when time runs out.
  Choose(0);
}

void TakenBoxesPanel::Start() {
  closeBtn->clicked.Subscribe(this, [this] { node().SetActive(false); });
  scrollView->OnItemClick.Subscribe(this, [this](TakenBoxItem* pressed) {
    // Comparing each item with the pressed one also takes the mark off the item chosen before.
    for (auto& item : scrollView->GetItem()) item->selectObj->SetActive(item == pressed);
    selectEmptyObj->SetActive(false);
    buffInfoObj->Show(pressed->words);
  });
}
void TakenBoxesPanel::ShowBoxes(const std::vector<BoxWords>& boxes) {
  scrollView->SetItemList(boxes);
  emptyObj->SetActive(boxes.empty());
  // The hint to pick one makes sense only if there is something to pick; with no boxes emptyObj
  // shows instead.
  selectEmptyObj->SetActive(!boxes.empty());
  buffInfoObj->node().SetActive(false);
}

static const Registered<BoxView> view("BoxView");
static const Registered<BoxSlot> slot("BoxSlot");
static const Registered<TakenBoxItem> taken("TakenBoxItem");
static const Registered<TakenBoxList> list("TakenBoxList");
static const Registered<RegionFloorBuffEventUI> regionOffer("RegionFloorBuffEventUI");
static const Registered<RegionFloorBuffListUI> regionList("RegionFloorBuffListUI");
static const Registered<SummerEventBuffEventUI> summerOffer("SummerEventBuffEventUI");
static const Registered<SummerEventBuffListUI> summerList("SummerEventBuffListUI");
