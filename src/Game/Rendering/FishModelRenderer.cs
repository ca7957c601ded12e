using System.Numerics;

namespace Tarnhook.Rendering;

/// <summary>
/// A place into which fish swim, one at a time. Who is asked to make room leaves on the far side, and the next one comes
/// from there.
/// </summary>
public sealed class FishModelRenderer : Component
{
    public enum State
    {
        Hidden,
        Hiding,
        Showing,
        Shown,
    }

    /// <summary>Where a fish comes from.</summary>
    public enum ShowAnimationPosition
    {
        /// <summary>Where the last one has left.</summary>
        Alternate,
        Left,
        Right,
    }

    /// <summary>Shorter than this would be a jump.</summary>
    const float Quickest = .18f;

    bool isLeftSide = true;
    int asked;
    bool isFuseAsked;
    (string? Path, ModelLook Look) wanted;
    CancellationTokenSource? moves;

    public required ModelDisplay Fish { get; init; }

    /// <summary>Fades it out on its way, where it would else be seen beyond its place.</summary>
    public CanvasGroup? Group { get; init; }

    /// <summary>It waits this far beside its place.</summary>
    public float Distance { get; set; } = 900;

    /// <summary>Units and degrees in a second.</summary>
    public float Velocity { get; private set; } = 2200;
    public float AngularVelocity { get; set; } = 700;
    public ShowAnimationPosition ShowFrom { get; set; }
    public State Current { get; private set; }

    /// <summary>There is nothing more to wait for, whether it could be loaded or not.</summary>
    public bool ContentLoaded { get; private set; }
    public OrderedDelegate ElementContentLoaded { get; } = new();

    /// <summary>The fish has arrived, and the player may turn it.</summary>
    public OrderedDelegate Shown { get; } = new();

    /// <summary>It has to leave.</summary>
    public OrderedDelegate StopBeShown { get; } = new();
    public OrderedDelegate<State> OnStateChanged { get; } = new();

    public void SetupVelocity(float velocity) => Velocity = velocity;

    /// <summary>The light of a water on whatever swims there.</summary>
    public void SetAmbientColor(Colour colour) => Fish.Ambient = colour;

    /// <summary>How it stands once it is there; else as it has come.</summary>
    public float? TargetYaw { get; set; }

    /// <summary>Something is about to happen with it; one that is still on its way gets there first.</summary>
    public void ShowFuse()
    {
        isFuseAsked = Current != State.Shown;
        if (!isFuseAsked)
            Fish.Play("fuse");
    }

    /// <summary>Asks for another one, or for none.</summary>
    /// <param name="paint">How its water paints it.</param>
    /// <returns>False when it is that which is here, or on its way.</returns>
    public bool Setup(ILoadEntry? entry, ModelLook look = ModelLook.Shown, FishPaint? paint = null)
    {
        var next = (entry?.Path, look);
        if (next == wanted)
            return false;
        wanted = next;
        MainThread.Forget(Change(entry, look, paint));
        return true;
    }

    /// <summary>It leaves; it can be asked for again.</summary>
    public void TryHide() => Setup(null);

    /// <summary>Gone at once.</summary>
    public void Reset()
    {
        (wanted, asked) = (default, asked + 1);
        moves?.Cancel();
        Fish.Clear();
        Place(Parking);
        ChangeTo(State.Hidden);
    }

    protected override void WhenEnabled() => Place(Current == State.Shown ? 0 : Parking);

    protected override void WhenDestroyed() => moves?.Cancel();

    float Parking => isLeftSide ? -Distance : Distance;

    async Task Change(ILoadEntry? entry, ModelLook look, FishPaint? paint)
    {
        var mine = ++asked;
        ContentLoaded = false;
        // Nobody holds it back.
        Fish.CanTurn = false;
        if (Current is State.Showing or State.Shown)
            StopBeShown.Invoke();
        if (Current != State.Hidden)
        {
            ChangeTo(State.Hiding);
            if (!await Swim(Parking, Curve.EaseIn) || mine != asked)
                return;
        }
        ChangeTo(State.Hidden);
        Fish.Look = look;
        var isThere = entry is not null && await Fish.Show(entry, paint);
        if (mine != asked || IsDestroyed)
            return;
        ContentLoaded = true;
        ElementContentLoaded.Invoke();
        if (!isThere)
        {
            Fish.Clear();
            return;
        }
        if (ShowFrom != ShowAnimationPosition.Alternate)
            isLeftSide = ShowFrom == ShowAnimationPosition.Left;
        Place(Parking);
        Fish.Yaw = isLeftSide ? 180 : 0;
        Fish.Play("swim");
        ChangeTo(State.Showing);
        isLeftSide = !isLeftSide;
        if (!await Swim(0, Curve.EaseOut) || mine != asked)
            return;
        Fish.CanTurn = true;
        Fish.Play("idle");
        Fish.Play("swell");
        ChangeTo(State.Shown);
        if (isFuseAsked)
            ShowFuse();
        Shown.Invoke();
    }

    /// <returns>Whether it got there.</returns>
    async Task<bool> Swim(float to, Curve ease)
    {
        moves?.Cancel();
        var own = moves = CancellationTokenSource.CreateLinkedTokenSource(Node.Lifetime);
        var way = MathF.Abs(Fish.Node.AnchoredPosition.X - to);
        var seconds = MathF.Max(Quickest, way / MathF.Max(1, Velocity));
        // A fish that has been turned looks where it goes.
        var yaw = Fish.Yaw;
        var ahead =
            to == 0 && TargetYaw is { } target ? target
            : to < Fish.Node.AnchoredPosition.X ? 0f
            : 180f;
        var turn = MathF.IEEERemainder(ahead - yaw, 360);
        List<Step> steps =
        [
            Step.Anchored(Fish, new(to, 0), seconds, ease),
            Step.Join(
                Step.Value(0, 1, MathF.Min(seconds, MathF.Abs(turn) / AngularVelocity), s => Fish.Yaw = yaw + turn * s)
            ),
        ];
        if (Group is not null)
            steps.Add(Step.Join(Step.Fade(Group, to == 0 ? 1 : 0, seconds)));
        try
        {
            await Sequence.RunAsync(this, own.Token, [.. steps]);
        }
        catch (OperationCanceledException) { }
        return !own.IsCancellationRequested && !IsDestroyed;
    }

    void Place(float x)
    {
        Fish.Node.AnchoredPosition = new Vector2(x, 0);
        if (Group is not null)
            Group.Alpha = x == 0 ? 1 : 0;
    }

    void ChangeTo(State next)
    {
        if (next == Current)
            return;
        Current = next;
        OnStateChanged.Invoke(next);
    }
}
