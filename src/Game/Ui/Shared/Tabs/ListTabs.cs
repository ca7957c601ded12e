namespace Tarnhook.Ui.Shared;

/// <summary>A part of a long list, and where it begins.</summary>
public sealed record ListPart(string Id, string Text, int Position, IAmountNotification? Notification = null);

/// <summary>
/// Tabs above a long list: a press leads to where a part begins, and as the list moves, its part is the selected one.
/// </summary>
public sealed class ListTabs : Component
{
    /// <summary>So long the list may take to come to a part that was chosen.</summary>
    const float Journey = 1.5f;

    readonly UpdatableModel<string> selected = new("");
    IReadOnlyList<ListPart> parts = [];
    float quietUntil;

    public required ViewContainer Tabs { get; init; }
    public required ViewContainerAnchor List { get; init; }

    /// <summary>The part that lies at the top.</summary>
    public string Selected => selected.Value;

    public void Setup(IReadOnlyList<ListPart> parts)
    {
        this.parts = parts;
        selected.SetDataWithoutNotify(parts.Count > 0 ? parts[0].Id : "");
        Tabs.Setup(
            new TkUniformListAdapter<TabButtonModel>(
                TabButtons.Tab,
                parts.Select(part =>
                    new TabButtonModel<string>(part.Id, selected, part.Text).WithNotification(part.Notification)
                )
            )
        );
    }

    protected override void WhenBuilt()
    {
        selected.Register(this, Go);
        List.Container!.Above<ScrollArea>()!.Moved += _ => Follow();
    }

    protected override void WhenDestroyed() => selected.Unregister(Go);

    void Go(string id)
    {
        if (quietUntil > Timer.TimeFromStart || parts.FirstOrDefault(part => part.Id == id) is not { } part)
            return;
        quietUntil = Timer.TimeFromStart + Journey;
        List.MoveToElement(part.Position);
    }

    void Follow()
    {
        if (parts.Count == 0 || quietUntil > Timer.TimeFromStart)
            return;
        var first = List.GetNearestElement();
        quietUntil = float.MaxValue;
        selected.Value = (parts.LastOrDefault(part => part.Position <= first) ?? parts[0]).Id;
        quietUntil = 0;
    }
}
