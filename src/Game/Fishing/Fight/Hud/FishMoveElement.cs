using System.Numerics;
using SkiaSharp;
using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Localization;
using Tarnhook.Rules.Fight;

namespace Tarnhook.Fishing.Fight;

/// <summary>
/// Shows on the fish what it is about to do and what the hand has to do then. Words tell it, too, to who is new to it or
/// has just got it wrong, and when a fish that he knows does what it usually doesn't.
/// </summary>
public sealed class FishMoveElement : BaseUpdatableView<MinigameModel>
{
    /// <summary>Who has landed so many knows what to do, but for species that he has never met.</summary>
    const int Learnt = 12;
    const float Pace = 16;

    /// <summary>While it only shows.</summary>
    const float Coming = .82f;

    public required Node sign;
    public required CanvasGroup words;
    public required MoveArrow arrow;
    public required Label moveName;
    public required Label advice;
    public required MoveCue cue;

    readonly HashSet<FishMove> missed = [];

    FishMove shown;
    float seen;
    bool isKnown;
    bool hasWords;

    public override void OnModelUpdated()
    {
        var now = Model.Moment;
        ShowCue(now);
        // One thing at a time: the danger of the line is told in this place, so nothing fades out below it.
        var isWarned = now.WarnedOf != LineTensionState.NORMAL;
        var move = Model.Status == MinigameStatus.FIGHTING ? now.Told : FishMove.Rest;
        if (isWarned && move == FishMove.Rest)
            seen = 0;
        // Whoever has got it wrong reads it from the next time on, also of a fish that does nothing else.
        if (move != FishMove.Rest && (move != shown || !hasWords && missed.Contains(move)))
            Name(move);
        var wanted =
            move == FishMove.Rest ? 0
            : now.Move == move ? 1
            : Coming;
        seen += (wanted - seen) * (1 - MathF.Exp(-Pace * Clock.Delta));
        if (seen <= .02f)
            shown = FishMove.Rest;
        // Who knows what to do looks at the fish alone.
        sign.Active = seen > .02f && hasWords && !isWarned;
        sign.Scale = new(.6f + .4f * seen);
        var alpha = Math.Clamp(seen * 1.3f, 0, 1);
        words.Alpha = alpha;
        arrow.Tint = Colour.White with { A = alpha };
        // Who reads it does it at once: not before the button says so, too.
        var isFirst = now.TargetReelTension > 0 && now.AsksToLetGoFirst;
        advice.Node.Active = now.WantedNow == shown || isFirst;
        if (shown == FishMove.Turn)
            advice.Text = Phrasel.GetPhrasel(isFirst ? "fight.move.turn.before" : "fight.move.turn.wants");
    }

    protected override void OnModelChanged(MinigameModel? oldModel, MinigameModel newModel)
    {
        oldModel?.MovesAnswered.Remove(OnAnswered);
        newModel.MovesAnswered.Add(OnAnswered);
        (shown, seen, sign.Active) = (FishMove.Rest, 0, false);
        missed.Clear();
        cue.Hide();
        isKnown =
            newModel.Fishery.CaughtFishOnAllFisheries >= Learnt
            && newModel.MainFish.Fish is { } fish
            && newModel.Fishery.CaughtFish.Contains(fish.Id);
        base.OnModelChanged(oldModel, newModel);
    }

    void ShowCue(in FightFrame now)
    {
        var scene = Game.Instance.FishingManager.Scene;
        // It would lie on a large fish in the air: there it waits where that will come down.
        var fish =
            !now.WantsAnswers ? null
            : scene.LargeLeap is null ? scene.FishOnScreen
            : scene.FishOnWater;
        cue.Node.Active = fish is not null;
        if (fish is not { } place)
            return;
        cue.Node.AnchoredPosition = cue.Node.Parent!.FromScreen(place) - cue.Node.Parent.Rect.At(.5f, .5f);
        cue.Show(
            now.Asked,
            (float)(now.AskedIn / Struggle.ShownAhead),
            now.AnswerProgress,
            isOrder: now.WantedNow == now.Asked
        );
    }

    void OnAnswered(MoveVerdict how)
    {
        if (how is MoveVerdict.Wrong or MoveVerdict.Dropped)
            missed.Add(shown);
        else if (how == MoveVerdict.Right)
            missed.Remove(shown);
        cue.Burst(how);
    }

    /// <summary>Species of other designs may not tell how they fight.</summary>
    bool IsUnusual(FishMove move) =>
        Model.MainFish.Fish is { } species
        && Enum.GetValues<FishMove>().Any(each => species.Tags.Contains(TagOf(each)))
        && !species.Tags.Contains(TagOf(move));

    static string TagOf(FishMove move) => $"{move}s".ToLowerInvariant();

    void Name(FishMove move)
    {
        // It grows anew, also out of another one.
        (shown, seen) = (move, .2f);
        arrow.Move = move;
        hasWords = !isKnown || missed.Contains(move) || IsUnusual(move);
        var (name, wants) = move switch
        {
            FishMove.Run => ("fight.move.run", "fight.move.run.wants"),
            FishMove.Dive => ("fight.move.dive", "fight.move.dive.wants"),
            FishMove.Leap => ("fight.move.leap", "fight.move.leap.wants"),
            _ => ("fight.move.turn", "fight.move.turn.wants"),
        };
        (moveName.Text, advice.Text) = (Phrasel.GetPhrasel(name), Phrasel.GetPhrasel(wants));
    }
}

/// <summary>Where the fish is off to, in the colour of what the hand has to do then.</summary>
public sealed class MoveArrow : Visual
{
    const float Unit = 1 / 64f;

    public MoveArrow()
    {
        CatchesPointer = false;
        Spill = 8;
    }

    public FishMove Move
    {
        get;
        set
        {
            field = value;
            Changed();
        }
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        c.Scale(size.X * Unit, size.Y * Unit);
        Paint(c, paint, Move, byte.MaxValue);
    }

    /// <summary>64 wide and high.</summary>
    internal static void Paint(SKCanvas c, SKPaint paint, FishMove move, byte alpha)
    {
        using var way = new SKPathBuilder();
        var (tip, from) = move switch
        {
            // Away over the water.
            FishMove.Run => (new SKPoint(54, 12), new SKPoint(12, 50)),
            FishMove.Dive => (new SKPoint(32, 58), new SKPoint(32, 8)),
            FishMove.Leap => (new SKPoint(54, 40), new SKPoint(10, 52)),
            _ => (new SKPoint(12, 50), new SKPoint(14, 14)),
        };
        way.MoveTo(from);
        var bend = move switch
        {
            FishMove.Leap => new SKPoint(30, -22),
            FishMove.Turn => new SKPoint(78, 28),
            _ => new SKPoint((from.X + tip.X) / 2, (from.Y + tip.Y) / 2),
        };
        way.QuadTo(bend, tip);
        var along = new Vector2(tip.X - bend.X, tip.Y - bend.Y);
        along = Vector2.Normalize(along) * 17;
        var side = new Vector2(-along.Y, along.X) * .8f;
        way.MoveTo(tip.X - along.X + side.X, tip.Y - along.Y + side.Y);
        way.LineTo(tip);
        way.LineTo(tip.X - along.X - side.X, tip.Y - along.Y - side.Y);
        using var path = way.Detach();

        paint.Style = SKPaintStyle.Stroke;
        (paint.StrokeCap, paint.StrokeJoin) = (SKStrokeCap.Round, SKStrokeJoin.Round);
        (paint.StrokeWidth, paint.Color) = (17, Ink.WithAlpha(alpha));
        c.DrawPath(path, paint);
        (paint.StrokeWidth, paint.Color) = (9, MoveCue.ColourOf(move).WithAlpha(alpha));
        c.DrawPath(path, paint);
    }

    static readonly SKColor Ink = SKColor.Parse("#061A23");
}
