#pragma once

#include "engine/base/Result.h"
#include "engine/base/maths/Vectors.h"
#include "engine/view/Painter.h"

#include <memory>
#include <string>

// The one window of the program, with its drawing context; its events become the Input and Screen of the next
// frame.
class Window
{
public:
    enum class Kind
    {
        Visible,
        OffScreen // draws the same picture on a machine without any display
    };
    static Result<std::unique_ptr<Window>> Open(const std::string& title, Vec2i size, Kind kind);
    ~Window();

    // Makes what happened since the last call the input of this frame, and carries out changes of the Screen.
    void Update();
    // The player closed it just now, by its cross or a key of the desktop. It stays open.
    bool IsClosed() const;
    // A signal ends the program.
    bool IsEndWanted() const;

    ::Painter& Painter();
    // Not while it is minimised: then nothing needs to be drawn.
    bool IsSeen() const;
    // Shows the frame, and waits until it is time for the next.
    void Present();

private:
    struct Members;
    explicit Window(std::unique_ptr<Members> members);
    std::unique_ptr<Members> members;
};
