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

    readonly FishView shadow;
    readonly SplashView[] splashes;
    readonly RingsView wake;
    int nextSplash;
    float yaw = 180;

    public HookedFish(Node world)
    {
        wake = world.Child(Centre(5.4f, 1.3f), "Wake").Add(new RingsView { Every = 1.3f, Strength = 0 });
        shadow = world.Child(Centre(3.2f, 1.5f), "Fish").Add(new FishView { Swing = .45f, CatchesPointer = false });
        shadow.Effect = PaintEffect.Silhouette(Colour.Hex("#081C3A"));
        // Lying in the water it is seen from above at a flat angle.
        shadow.Node.Scale = new(1, .42f, 1);
        splashes =
        [
            world.Child(Centre(4.4f, 3.3f).Turn(.5f, .17f), "Splash").Add(new SplashView()),
            world.Child(Centre(4.4f, 3.3f).Turn(.5f, .17f), "Splash").Add(new SplashView()),
        ];
        Seen = 0;
    }

    /// <summary>On the water, in metres.</summary>
    public Vector3 Place { get; private set; }

    /// <summary>0 too deep to be seen, 1 right under the surface.</summary>
    public float Seen
    {
        get;
        set
        {
            field = value;
            shadow.Node.Active = value > .01f;
            shadow.Tint = Colour.White with { A = .62f * Math.Clamp(value, 0, 1) };
        }
    }

    /// <summary>How much it stirs the water without splashing.</summary>
    public float Wake
    {
        set => wake.Strength = value;
    }

    public void Show(Art? skin, string species, float size)
    {
        shadow.Show(skin, species);
        shadow.Node.SetSize(1.3f + 2.6f * size, (1.3f + 2.6f * size) * .5f);
    }

    /// <param name="hurry">Strokes of its tail in a second.</param>
    public void MoveTo(Vector3 place, float seconds, float hurry)
    {
        var aside = place.X - Place.X;
        if (MathF.Abs(aside) > SlowestTurn * seconds)
        {
            var wanted = aside > 0 ? 180 : 0;
            yaw += Math.Clamp(wanted - yaw, -TurnSpeed * seconds, TurnSpeed * seconds);
        }
        (shadow.Yaw, shadow.Pace) = (yaw, hurry);
        Place = place;
        shadow.Node.Position = place with { Y = -Depth };
        wake.Node.Position = place with { Z = place.Z + .05f };
    }

    /// <param name="size">1 for a strong fish in full fight.</param>
    public void Splash(float size) => Splash(Place, size);

    public void Splash(Vector3 place, float size)
    {
        var splash = splashes[nextSplash++ % splashes.Length];
        splash.Node.Position = place with { Z = place.Z - .05f };
        splash.Node.Scale = new(size);
        splash.Play();
    }
}
