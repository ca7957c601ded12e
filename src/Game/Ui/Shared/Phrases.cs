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

        /// <summary>The same for who needs the label itself.</summary>
        public Label Says(At at, TextStyle style, string key) =>
            key.Length == 0 ? ui.Text(at, style) : ui.Phrase(at, style, key).Node.Get<Label>()!;

        /// <summary>A sentence in the middle of a list that has nothing to show: why, and what would change it.</summary>
        public PhraselText Nothing(string key) => ui.Phrase(Centre(800, 240), Skin.Text.Body.Sized(38), key);
    }
}
