#include "screens/seasonalWar/roundKingdoms.h"

#include "base/text/colours.h"
#include "base/text/textRules.h"
#include "engine/action/action.h"
#include "engine/scene/part.h"
#include "engine/text/text.h"
#include "screens/alliance/allianceFlag.h"
#include "state/player/lordInfoCtrl.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/arrange.h"
#include "ui/panels/panels.h"
#include "ui/timers.h"

using engine::Movie;
using engine::Node;
using engine::part;
using engine::Vec2;

namespace {
constexpr const char* flagAnimation = "atlantisFlagAnimation";
constexpr Vec2 flagRest{0, 130};  // over the middle of its place
constexpr float flagScale = 0.8f;
}  // namespace

void showMovie(Movie& movie, bool shown) {
    movie.setVisible(shown);
    if (shown) movie.play();
    else movie.setPaused(true);
}

roundKingdoms::roundKingdoms(Node& hub) : baseView(hub) {
    constexpr engine::Size cell{180, 200};
    constexpr float otherScale = 0.85f;
    Node &list = child("Node_KingdomList"), &single = child("Node_KingdomSingle");
    for (size_t i = 0; i < count; ++i) {
        places_[i] = &list.add(single.clone());
        places_[i]->setVisible(true);
    }
    VeskDautoSortPos(list, 3, GridAlign::FromLeft, cell);
    for (Node* place : places_)
        if (place != places_[own]) place->setScale(otherScale);

    flags_ = VeskDCreateCSBNode(flagAnimation);
    child("Node_FlagAnimation").add(flags_);
    for (Movie* movie : {&sand_, &backdrop_, &front_}) movie->setLoop(false);
    for (Movie* glow : glows_) glow->setBlend(engine::Blend::Additive);
    sand_.onEnd([this] {
        showMovie(sand_, false);
        meet();
    });
    front_.onEnd([this] { showMovie(front_, false); });
    backdrop_.onEnd([this] {
        showMovie(backdrop_, false);
        VeskDResetCsbAnimation(flagAnimation, *flags_, 0);
        child("Node_FlagAnimation").setVisible(false);
        isPlaying_ = false;
        entered_();
    });
}

void roundKingdoms::fitToScreen() {
    constexpr float drawnFor = 1136;
    backdrop_.setScale(std::max(1.f, engine::screenSize().h / drawnFor));
    for (Node* part : std::initializer_list<Node*>{&sand_, &backdrop_, &front_})
        part->setPosition({part->position().x, engine::screenSize().h / 2});
    Node& meeting = child("Node_FlagAnimation");
    meeting.setPosition({meeting.position().x, (engine::screenSize().h - meeting.size().h) / 2});
}

void roundKingdoms::showKingdoms(const std::vector<Kingdom>& kingdoms) {
    constexpr engine::Colour gold = colours::value, white{255, 255, 255};
    const int64_t ownKid = VeskDGetCtrl<lordInfoCtrl>().getMapSourceKid();
    size_t others = 0;
    for (const Kingdom& kingdom : kingdoms) {
        const bool isOwn = kingdom.kid == ownKid;
        if (!isOwn && others == count - 1) continue;
        const size_t other = isOwn ? 0 : ++others;
        Node& place = *places_[isOwn ? own : other <= own ? other - 1 : other];
        auto& name = part<engine::Text>(place, "Text_KindomName");
        name.setText(serviceFunctions::getKingdomFormatName(kingdom.kingdomName, kingdom.kid));
        name.setColour(isOwn ? gold : white);
        allianceDesRead::getFlagWithParticle(kingdom.flag, part(place, "Node_Flag"));
        allianceDesRead::getFlagWithParticle(kingdom.flag, part(*flags_, isOwn ? "Node_Mine" : "Node_" + std::to_string(other)));
    }
}

void roundKingdoms::showGlows(bool shown) {
    for (Movie* glow : glows_) showMovie(*glow, shown);
}

void roundKingdoms::playEntry(engine::Fn<> entered) {
    entered_ = std::move(entered);
    isPlaying_ = true;
    showGlows(false);
    showMovie(sand_, true);
    flyAway();
}

/// First the names go, then the flags, the own one last.
void roundKingdoms::flyAway() {
    constexpr float ownDelay = 0.25f, otherDelay = 1 / 24.f, fades = 0.15f, flies = 0.5f;
    const Vec2 goal = fightPanel_.toWorld(flagRest);
    float delayed = 0;
    for (Node* place : places_) {
        const float delay = place == places_[own] ? ownDelay : delayed;
        if (place != places_[own]) delayed += otherDelay;
        part(*place, "Node_OtherUI").run(engine::sequence({engine::delay(delay), engine::fadeTo(fades, 0)}));
        part(*place, "Node_Flag")
            .run(engine::sequence({engine::delay(delay),
                                   engine::together({engine::moveTo(flies, place->toLocal(goal)).ease(engine::Ease::QuadIn),
                                                     engine::scaleTo(flies, flagScale / 2)}),
                                   engine::call([place] { place->setVisible(false); })}));
    }
}

void roundKingdoms::meet() {
    constexpr float frontDelay = 0.1f;
    showMovie(backdrop_, true);
    child("Node_FlagAnimation").setVisible(true);
    VeskDCreatAnimation(flagAnimation, *flags_, false);
    VeskDCreateDelayTimer(
        id(), [this] { showMovie(front_, true); }, frontDelay);
}

void roundKingdoms::resetPlaces() {
    if (isPlaying_) return;
    for (Node* place : places_) {
        Node &label = part(*place, "Node_OtherUI"), &flag = part(*place, "Node_Flag");
        place->setVisible(true);
        for (Node* moved : {&label, &flag}) {
            moved->stopActions();
            moved->setOpacity(255);
        }
        flag.setPosition(flagRest);
        flag.setScale(flagScale);
    }
    showGlows(true);
}
