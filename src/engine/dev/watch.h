#pragma once
#include "engine/object/fn.h"
#include "engine/object/object.h"

namespace engine {
/// Hears of files that were written, renamed into place or removed below a folder, once for each burst of changes.
class FileWatch : public Object {
public:
    using Files = std::vector<std::string>;  // paths from the folder on
    FileWatch(std::string folder, Fn<const Files&> changed);
    ~FileWatch() override;

private:
    void watchFolder(const std::string& relative);
    void look();

    std::string root_;
    Fn<const Files&> changed_;
    int events_;
    std::map<int, std::string> folders_;
    std::set<std::string> waiting_;
};
}  // namespace engine
