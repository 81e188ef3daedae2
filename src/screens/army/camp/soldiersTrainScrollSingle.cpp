#include "screens/army/camp/soldiersTrainScrollSingle.h"

#include "base/constants/armyDef.h"
#include "base/constants/queueTypeDef.h"
#include "state/army/armyCtrl.h"
#include "state/descriptions/armyDesRead.h"
#include "state/queues/queueCtrl.h"
#include "ui/nodes/animations.h"
#include "ui/viewClass.h"

REGISTER_VIEW(soldiersTrainScrollSingle)

soldiersTrainScrollSingle::soldiersTrainScrollSingle(engine::Body body)
    : baseView(furnished(std::move(body), "soldiersTrainScrollSingle")) {}

void soldiersTrainScrollSingle::initData(const armyLogic::Trainable& entry, int type) {
    const auto& army = VeskDGetCtrl<armyCtrl>();
    const int warLevel = armyDesRead::getWarLv(entry.armyid);
    const bool promotable = army.isCanPromote(entry.armyid) || army.isCanWearWarframe(entry.armyid);
    const bool isTrap = type == TRAIN_TYPE::TRAP, shines = !isTrap && entry.isStarArmy && entry.iscantrain;
    name_.setText(armyDesRead::getName(entry.armyid));
    level_.setFrame(isTrap ? armyDesRead::getTrapLvImg(entry.armyid) : armyDesRead::getLvImg(entry.armyid));
    icon_.setFrame(armyDesRead::getIcon(entry.armyid, true));
    icon_.setPosition({0, isTrap ? 4.f : 0.f});
    icon_.setGrey(!entry.iscantrain);
    lock_.setVisible(!entry.iscantrain);
    promotes_.setVisible(entry.iscantrain && promotable && !VeskDGetCtrl<queueCtrl>().queryQueue(gQueueTypeDef::prompt_army));
    war_.setVisible(entry.iscantrain && warLevel > 0);
    warLevel_.setText(std::to_string(warLevel));
    if (shines && star_.children().empty())
        if (const auto light = VeskDCreatAnimation("animationTrainStar")) star_.add(light);
    star_.setVisible(shines);
}
