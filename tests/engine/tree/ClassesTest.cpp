/*
 * Checks the registry that makes objects, finds functions and calls component methods by name.
 * Code registers a class, function or method under a name; later callers need to know only that
 * name and the base class or signature. Field tables give components their own name, which also
 * has to be unique.
 */
#include "engine/tree/Classes.h"

#include "engine/tree/templates/ObjectCopy.h"
#include "tests/engine/tree/Recorder.h"

using testing::ElementsAre;

namespace {

struct Page
{
    virtual ~Page() = default;
    virtual int Number() const = 0;
};

struct MainPage : Page
{
    // Counts up the caller's variable, which shows that the argument arrives as a reference and
    // not as a copy.
    explicit MainPage(int& count) : number(++count) {}
    int Number() const override { return number; }
    int number;
};

struct Button : Component
{
    void Press() { pressed.push_back("press"); }
    void Show(const Payload& text) { pressed.push_back(text.Get<std::string>()); }
    std::vector<std::string> pressed;
};

struct LoudButton : Button
{
};

class ClassesTest : public TreeTest
{
};

}

TEST_F(ClassesTest, ClassesAndFunctionsAreFoundByFullName)
{
    Classes::Add<MainPage, Page, int&>("game.Page.MainPage");
    int count = 6;
    // The base and argument types are the same as at the registration. The count of 6 becomes 7 on
    // the way through the constructor.
    const auto page = Classes::Make<Page, int&>("game.Page.MainPage", count);
    ASSERT_TRUE(page);
    EXPECT_EQ(page->Number(), 7);
    // An unknown class gives null, and an unknown function below gives an empty one. Neither
    // throws.
    EXPECT_EQ((Classes::Make<Page, int&>("game.Page.NoPage", count)), nullptr);

    Classes::AddFunction<int(int)>("game.Global", "OnInit", [](int value) { return value + 1; });
    EXPECT_EQ(Classes::Function<int(int)>("game.Global", "OnInit")(1), 2);
    EXPECT_FALSE(Classes::Function<int(int)>("game.Global", "OnSocial"));
}

TEST_F(ClassesTest, MethodsReachEveryComponentThatHasThem)
{
    Classes::AddMethod<Button>("press", &Button::Press);
    // Registered for Button only, yet LoudButton gets the calls too because it derives from it.
    // The Recorder on the same object has no such method and is passed over, and the name
    // "unknown" does nothing.
    Classes::AddMethod<Button>("show", &Button::Show);
    SceneObject* object = SceneObject::New("a");
    object->Add<Recorder>();
    const Button* button = object->Add<Button>();
    const Button* loud = object->Add<LoudButton>();
    Classes::Send(*object, "press");
    Classes::Send(*object, "show", "hello");
    Classes::Send(*object, "unknown");
    EXPECT_THAT(button->pressed, ElementsAre("press", "hello"));
    EXPECT_THAT(loud->pressed, ElementsAre("press", "hello"));
}

namespace {

struct Lamp : Component
{
    static const FieldTable& Fields()
    {
        // Built at the first call and shared from then on.
        static const FieldTable table = FieldTable::Of<Lamp>("Lamp").Add("watts", &Lamp::watts, "Power");
        return table;
    }
    int32_t watts = 0;
};
// Lamp is not its first base, and it has no fields of its own.
struct PageLamp : MainPage, Lamp
{
    // Passes the base a static counter, as the constructor has to work without arguments.
    PageLamp() : MainPage(count) {}
    static inline int count = 0;
};

}

TEST(Classes, ASubclassWithoutFieldsOfItsOwnCannotTakeTheNameOfItsBase)
{
    Classes::AddComponent<Lamp>();
    Classes::AddComponent<Lamp>();
    // Adding the same class twice is harmless, but PageLamp inherits the table of Lamp and so
    // would claim a name that is taken.
    EXPECT_THROW(Classes::AddComponent<PageLamp>(), std::logic_error);

    SceneObject* object = SceneObject::New("lamp");
    object->Add<PageLamp>()->watts = 40;
    // The Lamp part does not lie at the start of a PageLamp, so the copy has to reach the field
    // through the right base. The 40 proves that it does.
    EXPECT_EQ(CopyOf(*object)->Find<PageLamp>()->watts, 40);
    // This test has no fixture to clear the tree, so it removes its object itself.
    object->DestroyNow();
}
