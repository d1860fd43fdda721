// The random stats that a piece of equipment or an artifact can get, place by place; and the bonuses of a set.
#include "model/popups/equipment.hpp"
#include "model/rules/items.hpp"
#include "state/equipment/artifacts.hpp"
#include "state/equipment/forge.hpp"
#include "state/items/item_catalogue.hpp"
#include "ui/items/equip_set_option_ui.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/game_texts.hpp"

using namespace Defines;

// One place, with a line for each stat that it can hold.
class RandomStatPlace final : public Component {
 public:
  Link<ZWTMPro> placeText{this, "placeText"};
  Link<BaseStatDesc> origin{this, "origin"};
  // Adds one line to the place. A fixed value, with least equal to most, keeps the text that Init
  // wrote; otherwise the range replaces it.
  void Add(EStatType stat, std::int64_t least, std::int64_t most) {
    auto& line = lines_.Add();
    line.Init(stat, least);
    if (auto* back = line.node().Get<Image>()) back->SetEnabled(lines_.size() % 2 == 1);
    if (least == most) return;
    auto range = GameTexts::GetStatValueToString(stat, least, most);
    // Just the part before the first line break is shown. Without a break, find gives npos and
    // substr takes the whole text.
    line.stat1ValueText->SetPlain(range.substr(0, range.find('\n')));
  }

 private:
  void Awake() override { lines_.Clear(); }
  Copies<BaseStatDesc> lines_{origin};
};
static const Registered<RandomStatPlace> place("RandomStatPlace");

namespace {

// The common part of both lists: Start finds the item's table row, the subclass works out the
// number of places and the rows in Show, and Fill draws them.
template <class Arg>
class RandomStatList : public PopupOf<Arg> {
 public:
  Link<RandomStatPlace> placeOrigin{this, "placeOrigin"};
  Link<Button> closeBtn{this, "closeBtn"};

 protected:
  // Goes through all rows once for each place, so the stats of a place keep the order of the
  // table. A place without rows still appears with its number, and a count of 0 leaves the list
  // empty.
  template <class Rows>
  void Fill(int places, const Rows& rows) {
    constexpr int MostPlaces = 10;               // whatever the table says
    places_.Clear();
    // A count of 12 is cut to 10, and a count of 4 stays 4.
    for (int number = 1; number <= std::min(places, MostPlaces); ++number) {
      auto& place = places_.Add();
      place.placeText->SetText(number);
      for (auto& row : rows)
        if (row->statIndex == number) place.Add(row->statType, row->statValueMin, row->statValueMax);
    }
  }
  void Start() override {
    // The base class depends on Arg, so its members have to be named through this-> for the
    // compiler to find them.
    closeBtn->clicked.Subscribe(this, [this] { this->Close(); });
    // Without an item or a table row the popup stays open with an empty list.
    if (auto row = this->arg->itemData ? DataManager::GetItemInfoScriptData(this->arg->itemData->ItemType) : nullptr)
      Show(*row);
    else places_.Clear();
  }
  virtual void Show(const ItemInfoScript& row) = 0;

 private:
  Copies<RandomStatPlace> places_{placeOrigin};
};

// The places come from the table for a piece that has no forge data, and from the forge data
// itself for one that has.
class PopupForgeRandStatList final : public RandomStatList<PBForgeRandStatList> {
  void Show(const ItemInfoScript& row) override {
    auto group = ExtendedHelper::GetItemEquipGroupType(row.ItemType);
    int places = DataManager::GetEquipForgeSlotCount(group, row.rarity, row.itemTier);
    if (auto forged = ZKUserInfo::GetForgeDataByItemUID(arg->itemData->ItemUID)) {
      places = 0;
      for (int line = 1; line <= 3; ++line)
        places += DataManager::GetEquipmentForgeStatValue(*forged, line).first != EStatType::NONE;
    }
    Fill(places, DataManager::GetForgeRandStatOrderListByGroup(group));
  }
};
// For artifacts the rarity alone decides the number of places, and one common list of rows serves
// them all.
class PopupArtifactRandStatList final : public RandomStatList<PBArtifactRandStatList> {
  void Show(const ItemInfoScript& row) override {
    Fill(DataManager::GetEquipArtifactSlotCount(row.rarity), DataManager::GetArtifdactRandStatTypeOrderList());
  }
};

class PopupEquipAccessorySetOptionViewer final : public PopupOf<PBEquipAccessorySetOptionViewer> {
 public:
  Link<EquipSetOptionUI> setOptionUI{this, "setOptionUI"};
  Link<ZWTMPro> prePromoteText{this, "prePromoteText"}, nextPromoteText{this, "nextPromoteText"};
  Link<Button> allPlaceBtn{this, "allPlaceBtn"};             // a tap anywhere closes it

 private:
  void Start() override {
    allPlaceBtn->clicked.Subscribe(this, [this] { Close(); });
    auto row = arg->itemData ? DataManager::GetItemInfoScriptData(arg->itemData->ItemType) : nullptr;
    // Unlike the lists above, this popup closes at once when there is no row, because both rarity
    // texts are built from it.
    if (!row) return Close();
    setOptionUI->UpdateUI(*arg->itemData, arg->unitData);
    prePromoteText->SetText(GameTexts::GetEquipItemRarityToString(int(row->rarity), 0));
    // The two texts stand one rarity apart: a row of rarity 4 gives the texts for 4 and 5.
    nextPromoteText->SetText(GameTexts::GetEquipItemRarityToString(int(row->rarity) + 1, 0));
  }
};

// The item type is a template argument and not a captured value, so one lambda without captures
// serves every example below.
template <class Arg, std::int64_t itemType>
constexpr auto exampleOf = Examples::Of<Arg>([](auto& arg) { arg.itemData = Examples::Unowned(itemType); });
constexpr std::int64_t Artifact = 3'010'001, Ring = 3'007'001;

static const RegisteredPopup<PopupForgeRandStatList> forge(
    "PopupForgeRandStatList", {.example = exampleOf<PBForgeRandStatList, Examples::Sword>});
static const RegisteredPopup<PopupArtifactRandStatList> artifact(
    "PopupArtifactRandStatList", {.example = exampleOf<PBArtifactRandStatList, Artifact>});
static const RegisteredPopup<PopupEquipAccessorySetOptionViewer> sets("PopupEquipAccessorySetOptionViewer", {
    .example = exampleOf<PBEquipAccessorySetOptionViewer, Ring>});

}  // namespace
