/*
 * Puts an object's name, id and index before the text and passes the line on with its level.
 */
#include "game/objects/bases/ObjectLog.h"

namespace Qel::ObjectLog {

void Write(LogTools::Level level, const CoreObject& object, std::string_view text)
{
    // GetName runs whatever the level, so a plain BaseObject throws here.
    LogTools::WriteIfOn(level, "{0} id->{1} index->{2} {3}", object.GetName(), object.GetId(),
                        object.GetIndex(), text);
}

void Write(LogTools::Level level, const CoreObject& object, std::string_view text, std::string_view detail)
{
    LogTools::WriteIfOn(level, "{0} id->{1} index->{2} {3} {4}", object.GetName(), object.GetId(),
                        object.GetIndex(), text, detail);
}

}
