// Frames pushed over a loopback WebSocket: through the layer, and read in a loop by the bare library.

#include "engine/net/Socket.h"

#include <atomic>
#include <benchmark/benchmark.h>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/write.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/websocket.hpp>
#include <thread>

namespace asio = boost::asio;
namespace beast = boost::beast;
using asio::ip::tcp;

namespace {

// One iteration stands for this many frames; the item counts below turn the time into frames per
// second.
constexpr uint32_t framesATurn = 20000;

// Opens one WebSocket and pushes frames of one size as fast as they are taken.
class Pusher
{
public:
    explicit Pusher(size_t size) : thread([this, size] { Run(size); }) {}
    // Waits for Run, which ends only once the client has spoken or gone. The client therefore has
    // to be declared after the pusher, so that it is destroyed first.
    ~Pusher() { thread.join(); }

    uint16_t Port() const { return acceptor.local_endpoint().port(); }

private:
    void Run(size_t size)
    {
        beast::websocket::stream<tcp::socket> stream(acceptor.accept());
        stream.accept();

        // The first byte of a frame by the WebSocket protocol: a final frame with binary data.
        // Frames from a server carry no mask.
        std::string frame{'\x82'};
        // Lengths below 126 fit in one byte. Longer ones take the marker 126 and two bytes, high
        // one first: 200 becomes 126, 0, 200. This form reaches up to 65535.
        if (size < 126)
            frame += static_cast<char>(size);
        else
            frame += {126, static_cast<char>(size >> 8), static_cast<char>(size)};
        frame.append(size, 'x');
        std::string block;
        // Many frames go out in one write, so that the sender holds up the reader less. With 64
        // bytes a frame takes 66, and 3972 of them fill the block.
        while (block.size() < 256 << 10)
            block += frame;
        // Until the client says something, which is its farewell.
        boost::system::error_code error;
        while (!error && stream.next_layer().available(error) == 0)
            asio::write(stream.next_layer(), asio::buffer(block), error);
    }

    asio::io_context context;
    tcp::acceptor acceptor{context, {asio::ip::address_v4::loopback(), 0}};
    // Declared last, so that the acceptor is already listening when the thread starts to use it.
    std::thread thread;
};

void BareLibrary(benchmark::State& state, size_t size)
{
    Pusher pusher(size);
    asio::io_context context;
    beast::websocket::stream<tcp::socket> stream(context);
    stream.next_layer().connect({asio::ip::address_v4::loopback(), pusher.Port()});
    stream.handshake("localhost", "/");
    beast::flat_buffer buffer;
    for (auto turn : state)
        for (uint32_t frame = 0; frame < framesATurn; ++frame)
        {
            // Reading appends to the buffer, so the frame before has to be cleared away.
            buffer.clear();
            stream.read(buffer);
            benchmark::DoNotOptimize(buffer.cdata().data());
        }
    state.SetItemsProcessed(state.iterations() * framesATurn);
}

void Layer(benchmark::State& state, size_t size)
{
    Pusher pusher(size);
    // The counters stand before the socket and so outlive it, because its callback refers to them.
    std::atomic<uint32_t> turns = 0;
    uint32_t frames = 0;
    Socket socket = Socket::WebSocket(*Uri::Parse("ws://127.0.0.1:" + std::to_string(pusher.Port())));
    socket.Open({.received = [&](std::string_view bytes) {
        benchmark::DoNotOptimize(bytes.data());
        if (++frames % framesATurn == 0)
        {
            ++turns;
            turns.notify_one();
        }
    }});
    // Connecting and the first turn are left out of the measured time.
    turns.wait(0);
    uint32_t seen = turns;
    for (auto turn : state)
    {
        turns.wait(seen);
        // Steps by one instead of taking the current count, so each iteration stands for one turn.
        // If seen is 3 and turns is already 5, two iterations pass without waiting and the third
        // waits.
        ++seen;
    }
    state.SetItemsProcessed(state.iterations() * framesATurn);
}

}

BENCHMARK_CAPTURE(Layer, 64, 64)->Name("Frame64/layer")->UseRealTime();
BENCHMARK_CAPTURE(BareLibrary, 64, 64)->Name("Frame64/bare")->UseRealTime();
BENCHMARK_CAPTURE(Layer, 200, 200)->Name("Frame200/layer")->UseRealTime();
BENCHMARK_CAPTURE(BareLibrary, 200, 200)->Name("Frame200/bare")->UseRealTime();
BENCHMARK_CAPTURE(Layer, 4096, 4096)->Name("Frame4096/layer")->UseRealTime();
BENCHMARK_CAPTURE(BareLibrary, 4096, 4096)->Name("Frame4096/bare")->UseRealTime();
