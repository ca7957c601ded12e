using System.Numerics;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Tutorials;

/// <summary>An arrow that beats, to say: press here.</summary>
public sealed class FtueAnimatedArrow : Component
{
    const float Beat = .65f,
        Larger = 1.2f;

    public required Node arrow;
    public bool animate = true;

    public static readonly Template<FtueAnimatedArrow> Template = new(
        "tutorials/arrow",
        ui =>
        {
            ui.Place(Centre(96, 96));
            var arrow = ui.Child(Fill, "Arrow");
            var icon = arrow.Icon(Fill, "down");
            icon.Tint = Skin.Sun;
            return new() { arrow = arrow };
        }
    );

    /// <param name="angle">In degrees; without a turn it points down.</param>
    public void SetArrow(INode target, int angle, Vector2 offset)
    {
        arrow.Active = true;
        arrow.WorldPosition = target.Node.WorldPosition;
        arrow.Position += new Vector3(offset, 0);
        arrow.Euler = new(0, 0, angle);
        arrow.Scale = Vector3.One;
        if (animate)
            arrow
                .Add(
                    new Sequence(
                        Step.Scale(arrow, Larger, Beat, Curve.EaseInOut),
                        Step.Scale(arrow, 1, Beat, Curve.EaseInOut)
                    )
                    {
                        Loops = -1,
                    }
                )
                .Play();
    }
}

/// <summary>Points at a part of the screen while a step of a tutorial wants it pressed.</summary>
public sealed class ClickMeFtueElement : BaseFtueTargetElement
{
    public int ArrowAngle { get; init; }
    public Vector2 ArrowOffset { get; init; }

    /// <summary>Only this part can be pressed.</summary>
    public bool MoveTargetToOverlay { get; init; }

    /// <summary>So far above its window the arrow lies; 0 for among its neighbours.</summary>
    public int SortingOrder { get; init; }

    FtueAnimatedArrow? shown;

    IOverlay? Overlay => this.Above<BaseWindow>()?.ControlAccess.Overlay;

    protected override void OnShow()
    {
        shown = FtueAnimatedArrow.Template.Make(Node);
        shown.SetArrow(TargetElement, ArrowAngle, ArrowOffset);
        if (SortingOrder > 0)
            shown.Node.Add(new CanvasChild { LocalSortingOrder = SortingOrder, OverrideSortingOrder = true });
        if (!MoveTargetToOverlay)
            return;
        Overlay?.ShowBlocker(IOverlay.OverlayDisplayType.InputBlocker);
        Overlay?.MoveObjectOverOverlay(TargetElement, true, true);
    }

    protected override void OnHide()
    {
        if (MoveTargetToOverlay && Overlay is { } overlay)
        {
            overlay.MoveObjectBackToOriginalLayer(TargetElement);
            overlay.HideCurrentBlocker(true);
        }
        shown.Live?.Node.Destroy();
        shown = null;
    }
}

/// <summary>Says something about a part of the screen while a step of a tutorial is taught.</summary>
public sealed class TooltipCanvasFtueTargetElement : BaseFtueTargetElement
{
    static readonly Vector2 room = new(50);

    public required string TooltipPhraselId { get; init; }
    public TooltipPosition TooltipPosition { get; init; }

    IOverlay? Overlay => this.Above<BaseWindow>()?.ControlAccess.Overlay;

    protected override void OnShow()
    {
        Overlay?.MoveObjectOverOverlay(TargetElement, false, false);
        Overlay?.ShowFtueTooltip(
            TooltipModel.CreateWithText(TargetElement, TooltipPhraselId, true, TooltipPosition, false, room, room)
        );
    }

    protected override void OnHide()
    {
        Overlay?.HideFtueTooltip();
        Overlay?.MoveObjectBackToOriginalLayer(TargetElement);
    }
}

/// <summary>Tells the tutorials of something that the player does while this part can be seen.</summary>
public abstract class BaseFtueObservable : Component, IFtueObservable
{
    public event Action<IFtueTriggerInput>? OnTrigger;

    protected void Tell(IFtueTriggerInput input) => OnTrigger?.Invoke(input);

    protected override void WhenEnabled() => Game.Instance?.FtueManager.Subscribe(this);

    protected override void WhenDisabled() => Game.Instance?.FtueManager.Unsubscribe(this);
}

/// <summary>Tells of each press of a button.</summary>
/// <param name="shouldSendEventOnPress">As the hand goes down, not when it comes up.</param>
public sealed class FtueObservableTkButton(string id, bool shouldSendEventOnPress = false) : BaseFtueObservable
{
    protected override void WhenCreated()
    {
        var button = this.Get<TkButton>()!;
        if (shouldSendEventOnPress)
            button.Pressed.Add(Press);
        else
            button.OnClick.AddListener(Press);
    }

    void Press() => Tell(new FtueTriggerInput<string>(FtueTriggerType.ButtonPressed, id));
}

/// <summary>Tells that an animation beside it has left this state, as if a button had been pressed.</summary>
public sealed class FtueObservableAnimation(string id, string stateName) : BaseFtueObservable
{
    protected override void WhenCreated()
    {
        if (this.Get<Animator>() is { } animator)
            animator.Left += OnLeft;
    }

    void OnLeft(string state)
    {
        if (state == stateName && Node.ActiveInTree)
            Tell(new FtueTriggerInput<string>(FtueTriggerType.ButtonPressed, id));
    }
}

/// <summary>What tutorials point at and wait for, in layouts.</summary>
public static class ClickMes
{
    extension(INode ui)
    {
        /// <summary>An arrow at this part while the step is taught.</summary>
        /// <param name="onlyThis">Nothing else can be pressed meanwhile.</param>
        /// <param name="order">How far above its window the arrow lies.</param>
        public ClickMeFtueElement ClickMe(
            string stepId,
            Vector2 offset = default,
            int angle = 0,
            bool onlyThis = false,
            int order = 0
        ) =>
            ui.Node.Add(
                new ClickMeFtueElement
                {
                    StepId = stepId,
                    ArrowOffset = offset,
                    ArrowAngle = angle,
                    MoveTargetToOverlay = onlyThis,
                    SortingOrder = order,
                }
            );

        /// <summary>A tooltip at this part while the step is taught.</summary>
        public TooltipCanvasFtueTargetElement Taught(
            string stepId,
            string textKey,
            TooltipPosition side = TooltipPosition.AboveMiddle
        ) =>
            ui.Node.Add(
                new TooltipCanvasFtueTargetElement
                {
                    StepId = stepId,
                    TooltipPhraselId = textKey,
                    TooltipPosition = side,
                }
            );
    }

    extension(TkButton button)
    {
        /// <summary>Steps can wait for its press, by this id.</summary>
        /// <param name="onPress">They go on as the hand goes down.</param>
        public TkButton Observed(string id, bool onPress = false)
        {
            button.Node.Add(new FtueObservableTkButton(id, onPress));
            return button;
        }
    }
}
