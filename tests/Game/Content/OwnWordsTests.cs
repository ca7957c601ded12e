using Tarnhook.Assets;
using Tarnhook.Features.BattlePass;
using Tarnhook.Features.Events;
using Tarnhook.Features.Guests;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Content;

/// <summary>Titles and pictures that another design gives to its own things.</summary>
public sealed class OwnWordsTests : IDisposable
{
    const string Other = "shop.title";

    readonly PlayedGame played = new(change: design =>
    {
        design.bonanzaEventTable[0].title = Other;
        design.battlePassTable[0].premiumBoughtWindow!.titleId = Other;
        design.thresholdSetTable.Add(
            new()
            {
                id = "marked",
                thresholds =
                {
                    new()
                    {
                        type = "here",
                        arrow = new() { bundleName = "icons", assetName = "down" },
                    },
                    new() { type = "there" },
                },
            }
        );
    });

    public void Dispose() => played.Dispose();

    [Fact]
    public void A_round_and_the_thanks_for_a_gold_pass_have_the_title_of_the_design()
    {
        var player = played.Game.PlayerManager.Player;
        var round = BonanzaRoundWindow.Window.Make(SceneTree.Top);
        round.Setup(new BonanzaRoundModel(new(), "bonanza", player.Backpack));
        var thanks = BattlePassPremiumBoughtWindowView.Window.Make(SceneTree.Top);
        thanks.Setup(BattlePassModel.Create("season"));
        string title = Phrasel.GetPhrasel(Other);
        Assert.Equal((title, title), (round.title.Get<Label>()!.Text, thanks.titleText.Get<Label>()!.Text));
    }

    [Theory]
    [InlineData("here", true)]
    [InlineData("there", false)]
    public void A_reward_along_the_bar_of_an_event_may_have_an_arrow(string type, bool hasArrow)
    {
        var mark = EventThresholdElement.Mark.Make(SceneTree.Top);
        var record = new EventThresholdDynamicModel
        {
            id = "first",
            goal = 10,
            setId = "marked",
            type = type,
        };
        mark.Setup(new EventThresholdModel(new(record)));
        Assert.Equal(hasArrow, mark.arrow.Node.Active);
    }
}
