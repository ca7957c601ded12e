using Tarnhook.Content;
using Tarnhook.Features.ChainOffers;
using Tarnhook.Features.LittleShops;
using Tarnhook.Features.Offers;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.Shop;

/// <summary>Everything that is for sale can be read, in every language and on every screen.</summary>
public sealed class ShopTextTests : IDisposable
{
    readonly PlayedGame played = new();

    public void Dispose() => played.Dispose();

    [Theory]
    [InlineData("en-US")]
    [InlineData("en-XA")]
    [InlineData("ar-XB")]
    public void Nothing_is_cut_and_nothing_overlaps_where_something_is_sold(string language)
    {
        played.Until(() => LocalizationsService.Setup(language).IsCompleted);
        var look = new WindowLook(played, language);
        played
            .Game.ShopCategoriesManager.GetCategory("offers")!
            .Add([
                new ChainOfferShopItemModel(ChainExamples.Chain("chain.tide")),
                new OfferPackShopItemModel(OfferExamples.Pack("weekend.box")),
                new OfferPackShopItemModel(OfferExamples.Pack("weekend.small", purchaseLimit: 3)),
            ]);
        look.At<ShopWindowState, ShopWindowModel>("shop", new(played.Game.ShopTabsManager.ShopTabs));
        var purses = new ShopBundleModel(LiveContent.GetShopBundle("purses")!);
        purses.Update(
            new()
            {
                id = "purses",
                bundleId = "purses",
                purchaseLimit = 2,
                timeToExpire = 57_000,
                type = OfferedBundle.Type.SHOP_BUNDLE,
            }
        );
        look.At<ShopItemPopupState, ShopItemPopupModel>("hand", new(new ShopBundleShopItemModel(purses)));
        look.At<StandaloneShopState, StandaloneShopMainModel>("little-shop", new(ShopExamples.Shop()));
        foreach (var pack in new[] { "weekend.box", "weekend.tom", "weekend.helpers" })
            look.At<CustomOfferpackWindowState, OfferPackModel>(pack, OfferExamples.Pack(pack));
        look.At<OfferPackPopupState, OfferPackModel>("weekend.small", OfferExamples.Pack("weekend.small"));
        look.At<VisualChainOfferPopupState, ChainOfferModel>("chain", ChainExamples.Chain("chain.sunrise"));
        look.At<VisualChainOfferWindowState, ChainOfferModel>("chain-links", ChainExamples.Chain("chain.sunrise"));
        look.At<ChainOfferNewPopupState, ChainOfferModel>("chain-new", ChainExamples.Chain("chain.tide"));
        look.At<ChainOfferCarouselPopupState, ChainOfferModel>("chain-row", ChainExamples.Chain("chain.reef"));
        look.At<ChainOfferMovablePopupState, ChainOfferModel>("chain-strip", ChainExamples.Chain("chain.current"));
        look.At<ChainOfferSequenceWindowState, ChainOfferModel>("chain-long", ChainExamples.Chain("chain.voyage"));
        Assert.Empty(look.Faults);
    }
}
