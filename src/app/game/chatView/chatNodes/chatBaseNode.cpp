/*
 * Settles how a chat row looks: reading direction, theme and debug outline. For each, a value in
 * the record's preview goes before the general setting.
 */
#include "app/game/chatView/chatNodes/chatBaseNode.h"

#include "app/common/core/settings.h"
#include "engine/render/render.h"
#include "engine/text/language.h"

bool chatBaseNode::isRA(const ChatRecord& record) {
    return record.preview && record.preview->isRA ? *record.preview->isRA : engine::readsRightToLeft();
}

int chatBaseNode::themeOf(const ChatRecord& record) {
    if (record.preview && record.preview->theme) return *record.preview->theme;
    return int(VeskDConfigGet(Config::ChatTheme).value_or(gChatTheme::normal));
}

void chatBaseNode::outline(const ChatRecord& record) {
    constexpr engine::Colour green{0, 255, 0};
    // The old frame goes first, so repeated calls don't stack outlines and switching debug off
    // clears it.
    if (outline_) std::exchange(outline_, {})->remove();
    if (!(record.preview && record.preview->isDebug ? *record.preview->isDebug : gChatDebug)) return;
    const auto shapes = engine::create<engine::Shapes>();
    const engine::Vec2 corners[] = {{0, 0}, {0, size().h}, {size().w, size().h}, {size().w, 0}};
    // The modulo closes the frame: the last line runs from corner 3 to corner 0.
    for (int i = 0; i < 4; ++i) shapes->line(corners[i], corners[(i + 1) % 4], 1, green);
    outline_ = &add(shapes, 9);
}
