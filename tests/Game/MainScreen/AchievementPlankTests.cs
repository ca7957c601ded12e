using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.MainScreen;

/// <summary>A design can hide the way to the achievements, or show it only while a medal waits.</summary>
public sealed class AchievementPlankTests
{
    [Theory]
    [InlineData(null, null, true)]
    [InlineData(false, null, false)]
    [InlineData(true, NotificationButtonTypeEnumProto.CONTEXTUAL, false)]
    [InlineData(true, NotificationButtonTypeEnumProto.PERMANENT, true)]
    public void Only_a_design_that_says_so_takes_it_away(
        bool? isEnabled,
        NotificationButtonTypeEnumProto? type,
        bool isThere
    )
    {
        using var played = new PlayedGame(change: design =>
        {
            var button = design.settings!.achievementsButton = new();
            if (isEnabled is { } on)
                button.isEnabled = on;
            if (type is { } kind)
                button.type = kind;
        });
        Assert.Equal(
            isThere,
            played.Game.MainScreenWindowManager.GetPlanks().Any(plank => plank.Key == "achievements.title")
        );
    }
}
