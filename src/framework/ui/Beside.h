#pragma once

#include "engine/base/text/Format.h"
#include "engine/tree/SceneObject.h"

namespace Qel {

// Another component on a widget's own object, looked up at first use.
template <class T>
class Beside
{
public:
    // Null when the object has none.
    T* Find(const Component& widget)
    {
        if (!found)
            found = widget.Object().template Find<T>();
        return found.Get();
    }
    // Adds one when the object has none.
    T& FindOrAdd(const Component& widget)
    {
        if (!found)
            found = widget.Object().template FindOrAdd<T>();
        return *found;
    }
    // Throws when the object has none, so the bind fails and is logged with the widget's name.
    T& Get(const Component& widget)
    {
        if (T* there = Find(widget))
            return *there;
        throw DataError(::Format("{0} on \"{1}\" needs a {2} beside it", widget.Type().name,
                                 widget.Object().Name(), ComponentType::Of<T>().name));
    }

private:
    Ref<T> found;
};

// The target of a widget's field; throws when the field is not set.
template <class T>
T& Required(const Ref<T>& reference, std::string_view field)
{
    if (T* there = reference.Get())
        return *there;
    throw DataError(::Format("\"{0}\" is not set", field));
}

}
