#include "framework/client/logic/map/ChessBatch.h"

#include "engine/base/Log.h"
#include "framework/core/LogTools.h"

namespace Qel::Corvane::Logic {

namespace {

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

struct NoticeRaiser
{
    template <class Record>
    void Raise(ChessNotice code, void (ChessDataListener::*handler)(const Record&),
               const Record& record) const
    {
        GuardNotice(code, [&] { (listener.*handler)(record); });
    }

    using enum ChessNotice;
    void operator()(const ReceiveMessage& n) const { Raise(OnMessage, &ChessDataListener::OnMessage, n); }
    void operator()(const MoveData& n) const { Raise(OnMoveData, &ChessDataListener::OnMoveData, n); }
    void operator()(const UpdateData& n) const { Raise(OnUpdateData, &ChessDataListener::OnUpdateData, n); }
    void operator()(const DestroyData& n) const
    {
        Raise(OnDestroyData, &ChessDataListener::OnDestroyData, n);
    }
    void operator()(const ChessSingleData& n) const
    {
        Raise(OnCreateData, &ChessDataListener::OnCreateData, n);
    }
    void operator()(const UpdateNode& n) const { Raise(OnSingleNode, &ChessDataListener::OnSingleNode, n); }

    ChessDataListener& listener;
};

}

ChessBatch::ChessBatch(std::string_view packed, const Decoder& decode)
{
    const auto readEnvelope = [&](const Value& envelope) {
        if (envelope.IsNil() || envelope.At(1).IsNil())
            return;
        const uint8_t code = envelope.At(0).ToByte();
        const auto bytes = envelope.At(1).BytesView();
        const int64_t time = envelope.Size() > 2 ? envelope.At(2).ToInt64() : 0;
        if (code > uint8_t(ChessNotice::OnSingleNode))
            return LogTools::Error("[ Chess ] Notice Event is error:{0}", code);
        GuardNotice(ChessNotice(code), [&] {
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
    switch (ChessNotice(code))
    {
    case ChessNotice::OnMessage:
        return notices.push_back(ReceiveMessage(data, time));
    case ChessNotice::OnMoveData:
        return notices.push_back(MoveData(data, time));
    case ChessNotice::OnUpdateData:
        return notices.push_back(UpdateData(data, time));
    case ChessNotice::OnDestroyData:
        return notices.push_back(DestroyData(data, time));
    case ChessNotice::OnCreateData:
        return notices.push_back(ChessSingleData(data, time));
    case ChessNotice::OnBatchData:
        for (const Value& object : data.Items())
            if (!object.IsNil())
                GuardNotice(ChessNotice::OnBatchData,
                            [&] { notices.push_back(ChessSingleData(object, time)); });
        return;
    case ChessNotice::OnSingleNode:
        return notices.push_back(UpdateNode(data));
    }
}

void ChessBatch::Raise(ChessDataListener& listener) const
{
    for (const auto& notice : notices)
        std::visit(NoticeRaiser{listener}, notice);
}

}
