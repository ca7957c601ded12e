using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Village;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Rewards;

/// <summary>The window of a reward: what it says, and how its coins reach the player's money.</summary>
public sealed class RewardsWindowTests : IDisposable
{
    readonly PlayedGame played = new();
    long lastId = 900;

    public void Dispose() => played.Dispose();

    MainRewardsView Open(int coins, ClaimableRewardAdditionalInfoModel? info = null)
    {
        var part = new ClaimableRewardPart { id = 1 };
        if (coins > 0)
            part.resources.Add(
                new()
                {
                    type = new() { id = ResourceTypes.SOFT_CURRENCY },
                    amount = coins,
                }
            );
        ClaimableReward record = new()
        {
            id = ++lastId,
            description = new(),
            mainPart = part,
        };
        var reward = info is null
            ? played.Game.RewardManager.Create(record)
            : played.Game.RewardManager.Create(record, info);
        var window = played.Game.GameStateMachine.ChangeState<RewardsWindowState, ClaimableRewardModel>(reward);
        played.Until(() => window.IsActive);
        played.Engine.Run(90);
        return played.View<MainRewardsView>();
    }

    [Fact]
    public void The_money_grows_when_the_coins_arrive()
    {
        var view = Open(coins: 700);
        var all = new List<WalletElementView>();
        view.All(all);
        var money = all.Single(each => each.ResourceId == ResourceTypes.SOFT_CURRENCY);
        var before = money.amount.Text;

        // The server pays while the player still looks at the window.
        played.Player.Resources.SoftCurrency.Amount += 700;
        played.Engine.Run(30);
        Assert.Equal(before, money.amount.Text);

        played.Engine.Tap(view.RewardsInfoView.claimButton);
        played.Until(() => money.amount.Text != before);
        Assert.Equal("+700", money.animation!.increaseText.Text);
        played.Until(() => played.Shore.IsActive);
    }

    [Fact]
    public void The_window_says_what_has_brought_the_reward()
    {
        string Tell(int coins, ClaimableRewardAdditionalInfoModel? info)
        {
            var view = Open(coins, info).RewardsInfoView;
            (string Name, INode Part)[] parts =
            [
                ("source", view.rewardSourceIcon),
                ("things", view.rewardListView),
                ("nothing", view.noRewardsText),
                ("results", view.detailsButton),
                ("share", view.shareButton),
            ];
            var told = string.Join(' ', parts.Where(part => part.Part.Node.ActiveInTree).Select(part => part.Name));
            played.Game.GameStateMachine.RemoveLastState();
            played.Until(() => played.Shore.IsActive);
            return told;
        }

        BattleRoyaleAdditionalInfo Match(int place) =>
            new(place) { ShowResults = static () => { }, Share = static () => Task.CompletedTask };

        Assert.Equal("things", Tell(5, null));
        Assert.Equal("source things results share", Tell(5, Match(1)));
        Assert.Equal("source things results", Tell(5, Match(2)));
        Assert.Equal("source nothing results", Tell(0, Match(9)));
        Assert.Equal("source things", Tell(5, new EventAdditionalInfo { EventName = "Derby", Place = 3 }));
    }
}
