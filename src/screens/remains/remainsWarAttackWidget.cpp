#include "screens/remains/remainsWarAttackWidget.h"

#include "base/text/i18n.h"
#include "engine/text/text.h"
#include "state/remains/anchorDef.h"
#include "ui/viewClass.h"

REGISTER_VIEW(remainsWarAttackWidget)

using engine::Text;

remainsWarAttackWidget::remainsWarAttackWidget(engine::Body body) : baseView(std::move(body)) {}

void remainsWarAttackWidget::open(const engine::Value&) {
    updateAttackInfo({.attacker = "Sami", .target = "Lina", .status = gQueueTargetStatusType::attacking});
}

void remainsWarAttackWidget::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_REMAINS_WAR_ATTACK_INFO>(this, [this](auto& report) { updateAttackInfo(report.data); });
}

void remainsWarAttackWidget::updateAttackInfo(const RemainsAttack& attack) {
    const bool isRally = attack.status == gQueueTargetStatusType::massing;
    child<Text>("Text_attack")
        .setText(i18n(isRally ? "remains_text_rally" : "remains_text_attack", {{"attacker", attack.attacker}, {"target", attack.target}}));
}
