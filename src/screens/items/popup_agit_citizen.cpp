// The residents of the player's house. The further one is awakened, the more it earns a day.
#include "model/popups/house.hpp"
#include "model/rules/item_numbers.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/units/unit_catalogue.hpp"
#include "ui/lists/copies.hpp"
#include "ui/popup/examples.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/widgets/unit_profile.hpp"

namespace {

// Gives null if the table has no row for this rarity and awakening. The tooltip takes that as a
// sign that there is no further step.
Ref<CitizenAwakeInfoScript> AwakeRow(Defines::ItemRarity rarity, int awake) {
  return Tables().CitizenAwakeInfo.Find(&CitizenAwakeInfoScript::citizenRarity, rarity,
                                        [=](auto& row) { return row.citizenAwaken == awake; });
}
// Clears first, so it can be called again for another resident. The count comes from the
// awakening, the look of each star from the rarity; a count of 0 leaves none. The owner runs the
// loading of the icons.
void ShowStars(Component& owner, Copies<Image>& stars, const ItemInfoScript& row, int count) {
  stars.Clear();
  for (int i = 0; i < count; ++i)
    owner.Run(Icons::LoadWeaponGradeIconAsync(&stars.Add(), int(row.rarity), Icons::GradeSize::M));
}

}  // namespace

// Shows one resident on two pages, with what the present and the next awakening earn. It is also
// meant for residents that the player does not have yet.
class PopupAgitCitizenToolTip final : public PopupOf<PBAgitCitizenToolTip> {
 public:
  Link<Node> skeletonObj{this, "skeletonObj"};  // there once the figure is
  Link<Figure> skeletonGraphic{this, "skeletonGraphic"};
  Link<Node> page1{this, "page1"}, page2{this, "page2"};
  Link<ZWTMPro> nameText{this, "nameText"}, descText{this, "descText"}, emptyNotice{this, "emptyNotice"};
  Link<ZWTMPro> preGrade{this, "preGrade"}, preArrangementDesc{this, "preArrangementDesc"};
  Link<ZWTMPro> nextGrade{this, "nextGrade"}, nextArrangementDesc{this, "nextArrangementDesc"};
  Link<Node> maxObj{this, "maxObj"};
  Link<Image> gradeImage{this, "gradeImage"};  // copied for each awakening
  Link<Button> arrangementDescBtn{this, "arrangementDescBtn"}, closeBtn{this, "closeBtn"},
      closeFullBtn{this, "closeFullBtn"};

 private:
  void Start() override {
    // Each of the two close buttons is subscribed only if it is there.
    for (auto* button : {&closeBtn, &closeFullBtn})
      if (*button) (*button)->clicked.Subscribe(this, [this] { PressBackButton(); });
    arrangementDescBtn->clicked.Subscribe(this, [this] { ShowPage(2); });
    ShowPage(1);
    // Hidden until ShowFigure has its data, so no empty figure appears while it loads.
    skeletonObj->SetActive(false);
    auto itemType = arg->itemData->ItemType;
    // One id, taken from the item type, finds both the unit and the resident.
    int id = ExtendedHelper::GetItemType3ID(itemType);
    auto row = DataManager::GetItemInfoScriptData(itemType);
    auto unit = DataManager::GetUnitInfo(id);
    auto citizen = Tables().CitizenInfo.Find(&CitizenInfoScript::citizenID, id);
    // If one of the three rows is missing, the popup closes before anything is loaded or written.
    if (!row || !unit || !citizen) return Close();
    Run(ShowFigure(unit));
    nameText->SetStringID(citizen->nameID);
    descText->SetStringID(citizen->descID);
    // Null if the player does not have this resident. Then the notice appears, and there are no
    // stars and no present earnings.
    auto held = ZKUserInfo::GetItemInfoByItemType(itemType);
    emptyNotice->node().SetActive(!held);
    ShowStars(*this, stars_, *row, held ? held->awake : 0);
    ShowReward(*preGrade, *preArrangementDesc, held ? AwakeRow(row->rarity, held->awake) : nullptr, citizen->awakeID);
    // With awakening 2 held, the present row is 2 and the next is 3. With none held, the next is
    // 0, which is what getting the resident would bring.
    auto next = AwakeRow(row->rarity, held ? held->awake + 1 : 0);
    // Without a next row the mark for the maximum appears, and ShowReward hides the texts for the
    // next step.
    maxObj->SetActive(!next);
    ShowReward(*nextGrade, *nextArrangementDesc, next, citizen->awakeID);
  }
  void ShowPage(int page) {
    page1->SetActive(page == 1);
    page2->SetActive(page == 2);
  }
  // A missing row hides both texts. Otherwise the wording is set before the count that belongs to
  // it; the same wording serves the present and the next step.
  static void ShowReward(ZWTMPro& grade, ZWTMPro& text, const Ref<CitizenAwakeInfoScript>& row, int wording) {
    grade.node().SetActive(bool(row));
    text.node().SetActive(bool(row));
    if (!row) return;
    grade.SetText(row->citizenAwaken);
    text.SetStringID(wording);
    text.SetText(row->seafishRewardCount);
  }
  // The unit is taken by value, because a coroutine keeps its own copy of such a parameter across
  // the wait, while a reference could outlive what it refers to.
  Task<> ShowFigure(Ref<UnitInfoScript> unit) {
    auto data = co_await Icons::FigureOf(*unit);
    // Tested after the wait, since the data may not have come and the link may be empty by then.
    if (!data || !skeletonGraphic) co_return;
    skeletonObj->SetActive(true);
    ShowUnitFigure(*skeletonGraphic, data, skeletonGraphic->node().scale, unit->profileSize);
  }
  Copies<Image> stars_{gradeImage};
};

// Asks before a resident takes a place in the house, which may be another one's.
class PopupAgitCitizenPosition final : public PopupOf<PBAgitCitizenPosition> {
  // An aggregate: select and cur give just the owner and the five names, and the links are built
  // from those. The owner and the names must stay declared before the links, as members are
  // initialized in that order.
  struct Card {
    Component* owner;
    const char *profileName, *nameName, *rewardName, *awakeName, *starName;
    Link<ResourceIconUI> profile{owner, profileName};
    Link<ZWTMPro> name{owner, nameName}, reward{owner, rewardName};
    Link<Node> awake{owner, awakeName};
    Link<Image> star{owner, starName};
    Copies<Image> stars{star};

    // The profile is set in any case, while the rest needs a resident that the player holds. If
    // something is missing, the texts stay as they are and the name given back is empty.
    std::string Show(std::int64_t citizen) {  // gives the name
      profile->Init(citizen);
      auto row = DataManager::GetItemInfoScriptData(citizen);
      // Each lookup depends on the one before, so earns is set only if row and held are too. The
      // single test below covers all three.
      auto held = row ? ZKUserInfo::GetItemInfoByItemType(citizen) : nullptr;
      auto earns = held ? AwakeRow(row->rarity, held->awake) : nullptr;
      if (!earns) return "";
      name->SetStringID(row->nameID);
      if (awake) awake->SetActive(true);
      ShowStars(*owner, stars, *row, held->awake);
      reward->SetText(earns->seafishRewardCount);
      // Given back so that Start can use the name in the title as well.
      return Managers::String().GetString(row->nameID);
    }
  };

 public:
  // The names must follow the order of Card's fields: profile, name, reward, awake, star.
  Card select{this,
              "selectCitizenProfile",
              "selectCitizenName",
              "selectCitizenRewardCount",
              "selectCitizenAwakeObj",
              "selectCitizenStarOrigin"};
  Card cur{this,
           "curCitizenProfile",
           "curCitizenName",
           "curCitizenRewardCount",
           "curCitizenAwakeObj",
           "curCitizenStarOrigin"};
  Link<Node> curCitizenObj{this, "curCitizenObj"};
  Link<Node> addBackImg{this, "addBackImg"}, addButtonText{this, "addButtonText"};              // into an empty place
  // The same for who moves in for another one
  Link<Node> changeBackImg{this, "changeBackImg"}, changeButtonText{this, "changeButtonText"};
  Link<ZWTMPro> addSudTitleText{this, "addSudTitleText"}, changeSudTitleText{this, "changeSudTitleText"};
  Link<Button> cancleButton{this, "cancleButton"}, addButton{this, "addButton"};

 private:
  void Start() override {
    cancleButton->clicked.SubscribeFirst(1, this, [this] { PressBackButton(); });
    // The action runs before the popup closes, and closing then takes the same way as the cancel
    // button.
    addButton->clicked.SubscribeFirst(1, this, [this] {
      if (arg->confirmAction) arg->confirmAction();
      PressBackButton();
    });
    // A current resident below 1 means that the place is empty: 0 gives the look for adding, an id
    // of 1 or more the look for a change.
    bool add = arg->curCitizen < 1;
    for (auto* node : {addBackImg.get(), addButtonText.get(), &addSudTitleText->node()}) node->SetActive(add);
    // The card of the present resident belongs to the change only, so it is switched together with
    // that look.
    for (auto* node : {changeBackImg.get(), changeButtonText.get(), &changeSudTitleText->node(), curCitizenObj.get()})
      node->SetActive(!add);
    auto name = select.Show(arg->selectCitizen);
    // For a change, cur is filled in as well, and the title names the one who leaves first and the
    // newcomer second. For an empty place cur is not touched.
    if (add) addSudTitleText->SetText(name);
    else changeSudTitleText->SetText(cur.Show(arg->curCitizen), name);
  }
};

static const RegisteredPopup<PopupAgitCitizenToolTip> tooltip(
    "PopupAgitCitizenToolTip", {.example = Examples::Of<PBAgitCitizenToolTip>([](auto& arg) {
                                  arg.itemData = Examples::Unowned(Examples::Keeper);
                                })});
static const RegisteredPopup<PopupAgitCitizenPosition> position(
    "PopupAgitCitizenPosition", {.example = Examples::Of<PBAgitCitizenPosition>([](auto& arg) {
                                   // Both residents are given, so the example shows a change with
                                   // its two cards.
                                   arg.selectCitizen = Examples::Keeper, arg.curCitizen = Examples::Fisher;
                                 })});
