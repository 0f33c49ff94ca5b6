/*
 * Unpacks a batch of map notices into typed records and later plays them to a listener. The
 * constructor decodes the envelopes, and ReadNotice builds a record for each and stores it with
 * the handler it is meant for; Raise then calls these in the order in which they were read.
 * Reading and raising are guarded notice by notice, so one that fails is logged and the rest go
 * on.
 */
#include "framework/client/logic/map/ChessBatch.h"

#include "engine/base/Log.h"
#include "framework/core/LogTools.h"

namespace Qel::Corvane::Logic {

namespace {

// The values are the codes in the envelopes and also index the names in GuardNotice, so both lists
// must keep the same order.
enum class ChessNotice : uint8_t
{
    OnMessage,
    OnMoveData,
    OnUpdateData,
    OnDestroyData,
    OnCreateData,
    OnBatchData,
    OnSingleNode
};

template <class Step>
void GuardNotice(ChessNotice code, Step step)
{
    static constexpr std::string_view names[] = {"OnMessage",     "OnMoveData",   "OnUpdateData",
                                                 "OnDestroyData", "OnCreateData", "OnBatchData",
                                                 "OnSingleNode"};
    if (!RunGuarded("map notice", step))
        LogTools::Error("[ Chess ] {0}", names[size_t(code)]);
}

}

ChessBatch::ChessBatch(std::string_view packed, const Decoder& decode)
{
    // An envelope holds the code, the packed bytes and perhaps a time; with two entries the time
    // is 0.
    const auto readEnvelope = [&](const Value& envelope) {
        if (envelope.IsNil() || envelope.At(1).IsNil())
            return;
        const uint8_t code = envelope.At(0).ToByte();
        const auto bytes = envelope.At(1).BytesView();
        const int64_t time = envelope.Size() > 2 ? envelope.At(2).ToInt64() : 0;
        // Must come before the cast and the name lookup: 6 is the last code that passes, 7 is
        // logged and skipped.
        if (code > uint8_t(ChessNotice::OnSingleNode))
            return LogTools::Error("[ Chess ] Notice Event is error:{0}", code);
        GuardNotice(ChessNotice(code), [&] {
            // The payload is packed on its own, so it is decoded a second time, while the envelope
            // that owns the bytes is still alive.
            ReadNotice(code, decode({reinterpret_cast<const char*>(bytes.data()), bytes.size()}), time);
        });
    };
    RunGuarded("map notices", [&] {
        const Value envelopes = decode(packed);
        for (const Value& envelope : envelopes.Items())
            RunGuarded("map notice envelope", readEnvelope, envelope);
    });
}

void ChessBatch::ReadNotice(uint8_t code, const Value& data, int64_t time)
{
    using Listener = ChessDataListener;
    const auto notice = ChessNotice(code);
    // Handler and record share the type Record, so a mismatched pair does not compile. The stored
    // function owns its record.
    const auto add = [&]<class Record>(void (Listener::*handler)(const Record&), Record record) {
        notices.push_back([notice, handler, record = std::move(record)](Listener& listener) {
            GuardNotice(notice, [&] { (listener.*handler)(record); });
        });
    };
    switch (notice)
    {
    case ChessNotice::OnMessage:
        return add(&Listener::OnMessage, ReceiveMessage(data, time));
    case ChessNotice::OnMoveData:
        return add(&Listener::OnMoveData, MoveData(data, time));
    case ChessNotice::OnUpdateData:
        return add(&Listener::OnUpdateData, UpdateData(data, time));
    case ChessNotice::OnDestroyData:
        return add(&Listener::OnDestroyData, DestroyData(data, time));
    case ChessNotice::OnCreateData:
        return add(&Listener::OnCreateData, ChessSingleData(data, time));
    case ChessNotice::OnBatchData:
        // Each object becomes a create notice of its own with the batch's time: three objects, one
        // of them nil, give two notices.
        for (const Value& object : data.Items())
            if (!object.IsNil())
                GuardNotice(notice, [&] { ReadNotice(uint8_t(ChessNotice::OnCreateData), object, time); });
        return;
    case ChessNotice::OnSingleNode:
        return add(&Listener::OnSingleNode, UpdateNode(data));
    }
}

void ChessBatch::Raise(ChessDataListener& listener) const
{
    // Nothing is used up, so the same batch can be raised again.
    for (const auto& notice : notices)
        notice(listener);
}

}
