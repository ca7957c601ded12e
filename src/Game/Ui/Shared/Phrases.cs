using Tarnhook.Localization;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>Texts of the player's language, for layouts.</summary>
public static class Phrases
{
    extension(INode ui)
    {
        /// <summary>The text of a key; without one whoever shows the window sets it.</summary>
        public PhraselText Phrase(At at, TextStyle style, string key = "") =>
            ui.Text(at, style).Node.Add(new PhraselText { TranslationId = key });

        /// <summary>A main button with the text of a key in its middle, and an icon before it.</summary>
        public TkButton PhraseButton(At at, Tone tone, string key, string icon = "")
        {
            var button = ui.Button(at, tone);
            var style = Skin.Text.Button.Edged(tone.Deep);
            if (icon.Length == 0)
            {
                button.Phrase(Fill.Inset(22, 0, 22, 4), style, key);
                return button;
            }
            button.Icon(Left(60).Inset(0, 10, 0, 14).Along(24), icon);
            button.Phrase(Fill.Inset(88, 0, 26, 4), style, key);
            return button;
        }
    }
}
