/*
 * Builds the chat part of the gallery from made-up records instead of a real conversation. said()
 * makes a record with common defaults, chats() then changes single fields to get other kinds of
 * row, and ground() turns a list of records into nodes, stacks them on one panel and returns that
 * as an exhibit. The records are shared pointers and ground() writes the preview theme into them,
 * so every theme gets freshly made rows. Emoticons follow as separate images.
 */
#include "base/text/i18n.h"
#include "screens/chat/rows/chatNodeFactory.h"
#include "screens/developer/gallery/galleryExhibits.h"
#include "state/chat/chatDesRead.h"
#include "state/chat/chatSkinRead.h"

using engine::create, engine::Size;
using namespace exhibits;

/// Rows of a chat on the ground of its theme.
static Exhibit ground(int theme, const std::vector<ChatRecordRef>& rows) {
    constexpr engine::Colour day = engine::Colour::hex(0xf6e0bb), night = engine::Colour::hex(0x171c52);
    const auto place = create<engine::Panel>();
    // Starts as the margin below the last row, then grows by the height of every node. Rows of 60
    // and 90 make a panel 160 high.
    float height = 10;
    std::vector<engine::Ref<chatBaseNode>> nodes;
    for (const ChatRecordRef& record : rows) {
        auto preview = std::make_shared<ChatPreview>();
        preview->theme = theme;
        preview->noCheckShowBubbleId = true;
        // The preview must be on the record before init, which gets nothing but the record to
        // build the row from.
        record->preview = std::move(preview);
        nodes.push_back(chatNodeFactory::createNode(record->nodeType));
        nodes.back()->init(record);
        height += nodes.back()->size().h;
    }
    place->setSize({592, height});
    place->setBackground(theme == gChatTheme::normal ? day : night, 255);
    for (size_t i = 0; i < rows.size(); ++i) {
        // The y axis points up, so the first record goes to the top by taking its height off the
        // total. With rows of 60 and 90 the first stands at 100 and the second at 10, which leaves
        // the margin free.
        height -= nodes[i]->size().h;
        nodes[i]->setPosition({rows[i]->direction == gChatDirection::left ? 0 : 592 - nodes[i]->size().w, height});
        place->add(nodes[i]);
    }
    return {"", place, place->size()};
}

static ChatRecordRef said(std::string_view key, int64_t bubble, int direction) {
    const auto record = std::make_shared<ChatRecord>();
    record->content = i18n(key, {{"name", ""}});
    record->text = record->content;
    record->bottomText = "12-26 20:15";
    record->name = "[OAS] Sami";
    // Keeps the picture between 1 and 12 whatever the bubble: 0 gives 1, 25 gives 2.
    record->imageId = bubble % 12 + 1;
    record->bubbleId = record->showBubbleId = bubble;
    record->direction = direction;
    return record;
}

/// Everything that a chat is dressed with, by day and by night.
exhibits::Exhibits exhibits::chats() {
    Exhibits all;
    std::vector<ChatRecordRef> dressed;
    const auto& frames = chatSkinRead::avatarframe_cfg();
    int place = 0;
    for (const auto& skin : chatSkinRead::bubble_cfg()) {
        // The normal and system bubbles are left to the themed rows below. As place grows only for
        // bubbles that are kept, the sides alternate without gaps.
        if (gBubbleIsNoraml(int(skin.id)) || gBubbleIsSystem(int(skin.id))) continue;
        dressed.push_back(said(place % 2 ? "common_text_543" : "chat_text_72", skin.id, place % 2));
        dressed.back()->avatarFrameId = frames[size_t(place) % frames.size()].id;
        // Spreads the head wear over the rows: place 0 gets 1001, place 2 gets 103, place 7 gets
        // 102, place 12 gets 101, and places 1, 3 and 4 get 1.
        dressed.back()->headWearId = place % 5 == 0 ? 1001 : place % 5 == 2 ? 101 + place % 3 : 1;
        dressed.back()->isVip = place % 3 == 0, dressed.back()->vipLv = place, dressed.back()->isGM = place == 4;
        dressed.back()->alv = place % 7;
        ++place;
    }
    for (const int theme : {gChatTheme::normal, gChatTheme::dark}) {
        const bool isDay = theme == gChatTheme::normal;
        const int64_t own = isDay ? gBubbleId::BUBBLE_ID_SELF : gBubbleId::BUBBLE_ID_SELF_NIGHT,
                      other = isDay ? gBubbleId::BUBBLE_ID_OTHER : gBubbleId::BUBBLE_ID_OTHER_NIGHT,
                      system = isDay ? gBubbleId::BUBBLE_ID_SYSTEM : gBubbleId::BUBBLE_ID_SYSTEM_NIGHT;
        std::vector<ChatRecordRef> rows{said("", 0, 1),
                                        said("chat_text_72", other, 0),
                                        said("common_text_543", own, 1),
                                        said("chat_text_75", system, 0),
                                        said("common_text_543", other, 0),
                                        said("common_text_543", own, 1),
                                        said("common_text_1788", gBubbleId::BUBBLE_ID_RED_PACKET, 0)};
        // The changes from here on go by index, so a row added or moved in the list above must be
        // followed here.
        rows[0]->nodeType = gChatNodeType::date, rows[0]->content = "2026-12-26";
        rows[1]->isVip = true, rows[1]->vipLv = 7, rows[1]->alv = 4;
        rows[2]->netStatus = gChatNetStatus::warn_sending;
        rows[4]->nodeType = gChatNodeType::group_emoticon, rows[4]->emoticonId = "103";
        rows[5]->nodeType = gChatNodeType::group_audio, rows[5]->audioLen = 18, rows[5]->readStatus = gChatReadStatus::unread;
        rows[6]->nodeType = gChatNodeType::group_red_packet, rows[6]->redPacketInfo.emplace();
        all.push_back(ground(theme, rows));
    }
    all.push_back(ground(gChatTheme::normal, dressed));
    for (const auto& package : chatDesRead::getEmotionList())
        for (const auto& emoticon : chatDesRead::getEmotionData(package.packageid)) {
            const auto image = create<engine::Image>();
            image->setFrame(emoticon.img);
            image->setSize({94, 94});
            all.push_back({"", image, {94, 94}});
        }
    return all;
}
