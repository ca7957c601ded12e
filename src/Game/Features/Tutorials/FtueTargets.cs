using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Tutorials;

/// <summary>A part of a screen that a step of a tutorial concerns. It takes part from a frame after it is enabled.</summary>
public abstract class BaseFtueTargetElement : Component, IFtueTargetElement
{
    bool isRegistered;

    /// <summary>The step as the design data names it. In a list it changes with what the part shows.</summary>
    public required string StepId
    {
        get;
        set
        {
            if (field == value)
                return;
            Leave();
            field = value;
        }
    }
    public virtual Node TargetElement => Node;
    public bool IsShown { get; private set; }

    public void Show()
    {
        if (IsShown)
            return;
        IsShown = true;
        OnShow();
    }

    public void Hide()
    {
        if (!IsShown)
            return;
        IsShown = false;
        OnHide();
    }

    protected abstract void OnShow();

    protected abstract void OnHide();

    protected override void EachFrame()
    {
        if (isRegistered || Game.Instance is not { FtueStateMachine: { } tutorials })
            return;
        isRegistered = true;
        tutorials.RegisterFtueElement(this);
    }

    protected override void WhenDisabled() => Leave();

    void Leave()
    {
        Hide();
        if (isRegistered)
            Game.Instance?.FtueStateMachine?.UnregisterFtueElement(this);
        isRegistered = false;
    }
}

/// <summary>Says at a part of the screen what to do with it, and offers to skip the lesson.</summary>
public sealed class ClickMeCanvasFtueElement : BaseFtueTargetElement
{
    const float Margin = 16;

    GuideView? guide;
    Func<Node?>? target;
    CanvasGroup? covered;

    public required Template<GuideView> Guide { get; init; }

    /// <summary>The key of what the hint says.</summary>
    public required string TextId { get; init; }

    /// <summary>Where the hint stands: its box, and the side its arrow is on.</summary>
    public required At Place { get; init; }
    public ArrowSide Side { get; init; }

    /// <summary>
    /// The hint stands above this part wherever that goes, as long as there is one. At its own part it keeps its place.
    /// </summary>
    /// <param name="covers">Away as long as the hint lies on it, since nobody reads half of it.</param>
    public void Follow(Func<Node?> part, CanvasGroup? covers = null) => (target, covered) = (part, covers);

    /// <summary>The hint itself, which is hidden while there is nothing to point at.</summary>
    public override Node TargetElement => guide.Live?.Node ?? Node;

    /// <summary>What it says to press, if that is a button.</summary>
    public TkButton? Button => target is null ? Node.Get<TkButton>() : target()?.Below<TkButton>();

    protected override void EachFrame()
    {
        base.EachFrame();
        if (guide.Live is not { } shown || target is null)
            return;
        var part = target();
        if (shown.Node.Active != part is not null)
        {
            shown.Node.Active = part is not null;
            Game.Instance?.FtueStateMachine?.TellArrows();
        }
        if (part is not null && part != Node)
            StandAbove(part, shown);
        Cover(part is not null && covered?.Node.RectIn(Node).Overlaps(shown.Node.RectIn(Node)) == true);
    }

    /// <summary>At the start of its row the paper leans outwards: the level of the card that is chosen, in the middle, stays seen.</summary>
    void StandAbove(Node part, GuideView shown)
    {
        const float Lean = .25f;
        float width = shown.Node.Rect.Width,
            target = part.RectIn(Node).At(.5f, 0).X - Node.Rect.At(.5f, 0).X,
            outwards = Node.IsMirrored ? 1 : -1,
            along = target + outwards * Lean * width * Math.Clamp(outwards * target / width, 0, 1);
        // On a stage it stays in view when what it follows is half out of it.
        if ((Node.Rect.Width - width) / 2 - Margin is > 0 and var room)
            along = Math.Clamp(along, -room, room);
        shown.Node.AnchoredPosition = shown.Node.AnchoredPosition with { X = along };
        var arrowAt = Math.Clamp(.5f + (target - along) / width, .1f, .9f);
        if (MathF.Abs(arrowAt - shown.paper.ArrowAt) > .005f)
            shown.paper.ArrowAt = arrowAt;
    }

    protected override void OnShow()
    {
        var block = Game.Instance.FtueStateMachine.CurrentBlockId;
        guide = Guide.Make(
            Node,
            view =>
            {
                view.Node.Place(Place);
                view.Say(TextId, Side);
                view.skipButton.OnClick.AddListener(() => Game.Instance.FtueManager.Skip(block));
            }
        );
    }

    protected override void OnHide()
    {
        if (guide.Live is { } shown)
            shown.Node.Destroy();
        guide = null;
        Cover(false);
    }

    void Cover(bool isThere)
    {
        if (covered is not null)
            (covered.Alpha, covered.Interactable) = (isThere ? 0 : 1, !isThere);
    }
}

/// <summary>Lets the fish wait while the player reads what to do.</summary>
public sealed class PauseMinigameFtueElement : BaseFtueTargetElement
{
    protected override void OnShow() => Game.Instance?.FishingManager.PauseMinigame();

    protected override void OnHide() => Game.Instance?.FishingManager.ResumeMinigame();
}
