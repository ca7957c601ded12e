using System.Numerics;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.MainScreen;

/// <summary>The fishery seen from our boat, with the elements of one layout around it.</summary>
public sealed class MainScreenMainView : BaseMainView<MainScreenModel>
{
    /// <summary>The room that the elements need. They grow and shrink with the window until it is filled.</summary>
    static readonly Vector2 least = new(1600, 1080);

    const float Gap = 18;

    /// <summary>Where the layout goes.</summary>
    public required Node LayoutRoot { get; init; }

    public required FisheryTitle FisheryTitle { get; init; }

    /// <summary>Between the elements and <see cref="LocalOverlayRoot"/>.</summary>
    public required MainScreenLocalBlocker LocalBlocker { get; init; }

    /// <summary>For what elements show over the others.</summary>
    public required Node LocalOverlayRoot { get; init; }
    public MainScreenElementsContainer? CurrentLayout { get; private set; }

    /// <summary>Takes the place of the layout before.</summary>
    public MainScreenElementsContainer InstantiateLayout(MainScreenLayout layout)
    {
        CurrentLayout.Live?.Node.DestroyNow();
        var root = new Node("Layout " + layout.Name);
        var container = root.Add(new MainScreenElementsContainer());
        foreach (var place in layout.Places)
        {
            var room = root.Child(place.At, place.Spots[0][0].ToString());
            LineUp(room, place);
            foreach (var spot in place.Spots)
            {
                var elements = spot.Select(MainScreenElementAttribute.Create)
                    .OfType<BaseElementFacadeBehaviour>()
                    .ToList();
                foreach (var element in elements)
                    container.RegisterElement(
                        room.Child(place.Lane == Lane.None ? Fill : Centre(0, 0), element.ElementType.ToString())
                            .Add(element)
                    );
                container.ShareSpot(elements);
            }
        }
        root.SetParent(LayoutRoot);
        root.Place(Fill);
        return CurrentLayout = container;
    }

    static void LineUp(Node room, MainScreenPlace place)
    {
        // A line at the right edge of the screen ends there.
        var align = new Vector2(room.AnchorMin.X, 1);
        if (place.Lane == Lane.ToTheRight)
            room.Add(new HorizontalGroup { Spacing = Gap, Align = align });
        else if (place.Lane == Lane.Down)
            room.Add(new VerticalGroup { Spacing = Gap, Align = align });
    }

    protected override void WhenEnabled()
    {
        base.WhenEnabled();
        Fit();
    }

    protected override void WhenResized()
    {
        base.WhenResized();
        Fit();
    }

    void Fit()
    {
        var room = Node.Size;
        if (room.Y <= 0 || LayoutRoot is null)
            return;
        var scale = Math.Min(room.X / least.X, room.Y / least.Y);
        LayoutRoot.Place(Centre(room.X / scale, room.Y / scale));
        LayoutRoot.Scale = new(scale, scale, 1);
    }
}
