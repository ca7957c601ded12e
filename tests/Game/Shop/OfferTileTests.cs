using Tarnhook.Features.ChainOffers;
using Tarnhook.Features.Offers;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.Shop;

public sealed class OfferTileTests
{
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
}
