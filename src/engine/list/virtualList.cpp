#include "engine/list/virtualList.h"

namespace engine {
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
