#include "screens/army/militaryFortress/campDetailSingle.h"

#include "base/constants/heroDef.h"
#include "base/constants/wholeDefine.h"
#include "base/text/i18n.h"
#include "base/text/richText.h"
#include "engine/scene/part.h"
#include "screens/army/militaryFortress/buffScrollView.h"
#include "screens/army/militaryFortress/campHeroDetailBuffView.h"
#include "screens/army/militaryFortress/militaryFortressHeroSelectView.h"
#include "state/army/militaryFortressCtrl.h"
#include "state/army/militaryFortressRead.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/linkedWords.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/heroes/heroLockItem.h"

REGISTER_VIEW(campDetailSingle)

campDetailSingle::campDetailSingle(engine::Body body)
    : basePanel(std::move(body)), buffs_(child("ScrollView_Buff").attach<buffScrollView>()) {
    buffs_.setProportion(0.7f);
    buffs_.setEmptyText(i18n("fortress_text_19"));
    buffs_.list().setScrollable(false);
    constexpr float besideText = 20;
    auto& text = engine::part<engine::Text>(detail_, "Text_ButtonDetail");
    text.setText(i18n("common_text_1720"));
    VeskDDrawTextUnderLine(text);
    const float end = text.position().x - VeskDFSign(text.drawnSize().w / 2 + besideText);
    engine::part(detail_, "Sprite_Detail").setPosition({end, text.position().y});
    detail_.onClick([this] {
        VeskDPlaySound();
        const auto details = engine::create<campHeroDetailBuffView>();
        details->initData(camp_.fortessType, camp_.campType);
        details->show();
    });
}

void campDetailSingle::onMessageListener() {
    VeskDAddMessage<MESSAGE_MILITARY_FORTRESS_REFRESH>(this, [this](auto&) {
        showHeroes();
        showBuffs();
    });
}

void campDetailSingle::initData(const Camp& camp) {
    camp_ = camp;
    const bool isOrderCamp = camp.campType == gMilitaryCampType::ORDER_CAMP;
    child<engine::Image>("icon_camp").setFrame(isOrderCamp ? "frame_fortress_flag_hj.png" : "frame_fortress_flag_cf.png");
    child<engine::Text>("Text_Title").setText(i18n(militaryFortressRead::getCampTitle(camp.campType)));
    child<engine::Text>("Text_Tips").setText(i18n(isOrderCamp ? "fortress_text_02" : "fortress_text_03"));
    showHeroes();
    showBuffs();
}

heroLockItem& campDetailSingle::addPlace() {
    const auto place = engine::create<heroLockItem>();
    const int pos = int(places_.size()) + 1;
    place->setScale(0.7f);
    place->node().setAnchor({0.5f, 0.5f});
    place->setRemoveClick([this, pos](int64_t heroID) { removeHero(pos, heroID); });
    place->setAddClick([this, pos] { chooseHero(pos); });
    heroes_.add(place);
    return *places_.emplace_back(&*place);
}

void campDetailSingle::showHeroes() {
    const auto& buffs = militaryFortressRead::getBuffConfig(camp_.campType, camp_.fortessType);
    const auto& fortress = VeskDGetCtrl<militaryFortressCtrl>();
    for (size_t i = 0; i < std::max(buffs.size(), places_.size()); ++i) {
        heroLockItem& place = i < places_.size() ? *places_[i] : addPlace();
        place.node().setVisible(i < buffs.size());
        if (i >= buffs.size()) continue;
        place.addNameText(militaryFortressRead::getTitleAndValueStr(buffs[i], 0).title);
        const auto hero = fortress.getHeroID(camp_.fortessType, camp_.campType, int(i) + 1);
        place.initData(hero ? gHeroItemLockStyle::have : gHeroItemLockStyle::none, hero.value_or(0));
    }
    VeskDautoSortPos(heroes_, 3, GridAlign::Centred, engine::Size{95, 101}, VeskDFIsRA());
}

void campDetailSingle::showBuffs() {
    constexpr float width = 205, height = 150, leastRow = 30;
    constexpr size_t mostRows = 5;
    const auto buffs = VeskDGetCtrl<militaryFortressCtrl>().getBuffList(camp_.fortessType, camp_.campType);
    buffs_.updateScrollView({width, std::max(height / float(std::max<size_t>(1, buffs.size())), leastRow)}, buffs);
    detail_.setVisible(buffs.size() > mostRows);
}

void campDetailSingle::removeHero(int pos, int64_t heroID) {
    VeskDPlaySound();
    removals_[pos].ask([place = FortressPlace{camp_.fortessType, camp_.campType, pos, heroID}] {
        VeskDGetCtrl<militaryFortressCtrl>().reqMilitaryFortessCancelHero(place);
    });
}

void campDetailSingle::chooseHero(int pos) const {
    VeskDPlaySound();
    if (!VeskDGetCtrl<militaryFortressCtrl>().getChooseHeroList(camp_.fortessType, camp_.campType, pos).empty()) {
        const auto choice = engine::create<militaryFortressHeroSelectView>();
        choice->initData(camp_.campType, camp_.fortessType, pos);
        choice->show();
        return;
    }
    constexpr const char* classes[] = {"common_text_143", "common_text_144", "common_text_145", "common_text_146"};
    VeskDShowMsgTip(i18n("fortress_text_17", {{"var", i18n(classes[militaryFortressRead::getArmyClass(camp_.fortessType) - 1])}}));
}
