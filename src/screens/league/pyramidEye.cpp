#include "screens/league/pyramidEye.h"

#include "engine/action/action.h"
#include "engine/render/render.h"
#include "engine/scene/part.h"

using engine::delay, engine::forever, engine::moveTo, engine::Node, engine::sequence;

static void holdLids(Node& eye, Node& upperLid, Node& lowerLid) {
    for (Node* lid : {&upperLid, &lowerLid}) lid->stopActions();
    if (eye.find("eye_cliperNode")) return;
    const auto lids = engine::create<engine::ClipNode>();
    lids->name = "eye_cliperNode";
    lids->setShape(engine::create<engine::Sprite>("pinnacleOpening"));
    for (Node* lid : {&upperLid, &lowerLid}) lids->add(lid->detach());
    eye.add(lids, 1);
}

void pyramidEye::open(Node& eye, Node& upperLid, Node& lowerLid) {
    constexpr float opened = 27;
    holdLids(eye, upperLid, lowerLid);
    for (auto [lid, height] : {std::pair{&upperLid, opened}, {&lowerLid, -opened}})
        lid->run(forever(sequence(
            {moveTo(0.05f, {0, 0}), moveTo(0.05f, {0, height}), delay(0.4f), moveTo(0.1f, {0, 0}), moveTo(0.1f, {0, height}), delay(4)})));
    Node& pupil = engine::part(eye, "Sprite_eye");
    pupil.stopActions();
    pupil.run(forever(sequence({moveTo(0.1f, {-4, 2}), delay(0.5f), moveTo(0.1f, {0, -4}), delay(0.5f), moveTo(0.1f, {2, 2}), delay(4)})));
}

void pyramidEye::close(Node& eye, Node& upperLid, Node& lowerLid) {
    holdLids(eye, upperLid, lowerLid);
    for (Node* lid : {&upperLid, &lowerLid}) lid->run(moveTo(0.2f, {0, 0}));
}
