/*
 * Gives chat rows and their parts their common ground: what a record's preview asks for wins over
 * the language, the settings or gChatDebug, a changed record can be drawn again, and edges can be
 * outlined.
 */
#include "screens/chat/rows/chatBaseNode.h"

#include "base/gameMessageManager.h"
#include "base/settings.h"
#include "engine/render/render.h"
#include "engine/text/language.h"
#include "ui/chat/chatThemeMgr.h"
#include "ui/nodes/mirroring.h"

bool chatBaseNode::isRA(const ChatRecord& record) {
    return record.preview && record.preview->isRA ? *record.preview->isRA : engine::readsRightToLeft();
}

int chatBaseNode::themeOf(const ChatRecord& record) {
    if (record.preview && record.preview->theme) return *record.preview->theme;
    return int(VeskDConfigGet(Config::ChatTheme).value_or(gChatTheme::normal));
}

engine::Align chatBaseNode::alignOf(const ChatRecord& record) {
    return record.preview && record.preview->textAlign ? *record.preview->textAlign : VeskDFLabelR();
}

bool chatBaseNode::isDebug(const ChatRecord& record) {
    return record.preview && record.preview->isDebug ? *record.preview->isDebug : gChatDebug;
}

void chatBaseNode::drawAnew(ChatRecordRef record, bool ignoreUpdateScroll) {
    record->resetMetaInfo();
    init(record);
    // init() gives the node its new size, so the record's width and height are taken after it, and
    // the list is told last, when they are up to date.
    record->itemWidth = size().w, record->itemHeight = size().h;
    if (!ignoreUpdateScroll) VeskDSendMessage(MESSAGE_CHAT_UPDATE_SCROLLVIEW{record->place()});
}

void chatBaseNode::outline(const ChatRecord& record, std::vector<Outline> parts) {
    constexpr engine::Colour red{255, 0, 0};
    // The old outline goes before the check, so it also disappears when outlines have been
    // switched off since the last draw.
    if (outline_) std::exchange(outline_, {})->remove();
    if (!isDebug(record)) return;
    parts.push_back({{0, 0, size().w, size().h}, red});
    const auto shapes = engine::create<engine::Shapes>();
    for (const auto& [area, colour] : parts) {
        const auto& [x, y, w, h] = area;
        if (w <= 0) continue;  // there is no such part
        const engine::Vec2 corners[] = {{x, y}, {x, y + h}, {x + w, y + h}, {x + w, y}};
        // The remainder joins the last corner to the first: 3 leads to 0.
        for (int i = 0; i < 4; ++i) shapes->line(corners[i], corners[(i + 1) % 4], 1, colour);
    }
    outline_ = &add(shapes, 9);
}
