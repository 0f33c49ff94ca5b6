#pragma once

#include "framework/client/logic/streams/SerializeTypes.h"

#include <string>

namespace Qel::Corvane::Logic {

// Reads a list of values in order. Past the end, and for values of another kind, it throws DataError.
class StreamReader
{
public:
    explicit StreamReader(Value data = {}) { SetReadStream(std::move(data)); }
    void SetReadStream(Value data, size_t position = 0)
    {
        readData = std::move(data);
        currentItem = position;
    }

    size_t Count() const { return readData.Size(); }
    const Value& PeekNext() const { return readData.At(currentItem); }
    const Value& ReceiveNext()
    {
        const Value& value = PeekNext();
        currentItem++;
        return value;
    }
    // Through the codec of the type if it has one.
    template <class T>
    T ReceiveNext()
    {
        return FromStream<T>(ReceiveNext());
    }
    // False, and the target as it was, at the end.
    template <class T>
    bool DeSerialize(T& target)
    {
        if (currentItem >= Count())
            return false;
        target = ReceiveNext<T>();
        return true;
    }

private:
    Value readData;
    size_t currentItem = 0;
};

}
