using System.Numerics;
using Tarnhook.Rules;

namespace Tarnhook.Fishing.Fight.Simulation;

/// <summary>
/// The fight proper, from the strike until the fish is beaten or lost, a sixtieth of a second at a time. The terms that
/// the server sends choose it: <see cref="FightTerms.Begin"/>.
/// </summary>
/// <remarks>Rules know no clock, no screen and no dice but those they are given, or a recorded fight would end otherwise.</remarks>
public interface IFightRules
{
    /// <summary>0.5 is the middle of the tension bar, 0 and 1 its ends.</summary>
    float LineTension { get; }
    float ReelTension { get; }

    /// <summary>On the fishing ground; the landing begins here.</summary>
    Vector2 FishPosition { get; }

    /// <summary>The time of the fight stands still so that a beginner can mend the tension.</summary>
    bool IsHeld => false;

    /// <param name="word">What the button says.</param>
    /// <returns>How the fight ended in this step, or none.</returns>
    MinigameResult Step(FightOrder.Reel hand, HandOrder word);

    /// <summary>Adds to a moment what only these rules know.</summary>
    FightFrame Show(FightFrame frame);
}

/// <summary>What a fight begins with, besides its terms.</summary>
/// <param name="Fish">Where it was hooked.</param>
/// <param name="Looks">For what is only seen, never for a result.</param>
/// <param name="Tell">Tells views and sounds of something that has just happened.</param>
public readonly record struct FightStart(FightTuning Tuning, Vector2 Fish, SeededDice Looks, Action<FightEvent> Tell)
{
    /// <summary>The player was ready for the bite.</summary>
    public bool IsQuick { get; init; }
}
