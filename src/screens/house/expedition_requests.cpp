// The expeditions that are offered. Others can be had for a price, again and again until one brings what is
// wanted.
#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "engine/prefs.hpp"
#include "model/lists.hpp"
#include "model/popups/house.hpp"
#include "model/rules/item_numbers.hpp"
#include "model/rules/times.hpp"
#include "screens/house/expedition_units.hpp"
#include "state/house/agit.hpp"
#include "state/house/citizens.hpp"
#include "state/items/item_catalogue.hpp"
#include "state/items/items.hpp"
#include "state/seasons.hpp"
#include "state/user_info.hpp"
#include "tables/constants.hpp"
#include "ui/lists/scroll_to_item.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/game_texts.hpp"

using Define::EPOPUP_TYPE;
using Expedition = Expeditions::Record;

// Lists the offered expeditions, lets the player choose one to send, and replaces the offers for a
// price, singly or in an automatic search. ExpeditionOffers holds the list, the price and the paid
// refresh; its two subclasses decide what a choice opens, what follows a start and how long the
// price question stays silent. Server events drive the screen: an update acknowledgement runs
// Init, which fills the list anew. The filter popup writes the wanted kinds to ZKUserInfo::my, and
// the search compares the offers with them through ShowWanted.
constexpr int CannotPay = 24090, GoodOnesWillGo = 42617, HouseLevelNeeded = 67644, NoCitizenYet = 77484,
              NoSuchCitizen = 77483, ChooseRarity = 77477, ChooseAwakening = 77478, OtherExpeditions = 42616;

class AgitExpeditionRequestScrollViewItem final : public BaseScrollViewItem<Ref<Expedition>> {
 public:
  Link<ZWTMPro> titleText{this, "titleText"}, gradeText{this, "gradeText"}, timeText{this, "timeText"};
  Link<Image> gradeIcon{this, "gradeIcon"};
  Link<ResourceRewardUI> rewardOrigin{this, "rewardOrigin"}, bonusReward{this, "bonusReward"};
  Link<AgitExpeditionRecomUnitProfileUI> recomeUnitOrigin{this, "recomeUnitOrigin"};
  Link<Button> selectBtn{this, "selectBtn"};
  Link<Node> foundObj{this, "foundObj"};  // it brings what was searched for
  // Kept so that a tap and ShowWanted can read the offer that the item shows at that moment.
  Ref<Expedition> Info;

  void Init(const Ref<Expedition>& info, int) override {
    Info = info;
    // An item may be filled again with another offer, so a mark from an earlier search has to go.
    foundObj->SetActive(false);
    int grade = int(info->expeditionGrade);
    // Grades up to 1 keep the default colour; higher ones take the colour of their rarity.
    auto color = grade > 1 ? GameTexts::GetEquipItemRarityToStringColor(grade) : Color();
    titleText->SetStringID(info->expeditionTitle, color);
    gradeText->SetPlain(GameTexts::GetEquipItemRarityToString(grade, 0));
    gradeText->SetColor(color);
    gradeIcon->color = color;
    auto row = Tables().AgitExpeditionGradeInfo.Find(&AgitExpeditionGradeInfoScript::expeditionGrade,
                                                     info->expeditionGrade);
    // A grade without a row in the table shows a time of 0. Otherwise 150 minutes become 2 hours
    // and 30 minutes.
    int minutes = row ? row->expeditionTimeMinute : 0;
    timeText->SetText(minutes / 60, minutes % 60, 0);
    ShowRewards(*info, rewards_);
    bonusReward->Init(info->bonusRewardItemType, info->bonusRewardItemCount);
    ShowRecommended(info->recommendUnitGroupID, recommended_);
  }

 private:
  Copies<ResourceRewardUI> rewards_{rewardOrigin};
  Copies<AgitExpeditionRecomUnitProfileUI> recommended_{recomeUnitOrigin};
};

class AgitExpeditionRequestScrollView final
    : public BaseScrollView<AgitExpeditionRequestScrollViewItem, Ref<Expedition>> {
 public:
  bool ShowWanted() {  // false: nothing that is offered is
    Node* first = nullptr;
    // Goes through the whole list even after a hit, so that all wanted offers are marked and old
    // marks are cleared. The view scrolls to the first hit.
    for (auto& item : GetItem()) {
      bool wanted = Expeditions::Wanted(*item->Info, ZKUserInfo::my.agitExpeditionFilterType);
      item->foundObj->SetActive(wanted);
      if (wanted && !first) first = &item->node();
    }
    if (first) Run(ScrollToItem(View(), *first));
    return first;
  }

 private:
  void InitFirstItem(AgitExpeditionRequestScrollViewItem& item) override {
    // Fires with the item rather than its offer, so the listener reads Info at the time of the
    // tap.
    item.selectBtn->clicked.SubscribeFirst(1, this, [this, &item] { OnItemClick.Fire(&item); });
  }
};

// What all choices of an expedition do alike.
class ExpeditionOffers : public PopupBase {
 public:
  Link<AgitExpeditionRequestScrollView> scrollView{this, "scrollView"};
  Link<Node> expeditionNoneObj{this, "expeditionNoneObj"};
  Link<Button> closeBtn{this, "closeBtn"}, refreshBtn{this, "refreshBtn"};
  Link<ResourceIconUI> costIcon{this, "costIcon"};
  Link<ZWTMPro> costValueText{this, "costValueText"};

 protected:
  virtual void Choose(const Ref<Expedition>& offer) = 0;
  virtual void SetOut() = 0;                   // an expedition did
  virtual bool AskedForPrice() const = 0;      // the player wants no question for now
  virtual void AskNoMore() {}

  // A subclass that overrides this must still call it, because the subscriptions and the first
  // Init are here. Init is virtual, so that first call already reaches the subclass's version.
  void Start() override {
    closeBtn->clicked.SubscribeFirst(1, this, [this] { Close(); });
    refreshBtn->clicked.SubscribeFirst(0.1, this, [this] { Run(Refresh()); });
    scrollView->OnItemClick.Subscribe(this, [this](auto* item) { Choose(item->Info); });
    Managers::Server().Events().OnStartAgitExpeditionAck.Subscribe(this, [this] { SetOut(); });
    Managers::Server().Events().OnUpdateAgitExpeditionDatasAck.Subscribe(this, [this] { Init(); });
    ZKUserInfo::my.OnChangeResult.Subscribe(this, [this] { ShowPrice(); });  // it is low again on a new day
    Init();
  }
  // Also runs after each update acknowledgement. The subclasses extend it to hide their selection
  // panel, as the offer chosen there may be gone.
  virtual void Init() {
    auto offered = Expeditions::Offered();
    scrollView->SetItemList(offered);
    expeditionNoneObj->SetActive(offered.empty());
    ShowPrice();
  }
  void ShowPrice() {
    auto cost = Expeditions::RefreshCost();
    for (auto* part : {&costIcon->node(), &costValueText->node(), &refreshBtn->node()}) part->SetActive(bool(cost));
    if (!cost) return;
    costIcon->Init(cost->costItemType);
    costValueText->SetText(cost->costItemCount);
  }

  // Other offers ------------------------------------------------------------------------------------

  static bool Precious(const Expedition& offer) {  // worth a question before it goes
    return Has(Expeditions::Rewards(offer), [](auto& item) {
      auto kind = ExtendedHelper::GetItemType(item);
      return kind == Defines::ItemType::AgitRelic || kind == Defines::ItemType::Citizen;
    });
  }
  // Shows a notice only when there is a price that the player cannot meet. Without any price it
  // returns false silently.
  static bool CanPay() {
    auto cost = Expeditions::RefreshCost();
    if (cost && ZKUserInfo::GetResourceValue(cost->costItemType) >= cost->costItemCount) return true;
    if (cost) ShowPush(CannotPay);
    return false;
  }
  // Returns what Send gives, so that Search can wait for the result. Refresh does not use it and
  // leaves the redraw to the update event.
  auto Pay() { return asked_.Send(UpdateAgitExpeditionDatasReq(Defines::AgitExpeditionUpdateType::Cost)); }

  // Asks at most one question. While the price question is active, it alone decides; once it is
  // silenced, a question still comes if a relic or a citizen is among the offers that would be
  // lost.
  Task<> Refresh() {
    if (!AskedForPrice()) {
      if (!co_await AskForPrice()) co_return;
    } else if (Has(Expeditions::Offered(), Precious)) {
      auto question = New<PBYesNo>();
      question->strName = OtherExpeditions;
      question->strDesc = Managers::String().GetString(GoodOnesWillGo);
      if (co_await Ask(question) != Answer::Yes) co_return;
    }
    if (CanPay()) Pay();
  }
  // The popup only asks: whoever opened it sends the request.
  Task<bool> AskForPrice() {
    ZKUserInfo::CheckSeasonEndTime();      // the price depends on the week
    // Shared with the callbacks, since the popup may hold them longer than this coroutine runs.
    // The empty optional means that no answer has come yet, which differs from a no.
    auto answer = std::make_shared<std::optional<bool>>();
    auto arg = New<PBAgitExpeditionRefresh>();
    arg->subjectYes = [answer] { *answer = true; };
    arg->subjectNo = [answer] { *answer = false; };
    // The handle is tested because this screen may be gone when the popup calls back.
    arg->actionWhenClose = [self = Handle<ExpeditionOffers>(this)](bool asksNoMore) {
      if (self && asksNoMore) self->AskNoMore();
    };
    if (!co_await OpenPopup(EPOPUP_TYPE::PopupAgitExpeditionRefresh, arg)) co_return false;
    // Also ends when the popup disappears without calling either callback; value_or then turns the
    // missing answer into a no.
    co_await Until([answer] {
      return answer->has_value() || !Managers::Popup().IsPopupActive(EPOPUP_TYPE::PopupAgitExpeditionRefresh);
    });
    co_return answer->value_or(false);
  }

 private:
  // Built from refreshBtn, so that link has to be declared before it.
  RequestGuard asked_{refreshBtn};
};

class PopupAgitExpeditionRequestSelect final : public ExpeditionOffers {
 public:
  Link<Button> filter{this, "filter"};
  Link<Button> dimScreen{this, "dimScreen"};  // over all while it searches; a tap ends that
  Link<ZWTMPro> limitCurText{this, "limitCurText"};
  Link<AgitExpeditionUnitSelectUI> unitSelectUi{this, "unitSelectUi"};

 private:
  void Start() override {
    dimScreen->node().SetActive(false);
    dimScreen->clicked.SubscribeFirst(1, this, [this] { Stop(77479); });
    filter->clicked.Subscribe(this, [this] {
      auto arg = New<ExpeditionFilterInfo>();
      // Called when the filter popup is confirmed, perhaps after this screen has gone, hence the
      // handle. A search that is already running is not started twice.
      arg->subjectYes = [self = Handle<PopupAgitExpeditionRequestSelect>(this)] {
        if (self && !self->searches_) self->Run(self->Search());
      };
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupAgitExpeditionFilter, arg);
    });
    ExpeditionOffers::Start();
  }
  void Init() override {
    ExpeditionOffers::Init();
    unitSelectUi->node().SetActive(false);
  }
  void Choose(const Ref<Expedition>& offer) override {
    unitSelectUi->node().SetActive(true);
    unitSelectUi->Init(offer);
  }
  // Stays open for the next expedition while there is a place and another may start. Init then
  // also hides the unit panel.
  void SetOut() override {
    if (Expeditions::HasPlace() && Expeditions::MayStart()) Init();
    else Close();
  }
  bool AskedForPrice() const override { return Expeditions::AskedThisWeek(); }

  // The search --------------------------------------------------------------------------------------

  Task<> Search() {
    int count = 0, most = int(DataManager::GetConstValue(Defines::ConstDefType::ExpeditionFilterLimitCount));
    limitCurText->SetText(count, most);
    if (!AskedForPrice() && !co_await AskForPrice()) co_return;
    searches_ = true;
    dimScreen->node().SetActive(true);
    // A tap on dimScreen clears searches_, but a payment already under way is still awaited and
    // its offers are still looked through before the loop ends.
    while (searches_) {
      if (count > most) co_return Stop(77479);
      // No notice from Stop here, because CanPay has already shown its own when the player has too
      // little.
      if (!CanPay()) co_return Stop(0);
      if (co_await Pay() != Errors::S_OK) co_return Stop(77479);
      limitCurText->SetText(++count, most);
      // ShowWanted reads the items of the list, so the update event must have refilled it by the
      // time Pay's result arrives.
      if (scrollView->ShowWanted()) co_return Stop(77480);
    }
  }
  // Lifts the cover and ends the loop; a notice of 0 shows nothing.
  void Stop(int notice) {
    searches_ = false;
    dimScreen->node().SetActive(false);
    if (notice) ShowPush(notice);
  }

  bool searches_ = false;
};

// The earlier one: it sends a single unit, from a room of the house, and asks for the price once a day.
class PopupAgitExpeditionRequestSelect_old final : public ExpeditionOffers {
 public:
  Link<AgitExpeditionRoomSelectUI> roomSelectUi{this, "roomSelectUi"};

 private:
  static constexpr const char* AskedToday = "agitExpeditionRefresh_today_key";
  // Starts at 1, so a stored 0 matches no day. On 1 February 31 days have gone by, which gives 32.
  static int Today() {  // of the year
    auto now = Clock::Local();
    return int((now.Date() - DateTime::Of(now.Year(), 1, 1)).Days()) + 1;
  }
  void Init() override {
    ExpeditionOffers::Init();
    roomSelectUi->node().SetActive(false);
  }
  void Choose(const Ref<Expedition>& offer) override {
    roomSelectUi->node().SetActive(true);
    roomSelectUi->Init(offer);
  }
  void SetOut() override { Close(); }
  // The question is silent while the stored day is today by the local clock, and it returns when
  // the day changes.
  bool AskedForPrice() const override { return Prefs::GetInt(AskedToday) == Today(); }
  void AskNoMore() override { Prefs::SetInt(AskedToday, Today()); }
};

// What the player searches for ------------------------------------------------------------------

class PopupAgitExpeditionFilter final : public PopupOf<ExpeditionFilterInfo> {
  using Type = Define::AgitExpeditionFilterType;

 public:
  Link<Toggle> heroRelicToggle{this, "heroRelicToggle"}, rareRelicToggle{this, "rareRelicToggle"},
      heroCitizenToggle{this, "heroCitizenToggle"}, rareCitizenToggle{this, "rareCitizenToggle"},
      awakedCitizenToggle{this, "awakedCitizenToggle"}, unAwakedCitizenToggle{this, "unAwakedCitizenToggle"};
  Link<ZWTMPro> warningText{this, "warningText"};
  Link<Button> confirmBtn{this, "confirmBtn"}, cancelmBtn{this, "cancelmBtn"};

 private:
  struct Choice {
    // Refers to a member of the popup, so a copied Choice still reaches the same toggle but must
    // not outlive the popup.
    const Link<Toggle>& toggle;
    Type type;
    Defines::ConstDefType level;  // of the house; Count: any
  };
  // Ties a toggle to its bit in the filter and to the constant that holds the house level it
  // needs. An empty level means that no level is asked for.
  std::array<Choice, 6> Choices() const {
    using enum Defines::ConstDefType;
    return {{{heroRelicToggle, Type::HeroRelic, ExpeditionFiltetLimitGrade4},
             {rareRelicToggle, Type::RareRelic, ExpeditionFiltetLimitGrade3},
             {heroCitizenToggle, Type::HeroCitizen, ExpeditionFiltetLimitGrade3},
             {rareCitizenToggle, Type::RareCitizen, ExpeditionFiltetLimitGrade2},
             {awakedCitizenToggle, Type::TranscendedCitizen, {}},
             {unAwakedCitizenToggle, Type::UnTranscendedCitizen, {}}}};
  }
  // True if at least one bit is shared, so Wants(Type::All) asks whether anything in All is
  // wanted, not whether everything is.
  static bool Wants(Type type) { return (int(ZKUserInfo::my.agitExpeditionFilterType) & int(type)) != 0; }
  // Changes only the bits of type, in the shared filter itself. With 5 stored, switching 2 on
  // gives 7, and switching 4 off gives 1.
  static void Want(Type type, bool on) {
    auto& wanted = ZKUserInfo::my.agitExpeditionFilterType;
    wanted = Type(on ? int(wanted) | int(type) : int(wanted) & ~int(type));
  }

  void Start() override {
    for (auto& choice : Choices()) {
      // Set before the subscription, so that restoring the stored filter does not run Choose. That
      // is why Start calls Check itself at the end.
      choice.toggle->isOn = Wants(choice.type);
      choice.toggle->isOn.Changed().Subscribe(this, [this, choice](bool on) { Choose(choice, on); });
    }
    cancelmBtn->clicked.Subscribe(this, [this] { Close(); });
    confirmBtn->clicked.Subscribe(this, [this] {
      if (arg->subjectYes) arg->subjectYes();
      Close();
    });
    Check();
  }
  void Choose(const Choice& choice, bool on) {  // a toggle that goes back comes here again
    // Must come before the level check. Resetting the toggle there runs Choose again with on =
    // false, which clears the bit; stored any later, the bit would return although the toggle is
    // off.
    Want(choice.type, on);
    // Switching off needs no level, so level is 0 then. In a house of level 3, a toggle that needs
    // 5 shows the notice with 5 and goes back.
    auto level = on && choice.level != Defines::ConstDefType{} ? DataManager::GetConstValue(choice.level) : 0;
    if (ZKUserInfo::my.agitData->agitData->agitLevel < level) {
      ShowPush(Format(Managers::String().GetString(HouseLevelNeeded), level));
      choice.toggle->isOn = false;
    }
    DropHopeless(*awakedCitizenToggle, true);
    DropHopeless(*unAwakedCitizenToggle, false);
    Check();
  }
  // Nobody waits for citizens in a state that none of the wanted rarity is in.
  void DropHopeless(Toggle& state, bool awakened) {
    using Defines::ItemRarity;
    for (auto& [toggle, rarity] : {std::pair(heroCitizenToggle.get(), ItemRarity::Hero),
                                   std::pair(rareCitizenToggle.get(), ItemRarity::Rare)}) {
      // The wanted rarities are tested one by one, and the first without a fitting citizen
      // switches the state off. The loop then skips the rest, as state.isOn is false.
      if (!state.isOn || !toggle->isOn || AnyCitizen(rarity, awakened)) continue;
      // A player who owns no citizen at all and wants awakened ones gets a notice of their own.
      ShowPush(awakened && ZKUserInfo::GetAgitCitizenItem().empty() ? NoCitizenYet : NoSuchCitizen);
      state.isOn = false;
    }
  }
  // Searches the table of all citizens, not just those of the player. With awakened false, a
  // citizen fits when the check for FullyAwakened fails.
  static bool AnyCitizen(Defines::ItemRarity rarity, bool awakened) {
    return bool(Tables().CitizenInfo.Find([=](auto& row) {
      auto citizen = ExtendedHelper::GetItemTypeNum(Defines::ItemType::Citizen, 0, row.citizenID);
      return DataManager::GetItemRarityEnum(citizen) == rarity &&
             ZKUserInfo::CheckHaveAgitCitizenItem(citizen, Expeditions::FullyAwakened) == awakened;
    }));
  }

  // Citizens are wanted of some rarity and in some state, or not at all.
  void Check() {
    bool state = awakedCitizenToggle->isOn || unAwakedCitizenToggle->isOn,
         rarity = heroCitizenToggle->isOn || rareCitizenToggle->isOn;
    // Relics alone will do, since state and rarity are then both false. With a rarity but no
    // state, the button is off and the warning asks for the awakening; the other way round it asks
    // for the rarity.
    confirmBtn->interactable = Wants(Type::All) && state == rarity;
    warningText->node().SetActive(state != rarity);
    warningText->SetStringID(state ? ChooseRarity : ChooseAwakening);
  }
};

static const Registered<AgitExpeditionRequestScrollViewItem> item("AgitExpeditionRequestScrollViewItem");
static const Registered<AgitExpeditionRequestScrollView> list("AgitExpeditionRequestScrollView");
static const RegisteredPopup<PopupAgitExpeditionRequestSelect> requests("PopupAgitExpeditionRequestSelect");
static const RegisteredPopup<PopupAgitExpeditionRequestSelect_old> earlier("PopupAgitExpeditionRequestSelect_old");
static const RegisteredPopup<PopupAgitExpeditionFilter> filter("PopupAgitExpeditionFilter", {.window = true});
