using System.Numerics;
using Tarnhook.Localization;

namespace Tarnhook.Ui.Shared;

/// <summary>A bubble with an arrow to what it explains. It finds a side on which it has room.</summary>
public sealed class TooltipControl : Component
{
    const float UsualPadding = 20;

    /// <summary>Content that is thrown away stays until the bubble has faded.</summary>
    const float ContentGoesAfter = .5f;
    const float Gap = 8;

    /// <summary>Room for the arrow between bubble and target.</summary>
    const float Arrow = 22;

    /// <summary>From the corner of the bubble to its arrow.</summary>
    const float ArrowFromCorner = 44;

    static readonly TooltipPosition[] tooltipPositionBackupOrder =
    [
        TooltipPosition.AboveMiddle,
        TooltipPosition.BelowMiddle,
        TooltipPosition.Left,
        TooltipPosition.Right,
        TooltipPosition.AboveLeft,
        TooltipPosition.AboveRight,
        TooltipPosition.BelowLeft,
        TooltipPosition.BelowRight,
    ];

    public required TooltipFace Body { get; init; }
    public required Label tooltipTitleText;
    public required Label tooltipDescText;

    [States("on", "off")]
    public required TarnhookStateSwitch showHideTooltipStateSwitch;

    TooltipModel? shown;
    Node? prevContentParent;
    Node? goingContent;
    MoveToOverlayLayerComponent? overlayLayerComponent;
    CanvasChild? sorting;

    public OrderedDelegate onTooltipShow { get; } = new();
    public OrderedDelegate onTooltipHide { get; } = new();
    public bool IsTooltipVisible => showHideTooltipStateSwitch.CurrentState == TarnhookStateSwitch.On;

    public bool IsExplaining(INode thing) => IsTooltipVisible && shown?.TargetRect?.Node == thing.Node;

    /// <summary>Fills and places the bubble; it is not seen yet.</summary>
    public TooltipControl Setup(TooltipModel model)
    {
        LetGo();
        goingContent.Live?.DestroyNow();
        shown = model;
        SetText(tooltipTitleText, model.Title, model.IsPhraselTitle, model.TitleAlignment);
        SetText(tooltipDescText, model.Text, model.IsPhraselText, model.TextAlignment);
        if (model.ContentObject is { } content)
        {
            prevContentParent = content.Node.Parent;
            content.Node.SetParent(Body);
            content.Node.Active = true;
            content.Node.Scale = Vector3.One;
            content.Node.Euler = Vector3.Zero;
        }
        Sort(model.EnableCustomCanvasSortingForTooltip ? model.LocalSortingOrderForCanvasTooltip : null);
        Arrange(model);
        Place(model);
        if (model.MoveTargetToOverlayLayer && model.TargetRect is { } target)
        {
            overlayLayerComponent = target.Node.Add(new MoveToOverlayLayerComponent());
            if (this.Above<Canvas>() is { } own)
                overlayLayerComponent.EnableMove(own.SortingLayer, own.Order + 1, false, false);
        }
        return this;
    }

    public void ShowTooltip(bool instant = false)
    {
        Switch(TarnhookStateSwitch.On, instant);
        onTooltipShow.Invoke();
    }

    public void HideTooltip(bool instant = false)
    {
        Switch(TarnhookStateSwitch.Off, instant);
        onTooltipHide.Invoke();
        LetGo();
    }

    protected override void WhenCreated() => showHideTooltipStateSwitch.ChangeStateImmediately(TarnhookStateSwitch.Off);

    void Switch(string state, bool instant)
    {
        if (instant)
            showHideTooltipStateSwitch.ChangeStateImmediately(state);
        else
            showHideTooltipStateSwitch.ChangeState(state);
    }

    void LetGo()
    {
        if (shown is { ContentObject: { IsGone: false } content } model)
            switch (model.OnHideTooltipContentBehaviour)
            {
                case HideTooltipContentBehaviour.Destroy:
                    goingContent = content.Node;
                    Sequence.Run(content, Step.Wait(ContentGoesAfter), Step.Call(content.Node.Destroy)).RealTime = true;
                    break;
                case HideTooltipContentBehaviour.Disable:
                    content.Node.Active = false;
                    break;
                case HideTooltipContentBehaviour.ReattachToPreviousParent:
                    content.Node.SetParent(prevContentParent.Live, keepWorld: true);
                    break;
            }
        shown = null;
        if (overlayLayerComponent.Live is not { } mover)
            return;
        overlayLayerComponent = null;
        mover.DisableMove();
        mover.Node.Remove(mover);
    }

    void Sort(int? order)
    {
        if (order is null && sorting.Live is null)
            return;
        sorting = sorting.Live ?? Body.Node.Add(new CanvasChild());
        sorting.SetSortingOrder(order ?? 0);
        sorting.OverrideSortingOrder = order is not null;
    }

    static void SetText(Label label, string text, bool isKey, Vector2 alignment)
    {
        label.Node.Active = text.Length > 0;
        label.Text = isKey && text.Length > 0 ? Phrasel.GetPhrasel(text) : text;
        label.Style = label.Style with { Align = alignment };
    }

    /// <summary>The parts one below the other, as wide as the widest of them.</summary>
    void Arrange(TooltipModel model)
    {
        var padding = model.Padding.LengthSquared() < 1e-10f ? new Vector2(UsualPadding) : model.Padding;
        List<(Node Part, Vector2 Size)> parts = [];
        foreach (var label in (Label[])[tooltipTitleText, tooltipDescText])
            if (label.Text.Length > 0)
                parts.Add((label.Node, label.Measure(model.PreferredWidth)));
        if (model.ContentObject is { } content)
            parts.Add((content.Node, content.Node.Size));
        // A hair more, so that a text that just fits does not wrap.
        float width = parts.Count == 0 ? 0 : MathF.Ceiling(parts.Max(p => p.Size.X)) + 1,
            down = padding.Y;
        foreach (var (part, size) in parts)
        {
            part.Place(At.Top(size.Y).Inset(padding.X, down, padding.X, 0));
            down += size.Y + Gap;
        }
        Body.Node.SetSize(width + padding.X * 2, Math.Max(down - Gap, padding.Y) + padding.Y);
    }

    void Place(TooltipModel model)
    {
        if (model.TargetRect is not { IsGone: false } target)
            return;
        var around = target.Node.RectIn(this);
        var room = Room(model, target);
        var size = Body.Node.Size;
        foreach (var position in (TooltipPosition[])[model.TooltipPosition, .. tooltipPositionBackupOrder])
        {
            var box = BoxAt(position, around, size, model.Margins);
            if (box.X < room.X || box.Y < room.Y || box.XMax > room.XMax || box.YMax > room.YMax)
                continue;
            Show(position, box, around);
            return;
        }
        Log.Warning("[TooltipControl]Could not find a valid position for the tooltip!");
        // Better over its target than cut off.
        var nearest = BoxAt(model.TooltipPosition, around, size, model.Margins);
        Show(
            model.TooltipPosition,
            new(
                Math.Clamp(nearest.X, room.X, Math.Max(room.X, room.XMax - size.X)),
                Math.Clamp(nearest.Y, room.Y, Math.Max(room.Y, room.YMax - size.Y)),
                size.X,
                size.Y
            ),
            around
        );
    }

    /// <summary>The window, or the part of it that the target scrolls in.</summary>
    Rect Room(TooltipModel model, INode target)
    {
        var window = Node.Rect;
        var mask = target.Above<IRectMaskSource>()?.GetRectMask() ?? target.Above<ClipArea>();
        if (!model.CheckForMaskVisibility || mask is not { } clip)
            return window;
        var seen = clip.Node.RectIn(this);
        float x = Math.Max(window.X, seen.X),
            y = Math.Max(window.Y, seen.Y);
        return new(x, y, Math.Min(window.XMax, seen.XMax) - x, Math.Min(window.YMax, seen.YMax) - y);
    }

    static Rect BoxAt(TooltipPosition position, Rect around, Vector2 size, Vector2 margins)
    {
        var middle = around.At(.5f, .5f);
        float x = position switch
        {
            TooltipPosition.Left => around.X - margins.X - Arrow - size.X,
            TooltipPosition.Right => around.XMax + margins.X + Arrow,
            TooltipPosition.AboveLeft or TooltipPosition.BelowLeft => middle.X - margins.X + ArrowFromCorner - size.X,
            TooltipPosition.AboveRight or TooltipPosition.BelowRight => middle.X + margins.X - ArrowFromCorner,
            _ => middle.X - size.X / 2,
        };
        float y = position switch
        {
            TooltipPosition.Left or TooltipPosition.Right => middle.Y - size.Y / 2,
            TooltipPosition.AboveLeft or TooltipPosition.AboveMiddle or TooltipPosition.AboveRight => around.YMax
                + margins.Y
                + Arrow,
            _ => around.Y - margins.Y - Arrow - size.Y,
        };
        return new(x, y, size.X, size.Y);
    }

    void Show(TooltipPosition position, Rect box, Rect around)
    {
        Body.Node.Place(box);
        var middle = around.At(.5f, .5f);
        Body.Side = position switch
        {
            TooltipPosition.Left => ArrowSide.Right,
            TooltipPosition.Right => ArrowSide.Left,
            TooltipPosition.BelowLeft or TooltipPosition.BelowMiddle or TooltipPosition.BelowRight => ArrowSide.Top,
            _ => ArrowSide.Bottom,
        };
        Body.ArrowAt = Body.Side is ArrowSide.Left or ArrowSide.Right
            ? (box.YMax - middle.Y) / box.Height
            : (middle.X - box.X) / box.Width;
    }
}
