#pragma once
#include "state/guide/newPlayerTaskRead.h"
#include "state/realm/realm.h"

/// What a chapter may ask for.
struct TaskKind {
    using Task = newPlayerTaskRead::Task;
    std::string_view ask;
    int64_t (*reached)(const Realm& realm, const Task& task);
    /// He can't further it for a good while with what he has: time would, or what he doesn't own.
    bool (*waits)(const Realm& realm, const Task& task);
    int way;  // of guideRoutes.csv, to where it is done

    static const TaskKind& of(const Task& task);
};
