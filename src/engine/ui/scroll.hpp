#pragma once
// Views that are dragged: plain ones, ones over long lists, and pages.
#include "engine/ui/controls.hpp"

namespace engine {

enum class ScrollMovement { Elastic, Clamped, Free };
constexpr auto EnumNames(ScrollMovement) { return std::to_array<std::string_view>({"elastic", "clamped", "free"}); }

class ScrollView : public Widget, public PressHandler, public DragHandler, public WheelHandler {
 public:
  ScrollView();
  Link<RectTransform> content{this, "content"};
  Link<RectTransform> viewport{this, "viewport"};             // the view's own rectangle when there is none
  Link<Slider> verticalBar{this, "verticalBar"};
  Setting<bool> horizontal{this, "horizontal", false};
  Setting<bool> vertical{this, "vertical", true};
  Setting<ScrollMovement> movement{this, "movement", ScrollMovement::Elastic};
  Setting<bool> inertia{this, "inertia", true};
  // the share of its speed that is left after a second
  Setting<float> decelerationRate{this, "decelerationRate", 0.135f};
  // seconds to come back from beyond an end
  Setting<float> elasticity{this, "elasticity", 0.1f};
  Setting<float> wheelStep{this, "wheelStep", 60};

  // the normalised position; once after the first layout, too
  Event<Vec2> valueChanged;

  // 0 at the left and lower end, 1 at the right and upper one
  Vec2 NormalizedPosition() const;
  void SetNormalizedPosition(Vec2 share);
  void SetVerticalPosition(float share) { SetNormalizedPosition({NormalizedPosition().x, share}); }
  void SetHorizontalPosition(float share) { SetNormalizedPosition({share, NormalizedPosition().y}); }
  void SetVelocity(Vec2 unitsPerSecond) { velocity_ = unitsPerSecond; }
  void StopMovement() { velocity_ = {}; }
  // to an anchored position, beyond the ends if need be
  void MoveContent(Vec2 position);
  void ScrollTo(RectTransform& item, float seconds = 0);      // brings it into view

  void OnPointerDown(PointerEvent&) override { velocity_ = {}; }
  void OnInitializeDrag(PointerEvent& event) override { velocity_ = {}; }
  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;
  void OnWheel(PointerEvent& event) override;

 protected:
  void Awake() override;
  void OnDisable() override { dragging_ = false; velocity_ = {}; }
  void LateUpdate() override;
  RectTransform& View() const { return viewport ? *viewport : rect(); }

 private:
  struct Edges { Vec2 low, high; };
  Edges ViewEdges() const;
  // in the view's units, at least as large as the view
  Edges ContentEdges() const;
  // what brings the content back over the view after such a move
  Vec2 Back(Vec2 moved) const;
  void Drift(float seconds);
  void Report();

  Vec2 velocity_, grabbed_, contentStart_, last_;             // last_: the content's position a frame ago
  Edges reported_;
  bool dragging_ = false, told_ = false, fromBar_ = false;
};

// A list of any length that keeps only as many cells as cover its view.
class RecyclingView : public ScrollView {
 public:
  RecyclingView();
  class Source {
   public:
    virtual int GetItemCount() = 0;
    virtual void CreatePoolItem(Node& cell) {}                // once for every cell that is made
    virtual void SetItem(Node& cell, int index) = 0;
    virtual void GetItems(const std::vector<Handle<Node>>& cells) {}  // the live ones, after they were made

   protected:
    ~Source() = default;
  };

  enum Axis { Vertical, Horizontal };
  Setting<int> direction{this, "direction", Vertical};
  Setting<bool> grid{this, "grid", false};
  // columns of a vertical grid, rows of a horizontal one; 0: as many as have room
  Setting<int> segments{this, "segments", 1};
  Setting<Padding> padding{this, "padding"};
  Setting<float> spacing{this, "spacing", 0};
  Setting<Vec2> gridSpacing{this, "gridSpacing"};
  Link<Node> cell{this, "cell"};                              // the prototype; hidden

  // Moves the content to its start at once; a frame later makes the cells anew, fills each and calls done.
  void Initialise(Source& source, std::function<void()> done = {});
  void Move(Vec2 delta);                                      // rebinds the cells that left the view
  void Refresh();                                             // fills the live cells again, where they are
  void ShowItem(int index);                                   // scrolls so that it is at the start
  const std::vector<Handle<Node>>& Cells() const { return cells_; }

 private:
  Task<> Build(Source& source, std::function<void()> done);
  void MakeCells();
  void Bind(int line);
  Vec2 Pitch() const { return cellSize_ + (grid ? gridSpacing.value : Vec2{spacing, spacing}); }
  Vec2 PlaceOf(int index) const;                              // of its upper left corner, from the content's

  Source* source_ = nullptr;                                  // lives as long as the list does
  std::vector<Handle<Node>> cells_;
  std::vector<int> bound_;                                    // the index that each cell shows
  Vec2 cellSize_;
  int lines_ = 0, count_ = 0;                                 // lines of cells; elements
  int across_ = 1;                                            // cells in a line
  Subscription moving_;
};

// Snaps a scroll view on the same object to whole pages: the children of its content.
class PageSnapper : public Component, public DragHandler {
 public:
  Setting<float> fastSwipeThresholdTime{this, "fastSwipeThresholdTime", 0.3f};     // a swipe is shorter
  Setting<int> fastSwipeThresholdDistance{this, "fastSwipeThresholdDistance", 100};  // and longer
  Setting<float> decelerationRate{this, "decelerationRate", 10};
  Value<int> pageCount, currentPage;
  Value<bool> dragable;                                       // a drag has begun to move
  Event<Node*> focused;                                       // a snap came to rest on this page
  Event<> detached;                                           // a drag begins
  bool dragLock = false;

  void Init(int page = 0);                                    // measures the pages after this frame's layout
  void SetPage(int page);                                     // jumps
  void LerpToPage(int page);                                  // glides
  void NextItem() { LerpToPage(currentPage + 1); }
  void PrevItem() { LerpToPage(currentPage - 1); }
  bool IsLastPage() const { return currentPage + 1 == pageCount; }
  int GetNearestPage() const;

  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;

 protected:
  void OnEnable() override { Init(currentPage); }
  void Update() override;

 private:
  Task<> SetUp(int page);
  void Measure();
  Handle<ScrollView> view_;
  std::vector<float> positions_;
  bool ready_ = false, gliding_ = false;
  Vec2 goal_, dragStart_;
  double dragTime_ = 0;
  float longestSwipe_ = 0;
};

}  // namespace engine
