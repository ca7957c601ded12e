using Tarnhook.Rules.Fight;

namespace Tarnhook.Fishing.Fight.Simulation;

/// <summary>What somebody at the reel can be asked for.</summary>
public enum HandOrder
{
    ReelIn,
    LetGo,
    Hold,
    HandsOff,
    OnePull,
}

/// <summary>What the player is told at that moment. Button, signs, warnings and the glow of the line all read it here.</summary>
public readonly partial record struct FightFrame
{
    /// <summary>
    /// Seconds before a move at which the hand is called. Who lets go or holds a little too soon loses nothing, so the slow
    /// ones are waited for, most of all before a leap, which forgives least; a pull has its moment.
    /// </summary>
    internal static float CalledBefore(FishMove move) =>
        move switch
        {
            FishMove.Leap => .6f,
            FishMove.Turn => .33f,
            _ => .5f,
        };

    /// <summary>Seconds that a word has to stand to be read.</summary>
    const float ShortestWord = .25f;

    /// <summary>Seconds after the strike in which nobody is told to let go: the line can't break yet.</summary>
    const float JustStruck = 1;

    /// <summary>So hard a fish pulls that its move still has to be followed.</summary>
    const float Strong = .6f;

    /// <summary>The move that wants an answer, now or in a moment; none while there is only the tension to keep.</summary>
    public FishMove Asked =>
        !WantsAnswers || Status != MinigameStatus.FIGHTING ? FishMove.Rest
        : IsAnswered ? NextMove
        : Move;

    /// <summary>
    /// What the hand had better do: a move goes on for a while after it has been answered, until it grows weak. Only a turn
    /// wants no second pull.
    /// </summary>
    public FishMove Wanted =>
        // The time waits for a beginner to mend the tension, whatever the fish does.
        IsHeld ? FishMove.Rest
        : Asked == FishMove.Rest && Status == MinigameStatus.FIGHTING ? GoesOn
        : Asked;

    /// <summary>The move that it still makes with all its strength; none where only the place of the line counts.</summary>
    FishMove GoesOn =>
        (WantsAnswers || !OnlyZoneCounts) && Math.Abs(FishForce) > Strong && !(Move == FishMove.Turn && IsAnswered)
            ? Move
            : FishMove.Rest;

    /// <summary>
    /// The same for who obeys at once: what is only coming does not count before there is just the time left to react.
    /// </summary>
    public FishMove WantedNow => Wanted == FishMove.Rest || AskedIn <= CalledBefore(Wanted) ? Wanted : GoesOn;

    /// <summary>
    /// What one is told of the fish, also where it wants nothing but the right tension. It comes with the order that it stands
    /// for: until then the hand may be told the opposite. Only a turn, for which one lets go first, would be over too soon.
    /// </summary>
    public FishMove Told =>
        Wanted == FishMove.Turn ? Wanted
        : Wanted != FishMove.Rest || !OnlyZoneCounts ? WantedNow
        : (Order == HandOrder.LetGo) == (Move is FishMove.Run or FishMove.Leap) ? Move
        : FishMove.Rest;

    /// <summary>The next move is about to ask for something: whatever came up before that would be gone before one could obey.</summary>
    public bool AsksSoon => Wanted != WantedNow && AskedIn - CalledBefore(Wanted) < ShortestWord;

    /// <summary>The line holds whatever the hand does.</summary>
    bool IsJustStruck => Status == MinigameStatus.FIGHTING && !IsHeld && TimeInStatus <= JustStruck;

    /// <summary>
    /// The danger that the player is told of: none while a move asks something else of his hand, or while it still holds from
    /// the strike.
    /// </summary>
    public LineTensionState Warning =>
        Status == MinigameStatus.FIGHTING && (WantedNow == FishMove.Rest || AsksToSave) && !IsJustStruck
            ? LineTensionState
            : LineTensionState.NORMAL;

    /// <summary>
    /// What screen and line glow for: a tension that nobody is told of is none, until it strains the line, or while the hand
    /// adds to it against what the button asks.
    /// </summary>
    public LineTensionState Danger =>
        Status == MinigameStatus.FIGHTING && (LineBreakProgress > 0 || IsWorsened && !IsJustStruck)
            ? LineTensionState
            : Warning;

    bool IsWorsened =>
        LineTensionState switch
        {
            LineTensionState.WARNING_TOO_HIGH => TargetReelTension > 0
                && Order is HandOrder.LetGo or HandOrder.HandsOff,
            LineTensionState.WARNING_TOO_LOW => TargetReelTension <= 0 && Order is HandOrder.ReelIn or HandOrder.Hold,
            _ => false,
        };

    /// <summary>The line is past what it bears, and what the move asks for saves it, too.</summary>
    bool AsksToSave =>
        (LineBreakProgress > 0 || WantsAnswers && LineTensionMagnitude > 1)
        && LineTensionState
            == WantedNow switch
            {
                FishMove.Run or FishMove.Leap => LineTensionState.WARNING_TOO_HIGH,
                FishMove.Dive => LineTensionState.WARNING_TOO_LOW,
                // One pull saves it, too, and is more than that.
                _ => LineTensionState.NORMAL,
            };

    /// <summary>A turn is coming, which wants a new pull: a hand that still holds has none to give.</summary>
    public bool IsBeforePull => Wanted == FishMove.Turn && WantedNow == FishMove.Rest;

    /// <summary>It has left the good zone, or soon leaves it where nothing is won elsewhere.</summary>
    bool IsAboveZone => IsTooTight && (OnlyZoneCounts || !IsJustStruck);

    /// <summary>The one thing that the hand is told now: button, sign and words all ask for this.</summary>
    public HandOrder Order =>
        WantedNow switch
        {
            // In the words of the warning.
            _ when Warning == LineTensionState.WARNING_TOO_LOW => HandOrder.ReelIn,
            FishMove.Run => HandOrder.LetGo,
            FishMove.Dive => HandOrder.Hold,
            FishMove.Leap => HandOrder.HandsOff,
            FishMove.Turn => HandOrder.OnePull,
            _ when Warning == LineTensionState.WARNING_TOO_HIGH || IsBeforePull || IsAboveZone => HandOrder.LetGo,
            _ => HandOrder.ReelIn,
        };

    /// <summary>A turn is coming, and the button has had the time to ask for a free hand.</summary>
    public bool AsksToLetGoFirst => IsBeforePull && Word is HandOrder.LetGo or HandOrder.HandsOff;

    /// <summary>
    /// Where the float is seen: whoever does what he is told does not see it leave the good zone for that, as long as the line
    /// bears it.
    /// </summary>
    public float TensionOnScreen =>
        LineBreakProgress > 0 || !WantsAnswers && !IsJustStruck ? LineTension
        : Order is HandOrder.LetGo or HandOrder.HandsOff ? Math.Max(LineTension, ComboCenter - ComboSize / 2)
        : Math.Min(LineTension, ComboCenter + ComboSize / 2);

    /// <summary>Seconds until it begins, 0 once it has.</summary>
    public float AskedIn => IsAnswered ? NextMoveIn : 0;
}
