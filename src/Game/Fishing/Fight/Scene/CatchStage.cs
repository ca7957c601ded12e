using System.Numerics;
using Tarnhook.Rendering;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fight;

/// <summary>Where a landed fish hangs on the line, before light and a calm background.</summary>
sealed class CatchStage : Component
{
    /// <summary>The mouth of the fish, from the middle of the view: left of the panel that tells of it.</summary>
    static readonly Vector2 Hook = new(-505, 478);

    /// <summary>
    /// From mouth to tail, for one kilogram, and what ten times as much adds: one sees at once what was caught, from a fish
    /// for the palm of a hand to one that hardly fits the view.
    /// </summary>
    const float OfOneKilogram = 570;
    const float OfTenTimes = 165;
    const float Longest = 765;
    const float Shortest = 250;

    /// <summary>The light is as wide as the fish needs it.</summary>
    const float SmallestLight = .55f;
    const float LargestLight = 1.15f;

    /// <summary>A heavy one is thicker, too.</summary>
    const float Thickest = 1.22f;
    const float Below = -1250;

    /// <summary>What is no fish hangs by its back, as wide as the place beside the panel.</summary>
    const float Widest = 880;

    /// <summary>Sword and all: below its tail one reads what it has brought, up to three notes.</summary>
    const float Room = 765;

    /// <summary>Room over the mouth.</summary>
    const float Above = 60;
    const float TurnTime = 5;
    const float LightTime = .45f;
    const float GloryTime = .8f;

    /// <summary>The light on a fish of every day.</summary>
    const float Everyday = .5f;

    /// <summary>Degrees in a second that nobody notices.</summary>
    const float Still = 2;

    /// <summary>Seconds after which the line has swung out.</summary>
    const float Settled = 6;

    /// <summary>Seconds for a breath, and how much rounder it is with that.</summary>
    const float BreathTime = 1.1f;
    const float Breath = .07f;

    /// <summary>For one fish to go down and another to come up.</summary>
    const float ChangeTime = .5f;

    readonly string bundle;

    /// <summary>What background and light are painted from, until they are.</summary>
    Art[] sources = [];

    /// <summary>What is seen below the water when a fish gets away: held so that it's there at once.</summary>
    Art? deep;
    Picture behind = null!;
    CanvasGroup behindFade = null!;
    Picture shine = null!;
    CanvasGroup shineFade = null!;
    Node swing = null!;
    Node spin = null!;
    FishView fish = null!;
    Particles drops = null!;
    Particles gold = null!;
    float turned;
    float turnSpeed;
    float wiggle;
    float wigglesAt;
    float breathesAt;
    float age;

    /// <summary>Seconds of wind.</summary>
    float blown;
    float light;
    float sword;
    float girth = 1;

    /// <summary>0 for the smallest, 1 for the longest.</summary>
    float large = 1;
    bool isCelebrated;

    /// <summary>0 to 1; the fish are exchanged on the way.</summary>
    float changed = 1;
    Action? change;
    float glory;

    public CatchStage(string bundle) => this.bundle = bundle;

    /// <summary>How far the calm background covers the water, 0 to 1. Only then does the light come.</summary>
    public float Calm
    {
        get;
        set
        {
            field = value;
            behindFade.Alpha = value;
            if (value > 0)
                PrepareLift();
        }
    }

    /// <summary>0 under water, 1 where it hangs; a little more for the swing at the end.</summary>
    public float Lifted
    {
        get;
        set
        {
            field = value;
            swing.Active = value > 0;
            if (value <= 0)
                (changed, change) = (1, null);
            Place();
        }
    }

    /// <param name="weight">in kilograms</param>
    public void Show(Art? skin, string species, float weight)
    {
        fish.Show(skin, species);
        var length = Math.Clamp(OfOneKilogram + OfTenTimes * MathF.Log10(Math.Max(weight, .001f)), Shortest, Longest);
        large = (length - Shortest) / (Longest - Shortest);
        HangByTheMouth(species, length);
        girth = float.Lerp(1, Thickest, large);
        (turned, turnSpeed, wiggle, age, blown, glory) = (0, 0, 0, 0, 0, 0);
        isCelebrated = false;
        (breathesAt, wigglesAt) = (Dice.Common.Range(1f, 2f), Dice.Common.Range(2f, 3f));
    }

    /// <summary>Another fish of the same catch: it takes the place of this one under water.</summary>
    /// <param name="exchange">Shows it.</param>
    public void Change(Action exchange) => (changed, change) = (0, exchange);

    /// <summary>The rod is cast: by the time that the background is painted its pictures are read.</summary>
    public void Wake()
    {
        if (behind.Art is null && sources.Length == 0)
            sources = [AssetFiles.Load<Art>($"{bundle}/card")!, AssetFiles.Load<Art>("ui/shine")!];
        deep ??= AssetFiles.Load<Art>($"{bundle}/deep");
    }

    /// <summary>While nothing moves: background and light take longer than a frame to paint.</summary>
    public void PrepareLift()
    {
        if (behind.Art is not null)
            return;
        (behind.Art, shine.Art) = (PaintBackground(), PaintShine());
        ForgetSources();
    }

    /// <summary>Nobody has fished for a while.</summary>
    public void Rest()
    {
        ForgetSources();
        if (deep is not null)
            AssetFiles.Release(deep);
        deep = null;
        behind.Art?.Dispose();
        shine.Art?.Dispose();
        (behind.Art, shine.Art) = (null, null);
        fish.Show(null, "");
    }

    void ForgetSources()
    {
        foreach (var art in sources)
            AssetFiles.Release(art);
        sources = [];
    }

    /// <summary>More light than for others, which turns, and a shower of gold.</summary>
    public void Celebrate()
    {
        isCelebrated = true;
        gold.Play();
    }

    /// <summary>Water runs off it.</summary>
    public void Drip() => drops.Play();

    public void Turn(float degrees) => turnSpeed = Math.Clamp(turnSpeed + degrees * 9, -900, 900);

    public void Wiggle()
    {
        wiggle = 1.3f;
        drops.Play();
    }

    protected override void WhenBuilt()
    {
        behind = this.Picture(Fill.Inset(-8, -8, -8, -8));
        (behind.Mode, behind.Keep, behind.CatchesPointer) = (PictureMode.Cover, true, false);
        behindFade = behind.Node.Add(new CanvasGroup());
        shine = this.Picture(Centre(1720, 1720).Along(Hook.X).Up(40));
        (shine.Effect, shine.Keep, shine.CatchesPointer) = (PaintEffect.Additive, true, false);
        shineFade = shine.Node.Add(new CanvasGroup());

        swing = this.Child(Centre(0, 0), "Catch");
        swing.Box(Centre(3, 900).Turn(.5f, 0).Up(450), Colour.Hex("#FFFDF2")).CatchesPointer = false;
        spin = swing.Child(Centre(0, 0), "Spin");
        fish = spin.Child(Centre(500, Longest).Turn(.5f, 1), "Fish").Add(new FishView());
        (fish.Hanging, fish.CatchesPointer) = (true, false);
        drops = swing
            .Child(Centre(0, 0).Up(-300), "Drops")
            .Add(
                new Particles
                {
                    Burst = 26,
                    Rate = 16,
                    Life = 1.4f,
                    Speed = 320,
                    Spread = 120,
                    Gravity = 1500,
                    From = Colour.Hex("#E4FBFFE6"),
                    To = Colour.Hex("#9FDCE800"),
                    SizeOverLife = new Curve(new CurveKey(0, 1.3f), new CurveKey(1, .5f)),
                }
            );
        gold = this.Child(Centre(0, 0).Along(Hook.X), "Gold")
            .Add(
                new Particles
                {
                    Burst = 60,
                    Rate = 14,
                    // Gone before the panel comes: what they fly over is painted anew.
                    Life = 1.2f,
                    Speed = 620,
                    Spread = 260,
                    Gravity = 420,
                    From = Colour.Hex("#FFE89A"),
                    To = Colour.Hex("#F5A91E00"),
                    SizeOverLife = new Curve(new CurveKey(0, 1.5f), new CurveKey(1, .4f)),
                }
            );
        (Calm, Lifted) = (0, 0);
    }

    protected override void EachFrame()
    {
        Shine();
        if (!swing.Active)
            return;
        ChangeFish();
        Place();
        // Once by itself: it is alive.
        if (age < wigglesAt && age + Clock.Delta >= wigglesAt)
            Wiggle();
        age += Clock.Delta;
        wiggle = Math.Max(0, wiggle - Clock.Delta);
        turned += turnSpeed * Clock.Delta;
        turnSpeed *= MathF.Exp(-3 * Clock.Delta);
        var isCalm = age > wigglesAt && wiggle <= 0 && MathF.Abs(turnSpeed) < Still;
        // Then only a breath of wind moves it, now and then.
        var wind = isCalm && age > Settled ? Swell.Gust : 1;
        blown += Clock.Delta * wind;
        if (isCalm && (wind <= 0 || !Swell.Steps))
            return;
        // It sways to a stop like anything that hangs on a line.
        swing.Euler = new(0, 0, 9 * MathF.Exp(-.7f * age) * MathF.Sin(age * 3.1f) + 1.2f * MathF.Sin(blown * .9f));
        // It turns about the line: a flat fish grows narrow, and then shows its other side.
        var turn = turned + 24 * MathF.Sin(blown * MathF.Tau / TurnTime);
        var side = MathF.Cos(turn * MathF.PI / 180);
        // Out of the water it gasps.
        var breath = 1 + Breath * MathF.Sin(MathF.PI * Math.Clamp((age - breathesAt) / BreathTime, 0, 1));
        spin.Scale = new(breath * girth * MathF.CopySign(MathF.Max(.08f, MathF.Abs(side)), side), 1, 1);
        (fish.Swing, fish.Pace) = (.12f + .7f * wiggle, .45f + 2.6f * wiggle);
    }

    protected override void WhenDestroyed() => Rest();

    /// <summary>The painted fish is centred in its box; its mouth is not. A sword stands above it and needs room there.</summary>
    void HangByTheMouth(string species, float length)
    {
        sword = 0;
        fish.Node.SetSize(length * .62f, length);
        fish.Node.AnchoredPosition = Vector2.Zero;
        fish.Hanging = fish.Shape is not { IsDrawn: true };
        if (!fish.Hanging)
        {
            const float High = Widest * .66f;
            fish.Node.SetSize(Widest, High);
            // The line ends behind its back, wherever that is in the picture.
            fish.Node.AnchoredPosition = new(0, High / 3);
        }
        if (FishShape.Of(species) is not { } body)
            return;
        // What stands above the mouth beyond the room there pushes the tail down.
        length = Math.Min(length, (Room + Above) / (1 + Math.Max(Above / Room, -body.Left / body.Right)));
        float along = body.Right - body.Left,
            high = body.Below - body.Above,
            // With its sword it is as long as the view.
            whole = Math.Min(length * along / body.Right, Longest + Above),
            scale = MathF.Min(whole / along, whole * .62f / high);
        sword = -body.Left * scale;
        fish.Node.SetSize(whole * .62f, whole);
        fish.Node.AnchoredPosition = new((body.Above + body.Below) / 2 * scale, (whole - along * scale) / 2 + sword);
    }

    /// <summary>On a wide screen the view is cut above and below, on an upright one at its sides; the fish hangs there whole all the same.</summary>
    void Place()
    {
        var seen = Node.FromScreen(new(Screen.Width, Screen.Height)) - Node.FromScreen(Vector2.Zero);
        var (wide, high) = (Math.Abs(seen.X) / FisheryScene.Width, Math.Abs(seen.Y) / FisheryScene.Height);
        wide = wide > 0 ? Math.Min(1, wide) : 1;
        var fit = Math.Min(high > 0 ? Math.Min(1, high) : 1, MathF.Sqrt(wide));
        // Beside a camera in the edge, as the panel is.
        var free = TKSafeArea.Free;
        var x = Hook.X * wide * free.Width + (free.At(.5f, 0).X - .5f) * Math.Abs(seen.X);
        // What hangs by its back reaches as far to the edge as to the panel.
        if (!fish.Hanging && seen.X != 0)
            fit = Math.Min(fit, (Math.Abs(seen.X) * (.5f - free.X) + x) / (Widest / 2));
        var lifted =
            Lifted * (changed < .4f ? 1 - Curve.EaseIn.At(changed / .4f) : Curve.OutBack.At((changed - .4f) / .6f));
        swing.Scale = new(fit);
        // A small one hangs on a longer line, where the eye is.
        var mouth = float.Lerp(.45f, 1, Math.Min(1, large * 1.6f)) * Hook.Y - Math.Max(0, sword - Above);
        swing.AnchoredPosition = new(x, float.Lerp(Below, mouth * fit, lifted));
        foreach (var around in (Node[])[shine.Node, gold.Node])
            around.AnchoredPosition = around.AnchoredPosition with { X = x };
    }

    void ChangeFish()
    {
        changed = Math.Min(1, changed + Clock.Delta / ChangeTime);
        if (changed < .4f || change is not { } exchange)
            return;
        change = null;
        exchange();
        drops.Play();
    }

    void Shine()
    {
        light = Math.Clamp(light + (Calm >= 1 ? 1 : -4) * Clock.Delta / LightTime, 0, 1);
        glory = Math.Clamp(glory + (isCelebrated && Calm >= 1 ? 1 : -3) * Clock.Delta / GloryTime, 0, 1);
        shineFade.Alpha = light * float.Lerp(Everyday, 1, glory);
        var wide = float.Lerp(SmallestLight, LargestLight, large);
        // To grow and turn it takes a processor too long.
        if (!Screen.HasCard)
        {
            shine.Node.Scale = new(wide);
            return;
        }
        shine.Node.Scale = new(wide * (1 + .35f * Curve.OutBack.At(glory)));
        if (glory > 0)
            shine.Node.Euler = new(0, 0, shine.Node.Euler.Z + 7 * glory * Clock.Delta);
    }

    /// <summary>Coloured once: to do so while the fish is lifted would take longer than a frame.</summary>
    static Art PaintShine()
    {
        const int Size = 860;
        var sheet = new Node("Shine");
        sheet.Place(Centre(Size, Size));
        sheet.Picture(Fill, "ui/shine").Tint = Colour.Hex("#FFD98A") with { A = .44f };
        var art = OffScreen.Draw(sheet, Size, Size);
        sheet.DestroyNow();
        return art;
    }

    /// <summary>A small picture of the fishery, drawn large: out of focus, as what lies behind a catch should be.</summary>
    Art PaintBackground()
    {
        var sheet = new Node("Background");
        sheet.Place(Centre(960, 540));
        sheet.Picture(Fill, $"{bundle}/card").Mode = PictureMode.Cover;
        sheet
            .Child()
            .Add(
                new Box
                {
                    Ramp = new Ramp(
                        (0, Colour.Hex("#0A567466")),
                        (.5f, Colour.Hex("#05425C80")),
                        (1, Colour.Hex("#021A26D9"))
                    ),
                    RampAngle = -90,
                }
            );
        var art = OffScreen.Draw(sheet, 960, 540);
        sheet.DestroyNow();
        return art;
    }
}
