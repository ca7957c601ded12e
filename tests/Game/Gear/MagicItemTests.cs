using Tarnhook.Content;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Tests.Content;

namespace Tarnhook.Tests.Gear;

public sealed class MagicItemTests : IDisposable
{
    readonly Headless engine = new();
    readonly PlayerModel player = new();

    public MagicItemTests()
    {
        LiveContent.Init(ShippedContent.Read());
        player.Setup();
    }

    public void Dispose()
    {
        engine.Dispose();
        LiveContent.Reset();
    }

    [Theory]
    [InlineData(null, null, "for any")]
    [InlineData("lake", "COMMON", "for any")]
    [InlineData("bay", "COMMON", "magic.lowerWater")]
    [InlineData("lake", "EPIC", "magic.lower")]
    [InlineData("bay", "EPIC", "magic.lowerBoth")]
    [InlineData("bay", "EPIC", "magic.instead", 0)]
    public void It_says_for_which_lures_it_works_now(string? water, string? rarity, string expected, int lures = 2)
    {
        var item = new MagicItemProto
        {
            id = "test",
            descriptionPhraselId = "for any",
            magicItemRestrictions = new(),
        };
        if (water is not null)
            item.magicItemRestrictions.fishery = water;
        if (rarity is not null)
            item.magicItemRestrictions.rarity = rarity;
        var offered = player
            .Backpack.Lures.Where(lure => lure is { Fishery.Id: "lake", Rarity: LureRarity.COMMON })
            .Take(lures);
        var shown = new MagicItemWindowModel(new(item), new([.. offered], 5)).Description;
        Assert.Equal(
            Phrasel
                .GetPhrasel(expected)
                .Replace("{lower_rarity}", Phrasel.GetPhrasel("rarity.COMMON"))
                .Replace("{lower_fishery}", Phrasel.GetPhrasel(LiveContent.GetFishery("lake")!.TranslationId)),
            shown
        );
    }
}
