using Tarnhook.Content;
using Tarnhook.Engine;
using Tarnhook.Features.Shop;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.Shop;

public sealed class SubscriptionTests : IDisposable
{
    /// <summary>It is slow to tell its prices.</summary>
    sealed class SlowStore : IStoreFront
    {
        public string? Price { get; set; }
        public StoreEnumProto Store => StoreEnumProto.EDITOR;
        public OrderedDelegate ProductsChanged { get; } = new();

        public string? GetLocalizedPrice(string productId) => Price;

        public int GetVipPoints(string productId) => 0;

        public bool HasResources(SinglePriceContentModel price) => false;
    }

    readonly SlowStore store = new();
    readonly PlayedGame played;

    public SubscriptionTests()
    {
        // Content asks for it.
        LiveContent.StoreFront = store;
        played = new();
    }

    public void Dispose()
    {
        LiveContent.StoreFront = null;
        played.Dispose();
    }

    [Fact]
    public void A_tier_can_be_begun_as_soon_as_the_store_tells_its_price()
    {
        var club = SubscriptionExamples.Club();
        var window = played.Game.GameStateMachine.ChangeState<SubscriptionCompareWindowState, SubscriptionModel>(club);
        played.Until(() => window.IsActive);
        played.Engine.Run(30);
        List<SubscriptionTierView> tiers = [];
        played.View<SubscriptionCompareWindowView>().Node.All(tiers);
        Assert.Equal(club.Tiers, tiers.Select(each => each.Model.Tier));
        Assert.All(tiers, each => Assert.False(each.buyButton.Node.ActiveInTree));

        store.Price = "4.99 XTS";
        store.ProductsChanged.Invoke();
        played.Engine.Run(30);
        foreach (var tier in tiers)
        {
            Assert.Equal(!tier.Model.IsActive, tier.buyButton.Node.ActiveInTree);
            if (!tier.Model.IsActive)
                Assert.Contains(store.Price, tier.onPriceButtonText.Text, StringComparison.Ordinal);
        }
    }

    [Fact]
    public void Who_looks_up_what_a_tier_is_time_and_again_leaves_as_fast_as_he_came()
    {
        var (club, manager) = (SubscriptionExamples.Club(), played.Game.SubscriptionsManager);
        for (int i = 0; i < 3; i++)
        {
            manager.OpenSubscriptionCompareWindow(club);
            played.Until(() =>
                played.Game.GameStateMachine.CurrentState is SubscriptionCompareWindowState { IsActive: true }
            );
            played.Engine.Run(30);
            manager.OpenSubscriptionInfoPopup(club);
            played.Until(() =>
                played.Game.GameStateMachine.CurrentState is SubscriptionInfoPopupState { IsActive: true }
            );
            played.Engine.Run(30);
        }
        Assert.Single(played.Game.GameStateMachine.States.OfType<SubscriptionCompareWindowState>());
        Assert.Single(played.Game.GameStateMachine.States.OfType<SubscriptionInfoPopupState>());
    }

    /// <summary>Members are lent none: it is the next tier that does so.</summary>
    [Theory]
    [InlineData("club.1", "Friend")]
    [InlineData("club.3", "Patron")]
    public void A_place_for_a_perk_names_the_tier_that_lends_it(string active, string tier)
    {
        var club = SubscriptionExamples.Club();
        club.Update(new SubscriptionGroupStatus { id = "club", activeSubscriptionVariantId = active });
        var slot = played
            .Player.Backpack.ExtendedGears.First()
            .PerkSlots.First(each => each.ContentItem.IsSubscriptionSlot);
        Assert.Equal($"The anglers' club · {tier}", new GearWindowPerkSlotSubscriptionModel(slot, club).Lender);
    }
}
