using Tarnhook.Ui.Shared;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>A picture of a fish. A press on it leads to its page in the album.</summary>
public sealed class FishElement : BaseElement<FishContentModel>
{
    public required TkButton button;
    public required LoadableImage icon;

    /// <summary>Off where one is already on that page, or has no time to read.</summary>
    public bool AllowTap
    {
        get => button.On;
        set => button.On = value;
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => CanvasWindow.GetActiveEventSink()?.Invoke("Event_FishTapped", Model));
    }

    protected override void OnModelChanged(FishContentModel? oldModel, FishContentModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        icon.Setup(newModel.LargeIcon?.ToDefaultEntry());
    }
}

/// <summary>Fish in layouts.</summary>
public static class FishBuilder
{
    extension(INode ui)
    {
        /// <summary>It shows a <see cref="FishContentModel"/>.</summary>
        public FishElement Fish(At at)
        {
            var button = ui.Button(at, Colour.White with { A = 0 });
            return button.Node.Add(new FishElement { button = button, icon = button.Image(At.Fill) });
        }
    }
}
