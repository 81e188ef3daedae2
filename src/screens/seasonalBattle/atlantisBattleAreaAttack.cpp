/*
 * Shows the call to the palace with a title, a tip and two films, one at Node_effect and one on
 * the button. The constructor sets everything up, and the button leads to the palace.
 * atlantisBattleAreaOpen opens this panel by name when its own motion reaches the end.
 */
#include "base/text/i18n.h"
#include "engine/animation/animation.h"
#include "screens/seasonalBattle/battleNews.h"
#include "state/seasonalBattle/battleMap.h"
#include "ui/activities/atlantisWarUtil.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/nodeSets.h"
#include "ui/touchBaseView.h"
#include "ui/viewClass.h"

using engine::Text;

/// Calls to the palace.
class atlantisBattleAreaAttack : public touchBaseView {
public:
    atlantisBattleAreaAttack() : touchBaseView("atlantisBattleAreaAttack") {
        VeskDCreatAnimation("atlantisBattleAreaAttack", *layoutRoot(), false);
        child<engine::Image>("Image_title").setFrame(VeskDGetImageNameByLang("frame_shmc_qzzc_%s.png"));
        child<Text>("Text_tip").setText(i18n("atlantiswar_text_0175"));
        auto& go = child<engine::Button>("Button_go");
        addFilm(child("Node_effect"), "sp_zdtc_001.usm");
        // With additive blending, black in the film adds nothing, so the button shows through it.
        addFilm(go, "G_sp_zdtc_002.usm").setBlend(engine::Blend::Additive);
        leadTo(go, [] { atlantisWarUtil::jumpToBuild(atlantisMap::palace); });
    }

private:
    // Centres the film by the size that the place has now: 200 by 80 gives {100, 40}. The returned
    // reference outlives the local one because the place holds the film as its child.
    static engine::Movie& addFilm(engine::Node& place, std::string_view name) {
        const auto film = engine::Movie::load(name, true);
        film->setPosition({place.size().w / 2, place.size().h / 2});
        place.add(film);
        film->play();
        return *film;
    }
};

REGISTER_VIEW(atlantisBattleAreaAttack)
