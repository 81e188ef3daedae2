#include "screens/army/militaryFortress/buffScrollView.h"

#include "base/text/colours.h"
#include "engine/layout/styles.h"
#include "engine/scene/part.h"
#include "state/army/militaryFortressRead.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/nodeSets.h"
#include "ui/viewClass.h"

REGISTER_VIEW(buffScrollView)

using engine::Node, engine::Ref, engine::Text;

namespace {
constexpr engine::Colour nameColour = colours::quiet, plainColour = colours::value, upColour = colours::good;
constexpr engine::Colour downColour = colours::missing;  // a plain red can't be read on blue

void addBuffText(Node& row, const char* name, float size, engine::Colour colour) {
    auto text = engine::create<Text>();
    text->name = name;
    text->setStyle({.size = size, .colour = colour, .align = VeskDFLabelR()});
    text->setAnchor(VeskDFAP({1, 0.5f}));
    row.add(text);
}
}  // namespace

buffScrollView::buffScrollView(engine::Body body) : commonAutoScrollList(std::move(body)) {
    setSingleCreate([this] { return makeRow(); });
}

void buffScrollView::setEmptyText(std::string_view text) {
    if (!emptyText_) {
        engine::TextStyle style = engine::textStyle("note");
        style.align = engine::Align::Centre;
        emptyText_ = engine::create<Text>();
        emptyText_->setStyle(style);
        emptyText_->setSize(list().size());
        emptyText_->setPosition({list().size().w / 2, list().size().h / 2});
        list().add(emptyText_);
    }
    emptyText_->setText(text);
}

void buffScrollView::updateScrollView(engine::Size rowSize, std::vector<FortressBuff> buffs) {
    rowSize_ = rowSize;
    if (emptyText_) emptyText_->setVisible(buffs.empty());
    commonAutoScrollList::updateScrollView(rowSize, std::move(buffs), [this](Node& row, const FortressBuff& buff) { fill(row, buff); });
}

Ref<Node> buffScrollView::makeRow() const {
    auto row = engine::create<Node>();
    addBuffText(*row, "Text_BuffName", fontSize_, nameColour);
    addBuffText(*row, "Text_BuffValue", fontSize_, plainColour);
    auto arrow = engine::create<engine::Image>();
    arrow->name = "Sprite_UpDown";
    arrow->setSize({16, 16});
    row->add(arrow);
    return row;
}

void buffScrollView::fill(Node& row, const FortressBuff& buff) const {
    const auto [width, height] = rowSize_;
    row.setSize(rowSize_);
    const auto [title, valueText, icon] = militaryFortressRead::getTitleAndValueStr(buff.attrID, buff.attrValue);
    auto& name = engine::part<Text>(row, "Text_BuffName");
    name.setText(title);
    VeskDSetTextWidthHeight(name, {width * proportion_ - 2 * margin_, height});
    name.setPosition(VeskDFPoint({width - margin_, height / 2}, width));

    auto& value = engine::part<Text>(row, "Text_BuffValue");
    value.setText(valueText);
    value.setColour(!buff.isUp ? plainColour : *buff.isUp ? upColour : downColour);
    value.setPosition(VeskDFPoint({width - (width * proportion_ - margin_), height / 2}, width));

    constexpr float fromEnd = 10;
    auto& arrow = engine::part<engine::Image>(row, "Sprite_UpDown");
    arrow.setVisible(buff.isUp.has_value());
    arrow.setFrame(buff.isUp.value_or(true) ? "icon_battle_arrow.png" : "icon_jjys_arrow_01.png");
    arrow.setFlip(false, buff.isUp.value_or(true));
    arrow.setPosition(VeskDFPoint({fromEnd, height / 2}, width));
}
