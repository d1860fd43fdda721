/*
 * Declares the weekly buff panel, its two kinds of rows and the lookups that feed it. Rows of the
 * running week have a button that leads to the content, those of the next week only a title.
 */
#pragma once
// What the week gives more of, each with a way there, and what the next week will.
#include "ui/lists/copies.hpp"
#include "ui/text/zw_tmpro.hpp"

namespace WeeklyBuffs {
// In the order of BuffIndex, like those of Next.
List<Ref<BuffGroupDescScript>> Now();
List<Ref<BuffGroupDescScript>> Next();
}  // namespace WeeklyBuffs

class NextBuffContentInfo final : public Component {
 public:
  Link<ZWTMPro> contentBuffText{this, "contentBuffText"};
  void SetNextBuffText(int text) { contentBuffText->SetStringID(text); }
};

class BuffContentObject final : public Component {
 public:
  Link<ZWTMPro> contentBuffText{this, "contentBuffText"};
  Link<Button> shortcutButton{this, "shortcutButton"};
  void Init(int text, Defines::ShortCut shortcut);

 private:
  void Start() override;
  Defines::ShortCut shortcut_{};
};

class WeeklyBuffUI final : public Component {
 public:
  Link<ZWTMPro> currentContentsBuffDueDate{this, "currentContentsBuffDueDate"},
      nextContentsBuffDueDate{this, "nextContentsBuffDueDate"};
  Link<BuffContentObject> buffContent{this, "buffContent"};
  Link<NextBuffContentInfo> nextBuffInfo{this, "nextBuffInfo"};
  void Init();

 private:
  void Start() override;
  // Declared below the links, because members are initialised in order and both lists are built
  // from a link.
  Copies<BuffContentObject> now_{buffContent};
  Copies<NextBuffContentInfo> next_{nextBuffInfo};
};
