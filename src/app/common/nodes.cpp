#include "app/common/nodes.h"

#include "app/common/textRules.h"
#include "engine/render/render.h"
#include "engine/widget/widgets.h"

using namespace engine;

void VeskDDeviceFitOffset(Node& target, float height) {
    const float more = screenSize().h - height;
    const Node* layout = target.find("ccsView", true);
    for (const Ref<Node>& child : (layout ? *layout : target).children()) {
        for (std::string_view part : VeskDStringSplit(child->name, "_")) {
            const Vec2 at = child->position();
            const Size size = child->size();
            if (part == "Top") child->setPosition({at.x, at.y + more});
            if (part == "Center") child->setPosition({at.x, at.y * screenSize().h / height});
            if (part == "Size") child->setSize({size.w, size.h + more});
            if (part == "ySize") child->setSize({size.w + more, size.h});
            if (auto* image = dynamic_cast<Image*>(child.get()); image && part == "Tile") image->setTiled(true);
        }
    }
}

float VeskDGetAutoHeightLabel(Text& label, std::optional<float> width) {
    label.setFit(Fit::Wrap, {width.value_or(label.size().w), 0});
    return label.drawnSize().h;
}

void VeskChangeButtonImage(Button& button, std::string_view frame) { button.setFrames(frame); }

static Ref<ClipNode> circleClip(float radius) {
    auto circle = create<Shapes>();
    circle->circle({0, 0}, radius, {});
    auto clip = create<ClipNode>();
    clip->setShape(circle);
    return clip;
}

Ref<ClipNode> VeskDClipCircleImg(Node& picture, std::optional<float> radius) {
    auto clip = circleClip(radius.value_or(picture.size().w / 2));
    clip->setPosition(picture.position());
    if (Node* parent = picture.parent()) parent->add(clip, picture.z());
    clip->add(picture.detach());
    picture.setPosition({0, 0});
    return clip;
}

Ref<ClipNode> VeskDClipCircleImg(std::string_view frame, std::optional<float> radius) {
    auto sprite = create<Sprite>(frame);
    auto clip = circleClip(radius.value_or(sprite->size().w / 2));
    clip->add(sprite);
    return clip;
}
