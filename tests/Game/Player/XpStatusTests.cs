using Tarnhook.Features.MainScreen;
using static Tarnhook.Engine.At;

namespace Tarnhook.Tests.Player;

public sealed class XpStatusTests
{
    /// <summary>Else who has enough for the next level, and no such level yet, reads that there is none.</summary>
    [Theory]
    [InlineData(30, 40, "30 / 40", .75f)]
    [InlineData(50, 40, "50 / 40", 1)]
    [InlineData(50, null, "mainScreen.highestLevel", 1)]
    public void Only_the_highest_level_is_called_so(int has, int? needed, string text, float progress)
    {
        using var screen = new Headless();
        var ui = SceneTree.Top.Child("Ui");
        var label = ui.Child(Fill, "Label").Add(new Label());
        var status = new XpStatus(has, needed);
        ui.Add(new XpStatusView { xpText = label }).Setup(new XpStatusViewModel { Level = 3, XpProgress = status });
        Assert.Contains(text, label.Text);
        Assert.Equal(progress, status.Progress);
    }
}
