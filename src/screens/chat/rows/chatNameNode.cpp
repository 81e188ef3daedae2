/*
 * Lays out the line that names a sender: an optional game master mark, an optional VIP badge, then
 * the name, placed from the left and mirrored for right-to-left reading. init first gives back
 * what the previous record used, so one node can serve many records in turn. The badge is borrowed
 * from the list's spare nodes under its level and goes back under that same level. measureSize
 * works out the width without building a node, so its conditions and gaps have to agree with those
 * in init.
 */
#include "screens/chat/rows/chatNameNode.h"

#include "base/text/textRules.h"
#include "engine/text/language.h"
#include "screens/chat/rows/chatNodeFactory.h"
#include "state/player/gametop.h"

static const chatNodeClass senderName = chatNodeClass::of<chatNameNode>({gChatNodeType::name});
static constexpr float nameHeight = 30, nameSize = 20, gapAfterVip = 4;

/// Who belongs to another kingdom is named with it.
static std::string nameOf(const ChatRecord& data) {
    // A kid of 0 counts as no kingdom given, and the plain name is shown.
    const bool isStranger = data.kid && data.kid != gametop::getKingdomID();
    return isStranger ? serviceFunctions::getKingdomFormatName(data.name, data.kid) : data.name;
}

static engine::TextStyle styleOf(int theme) {
    constexpr engine::Colour day{25, 23, 26}, night{255, 255, 255};
    return {.size = nameSize, .colour = theme == gChatTheme::normal ? day : night, .bold = true};
}

chatNameNode::chatNameNode() : text_(add(engine::create<engine::Text>(), 1)) {
    text_.setAnchor({0, 0.5f});
    setSize({300, nameHeight});
}

void chatNameNode::reset() {
    hideVip();
    if (gm_) gm_->setVisible(false);
}

void chatNameNode::init(const ChatRecordRef& data) {
    reset();
    data_ = data;
    std::vector<engine::Node*> parts;
    if (data->isGM) parts.push_back(&showGM());
    if (data->isVip && data->vipLv > 0) parts.push_back(&showVip());
    text_.setStyle(styleOf(themeOf(*data)));
    text_.setText(nameOf(*data));
    parts.push_back(&text_);
    float length = 0;
    for (engine::Node* part : parts) {
        part->setPosition({length, nameHeight / 2});
        length += part->size().w + (part == vip_.get() ? gapAfterVip : 0);
    }
    // Anchors are at the left edge, so a part's new x is length - x - width. With a mark 54 wide
    // and a name 100 wide, length is 154: the mark moves from 0 to 100, the name from 54 to 0.
    if (isRA(*data) || engine::readsRightToLeft())
        for (engine::Node* part : parts) part->setPosition({length - part->position().x - part->size().w, nameHeight / 2});
    setSize({length, nameHeight});
    outline(*data);
}

void chatNameNode::onThemeUpdate() {
    if (data_) text_.setStyle(styleOf(themeOf(*data_)));
}

engine::Node& chatNameNode::showGM() {
    if (!gm_) {
        gm_ = &add(engine::create<engine::Sprite>("icon_chat_gm.png"));
        gm_->setAnchor({0, 0.5f});
    }
    gm_->setVisible(true);
    return *gm_;
}

engine::Node& chatNameNode::showVip() {
    // hideVip files the badge under this level, even if the record's own level has changed since.
    vipLv_ = data_->vipLv;
    vip_ = chatNodeFactory::getNode(gChatNodeType::vip, caches(), vipLv_).node;
    vip_->init(data_);
    vip_->setAnchor({0, 0.5f});
    return add(vip_);
}
void chatNameNode::hideVip() {
    if (!vip_) return;
    // vip_ is emptied before the badge is handed over, because another name may take it from the
    // cache next.
    const auto badge = std::exchange(vip_, {});
    badge->detach();
    if (caches()) caches()->add(badge, gChatNodeType::vip, vipLv_);
}

engine::Size chatNameNode::measureSize(const ChatRecordRef& data) {
    constexpr float gmWidth = 54;
    constexpr size_t most = 1000;
    static std::unordered_map<std::string, float>& widths = *new std::unordered_map<std::string, float>;  // few people say most
    if (widths.size() > most) widths.clear();
    const auto [known, isNew] = widths.try_emplace(nameOf(*data));
    // Themes differ only in colour, so a width measured in one holds for both.
    if (isNew) known->second = engine::layoutText(known->first, styleOf(gChatTheme::normal))->size().w;
    const float vip = data->isVip && data->vipLv > 0 ? chatVipNode::widthOf(data->vipLv) + gapAfterVip : 0;
    return {known->second + (data->isGM ? gmWidth : 0) + vip, nameHeight};
}
