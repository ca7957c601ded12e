using Tarnhook.Protocol;
using Tarnhook.Server.Balance;

namespace Tarnhook.Server.Arena;

// What it brings.
public sealed partial class Arenas
{
    const string Source = "Arena";

    static readonly string[] helpers = ["sonar.buff", "lure.buff", "line.buff", "damage.buff"];

    /// <summary>Half purses for what was landed.</summary>
    public int Halves { get; set; }

    /// <summary>Helpers and chests for it, which the player has not got yet.</summary>
    public List<string> Owed { get; set; } = [];

    /// <summary>
    /// Together with the first fish of a day, it is a little more than the casts have cost: nobody has to fish here for
    /// coins, and nobody loses any.
    /// </summary>
    void Owe(Match match, string rarity)
    {
        int today = World.Days.Day(World.Now);
        if (match.Day != today)
            Halves += 2;
        match.Day = today;
        switch (rarity)
        {
            case "common":
                Halves++;
                break;
            case "rare":
                Halves += 2;
                Owed.Add(helpers[World.Dice.Below(helpers.Length)]);
                break;
            default:
                Halves += 6;
                Owed.Add("pack.chest");
                break;
        }
    }

    /// <summary>One reward for all that was landed since the last one: in the windows of the fight nothing stands up.</summary>
    internal void PayCatches()
    {
        var things = Owed.GroupBy(
                id => id,
                (id, all) =>
                    new PackElementProto
                    {
                        packElementType =
                            id == "pack.chest" ? PackElementTypeEnumProto.BOOSTER_PE : PackElementTypeEnumProto.BUFF_PE,
                        id = id,
                        amount = all.Count(),
                    }
            )
            .ToList();
        if (Halves > 0)
            things.Insert(
                0,
                new()
                {
                    packElementType = PackElementTypeEnumProto.RESOURCE_PE,
                    id = Account.Wallet.Coins,
                    amount = Halves * Stage.Purse(Player.Profile.Level) / 2,
                }
            );
        Halves = 0;
        Owed.Clear();
        if (things.Count > 0)
            Player.RewardBook.Grant(things, Source);
    }
}
