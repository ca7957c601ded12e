using Tarnhook.Rules.Fight;

namespace Tarnhook.Fishing.Fight.Simulation;

/// <summary>How the hand has answered a move.</summary>
public enum MoveVerdict
{
    None,
    Right,

    /// <summary>What it asked for, but not at once.</summary>
    Late,

    /// <summary>Begun, and not kept up.</summary>
    Dropped,
    Wrong,
}

/// <summary>Looks on while the hand answers the moves of the fish. Each move has one verdict, or none.</summary>
sealed class MoveJudge
{
    const float Dt = (float)FightSimulation.StepSeconds;

    /// <summary>
    /// Seconds into a move by which the hand must have found what it wants. It can be seen coming: who only looks at the bar
    /// is later.
    /// </summary>
    const float Ready = 0.22f;
    const float ReadyToLeap = 0.14f;

    /// <summary>For so long it must stay with it, unless the move is over before, as every leap is.</summary>
    const float Steady = 1.3f;

    /// <summary>A run or a dive may end sooner: then for so long at least, or it has been dropped.</summary>
    const float Kept = 0.65f;

    /// <summary>So long it may do the contrary.</summary>
    const float Patience = 0.45f;
    const float PatienceInTheAir = 0.08f;

    /// <summary>A turn is met by one pull: until then it is in time, and later it is missed.</summary>
    const float Prompt = 0.18f;
    const float LastPull = 0.55f;

    /// <summary>Seconds between two pulls: who drums on the button has not waited for the moment.</summary>
    const float Calm = 0.3f;

    FishMove move;
    float time;
    float right;
    float wrong;
    bool wasTight;
    float sincePress = float.PositiveInfinity;

    /// <summary>The last press that was a pull of its own.</summary>
    float sincePull = float.PositiveInfinity;

    /// <summary>There is a move, and no verdict yet.</summary>
    public bool IsOpen { get; private set; }

    /// <summary>How much of the answer has been given, 0 to 1.</summary>
    public float Progress => IsOpen && move is FishMove.Run or FishMove.Dive ? Math.Min(1, right / Steady) : 0;

    /// <param name="doing">what the fish does in this step</param>
    /// <param name="isTight">whether the hand pulls</param>
    public MoveVerdict Step(FishMove doing, bool isTight)
    {
        Feel(isTight);
        if (doing != move)
        {
            var end = IsOpen ? End() : MoveVerdict.None;
            (move, IsOpen, time, right, wrong) = (doing, doing != FishMove.Rest, 0, 0, 0);
            if (end != MoveVerdict.None)
                return end;
        }
        if (!IsOpen)
            return MoveVerdict.None;
        time += Dt;
        var verdict = move switch
        {
            FishMove.Run => Keep(!isTight, Patience),
            FishMove.Dive => Keep(isTight, Patience),
            FishMove.Leap => Keep(!isTight, PatienceInTheAir),
            _ => Pull(),
        };
        IsOpen = verdict == MoveVerdict.None;
        return verdict;
    }

    /// <summary>Of a move that is over before it has had its verdict.</summary>
    MoveVerdict End() =>
        move == FishMove.Turn ? MoveVerdict.None
        : wrong <= 0 ? MoveVerdict.Right
        : move != FishMove.Leap && right < Kept ? MoveVerdict.Dropped
        : MoveVerdict.None;

    void Feel(bool isTight)
    {
        sincePull += Dt;
        sincePress += Dt;
        if (isTight && !wasTight)
        {
            if (sincePress >= Calm)
                sincePull = 0;
            sincePress = 0;
        }
        wasTight = isTight;
    }

    MoveVerdict Keep(bool isRight, float patience)
    {
        if (isRight)
            right += Dt;
        else if (time > (move == FishMove.Leap ? ReadyToLeap : Ready))
            (right, wrong) = (0, wrong + Dt);
        return wrong > patience ? MoveVerdict.Wrong
            : right < Steady ? MoveVerdict.None
            : wrong > 0 ? MoveVerdict.Late
            : MoveVerdict.Right;
    }

    MoveVerdict Pull()
    {
        var at = time - sincePull;
        return at >= -MoveAnswer.Early
            ? at <= Prompt
                ? MoveVerdict.Right
                : MoveVerdict.Late
            : time > LastPull
                ? MoveVerdict.Wrong
                : MoveVerdict.None;
    }
}
