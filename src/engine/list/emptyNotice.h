#pragma once
#include "engine/scene/node.h"

// What stands in the middle of a list without rows. It is a child known by its name, so that a clone finds its own.
namespace engine {
inline constexpr std::string_view emptyNoticeName = "emptyNotice";

inline Node* emptyNoticeOf(const Node& list) { return list.find(emptyNoticeName, true); }

inline void showEmptyNotice(Node& list, bool empty) {
    Node* notice = emptyNoticeOf(list);
    if (!notice) return;
    notice->setVisible(empty);
    notice->setPosition({list.size().w / 2, list.size().h / 2});
    constexpr float usual = 340, least = 0.6f, most = 1.25f;  // as large as there is room
    if (Node* picture = notice->find("Image_empty")) picture->setScale(std::clamp(list.size().h / usual, least, most));
}
}  // namespace engine
