namespace Tarnhook.Localization;

/// <summary>
/// While something is awaited, the dots at the end of a label come one by one and go again:
/// <c>ui.Phrase(at, style, "duel.search").Waiting()</c>. The rest of the text stays where it is.
/// </summary>
public sealed class LoadingDots : Component
{
    const string Dots = "...";

    /// <summary>Seconds between two dots.</summary>
    const float ChangeTime = .5f;

    string shown = "";
    float since;

    protected override void WhenEnabled() => since = Clock.Now;

    protected override void EachFrame()
    {
        if (Node.Get<Label>() is not { } label)
            return;
        if (label.Text != shown)
        {
            (shown, since) = (label.Text.EndsWith('…') ? label.Text[..^1] + Dots : label.Text, Clock.Now);
            label.Text = shown;
        }
        // Tags are no letters.
        label.MaxVisible =
            shown.EndsWith(Dots, StringComparison.Ordinal) && label.Block.Lines is [.., var last]
                ? last.Start + last.Length - Dots.Length + (int)((Clock.Now - since) / ChangeTime) % (Dots.Length + 1)
                : int.MaxValue;
    }
}

public static class LoadingDotsBuilder
{
    /// <summary>The dots at its end come and go.</summary>
    public static T Waiting<T>(this T text)
        where T : INode
    {
        text.Node.Add(new LoadingDots());
        return text;
    }
}
