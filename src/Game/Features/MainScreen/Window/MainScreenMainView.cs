using System.Numerics;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.MainScreen;

/// <summary>The fishery seen from our boat, with the elements of one layout around it.</summary>
public sealed class MainScreenMainView : BaseMainView<MainScreenModel>
{
    /// <summary>The room that the elements need. They grow and shrink with the window until it is filled.</summary>
    static readonly Vector2 least = new(1600, 1080);

    /// <summary>Where the layout goes.</summary>
    public required Node LayoutRoot { get; init; }

    public required FisheryTitle FisheryTitle { get; init; }

    public MainScreenElementsContainer? CurrentLayout { get; private set; }

    /// <summary>Takes the place of the layout before.</summary>
    public MainScreenElementsContainer InstantiateLayout(MainScreenLayout layout)
    {
        CurrentLayout.Live?.Node.DestroyNow();
        var root = new Node("Layout " + layout.Name);
        var container = root.Add(new MainScreenElementsContainer());
        foreach (var (type, at) in layout.Places)
            if (MainScreenElementAttribute.Create(type) is { } element)
                container.RegisterElement(root.Child(at, type.ToString()).Add(element));
        root.SetParent(LayoutRoot);
        root.Place(Fill);
        return CurrentLayout = container;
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
        var free = TKSafeArea.Free;
        var room = Node.Size * free.Size;
        if (room.Y <= 0 || LayoutRoot is null)
            return;
        var scale = Math.Min(room.X / least.X, room.Y / least.Y);
        LayoutRoot.Place(Centre(room.X / scale, room.Y / scale));
        LayoutRoot.AnchorMin = LayoutRoot.AnchorMax = free.At(.5f, .5f);
        LayoutRoot.Scale = new(scale, scale, 1);
    }
}
