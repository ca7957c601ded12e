namespace Tarnhook.Localization;

/// <summary>
/// Shows the text of an id on the label beside it, with arguments of which each may be an id itself, and again when
/// newer texts have come.
/// </summary>
public sealed class Localizer : Component, ILocalizedText
{
    string _id = "";
    string[] _parameters = [];
    bool _translateText = true;

    /// <summary>Shown in capitals.</summary>
    public bool Uppercase { get; init; }

    public event Action? BeforeRefreshEvent;
    public event Action? AfterRefreshEvent;

    public string Id
    {
        get => _id;
        set => Show(value, translate: true);
    }

    public void SetText(string id, params IEnumerable<object?> parameters)
    {
        _parameters = Texts(parameters);
        Show(id, translate: true);
    }

    /// <summary>The text itself, whatever the language.</summary>
    public void SetTextDontTranslate(string text) => Show(text, translate: false);

    public void SetParameters(params IEnumerable<object?> parameters)
    {
        _parameters = Texts(parameters);
        Refresh();
    }

    public void Refresh()
    {
        BeforeRefreshEvent?.Invoke();
        if (this.Get<Label>() is { } label)
            label.Text = _translateText ? Translate() : _id;
        AfterRefreshEvent?.Invoke();
    }

    protected override void WhenEnabled() => Refresh();

    void Show(string text, bool translate)
    {
        (_id, _translateText) = (text, translate);
        Refresh();
    }

    string Translate()
    {
        if (_id.Length == 0)
            return "";
        var text = Phrasel.GetPhrasel(_id);
        if (_parameters.Length > 0)
            text = PhraselInstance.Format(text, [.. _parameters.Select(p => Phrasel.GetPhraselWithDefault(p, p))]);
        return Uppercase ? text.ToUpperInvariant() : text;
    }

    static string[] Texts(IEnumerable<object?> parameters) => [.. parameters.Select(p => p?.ToString() ?? "")];
}
