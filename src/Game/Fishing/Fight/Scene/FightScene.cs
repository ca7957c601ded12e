using System.Numerics;
using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Gear;
using Tarnhook.Rendering;
using Tarnhook.Rules.Fight;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fight;

/// <summary>
/// Moves rod, line and float through a fight, and adds what only a fight has: the fish, its splashes, the lure in the
/// air, the catch on the line.
/// </summary>
public sealed class FightScene(Tackle tackle, EquipmentManager equipment) : Component, IFightScene
{
    static readonly RodPose SwungBack = new(new(470, -520), -46, .7f, -.22f);
    static readonly RodPose Thrown = new(new(430, -510), 3, .74f, .2f);
    static readonly RodPose Waiting = new(new(420, -520), 2, .74f, .1f);
    static readonly RodPose Bitten = new(new(430, -500), 6, .82f, .42f);
    static readonly RodPose Landing = new(new(520, -520), 0, .86f, .74f);
    static readonly RodPose Away = new(new(1150, -900), -24, .86f, .1f);

    /// <summary>Seconds into the throw: the rod turns forward, and lets the lure go.</summary>
    const float Forward = .42f;
    const float Release = .52f;

    /// <summary>How far to either side a rod can be held that the player moves himself.</summary>
    const float SlidingReach = 420;
    const float BoatHeight = 150;

    /// <summary>One sees at once that this is no usual fish.</summary>
    const float GiantShadow = 1.5f;
    const float ClearTime = .35f;

    /// <summary>A fish has gone, and the light with it.</summary>
    static readonly PostprocessEffect lost = new() { Color = Colour.Hex("#0C2433A6"), VisibilityChangeTime = .7f };
    const float Spray = .24f;

    /// <summary>A rod that is still not there after so many seconds is not waited for.</summary>
    const float LongestWait = 8;

    /// <summary>Seconds after a fight for which its pictures stay: most cast again.</summary>
    const float Patience = 20;

    readonly FisheryScene water = tackle.Scene;
    readonly RodView rod = tackle.Rod;
    readonly LineView line = tackle.Line;
    readonly FloatView bobber = tackle.Float;
    readonly RodHand hand = new(tackle.Rod);
    readonly MinigameCameraManager camera = new(tackle.Scene, new FightStaging().CatchPoint);
    readonly SlowMotionAnimationBehavior slowMotion = new();
    readonly RodPose atRest = new(tackle.Rod.Grip, tackle.Rod.Lean, tackle.Rod.Size, tackle.Rod.Bend);
    readonly float boatHome = tackle.Boat.Node.AnchoredPosition.Y;
    HookedFish fish = null!;
    CatchStage stage = null!;
    Node flying = null!;
    Picture lure = null!;
    Art? skin;

    /// <summary>Not shown before the last catch has gone: it would give away what bites next.</summary>
    (Art? Skin, string Species, float Size, float Weight)? next;
    int fishAskedFor;
    FightFrame now = new() { LineTension = .5f };
    Vector2 released;
    float leaning;

    /// <summary>Seconds since the last fight.</summary>
    float rested = Patience;
    float jolt;
    float dipped;

    /// <summary>1 as the fish breaks away from a hand that has got it wrong.</summary>
    float torn;

    /// <summary>Seconds until a running fish throws up water again.</summary>
    float sprayed;

    /// <summary>What its moves add to the place of the fish, and how far down it is.</summary>
    Vector2 away;
    float deep;
    float side = 1;

    /// <summary>How far the rod goes to the side with the fish.</summary>
    float swing;
    bool isGiant;
    bool isLegendary;
    bool fighting;

    /// <summary>Reeled in, the fish is right below the place where it will hang.</summary>
    public FightStaging Staging { get; } =
        new()
        {
            InitPosition = tackle.Scene.Ground.InitPosition,
            ReelInPoint = new(-.5f, -1.3f),
            ThrowTime = 1.6f,
            SplashTime = 1.25f,
            PullOutTime = 1.3f,
        };

    public Vector2? FishOnScreen =>
        now.Status is MinigameStatus.WAIT_FOR_ACTION or MinigameStatus.FIGHTING or MinigameStatus.PULL_IN
            ? water.World.ToScreen(fish.Place with { Y = fish.Height })
            : null;

    public Vector2? FishOnWater => FishOnScreen is null ? null : water.World.ToScreen(fish.Place with { Y = 0 });

    public Rect? LargeLeap
    {
        get
        {
            if (FishOnScreen is null || fish.LargeLeap is not var (min, max))
                return null;
            var (from, to) = (water.World.ToScreen(min), water.World.ToScreen(max));
            return new(from.X, from.Y, to.X - from.X, to.Y - from.Y);
        }
    }

    public Vector2? OnScreen(Vector2 place) => water.World.ToScreen(water.Ground.PointFromFishToWorld(place));

    public Task WhenReady()
    {
        var ready = new TaskCompletionSource();
        equipment.WaitForEquipment(() => ready.TrySetResult());
        return Task.WhenAny(ready.Task, Frames.Seconds(LongestWait, real: true));
    }

    public async Task LoadFish(MinigameFishModel model)
    {
        var mine = ++fishAskedFor;
        var entry = model.AssetModel?.ToDefaultEntry();
        var loaded = entry is null ? null : await AssetFiles.LoadAsync<Art>(entry.Path, Node.Lifetime);
        if (loaded is not null)
            await Task.WhenAll(PictureSteps.Prepare(loaded), FishShape.Prepare());
        // Another fish may have taken its place meanwhile, or the scene may be gone.
        if (mine != fishAskedFor || IsDestroyed)
        {
            if (loaded is not null)
                AssetFiles.Release(loaded);
            return;
        }
        if (loaded is null)
            Log.Warning(
                $"The fish on the hook cannot be seen: {(entry is null ? "it names no picture" : $"no picture {entry.Path}")}"
            );
        ForgetNext();
        var fight = model.SonarModel.Minigame;
        next = (
            loaded,
            entry?.AssetName ?? "",
            model == fight.MainFish ? fight.FishSizeOnScreen : model.SizeOnScreen,
            model.Weight
        );
        (isGiant, isLegendary, camera.IsIceFishery) = (fight.IsGiant, fight.IsLegendary, fight.Fishery.IsIceFishery);
        swing = fight.Content.RodInertia;
        (camera.UseFovProgression, camera.UseScreenRectTargeting) = (
            fight.Content.UseFovProgression,
            fight.Content.UseScreenRectTargeting
        );
    }

    public void OnFrame(in FightFrame frame)
    {
        now = frame;
        if (fighting)
            return;
        fighting = true;
        rested = 0;
        fish.CanSplash = true;
        stage.Wake();
        lure.Art = equipment.Lure;
        water.Guest?.IsShy = true;
    }

    public void OnEvent(FightEvent happened)
    {
        switch (happened.Kind)
        {
            case FightEventKind.StatusChanged:
                Enter((MinigameStatus)happened.Value);
                break;
            case FightEventKind.LureSplash:
                fish.Splash(water.Ground.PointFromFishToWorld(Staging.CatchPoint), .6f);
                tackle.Rings.Play();
                break;
            case FightEventKind.FirstStrike:
                jolt = 1;
                hand.Nod(2.2f);
                fish.Splash(1.6f);
                break;
            case FightEventKind.MoveShown when happened.Value == (int)FishMove.Run:
                // By turns to either side.
                side = -side;
                break;
            case FightEventKind.MoveShown when happened.Value == (int)FishMove.Leap:
                // It comes up first.
                fish.Splash(.4f);
                break;
            case FightEventKind.MoveAnswered or FightEventKind.CriticalStrike:
                jolt = 1;
                hand.Nod(2);
                camera.Nudge(2);
                fish.Splash(1.3f);
                break;
            case FightEventKind.MoveMissed:
                // It breaks away, and takes the rod with it.
                jolt = 1.7f;
                torn = 1;
                hand.Nod(3);
                camera.Nudge(-3);
                fish.Splash(1.5f);
                break;
            case FightEventKind.MoveBegan when (FishMove)happened.Value is FishMove.Run or FishMove.Turn:
                jolt = Math.Max(jolt, .5f);
                fish.Splash(.8f);
                break;
            case FightEventKind.Shook:
                // The rod nods with it, and if it is up there the water flies.
                jolt = Math.Max(jolt, .55f);
                hand.Nod();
                if (now.Move == FishMove.Run)
                    fish.Splash(.55f);
                break;
            case FightEventKind.Nibble:
                dipped = 1;
                hand.Nod(.4f);
                break;
            case FightEventKind.TooSoon:
                fish.Splash(water.Ground.PointFromFishToWorld(Staging.CatchPoint), .5f);
                break;
            case FightEventKind.Leap:
                jolt = Math.Max(jolt, .6f);
                fish.Leap();
                break;
            case FightEventKind.Damage:
                jolt = Math.Max(jolt, .35f);
                // From far down only bubbles come up, and a fish under a bad line has less reason to fight.
                if (deep < .4f && now.Move != FishMove.Run)
                    fish.Splash(FishingParameters.Default.negativeEffectsCurve.At(now.LineTensionMagnitude));
                break;
        }
    }

    public void OnOver()
    {
        fighting = false;
        water.Guest?.IsShy = false;
        water.Postprocess.DisableEffect(lost);
        now = new() { LineTension = .5f };
        (fish.Seen, fish.Wake) = (0, 0);
        water.Look = 0;
        flying.Active = false;
        ShowFloat(true);
        line.Node.Active = true;
        line.Warning = null;
        tackle.Rest();
    }

    public void SpeedUp() => slowMotion.SlowMotionStop();

    public void Celebrate() => stage.Celebrate();

    public async Task ShowCatch(MinigameFishModel model)
    {
        await LoadFish(model);
        if (!IsDestroyed && stage.Lifted > 0)
            stage.Change(ShowNext);
    }

    public void TurnCatch(float degrees) => stage.Turn(degrees);

    public void WiggleCatch() => stage.Wiggle();

    protected override void WhenBuilt()
    {
        Node.Add(slowMotion);
        fish = new(water.World);
        var held = water.Held;
        flying = held.Child(Centre(170, 170), "Lure");
        lure = flying.Picture(Fill);
        (lure.Mode, lure.CatchesPointer) = (PictureMode.Contain, false);
        flying.Active = false;
        tackle.LineEnd = LineEnd;
        stage = held.Child("Stage").Add(new CatchStage(water.Bundle));
        hand.Set(atRest);
    }

    protected override void EachFrame()
    {
        var seconds = Clock.Delta;
        jolt *= MathF.Exp(-5 * seconds);
        Lean(seconds);
        Shake();
        camera.Move(now, Clock.RealDelta);
        if (!fighting || now.Status < MinigameStatus.PULL_OUT)
            Clear(seconds);
        if (stage.Lifted <= 0)
            ShowNext();
        if (!fighting)
        {
            hand.MoveTo(atRest, seconds, 6);
            Rest(seconds);
            return;
        }
        switch (now.Status)
        {
            case MinigameStatus.ROD_THROWING:
                Throw(seconds);
                break;
            case MinigameStatus.WAIT_FOR_CATCH:
                Wait(seconds);
                break;
            case MinigameStatus.WAIT_FOR_ACTION:
                Bite(seconds);
                break;
            case MinigameStatus.FIGHTING or MinigameStatus.PULL_IN:
                Fight(seconds);
                break;
            case MinigameStatus.PULL_OUT:
                Lift(seconds);
                break;
            case MinigameStatus.FINISHED:
                Finish(seconds);
                break;
        }
    }

    protected override void WhenDestroyed()
    {
        ForgetNext();
        Forget(ref skin);
    }

    /// <summary>The pictures of a fight are as large as all others together.</summary>
    void Rest(float seconds)
    {
        if (rested >= Patience || (rested += seconds) < Patience)
            return;
        fish.CanSplash = false;
        fish.Show(null, "", 0);
        stage.Rest();
        Forget(ref skin);
    }

    static void Forget(ref Art? picture)
    {
        if (picture is not null)
            AssetFiles.Release(picture);
        picture = null;
    }

    void ShowNext()
    {
        if (next is not var (shown, species, size, weight))
            return;
        fish.Show(shown, species, isGiant ? GiantShadow * size : size);
        stage.Show(shown, species, weight);
        Forget(ref skin);
        (skin, next) = (shown, null);
    }

    void ForgetNext()
    {
        if (next is { Skin: { } unseen })
            AssetFiles.Release(unseen);
        next = null;
    }

    void Enter(MinigameStatus status)
    {
        switch (status)
        {
            case MinigameStatus.WAIT_FOR_CATCH:
                stage.PrepareLift();
                // Now that nothing moves; else it may well be in the fight, and takes half a frame.
                GC.Collect(1);
                break;
            case MinigameStatus.WAIT_FOR_ACTION:
                jolt = .8f;
                tackle.Rings.Play();
                break;
            case MinigameStatus.PULL_OUT:
                fish.Splash(water.Ground.PointFromFishToWorld(Staging.ReelInPoint), 1.5f);
                stage.Drip();
                // The moment for which one fishes; a great one has more of it.
                if (isGiant || isLegendary)
                    slowMotion.SlowMotionStart(.25f, .9f);
                else
                    slowMotion.SlowMotionStart(.5f, .4f);
                break;
        }
    }

    /// <summary>With a fish on the line one leans over the bow, and has more water before him.</summary>
    void Lean(float seconds)
    {
        var wanted = now.Status is MinigameStatus.FIGHTING or MinigameStatus.PULL_IN or MinigameStatus.PULL_OUT ? 1 : 0;
        if (MathF.Abs(wanted - leaning) < .002f)
            leaning = wanted;
        else
            leaning += (wanted - leaning) * (1 - MathF.Exp(-4 * seconds));
        var boat = tackle.Boat.Node;
        boat.AnchoredPosition = boat.AnchoredPosition with { Y = boatHome - MathF.Round(BoatHeight * leaning) };
    }

    /// <summary>Each blow of the fish is felt in the arms; a line far from its best tension trembles, and most when it is about to break.</summary>
    void Shake()
    {
        var bad = Math.Clamp(2 * now.LineTensionMagnitude - 1, 0, 1);
        // Whatever the line was like at the end of a fight, the catch hangs still.
        var strength =
            16 * jolt + (now.Status == MinigameStatus.FIGHTING ? 4 * bad * bad + 9 * now.LineBreakProgress : 0);
        water.Held.AnchoredPosition =
            strength < .3f
                ? Vector2.Zero
                : strength * new Vector2(Dice.Noise(Clock.Now * 19, 5) - .5f, Dice.Noise(Clock.Now * 19, 8) - .5f);
    }

    void Throw(float seconds)
    {
        var time = now.TimeInStatus;
        hand.MoveTo(
            time < Forward ? SwungBack
                : time < Staging.SplashTime ? Thrown
                : Waiting,
            seconds,
            time < Forward ? 9
                : time < Release + .2f ? 17
                : 6
        );
        var way = Math.Clamp((time - Release) / (Staging.SplashTime - Release), 0, 1);
        flying.Active = way < 1;
        if (way >= 1)
        {
            PlaceFloat();
            line.Slack = LineView.LyingSlack;
            return;
        }
        ShowFloat(false);
        var held = water.Held;
        if (way <= 0)
            released = rod.Tip - new Vector2(0, 56);
        var goal =
            held.FromScreen(water.World.ToScreen(water.Ground.PointFromFishToWorld(Staging.CatchPoint)))
            - held.Rect.At(.5f, .5f);
        // Up in an arch, smaller as it flies away.
        flying.AnchoredPosition = Vector2.Lerp(released, goal, way) + new Vector2(0, 1000 * way * (1 - way));
        flying.Scale = new(float.Lerp(1, .34f, way));
        flying.Euler = new(0, 0, way * 520);
        line.Thrown = way;
    }

    /// <summary>
    /// A shadow circles, comes nearer and tries the bait, until the float goes under. A giant takes its time, and the water
    /// grows dark where it swims.
    /// </summary>
    void Wait(float seconds)
    {
        hand.MoveTo(Waiting, seconds, 6);
        flying.Active = false;
        line.Slack = .42f;
        water.Look = 0;
        (away, deep, fish.Deep, torn) = (Vector2.Zero, 0, 0, 0);
        var near = Math.Clamp((now.StatusProgress - .08f) / .92f, 0, 1);
        var around = now.TimeInStatus * (isGiant ? 1.5f : 2.4f);
        var circle = new Vector2(MathF.Sin(around), .4f * MathF.Cos(around)) * (.1f + .7f * (1 - near));
        // With each nibble it darts at the bait, and back.
        fish.Seen = MathF.Sqrt(near) * .95f;
        fish.Near = float.Lerp(1 / 3f, 1, near);
        fish.Wake = isGiant ? near * .8f : 0;
        dipped *= MathF.Exp(-6 * seconds);
        var place = Staging.CatchPoint + circle * (1 - dipped) + new Vector2(0, .1f);
        fish.MoveTo(water.Ground.PointFromFishToWorld(place), seconds, 1.1f + dipped * 2);
        PlaceFloat(.4f * dipped * MathF.Abs(MathF.Sin(now.TimeInStatus * 14)));
    }

    void Bite(float seconds)
    {
        var pull = now.RodShake;
        hand.MoveTo(Bitten, seconds, 12, 2.5f + 5 * pull);
        line.Slack = .02f;
        fish.Seen = fish.Near = 1;
        fish.MoveTo(water.Ground.PointFromFishToWorld(Staging.CatchPoint + new Vector2(.06f, .05f)), seconds, 3);
        PlaceFloat(.75f + .25f * MathF.Sin(now.TimeInStatus * 13));
    }

    void Fight(float seconds)
    {
        var landing = now.Status == MinigameStatus.PULL_IN;
        ShowFloat(false);
        fish.Seen = 1;
        fish.Wake = landing ? .9f : .55f;
        Swim(seconds, landing);
        var tension = Math.Clamp(now.LineTension, -.1f, 1.1f);
        var side = now.Aim ?? now.FishPosition.X;
        var pose = landing
            ? Landing
            : new RodPose(
                new(
                    450 + (now.Aim is null ? 16 * swing : SlidingReach) * side,
                    -474 - 14 * now.RodLineTension - 34 * deep
                ),
                // It follows a run, and is drawn down by a dive.
                13 - 5.6f * swing * side - 7 * away.X + 5 * deep,
                .9f,
                // The nearer the fish, the steeper the line: it draws the rod down.
                float.Lerp(
                    .34f + .56f * tension + .06f * now.RodLineTension + .2f * deep,
                    1,
                    .5f * Math.Clamp(-now.FishPosition.Y, 0, 1)
                )
            );
        hand.MoveTo(pose, seconds, 9, 1.2f + 5 * jolt + 7 * now.LineBreakProgress);
        line.Slack = .3f * Math.Clamp(.42f - tension, 0, 1);
        line.Warning = now.Danger switch
        {
            LineTensionState.WARNING_TOO_LOW => Colour.Hex("#8FE4FFE6"),
            LineTensionState.WARNING_TOO_HIGH => Colour.Hex("#FF8A5AF2"),
            _ when now.HangsByThread => Colour.Hex("#FF5A4AF2"),
            _ => null,
        };
        water.Look = water.Ground.LookAfter(now.FishPosition.X);
    }

    /// <summary>Each move can be seen in the water, and a little of it before it begins.</summary>
    void Swim(float seconds, bool landing)
    {
        var (goal, down) = landing ? (Vector2.Zero, 0) : Way(now.Move);
        // One that begins softly can be seen to gather way.
        var effort = .45f + .65f * Math.Min(1, MathF.Abs(now.FishForce));
        (goal, down) = (goal * effort, down * effort);
        if (!landing && now.Move == FishMove.Rest)
        {
            var (next, nextDown) = Way(now.NextMove);
            (goal, down) = (next * .4f, nextDown * .5f);
        }
        torn *= MathF.Exp(-1.8f * seconds);
        goal += torn * new Vector2(.7f * side, .5f);
        var pace = 1 - MathF.Exp(-((now.Move == FishMove.Turn ? 6 : 3.2f) + 6 * torn) * seconds);
        away += (goal - away) * pace;
        deep += (down - deep) * pace;
        fish.Deep = deep;
        if (!landing)
            fish.Wake = .4f + .6f * away.Length() - .4f * deep;
        if (!landing && now.Move == FishMove.Run && (sprayed -= seconds) <= 0)
        {
            sprayed = Spray;
            fish.Splash(.3f + .35f * effort);
        }
        var haste = now.Move == FishMove.Rest ? 1.2f : 2.6f;
        var place = Vector2.Clamp(now.FishPosition + away, new(-1, -.85f), Vector2.One);
        var point = water.Ground.PointFromFishToWorld(place);
        fish.Sky = SkyAbove(point);
        fish.MoveTo(landing ? point : InSight(point), seconds, landing ? 3.5f : haste + jolt * 2);
    }

    /// <summary>The eye is near to a fresh fish, and slower: no run takes snout or tail out of the window.</summary>
    Vector3 InSight(Vector3 place)
    {
        var half = fish.Length / 2 * Vector3.UnitX;
        var (from, to) = (water.World.ToScreen(place - half).X, water.World.ToScreen(place + half).X);
        var beyond = Math.Min(0, Math.Min(from, to)) + Math.Max(0, Math.Max(from, to) - Screen.Width);
        // Before its picture is there it has no length.
        return beyond == 0 || from == to ? place : place - beyond / (to - from) * 2 * half;
    }

    float SkyAbove(Vector3 place)
    {
        var (from, to) = (water.World.ToScreen(place).Y, water.World.ToScreen(place + Vector3.UnitY).Y);
        return (Screen.Height - from) / (to - from);
    }

    (Vector2 Away, float Deep) Way(FishMove move) =>
        move switch
        {
            FishMove.Run => (new(.8f * side, .6f), 0),
            // Straight down before the boat.
            FishMove.Dive => (new(-.15f * side, -.45f), 1),
            FishMove.Turn => (new(-.45f * side, -.6f), 0),
            _ => (Vector2.Zero, 0),
        };

    void Lift(float seconds)
    {
        fish.Seen = fish.Wake = 0;
        var way = now.StatusProgress;
        hand.MoveTo(Away, seconds, 5);
        line.Node.Active = false;
        stage.Lifted = Curve.OutBack.At(Math.Clamp((way - .05f) / .45f, 0, 1));
        Calm(Curve.EaseInOut.At(Math.Clamp((way - .3f) / .35f, 0, 1)));
    }

    /// <summary>The last catch goes up and away, and the water comes back.</summary>
    void Clear(float seconds)
    {
        if (stage.Calm <= 0 && stage.Lifted <= 0)
            return;
        Calm(Math.Max(0, stage.Calm - seconds / ClearTime));
        stage.Lifted = stage.Calm > 0 ? stage.Lifted + seconds / ClearTime * .8f : 0;
    }

    /// <summary>
    /// What is wholly covered need not be painted: the water would cost most of a frame. It only fades out, and keeps its
    /// images for the moment when it is seen again.
    /// </summary>
    void Calm(float calm)
    {
        if (calm == stage.Calm)
            return;
        stage.Calm = calm;
        var front = water.Held.Parent!;
        foreach (var layer in front.Parent!.Children)
            if (layer != front)
                (layer.Get<CanvasGroup>() ?? layer.Add(new CanvasGroup())).Alpha = calm < 1 ? 1 : 0;
    }

    void Finish(float seconds)
    {
        if (now.Caught == true)
        {
            // The fight may have had no lift, as after an instant catch.
            stage.Lifted = 1;
            Calm(1);
            return;
        }
        water.Postprocess.EnableEffect(lost);
        hand.MoveTo(Waiting, seconds, 7);
        fish.Seen = Math.Max(0, fish.Seen - seconds * 1.6f);
        fish.Wake = 0;
        // Nothing is left on the line.
        line.Node.Active = false;
    }

    void PlaceFloat(float pulled = 0)
    {
        ShowFloat(true);
        tackle.PlaceFloat(water.Ground.PointFromFishToWorld(Staging.CatchPoint) with { Y = bobber.Node.Position.Y });
        bobber.Pulled = pulled;
    }

    void ShowFloat(bool seen) => bobber.Node.Active = tackle.Rings.Node.Active = seen;

    /// <summary>Null for the float.</summary>
    Vector2? LineEnd() =>
        flying.Active ? flying.ToScreen(Vector3.Zero)
        : now.Status is MinigameStatus.FIGHTING or MinigameStatus.PULL_IN ? water.World.ToScreen(fish.Mouth)
        : null;
}
