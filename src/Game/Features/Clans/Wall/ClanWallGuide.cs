using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>Leads to requests for cards that are out of sight, and back to the newest post.</summary>
public sealed class ClanWallGuide : Component
{
    /// <summary>So much of a request must be seen.</summary>
    const float Seen = .5f;

    public required ViewContainer List { get; init; }
    public required ViewContainerAnchor Anchor { get; init; }
    public required CardRequestIndicatorElement Previous { get; init; }
    public required CardRequestIndicatorElement Next { get; init; }
    public required TkButton End { get; init; }

    IReadOnlyList<int> requests = [];

    public static ClanWallGuide Build(INode ui, ViewContainer list) =>
        ui.Node.Add(
            new ClanWallGuide
            {
                List = list,
                Anchor = list.Node.Add(
                    new ViewContainerAnchor
                    {
                        Container = list,
                        Pivot = new(.5f, .5f),
                        Target = new(.5f, .5f),
                    }
                ),
                Previous = ui.Put(CardRequestIndicatorElement.Up, Spot(1, 1, 150, 64).Inset(0, 14, 18, 0)),
                Next = ui.Put(CardRequestIndicatorElement.Down, Spot(1, 0, 150, 64).Inset(0, 0, 100, 16)),
                End = ui.RoundButton(Spot(1, 0, 68, 68).Inset(0, 0, 18, 14), "down"),
            }
        );

    protected override void WhenCreated()
    {
        base.WhenCreated();
        Previous.button.OnClick.AddListener(() => Go(requests.LastOrDefault(IsAbove, -1)));
        Next.button.OnClick.AddListener(() => Go(requests.FirstOrDefault(IsBelow, -1)));
        End.OnClick.AddListener(() => Go(List.ElementsCount - 1));
    }

    void Go(int position)
    {
        if (position >= 0)
            Anchor.MoveToElement(position);
    }

    public void Show(IReadOnlyList<ClanWallMessage> posts) =>
        requests = [.. posts.Index().Where(each => each.Item is ClanCardRequestWallMessage).Select(each => each.Index)];

    bool IsAbove(int position) => List.IsElementAbove(position, Seen);

    bool IsBelow(int position) => List.IsElementBelow(position, Seen);

    protected override void AfterFrames()
    {
        if (requests.Count > 0 && requests[^1] >= List.ElementsCount)
            return;
        Previous.Setup(requests.Count(IsAbove));
        Next.Setup(requests.Count(IsBelow));
        End.Node.Active = List.ElementsCount > 0 && List.IsElementBelow(List.ElementsCount - 1, Seen);
    }
}

/// <summary>How many requests there are in one direction.</summary>
public sealed class CardRequestIndicatorElement : Component
{
    public required TkButton button;
    public required Label valueText;

    int shown = -1;

    /// <summary>Not there for none.</summary>
    public void Setup(int count)
    {
        if (shown == count)
            return;
        shown = count;
        Node.Active = count > 0;
        valueText.Text = $"{count}";
    }

    public static readonly Template<CardRequestIndicatorElement> Up = new("clans/wishes-above", ui => Build(ui, "up"));
    public static readonly Template<CardRequestIndicatorElement> Down = new(
        "clans/wishes-below",
        ui => Build(ui, "down")
    );

    static CardRequestIndicatorElement Build(Node ui, string arrow)
    {
        ui.Place(Centre(150, 64));
        var tile = ui.Tile(Fill, Skin.Tile with { Radius = 32 });
        tile.Icon(Left(44).High(44).Along(16), "lure");
        tile.Icon(Right(28).High(28).Along(-16), arrow);
        return new() { button = tile, valueText = tile.Text(Fill.Inset(62, 0, 46, 2), Skin.Text.Value) };
    }
}
