/*
 * Gives tests a page that is opened from JSON children and fed with states. Open builds the tree,
 * ties its root node to the page and binds once; Bind swaps the whole state and binds again. The
 * destructor ends the scene and resets the clock step for the next test.
 */
#pragma once

#include "engine/base/Log.h"
#include "framework/ui/BasePage.h"
#include "framework/ui/NodeHelper.h"
#include "framework/ui/Widgets.h"
#include "tests/engine/view/ui/TestPage.h"

#include <memory>

namespace Qel {

// A page whose widgets are written as in scene files.
class WidgetTest : public TestPage
{
protected:
    ~WidgetTest() override
    {
        ObjectTree::Get().EndScene();
        Clock::SetStep(0);
    }

    // The children of the page's root node, a list of objects.
    ::SceneObject* Open(const std::string& children, const std::string& state = "{}")
    {
        // A static, so the widget types are registered once however often a page is opened.
        static const bool known = (Widgets::Register(), true);
        EXPECT_TRUE(known);
        ::SceneObject* root =
            FromContent(R"({"components": [{"Rect": {}}, {"NodeHelper": {"leaf": false}}], "children": )" +
                        children + "}");
        page.state = Json::ParseOrMissing(state);
        page.BindNode(root->Find<NodeHelper>());
        page.Update();
        return root;
    }
    void Bind(const std::string& state)
    {
        page.state = Json::ParseOrMissing(state);
        page.RefreshUI();
        page.Update();
    }

    std::unique_ptr<BasePage> owner = std::make_unique<BasePage>();
    BasePage& page = *owner;
};

}
