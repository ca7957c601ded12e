using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Balance;

/// <summary>
/// After some hundred fish in a day a catch brings only a few coins more; cards, stars and records stay the same. So
/// playing day and night is no way to riches, and nobody else notices.
/// </summary>
static class DailyPay
{
    /// <summary>Fish that are paid in full; more of them for who is in a club that says so.</summary>
    public static int Limit(Player player) =>
        (int)
            MathF.Round(
                player.World.Content.Settings.fullRewardedCaughtFish
                    * (1 + (player.Subscriptions.Benefits?.fishingRewardsFishCapIncrease?.percentage ?? 0))
            );

    /// <summary>Beyond the limit a tier of guests of honour can bring some coins more.</summary>
    /// <param name="caughtToday">Before this fish.</param>
    public static int Of(Player player, FishProto fish, float coins, int caughtToday) =>
        fish.ignoreDailySCLimit || caughtToday < Limit(player)
            ? (int)MathF.Round(coins)
            : (int)
                MathF.Min(
                    coins,
                    player.World.Content.Settings.caughtFishCapScReward
                        + (player.Honours.Bonuses?.caughtFishCapScRewardIncrement ?? 0)
                );
}
