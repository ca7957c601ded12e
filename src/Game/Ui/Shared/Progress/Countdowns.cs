using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>How long it still takes: <c>ui.Put(Countdowns.Text, Top(34)).Setup(time)</c>.</summary>
public static class Countdowns
{
    /// <summary>Room for the picture of a clock.</summary>
    public const float Before = 44;

    public static readonly Template<TimerTextCanvas> Text = Of("shared/countdown", Skin.Text.Value.Sized(30).ToLeft);

    /// <summary>The same straight on water or wood.</summary>
    public static readonly Template<TimerTextCanvas> Edged = Of(
        "shared/countdown-edged",
        Skin.Text.Value.Sized(30).ToLeft.Edged()
    );

    static Template<TimerTextCanvas> Of(string key, TextStyle style) =>
        new(
            key,
            ui =>
            {
                ui.Place(Centre(220, 40));
                ui.Icon(Left(34).High(34), "timer");
                return new() { TextComponent = ui.Text(Fill.Inset(Before, 0, 0, 0), style) };
            }
        );
}
