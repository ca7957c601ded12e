using Tarnhook.Features.ChainOffers;
using Tarnhook.Features.Offers;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.Shop;

public sealed class OfferTileTests : IDisposable
{
    public void Dispose() => Layouts.RightToLeft = false;

    /// <summary>In most chains nothing shone: only those that lie in a row have golden links of their own.</summary>
    [Fact]
    public void The_next_link_shines_and_in_a_row_the_golden_ones()
    {
        using var played = new PlayedGame();
        Assert.Equal([true, false, false], GoldenOf("chain.tide"));
        var row = ChainExamples.Chain("chain.voyage");
        Assert.Equal(
            row.NotBoughtOffers.Select(link => $"{link.BackgroundColor}" == "Golden"),
            GoldenOf("chain.voyage", row.NotBoughtOffers.Count)
        );

        static IEnumerable<bool> GoldenOf(string id, int links = 3)
        {
            var chain = ChainExamples.Chain(id);
            var tile = new OfferPackMsElementViewModel
            {
                Offer = chain,
                Mode = OfferPackMsElementViewModel.GetOfferPackMsElementMode(chain),
            };
            return Enumerable.Range(0, links).Select(tile.IsGolden);
        }
    }

    [Fact]
    public void Beside_an_event_it_may_have_a_picture_of_its_own()
    {
        using var played = new PlayedGame(change: design =>
            design.chainOfferTable.Find(chain => chain.id == "chain.tide")!.style!.eventBackground = new()
            {
                bundleName = "fishery-reef",
                assetName = "card",
            }
        );
        var tile = new OfferPackMsElementViewModel { Offer = ChainExamples.Chain("chain.tide") };
        Assert.Equal("fishery-reef/card", tile.OfferBackgroundLoadEntry!.Path);
    }

    /// <summary>Else the arrow sleeps as soon as five links are left, however few of them can be seen.</summary>
    [Theory]
    [InlineData("chain.sunrise", false)]
    [InlineData("chain.current", true)]
    [InlineData("chain.voyage", true)]
    [InlineData("chain.current", true, true)]
    [InlineData("chain.voyage", true, true)]
    public void Arrows_lead_to_what_is_out_of_sight(string id, bool isLong, bool isRightToLeft = false)
    {
        using var played = new PlayedGame();
        Layouts.RightToLeft = isRightToLeft;
        var chain = ChainExamples.Chain(id);
        var windows = played.Game.GameStateMachine;
        if (chain.Version == ChainOfferVersionType.Old)
            windows.ChangeState<VisualChainOfferWindowState, ChainOfferModel>(chain);
        else
            played.Game.ChainOfferManager.SetChainOfferState(chain);
        played.Until(() => Tarnhook.Engine.SceneTree.Top.Below<ChainOfferView>() is not null);
        played.Engine.Run(60);
        var view = played.View<ChainOfferView>();
        Assert.Equal((false, true), (view.goToFirstButton!.Interactable, view.goToLastButton!.Interactable));
        while (view.goToLastButton.Interactable)
        {
            played.Engine.Tap(view.goToLastButton);
            played.Engine.Run(90);
        }
        // In a short one the next link can still be seen.
        Assert.Equal(isLong, view.goToFirstButton.Interactable);
    }
}
