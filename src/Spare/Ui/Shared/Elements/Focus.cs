using System.Numerics;

namespace Tarnhook.Ui.Shared;

/// <summary>Hears of a press elsewhere: for lists that fold out, and menus.</summary>
public sealed class HoverHandler : Component
{
    bool isFocused;

    public OrderedDelegate Deselected { get; } = new();

    /// <summary>It closes itself then.</summary>
    public bool disableOnDeselect;

    protected override void WhenEnabled() => isFocused = true;

    protected override void EachFrame()
    {
        if (!isFocused)
        {
            if (disableOnDeselect)
                Node.Active = false;
            return;
        }
        if (IsSelected())
            return;
        isFocused = false;
        Deselected.Invoke();
    }

    /// <summary>A finger counts where it is lifted: until then it may scroll. The mouse counts where it presses.</summary>
    bool IsSelected() =>
        Pointer.Touches.Any(touch => touch.Id != 0)
            ? !Pointer.Touches.Any(touch => touch.Up && !IsSelected(touch.Position))
            : !Pointer.Down || IsSelected(Pointer.Position);

    /// <summary>A point of the screen lies on it, its edge included.</summary>
    public bool IsSelected(Vector2 screen)
    {
        var at = Node.FromScreen(screen);
        var box = Node.Rect;
        return box.X <= at.X && at.X <= box.XMax && box.Y <= at.Y && at.Y <= box.YMax;
    }
}

/// <summary>Scrolls a list so that a part of it stands where it is looked for.</summary>
public sealed class ScrollToRectTransform : Component
{
    public required ScrollArea scroll;
    public INode? target;

    /// <summary>The point of the window at which it then stands.</summary>
    public Vector2 viewportPivot = new(.5f);
    public float seconds = .3f;

    public Vector2 GetNormalizedPositionForElement()
    {
        var pivot = target!.Node.Pivot;
        var at = target.Node.RectIn(scroll.Viewport).At(pivot.X, pivot.Y) - scroll.Viewport.Rect.Min;
        var offset = at - viewportPivot * scroll.Viewport.Size;
        var room = scroll.Content.Size - scroll.Viewport.Size;
        var now = scroll.Normalized;
        return scroll.Vertical
            ? new(0, Math.Clamp(now.Y + (room.Y > 0 ? offset.Y / room.Y : 0), 0, 1))
            : new(Math.Clamp(now.X + (room.X > 0 ? offset.X / room.X : 0), 0, 1), 0);
    }

    public void CenterScrollOnTarget()
    {
        if (target is { IsGone: false })
            scroll.MoveTo(GetNormalizedPositionForElement(), seconds);
    }

    public void CenterScrollOnTargetImmediately()
    {
        if (target is { IsGone: false })
            scroll.Normalized = GetNormalizedPositionForElement();
    }

    public void SetTargetLocalPositionX(float x)
    {
        if (target is { IsGone: false } moved)
            moved.Node.Position = moved.Node.Position with { X = x };
    }
}

/// <summary>Tints everything below it alike.</summary>
public sealed class UIColorAdjust : Component
{
    readonly List<Visual> graphics = [];

    public Colour Color
    {
        get;
        set
        {
            field = value;
            ChangeColor();
        }
    } = Colour.White;

    /// <summary>Parts that keep their colour.</summary>
    public IReadOnlyCollection<Node> Untouched { get; init; } = [];

    /// <summary>After parts have come or gone.</summary>
    public void RefreshCanvasRenderers()
    {
        graphics.Clear();
        Node.All(graphics);
        ChangeColor();
    }

    protected override void WhenCreated() => RefreshCanvasRenderers();

    void ChangeColor()
    {
        foreach (var graphic in graphics)
            if (!graphic.IsGone && !Untouched.Contains(graphic.Node))
                graphic.Tint = Color;
    }
}
