using Tarnhook.Content;
using Tarnhook.Features.Messages;
using Tarnhook.Features.Rewards;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Gear.Packs;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Rewards;

/// <summary>A new level and a new water, from the server's word to the open pack.</summary>
public sealed class CelebrationTests : IDisposable
{
    readonly PlayedGame played = new();

    public void Dispose() => played.Dispose();

    IState? Top => played.Game.GameStateMachine.CurrentState;

    [Fact]
    public void A_new_level_and_its_water_hand_out_their_rewards_once()
    {
        var messages = new List<AsynchronousMessage>();
        played.Game.LevelManager.LevelUp.Add(messages.Add);
        var opened = new List<string?>();
        played.Game.LevelManager.Register<Protocol.UnlockedFisheryMessage>(message =>
        {
            opened.Add(message.fisheryId);
            var reward = played.Game.RewardManager.Create(message.reward!);
            messages.Add(new FisheryUnlockedMessage(new(message, reward)));
        });
        foreach (var lure in played.Player.Backpack.Lures.Where(lure => lure.Fishery?.Id == "lake").ToList())
            if (messages.Count < 2)
            {
                var isDone = false;
                played.Game.LureManager.UpgradeLure(lure, () => isDone = true, () => isDone = true);
                played.Until(() => isDone);
            }
        Assert.Equal(["reef"], opened);

        var reward = (
            (LevelUpAsynchronousMessage)messages.Find(each => each is LevelUpAsynchronousMessage)!
        ).StateModel;
        var coins = played.Coins + reward.Reward!.SC;
        messages.Find(each => each is LevelUpAsynchronousMessage)!.ShowMessage(played.Game);
        played.Until(() => Top is LevelUpWindowState { IsActive: true });
        played.Engine.Run(30);
        PressTwice(played.View<LevelUpWindowView>().laterButton);
        OpenPack();
        played.Until(() => Top == played.Shore && played.Shore.IsActive);
        Assert.Equal((2, coins, true), (reward.Level, played.Coins, reward.Reward.FullClaimed));

        messages.Find(each => each is FisheryUnlockedMessage)!.ShowMessage(played.Game);
        played.Until(() => Top is FisheryUnlockedPopupState { IsActive: true });
        played.Engine.Run(30);
        PressTwice(played.View<FisheryUnlockedPopupView>().goToFisheryButton);
        played.Until(() => Top == played.Shore && played.Shore.IsActive);
        Assert.True(played.Coins > coins);
        Assert.Equal("reef", played.Game.FisheryManager.CurrentFisheryModel!.Id);
        Assert.Empty(played.ServerLog);
    }

    /// <summary>Below them stands what the level opens.</summary>
    [Theory]
    [InlineData(5)]
    [InlineData(7)]
    [InlineData(9)]
    public void All_gifts_of_a_level_are_seen_whole(int gifts)
    {
        var reward = ClaimableRewardConverter.ToClaimableReward([
            .. played
                .Player.Backpack.Lures.Take(gifts)
                .Select(lure => new PackElementProto
                {
                    packElementType = PackElementTypeEnumProto.LURE_PE,
                    id = lure.Id,
                    amount = 5,
                }),
        ]);
        (reward.id, reward.source, reward.mainPart!.id) = (long.MaxValue, "LevelUp", 1);
        played.Game.GameStateMachine.ChangeState<LevelUpWindowState, LevelUpModel>(
            new(new() { currentLevel = 12 }, played.Game.RewardManager.Create(reward))
        );
        played.Until(() => Top is LevelUpWindowState { IsActive: true });
        played.Engine.Run(200);
        var window = played.View<LevelUpWindowView>();
        Assert.True(window.bubble.Active);
        var list = window.rewardListView.Node;
        List<BaseRewardElement> shown = [];
        list.All(shown);
        Assert.Equal(gifts, shown.Count);
        Assert.All(shown, each => Assert.InRange(each.Node.RectIn(list).Y, list.Rect.Y - 1, float.MaxValue));
    }

    void PressTwice(TkButton button)
    {
        played.Engine.Tap(button);
        played.Engine.Tap(button);
    }

    void OpenPack()
    {
        played.Until(() => Top is BoosterCardsState { IsActive: true });
        var pack = played.View<BoosterCardsWindow>();
        played.Until(
            () =>
            {
                played.Engine.Tap(KeyCode.Space);
                return pack.summary.Node.Active;
            },
            seconds: 60
        );
        played.UntilCalm();
        played.Engine.Run(40);
        played.Engine.Tap(KeyCode.Space);
        played.Engine.Tap(KeyCode.Space);
    }
}
