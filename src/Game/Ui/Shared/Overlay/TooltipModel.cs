using System.Numerics;

namespace Tarnhook.Ui.Shared;

/// <summary>What becomes of a tooltip's own content when the tooltip goes.</summary>
public enum HideTooltipContentBehaviour
{
    Destroy = 0,

    /// <summary>It stays in the tooltip, out of sight.</summary>
    Disable = 1,
    Nothing = 2,
    ReattachToPreviousParent = 3,
}

/// <summary>
/// A tooltip and what it points at:
/// <c>overlay.ShowTooltip(TooltipModel.CreateWithText(button, "gear.hint", true), nonBlocking: true)</c>.
/// </summary>
public sealed class TooltipModel : ITooltipModel
{
    /// <summary>Needed: what the tooltip points at.</summary>
    public INode? TargetRect { get; set; }
    public string Title { get; set; } = "";
    public string Text { get; set; } = "";

    /// <summary>The title is a key.</summary>
    public bool IsPhraselTitle { get; set; }

    /// <summary>The text is a key.</summary>
    public bool IsPhraselText { get; set; }

    /// <summary>As in a text style: 0 is left or below.</summary>
    public Vector2 TextAlignment { get; set; } = new(.5f, .5f);
    public Vector2 TitleAlignment { get; set; } = new(.5f, .5f);

    /// <summary>The first place to try; when there is no room, others follow.</summary>
    public TooltipPosition TooltipPosition { get; set; } = TooltipPosition.BelowLeft;

    /// <summary>Between target and tooltip.</summary>
    public Vector2 Margins { get; set; }

    /// <summary>Around the text; zero for the usual.</summary>
    public Vector2 Padding { get; set; }

    /// <summary>A text that is wider wraps.</summary>
    public float PreferredWidth { get; set; } = 600;

    /// <summary>Something of its own below the text.</summary>
    public INode? ContentObject { get; set; }
    public HideTooltipContentBehaviour OnHideTooltipContentBehaviour { get; set; }

    /// <summary>The target is seen above everything while the tooltip is.</summary>
    public bool MoveTargetToOverlayLayer { get; set; }

    /// <summary>The tooltip keeps inside the list that the target scrolls in.</summary>
    public bool CheckForMaskVisibility { get; set; }

    /// <summary>It has an order of its own in its window, in place of the usual one of tooltips.</summary>
    public bool EnableCustomCanvasSortingForTooltip { get; set; }

    /// <summary>That order: so far above the window.</summary>
    public int LocalSortingOrderForCanvasTooltip { get; set; } = 5;

    public static TooltipModel CreateWithText(
        INode target,
        string text,
        bool isPhraselText,
        TooltipPosition position = TooltipPosition.AboveMiddle,
        bool moveTarget = false,
        Vector2 margins = default,
        Vector2 padding = default
    ) =>
        new()
        {
            TargetRect = target,
            Text = text,
            IsPhraselText = isPhraselText,
            TooltipPosition = position,
            MoveTargetToOverlayLayer = moveTarget,
            Margins = margins,
            Padding = padding,
            OnHideTooltipContentBehaviour = HideTooltipContentBehaviour.Nothing,
        };

    public static TooltipModel CreateWithTitle(
        INode target,
        string title,
        bool isPhraselTitle,
        TooltipPosition position = TooltipPosition.AboveMiddle,
        bool moveTarget = false
    ) => CreateWithTitleAndText(target, "", false, title, isPhraselTitle, position, moveTarget);

    public static TooltipModel CreateWithTitleAndText(
        INode target,
        string text,
        bool isPhraselText,
        string title,
        bool isPhraselTitle,
        TooltipPosition position = TooltipPosition.AboveMiddle,
        bool moveTarget = false
    )
    {
        var model = CreateWithText(target, text, isPhraselText, position, moveTarget);
        model.Title = title;
        model.IsPhraselTitle = isPhraselTitle;
        return model;
    }
}
