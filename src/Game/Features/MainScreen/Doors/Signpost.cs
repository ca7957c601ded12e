using System.Globalization;
using Tarnhook.Features.Tutorials;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.MainScreen;

/// <summary>A post that rises from the water, with a plank for each way behind a door.</summary>
public sealed class Signpost : Component
{
    /// <summary>What is behind more than that follows at a press on the last one.</summary>
    public const int MostPlanks = 9;

    const float Step = 118,
        Foot = 654,
        Depth = Foot + 60;

    public const float Width = 2 * PlankView.Width - Overlap,
        Height = Foot + 30;

    /// <summary>So much of each plank lies over the post.</summary>
    const float Overlap = 68;

    public required IReadOnlyList<PlankView> planks;
    public required Sequence rises;
    public required Sequence sinks;
    public required Sequence swings;

    public OrderedDelegate<Plank> Clicked { get; } = new();

    /// <summary>From now on it stands there.</summary>
    public void Rise()
    {
        Node.Active = true;
        sinks.Kill();
        rises.Play();
    }

    public void Swing() => swings.Play();

    public void Sink()
    {
        rises.Kill();
        sinks.Play(() => Node.Active = false);
    }

    public void Show(IReadOnlyList<Plank> shown)
    {
        for (var i = 0; i < planks.Count; i++)
        {
            planks[i].Node.Active = i < shown.Count;
            if (i < shown.Count)
                planks[i].Show(shown[i]);
        }
    }

    protected override void WhenCreated()
    {
        foreach (var plank in planks)
            plank.button.OnClick.AddListener(() => Clicked.Invoke(plank.Shown!));
        Node.Active = false;
    }

    public static readonly Template<Signpost> Element = new("main-screen/signpost", Build)
    {
        Example = post =>
        {
            post.Show([
                new(Door.Events, "calendar.title", "gift", () => { }) { Line = "Take it now", Badge = 1 },
                new(Door.Events, "happyHours.title", "timer", () => { }) { Until = TimeModel.FromSecondsFromNow(1500) },
                new(Door.Events, "events.hub", "calendar", () => { }),
            ]);
            MainThread.Post(() => post.Node.Active = true);
        },
    };

    static Signpost Build(Node ui)
    {
        ui.Place(Centre(Width, Height));
        ui.Child(Top(60).Wide(240).Up(30 - Foot), "Rings").Add(new RingsFace());
        // It comes up from below the surface.
        var air = ui.Child(Top(Foot), "Air");
        air.Add(new ClipArea { Padding = new(-60, -60, -60, 0) });
        var all = air.Child(Fill, "Post");
        all.Child(Fill.Inset(0, 0, 0, -20).Wide(48), "Wood").Add(new PostFace());
        var planks = new PlankView[MostPlanks];
        for (var i = 0; i < MostPlanks; i++)
        {
            var (row, isRight) = Math.DivRem(i, 2);
            var down = 44 + row * Step + isRight * 16;
            planks[i] = (isRight == 0 ? PlankView.ToLeft : PlankView.ToRight).Make(
                all,
                plank =>
                {
                    plank.Node.Place(
                        Spot(isRight, 1, PlankView.Width, PlankView.Height)
                            .Inset(0, down, 0, 0)
                            .Turn(isRight == 0 ? 1 - Nail : Nail, .5f)
                    );
                    plank.Lean = (isRight == 0 ? -1 : 1) * (row % 2 == 0 ? 1 : -1.2f);
                }
            );
        }
        return new()
        {
            planks = planks,
            rises = ui.Sequence(
                Engine.Step.Anchored(all, new(0, -Depth), 0),
                Engine.Step.Anchored(all, default, .28f, Curve.EaseOut)
            ),
            sinks = ui.Sequence(Engine.Step.Anchored(all, new(0, -Depth), .14f, Curve.EaseIn)),
            swings = ui.Sequence(
                Engine.Step.Value(
                    0,
                    1,
                    .7f,
                    at =>
                    {
                        foreach (var plank in planks)
                            plank.Swing(at);
                    }
                )
            ),
        };
    }

    const float Nail = Overlap / 2 / PlankView.Width;
}

/// <inheritdoc cref="Plank"/>
public sealed class PlankView : Component
{
    public const float Width = 488,
        Height = 104;

    /// <summary>Text on wood.</summary>
    static readonly Colour burnt = Colour.Hex("#3E1E0C"),
        pale = Colour.Hex("#FFE2AA");

    public required TkButton button;
    public required LoadableImage thing;

    /// <summary>In its place.</summary>
    public required Porthole view;
    public required Label nameText;
    public required Label lineText;
    public required NotificationElement badge;
    public required Node padlock;
    public required ArrowView arrow;
    internal PlankFace face = null!;

    readonly SimpleAmountNotification waiting = new();
    Sequence? hop;

    public Plank? Shown { get; private set; }

    /// <summary>How crooked it hangs, in degrees.</summary>
    internal float Lean
    {
        get;
        set
        {
            field = value;
            Swing(1);
        }
    }

    /// <summary>Back and forth, until it hangs as it did.</summary>
    internal void Swing(float at) =>
        Node.Euler = new(0, 0, Lean + MathF.Sin(at * MathF.Tau * 2) * 4 * (1 - at) * (1 - at) * MathF.Sign(Lean));

    public void Show(Plank plank)
    {
        Shown = plank;
        var isLocked = plank.IsLocked;
        nameText.Text = plank.Name;
        lineText.Text = isLocked
            ? Phrasel.GetPhrasel("mainScreen.lockedUntil", LockFeature.GetLockModel(plank.Lock).UnlockValue)
            : WordsOf(plank);
        // Alone it stands in the middle.
        nameText.Node.AnchoredPosition = new(0, lineText.Text.Length > 0 ? 16 : 2);
        view.Show(plank.IsView ? plank.Picture : null);
        thing.Node.Active = !view.Node.Active;
        thing.Setup(plank.Thing);
        waiting.Value = isLocked ? 0 : plank.Badge;
        padlock.Active = face.IsGrey = isLocked;
        arrow.Placement = plank.Hint;
        if (plank.Hops && !isLocked && hop.Live is null)
            hop = Sequence.Run(thing, Engine.Step.Punch(thing, .12f, .5f), Engine.Step.Wait(1.5f));
    }

    protected override void WhenCreated() => badge.Setup(waiting);

    static string WordsOf(Plank plank)
    {
        var time = plank.Begins is { } begins
            ? Time("mainScreen.begins", begins)
            : Time("mainScreen.left", plank.Until);
        if (plank.Line.Length == 0 && time.Length > 0)
            return char.ToUpper(time[0], CultureInfo.CurrentCulture) + time[1..];
        return time.Length > 0 ? $"{plank.Line}, {time}" : plank.Line;
    }

    static string Time(string key, TimeModel? time) =>
        time is { IsFinished: false, TimeToEnd: var left }
            ? Phrasel.GetPhrasel(
                key,
                left >= 10 * Timer.HOUR
                    ? Timer.RemainingTimeToString(left, periodsToSkip: 2)
                    : Timer.RemainingTimeToString(left, includeSeconds: false)
            )
            : "";

    internal static readonly Template<PlankView> ToLeft = new("main-screen/plank-left", ui => Build(ui, toLeft: true)),
        ToRight = new("main-screen/plank-right", ui => Build(ui, toLeft: false));

    static PlankView Build(Node ui, bool toLeft)
    {
        ui.Place(Centre(Width, Height));
        var face = ui.Add(new PlankFace(toLeft));
        float side = toLeft ? 0 : 1,
            inwards = toLeft ? 1 : -1;
        var words = ui.Child(toLeft ? Fill.Inset(146, 0, 96, 0) : Fill.Inset(70, 0, 172, 0), "Words");
        var thing = ui.Image(Spot(side, .5f, 118, 118).Along(15 * inwards).Up(8));
        return new()
        {
            face = face,
            button = ui.Add(
                new TkButton
                {
                    stateSwitch = ui.Add(new TarnhookStateSwitch("normal", "disabled", "pressed", "longpressed"))
                        .Change(face, f => f.Sunk, (f, v) => f.Sunk = v, null, false, ("pressed", true)),
                }
            ),
            thing = thing,
            view = ui.Porthole(Spot(side, .5f, 110, 110).Along(19 * inwards).Up(8)),
            nameText = words.Text(Fill.High(48), Skin.Text.Value.Sized(36).ToLeft.Edged(burnt)),
            lineText = words.Text(Fill.High(36).Up(-22), Skin.Text.Value.Sized(28).ToLeft.In(pale).Edged(burnt)),
            badge = ui.Notification(Spot(side, 1, 34, 34).Along(22 * inwards).Up(14)),
            padlock = ui.Icon(Spot(side, 0, 56, 56).Along(82 * inwards), "lock").Node,
            arrow = ui.HintArrow("", Spot(.5f, 1, 60, 60).Up(50)),
        };
    }
}
