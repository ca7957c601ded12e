using System.Numerics;
using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Gear.Packs;
using Tarnhook.Tests.Gear;

namespace Tarnhook.Tests.Rewards;

/// <summary>Packs as they are opened: with presses, against the real server.</summary>
public sealed class PackTests : IDisposable
{
    static readonly Vector2 anywhere = new(960, 900);

    // No lure can grow: all spare copies are for sale.
    readonly PlayedGame played = new(change: design =>
    {
        design.sellSettings = new() { sellLuresEnabled = true, sellInBoostersEnabled = true };
        foreach (var lure in design.lureTable)
        {
            lure.listOfUpgrades.RemoveRange(1, lure.listOfUpgrades.Count - 1);
            lure.sellPrice = new()
            {
                id = "spare",
                resource = ResourceTypes.SOFT_CURRENCY,
                price = 3,
            };
        }
    });

    public void Dispose() => played.Dispose();

    [Fact]
    public void A_free_pack_gives_each_card_once_however_hastily_it_is_opened()
    {
        var cards = played.Player.Backpack.Lures.ToDictionary(lure => lure.Id, lure => lure.Amount);
        ClaimableRewardModel? reward = null;
        var ends = 0;
        played.Game.FreeRewardManager.ClaimFreeBooster(one =>
            played.Game.ClaimableRewardManager.ClaimReward(reward = one, false, () => ends++)
        );
        played.Game.FreeRewardManager.ClaimFreeBooster(null);

        played.Until(() => played.Game.GameStateMachine.CurrentState is RewardsWindowState { IsActive: true });
        played.UntilCalm();
        var claim = played.View<MainRewardsView>().rewardsInfoView.claimButton;
        played.Engine.Tap(claim);
        played.Engine.Tap(claim);

        played.Until(() => played.Game.GameStateMachine.CurrentState is BoosterCardsState { IsActive: true });
        var pack = played.View<BoosterCardsWindow>();
        played.Until(
            () =>
            {
                played.Engine.Tap(anywhere);
                return pack.summary.Node.Active;
            },
            seconds: 60
        );
        played.UntilCalm();
        Assert.Equal(0, ends);
        played.Engine.Run(60);
        var shown = new List<BoosterSummaryCardElement>();
        pack.All(shown);
        var card = shown.Find(each => each.Model.Item.Lure is not null)!;
        var sold = card.Model.Item.Lure!;
        var (coins, spare) = (played.Coins, card.Model.Sellable);
        Assert.Equal(card.Model.Item.Amount, spare);
        played.Engine.Tap(card.sellButton);
        played.Engine.Tap(card.sellButton);
        played.Until(() => played.Coins > coins);
        played.UntilCalm();
        Assert.Equal((coins + 3 * spare, cards[sold.Id]), (played.Coins, sold.Amount));
        cards[sold.Id] -= spare;

        played.Engine.Tap(pack.closeButton);
        played.Engine.Tap(pack.closeButton);
        played.Until(() => ends > 0);
        played.Until(() => played.Shore.IsActive);

        var gained = reward!.Boosters.Single().Lures;
        Assert.NotEmpty(gained);
        foreach (var lure in gained)
            cards[lure.Item.Id] += lure.Amount;
        Assert.Equal(cards, played.Player.Backpack.Lures.ToDictionary(lure => lure.Id, lure => lure.Amount));
        Assert.Equal((1, true), (ends, reward.FullClaimed));
        Assert.Empty(played.ServerLog);
    }

    [Fact]
    public void Escape_turns_all_cards_and_leaves_only_when_they_have_been_seen()
    {
        played.Game.FreeRewardManager.ClaimFreeBooster(one =>
            played.Game.ClaimableRewardManager.ClaimReward(one, false, () => { })
        );
        played.Until(() => played.Game.GameStateMachine.CurrentState is RewardsWindowState { IsActive: true });
        played.UntilCalm();
        played.Engine.Tap(played.View<MainRewardsView>().rewardsInfoView.claimButton);
        played.Until(() => played.Game.GameStateMachine.CurrentState is BoosterCardsState { IsActive: true });
        var pack = played.View<BoosterCardsWindow>();
        played.Until(
            () =>
            {
                if (!pack.summary.Node.Active)
                    played.Engine.Tap(KeyCode.Escape);
                return pack.summary.Node.Active;
            },
            seconds: 60
        );
        played.Engine.Run(60);
        Assert.IsType<BoosterCardsState>(played.Game.GameStateMachine.CurrentState);
        played.Engine.Tap(KeyCode.Escape);
        played.Until(() => played.Game.GameStateMachine.CurrentState is not BoosterCardsState);
    }
}
