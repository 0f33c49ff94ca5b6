#pragma once

#include "framework/client/logic/map/ChessNotices.h"

#include <functional>

namespace Qel::Corvane::Logic {

// The notices of one frame of the map-block service. It is read on the network thread and raised on the main
// thread. A notice that cannot be read, or whose listener throws, is logged and costs only itself.
class ChessBatch
{
public:
    // Turns packed bytes into an array, or throws DataError.
    using Decoder = std::function<Value(std::string_view packed)>;

    ChessBatch(std::string_view packed, const Decoder& decode);

    void Raise(ChessDataListener& listener) const;

private:
    void ReadNotice(uint8_t code, const Value& data, int64_t time);

    std::vector<std::function<void(ChessDataListener& listener)>> notices;
};

}
