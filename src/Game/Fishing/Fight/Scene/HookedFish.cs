using System.Numerics;
using Tarnhook.Rendering;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fight;

/// <summary>The fish while it is in the water: a shadow under the surface, with the splashes and rings that it makes.</summary>
sealed class HookedFish
{
    const float Depth = .14f;
    const float TurnSpeed = 420;

    /// <summary>Metres in a second: a fish that drifts does not turn for it.</summary>
    const float SlowestTurn = .8f;

    /// <summary>Seconds in the air.</summary>
    const float LeapTime = .95f;

    /// <summary>From this size on it would be hidden by what stands around it.</summary>
    const float Large = .5f;

    /// <summary>From its middle to its back fin, of its length.</summary>
    const float Back = .2f;

    /// <summary>So high even the longest one leaps, in metres.</summary>
    const float LowestLeap = 1.5f;

    /// <summary>So many are seen at once: those of a run stand in a row.</summary>
    const int Splashes = 4;

    /// <summary>Metres away.</summary>
    const float FullSplash = 18;

    /// <summary>Seconds for which a splash stands high.</summary>
    const float Overlap = .6f;

    readonly FishView shadow;
    readonly FishView leaper;
    readonly SplashView[] splashes;
    readonly RingsView wake;
    readonly BubblesView bubbles;
    int nextSplash;
    float lastSplash = -Overlap;
    float yaw = 180;

    /// <summary>To where it turns: left or right.</summary>
    float heading = 180;

    /// <summary>Seconds since it left the water; none while it is in it.</summary>
    float? leapt;

    public HookedFish(Node world)
    {
        wake = world.Child(Centre(7.6f, 1.8f), "Wake").Add(new RingsView { Every = 1.3f, Strength = 0 });
        bubbles = world.Child(Centre(3, 1), "Bubbles").Add(new BubblesView());
        shadow = world.Child(Centre(3.2f, 1.5f), "Fish").Add(new FishView { Swing = .45f, CatchesPointer = false });
        shadow.Shadow = Colour.Hex("#04122B");
        // Lying in the water it is seen from above at a flat angle.
        shadow.Node.Scale = new(1, .42f, 1);
        leaper = world.Child(Centre(3.2f, 1.5f), "Leap").Add(new FishView { Swing = .5f, CatchesPointer = false });
        leaper.Node.Active = false;
        splashes =
        [
            .. Enumerable
                .Range(0, Splashes)
                .Select(_ => world.Child(Centre(4.4f, 3.3f).Turn(.5f, .17f), "Splash").Add(new SplashView())),
        ];
        Seen = 0;
        CanSplash = false;
    }

    /// <summary>There is a fight, or there was one just now: splashes are painted, and take much room.</summary>
    public bool CanSplash
    {
        set
        {
            foreach (var splash in splashes)
                splash.Node.Active = value;
        }
    }

    /// <summary>On the water, in metres.</summary>
    public Vector3 Place { get; private set; }

    /// <summary>Where the line ends.</summary>
    public Vector3 Mouth { get; private set; }

    /// <summary>How far it is out of the water, in metres.</summary>
    public float Height => leapt is null ? 0 : leaper.Node.Position.Y;

    /// <summary>How much of the air above its place can be seen, in metres.</summary>
    public float Sky { get; set; } = float.MaxValue;

    /// <summary>Around a large one that leaps, in metres: two corners.</summary>
    public (Vector3 Min, Vector3 Max)? LargeLeap
    {
        get
        {
            if (leapt is null || Size < Large || !leaper.Node.Active)
                return null;
            var (up, along) = MathF.SinCos(MathF.Abs(leaper.Node.Euler.Z) * MathF.PI / 180);
            var half = Length * new Vector3(.5f * along + Back * up, .5f * up + Back * along, 0);
            return (leaper.Node.Position - half, leaper.Node.Position + half);
        }
    }

    /// <summary>0 too deep to be seen, 1 right under the surface.</summary>
    public float Seen
    {
        get;
        set
        {
            field = value;
            if (value <= 0)
            {
                Dive();
                bubbles.Strength = 0;
            }
            shadow.Node.Active = value > .01f && leapt is null;
        }
    }

    /// <summary>0 right under the surface, 1 far down: smaller and hard to see.</summary>
    public float Deep { get; set; }

    /// <summary>How much of its length the shadow has: from far away it looks smaller.</summary>
    public float Near { get; set; } = 1;

    /// <summary>In metres.</summary>
    public float Length { get; private set; }

    /// <summary>0 for the smallest, 1 for a marlin: what is heavy stirs more water, and takes its time.</summary>
    public float Size { get; private set; }

    /// <summary>How much it stirs the water without splashing.</summary>
    public float Wake
    {
        set => wake.Strength = value;
    }

    public void Show(Art? skin, string species, float size)
    {
        Size = size;
        Length = 2.3f + 4.3f * size;
        foreach (var view in (FishView[])[shadow, leaper])
        {
            view.Show(skin, species);
            view.Node.SetSize(Length, Length * .5f);
        }
    }

    /// <summary>Out of the water and back.</summary>
    public void Leap()
    {
        if (leapt is not null)
            return;
        leapt = 0;
        // In the air it can't turn, and half turned it would be no more than a stroke. The splash hides the rest of its turn.
        yaw = heading;
        Splash(Screen.HasCard ? 1.3f : 1.1f);
    }

    void Dive()
    {
        leapt = null;
        leaper.Node.Active = false;
    }

    void Fly(float seconds)
    {
        if (leapt is not { } since)
            return;
        var way = (since + seconds) / LeapTime;
        if (way >= 1)
        {
            Dive();
            Splash(Screen.HasCard ? 1.45f : 1.2f);
            return;
        }
        leapt = since + seconds;
        leaper.Node.Active = true;
        // Its back stays in the window.
        var highest = Math.Clamp(Sky - Back * Length, LowestLeap, 1.5f + 2.3f * Size);
        leaper.Node.Position = Place with { Y = highest * 4 * way * (1 - way) - .2f, Z = Place.Z - .02f };
        // Snout first out of the water, and snout first back.
        var side = yaw > 90 ? 1 : -1;
        var tilt = 62 * (1 - 2 * way);
        leaper.Node.Euler = new(0, 0, side * tilt);
        var (up, along) = MathF.SinCos(tilt * MathF.PI / 180);
        Mouth = leaper.Node.Position + .38f * leaper.Node.Size.X * new Vector3(side * along, up, 0);
        leaper.Yaw = yaw;
    }

    /// <param name="hurry">Strokes of its tail in a second.</param>
    public void MoveTo(Vector3 place, float seconds, float hurry)
    {
        var aside = place.X - Place.X;
        if (leapt is null && MathF.Abs(aside) > SlowestTurn * seconds)
        {
            heading = aside > 0 ? 180 : 0;
            yaw += Math.Clamp(heading - yaw, -TurnSpeed * seconds, TurnSpeed * seconds);
        }
        (shadow.Yaw, shadow.Pace) = (yaw, hurry * (1.45f - .8f * Size));
        Place = Mouth = place;
        shadow.Node.Position = place with { Y = -Depth * (1 + 5 * Deep) };
        shadow.Node.Scale = new Vector3(1, .42f, 1) * Near * (1 - .3f * Deep);
        shadow.Tint = Colour.White with { A = .8f * Math.Clamp(Seen, 0, 1) * (1 - .85f * Deep) };
        wake.Node.Position = bubbles.Node.Position = place with { Z = place.Z + .05f };
        bubbles.Node.Scale = new(.7f + .8f * Size);
        bubbles.Strength = Seen * Math.Clamp(2 * Deep - .4f, 0, 1);
        Fly(seconds);
    }

    /// <param name="size">1 for a fish in full fight; the heavier it is, the more.</param>
    public void Splash(float size)
    {
        // A small one is lost in the last: the processor, which paints each anew in every frame, has enough to do.
        if (!Screen.HasCard && size < 1 && Clock.Now - lastSplash < Overlap)
            return;
        lastSplash = Clock.Now;
        Splash(Place, size * (.9f + 1.2f * Size));
    }

    public void Splash(Vector3 place, float size)
    {
        var splash = splashes[nextSplash++ % splashes.Length];
        splash.Node.Position = place with { Z = place.Z - .05f };
        // Right before the boat it would hide the fish.
        splash.Node.Scale = new(size * Math.Clamp(place.Z / FullSplash, .45f, 1));
        splash.Play();
    }
}
