#include "screens/city/construction/buildCreateScrollSingle.h"

#include "state/descriptions/buildDescribeRead.h"
#include "ui/viewClass.h"

REGISTER_VIEW(buildCreateScrollSingle)

buildCreateScrollSingle::buildCreateScrollSingle(engine::Body body) : baseView(furnished(std::move(body), "buildCreateScrollSingle")) {}

void buildCreateScrollSingle::initData(const buildLogic::Buildable& entry) {
    tableSingleData = entry;
    name_.setText(buildDescribeRead::getName(entry.bid));
    icon_.setFrame(buildDescribeRead::getIcon(entry.bid));
    icon_.setGrey(!entry.iscanbuild);
    lock_.setVisible(!entry.iscanbuild);
}
