using System.Numerics;
using Tarnhook.Rules.Fight;

namespace Tarnhook.Fishing.Fight.Simulation;

/// <summary>All that a view can show of a fight at one moment.</summary>
public readonly partial record struct FightFrame
{
    public int Step { get; init; }
    public MinigameStatus Status { get; init; }
    public MinigameStatus PreviousStatus { get; init; }
    public float TimeInStatus { get; init; }

    /// <summary>How far the status is, 0 to 1, where it has a length of its own: throw, wait, bite, pull-in, pull-out.</summary>
    public float StatusProgress { get; init; }
    public MinigameResult Result { get; init; }

    /// <summary>The server's word: null until it came.</summary>
    public bool? Caught { get; init; }

    /// <summary>Over for good: the player is back at the main screen.</summary>
    public bool IsOver => Status is MinigameStatus.END or MinigameStatus.CANCELED;

    /// <summary>The time of the fight stands still so that a beginner can mend the tension.</summary>
    public bool IsHeld { get; init; }

    /// <summary>How often the fish has taken fright before it bit.</summary>
    public int Frights { get; init; }

    // The line. 0.5 is the middle of the tension bar, 0 and 1 its ends; beyond them the line breaks.
    public float LineTension { get; init; }

    /// <summary>Distance from the combo centre: 0 at best, 1 at the end of the bar.</summary>
    public float LineTensionMagnitude => 2 * Math.Abs(LineTension - ComboCenter);
    public LineTensionState LineTensionState { get; init; }

    /// <summary>
    /// The line has been too tight for the combo, and is not back at its best yet. Where only the zone counts, it tells of what
    /// is to come: that it leaves the zone above unless the hand lets go.
    /// </summary>
    public bool IsTooTight { get; init; }

    /// <summary>0 for a sound line, 1 when it breaks.</summary>
    public float LineBreakProgress { get; init; }

    /// <inheritdoc cref="FightTerms.Threads"/>
    public int Threads { get; init; }

    /// <summary>By missed moves, since the last right answer.</summary>
    public int TornThreads { get; init; }

    /// <summary>It hangs by a thread: the next missed move is one too many.</summary>
    public bool HangsByThread => TornThreads > 0 && TornThreads >= Threads - 1;

    /// <summary>Missed moves have torn it, not the tension.</summary>
    public bool IsTorn => Threads > 0 && TornThreads == Threads;
    public int WarningsTooLow { get; init; }
    public int WarningsTooHigh { get; init; }

    /// <summary>How much of the bar at its low and at its high end strains the line.</summary>
    public Vector2 FailZones { get; init; }

    /// <summary>Seconds until the fish gets away; none without a limit.</summary>
    public float? TimeLeft { get; init; }

    /// <summary>Of a strike that gathers strength: 1 when it falls. None where there is no such thing.</summary>
    public float? StrikeCharge { get; init; }

    /// <summary>Why it has ended, in the words of its rules: for an outcome of its own.</summary>
    public string? EndReason { get; init; }

    /// <summary>What only the panels of one kind of fight show. It never changes once it is part of a moment.</summary>
    public object? Own { get; init; }

    // The hand, the reel and the rod.
    public bool InputPressed { get; init; }
    public float TargetReelTension { get; init; }
    public float ReelTension { get; init; }
    public float ReelSpeed { get; init; }
    public float RodLineTension { get; init; }
    public float RodShake { get; init; }

    /// <summary>
    /// Where the rod is held, from -1 (left) to 1, in fights in which the player moves it himself. In all others it follows
    /// the fish.
    /// </summary>
    public float? Aim { get; init; }

    /// <summary>Degrees by which the rules widen the view; below 0 it comes nearer. It follows the fight by itself.</summary>
    public float FovChange { get; init; }

    /// <summary>The part of the view in which the fish stays while the eye is near, in fractions from the lower left; none for all of it.</summary>
    public Rect? KeepOnScreenRect { get; init; }

    // The combo.
    public float ComboCenter { get; init; }
    public float ComboSize { get; init; }

    /// <summary>The fish loses strength only while the line is in that zone.</summary>
    public bool OnlyZoneCounts { get; init; }
    public bool IsComboActive { get; init; }
    public int ComboMultiplier { get; init; }
    public int RecordCombo { get; init; }

    /// <summary>1 is a full combo; more only where the server allows it.</summary>
    public float ComboProgressFraction { get; init; }
    public float ComboGradientFill { get; init; }
    public Vector4 ComboColor { get; init; }

    // The fish.
    /// <summary>What it does now.</summary>
    public FishMove Move { get; init; }

    /// <summary>What it is about to do, for as long ahead as one can see it.</summary>
    public FishMove NextMove { get; init; }

    /// <summary>Seconds until it begins that.</summary>
    public float NextMoveIn { get; init; }

    /// <summary>Whether it matters what the hand does in each move, beside the tension.</summary>
    public bool WantsAnswers { get; init; }

    /// <summary>How much of what its move asks for the hand has done, 0 to 1.</summary>
    public float AnswerProgress { get; init; }

    /// <summary>The move has had its verdict.</summary>
    public bool IsAnswered { get; init; }

    /// <summary>What the button says: <see cref="Order"/>, but nothing that nobody could read.</summary>
    public HandOrder Word { get; init; }

    /// <summary>The danger of the line that is called out.</summary>
    public LineTensionState WarnedOf { get; init; }

    /// <summary>How hard it pulls, from -1 (towards the boat) to 1.</summary>
    public float FishForce { get; init; }
    public float FishHp { get; init; }
    public float FishMaxHp { get; init; }

    /// <summary>0 for a fresh fish, 1 for a beaten one.</summary>
    public float FishProgress => FishMaxHp > 0 ? Math.Clamp(1 - FishHp / FishMaxHp, 0, 1) : 0;

    /// <summary>On the fishing ground: x shows the tension, y comes nearer as the fish tires.</summary>
    public Vector2 FishPosition { get; init; }

    /// <summary>Where the fish would swim if it were free: for its turns and for splashes.</summary>
    public Vector2 FishSwim { get; init; }

    /// <summary>A moment between two neighbouring steps, for a screen that draws more often than the fight steps.</summary>
    public static FightFrame Between(in FightFrame from, in FightFrame to, float share)
    {
        if (from.Status != to.Status || share >= 1)
            return to;
        return to with
        {
            TimeInStatus = Mix(from.TimeInStatus, to.TimeInStatus, share),
            StatusProgress = Mix(from.StatusProgress, to.StatusProgress, share),
            LineTension = Mix(from.LineTension, to.LineTension, share),
            FailZones = Vector2.Lerp(from.FailZones, to.FailZones, share),
            ComboCenter = Mix(from.ComboCenter, to.ComboCenter, share),
            ComboSize = Mix(from.ComboSize, to.ComboSize, share),
            ReelTension = Mix(from.ReelTension, to.ReelTension, share),
            RodLineTension = Mix(from.RodLineTension, to.RodLineTension, share),
            FishForce = Mix(from.FishForce, to.FishForce, share),
            AnswerProgress = Mix(from.AnswerProgress, to.AnswerProgress, share),
            FishHp = Mix(from.FishHp, to.FishHp, share),
            Aim = from.Aim is { } aim && to.Aim is { } aimed ? Mix(aim, aimed, share) : to.Aim,
            ComboProgressFraction = Mix(from.ComboProgressFraction, to.ComboProgressFraction, share),
            FishPosition = Vector2.Lerp(from.FishPosition, to.FishPosition, share),
            FishSwim = Vector2.Lerp(from.FishSwim, to.FishSwim, share),
        };
    }

    static float Mix(float from, float to, float share) => from + (to - from) * share;
}
