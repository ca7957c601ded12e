using System.Numerics;
using SkiaSharp;
using Tarnhook.Content;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Monsters;

/// <summary>
/// The rod goes where the mouse is, or where the arrow keys push it; nobody has to press. Where it is held lies on the water
/// as a pool of light, and the monster has to be in it.
/// </summary>
public sealed class SteeringElement : BaseUpdatableView<MinigameModel>
{
    /// <summary>From one side to the other and back in a second.</summary>
    const float KeySpeed = 2;

    /// <summary>So long after the bite it pulls by itself: time to see what is going on.</summary>
    const float Strikes = .9f;

    /// <summary>A mouse that only trembles is not used.</summary>
    const float Trembles = 3;

    public required PoolView pool;

    /// <summary>What the hand has to do; whoever has done it for a while knows.</summary>
    public required Node hint;

    /// <summary>Seconds.</summary>
    const float IsLearnt = 6;

    Vector2? pointer;
    bool isMoved;
    float aim = .5f;

    /// <summary>From 0 (left) to 1: see <see cref="FishingManager.TensionChanged"/>.</summary>
    public OrderedDelegate<Vector2> Steered { get; } = new();

    public override void OnModelUpdated()
    {
        var frame = Model.Moment;
        var isFighting = Model.Status == MinigameStatus.FIGHTING;
        var moment = isFighting ? frame.Own as MonsterMoment : BeforeIt(frame);
        pool.Node.Active = moment is not null;
        hint.Active = Model.Status < MinigameStatus.FIGHTING || isFighting && frame.TimeInStatus < IsLearnt;
        if (!isFighting && Model.Status != MinigameStatus.WAIT_FOR_ACTION)
            return;
        if (Lane(frame) is not var (left, right) || right == left)
            return;
        if (!Model.IsPaused)
            Steer(left, right);
        // Before the bite any order would frighten it.
        if (isFighting || frame.TimeInStatus >= Strikes)
            Steered.Invoke(new(Math.Clamp(aim, .005f, 1), .5f));
        if (moment is not null)
            Show(moment, frame, left, right);
    }

    protected override void OnModelChanged(MinigameModel? oldModel, MinigameModel newModel)
    {
        (pointer, isMoved, aim) = (null, false, .5f);
        base.OnModelChanged(oldModel, newModel);
    }

    /// <summary>Between bite and strike nothing is won or lost, but one sees where one steers.</summary>
    MonsterMoment? BeforeIt(in FightFrame frame)
    {
        if (
            Model.Status != MinigameStatus.WAIT_FOR_ACTION
            || Game.Instance.MonstersManager.CurrentHunt is not { MonsterId.Length: > 0 } hunt
        )
            return null;
        var bands = LiveContent.GetImmersiveMinigameSettings(hunt.Monster.MinigameSettingsId);
        return new(
            (frame.FishPosition.X + 1) / 2,
            aim,
            (bands.NormalRange.max - bands.NormalRange.min, bands.PerfectRange.max - bands.PerfectRange.min),
            ComboState.Normal,
            IsTired: true,
            Stats: null
        );
    }

    /// <summary>Its ends where the monster swims now, in window pixels. The water may lie the other way round.</summary>
    static (float Left, float Right)? Lane(in FightFrame frame)
    {
        var scene = Game.Instance.FishingManager.Scene;
        return
            scene.OnScreen(frame.FishPosition with { X = -1 }) is { X: var left }
            && scene.OnScreen(frame.FishPosition with { X = 1 }) is { X: var right }
            ? (left, right)
            : null;
    }

    void Steer(float left, float right)
    {
        var keys =
            (Keyboard.Held(KeyCode.Right) || Keyboard.Held(KeyCode.D) ? 1 : 0)
            - (Keyboard.Held(KeyCode.Left) || Keyboard.Held(KeyCode.A) ? 1 : 0);
        if (keys != 0)
        {
            aim = Math.Clamp(aim + keys * MathF.Sign(right - left) * KeySpeed * Clock.RealDelta, 0, 1);
            (pointer, isMoved) = (Pointer.Position, false);
            return;
        }
        pointer ??= Pointer.Position;
        isMoved |= Vector2.Distance(pointer.Value, Pointer.Position) > Trembles;
        if (isMoved)
            aim = Math.Clamp((Pointer.Position.X - left) / (right - left), 0, 1);
    }

    void Show(MonsterMoment moment, in FightFrame frame, float left, float right)
    {
        if (Game.Instance.FishingManager.Scene.OnScreen(frame.FishPosition) is not { Y: var height })
            return;
        var room = Node.Rect;
        var wide = Node.FromScreen(new(right, height)).X - Node.FromScreen(new(left, height)).X;
        pool.Node.Scale = new(MathF.Sign(wide), 1, 1);
        wide = MathF.Abs(wide);
        pool.Node.SetSize(2 * moment.Band.Normal * wide, .5f * moment.Band.Normal * wide);
        pool.Node.AnchoredPosition =
            Node.FromScreen(new(float.Lerp(left, right, moment.Aim), height)) - room.At(.5f, .5f);
        pool.Show(moment, frame.LineBreakProgress);
    }
}

/// <summary>The light that lies where the rod is held. It says how well that is, and which way the monster is.</summary>
public sealed class PoolView : Visual
{
    static readonly Colour Resting = Colour.Hex("#8FE4FF");

    MonsterMoment? moment;
    float danger;
    Colour colour = Skin.Sun;

    public PoolView() => CatchesPointer = false;

    public void Show(MonsterMoment shown, float toBreaking)
    {
        (moment, danger) = (shown, toBreaking);
        var wanted =
            shown.IsTired ? Resting
            : shown.State == ComboState.Perfect ? Skin.Sun
            : shown.State == ComboState.Normal ? Skin.Green.Light
            : Skin.Hot;
        colour = Colour.Mix(colour, wanted, 1 - MathF.Exp(-14 * Clock.Delta));
        Changed();
    }

    /// <summary>The arrow stands beside it.</summary>
    protected override void WhenResized() => Spill = Node.Size.X * .5f;

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        if (moment is null)
            return;
        var (x, y) = (size.X / 2, size.Y / 2);
        var inner = moment.Band.Perfect / moment.Band.Normal;
        var isOut = !moment.IsTired && moment.State is ComboState.TooLow or ComboState.TooHigh;
        paint.Style = SKPaintStyle.Fill;
        paint.Color = colour with { A = .16f };
        c.DrawOval(x, y, x, y, paint);
        paint.Color = colour with { A = isOut ? .08f : .26f };
        c.DrawOval(x, y, x * inner, y * inner, paint);
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeWidth = 9;
        paint.Color = Skin.Ink with { A = .35f };
        c.DrawOval(x, y, x, y, paint);
        paint.StrokeWidth = 5;
        paint.Color = colour with { A = .95f };
        c.DrawOval(x, y, x, y, paint);
        paint.StrokeWidth = 3;
        paint.Color = colour with { A = .7f };
        c.DrawOval(x, y, x * inner, y * inner, paint);
        if (isOut)
            Point(c, paint, size, moment.Fish > moment.Aim ? 1 : -1);
    }

    /// <summary>Two arrowheads towards the monster. They beat faster, the nearer the line is to breaking.</summary>
    void Point(SKCanvas c, SKPaint paint, Vector2 size, int side)
    {
        var beat = .5f + .5f * MathF.Sin(Clock.Now * (8 + 14 * danger));
        var (from, high) = (size.X / 2 + side * (size.X / 2 + 26 + 10 * beat), MathF.Max(18, size.Y * .34f));
        for (var i = 0; i < 2; i++)
        {
            var at = from + side * i * 30;
            using var arrow = new SKPathBuilder();
            arrow.MoveTo(at, size.Y / 2 - high);
            arrow.LineTo(at + side * high * .8f, size.Y / 2);
            arrow.LineTo(at, size.Y / 2 + high);
            using var path = arrow.Detach();
            foreach (var (width, ink) in ((float, Colour)[])[(20, Skin.Ink with { A = .7f }), (11, colour)])
            {
                (paint.StrokeWidth, paint.Color) = (width, ink);
                (paint.StrokeCap, paint.StrokeJoin) = (SKStrokeCap.Round, SKStrokeJoin.Round);
                c.DrawPath(path, paint);
            }
        }
    }
}
