using Tarnhook.Protocol;
using Tarnhook.Rules.Content;

namespace Tarnhook.Server.Balance;

/// <summary>
/// After some hundred fish in a day a catch brings only a few coins more; cards, stars and records stay the same. So
/// playing day and night is no way to riches, and nobody else notices.
/// </summary>
static class DailyPay
{
    /// <param name="caughtToday">Before this fish.</param>
    public static int Of(GameContent content, FishProto fish, float coins, int caughtToday) =>
        fish.ignoreDailySCLimit || caughtToday < content.Settings.fullRewardedCaughtFish
            ? (int)MathF.Round(coins)
            : (int)MathF.Min(coins, content.Settings.caughtFishCapScReward);
}
