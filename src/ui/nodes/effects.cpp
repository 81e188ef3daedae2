#include "ui/nodes/effects.h"

#include "base/chance.h"
#include "engine/action/action.h"
#include "engine/layout/layout.h"
#include "engine/scene/overlaps.h"
#include "engine/widget/widgets.h"

static engine::Ref<engine::Node> makeParticles(const EffectPiece& piece, bool removeWhenDone) {
    auto particles = engine::Particles::load(piece.plist);
    particles->setFollow(piece.posType);
    particles->setTotal(piece.tp ? piece.tp : static_cast<int>(particles->total() * piece.tpScale));
    particles->setRemoveWhenDone(removeWhenDone);
    particles->name = piece.name;
    if (piece.delay > 0) {
        particles->stop();
        particles->run(engine::sequence({engine::delay(piece.delay), engine::call([raw = particles.get()] { raw->restart(); })}));
    }
    return particles;
}

static engine::Ref<engine::Node> makeFilm(std::string_view pattern, int last, float seconds) {
    auto sprite = engine::create<engine::Sprite>();
    sprite->run(engine::forever(engine::animate(pattern, 1, last, seconds)));
    return sprite;
}

engine::Ref<engine::Node> VeskDCreateEffectNode(const std::vector<EffectPiece>& pieces, bool isAutoRemoveOnfinish) {
    auto effect = engine::create<engine::Node>();
    for (const EffectPiece& piece : pieces) {
        const engine::Ref<engine::Node> part = !piece.plist.empty()      ? makeParticles(piece, isAutoRemoveOnfinish)
                                               : !piece.fileName.empty() ? engine::loadLayout(piece.fileName)
                                                                         : makeFilm(piece.imgName, piece.imagNum, 1 / piece.fNum);
        if (!part) continue;
        part->setPosition(piece.pos);
        part->setScale(piece.scale);
        part->setRotation(piece.rotate);
        if (piece.blendOne) part->setBlend(engine::Blend::Additive);
        part->setCull(piece.autocull);
        effect->add(part, piece.zorder);
    }
    return effect;
}

void VeskDResetEffectTime(engine::Particles& target, float time) {
    constexpr int restarting = -2;
    target.Node::stop(restarting);
    target.run(engine::forever(engine::sequence({engine::delay(time), engine::call([raw = &target] { raw->restart(); })})), restarting);
}

void VeskDCreateFireEffectNode(engine::Node& left, engine::Node& right) {
    for (engine::Node* side : {&left, &right}) {
        side->add(VeskDCreateEffectNode({
                      {.plist = "et_flame1_display.plist", .pos = {33.78f, 41.28f}, .scale = engine::Vec2(1.5f)},
                      {.plist = "et_flame2_display.plist", .pos = {34.25f, 70.5f}, .scale = engine::Vec2(2.5f)},
                      {.plist = "et_flame3_display.plist", .pos = {36.07f, 106.15f}},
                  }),
                  2);
    }
}

void VeskDRechargeBtnEffect(engine::Node& button, float scale, float offsetX) {
    if (button.find("effect_recharge_button", true)) return;
    auto& shine = button.add(makeFilm("dh_chongzhisc_%.2d.png", 15, 0.1f), 2);
    shine.name = "effect_recharge_button";
    shine.setScale({scale, 2});
    shine.setPosition({button.size().w / 2 + offsetX, button.size().h / 2 + 4});
}

engine::Ref<engine::Node> VeskDGetFightingEffect(bool isShowEffect) {
    auto mark = engine::create<engine::Node>();
    const auto addSword = [&](const char* frame, float side) -> engine::Node& {
        auto& sword = mark->add(engine::create<engine::Sprite>(frame));
        sword.setAnchor({side, 0});
        sword.setPosition({side ? 61 : -61, 0});
        return sword;
    };
    const auto strike = [raw = mark.get()] {
        if (engine::Node* sparks = raw->find("et_node", true)) return engine::restartParticles(*sparks);
        const std::vector<EffectPiece> sparks{{.plist = "et_kegongdatx_02.plist", .pos = {0, 50}},
                                              {.plist = "et_kegongdatx_03.plist", .pos = {0, 50}}};
        raw->add(VeskDCreateEffectNode(sparks)).name = "et_node";
    };
    const auto swing = [](float degrees, engine::Fn<> atStrike) {
        return engine::forever(engine::sequence({engine::rotateTo(7 / 12.f, degrees), engine::rotateTo(1 / 12.f, 0),
                                                 engine::call(std::move(atStrike)), engine::delay(4 / 3.f)}));
    };
    addSword("image_kegongdatx_special_01.png", 0).run(swing(-40, isShowEffect ? engine::Fn<>(strike) : engine::Fn<>([] {})));
    addSword("image_kegongdatx_special_02.png", 1).run(swing(36.5f, [] {}));
    return mark;
}

engine::Ref<engine::Node> VeskDGetFightingEffectNew() {
    auto mark = engine::create<engine::Node>();
    mark->add(makeFilm("dh_GQ_ALPHA_%02d.png", 40, 1 / 15.f));
    return mark;
}

JetFire::JetFire(bool isFlipX)
    : jet_(add(engine::create<engine::Node>(), 1)),
      sparks_(add(VeskDCreateEffectNode({{.plist = "et_dixintanxian_02.plist", .pos = {0, -30}, .scale = engine::Vec2(1.4f)}}), 2)) {
    if (isFlipX) setScale({-1, 1});
    engine::setOverlaps(*this);  // the flame its bowl, and both the scenery behind them
    jet_.setPosition({0, -64});
    jet_.setOpacity(0);
    sparks_.setVisible(false);
    auto& bowl = jet_.add(engine::create<engine::Sprite>("mastery_brazier"));
    bowl.setPosition({0, 6});
    bowl.setScale(0.85f);
    auto& flame = jet_.add(engine::create<engine::Sprite>());
    flame.setAnchor({0.5f, 0});
    constexpr const char* pictures = "dh_dxtanxian_%02d.png";
    const int first = static_cast<int>(VeskDGetRandNum(1, 2, 12)[0]);  // two beside each other differ
    flame.run(
        engine::forever(engine::sequence({engine::animate(pictures, first, 12, 0.1f), engine::animate(pictures, 1, first - 1, 0.1f)})));
}

void JetFire::fadeIn(float time) {
    jet_.run(engine::together({engine::fadeTo(time, 255), engine::scaleTo(time, 1)}));
    sparks_.setVisible(true);
}

void JetFire::fadeOut(float time) {
    jet_.run(engine::sequence({engine::fadeTo(time, 0), engine::scaleTo(1 / 60.f, engine::Vec2(1, 0.2f))}));
    sparks_.setVisible(false);
}

engine::Ref<JetFire> VeskDGetCommonJetFireNode(bool isFlipX) { return engine::create<JetFire>(isFlipX); }

void VeskDFadeINOUT(engine::Node& target, BlinkOptions options) {
    const engine::Action out = engine::fadeTo(options.fadeOut, options.endOpacity * 255),
                         in = engine::fadeTo(options.fadeIn, options.beginOpacity * 255);
    constexpr int blinking = -1;
    target.stop(blinking);
    target.run(engine::forever(engine::sequence({out, engine::delay(options.delay), in, engine::delay(options.delay)})), blinking);
}

engine::Ref<engine::Node> VeskDCreateDiamondNode(float width, bool isAct, std::string_view imgName) {
    constexpr float pieceWidth = 115;
    const int count = static_cast<int>(std::ceil(width / 2 / pieceWidth));
    const float overlap = count > 1 ? (pieceWidth * count - width / 2) / (count - 1) : 0;
    auto diamond = engine::create<engine::Node>();
    // The lower right edge, three times more: mirrored, and above.
    const struct {
        engine::Vec2 at;
        float flip;
    } edges[] = {{{0, 0}, 1}, {{0, 0}, -1}, {{width / 2, width / 4}, -1}, {{-width / 2, width / 4}, 1}};
    for (auto& [at, flip] : edges) {
        auto& edge = diamond->add(engine::create<engine::Node>());
        edge.setPosition(at);
        edge.setScale({flip, 1});
        for (int i = 0; i < count; ++i) {
            auto& piece = edge.add(engine::create<engine::Sprite>(imgName));
            piece.setAnchor({0, 0});
            piece.setPosition({(pieceWidth - overlap) * i, -width / 4 + (pieceWidth - overlap) / 2 * i});
            if (isAct) piece.run(engine::forever(engine::animate("bluelight_%d.png", 1, 5, 0.4f)));
        }
    }
    return diamond;
}

engine::Ref<engine::Node> VeskDCreateActionDiamondNode(float maxWidth, bool isAct, std::optional<engine::Colour> color, float opacity) {
    const float side = maxWidth / 2;
    const int count = static_cast<int>(std::ceil(side / 115));
    auto diamond = engine::create<engine::Node>();
    std::vector<engine::Panel*> edges;
    // Lower right, lower left, upper left, upper right: each a box that shows as much of its line as it is large.
    const struct {
        engine::Vec2 anchor;
        float flip;
    } places[] = {{{0, 0.5f}, 1}, {{0, 0.5f}, -1}, {{1, 0}, 1}, {{1, 0}, -1}};
    for (auto& [anchor, flip] : places) {
        auto& edge = diamond->add(engine::create<engine::Panel>());
        edge.setClip(true);
        edge.setAnchor(anchor);
        edge.setScale({flip, 1});
        edge.setSize(isAct ? engine::Size{0, 0} : engine::Size{side, side});
        for (int i = 0; i < count; ++i) {
            auto& line = edge.add(engine::create<engine::Sprite>("light_border.png"));
            line.setAnchor({0, 0});
            line.setPosition({114.5f * i, 56.f * i});
            if (color) line.setColour(*color);
            line.setOpacity(opacity);
        }
        edges.push_back(&edge);
    }
    if (isAct)
        diamond->run(engine::forever(engine::tween(2, 0, side, [edges](float grown) {
            for (engine::Panel* edge : edges) edge->setSize({grown, grown});
        })));
    return diamond;
}

engine::Ref<engine::Node> VeskDCreateEllipseRunNode(std::string_view img, float length, float width, bool isCW, float speed) {
    return VeskDCreateEllipseRunNode(engine::create<engine::Sprite>(img), length, width, isCW, speed);
}
engine::Ref<engine::Node> VeskDCreateEllipseRunNode(const engine::Ref<engine::Node>& img, float length, float width, bool isCW,
                                                    float speed) {
    auto track = engine::create<engine::Node>();
    auto& runner = track->add(img);
    runner.setPosition({length, 0});
    runner.run(engine::forever(engine::moveRound(2 / speed, {0, 0}, {length, width}, 0, isCW ? -360 : 360)));
    return track;
}

engine::Ref<engine::Sprite> VeskDCreateTroopNode(std::string_view imgName) {
    auto sprite = engine::create<engine::Sprite>(imgName);
    sprite->setOpacity(0);
    const float angle = VeskDGetRandNum(1, 0, 90)[0], dim = VeskDGetRandNum(1, 5, 10)[0] * 25.5f;
    const auto twinkle =
        engine::forever(engine::together({engine::rotateBy(2, 60), engine::sequence({engine::fadeTo(1, dim), engine::fadeTo(1, 255)})}));
    sprite->run(engine::sequence({engine::fadeTo(0.5f, 255), engine::call([raw = sprite.get(), angle, twinkle] {
                                      raw->setRotation(angle);
                                      raw->run(twinkle);
                                  })}));
    return sprite;
}

static bool shines(const engine::Node& node) {
    const bool isNamed = node.name == "G" || node.name.starts_with("G_");
    return isNamed && (dynamic_cast<const engine::Sprite*>(&node) || dynamic_cast<const engine::Particles*>(&node));
}

void VeskDMixtureGLONEByParent(engine::Node& target) {
    for (const engine::Ref<engine::Node>& child : target.children()) {
        VeskDMixtureGLONEByParent(*child);
        if (shines(*child)) VeskDMixtureGLONE(*child);
    }
}

void VeskDMixtureGLONEByParentEx(engine::Node& target, const engine::Fn<engine::Node&>& shining) {
    for (const engine::Ref<engine::Node>& child : target.children()) {
        if (const engine::Node& node = *child; typeid(node) == typeid(engine::Node)) VeskDMixtureGLONEByParentEx(*child, shining);
        if (!shines(*child)) continue;
        VeskDMixtureGLONE(*child);
        shining(*child);
    }
}
