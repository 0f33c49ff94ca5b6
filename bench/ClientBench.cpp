// Events pushed by the game server: through the whole client, decoded and handed to their owner, and the same
// frames read in a loop by the bare library.

#include "bench/Allocations.h"
#include "framework/client/network/Quorrin.h"
#include "tests/support/Peer.h"

#include <atomic>
#include <benchmark/benchmark.h>
#include <boost/asio/ip/tcp.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/websocket.hpp>

namespace asio = boost::asio;
namespace beast = boost::beast;
using namespace Qel::Corvane;

namespace {

// One iteration of either benchmark is a turn of this many frames, so what a wake-up or a reading
// of the clock costs is spread over 20,000 events.
constexpr uint32_t framesATurn = 20000;
constexpr uint8_t probe = 120;

// More than any run reads.
std::string Flood(size_t size)
{
    // At 20,000 frames a turn, this count lasts for 50,000 turns.
    return "/flood?count=1000000000&size=" + std::to_string(size);
}

void BareLibrary(benchmark::State& state, size_t size)
{
    const Peer server("standin-server", {"--until-stdin-closes"});
    asio::io_context context;
    beast::websocket::stream<asio::ip::tcp::socket> stream(context);
    stream.next_layer().connect({asio::ip::address_v4::loopback(), server.Port("game")});
    stream.handshake("localhost", Flood(size));
    beast::flat_buffer buffer;
    for (auto turn : state)
        for (uint32_t frame = 0; frame < framesATurn; ++frame)
        {
            // A read appends to the buffer, so without this the frames would pile up. Clearing
            // keeps the memory for the next frame.
            buffer.clear();
            stream.read(buffer);
            benchmark::DoNotOptimize(buffer.cdata().data());
        }
    state.SetItemsProcessed(state.iterations() * framesATurn);
}

struct Owner : Network::NamespaceListener
{
    Value OnEvent(uint8_t event, std::span<const Value> parameters) override
    {
        benchmark::DoNotOptimize(event);
        benchmark::DoNotOptimize(parameters.data());
        // One event in 20,000 wakes the benchmark, so that signalling hardly shows in the cost of
        // an event.
        if (++frames % framesATurn == 0)
        {
            ++turns;
            turns.notify_one();
        }
        return {};
    }

    // Only OnEvent touches this count. The waiting thread reads just turns, which is why that one
    // is atomic.
    uint32_t frames = 0;
    std::atomic<uint32_t> turns = 0;
};

void WholeClient(benchmark::State& state, size_t size)
{
    const Peer server("standin-server", {"--until-stdin-closes"});
    // The client is given a pointer to the owner, so the owner is declared first and outlives it.
    Owner owner;
    Network::Quorrin client;
    client.SetApp("", "", "");
    client.Of(probe).listener = &owner;
    // The client's own path becomes the end of the query.
    client.Connect("ws://127.0.0.1:" + std::to_string(server.Port("game")) + Flood(size) + "&path=");
    // The first turn passes before anything is measured, which keeps connecting out of the times
    // and the allocations.
    owner.turns.wait(0);
    uint32_t seen = owner.turns;
    AllocationCount count(state, framesATurn);
    for (auto turn : state)
    {
        // Returns at once if the client is ahead: with seen at 5 and turns at 7, two iterations
        // pass without waiting, so each turn is counted once.
        owner.turns.wait(seen);
        ++seen;
    }
    state.SetItemsProcessed(state.iterations() * framesATurn);
}

}

BENCHMARK_CAPTURE(WholeClient, 64, 64)->Name("Event64/client")->UseRealTime();
BENCHMARK_CAPTURE(BareLibrary, 64, 64)->Name("Event64/bare")->UseRealTime();
BENCHMARK_CAPTURE(WholeClient, 200, 200)->Name("Event200/client")->UseRealTime();
BENCHMARK_CAPTURE(BareLibrary, 200, 200)->Name("Event200/bare")->UseRealTime();
BENCHMARK_CAPTURE(WholeClient, 4096, 4096)->Name("Event4096/client")->UseRealTime();
BENCHMARK_CAPTURE(BareLibrary, 4096, 4096)->Name("Event4096/bare")->UseRealTime();
