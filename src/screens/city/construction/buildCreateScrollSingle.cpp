#include "app/game/buildPanels/buildCreateScrollSingle.h"

#include "app/game/viewClass.h"
#include "state/texts/buildDescribeRead.h"

REGISTER_VIEW(buildCreateScrollSingle)

buildCreateScrollSingle::buildCreateScrollSingle(engine::Body body) : baseView(furnished(std::move(body), "buildCreateScrollSingle")) {}

void buildCreateScrollSingle::initData(const buildLogic::Buildable& entry) {
    tableSingleData = entry;
    name_.setText(buildDescribeRead::getName(entry.bid));
    icon_.setFrame(buildDescribeRead::getIcon(entry.bid));
    icon_.setGrey(!entry.iscanbuild);
    lock_.setVisible(!entry.iscanbuild);
}
