/*
 * Measures and draws an emoticon in the inherited bubble, as a still picture or a looping
 * animation. measureSize stores its result on the record, so init measures nothing again after a
 * list has asked for the size. An animation whose resource has not come yet is replaced by a
 * loading picture, and the record is registered to hear of the file.
 */
#include "screens/chat/rows/chatEmoticonNode.h"

#include "base/text/textRules.h"
#include "engine/action/action.h"
#include "screens/chat/rows/chatNodeFactory.h"
#include "state/chat/chatDesRead.h"
#include "state/chat/chatSkinRead.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/chatResMgr.h"

static const chatNodeClass emoticon = chatNodeClass::of<chatEmoticonNode>({gChatNodeType::emoticon});
static constexpr engine::Size emoticonSize{94, 94};

chatEmoticonNode::chatEmoticonNode()
    : image_(add(engine::create<engine::Image>(), 1)), moving_(image_.add(engine::create<engine::Sprite>())) {
    image_.setAnchor({0, 0});
    moving_.setPosition({emoticonSize.w / 2, emoticonSize.h / 2});
}

static engine::Size sizeOf(const ChatRecord& data) {
    // Each side falls back by itself: an imgwidth of 120 without an imgheight gives 120 by 94.
    if (!data.preview) return emoticonSize;
    return {data.preview->imgwidth.value_or(emoticonSize.w), data.preview->imgheight.value_or(emoticonSize.h)};
}

engine::Size chatEmoticonNode::measureSize(const ChatRecordRef& data) {
    // The result is the size of the whole bubble, not of the emoticon.
    if (isMeasured(*data)) return data->measures->bubble.size;
    auto measures = std::make_shared<ChatMeasures>();
    measureBottom(*data, chatBubbleNode::chooseSkin(data), {}, *measures);
    measureBubble(data, sizeOf(*data), *measures, gChatContentAlign::center);
    data->measures = std::move(measures);
    return data->measures->bubble.size;
}

void chatEmoticonNode::showContent(const ChatRecord& record) {
    const std::string_view packet = record.packetId.empty() ? gDefaultPackageId : std::string_view(record.packetId);
    const int64_t package = chatDesRead::getPackageIdByName(packet), id = wholeNumber(record.emoticonId).value_or(0);
    const auto* packageCfg = chatDesRead::getEmotionListCfg(package);
    const auto* cfg = chatDesRead::getEmotionCfgById(package, id);
    // moves implies that cfg was found, so cfg may be dereferenced wherever moves or isHere holds.
    const bool moves = cfg && packageCfg && packageCfg->emoticontype == gChatEmoticonType::animation;
    chatResMgr& resources = gChatMgrs().getMgr<chatResMgr>();
    const bool isHere = moves && resources.hasKeyRes(cfg->reskey);
    // The node is reused, so an animation of the record before has to end first.
    moving_.stopActions();
    moving_.setVisible(isHere);
    image_.setSize(sizeOf(record));
    image_.setPosition(record.measures->bubble.contentPos);
    if (!moves) return image_.setFrame(cfg ? chatDesRead::getEmotionImgByName(packet, id) : "chat_icon_face.png");
    // moving_ is a child of image_, so image_ stays in place with a transparent frame under the
    // animation.
    image_.setFrame(isHere ? "bg_transparent.png" : "chat_icon_img_loading.png");
    if (isHere) moving_.run(engine::forever(engine::animate(cfg->imgformat, cfg->astart, cfg->aend)));
    else resources.addKeyFileListener(data(), cfg->reskey, gChatFileType::emo_animation);
}
