/*
 * Builds the fortress screen: the constructor clones one card per fortress from a layout template
 * and wires the buttons that open the details, the sum of the buffs and the heroes' factors.
 * fitToScreen then spreads the cards according to the panel's height, and onEnterPanel asks the
 * controller for the data.
 */
#include "screens/army/militaryFortress/militaryFortressMainView.h"

#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/army/militaryFortress/campTotalBuffView.h"
#include "screens/army/militaryFortress/fortressDetailView.h"
#include "screens/army/militaryFortress/heroFactorDetailView.h"
#include "state/army/militaryFortressCtrl.h"
#include "state/army/militaryFortressRead.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/dialogs.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(militaryFortressMainView)

using engine::Button, engine::part;

militaryFortressMainView::militaryFortressMainView() : basePanel("militaryFortressMainView") {
    auto& title = widget<commonFramTitle>("Top_CCS_commonFramTitle");
    title.setTitle(i18n("fortress_name_01"));
    title.setBtnHelpClickCallBack(showFortressHelp);
    allBuffs_.setTitle(i18n("fortress_text_01"));
    allBuffs_.onClick([] {
        VeskDPlaySound();
        engine::create<campTotalBuffView>()->show();
    });
    part<Button>(factors_, "Button_Military").onClick([] {
        VeskDPlaySound();
        engine::create<heroFactorDetailView>()->show();
    });
    auto& factorsTitle = part<engine::Text>(factors_, "Text_Military");
    factorsTitle.setText(i18n("fortress_title_04"));
    VeskDSetTextWidthHeight(factorsTitle, {130, 40});
    VeskDCreatAnimation("militaryFortressMainView", *layoutRoot());
    child("Image_duskCastle").setVisible(false);  // the fortresses would cover it
    template_.setVisible(false);
    // Fortresses are numbered from 1, and the last number is included.
    for (int fortess = 1; fortess <= militaryFortressRead::fortessCount; ++fortess) addFortress(fortess);
}

void militaryFortressMainView::addFortress(int fortessType) {
    // The template is already hidden at this point, so the copy has to be switched on.
    auto card = template_.clone();
    card->setVisible(true);
    part<engine::Text>(*card, "Text_Name").setText(i18n(militaryFortressRead::getFortessTitle(fortessType)));
    part<engine::Image>(*card, "Image_Warframe").setFrame(militaryFortressRead::getFortessIcon(fortessType));
    auto& open = part<Button>(*card, "Button_OpenDetail");
    open.tag = fortessType;
    open.onClick([fortessType] {
        VeskDPlaySound();
        const auto detail = engine::create<fortressDetailView>();
        detail->initData(fortessType);
        detail->show();
    });
    centre_.add(card);
}

void militaryFortressMainView::fitToScreen() {
    constexpr float usual = 960, lowScreenY = 735, aboveAndBelow = 310, wide = 280, least = 370, most = 480;
    const float height = getPanelOffsetHeight();
    // What is left of the height is split in two and kept between 370 and 480: a height of 960
    // gives 325, raised to 370; 1200 gives 445; 1300 gives 495, cut to 480.
    const float pitch = std::clamp((height - aboveAndBelow) / 2, least, most);
    centre_.setScale(height > usual ? 1.08f : 1);
    VeskDautoSortPos(centre_, 2, GridAlign::Centred, engine::Size{wide, pitch}, !VeskDFIsRA());
    // Moves with the height: at 960 this is (480 - 335) / 2 = 72.5.
    allBuffs_.setPosition({allBuffs_.position().x, (height / 2 - 335) / 2});
    if (height < usual) factors_.setPosition({factors_.position().x, lowScreenY});
}

void militaryFortressMainView::onEnterPanel() { VeskDGetCtrl<militaryFortressCtrl>().reqMilitaryFortessInit(); }
