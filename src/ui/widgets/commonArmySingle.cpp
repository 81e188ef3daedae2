/*
 * Fills the cell of one troop type from armyDesRead and, if a remaining number is given, sets that
 * beside the total. initData drives the order: showWhole undoes the layout of an earlier showLeft,
 * the total is written, and showLeft then rearranges the pair. The two share alone_, which is
 * filled only while the pair is shown. Parts that were not found are null, hence the checks.
 */
#include "ui/widgets/commonArmySingle.h"

#include "base/text/colours.h"
#include "base/text/format.h"
#include "state/descriptions/armyDesRead.h"
#include "ui/nodes/soldierPictures.h"
#include "ui/viewClass.h"

REGISTER_VIEW(commonArmySingle)

commonArmySingle::commonArmySingle(engine::Body body) : baseView(furnished(std::move(body), "commonArmySingle")) {
    if (left_) left_->setVisible(false);
    setStarVisible(false);
}

void commonArmySingle::initData(const Troop& troop) {
    if (name_) name_->setText(armyDesRead::getName(troop.id));
    if (picture_) worldMapDefine::showOncePainted(*picture_, armyDesRead::getIcon(troop.id), 1);
    if (level_) level_->setFrame(armyDesRead::getLvImg(troop.id));
    const int war = armyDesRead::getWarLv(troop.id);
    if (warMark_) warMark_->setVisible(war > 0);
    if (warText_) warText_->setVisible(war > 0), warText_->setText(std::to_string(war));
    // Comes before the new total, so that a reused cell starts from the count's own place and
    // colour. Otherwise showLeft would save the shifted ones as if they were the original.
    showWhole();
    setArmyNum(formatnumberthousands(troop.num));
    if (left_) left_->setVisible(troop.snum.has_value());
    if (left_ && count_ && troop.snum) showLeft(*troop.snum);
}

void commonArmySingle::showWhole() {
    if (!alone_) return;
    count_->setPosition(alone_->position);
    count_->setColour(alone_->colour);
    alone_.reset();
}

/// "12/40": both in one line, where the count stands.
void commonArmySingle::showLeft(int64_t left) {
    alone_ = {count_->position(), count_->colour()};
    setArmyNum("\u200E/" + count_->text());  // the mark keeps the stroke before the number
    count_->setColour(COLOR3::WHITE);
    left_->setText(formatnumberthousands(left));
    left_->setColour(left == 0 ? colours::missing : COLOR3::WHITE);
    const engine::Vec2 count = count_->position(), before = left_->position();
    // The count is measured with its stroke already in the text. If it hangs by its right side, it
    // stays and left_ goes to its left edge: a count at x 200, 50 wide, puts left_ at 150.
    // Otherwise left_ stays and the count follows after its width.
    if (count_->anchor().x > 0.5f) left_->setPosition({count.x - count_->size().w, before.y});
    else count_->setPosition({before.x + left_->size().w, count.y});
}

void commonArmySingle::setStarVisible(bool visible) {
    if (star_) star_->setVisible(visible);
}
void commonArmySingle::setNameColor(engine::Colour colour) {
    if (name_) name_->setColour(colour);
}
void commonArmySingle::setNumColor(engine::Colour colour) {
    if (count_) count_->setColour(colour);
}
void commonArmySingle::setArmyNum(std::string_view text) {
    if (count_) count_->setText(text);
}
void commonArmySingle::hideLine() {
    if (line_) line_->setVisible(false);
}
