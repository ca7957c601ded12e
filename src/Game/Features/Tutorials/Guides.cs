using System.Numerics;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Tutorials;

/// <summary>A hint on cream paper that moves a little, with a way to skip the lesson.</summary>
public sealed class GuideView : Component
{
    public required TooltipFace paper;
    public required PhraselText text;
    public required TkButton skipButton;

    public void Say(string textId, ArrowSide side)
    {
        text.TranslationId = textId;
        paper.Point(side);
    }
}

/// <summary>Hints of tutorials, for layouts: one line at the part that a step is about.</summary>
public static class Guides
{
    /// <summary>Above everything of its window, but below tooltips.</summary>
    const int Order = 50;
    const float Nudge = 9;

    public static readonly Template<GuideView> Hint = new(
        "tutorials/hint",
        ui =>
        {
            ui.Place(Centre(480, 130));
            ui.Add(new Canvas());
            ui.Add(new CanvasChild { LocalSortingOrder = Order, OverrideSortingOrder = true });
            var paper = ui.Tooltip(Fill);
            var text = paper.Phrase(Fill.Inset(22, 12, 22, 12), Skin.Text.OnPaper.Sized(30) with { Wrap = true });
            var skip = ui.Button(Spot(1, 1, 110, 42).Up(30).Along(-10), Skin.Blue);
            skip.Phrase(Fill, Skin.Text.Small.Sized(24), "tutorial.skip");
            ui.Add(
                new Sequence(
                    Step.Value(0, Nudge, .65f, Point, Curve.EaseInOut),
                    Step.Value(Nudge, 0, .65f, Point, Curve.EaseInOut)
                )
                {
                    Loops = -1,
                    Auto = true,
                }
            );
            return new()
            {
                paper = paper,
                text = text,
                skipButton = skip,
            };

            // Moved, not scaled: paper and text would have to be painted anew for each size.
            void Point(float way) => paper.Node.AnchoredPosition = way * Towards(paper.Side);
        }
    );

    static Vector2 Towards(ArrowSide side) =>
        side switch
        {
            ArrowSide.Bottom => -Vector2.UnitY,
            ArrowSide.Top => Vector2.UnitY,
            ArrowSide.Left => -Vector2.UnitX,
            _ => Vector2.UnitX,
        };

    extension(INode ui)
    {
        /// <summary>While this step is taught, a hint stands at this part.</summary>
        public ClickMeCanvasFtueElement Guide(
            string stepId,
            string textId,
            At place,
            ArrowSide side = ArrowSide.Bottom
        ) =>
            ui.Node.Add(
                new ClickMeCanvasFtueElement
                {
                    StepId = stepId,
                    TextId = textId,
                    Place = place,
                    Side = side,
                    Guide = Hint,
                }
            );
    }
}
