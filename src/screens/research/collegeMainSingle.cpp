#include "screens/research/collegeMainSingle.h"

#include "base/constants/technologyDef.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/scene/part.h"
#include "state/descriptions/collegeDesRead.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/nodes/effects.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panels.h"
#include "ui/playerFacts.h"
#include "ui/sound.h"

collegeMainSingle::collegeMainSingle() : baseView("collegeMainSingle") {
    btnStudy.onClick([this] { tapped(); });
    setEffectVisible(false);
}

void collegeMainSingle::initData(std::string_view category) {
    node().name = type = category;
    const collegeDesRead::Title look = collegeDesRead::getTypeTitleIcon(category);
    icon_.setFrame(look.icon);
    ground_.setFrame(look.base);
    name_.setText(look.title);
    unlock();
}

std::string collegeMainSingle::whyClosed() const {
    for (const auto& [bid, level] : collegeDesRead::getTechTypeBuild(type)) {
        if (VeskDGetBuildLv(bid) >= level) continue;
        if (type == TECHNOLOGY_ATTR::soldier) return i18n("common_text_3296", {{"build", i18n("common_text_3129")}});
        return bid == BUILDID::CASTLE ? i18n("common_text_3868", {{"lv", level}}) : i18n("common_text_4039");
    }
    return {};
}

bool collegeMainSingle::unlock() {
    const bool isOpen = whyClosed().empty();
    lock_.setVisible(!isOpen);
    icon_.setGrey(!isOpen);
    return isOpen;
}

void collegeMainSingle::setScale(float scale) {
    scale_ = scale;
    parts_.setScale(scale);
    btnStudy.setScale(scale);
}

void collegeMainSingle::setEffectVisible(bool visible) {
    for (const char* name : {"Node_studying_bottom", "Node_studying_top"}) {
        engine::Node& effect = engine::part(parts_, name);
        effect.setVisible(visible);
        if (visible) VeskDResetEffectNode(effect);
        else VeskDStopEffectNode(effect);
    }
}

void collegeMainSingle::runFadeInAct(engine::Vec2 place) {
    using namespace engine;
    constexpr float waits = 49 / 60.f, comes = 4 / 60.f, settles = 17 / 60.f, small = 0.7f, overshoot = 0.08f;
    node().setPosition({0, 0});
    btnStudy.setVisible(false);
    node().run(sequence({delay(waits), moveTo(comes, place), call([this] { btnStudy.setVisible(true); })}));
    parts_.setOpacity(0);
    parts_.setScale(small);
    parts_.run(sequence({delay(waits), together({scaleTo(comes, scale_ + overshoot), fadeTo(comes, 255)}), scaleTo(settles, scale_)}));
}

void collegeMainSingle::tapped() {
    VeskDPlaySound();
    const std::string ledTo = mildGuideManager::getVariate("collegeMainSingle").value("collegeType", "");
    if (!ledTo.empty() && ledTo != type) mildGuideManager::clean();
    if (unlock()) VeskDOpenPanel("collegeStudyingView", {{"attr", type}});
    else VeskDShowMsgTip(whyClosed());
}
