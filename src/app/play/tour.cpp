#include "app/common/helpers/panels.h"
#include "app/play/command.h"
#include "app/play/steps.h"

namespace play {
namespace {
const Command opening("open", "PANEL [JSON]", [](Words& words) {
    const std::string name = words.word(), record = words.rest();
    const auto value = engine::Value::parse(record.empty() ? "null" : record);
    if (!value) return error("no JSON at " + engine::Value::faultOf(record));
    const auto view = VeskDOpenPanel(name, *value);
    step();
    return view ? Answer() : error("no screen is called " + name);
});
}  // namespace
}  // namespace play
