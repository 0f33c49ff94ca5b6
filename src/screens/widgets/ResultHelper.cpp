/*
 * Fills the result panel of a duel from a JSON object and then shows it. BindObject passes the two
 * players to the same helper, works out the verdict from the result as a whole, and switches the
 * panel on last, when its contents are in place. Back plays a sound and passes the click on to the
 * base class.
 */
#include "screens/widgets/ResultHelper.h"

#include "engine/tree/SceneObject.h"
#include "framework/ui/WidgetSound.h"

namespace {

// Serves both sides, which differ only in the parts passed in. A null pointer leaves out that part
// of the display.
void ShowDuellist(const Json& player, Label* name, Label* score, ShowModel* model, Qel::RepeatHelper* finds)
{
    if (name)
        name->SetText(player["name"].ToText());
    if (score)
        score->SetText(player["score"].ToText());
    if (model)
        model->SetModel(player["entity"].ToText());
    if (finds)
        finds->SetValue(player["find"].ToInt());
}

}

const FieldTable& ResultHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ResultHelper>("ResultHelper")
            .Base<NodeHelper>()
            .Add("show", &ResultHelper::show, "The body of the panel")
            .Add("self", &ResultHelper::self, "The stage of the own model")
            .Add("other", &ResultHelper::other, "The stage of the opponent's")
            .Add("win", &ResultHelper::win, "Shown after a victory")
            .Add("lose", &ResultHelper::lose, "Shown after a defeat")
            .Add("text", &ResultHelper::text, "The verdict")
            .Add("selfName", &ResultHelper::selfName, "The own name")
            .Add("selfScore", &ResultHelper::selfScore, "The own score")
            .Add("otherName", &ResultHelper::otherName, "The opponent's name")
            .Add("otherScore", &ResultHelper::otherScore, "The opponent's score")
            .Add("selfRepeat", &ResultHelper::selfRepeat, "Counts the own finds")
            .Add("otherRepeat", &ResultHelper::otherRepeat, "Counts the opponent's finds")
            .Add("clip", &ResultHelper::clip, "Played by the back button");
    return table;
}

void ResultHelper::Back()
{
    Qel::PlaySound(Qel::SoundType::None, clip);
    Click();
}

void ResultHelper::BindObject(const Json& result)
{
    // Data that is not an object leaves the panel as it is, whether hidden or shown.
    if (!result.IsObject())
        return;
    ShowDuellist(result["self"], selfName.Get(), selfScore.Get(), self.Get(), selfRepeat.Get());
    ShowDuellist(result["other"], otherName.Get(), otherScore.Get(), other.Get(), otherRepeat.Get());

    const bool won = result["success"].ToBool();
    // The score of the result itself decides here, not those of the players. Without success, a
    // score of 0 is a draw and any other a defeat; with success the score does not matter.
    const bool lost = !won && result["score"].ToInt() != 0;
    if (text)
        text->SetText(won ? "胜" : lost ? "负" : "平");
    if (win)
        win->SetActive(won);
    // After a draw both win and lose are switched off, and the text alone tells the outcome.
    if (lose)
        lose->SetActive(lost);
    Object().SetActive(true);
    if (show)
        show->SetActive(true);
}
