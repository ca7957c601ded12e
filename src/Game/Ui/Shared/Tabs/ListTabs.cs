namespace Tarnhook.Ui.Shared;

/// <summary>A part of a long list, and where it begins.</summary>
public record ListPart(string Id, string Text, int Position, IAmountNotification? Notification = null);

/// <summary>
/// Tabs above a long list: a press leads to where a part begins, and as the list moves, its part is the selected one.
/// </summary>
public sealed class ListTabs : Component
{
    readonly UpdatableModel<string> selected = new("");
    IReadOnlyList<ListPart> parts = [];
    bool following,
        wasUnderWay;

    public required ViewContainer Tabs { get; init; }
    public required ViewContainerAnchor List { get; init; }

    /// <summary>Tabs with a look of their own; they select by the id of their part.</summary>
    public Func<IEnumerable<ListPart>, UpdatableModel<string>, Adapter> Buttons { get; init; } =
        static (parts, selected) =>
            new TkUniformListAdapter<TabButtonModel>(
                TabButtons.Tab,
                parts.Select(part =>
                    new TabButtonModel<string>(part.Id, selected, part.Text).WithNotification(part.Notification)
                )
            );

    /// <summary>The part that lies at the top.</summary>
    public string Selected => selected.Value;

    /// <param name="first">The part that is selected now, for a list that is not seen from its beginning.</param>
    public void Setup(IReadOnlyList<ListPart> parts, string? first = null)
    {
        this.parts = parts;
        var now = parts.FirstOrDefault(part => part.Id == first) ?? parts.FirstOrDefault();
        selected.SetDataWithoutNotify(now?.Id ?? "");
        Tabs.Setup(Buttons(parts, selected));
    }

    /// <summary>Begins there, without a journey.</summary>
    public void Show(string id)
    {
        if (parts.FirstOrDefault(part => part.Id == id) is not { } part)
            return;
        Select(part);
        List.MoveToElementImmediately(part.Position);
    }

    protected override void WhenBuilt()
    {
        selected.Register(this, Go);
        List.Container!.Above<ScrollArea>()!.Moved += _ => Follow();
    }

    protected override void WhenDestroyed() => selected.Unregister(Go);

    protected override void AfterFrames()
    {
        // The tabs may have been filled anew meanwhile.
        if (wasUnderWay && !List.IsUnderWay)
            Follow();
        wasUnderWay = List.IsUnderWay;
    }

    void Go(string id)
    {
        if (!following && parts.FirstOrDefault(part => part.Id == id) is { } part)
            List.MoveToElement(part.Position);
    }

    void Follow()
    {
        // On its way to the part that was chosen it passes others. It may have left and arrive within one frame.
        wasUnderWay = List.IsUnderWay;
        if (parts.Count == 0 || wasUnderWay)
            return;
        var first = List.GetNearestElement();
        var shown = parts.LastOrDefault(part => part.Position <= first) ?? parts[0];
        // What begins on the last screen never comes to the top: there the chosen part stays, or else the last one.
        if (List.Container!.Above<ScrollArea>()!.Normalized.Y < .002f)
            shown = parts.FirstOrDefault(part => part.Id == selected.Value && part.Position > first) ?? parts[^1];
        Select(shown);
    }

    /// <summary>The list is there already, or comes there by itself.</summary>
    void Select(ListPart part)
    {
        following = true;
        selected.Value = part.Id;
        following = false;
    }
}
