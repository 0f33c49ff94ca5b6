#pragma once

#include "game/records/schema/Schema.h"

// Tasks, and the calendar of the daily sign-in.
namespace project::core::Corvane {

// One day of the calendar.
struct SignTaskInfo
{
    static const Schema& fields();
};

struct SignTaskWrap
{
    static const Schema& fields();
};

struct TaskInfo
{
    static const Schema& fields();
};

struct TaskUserInfo
{
    static const Schema& fields();
};

struct TaskLegionInfo
{
    static const Schema& fields();
};

struct TaskLegionDetail
{
    static const Schema& fields();
};

struct TaskForceDetail
{
    static const Schema& fields();
};

struct TaskTemplateInfo
{
    static const Schema& fields();
};

// The pushed progress of a task.
struct TaskProcessInfo
{
    static const Schema& fields();
};

}
