using Tarnhook.Rules.Fight;

namespace Tarnhook.Fishing.Fight.Simulation;

/// <summary>What the button says during a fight: a word that has come up stands until one has read it, if that costs nothing.</summary>
public struct ButtonWord
{
    const float Shortest = .25f;

    float since;

    public HandOrder Order { get; private set; }

    /// <summary>Tells whether it is another one now.</summary>
    public bool Follow(in FightFrame now)
    {
        // A move doesn't wait, nor does a zone that goes its own way.
        var canWait = now is { WantedNow: FishMove.Rest, Warning: LineTensionState.NORMAL, OnlyZoneCounts: false };
        // Whoever has held for a dive stays as he is until he has to let go: to call that by another name tells him nothing.
        var holdsOn =
            canWait
            && now.IsPraised
            && now.LineTension >= now.ComboCenter
            && (Order, now.Order) == (HandOrder.Hold, HandOrder.ReelIn);
        if (now.Order == Order || now.AsksSoon || holdsOn || canWait && now.TimeInStatus - since < Shortest)
            return false;
        (Order, since) = (now.Order, now.TimeInStatus);
        return true;
    }

    /// <summary>A turn is coming, and the button has had the time to ask for a free hand.</summary>
    public readonly bool AsksToLetGoFirst(in FightFrame now) =>
        now.IsBeforePull && Order is HandOrder.LetGo or HandOrder.HandsOff;
}
