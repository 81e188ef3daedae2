#pragma once
#include <optional>

#include "engine/object/fn.h"
#include "engine/object/types.h"

class commonLoading;
namespace engine {
class Node;
}

struct LoadingOptions {
    std::optional<engine::Size> size;  // default: that of the parent
    int mark = 0;                      // what is awaited, from gShowLoadingMark
    bool isTransparent = false;
    float timeOut = 15;  // s; 0: until it is closed
    bool isShadow = false;
};
/// The sign that an answer is awaited, over a node, by default the whole scene. It takes the place of one that stands there.
commonLoading& VeskDShowLoading(engine::Node* parent = nullptr, const LoadingOptions& options = {});
/// With `all` also one that stands further down.
void VeskDCloseLoading(engine::Node* parent = nullptr, int mark = 0, bool all = false);
commonLoading* VeskDGetLoading(engine::Node* parent = nullptr);  // null when nothing is awaited there

/// Sends `request` for what that place shows. Until the answer the sign stands over it. If the first page is refused it says that this
/// can't be shown, with a button that asks again; without a further one what stands there stays.
void VeskDAskForPage(engine::Node& place, engine::Fn<> request, bool isFirst = true);
/// What was asked for there hasn't come yet, or was refused: then nobody knows whether there is nothing.
bool VeskDIsUnknown(const engine::Node& place);
