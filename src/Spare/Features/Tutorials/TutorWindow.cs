using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Tutorials;

/// <summary>A hand on the main screen that shows how to tap.</summary>
public sealed class HandElement : Component
{
    const float Down = .78f,
        Beat = .32f;

    [States("TUTORIAL_HIDDEN", "TUTORIAL_VISIBLE")]
    public required TarnhookStateSwitch visibleStateSwitch;
    public required Sequence taping;

    public static readonly Template<HandElement> Template = new(
        "tutorials/hand",
        ui =>
        {
            ui.Place(Centre(128, 128));
            var hand = ui.Icon(Fill, "hand");
            return new()
            {
                visibleStateSwitch = ui.Switch("TUTORIAL_HIDDEN", "TUTORIAL_VISIBLE").Show(hand, "TUTORIAL_VISIBLE"),
                taping = ui.Sequence(
                    Step.Scale(hand, Down, Beat, Curve.EaseInOut),
                    Step.Scale(hand, 1, Beat, Curve.EaseInOut)
                ),
            };
        }
    )
    {
        Example = hand => hand.SetVisible(true),
    };

    public void SetVisible(bool visible) =>
        visibleStateSwitch.ChangeState(visible ? "TUTORIAL_VISIBLE" : "TUTORIAL_HIDDEN");

    /// <summary>For as long as it is there.</summary>
    public void StartTaping()
    {
        taping.Loops = -1;
        taping.Play();
    }
}
