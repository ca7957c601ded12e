using Tarnhook.Content;
using Tarnhook.Features.Offers;
using Tarnhook.Features.Shop;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.Shop;

/// <summary>The shelves of a design in which not everything fits together.</summary>
public sealed class ShopShelfTests : IDisposable
{
    readonly PlayedGame played = new(change: design =>
    {
        design.shopItemTable.Add(new() { id = "no price", translationId = "shop.title" });
        design.pearlPackTable.Add(
            new()
            {
                id = "heap",
                price = new() { unifiedStorePurchasePriceId = "a price that is no more" },
            }
        );
        design.offerPackTable.Add(
            new()
            {
                id = "for money",
                enabled = true,
                shopBundle = new() { price = new() { unifiedStorePurchasePriceId = "starter" } },
            }
        );
        var small = design.offerPackTable.Find(each => each.id == "weekend.small")!.shopBundle!;
        (small.recolorStarterPack, small.spacerColor) = (true, "#FFFFFF80");
        var code = design.giftCodeShopItemTable.FirstOrDefault();
        if (code is null)
            design.giftCodeShopItemTable.Add(code = new() { id = "code", translationId = "codes" });
        var shelf = design.shopCategoryTable.MinBy(each => each.order)!;
        foreach (var id in new[] { "gone since", "no price" })
            shelf.shopItems.Add(new() { id = id, visible = true });
        design
            .shopCategoryTable.Find(each => each.shopItemType == ShopItemTypeEnumProto.SHOP_ITEM_TYPE_GIFT_CODE)!
            .shopItems.Add(new() { id = code.id, visible = true });
    });

    public void Dispose() => played.Dispose();

    [Fact]
    public void What_nobody_can_sell_is_left_out_and_all_else_is_there()
    {
        var shop = played.Game.ShopManager;
        Assert.NotEmpty(played.Game.ShopTabsManager.ShopTabs);
        Assert.NotEmpty(shop.OnSale);
        Assert.DoesNotContain(shop.OnSale, item => item.Id is "gone since" or "no price");
    }

    [Fact]
    public void Without_a_store_nothing_is_put_forward_that_costs_money()
    {
        var told = new PlayerInfo();
        foreach (var id in new[] { "for money", "weekend.small" })
        {
            told.offerPacksInfos.Add(id);
            told.offeredBundles.Add(
                new()
                {
                    id = id,
                    bundleId = id,
                    purchaseLimit = 1,
                    timeToExpire = 1000,
                    type = OfferedBundle.Type.OFFER_PACK,
                }
            );
        }
        played.Game.OfferedBundleManager.UpdateData(told);
        Assert.Equal("weekend.small", played.Game.OfferedBundleManager.BestOfferPack!.Id);
    }

    /// <summary>A press opens the window for codes: there is nothing to pay.</summary>
    [Fact]
    public void The_place_for_codes_is_no_goods()
    {
        var shelf = played.Game.ShopCategoriesManager.GetCategory(ShopItemType.GIFT_CODE)!;
        played.Until(() => shelf.ShopItems.Count > 0);
        Assert.IsType<GiftCodeShopItemModel>(Assert.Single(shelf.ShopItems));
    }

    [Fact]
    public void A_lure_that_is_not_for_this_country_is_not_on_sale()
    {
        var lure = played.Player.Backpack.Lures.First();
        var item = new LureShopItemModel(
            new()
            {
                itemId = lure.Id,
                packId = "sale",
                purchasedLimit = 1,
                price = new() { prices = { new SinglePrice { price = 1 } } },
            },
            nextCardsTimestamp: 1e9f
        );
        Assert.True(ShopHelper.IsOnSale(item));
        lure.LureLock = new(new() { locks = { new SingleLock { type = LockType.CHINA_LCK } } });
        Assert.False(ShopHelper.IsOnSale(item));
    }

    [Fact]
    public void Whoever_takes_pearls_in_his_hand_reads_how_long_more_come_with_them()
    {
        var heap = new PearlPackProto { id = "heap", price = new() };
        played.Hear(
            new PearlPacksStatusNotification
            {
                pearlPacks =
                {
                    new()
                    {
                        id = heap.id,
                        firstPurchaseBonus = new() { amount = 5, duration = 1000 },
                    },
                },
            }
        );
        var item = new InAppPurchaseShopItemModel(new(heap), played.Game.PearlPackManager);
        Assert.InRange(item.ShownEndTime!.TimeToEnd, 900, 1000);
        Assert.Null(((IShopItem)item).EndTime);
    }

    [Fact]
    public void An_offer_with_a_colour_for_it_has_lines_between_its_things()
    {
        var pack = OfferExamples.Pack("weekend.small");
        played.Game.GameStateMachine.ChangeState<OfferPackPopupState, OfferPackModel>(pack);
        int Things() =>
            (played.Game.LegacyWindowManager.TopWindow as BaseWindow)
                ?.Get<OfferPackPopup>()
                ?.elementRoot.CreatedElements.Count
            ?? 0;
        played.Until(() => Things() > 0);
        Assert.Equal(2 * pack.Reward.PackElementModels.Count - 1, Things());
    }
}
