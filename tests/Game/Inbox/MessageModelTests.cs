using Tarnhook.Features.Inbox;
using Tarnhook.Protocol;

namespace Tarnhook.Tests.Inbox;

public sealed class MessageModelTests
{
    [Fact]
    public void What_a_server_leaves_out_of_a_message_has_a_usual_value()
    {
        var bare = new MainscreenPopupModel(new());
        Assert.Equal(
            ("#MainscreenMessageDefaultTitle", "#MainscreenMessageDefaultDescription", "#ok"),
            (bare.Title, bare.Description, bare.ButtonTranslation)
        );
        Assert.Equal(("?guid=", "", false), (bare.PlayerIdPrefix, bare.PlayerIdSuffix, bare.HasPack));
        Assert.Null(bare.Banner);
        // An empty prefix is a prefix, an empty pack is none.
        var empty = new MainscreenPopupModel(new() { playerIdPrefix = "", packId = "" });
        Assert.Equal(("", false), (empty.PlayerIdPrefix, empty.HasPack));
    }

    [Fact]
    public void Of_two_values_for_one_name_the_first_counts()
    {
        var letter = new InboxMessageModel(
            new InboxMessageProto
            {
                descriptionParams =
                {
                    new() { key = "name", value = "first" },
                    new() { key = "name" },
                },
            }
        );
        Assert.Equal("first", letter.TextParams!["name"]);
    }
}
