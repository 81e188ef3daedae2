/*
 * Builds the war technology screen in its constructor: title, running research, the types on a
 * ring and the entrance. Later technology messages make the types update themselves, while the
 * research block listens on its own. The guide looks types up by node name, but gets their buttons
 * only once the panel has begun to fade in.
 */
#include "screens/research/war/warTechView.h"

#include "base/constants/guideDef.h"
#include "base/constants/technologyDef.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/scene/part.h"
#include "screens/research/researchParts.h"
#include "screens/research/war/warResearchBlock.h"
#include "state/guide/guideCtrl.h"
#include "state/research/technologyltCtrl.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/meshEffects.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(warTechView)

warTechView::warTechView() : basePanel("warTechView") {
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_war").setTitle(i18n("common_text_3905"));
    widget<warResearchBlock>("Bottom_Node_studying").follow();
    VeskDCreateShaderEffect("collegeWar", effects_).setBlend(engine::Blend::Additive);  // the light behind the miracle
    placeTypes();
    playEntrance();
}

void warTechView::onMessageListener() {
    VeskDAddMessage<MESSAGE_UPDATE_TECHNOLOGY>(this, [this](auto&) {
        for (const auto& type : types_) type->updateData();
    });
}

void warTechView::onEnterPanel() { VeskDGetCtrl<guideCtrl>().updateGuideModule(gGuideModule::WAR_TECH); }

void warTechView::placeTypes() {
    using namespace WARTECHNOLOGY_ATTR;
    constexpr float radius = 230;
    // A type without a tree is left out and takes no place on the ring.
    for (const std::string_view type : {wartechnology, warbattle, warmilitary, warcommand, warlight})
        if (technologyltCtrl::tree(type))
            child("Center_Node_tech").add(types_.emplace_back(engine::create<warTechTypeSingle>())).initData(type);
    // A second loop, because the angles need the final count: five types stand 72 degrees apart,
    // four 90.
    for (size_t index = 0; index < types_.size(); ++index)
        types_[index]->node().setPosition(placeOnRing(radius, 360 * float(index) / float(types_.size())));
}

void warTechView::playEntrance() {
    using namespace engine;
    // Times below are counted in frames of a sixtieth of a second, so 28 frames take about 0.47
    // seconds.
    constexpr float frame = 1 / 60.f;
    // Sets the opacity to 0 at once, so that a part stays unseen through its delay rather than
    // showing first and then fading in.
    const auto unseen = [this](const char* name) -> Node& {
        Node& part = child(name);
        part.setOpacity(0);
        return part;
    };
    Node& ground = child("Center_Size_Image_bg");
    ground.setScale(1.5f);
    ground.run(scaleTo(28 * frame, 1));
    const auto sparkle = [this] { effects_.add(VeskDCreatAnimation("animationWarTech"), 1); };
    // The sparkle waits for the end of the fade, 16 frames after the start.
    unseen("Image_dx").run(sequence({delay(11 * frame), fadeTo(5 * frame, 255), call(sparkle)}));
    unseen("Image_di").run(sequence({delay(19 * frame), fadeTo(11 * frame, 255)}));
    // Starts after 36 frames, rises to 15 while it fades in, and settles at 0 by frame 52, about
    // 0.87 seconds in.
    unseen("Panel_color")
        .run(sequence({delay(36 * frame), together({moveTo(5 * frame, {0, 15}), fadeTo(5 * frame, 255)}), moveTo(11 * frame, {0, 0})}));
}

// While the panel is still at opacity 0, a known type gives null and the base is not asked. Names
// that match no type go to the base.
engine::Node* warTechView::gameGuide_getTarget(std::string_view itemName) {
    const bool areTypesInSight = engine::part(node(), "Panel_color").opacity() > 0;
    for (const auto& type : types_)
        if (type->node().name == itemName) return areTypesInSight ? &type->Button_touch : nullptr;
    return basePanel::gameGuide_getTarget(itemName);
}
