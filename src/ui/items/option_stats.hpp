#pragma once
// The stats that forging gave a piece of equipment, and those that an artifact came with.
#include "ui/items/stat_lines.hpp"

// A place for such a stat: closed and not seen, open and still empty, or filled.
class RandomStatDesc : public BaseStatDesc {
 public:
  Link<Image> forgeGradeIcon{this, "forgeGradeIcon"};
  Link<Node> unidentifiedObj{this, "unidentifiedObj"};  // while it is empty
  Link<Node> lowEffect{this, "lowEffect", Optional}, highEffect{this, "highEffect", Optional};
  void Appear(float delay);                            // a new one fades in, the best with more splendour

 protected:
  void Show(Defines::EStatType stat, std::int64_t value, int grade, bool isSlot);

 private:
  int grade_ = 0;
};
class ForgeStatDescUI final : public RandomStatDesc {
 public:
  Links<Node> protectObjList{this, "protectObjList", Optional};  // the next forging keeps it
  void Init(Defines::ItemEquipGroupType group, Defines::EStatType stat, std::int64_t value, bool isSlot);
  void SetProtected(bool kept) { for (auto& mark : protectObjList) mark->SetActive(kept); }
  void SetWanted(bool wanted);                       // it is what the player hopes for
};
class ArtifactStatDescUI final : public RandomStatDesc {
 public:
  void Init(Defines::EStatType stat, std::int64_t value, bool isSlot);
};

class EquipItemForgeOptionUI final : public Component {
 public:
  Link<ZWTMPro> unConfirmText{this, "unConfirmText"};  // it was not forged yet
  Link<ZWTMPro> descText{this, "descText"};            // how many stats there can be
  Link<ForgeStatDescUI> statDescText1{this, "statDescText1"}, statDescText2{this, "statDescText2"};
  Link<ForgeStatDescUI> statDescText3{this, "statDescText3"};
  void Init(const ItemData& item);
  void Init(std::int64_t itemType, std::int64_t itemUID);  // -1: nobody's
  void Init(const TradeItemData& listing);
  void Appear(const std::vector<int>& fresh);              // these lines, 1 to 3, one after another
  void SetProtectImage(const std::vector<int>& kept);
  void SetStatDescColor(int line, bool wanted) { Lines()[std::size_t(line - 1)]->SetWanted(wanted); }

 private:
  std::array<Handle<ForgeStatDescUI>, 3> Lines() const { return {statDescText1, statDescText2, statDescText3}; }
  void ShowForged(bool forged);
};

class EquipItemArtifactOptionUI final : public Component {
 public:
  Link<ArtifactStatDescUI> statDescText1{this, "statDescText1"}, statDescText2{this, "statDescText2"};
  Link<ArtifactStatDescUI> statDescText3{this, "statDescText3"}, statDescText4{this, "statDescText4"};
  Link<ArtifactStatDescUI> statDescText5{this, "statDescText5"}, statDescText6{this, "statDescText6"};
  Link<ArtifactStatDescUI> statDescText7{this, "statDescText7"}, statDescText8{this, "statDescText8"};
  void Init(std::int64_t itemType, std::int64_t itemUID, int after = 0, int upTo = 8);  // all, or those of some places
};
