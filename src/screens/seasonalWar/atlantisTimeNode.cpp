#include "screens/seasonalWar/atlantisTimeNode.h"

#include "base/records/serverTime.h"
#include "engine/object/value.h"
#include "ui/viewClass.h"

REGISTER_VIEW(atlantisTimeNode)

atlantisTimeNode::atlantisTimeNode(engine::Body body) : basePanel(furnished(std::move(body), "atlantisTimeNode")) {}

void atlantisTimeNode::open(const engine::Value& record) { setTime(serverTime() + record.value("seconds", int64_t{93784})); }

void atlantisTimeNode::setTime(std::optional<int64_t> endTime) {
    if (endTime) digits_.show(*endTime - serverTime());
}
