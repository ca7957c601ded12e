using Tarnhook.Protocol;
using Tarnhook.Server.Shop;

namespace Tarnhook.Server.Events;

// What the player takes, and what he can pay for.
public abstract partial class ShortEvent
{
    public ClaimableReward Claim(string? eventId, string? goalId)
    {
        var goal = Asked(eventId).Goals.Find(each => each.Id == goalId);
        RefusedException.Unless(goal is { CanClaim: true }, $"nothing to claim for \"{goalId}\"");
        return Claim(goal!);
    }

    /// <summary>What goals bring that belong together.</summary>
    public ClaimableReward ClaimGroup(string? eventId, string? rewardId)
    {
        var state = Asked(eventId);
        var reward = GroupRewards(state).Find(each => each.id == rewardId);
        RefusedException.Unless(
            reward != null && CanClaim(state, reward),
            $"nothing to claim for \"{rewardId}\" together"
        );
        return Claim(state, reward!);
    }

    ClaimableReward Claim(State state, GoalGroupsRewardProto reward)
    {
        state.PaidGroups.Add(reward.id!);
        Greet();
        return Player.RewardBook.Make(reward.rewardId, Source)
            ?? throw new RefusedException($"no pack \"{reward.rewardId}\"");
    }

    public IEnumerable<ClaimableReward> ClaimAll(string? eventId)
    {
        var state = Asked(eventId);
        return
        [
            .. state.Goals.Where(goal => goal.CanClaim).Select(Claim),
            .. GroupRewards(state).Where(each => CanClaim(state, each)).Select(each => Claim(state, each)),
        ];
    }

    ClaimableReward Claim(DrawnGoal goal)
    {
        goal.IsPaid = true;
        var reward =
            Player.RewardBook.Make(goal.Pays, Source) ?? throw new RefusedException($"no pack \"{goal.Pays}\"");
        Greet();
        return reward;
    }

    /// <summary>Does the rest of a goal for a price.</summary>
    public void Skip(SkipEventTargetRequest request)
    {
        var state = Asked(request.eventId);
        var goal = GoalAt(state, request.targetGroupId, request.targetIndex);
        RefusedException.Unless(
            goal is { IsDone: false, IsEndless: false } && IsOpen(state, goal),
            $"there is nothing to skip at \"{request.targetGroupId}.{request.targetIndex}\""
        );
        var price = PlanOf(state, goal!)?.skipPrice;
        RefusedException.Unless(price is { prices.Count: > 0 }, $"\"{goal!.Id}\" can't be skipped");
        Player.Wallet.Pay(price, request.priceId);
        goal!.Done = goal.Limit;
        Advance(state);
    }

    /// <summary>Opens the goals of a day before its time.</summary>
    public ClaimableReward OpenDay(EventBuyTabUnlockRequest request)
    {
        var day = BasketOf(Asked(request.eventId)).targetGroups.Find(each => each.id == request.tabId);
        return Player.Buy(day?.payToUnlockBundleId, request.priceId, 1);
    }

    /// <summary>The same by a reward. False where that is for another event than the one that is on.</summary>
    internal bool OpenDay(string unlock)
    {
        if (
            Now() is not { } state
            || World.Content.Root.tabUnlocks.Find(each => each.id == unlock) is not { } design
            || design.eventId != Name
        )
            return false;
        state.Bought.Add(design.forceTabUnlock?.groupId ?? design.unlockId ?? "");
        return true;
    }

    /// <summary>What opens a day that is still closed.</summary>
    public Ware? Find(string id)
    {
        if (
            Now() is not { } state
            || BasketOf(state).targetGroups.Find(each => each.payToUnlockBundleId == id) is not { } day
            || World.Content.Root.shopBundleTable.Find(each => each.id == id) is not { } bundle
            || state.Goals.Find(goal => goal.GroupId == day.id) is not { } goal
        )
            return null;
        return bundle.For(IsOpen(state, goal) ? 0 : 1) with
        {
            // No coupon makes time.
            Kind = null,
            Sold = _ =>
            {
                state.Bought.Add(day.id!);
                Greet();
            },
        };
    }
}
