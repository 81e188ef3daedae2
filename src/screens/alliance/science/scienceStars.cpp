#include "screens/alliance/science/scienceStars.h"

#include "engine/action/action.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/mirroring.h"

namespace {
constexpr const char *filledStar = "icon_star1_01.png", *emptyStar = "icon_star1_02.png", *effectName = "shine";

engine::Ref<engine::Node> starFlickEffect() {
    using namespace engine;
    auto star = create<Sprite>("Image_alliance_twinkleStar.png");
    const auto sparks =
        VeskDCreateEffectNode({{.plist = "et_alliance_twinkleStar_01.plist"}, {.plist = "et_alliance_twinkleStar_02.plist"}});
    sparks->setPosition({star->size().w / 2, star->size().h / 2});
    star->add(sparks);
    star->run(forever(sequence({fadeTo(1, 0), delay(0.2f), fadeTo(1, 255), delay(0.2f)})));
    return star;
}

engine::Ref<engine::Node> starHightLightEffect() {
    return VeskDCreateEffectNode({{.plist = "et_alliance_shiningStar_01.plist", .scale = engine::Vec2(1.2f)},
                                  {.plist = "et_alliance_shiningStar_02.plist", .scale = engine::Vec2(0.996f)}});
}

void putOn(engine::Node& star, const engine::Ref<engine::Node>& effect) {
    effect->name = effectName;
    effect->setPosition({star.size().w / 2, star.size().h / 2});
    star.add(effect, 1);
}
}  // namespace

float ScienceStars::placeOf(int number) const { return first_.position().x + VeskDFSign(-apart_ * float(number - 1)); }

void ScienceStars::show(int filled, int most, Shine shine) {
    if (stars_.empty()) stars_.push_back(&first_);
    while (std::ssize(stars_) < most) {
        const auto copy = first_.clone();
        while (engine::Node* effect = copy->find(effectName)) effect->remove();
        first_.parent()->add(copy);
        copy->setPosition({placeOf(int(stars_.size()) + 1), first_.position().y});
        stars_.push_back(static_cast<engine::Image*>(copy.get()));
    }
    for (int number = 1; engine::Image * star : stars_) {
        while (engine::Node* effect = star->find(effectName)) effect->remove();
        star->setVisible(number <= most);
        star->setFrame(number <= filled ? filledStar : emptyStar);
        if (number <= most && shine == Shine::All) putOn(*star, starHightLightEffect());
        if (number <= most && shine == Shine::Next && number == filled + 1) putOn(*star, starFlickEffect());
        ++number;
    }
}
