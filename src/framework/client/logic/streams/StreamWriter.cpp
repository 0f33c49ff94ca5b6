/*
 * Fills pooled lists of values up to a fixed length and writes them out as one MessagePack array,
 * head first.
 */
#include "framework/client/logic/streams/StreamWriter.h"

#include "engine/base/Log.h"
#include "engine/base/values/MessagePack.h"

namespace Qel::Corvane::Logic {

StreamWriter::Holder StreamWriter::Get(uint8_t maxLength)
{
    // The pool is never destroyed, so a holder released during program exit still finds it.
    static auto& pool = *new Pool<StreamWriter>;
    Holder writer = pool.Take();
    writer->Clear();
    writer->maxLength = maxLength;
    return writer;
}

void StreamWriter::SendNext(Value value)
{
    if (values.size() < maxLength)
        values.push_back(std::move(value));
    else
        ::Log::Error("StreamWriter max is {0}", maxLength);
}

void StreamWriter::Packet(std::string& out)
{
    MessagePack::WriteArrayHead(values.size(), out);
    for (const Value& value : values)
        MessagePack::Write(value, out);
}

}
