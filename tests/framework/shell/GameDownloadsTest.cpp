/*
 * Tests how the game fetches a picture, a bundle or any other file by its address, against a local
 * HTTP peer that serves a test folder. Each load starts a request with a callback and then runs
 * frames until the callback has answered. Deleting or damaging files on either side shows whether
 * an answer came from the server or from the kept copy.
 */
#include "engine/tree/assets/Bundle.h"
#include "engine/view/art/Picture.h"
#include "engine/view/art/Texture.h"
#include "tests/framework/shell/ShellTest.h"
#include "tests/support/Peer.h"

using namespace Qel;

TEST_F(ShellTest, APictureIsFetchedOnceAndAgainWhenItsFileIsDamaged)
{
    const TestFolder files;
    ASSERT_TRUE(Files::Write(files / "avatar.png", WritePng({2, 1, {0xFF0000FF, 0xFFFFFFFF}})));
    ASSERT_TRUE(Files::Write(files / "text.png", "no picture"));
    const Peer server("http-peer", {"--files", files.Path()});
    const auto load = [&](const std::string& name) {
        // The optional tells "no answer yet" from the answer null, which a failed load gives.
        std::optional<std::shared_ptr<Texture>> answer;
        game().LoadImage("http://localhost:" + std::to_string(server.Port("http")) + "/" + name,
                         [&](std::shared_ptr<Texture> texture) { answer = std::move(texture); });
        EXPECT_TRUE(RunUntil([&] { return answer.has_value(); }));
        return answer.value_or(nullptr);
    };
    EXPECT_EQ(load("text.png"), nullptr);
    EXPECT_EQ(load("missing.png"), nullptr);
    // Neither the text nor the missing file may be kept, or later loads would find it.
    EXPECT_TRUE(Files::List(data / "imageTmp").empty());

    ASSERT_TRUE(load("avatar.png"));
    const std::string kept = data / "imageTmp/" + Files::List(data / "imageTmp").at(0);
    // The damaged copy has to be noticed and fetched again while the server still has the picture.
    ASSERT_TRUE(Files::Write(kept, "cut off"));
    ASSERT_TRUE(load("avatar.png"));
    ASSERT_TRUE(Files::Delete(files / "avatar.png"));
    // Now only the kept file can answer, which also shows that the load before replaced the
    // damaged one. The width 2 is that of the picture written above.
    const auto texture = load("avatar.png");
    ASSERT_TRUE(texture);
    EXPECT_EQ(texture->Width(), 2);
}

TEST_F(ShellTest, ABundleIsFetchedByItsAddress)
{
    const TestFolder files;
    ASSERT_TRUE(Files::Write(files / "deck", Pack::Write({{"card", AssetKind::Text, "ace"}})));
    const Peer server("http-peer", {"--files", files.Path()});
    // A missing bundle must answer too, with null, which counts as 0 items.
    for (const auto& [name, items] : {std::pair("deck", 1u), {"missing", 0u}})
    {
        std::optional<std::shared_ptr<Bundle>> answer;
        game().LoadAssetbundle(Format("http://localhost:{0}/{1}", server.Port("http"), name),
                               [&](std::shared_ptr<Bundle> bundle) { answer = std::move(bundle); });
        ASSERT_TRUE(RunUntil([&] { return answer.has_value(); }));
        EXPECT_EQ(*answer ? (*answer)->Items().size() : 0, items);
    }
}

TEST_F(ShellTest, AnyFileIsFetchedOnceAndItsPathTold)
{
    const TestFolder files;
    ASSERT_TRUE(Files::Write(files / "rules.txt", "be fair"));
    const Peer server("http-peer", {"--files", files.Path()});
    const auto load = [&](std::string_view name, std::string_view folder = "texts",
                          std::string_view suffix = "txt") {
        std::optional<std::string> answer;
        game().LoadUrlAsyn(Format("http://localhost:{0}/{1}", server.Port("http"), name), folder, suffix,
                           [&](const std::string& file) { answer = file; });
        EXPECT_TRUE(RunUntil([&] { return answer.has_value(); }));
        // "none" means that no answer came in time; a failed load answers with an empty path.
        return answer.value_or("none");
    };
    EXPECT_EQ(load("missing.txt"), "");
    // The server has rules.txt, so these two fail because of the folder and the suffix, which
    // would lead out of the data folder.
    EXPECT_EQ(load("rules.txt", "../texts"), "");
    EXPECT_EQ(load("rules.txt", "texts", "/../../../txt"), "");
    const std::string kept = load("rules.txt");
    EXPECT_EQ(kept, data / "texts/" + Files::List(data / "texts").at(0));
    EXPECT_EQ(*Files::Read(kept), "be fair");
    ASSERT_TRUE(Files::Delete(files / "rules.txt"));
    // The server has lost the file, and the same path is told again.
    EXPECT_EQ(load("rules.txt"), kept);
}
