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

/// <summary>A design can show the place that an item is for.</summary>
public sealed class MagicItemPictureTests : IDisposable
{
    readonly PlayedGame played = new(change: design =>
    {
        var item = design.magicItemTable.Find(each => each.id == "magic.lure")!;
        item.itemWindowBackground = Picture("fishery-reef", "card");
        item.cardSmallFisheryCircleIcon = Picture("fishery-lake", "card");
    });

    static AssetBundleEntryProto Picture(string bundle, string asset) =>
        new() { bundleName = bundle, assetName = asset };

    public void Dispose() => played.Dispose();

    [Theory]
    [InlineData("magic.lure", true)]
    [InlineData("magic.pack", false)]
    public void Its_description_stands_before_it_and_the_item_wears_its_sign(string id, bool hasPictures)
    {
        var window = played.Game.GameStateMachine.ChangeState<
            MagicItemDescriptionWindowState,
            MagicItemDescriptionModel
        >(new(LiveContent.GetMagicItem(id)!, 5));
        played.Until(() => window.IsActive);
        var view = played.View<MagicItemDescriptionWindow>();
        Assert.Equal((hasPictures, hasPictures), (view.background.Node.Active, view.sign.Node.Active));
    }
}
