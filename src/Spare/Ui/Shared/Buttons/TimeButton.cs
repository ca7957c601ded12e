using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>A button that says how long something takes: <c>button.SetupTime(90)</c>.</summary>
public sealed class TimeButton : Component
{
    public required TkButton button;
    public required Label time;

    public static readonly Template<TimeButton> Element = new(
        "shared/time-button",
        ui =>
        {
            ui.Place(Centre(300, 92));
            var button = ui.Button(Fill, Skin.Blue);
            button.Icon(Left(56).High(56).Along(24), "timer");
            return new()
            {
                button = button,
                time = button.Text(Fill.Inset(84, 0, 20, 4), Skin.Text.Button.Edged(Skin.Blue.Deep)),
            };
        }
    )
    {
        Example = button => button.SetupTime(5400),
    };

    /// <param name="seconds">It does not run.</param>
    public void SetupTime(float seconds) => time.Text = Timer.RemainingTimeToString(seconds);
}
