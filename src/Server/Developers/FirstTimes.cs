using Tarnhook.Protocol;
using Tarnhook.Server.Account;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Developers;

/// <summary>Tells the client how far the player has come, for whoever wants to know where players stop. Each once.</summary>
public sealed class FirstTimes : PlayerPart
{
    /// <summary>Days after the first one on which it matters whether a player is back.</summary>
    static readonly int[] days = [1, 7];

    public bool HasSpentPearls { get; set; }

    /// <summary>The last of these days on which he was there.</summary>
    public int Back { get; set; }

    public override void Hear(Deed deed)
    {
        switch (deed)
        {
            case { Kind: DeedKind.Spent, Id: Wallet.Pearls } when !HasSpentPearls:
                HasSpentPearls = true;
                Player.Send(new AppsFlyerFirstTimeHCSpentNotification { amount = (int)deed.Amount });
                break;
            case { Kind: DeedKind.WaterOpened }:
                Player.Send(new AppsFlyerFisheryUnlockedNotification { fisheryId = deed.Id });
                break;
            case { Kind: DeedKind.EventReached }:
                Player.Send(
                    new AppsFlyerReventThresholdNotification { reventId = deed.In ?? "", thresholdId = deed.Id }
                );
                break;
        }
    }

    int Day => World.Days.Day(World.Now) - Player.Profile.FirstDay;

    /// <summary>Only for who plays: nobody is back while he is away.</summary>
    public override DateTimeOffset? Due =>
        Player.KnowsProfile && days.FirstOrDefault(day => day > Back) is > 0 and var next
            ? World.Days.StartOf(Player.Profile.FirstDay + next)
            : null;

    public override void Beat()
    {
        int day = days.First(each => each > Back);
        Back = day;
        if (day == Day)
            Player.Send(new AppsFlyerPlayerRetentionNotification { retentionTime = day });
    }
}
