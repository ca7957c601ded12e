namespace Tarnhook.Fishing.Fight.Simulation;

/// <summary>Something to see or to hear that happened in one step.</summary>
public readonly record struct FightEvent(FightEventKind Kind, float Value = 0);

public enum FightEventKind
{
    /// <summary>Its value is the new <see cref="MinigameStatus"/>.</summary>
    StatusChanged,

    /// <summary>The lure hits the water.</summary>
    LureSplash,

    /// <summary>A fish tries the bait: it has not bitten yet.</summary>
    Nibble,

    /// <summary>The line was pulled before the bite, and the fish takes fright: it needs a moment.</summary>
    TooSoon,

    /// <summary>The strike came at once: the combo has a start.</summary>
    QuickStrike,

    /// <summary>The first hit; its value is the damage.</summary>
    FirstStrike,

    /// <summary>Show a hit; its value is the damage since the last one.</summary>
    Damage,

    /// <summary>The fish leaves the water.</summary>
    Leap,

    /// <summary>It can be seen what the fish is about to do; its value is the <see cref="Rules.Fight.FishMove"/>.</summary>
    MoveShown,

    /// <summary>The fish begins it.</summary>
    MoveBegan,

    /// <summary>The hand has done in time what the move asked for; its value is the damage.</summary>
    MoveAnswered,

    /// <summary>The same, too late to be worth much.</summary>
    MoveAnsweredLate,

    /// <summary>The hand has done the contrary; its value are the hit points that the fish has got back.</summary>
    MoveMissed,

    /// <summary>The hand has begun to answer it and not kept to it: the line cracks, and the fish gains nothing.</summary>
    MoveDropped,

    /// <summary>It shakes its head while it goes on.</summary>
    Shook,

    /// <summary>A strike that had gathered its strength, with its damage; or that the first one has beaten the fish.</summary>
    CriticalStrike,

    /// <summary>The fish has got some of its strength back.</summary>
    Healed,

    /// <summary>Whatever the rules of one kind of fight mean by it; its value tells their panels which.</summary>
    Own,

    ComboEntered,
    ComboLeft,

    /// <summary>The whole multiplier rose to the value: time for praise.</summary>
    ComboGrew,

    /// <summary>The combo has reached all it can.</summary>
    ComboFull,

    TensionTooLow,
    TensionTooHigh,
    TensionFine,

    /// <summary>The client's result stands in the frame; now the server must hear of it.</summary>
    Ended,

    /// <summary>The server has spoken: 1 for a catch, 0 for none.</summary>
    Answered,

    /// <summary>No answer came, or a refusal: tell the player and go back.</summary>
    GaveUp,
}
