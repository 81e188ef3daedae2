/*
 * Shows the alliance's slogan and lets it be rewritten in place. The screen is in one of two
 * states, reading with the edit button or writing with the save button, and changeBtn() switches
 * the four widgets together. Saving goes back to reading at once, and the answer then fills the
 * text from the alliance's record.
 */
#include "engine/widget/widgets.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/allianceSetting.h"
#include "ui/panels/asking.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

/// The setting of the slogan that everybody reads on the alliance's card. The old one stands until the new one is accepted.
class changeSloganNode : public baseView {
public:
    explicit changeSloganNode(engine::Body body = "changeSloganNode");

private:
    void initData();
    void changeBtn(bool showEdit);
    void btnEditClickCallBack();
    void btnSaveClickCallBack();

    Asking change_;
    bool wasRefused_ = false;  // then the field keeps his words
    engine::Text& slogan_ = child<engine::Text>("Text_slogan");
    engine::EditBox& field_ = child<engine::EditBox>("TextField_edit");
    engine::Button& edit_ = child<engine::Button>("Button_edit");
    engine::Button& save_ = child<engine::Button>("Button_save");
};

REGISTER_VIEW(changeSloganNode)

changeSloganNode::changeSloganNode(engine::Body body) : baseView(furnished(std::move(body), "changeSloganNode")) {
    onPress(edit_, [this] { btnEditClickCallBack(); });
    onPress(save_, [this] { btnSaveClickCallBack(); });
    field_.onEvent([](engine::EditBox::Event event) {
        if (event == engine::EditBox::Event::Began) VeskDPlaySound();
    });
    changeBtn(true);
    initData();
}

void changeSloganNode::initData() { slogan_.setText(VeskDGetCtrl<allianceMgr>().getAlliance().value_or(Alliance()).manifesto); }

void changeSloganNode::changeBtn(bool showEdit) {
    setUsable(edit_, showEdit);
    setUsable(save_, !showEdit);
    slogan_.setVisible(showEdit);
    field_.setVisible(!showEdit);
}

void changeSloganNode::btnEditClickCallBack() {
    changeBtn(false);
    // The field starts from the slogan on show, except after a refusal, when the rejected words
    // are still in it and can be mended.
    if (!wasRefused_) field_.setText(slogan_.text());
    field_.open();
}

void changeSloganNode::btnSaveClickCallBack() {
    changeBtn(true);
    // Must follow changeBtn(true), which has just made this button usable. It stays off until the
    // answer, so no second edit begins while a request is open.
    setUsable(edit_, false);
    // The words are copied at the press, and the request does not depend on the field afterwards.
    change_.ask([words = field_.text()] { VeskDGetCtrl<allianceSetting>().reqModifyManifesto(words); },
                [this](bool accepted) {
                    wasRefused_ = !accepted;
                    setUsable(edit_, true);
                    initData();
                });
}
