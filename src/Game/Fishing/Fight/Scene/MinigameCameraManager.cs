using System.Numerics;
using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Rendering;

namespace Tarnhook.Fishing.Fight;

/// <summary>
/// The eye in a fight. It is near to a fresh fish that is far out, and draws back as that comes to the boat; a good combo and
/// a strike that gathers strength bring it nearer still. After a fight it goes back to the whole view.
/// </summary>
/// <param name="catchPoint">Where the float lies while one waits: the eye comes near with the fish.</param>
public sealed class MinigameCameraManager(FisheryScene water, Vector2 catchPoint)
{
    /// <summary>Degrees that the view loses in height while the fish is fresh.</summary>
    const float Fresh = 11;
    const float ForCombo = 2;
    const float ForStrike = 9;

    /// <summary>The whole painted view.</summary>
    const float WholeView = 36;
    const float Narrowest = 18;

    /// <summary>In this share of the fight, at its beginning and its end, the eye comes and goes.</summary>
    const float fadeEffectsInOutAt = .06f;

    /// <summary>How fast it follows, in a second.</summary>
    const float Pace = 2;
    const float StrikePace = 5;
    const float LeavingPace = 1.6f;
    const float NudgePace = 5;

    /// <summary>On ice the fish never leaves the hole: the view keeps to it, and sinks as the fish comes up.</summary>
    public bool IsIceFishery { get; set; }

    /// <summary>Off: the whole view, from the cast to the end.</summary>
    public bool UseFovProgression { get; set; } = true;

    /// <summary>Off: the fish is in the middle, as far as the painted view goes.</summary>
    public bool UseScreenRectTargeting { get; set; } = true;

    float narrower;
    float strike;
    float nudge;
    Vector2 target;

    /// <summary>For a moment it is so many degrees nearer.</summary>
    public void Nudge(float degrees) => nudge = degrees;

    public void Move(in FightFrame now, float seconds)
    {
        var fights = now.Status == MinigameStatus.FIGHTING;
        var waits = now.Status is MinigameStatus.WAIT_FOR_CATCH or MinigameStatus.WAIT_FOR_ACTION;
        var wanted =
            now.Status == MinigameStatus.WAIT_FOR_CATCH ? Fresh * now.StatusProgress
            : waits ? Fresh
            : fights
                ? Seen(now.FishProgress)
                    * (Fresh * (1 - now.FishProgress) + (now.IsComboActive ? ForCombo : 0) - now.FovChange)
            : 0;
        narrower += (wanted - narrower) * (1 - MathF.Exp((fights || waits ? -Pace : -LeavingPace) * seconds));
        strike += ((fights ? now.StrikeCharge ?? 0 : 0) - strike) * (1 - MathF.Exp(-StrikePace * seconds));
        nudge = fights ? nudge * MathF.Exp(-NudgePace * seconds) : 0;
        var angle = UseFovProgression
            ? Math.Clamp(WholeView - narrower - ForStrike * strike - nudge, Narrowest, WholeView)
            : WholeView;
        if (WholeView - angle < .02f)
        {
            water.ComeNearer(1, Vector2.Zero);
            target = water.Ground.PointFromFishToView(waits ? catchPoint : now.FishPosition);
            return;
        }
        if (fights)
            target += (water.Ground.PointFromFishToView(now.FishPosition) - target) * (1 - MathF.Exp(-Pace * seconds));
        var times = MathF.Tan(WholeView / 2 * MathF.PI / 180) / MathF.Tan(angle / 2 * MathF.PI / 180);
        if (!UseScreenRectTargeting)
        {
            water.ComeNearer(times, -times * target);
            return;
        }
        // The fish stays where it is seen, and all around it moves outward.
        var shift = (1 - times) * target;
        if ((now.KeepOnScreenRect ?? (IsIceFishery ? HoleOf(now.FishProgress) : null)) is { } room)
        {
            var place = times * target + shift;
            shift += Vector2.Clamp(place, Unit(room.Min), Unit(room.At(1, 1))) - place;
        }
        water.ComeNearer(times, shift);
    }

    static Rect HoleOf(float progress) => new(.26f, .4f - .3f * progress, .34f, .34f);

    /// <summary>Nothing of all that at the very beginning and end.</summary>
    static float Seen(float progress) =>
        Curve.EaseInOut.At(Math.Clamp(Math.Min(progress, 1 - progress) / fadeEffectsInOutAt, 0, 1));

    static Vector2 Unit(Vector2 share) =>
        (share - new Vector2(.5f)) * new Vector2(FisheryScene.Width, FisheryScene.Height);
}
