using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>Lies behind something that has opened, as large as any screen: who presses it has pressed elsewhere.</summary>
public sealed class FullscreenBlendeElement : Component, IPointerDown, IPointerClick
{
    const float AnyScreen = 6000;

    static readonly List<FullscreenBlendeElement> shown = [];

    public static bool IsAnyShown => shown.Count > 0;
    public static OrderedDelegate ShownChanged { get; } = new();

    public OrderedDelegate clicked { get; } = new();

    /// <summary>It hears of a press at its beginning, not at its end.</summary>
    public bool notifyClickOnTouchDown;

    /// <summary>Others hide when one is shown; this one stays.</summary>
    public bool persistOnSceneWhenOtherBlendeIsShown;

    public void Show()
    {
        foreach (var other in shown.ToArray())
            if (other != this && !other.persistOnSceneWhenOtherBlendeIsShown)
                other.Hide();
        Node.Active = true;
    }

    public void Hide() => Node.Active = false;

    protected override void WhenEnabled()
    {
        shown.Add(this);
        ShownChanged.Invoke();
    }

    protected override void WhenDisabled()
    {
        shown.Remove(this);
        ShownChanged.Invoke();
    }

    void IPointerDown.PointerDown(PointerEvent e)
    {
        if (notifyClickOnTouchDown)
            clicked.Invoke();
    }

    void IPointerClick.PointerClick(PointerEvent e)
    {
        // Who presses twice has opened with the first press what lies before it.
        if (!notifyClickOnTouchDown && e.Doubles is null)
            clicked.Invoke();
    }

    /// <summary>Hidden at first, and behind all that the layout adds after it.</summary>
    /// <param name="colour">To darken what lies behind.</param>
    internal static FullscreenBlendeElement Make(INode ui, Colour? colour)
    {
        var node = ui.Child(Centre(AnyScreen, AnyScreen), "Blende");
        if (colour is { } shade)
            node.Add(new Box { Tint = shade });
        else
            node.Add(new HitBox());
        node.Active = false;
        return node.Add(new FullscreenBlendeElement());
    }
}

/// <summary>Blendes in layouts.</summary>
public static class FullscreenBlendes
{
    extension(INode ui)
    {
        /// <inheritdoc cref="FullscreenBlendeElement"/>
        public FullscreenBlendeElement Blende(Colour? colour = null) => FullscreenBlendeElement.Make(ui, colour);
    }
}
