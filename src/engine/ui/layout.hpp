#pragma once
// Groups that place their children, and fitters. They run when something changed: at the end of the
// frame, or at once when a size is asked for. They don't touch what moves in between.
#include "engine/ui/graphic.hpp"

namespace engine {

namespace Layout {
void Changed(Node& node);                 // its size, content, children or place changed
void Due(RectTransform& rect);            // what stands on it is to be placed anew
void Settle();                            // does now what is due
}  // namespace Layout

class LayoutComponent : public Widget {
 protected:
  void OnSet() override { Layout::Changed(node()); }
  void OnEnable() override;
  void OnDisable() override;
};

class LayoutGroup : public LayoutComponent {
 public:
  Property<Padding> padding{this, "padding"};
  Property<Align> align{this, "align", Align::Left};
  Property<AlignY> alignY{this, "alignY", AlignY::Top};

  virtual float Preferred(int axis) const = 0;   // 0: width, 1: height
  virtual float Minimum(int axis) const { return Preferred(axis); }  // how far it gives way where room is short
  virtual void Arrange(int axis) = 0;

 protected:
  std::vector<RectTransform*> Children() const;  // the active ones that take part
  Vec2 OwnSize() const;
  float Inset(int axis) const {
    return axis ? padding->top + padding->bottom : padding->left + padding->right;
  }
  float Start(int axis, float used) const;       // of the content, from the left or the top
};

class LineLayout : public LayoutGroup {
 public:
  Property<float> spacing{this, "spacing", 0};
  Property<bool> controlWidth{this, "controlWidth", false};    // children get their preferred size
  Property<bool> controlHeight{this, "controlHeight", false};
  Property<bool> expandWidth{this, "expandWidth", false};      // and share what is left
  Property<bool> expandHeight{this, "expandHeight", false};
  Property<bool> reverse{this, "reverse", false};
  float Preferred(int axis) const override;
  float Minimum(int axis) const override;
  void Arrange(int axis) override;

 protected:
  explicit LineLayout(int along) : along_(along) {}

 private:
  template <class Measure>
  float Sum(int axis, const Measure& measure) const;
  const int along_;
};
class HorizontalLayout final : public LineLayout { public: HorizontalLayout() : LineLayout(0) {} };
class VerticalLayout final : public LineLayout { public: VerticalLayout() : LineLayout(1) {} };

class GridLayout final : public LayoutGroup {
 public:
  Property<Vec2> cellSize{this, "cellSize", {100, 100}};
  Property<Vec2> spacing{this, "spacing"};
  Property<int> columns{this, "columns", 0};     // 0: as many as fit
  Property<int> rows{this, "rows", 0};           // fills downwards first when set
  float Preferred(int axis) const override;
  void Arrange(int axis) override;

 private:
  int Columns(std::size_t count) const;
};

class FlowLayout final : public LayoutGroup {    // from left to right, breaking into lines
 public:
  Property<Vec2> spacing{this, "spacing"};
  Property<bool> evenLines{this, "evenLines", false};  // a line holds only what is equally high
  Property<bool> control{this, "control", false};      // children get their preferred size
  float Preferred(int axis) const override;
  float Minimum(int axis) const override;
  void Arrange(int axis) override;

 private:
  Vec2 SizeOf(const RectTransform& child) const;
  float Lines(bool place) const;
};

// On a scroll view: it is as large as its content, and gives way where room is short.
class ScrollLayout final : public LayoutGroup {
 public:
  float Preferred(int axis) const override;
  float Minimum(int axis) const override;
  void Arrange(int axis) override;
};

enum class FitMode { Free, Preferred };
constexpr auto EnumNames(FitMode) { return std::to_array<std::string_view>({"free", "preferred"}); }

class ContentFitter final : public LayoutComponent {  // takes the size of its own text, picture or group
 public:
  Property<FitMode> width{this, "width", FitMode::Free};
  Property<FitMode> height{this, "height", FitMode::Free};
};

class LayoutElement final : public LayoutComponent {  // what a group is to know of a child; negative: nothing
 public:
  Property<float> preferredWidth{this, "preferredWidth", -1};
  Property<float> preferredHeight{this, "preferredHeight", -1};
  Property<float> maxHeight{this, "maxHeight", -1};
  Property<float> flexibleWidth{this, "flexibleWidth", 0};
  Property<float> flexibleHeight{this, "flexibleHeight", 0};
  Property<bool> ignoreLayout{this, "ignoreLayout", false};
};

}  // namespace engine
