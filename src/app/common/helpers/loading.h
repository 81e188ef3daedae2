#pragma once
#include <optional>

#include "engine/object/types.h"

class commonLoading;
namespace engine {
class Node;
}

struct LoadingOptions {
    std::optional<engine::Size> size;  // default: that of the parent
    int mark = 0;                      // what is awaited, from gShowLoadingMark
    bool isTransparent = false;
    float timeOut = 0;  // seconds; default 15
    bool isShadow = false;
};
/// The sign that an answer is awaited, over a node, by default the whole scene. It takes the place of one that stands there.
commonLoading& VeskDShowLoading(engine::Node* parent = nullptr, const LoadingOptions& options = {});
/// With `all` also one that stands further down.
void VeskDCloseLoading(engine::Node* parent = nullptr, int mark = 0, bool all = false);
commonLoading* VeskDGetLoading(engine::Node* parent = nullptr);  // null when nothing is awaited there
