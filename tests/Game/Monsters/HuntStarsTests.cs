using Tarnhook.Content;
using Tarnhook.Features.Monsters;
using Tarnhook.Protocol;
using Tarnhook.Tests.Content;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Monsters;

public sealed class HuntStarsTests : IDisposable
{
    readonly Headless engine = new();

    public HuntStarsTests() => LiveContent.Init(ShippedContent.Read());

    public void Dispose()
    {
        engine.Dispose();
        LiveContent.Reset();
    }

    /// <summary>However many a design has: what was taken makes room for what comes.</summary>
    [Theory]
    [InlineData(2, 0, "3 6")]
    [InlineData(4, 4, "3 6 9 12")]
    [InlineData(7, 0, "3 6 9 12")]
    [InlineData(7, 2, "9 12 15 18")]
    [InlineData(7, 7, "12 15 18 21")]
    public void Each_step_can_be_reached(int steps, int claimed, string shown)
    {
        var meter = new MonsterStarMeterProto { id = "stars" };
        var status = new MonsterStarMeterStatus { id = "stars", currentProgress = 10 };
        for (var step = 1; step <= steps; step++)
        {
            meter.thresholds.Add(new() { id = $"{step}", requiredStars = 3 * step });
            if (step <= claimed)
                status.claimedThresholdIds.Add($"{step}");
        }
        var stars = new MonsterStarMeterModel();
        stars.Update(new(meter), status);
        var view = SceneTree.Top.Put(MonsterStarMeterView.Panel, At.Centre(848, 186));
        view.Show(stars);
        Assert.Equal(
            shown,
            string.Join(' ', view.sections.Where(each => each.Node.Active).Select(each => each.finalPoints.Text))
        );
    }
}
