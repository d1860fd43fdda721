/*
 * Shows what formations give at their levels and lets a party take one. A formation number leads
 * to its name, level and table rows, from which the buff lines of each row are built. The list
 * publishes the chosen number through selectForm, while the panel follows the number held by the
 * party editor and sends the changed party to the server. Level 0 means not learned yet, and the
 * list and the panel then show the values of level 1.
 */
#include "screens/party/formation_panel.hpp"

#include "core/game_server_events.hpp"
#include "core/notices.hpp"
#include "engine/ui/widget_tweens.hpp"
#include "model/operations.hpp"
#include "model/rules/stats.hpp"
#include "state/party/formations.hpp"
#include "state/party/parties.hpp"
#include "state/units/effect_texts.hpp"
#include "ui/party/formation_title.hpp"
#include "ui/text/game_texts.hpp"

using namespace Defines;
using Define::EPOPUP_TYPE;

static const Registered<FomationBuffDesc> desc("FomationBuffDesc");
static const Registered<BattleFormInfoUI> info("BattleFormInfoUI");
static const Registered<BattleFormScrollViewItem> item("BattleFormScrollViewItem");
static const Registered<BattleFormScrollView> list("BattleFormScrollView");
static const Registered<PartyBattleformeInfo> panel("PartyBattleformeInfo");

// Shared by the slide and the fade of a panel, so that both end together.
constexpr float PanelSeconds = 0.3f;

void FadePanel(CanvasGroup& panel, bool shown) {
  // The node is switched on even for fading out, so that the fade can be seen. It gets its final
  // state only when the tween is done. The tween keeps a reference to the panel, which must live
  // until then.
  panel.node().SetActive(true);
  panel.alpha = shown ? 0 : 1;
  Tweens::Fade(panel, shown ? 1 : 0, PanelSeconds).OnComplete([&panel, shown] { panel.node().SetActive(shown); });
}

static int LevelOf(int formation) { return ZKUserInfo::GetFormationLevel(Defines::PartyFormation(formation)); }
static int HighestLevel(int formation) { return DataManager::GetFormationMaxLevel(Defines::PartyFormation(formation)); }
// 0 stands for a formation without a name, and callers then leave what they show untouched.
static int NameOf(int formation) { return FormationNameID(Defines::PartyFormation(formation)); }

// "[Scout] [Family] Attack +12.5%"
static std::string BuffLine(UnitRegionType region, EUNIT_CLASS_TYPE unitClass, int buff, std::int64_t amount) {
  std::string line;
  // The two tests differ on zero: class 0 is a real class and gets its tag, while region 0 means
  // no particular region and gets none.
  if (int(unitClass) >= 0) line += "[" + GameTexts::GetUnitClassString(unitClass) + "] ";
  if (int(region) > 0) line += "[" + GameTexts::GetRegionTypeString(region) + "] ";
  if (auto name = DataManager::GetUtilInfoScript(EUTIL_TYPE::BUFF_TYPE, buff, 0))
    line += Managers::String().GetString(name->nameStr);
  // Shares are stored in millionths: 125000 becomes 0.125, then 12.5, and reads "+12.5%" with at
  // most two decimals. Other amounts are printed as they are, so 300 reads "+300".
  bool share = ExtendedHelper::IsPercentageArg(Define::EBUFF_TYPE(buff));
  return line + " +" + (share ? Format("{0:0.##}%", double(float(amount) * 0.000001f) * 100) : std::to_string(amount));
}
void FomationBuffDesc::Init(int formation, int level) {
  // One table says which stats this row of the formation raises, the other by how much at the
  // given level. Both are narrowed to the row set in formationType. If either entry is missing,
  // the texts stay as they were.
  auto gains = Tables().FormationStatType.Find(&FormationStatTypeScript::FormationID, formation, [&](auto& row) {
    return row.FormationType == int(formationType.value);
  });
  auto amounts = Tables().FormationLevelStat.Find(&FormationLevelStatScript::FormationID, formation, [&](auto& row) {
    return row.Level == level && row.FormationType == int(formationType.value);
  });
  if (!gains || !amounts) return;
  // A type of 0 means that the formation has no such gain for this row, so its text is hidden.
  buffText1->node().SetActive(gains->Stat1Type > 0);
  buffText2->node().SetActive(gains->Stat2Type > 0);
  buffText1->SetPlain(BuffLine(gains->Stat1Region, gains->Stat1Class, gains->Stat1Type, amounts->BaseStat1PPM));
  buffText2->SetPlain(BuffLine(gains->Stat2Region, gains->Stat2Class, gains->Stat2Type, amounts->BaseStat2PPM));
}

void BattleFormInfoUI::Init(int formation, bool nextLevel) {
  // The flag counts as 1: at level 4 the current view shows 4 and the view of the next level shows
  // 5.
  int name = NameOf(formation), level = LevelOf(formation) + nextLevel;
  if (!name) return;
  formNameText->SetStringID(name);
  formLevelText->SetText(level);
  for (auto* row : {&buffForward, &buffCenter, &buffBackyard}) (*row)->Init(formation, level);
  if (!maxObj) return;
  // Compares the level really reached, not the one shown above, so the view of the next level also
  // gives way to the maximum mark once nothing is left to gain.
  bool atEnd = LevelOf(formation) >= HighestLevel(formation);
  maxObj->SetActive(atEnd);
  formLevelText->node().SetActive(!atEnd);
}

// The list --------------------------------------------------------------------------------------

void BattleFormScrollViewItem::Start() {
  Managers::Server().Events().OnPartyFormationEnhance.Subscribe(this, [this](Errors) {
    // The event doesn't say which formation was raised, so the selected item reads its level
    // again. The index isn't used, hence the 0.
    if (selectObj->ActiveSelf()) Init(info, 0);
  });
}
// The leading :: picks the table row type, since Defines has an enum of the same name.
void BattleFormScrollViewItem::Init(const Ref<::PartyFormation>& formation, int) {
  info = formation;
  int level = LevelOf(info->FormationID);
  ShowFormation(Defines::PartyFormation(info->FormationID), std::max(1, level), *levelTxt, *nameTxt, formImage);
  lockObj->SetActive(level == 0);
  maxLevelText->SetActive(level == HighestLevel(info->FormationID));
}
void BattleFormScrollView::Start() {
  selectForm.Watch(this, [this](int formation) {
    // Runs when the selection changes and leaves the mark on the one item with that formation.
    for (auto& item : GetItem()) item->selectObj->SetActive(item->info->FormationID == formation);
  });
}
void BattleFormScrollView::InitFirstItem(BattleFormScrollViewItem& item) {
  // Only sets the value. The mark is moved by the watcher in Start, so a selection set from
  // elsewhere shows in the same way.
  item.node().GetOrAdd<Button>().clicked.Subscribe(this, [this, &item] { selectForm.Set(item.info->FormationID); });
}

// The panel -------------------------------------------------------------------------------------

void PartyBattleformeInfo::Start() {
  // Learning and enhancing open the same popup. The formation is read at the click, so the popup
  // gets the one chosen by then.
  for (auto* button : {&learnBtn, &enhanceBtn})
    (*button)->clicked.Subscribe(this, [this] {
      auto arg = New<PBEnhanceBattleFormation>();
      arg->selectBattleFormation = Defines::PartyFormation(editor_->selectBattleForm.Get());
      Managers::Popup().ShowPopupBox(EPOPUP_TYPE::PopupEnhanceBattleFormation, arg);
    });
  applyBtn->clicked.Subscribe(this, [this] { ChangeBattleFormation(); });
  // Once the server has accepted a party, its formation may be the one on show, and the apply
  // button has to be updated.
  Managers::Server().Events().OnSetPartyAck.Subscribe(this, [this](auto&) { ShowApply(); });
}
void PartyBattleformeInfo::Init(IPopupPartyManage& editor) {
  // Only the address is kept, so the editor must outlive its use here.
  editor_ = &editor;
  editor.selectBattleForm.Watch(this, [this](int formation) { Show(formation); });
}
void PartyBattleformeInfo::SetOnOffUI(bool on) {
  auto& rect = *node().rect();
  // With a width of 800 the panel enters from x = 800 to 0 and leaves from 0 to 800.
  float aside = rect.Width();
  rect.SetAnchoredPosition({on ? aside : 0, 0});
  Tweens::AnchoredX(rect, on ? 0 : aside, PanelSeconds);
  FadePanel(*canvasGroup, on);
}
void PartyBattleformeInfo::Show(int formation) {
  int level = LevelOf(formation), shown = std::max(1, level);
  if (!NameOf(formation)) return;
  ShowFormation(Defines::PartyFormation(formation), shown, *formLevelText, *formNameText, formImage);
  for (auto* row : {&forwardFomationBuff, &middleFomationBuff, &backFomationBuff}) (*row)->Init(formation, shown);
  // At level 0 the learn button shows and the apply button is hidden. From level 1 it is the other
  // way round, and enhancing is possible until the highest level is reached.
  enhanceBtn->interactable = level != 0 && level != HighestLevel(formation);
  learnBtn->node().SetActive(level == 0);
  applyBtn->node().SetActive(level > 0);
  ShowApply();
}
void PartyBattleformeInfo::ShowApply() {
  auto party = ZKUserInfo::GetPartyInfo(editor_->selectParty);
  // Putting a party into the formation it already has would change nothing, so the button is off
  // then.
  applyBtn->interactable = !party || int(party->selFormation) != editor_->selectBattleForm;
}
void PartyBattleformeInfo::ChangeBattleFormation() {
  constexpr int Takes = 22322;
  // Stops a second tap from repeating the notice and the request while the first is unanswered.
  if (asked_.Waiting()) return;
  int formation = editor_->selectBattleForm, level = LevelOf(formation);
  auto& strings = Managers::String();
  ShowPush(Format(strings.GetString(Takes), std::max(1, level), strings.GetString(NameOf(formation))));
  auto party = ZKUserInfo::GetPartyInfo(editor_->selectParty);
  if (!level || !party || int(party->selFormation) == formation) return;
  // The change is made on a copy, so the party held locally keeps its formation if the server
  // refuses.
  auto changed = CopyInstance(*party);
  changed->selFormation = Defines::PartyFormation(formation);
  asked_.Send(SetPartyReq(changed));
}
