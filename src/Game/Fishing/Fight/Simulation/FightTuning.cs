using System.Numerics;
using Tarnhook.Rules.Fight;

namespace Tarnhook.Fishing.Fight.Simulation;

/// <summary>What the game design decides about every fight. The defaults make a fair one.</summary>
public sealed record FightTuning
{
    public float TimeToCatchMin { get; init; } = 2;
    public float TimeToCatchMax { get; init; } = 5;

    /// <summary>Seconds to strike once the fish bites; -1 waits for ever.</summary>
    public float WaitForActionMaxTime { get; init; } = 3;

    /// <summary>Seconds after the strike in which no line breaks: time enough to see what the fish does.</summary>
    public float SureHook { get; init; } = 2;
    public float FishBiteLineTension { get; init; } = 0.62f;
    public float FishBiteLineTensionChange { get; init; } = 2;

    /// <summary>Line tension that the strongest pull makes, before the line's own strength divides it.</summary>
    public float MinigameDifficulty { get; init; } = 60;

    /// <summary>Share of the reel in the tension; the fish has the rest.</summary>
    public float ReelTensionImpact { get; init; } = 0.5f;
    public float Inertia { get; init; } = 3;
    public float MinigameWarningWidth { get; init; } = 0.25f;

    public float MinTimeToTakeDamage { get; init; } = 0.8f;
    public float MaxTimeToTakeDamage { get; init; } = 1.4f;
    public float MaxFightingFishSpeed { get; init; } = 0.5f;

    public float PullInLineTension { get; init; } = 0.6f;
    public float PullInLineTensionChange { get; init; } = 3;
    public float PullInReelTension { get; init; } = 0.5f;
    public float PullInReelTensionChange { get; init; } = 3;
    public float MaxPullInFishSpeed { get; init; } = 2;

    public ComboTuning Combo { get; init; } = new();

    /// <summary>Seconds that a fight waits for an answer of the server before it gives up.</summary>
    public float AnswerPatience { get; init; } = 15;
}

/// <summary>How the combo grows inside its zone and fades outside.</summary>
public sealed record ComboTuning
{
    public float MultiplierCenter { get; init; } = 0.5f;
    public float MaxAccumulation { get; init; } = 10;
    public float MultiplierAnimGain { get; init; } = 0.5f;
    public ComboRange Default { get; init; } =
        new(float.PositiveInfinity, 0.05f, 0.05, new Vector4(1, 189 / 255f, 52 / 255f, 1));

    /// <summary>Ranges for a combo above 100 %, by rising gap; none when the default serves throughout.</summary>
    public IReadOnlyList<ComboRange> Ranges { get; init; } = [];
}

/// <summary>Speeds and colour of the combo from a share of its full value (<paramref name="Gap"/>) on.</summary>
public sealed record ComboRange(float Gap, float IncreaseSpeed, double DecreaseSpeed, Vector4 Color);

/// <summary>Places and times that the fishery's picture sets. Places are on the fishing ground: x from -1 to 1 across, y from 1 far out to -1 at the boat.</summary>
public sealed record FightStaging
{
    public Vector2 CatchPoint { get; init; } = new(0, 0.35f);
    public Vector2 InitPosition { get; init; } = new(0, 0.9f);
    public Vector2 ReelInPoint { get; init; } = new(0, -1);
    public float ThrowTime { get; init; } = 2;

    /// <summary>When the lure hits the water, counted from the throw.</summary>
    public float SplashTime { get; init; } = 1.4f;

    /// <summary>The lift out of the water.</summary>
    public float PullOutTime { get; init; } = 2.2f;
}

/// <summary>
/// What the server put on the line: the answer to a cast. A kind of fight with rules of its own derives from it.
/// </summary>
public record FightTerms
{
    const float UsualLine = 75;

    /// <summary>Makes the rules that fit these terms.</summary>
    public virtual IFightRules Begin(in FightStart start) => new Struggle(start, this);

    /// <summary>How the fish pulls over time; none for rules that have moves of their own.</summary>
    public IReadOnlyList<AggressionPoint> Aggression { get; init; } = [];

    /// <summary>What the line bears; the usual where nobody has told it.</summary>
    public float LineMax
    {
        get;
        init => field = value > 0 ? value : UsualLine;
    } = UsualLine;
    public float LineBreakDuration { get; init; } = 1;

    /// <summary>
    /// Each missed move tears one, a dropped one all but the last, and the next right answer mends them all, a late one the
    /// last. When all are torn, the fish is gone; without any it can't get away so.
    /// </summary>
    public int Threads { get; init; }
    public float FishHp { get; init; } = 100;

    /// <summary>Hit points that the fish loses each second. The combo grows by it too, so that short fights are worth as much.</summary>
    public float Damage { get; init; } = 10;
    public float FirstStrikeDamage { get; init; } = 10;

    /// <summary>Width of the zone around the centre where the combo grows, as a share of the whole tension bar.</summary>
    public float ComboSize { get; init; } = 0.3f;
    public float MaxComboFraction { get; init; } = 1;

    /// <summary>How a combo that is more than full looks; none for the way of the minigame.</summary>
    public IReadOnlyList<ComboRange>? ComboRanges { get; init; }

    /// <summary>The part of the combo that is there from the strike on.</summary>
    public float ComboBegun { get; init; }
    public bool ForceMaxCombo { get; init; }

    /// <summary>What it is worth to have answered a move, as a share of a full combo.</summary>
    public float ComboForAnswer { get; init; } = 0.06f;

    /// <summary>The first fights: time stands still while the line is in danger, and it can't break.</summary>
    public bool IsWarningTutorial { get; init; }

    /// <summary>Time stands still while the line is slack because the hand only rests: who does nothing wins nothing.</summary>
    public bool WaitsForPull { get; init; }
}
