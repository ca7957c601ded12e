using Tarnhook.Protocol;

namespace Tarnhook.Tests;

/// <summary>What a wheel brings for certain stands there in the older way, and a round of bonanza has ten cards.</summary>
sealed class OtherGuests : IDesignChange
{
    public const string Wheel = "wheel.cards";
    public const int Cards = 10;

    public void Change(GameModelProto design)
    {
        var wheel = design.fortuneWheelTable.Find(chain => chain.id == Wheel)!;
        wheel.guaranteedReward = new()
        {
            spins = 3,
            loop = true,
            rewards = { OtherDuels.Victory },
        };
        wheel.guaranteedRewards.Clear();
        var cards = design.bonanzaEventTable[0].roundFishDraws;
        while (cards.Count < Cards)
            cards.Add(cards[cards.Count % 5]);
    }
}
