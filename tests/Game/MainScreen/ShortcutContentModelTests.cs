using Tarnhook.Features.MainScreen;
using Tarnhook.Protocol;
using static Tarnhook.Features.MainScreen.ShortcutParameterType;

namespace Tarnhook.Tests.MainScreen;

public sealed class ShortcutContentModelTests
{
    [Theory]
    [InlineData("CARD_ALBUM", ShortcutType.CARD_ALBUM)]
    [InlineData("card_album", ShortcutType.NONE)]
    [InlineData("1", ShortcutType.CARD_ALBUM)]
    [InlineData("", ShortcutType.NONE)]
    [InlineData(null, ShortcutType.NONE)]
    public void Targets_are_known_by_their_exact_name_or_number(string? name, ShortcutType type) =>
        Assert.Equal(type, new ShortcutContentModel(new ShortcutProto { type = name }).Type);

    [Fact]
    public void A_parameter_given_again_has_several_values_in_their_order()
    {
        var shortcut = new ShortcutContentModel(
            new ShortcutProto
            {
                parameters =
                {
                    new() { type = nameof(EVENT_ID), value = "e1" },
                    new() { type = nameof(EVENT_ID), value = "e2" },
                    new() { type = nameof(FISH_ID), value = "" },
                },
            }
        );
        Assert.Equal(["e1", "e2"], shortcut.GetMultiValueParameter(EVENT_ID));
        Assert.True(shortcut.IsMultiValueParameter(EVENT_ID));
        // An empty value is none to read, but keeps its place.
        Assert.False(shortcut.HasParameter(FISH_ID));
        Assert.Equal([""], shortcut.SetParameterIfNotExist(FISH_ID, "perch").GetMultiValueParameter(FISH_ID));
        Assert.Empty(shortcut.GetMultiValueParameter(LURE_ID));

        var copy = new ShortcutContentModel(shortcut).ReplaceParameter(FISH_ID, "perch");
        Assert.Equal(("e1,e2", "perch"), (copy.GetParameter(EVENT_ID), copy.GetParameter(FISH_ID)));
        Assert.False(copy.IsMultiValueParameter(EVENT_ID));
        Assert.False(shortcut.HasParameter(FISH_ID));
    }

    [Fact]
    public void Of_several_values_the_first_that_is_there_counts()
    {
        var shortcut = new ShortcutContentModel(ShortcutType.EVENT_HUB).SetParameter(EVENT_ID, "over");
        Assert.Null(shortcut.FirstValue(EVENT_ID, id => id != "over"));
        shortcut.SetParameter(EVENT_ID, "on").SetParameter(EVENT_ID, "also on");
        Assert.Equal("on", shortcut.FirstValue(EVENT_ID, id => id != "over"));
        Assert.Null(shortcut.FirstValue(FISH_ID, _ => true));
    }
}
