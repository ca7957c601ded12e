using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Tutorials;

/// <summary>Stands at one place of a window, and is seen as long as the design has a hint for it.</summary>
public sealed class HintArrow : Component
{
    readonly ArrowVariableLibrary variables = new();
    ArrowHintContentModel? hint;

    public required string Placement { get; init; }
    public required Node Picture { get; init; }

    protected override void WhenEnabled()
    {
        Arrows.Model?.Register(Look);
        Look();
    }

    protected override void WhenDisabled()
    {
        Arrows.Model?.Unregister(Look);
        Show(null);
    }

    void Look() => Show(Arrows.Model?.GetArrowHintForPlacement(Placement, variables));

    void Show(ArrowHintContentModel? next)
    {
        if (next != hint)
        {
            if (hint is not null)
                Arrows.NotifyArrowForHintHidden(hint);
            if (next is not null)
                Arrows.NotifyArrowForHintShown(next);
            hint = next;
        }
        Picture.Active = hint is not null;
    }
}

/// <summary>Arrows that the design turns on and off, for layouts.</summary>
public static class HintArrows
{
    extension(INode ui)
    {
        /// <summary>Points down at this part while there is a hint for the placement.</summary>
        public HintArrow HintArrow(string placement, At place)
        {
            var picture = ui.Node.Child(place, "Hint");
            var arrow = picture.Icon(Fill, "down");
            arrow.CatchesPointer = false;
            arrow.Tint = Skin.Sun;
            picture.Add(
                new Sequence(
                    Step.Scale(picture, 1.25f, .45f, Curve.EaseInOut),
                    Step.Scale(picture, 1, .45f, Curve.EaseInOut)
                )
                {
                    Loops = -1,
                    Auto = true,
                }
            );
            return ui.Node.Add(new HintArrow { Placement = placement, Picture = picture });
        }
    }
}
