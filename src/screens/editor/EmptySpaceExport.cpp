/*
 * Saves the edited terrain, uploads it if it is online, and tells the outcome in the status box
 * for some seconds. The report is built from the terrain's own state plus one line about the
 * upload, so an online export tells it twice: before the wait and after it. A failed save ends the
 * export before any of that.
 */
#include "engine/host/Application.h"
#include "engine/view/ui/graphics/Label.h"
#include "engine/view/ui/layout/Rect.h"
#include "framework/ui/texts/LocalText.h"
#include "game/terrain/blocks/BuildBlock.h"
#include "screens/editor/EmptyPage.h"
#include "screens/editor/EmptySpace.h"

#include <algorithm>

static std::string TextOf(std::string_view key)
{
    return Qel::LookUp(key, Qel::TextGroup::Language);
}

void EmptySpace::BindClosing()
{
    closing = Application::Closing().Add([this] {
        const bool hasNews = Terrain->HasNews();
        if (hasNews)
            Page()->Send(EmptySystemMessage::Ids().AskToQuit);
        return hasNews;
    });
}

Task<> EmptySpace::Export()
{
    if (!Terrain->Save())
        co_return Tell(Terrain->IsEmpty() ? "editorNoLand" : "editorNotSaved");
    TellExported(Terrain->online ? TextOf("editorUploading") : "");
    if (!Terrain->online)
        co_return;
    const Result<int32_t> uploaded = co_await Terrain->Upload();
    TellExported(uploaded ? TextOf("editorUploaded")
                          : Format(TextOf("editorNotUploaded"), uploaded.ErrorText()));
}

void EmptySpace::TellExported(const std::string& upload)
{
    const bool hasCovers = std::ranges::any_of(
        Terrain->blockList, [](const Ref<Qel::BuildBlock>& block) { return block->GetCover() != nullptr; });
    std::string lines;
    // Joins the lines that hold. Only the first gets no break before it, so three lines contain
    // two breaks, which Tell counts on.
    const auto add = [&lines](bool holds, const std::string& line) {
        if (holds)
            lines += (lines.empty() ? "" : "\n") + line;
    };
    add(Terrain->local, TextOf("editorSaved"));
    add(hasCovers || !Terrain->areaList.empty(), TextOf("editorLeftOut"));
    add(Terrain->local && !Terrain->subList.empty(), TextOf("editorUnmerged"));
    add(Terrain->HasErr(), TextOf("editorOpenEdges"));
    add(!upload.empty(), upload);
    Tell(lines);
}

void EmptySpace::Tell(const std::string& text)
{
    if (!status)
        return;
    constexpr float margins = 20, secondsALine = 2;
    statusBox->SetActive(true);
    // The text goes in before the label is measured, as both the height and the time below are
    // taken from it.
    status->SetValue(text);
    const Label& label = *status->Object().Find<Label>();
    statusBox->Find<Rect>()->SetHeight(label.PreferredHeight() + margins);
    // Without this, the timer of an earlier message would hide the new one too soon.
    CancelCalls("status");
    // One line has no break and stays 2 * (2 + 0) = 4 seconds, three lines stay 2 * (2 + 2) = 8.
    CallLater("status", secondsALine * float(2 + std::ranges::count(label.GetText(), '\n')),
              [this] { statusBox->SetActive(false); });
}
