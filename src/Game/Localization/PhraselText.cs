namespace Tarnhook.Localization;

/// <summary>Shows a text by key, and looks it up again when there are newer texts.</summary>
public interface ILocalizedText
{
    void Refresh();
}

/// <summary>Shows the text of a key on the label beside it.</summary>
public sealed class PhraselText : BaseUpdatable<string>, ILocalizedText
{
    const string ColourTag = "[color:";

    /// <summary>What is to be read where nothing else is named.</summary>
    string ownTranslationId = "";
    string translationId = "";
    string currentTranslationId = "";
    bool modelAtLeastOnceUpdated;

    /// <summary>The key that a layout gives it. Setting it shows its text at once.</summary>
    public string TranslationId
    {
        get => translationId;
        set
        {
            ownTranslationId = translationId = value;
            Setup(value);
        }
    }

    Label? Text => this.Get<Label>();

    public void Refresh()
    {
        currentTranslationId = "";
        Apply(translationId);
    }

    public void SetTextColor(Colour colour)
    {
        if (Text is { } label)
            label.Tint = colour;
    }

    protected override void WhenEnabled()
    {
        base.WhenEnabled();
        if (!modelAtLeastOnceUpdated)
            Apply(translationId);
    }

    protected override void OnModelUpdated(string value)
    {
        if (string.IsNullOrEmpty(value))
            value = ownTranslationId;
        translationId = value;
        // What was shown before belongs to something else.
        if (string.IsNullOrEmpty(value) && modelAtLeastOnceUpdated && Text is { } label)
            (label.Text, currentTranslationId) = ("", "");
        // A layout names the key before there is a label.
        if (!Apply(value))
            return;
        // Until all texts are in, the same key may soon have another text.
        currentTranslationId = PhraselInstance.AllLoaded ? value : "";
        modelAtLeastOnceUpdated = true;
    }

    bool Apply(string key)
    {
        if (string.IsNullOrEmpty(key) || !PhraselInstance.IsSetup || Text is not { } label)
            return false;
        if (key != currentTranslationId)
            label.Text = PhraselInstance.GetPhrasel(key);
        return true;
    }

    /// <summary>Turns [color:A1E382]…[/color] into the tags that labels know.</summary>
    public static string ReplaceColourTags(string text)
    {
        if (!text.Contains('['))
            return text;
        for (
            var at = text.IndexOf(ColourTag, StringComparison.OrdinalIgnoreCase);
            at >= 0 && at + 14 <= text.Length;
            at = text.IndexOf(ColourTag, at, StringComparison.OrdinalIgnoreCase)
        )
            // Any other is no colour, or one that is filled in later.
            if (text[at + 13] == ']')
                text = $"{text[..at]}<color=#{text.Substring(at + ColourTag.Length, 6)}>{text[(at + 14)..]}";
            else
                at++;
        return text.Replace("[/color]", "</color>").Replace("[/COLOR]", "</color>");
    }
}
