using Tarnhook.Content;
using Tarnhook.Features.PowerScore;
using Tarnhook.Protocol;
using Tarnhook.Tests.Content;

namespace Tarnhook.Tests.Player;

public sealed class PowerScoreTests : IDisposable
{
    readonly Headless engine = new();

    public PowerScoreTests() => LiveContent.Init(ShippedContent.Read());

    public void Dispose()
    {
        engine.Dispose();
        LiveContent.Reset();
    }

    [Theory]
    [InlineData(100, 300, "300")]
    // The last step: it comes twice, or with nothing after it.
    [InlineData(200, 200, "250")]
    [InlineData(200, 0, "250")]
    public void Who_has_taken_the_last_step_waits_for_no_other(long previous, long next, string points)
    {
        var window = SceneTree.Top.Child("Window");
        window.Add(new Canvas());
        var model = new PowerScoreBonusModel();
        model.Update(
            new()
            {
                bonus = PowerScoreBonus.DAMAGE,
                previousThresholdRequirement = previous,
                nextThresholdRequirement = next,
                currentBonus = .05,
                nextThresholdBonus = .06,
            },
            250,
            null
        );
        var panel = PowerScoreBonusElement.Panel.Make(window);
        panel.Setup(model);
        engine.Run(2);
        Assert.Equal((points, next > previous), (panel.nextPointsText.Text, panel.nextBonus.Node.Active));
    }

    [Fact]
    public void One_whom_the_server_does_not_name_keeps_his_place_and_nobody_else_away()
    {
        var ranking = new PowerScoreRankingEntriesModel(
            [
                new() { place = 1 },
                new()
                {
                    place = 2,
                    playerInfo = new() { name = "Ann" },
                },
            ],
            null
        );
        Assert.Equal([(1, ""), (2, "Ann")], ranking.Entries.Select(each => (each.Place, each.Player.Name)));
    }
}
