using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fight;

/// <summary>How much of a rod's charge is left, as a ring that runs out.</summary>
public sealed class SuperchargeTimerElement : Component
{
    public required RingBar superchargeFill;

    SuperchargedRodModel? rod;

    public void Show(SuperchargedRodModel? charged)
    {
        rod = charged;
        Node.Active = charged is not null;
    }

    public static SuperchargeTimerElement Build(INode ui, At at)
    {
        var ring = ui.Ring(at, Skin.Gold, thickness: 11);
        return ring.Node.Add(new SuperchargeTimerElement { superchargeFill = ring });
    }

    protected override void EachFrame()
    {
        if (rod is { Duration: > 0 } own)
            superchargeFill.Value = Math.Clamp(own.EndTime.TimeToEnd / own.Duration, 0, 1);
    }
}

/// <summary>A charged rod has let the fish outgrow itself: the moment for which one charges it.</summary>
public sealed class SuperchargeMinigameAnimationElement : BaseView<MinigameFishModel>
{
    public required Node banner;
    public required Picture rays;
    public required LoadableImage fishPicture;
    public required Label text;

    Sequence? shown;

    public void Show()
    {
        shown ??= Node.Sequence(
            Step.Call(() =>
            {
                banner.Active = true;
                banner.Scale = new(.4f);
                Sound.PlaySoundEffect(SoundName.MINIGAME_BOSS_ENCOUNTER);
            }),
            Step.Fade(banner, 1, .01f),
            Step.Scale(banner, 1, .32f, Curve.OutBack),
            Step.Wait(1.5f),
            Step.Fade(banner, 0, .3f),
            Step.Call(() => banner.Active = false)
        );
        shown.Play();
    }

    protected override void OnModelChanged(MinigameFishModel? oldModel, MinigameFishModel newModel)
    {
        shown?.Kill();
        banner.Active = false;
        base.OnModelChanged(oldModel, newModel);
        fishPicture.Setup((newModel.Fish?.Lure?.LargeIcon ?? newModel.Fish?.LargeIcon)?.ToDefaultEntry());
    }

    internal static SuperchargeMinigameAnimationElement Build(INode ui)
    {
        var part = ui.Child(Fill, "Dream fish");
        var banner = part.Child(Centre(1100, 300).Up(170), "Banner");
        var rays = banner.Rays(Centre(620, 620), Colour.Hex("#C9A0FF") with { A = .6f });
        banner.Active = false;
        return part.Add(
            new SuperchargeMinigameAnimationElement
            {
                banner = banner,
                rays = rays,
                fishPicture = banner.Image(Centre(210, 210).Up(36)),
                text = banner.Says(Bottom(80), Skin.Text.Praise.Sized(58), "fight.dream"),
            }
        );
    }
}

/// <summary>While it is fought the edges of the view glow as in a dream.</summary>
public sealed class SuperchargeMinigameVignetteAnimationElement : Component
{
    const float Pace = 3;
    static readonly Colour dream = Colour.Hex("#8A4CE8");

    public required Box[] edges;

    bool isOn;
    float seen;

    public void StartAnimation() => isOn = Node.Active = true;

    public void StopAnimation() => isOn = false;

    public static SuperchargeMinigameVignetteAnimationElement Build(INode ui)
    {
        var part = ui.Child(Fill, "Dream");
        // Most fights have none: not even for the first frame.
        part.Active = false;
        return part.Add(
            new SuperchargeMinigameVignetteAnimationElement { edges = [Edge(Top(260), -90), Edge(Bottom(200), 90)] }
        );

        Box Edge(At at, float angle)
        {
            var box = part.Box(at, Colour.White);
            (box.Ramp, box.RampAngle, box.CatchesPointer) = (
                new((0, dream with { A = .75f }), (1, dream with { A = 0 })),
                angle,
                false
            );
            return box;
        }
    }

    protected override void EachFrame()
    {
        seen += ((isOn ? 1 : 0) - seen) * (1 - MathF.Exp(-Pace * Clock.Delta));
        if (!isOn && seen < .01f)
        {
            Node.Active = false;
            return;
        }
        foreach (var edge in edges)
            edge.Tint = Colour.White with { A = seen * (.75f + .25f * MathF.Sin(Clock.Now * 2.4f)) };
    }
}
