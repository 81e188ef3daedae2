/*
 * Offers one tick box for each gem filter, in two columns, with a button that ticks or clears them
 * all. The constructor builds the boxes from a hidden sample and ticks those stored earlier.
 * Changes are gathered in the boxes and a flag; on leaving, the ticked set is stored and
 * announced.
 */
#include "screens/warGems/wargemSettingView.h"

#include "base/records/heroes.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/warGems/gemParts.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(wargemSettingView)

wargemSettingView::wargemSettingView() : touchBaseView("wargemSettingView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("gem_title_01"));
    auto& ok = child<engine::Button>("Button_ok");
    ok.setTitle(i18n("common_text_204"));
    onPress(ok, [this] { closePanel(); });
    onPress(all_, [this] {
        // Set here directly, so the choice is stored on leaving whether or not setChecked reports
        // a change.
        changeState = true;
        selectAll = !selectAll;
        updateBtn();
        for (engine::CheckBox* box : tableGemType) box->setChecked(selectAll);
    });
    initData();
    updateBtn();
}

void wargemSettingView::initData() {
    constexpr float lineHeight = 70;
    auto& sample = child<engine::CheckBox>("CheckBox_select");
    sample.setVisible(false);
    const auto filters = wargemResRead::getGemBgFiler();
    // Two boxes share a line, and an odd last one takes a line of its own: 5 filters make 3 lines
    // and a height of 230, or the list's own height if that is greater.
    const float rows = std::ceil(float(filters.size()) / 2), height = std::max(list_.size().h, lineHeight * rows + 20);
    list_.setContentSize({list_.size().w, height}, engine::ScrollView::Hold::Start);
    // The first stands on the left in both reading directions; the sample, where a line begins.
    const float column = list_.size().w / 2, left = sample.position().x - (VeskDFIsRA() ? column : 0);
    for (size_t i = 0; i < filters.size(); ++i) {
        const auto copy = sample.clone();
        auto* box = dynamic_cast<engine::CheckBox*>(copy.get());
        if (!box) return;
        // The sample was hidden above, so its copy has to be shown again.
        box->setVisible(true);
        // Tags count from 1 like the stored indexes; box i carries i + 1, and the ticking below
        // subtracts the 1 again.
        box->tag = int64_t(i) + 1;
        // The whole-number division i / 2 gives the line and i % 2 the column. Box 2 starts the
        // second line, with its y at 105 below the top of the content.
        box->setPosition({left + column * float(i % 2), height - lineHeight * (float(i / 2) + 0.5f)});
        VeskDSetTextWidthHeight(engine::part<engine::Text>(*box, "Text_select"), {160, 60}).setText(i18n(filters[i].name));
        box->onChange([this](bool) {
            VeskDPlaySound();
            changeState = true;
        });
        list_.content().add(copy);
        tableGemType.push_back(box);
    }
    // A stored index beyond the present filters is passed over.
    for (const auto& mark : gemCtrl().getGemFilerData())
        if (mark.index <= int(tableGemType.size())) tableGemType[size_t(mark.index - 1)]->setChecked(true);
}

void wargemSettingView::updateBtn() {
    // The button names what its next tap does: clear all after selecting all, or the reverse.
    all_.setFrames(selectAll ? buttonFrames::refuse : buttonFrames::step);
    all_.setTitle(i18n(selectAll ? "gem_btn_02" : "common_text_404"));
}

void wargemSettingView::onExitPanel() {
    // Without a change, nothing is stored and no message goes out, so listeners needn't rebuild.
    if (!changeState) return;
    std::set<int> ticked;
    for (const engine::CheckBox* box : tableGemType)
        if (box->checked()) ticked.insert(int(box->tag));
    // Stored before the message is sent, so whoever hears it can already read the new choice.
    gemCtrl().setGemFilerData(std::move(ticked));
    VeskDSendMessage(MESSAGE_UI_WARGEM_FILER_SETTING{});
}
