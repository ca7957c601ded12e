using Tarnhook.Features.MainScreen;

namespace Tarnhook.Tests.MainScreen;

public sealed class MainscreenPopupModelTests
{
    [Fact]
    public void What_a_server_leaves_out_has_a_usual_value()
    {
        var bare = new MainscreenPopupModel(new());
        Assert.Equal(
            ("MainscreenMessageDefaultTitle", "ok", "?guid=", "", false, false),
            (bare.Title, bare.ButtonTranslation, bare.PlayerIdPrefix, bare.PlayerIdSuffix, bare.HasPack, bare.HasLink)
        );
        Assert.Null(bare.Banner);
        // An empty prefix is a prefix, an empty pack is none.
        var empty = new MainscreenPopupModel(
            new()
            {
                playerIdPrefix = "",
                packId = "",
                link = "",
            }
        );
        Assert.Equal(("", false, true), (empty.PlayerIdPrefix, empty.HasPack, empty.HasLink));
        var twice = new MainscreenPopupModel(
            new()
            {
                descriptionParams =
                {
                    new() { key = "name", value = "first" },
                    new() { key = "name" },
                },
            }
        );
        Assert.Equal("first", twice.DescriptionParams["name"]);
    }
}
