#include "app/common/nodes/effects.h"

#include "app/common/core/chance.h"
#include "engine/action/action.h"
#include "engine/layout/layout.h"
#include "engine/widget/widgets.h"

using namespace engine;

static Ref<Node> makeParticles(const EffectPiece& piece, bool removeWhenDone) {
    auto particles = Particles::load(piece.plist);
    particles->setFollow(piece.posType);
    particles->setTotal(piece.tp ? piece.tp : static_cast<int>(particles->total() * piece.tpScale));
    particles->setRemoveWhenDone(removeWhenDone);
    particles->name = piece.name;
    if (piece.delay > 0) {
        particles->stop();
        particles->run(sequence({delay(piece.delay), call([raw = particles.get()] { raw->restart(); })}));
    }
    return particles;
}

static Ref<Node> makeFilm(std::string_view pattern, int last, float seconds) {
    auto sprite = create<Sprite>();
    sprite->run(forever(animate(pattern, 1, last, seconds)));
    return sprite;
}

Ref<Node> VeskDCreateEffectNode(const std::vector<EffectPiece>& pieces, bool isAutoRemoveOnfinish) {
    auto effect = create<Node>();
    for (const EffectPiece& piece : pieces) {
        const Ref<Node> part = !piece.plist.empty()      ? makeParticles(piece, isAutoRemoveOnfinish)
                               : !piece.fileName.empty() ? loadLayout(piece.fileName)
                                                         : makeFilm(piece.imgName, piece.imagNum, 1 / piece.fNum);
        if (!part) continue;
        part->setPosition(piece.pos);
        part->setScale(piece.scale);
        part->setRotation(piece.rotate);
        if (piece.blendOne) part->setBlend(Blend::Additive);
        part->setCull(piece.autocull);
        effect->add(part, piece.zorder);
    }
    return effect;
}

void VeskDResetEffectTime(Particles& target, float time) {
    constexpr int restarting = -2;
    target.Node::stop(restarting);
    target.run(forever(sequence({delay(time), call([raw = &target] { raw->restart(); })})), restarting);
}

void VeskDCreateFireEffectNode(Node& left, Node& right) {
    for (Node* side : {&left, &right}) {
        side->add(VeskDCreateEffectNode({
                      {.plist = "et_flame1_display.plist", .pos = {33.78f, 41.28f}, .scale = Vec2(1.5f)},
                      {.plist = "et_flame2_display.plist", .pos = {34.25f, 70.5f}, .scale = Vec2(2.5f)},
                      {.plist = "et_flame3_display.plist", .pos = {36.07f, 106.15f}},
                  }),
                  2);
    }
}

void VeskDRechargeBtnEffect(Node& button, float scale, float offsetX) {
    if (button.find("effect_recharge_button", true)) return;
    auto& shine = button.add(makeFilm("dh_chongzhisc_%.2d.png", 15, 0.1f), 2);
    shine.name = "effect_recharge_button";
    shine.setScale({scale, 2});
    shine.setPosition({button.size().w / 2 + offsetX, button.size().h / 2 + 4});
}

Ref<Node> VeskDGetFightingEffect(bool isShowEffect) {
    auto mark = create<Node>();
    const auto addSword = [&](const char* frame, float side) -> Node& {
        auto& sword = mark->add(create<Sprite>(frame));
        sword.setAnchor({side, 0});
        sword.setPosition({side ? 61 : -61, 0});
        return sword;
    };
    const auto strike = [raw = mark.get()] {
        if (Node* sparks = raw->find("et_node", true)) return restartParticles(*sparks);
        const std::vector<EffectPiece> sparks{{.plist = "et_kegongdatx_02.plist", .pos = {0, 50}},
                                              {.plist = "et_kegongdatx_03.plist", .pos = {0, 50}}};
        raw->add(VeskDCreateEffectNode(sparks)).name = "et_node";
    };
    const auto swing = [](float degrees, Fn<> atStrike) {
        return forever(sequence({rotateTo(7 / 12.f, degrees), rotateTo(1 / 12.f, 0), call(std::move(atStrike)), delay(4 / 3.f)}));
    };
    addSword("image_kegongdatx_special_01.png", 0).run(swing(-40, isShowEffect ? Fn<>(strike) : Fn<>([] {})));
    addSword("image_kegongdatx_special_02.png", 1).run(swing(36.5f, [] {}));
    return mark;
}

Ref<Node> VeskDGetFightingEffectNew() {
    auto mark = create<Node>();
    mark->add(makeFilm("dh_GQ_ALPHA_%02d.png", 40, 1 / 15.f));
    return mark;
}

JetFire::JetFire(bool isFlipX)
    : flame_(add(create<Sprite>(), 1)),
      sparks_(add(VeskDCreateEffectNode({{.plist = "et_dixintanxian_02.plist", .pos = {0, -30}, .scale = Vec2(1.4f)}}), 2)) {
    if (isFlipX) setScale({-1, 1});
    flame_.setAnchor({0.5f, 0});
    flame_.setPosition({0, -64});
    constexpr const char* pictures = "dh_dxtanxian_%02d.png";
    const int first = static_cast<int>(VeskDGetRandNum(1, 2, 12)[0]);  // two beside each other differ
    flame_.run(forever(sequence({animate(pictures, first, 12, 0.1f), animate(pictures, 1, first - 1, 0.1f)})));
    flame_.setOpacity(0);
    sparks_.setVisible(false);
}

void JetFire::fadeIn(float time) {
    flame_.run(together({fadeTo(time, 255), scaleTo(time, 1)}));
    sparks_.setVisible(true);
}

void JetFire::fadeOut(float time) {
    flame_.run(sequence({fadeTo(time, 0), scaleTo(1 / 60.f, Vec2(1, 0.2f))}));
    sparks_.setVisible(false);
}

Ref<JetFire> VeskDGetCommonJetFireNode(bool isFlipX) { return create<JetFire>(isFlipX); }

void VeskDFadeINOUT(Node& target, BlinkOptions options) {
    const Action out = fadeTo(options.fadeOut, options.endOpacity * 255), in = fadeTo(options.fadeIn, options.beginOpacity * 255);
    constexpr int blinking = -1;
    target.stop(blinking);
    target.run(forever(sequence({out, delay(options.delay), in, delay(options.delay)})), blinking);
}

Ref<Node> VeskDCreateDiamondNode(float width, bool isAct, std::string_view imgName) {
    constexpr float pieceWidth = 115;
    const int count = static_cast<int>(std::ceil(width / 2 / pieceWidth));
    const float overlap = count > 1 ? (pieceWidth * count - width / 2) / (count - 1) : 0;
    auto diamond = create<Node>();
    // The lower right edge, three times more: mirrored, and above.
    const struct {
        Vec2 at;
        float flip;
    } edges[] = {{{0, 0}, 1}, {{0, 0}, -1}, {{width / 2, width / 4}, -1}, {{-width / 2, width / 4}, 1}};
    for (auto& [at, flip] : edges) {
        auto& edge = diamond->add(create<Node>());
        edge.setPosition(at);
        edge.setScale({flip, 1});
        for (int i = 0; i < count; ++i) {
            auto& piece = edge.add(create<Sprite>(imgName));
            piece.setAnchor({0, 0});
            piece.setPosition({(pieceWidth - overlap) * i, -width / 4 + (pieceWidth - overlap) / 2 * i});
            if (isAct) piece.run(forever(animate("bluelight_%d.png", 1, 5, 0.4f)));
        }
    }
    return diamond;
}

Ref<Node> VeskDCreateActionDiamondNode(float maxWidth, bool isAct, std::optional<Colour> color, float opacity) {
    const float side = maxWidth / 2;
    const int count = static_cast<int>(std::ceil(side / 115));
    auto diamond = create<Node>();
    std::vector<Panel*> edges;
    // Lower right, lower left, upper left, upper right: each a box that shows as much of its line as it is large.
    const struct {
        Vec2 anchor;
        float flip;
    } places[] = {{{0, 0.5f}, 1}, {{0, 0.5f}, -1}, {{1, 0}, 1}, {{1, 0}, -1}};
    for (auto& [anchor, flip] : places) {
        auto& edge = diamond->add(create<Panel>());
        edge.setClip(true);
        edge.setAnchor(anchor);
        edge.setScale({flip, 1});
        edge.setSize(isAct ? Size{0, 0} : Size{side, side});
        for (int i = 0; i < count; ++i) {
            auto& line = edge.add(create<Sprite>("light_border.png"));
            line.setAnchor({0, 0});
            line.setPosition({114.5f * i, 56.f * i});
            if (color) line.setColour(*color);
            line.setOpacity(opacity);
        }
        edges.push_back(&edge);
    }
    if (isAct)
        diamond->run(forever(tween(2, 0, side, [edges](float grown) {
            for (Panel* edge : edges) edge->setSize({grown, grown});
        })));
    return diamond;
}

Ref<Node> VeskDCreateEllipseRunNode(std::string_view img, float length, float width, bool isCW, float speed) {
    return VeskDCreateEllipseRunNode(create<Sprite>(img), length, width, isCW, speed);
}
Ref<Node> VeskDCreateEllipseRunNode(const Ref<Node>& img, float length, float width, bool isCW, float speed) {
    auto track = create<Node>();
    auto& runner = track->add(img);
    runner.setPosition({length, 0});
    runner.run(forever(moveRound(2 / speed, {0, 0}, {length, width}, 0, isCW ? -360 : 360)));
    return track;
}

Ref<Sprite> VeskDCreateTroopNode(std::string_view imgName) {
    auto sprite = create<Sprite>(imgName);
    sprite->setOpacity(0);
    const float angle = VeskDGetRandNum(1, 0, 90)[0], dim = VeskDGetRandNum(1, 5, 10)[0] * 25.5f;
    const auto twinkle = forever(together({rotateBy(2, 60), sequence({fadeTo(1, dim), fadeTo(1, 255)})}));
    sprite->run(sequence({fadeTo(0.5f, 255), call([raw = sprite.get(), angle, twinkle] {
                              raw->setRotation(angle);
                              raw->run(twinkle);
                          })}));
    return sprite;
}

static bool shines(const Node& node) {
    const bool isNamed = node.name == "G" || node.name.starts_with("G_");
    return isNamed && (dynamic_cast<const Sprite*>(&node) || dynamic_cast<const Particles*>(&node));
}

void VeskDMixtureGLONEByParent(Node& target) {
    for (const Ref<Node>& child : target.children()) {
        VeskDMixtureGLONEByParent(*child);
        if (shines(*child)) VeskDMixtureGLONE(*child);
    }
}

void VeskDMixtureGLONEByParentEx(Node& target, const engine::Fn<Node&>& shining) {
    for (const Ref<Node>& child : target.children()) {
        if (const Node& node = *child; typeid(node) == typeid(Node)) VeskDMixtureGLONEByParentEx(*child, shining);
        if (!shines(*child)) continue;
        VeskDMixtureGLONE(*child);
        shining(*child);
    }
}
