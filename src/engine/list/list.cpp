#include "engine/list/virtualList.h"

namespace engine {
ScrollView::ScrollView() : content_(&add(create<Node>())) {}
Vec2 ScrollView::offset() const { return content_->position(); }
void ScrollView::setOffset(Vec2 offset) { content_->setPosition(offset); }
void ScrollView::setContentSize(Size size, Hold) { content_->setSize(size); }
void ScrollView::setAxis(Axis axis) { axis_ = axis; }
void ScrollView::setBounce(bool) {}
void ScrollView::setInertia(float) {}
void ScrollView::scrollTo(Edge, float, bool) {}
void ScrollView::scrollToPercent(float, float, bool) {}
void ScrollView::onMoved(Fn<>) {}
void ScrollView::onEnded(Fn<>) {}
void ScrollView::onBounced(Fn<Edge>) {}
bool ScrollView::isDragged() const { return false; }
bool ScrollView::isMoving() const { return false; }
void ScrollView::setSize(Size size) { Panel::setSize(size); }
Ref<Node> ScrollView::blank() const { return create<ScrollView>(); }
void ScrollView::copyFrom(const Node& other) { Panel::copyFrom(other); }
struct VirtualList::State {};
VirtualList::VirtualList() = default;
VirtualList::~VirtualList() = default;
void VirtualList::setSource(ListSource) {}
void VirtualList::setColumns(int) {}
void VirtualList::setFlow(Flow) {}
void VirtualList::setSnap(Snap) {}
void VirtualList::setPadding(float, float) {}
void VirtualList::refresh(Hold, bool) {}
void VirtualList::changed(int) {}
Node* VirtualList::cell(int) const { return nullptr; }
int VirtualList::firstVisible() const { return 0; }
void VirtualList::pin(int) {}
void VirtualList::setGap(int, float, Ref<Node>) {}
void VirtualList::showItem(int, float, float) {}
void VirtualList::select(int, float) {}
int VirtualList::selected() const { return 0; }
void VirtualList::onSelect(Fn<int>) {}
void VirtualList::onMore(Fn<>, float) {}
void VirtualList::onArmed(Fn<bool>) {}
void VirtualList::setMore(bool) {}
Ref<Node> VirtualList::blank() const { return create<VirtualList>(); }
}  // namespace engine
