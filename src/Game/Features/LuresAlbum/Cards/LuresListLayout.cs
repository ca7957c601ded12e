using System.Numerics;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.LuresAlbum;

/// <summary>Cards side by side, with room at both ends for the first and the last one to stand in the middle.</summary>
sealed class LuresListLayoutGenerator : RecycleViewLayoutGenerator
{
    const float Distance = 240;

    public required Node Window { get; init; }

    protected override void GenerateLayoutData(RecycleViewLayoutGeneratorData data)
    {
        var x = (Window.Size.X - CardParts.Width) / 2;
        var y = (Window.Size.Y - CardParts.Height) / 2;
        // The album begins with the rarest: the everyday ones stand on the left.
        for (var i = cache.Count - 1; i >= 0; i--)
            data.Elements.Add(new(x + i * Distance, y, CardParts.Width, CardParts.Height));
        data.Width = Window.Size.X + Math.Max(0, cache.Count - 1) * Distance;
        data.OverrideWidth = true;
    }

    protected override void WhenResized()
    {
        // The window may have another width.
        if (Window.Size.Y > 0)
            MarkForRebuild();
    }
}

/// <summary>
/// The card in the middle is the largest and lies above the others; those step back, lean a little, and lie the deeper
/// the farther they are.
/// </summary>
sealed class LuresListElementExtension : ViewContainerExtension, ISiblingIndexControl
{
    const float Step = 240;
    const float RoomBesideMiddle = 30;
    static readonly Curve Sizes = new(new CurveKey(0, 1.06f), new(1, .84f), new(2, .79f), new(3, .76f), new(5, .74f));

    readonly List<(Node Card, float Away)> order = [];

    public required ScrollArea Scroll { get; init; }

    public override bool SupportElementUpdate => true;

    public override void OnAttach(ViewContainer container)
    {
        base.OnAttach(container);
        container.SetSiblingIndexControl(this);
    }

    public override void OnDetach(ViewContainer container)
    {
        base.OnDetach(container);
        container.SetSiblingIndexControl(null);
    }

    public override void OnElementUpdate(int position, Node element)
    {
        var box = Container!.GetRectForElement(position);
        var away = AwayFromMiddle(box);
        var steps = MathF.Abs(away);
        element.AnchoredPosition = new Vector2(
            box.X + box.Width / 2 + Math.Clamp(away, -1, 1) * RoomBesideMiddle,
            -(box.Y + box.Height / 2 + 9 * steps)
        );
        var size = Sizes.At(steps);
        element.Scale = new(size, size, 1);
        element.Euler = new(0, 0, -1.6f * away);
    }

    void ISiblingIndexControl.PreUpdate() => order.Clear();

    void ISiblingIndexControl.UpdateElement(int position, Node element, int siblingOffset) =>
        order.Add((element, MathF.Abs(AwayFromMiddle(Container!.GetRectForElement(position)))));

    void ISiblingIndexControl.PostUpdate()
    {
        order.Sort(static (a, b) => b.Away.CompareTo(a.Away));
        for (var i = 0; i < order.Count; i++)
            order[i].Card.SiblingIndex = i;
    }

    /// <summary>In steps, to the right above 0.</summary>
    float AwayFromMiddle(Rect box)
    {
        var window = Scroll.Viewport;
        var left = Scroll.Content.RectIn(window).X - window.Rect.X;
        return (left + box.X + box.Width / 2 - window.Size.X / 2) / Step;
    }
}
