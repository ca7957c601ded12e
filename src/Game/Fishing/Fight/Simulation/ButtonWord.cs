using Tarnhook.Rules.Fight;

namespace Tarnhook.Fishing.Fight.Simulation;

/// <summary>What the button says during a fight: a word that has come up stands until one has read it, if that costs nothing.</summary>
struct ButtonWord
{
    const float Shortest = .25f;

    float since;

    public HandOrder Order { get; private set; }

    public void Follow(in FightFrame now)
    {
        // A move doesn't wait, nor does a zone that goes its own way.
        var canWait = now is { WantedNow: FishMove.Rest, Warning: LineTensionState.NORMAL, OnlyZoneCounts: false };
        // Whoever has held for a dive stays as he is until he has to let go: to call that by another name tells him nothing.
        var holdsOn =
            canWait && now.LineTension >= now.ComboCenter && (Order, now.Order) == (HandOrder.Hold, HandOrder.ReelIn);
        if (now.Order == Order || now.AsksSoon || holdsOn || canWait && now.TimeInStatus - since < Shortest)
            return;
        (Order, since) = (now.Order, now.TimeInStatus);
    }
}
