using Tarnhook.Protocol;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Balance;

/// <summary>
/// What one press takes of rewards that have piled up: all that is no money, and of the coins what about three fish bring.
/// The others wait for the next press, so that fishing stays the best way to earn.
/// </summary>
static class OnePress
{
    /// <summary>Minutes of fishing, each good for some one and a half to two fish.</summary>
    const int Most = 2;

    /// <param name="brings">What one of them holds.</param>
    public static List<T> Take<T>(Player player, IEnumerable<T> waiting, Func<T, IEnumerable<PackElementProto>> brings)
    {
        int purse = Stage.Purse(player.Profile.Level),
            taken = 0;
        List<T> chosen = [];
        foreach (var each in waiting)
        {
            int coins = brings(each).Sum(Coins);
            // What is worth more by itself comes alone.
            if (coins > 0 && taken > 0 && taken + coins > Most * purse)
                continue;
            taken += coins;
            chosen.Add(each);
        }
        return chosen;

        int Coins(PackElementProto element) =>
            element.id switch
            {
                Account.Wallet.Purse => element.amount * purse,
                Account.Wallet.Coins => element.amount,
                _ => 0,
            };
    }
}
