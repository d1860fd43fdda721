/*
 * Declares the parts of the field browser: a chapter entry, a list of fields with its items, a
 * detail panel and the popup that joins them. The popup owns the chosen chapter and the list owns
 * the chosen field. Parts react by watching these values, so a choice is changed by setting the
 * value and not by touching the items.
 */
#pragma once
// The fields that the party has seen on its way through the story, chapter by chapter.
#include "ui/lists/base_scroll_view.hpp"
#include "ui/lists/copies.hpp"
#include "ui/popup/popup_base.hpp"
#include "ui/text/zw_tmpro.hpp"
#include "ui/widgets/animations.hpp"

class FieldChapterItem final : public Component {
 public:
  Link<Button> button{this, "button"};
  Link<Node> lockObj{this, "lockObj"}, selectObj{this, "selectObj", Optional};
  Link<ZWTMPro> chapterIDText{this, "chapterIDText"};
  int chapterID = 0;
  void Init(int chapter);
};

class SubFieldScrollViewItem final : public BaseScrollViewItem<Ref<SubstoryinfoScript>> {
 public:
  Link<ZWTMPro> noneTitle{this, "noneTitle"}, selectTitle{this, "selectTitle", Optional};
  Link<Node> selectObj{this, "selectObj"}, lockObj{this, "lockObj"};
  Link<UIOpenAni> selectAnimation{this, "selectAnimation", Optional};
  Link<ZWTMPro> lockText{this, "lockText"};
  // Set by Init, and read by the list for the marks and the presses, so an item must be
  // initialised before either.
  Ref<SubstoryinfoScript> info;
  void Init(const Ref<SubstoryinfoScript>& stage, int index) override;
  void Select(bool chosen);
  // The lock is kept nowhere else; the node's active state is the record.
  bool GetLock() const { return lockObj->ActiveSelf(); }
};

class SubFieldScrollView final : public BaseScrollView<SubFieldScrollViewItem, Ref<SubstoryinfoScript>> {
 public:
  // Empty when the chapter has no fields.
  Value<Ref<SubstoryinfoScript>> selectField;

 private:
  void Awake() override;
  void InitFirstItem(SubFieldScrollViewItem& item) override;
};

class FieldDetailUI final : public Component {
 public:
  Link<Image> mapImage{this, "mapImage"};
  Link<Button> enterBtn{this, "enterBtn"};
  void UpdateUI(std::int64_t storyUid, int fieldID);

 private:
  void Start() override;
  // The field of the last UpdateUI, kept for the press on enterBtn.
  int fieldID = 0;
};

class PopupFieldUI final : public PopupBase {
 public:
  Link<FieldChapterItem> originChapter{this, "originChapter"};
  Link<ZWTMPro> chapterTitle{this, "chapterTitle"}, titleDifficult{this, "titleDifficult"};
  Link<SubFieldScrollView> subFieldScrollView{this, "subFieldScrollView"};
  Link<FieldDetailUI> detailUI{this, "detailUI"};
  Link<ScrollView> sr{this, "sr", Optional};                 // holds the chapters
  Link<Button> backBtn{this, "backBtn"};

  void PressBackButton() override {}         // the screen has a button for that

 private:
  void Start() override;
  void ShowChapter(int chapter);
  // Filled once in Start and used to mark the chosen chapter.
  std::vector<Handle<FieldChapterItem>> listChapter;
  // Built from originChapter, which must stay declared above it, as members are constructed in
  // order of declaration.
  Copies<FieldChapterItem> chapters_{originChapter};
  Value<int> selectChapter{1};
};
