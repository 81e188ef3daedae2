#include "screens/chat/liveRoom/djChatTextNode.h"

#include "base/constants/chatLineDef.h"
#include "base/text/legible.h"
#include "screens/chat/rows/chatMeasures.h"
#include "screens/chat/rows/chatMenu.h"
#include "screens/chat/rows/chatNodeFactory.h"
#include "ui/chat/chatMenuHandlerMgr.h"
#include "ui/chat/chatMenuMgr.h"
#include "ui/chat/chatMgrs.h"
#include "ui/nodes/htmlRichText.h"
#include "ui/nodes/mirroring.h"
#include "ui/sound.h"

using engine::Markup;
using engine::Size;

static const chatNodeClass liveRow = chatNodeClass::of<djChatTextNode>({gChatNodeType::dj_text});
static constexpr float rowWidth = 640, widestText = 620, fromEdge = 10, underText = 10;

djChatTextNode::djChatTextNode() : maxTextw_(widestText), text_(add(engine::create<engine::Text>(), 1)) {
    text_.setAnchor({0, 0});
    enableCache(true);
    engine::onTap(text_, [this](engine::Touch& touch) { tapped(touch); });
    engine::setTouch(text_, engine::Touch::Pass);
}

void djChatTextNode::enableCache(bool on) { VeskDChangeTextToHtml(text_).enableCache(on); }

void djChatTextNode::measure(const ChatRecordRef& data, float width) {
    constexpr engine::Colour byDay{50, 20, 0}, byNight{255, 255, 255};
    const int theme = themeOf(*data);
    const engine::TextStyle style{.size = 22, .colour = theme == gChatTheme::normal ? byDay : byNight, .align = alignOf(*data)};
    data->measures = std::make_shared<ChatMeasures>();
    data->measures->text = engine::layoutText(legible(data->text, style.colour), style, {width, 0}, engine::Fit::Wrap);
    data->measures->theme = theme;
}

Size djChatTextNode::measureSize(const ChatRecordRef& data) {
    if (!data->measures || data->measures->theme != themeOf(*data)) measure(data, widestText);
    return {rowWidth, data->measures->text->size().h + underText};
}

void djChatTextNode::init(const ChatRecordRef& data) {
    bind(data);
    if (!data->measures) measure(data, std::min(maxTextw_, widestText));
    setSize(measureSize(data));
    text_.show(data->measures->text);
    text_.setPosition({VeskDFIsRA() ? rowWidth - fromEdge - text_.size().w : fromEdge, underText});
    outline(*data);
}

void djChatTextNode::reInit(bool ignoreUpdateScroll) { drawAnew(data(), ignoreUpdateScroll); }

void djChatTextNode::onThemeUpdate() {
    if (data()) init(ChatRecordRef(data()));
}

void djChatTextNode::tapped(engine::Touch& touch) {
    VeskDPlaySound();
    const auto element = text_.hit(touch.point);
    auto& actions = gChatMgrs().getMgr<chatMenuHandlerMgr>();
    if (!element) openMenu();
    else if (element->name == gChatLinkName::coordinate) actions.goToCoordinate(*data(), element->custom);
    else if (element->name != gChatReplaceName::iconSys) actions.onMenuCommonView(*data());
    richHandle_(text_, touch);
}

void djChatTextNode::openMenu() {
    constexpr float inside = 10;
    std::vector<int> menus = gChatMgrs().getMgr<chatMenuMgr>().getMenus(*data());
    if (menus.empty()) return;
    const Size size = text_.size();
    engine::Vec2 at = text_.toWorld({size.w / 2, inside});
    const bool isHigh = at.y > engine::screenSize().h / 2;
    if (!isHigh) at = text_.toWorld({size.w / 2, size.h - inside});
    const auto menu = engine::create<chatMenu>();
    menu->show();
    menu->init({.menus = std::move(menus),
                .worldPos = at,
                .alignv = isHigh ? gMenuAlignVType::bottom : gMenuAlignVType::top,
                .customData = data()});
}
