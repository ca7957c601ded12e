using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Tutorials;

/// <summary>
/// A place of a window where the design may have a hint. What the place is about, such as one house of many, it says with
/// <see cref="ModifyAndCommitParameter(string, string)"/>.
/// </summary>
public abstract class BaseArrowView : Component
{
    readonly ArrowVariableLibrary variableLibrary = new();
    ArrowHintContentModel? currentHint;
    bool isReported;

    /// <summary>There is a hint for this place.</summary>
    public bool IsShown => this.Running && currentHint is not null;

    public string Placement
    {
        get;
        set
        {
            field = value;
            Evaluate();
        }
    } = "";

    public BaseArrowView ModifyParameter(string key, string value) => With(() => variableLibrary.SetValue(key, value));

    public BaseArrowView ModifyParameter(string key, int value) => With(() => variableLibrary.SetValue(key, value));

    public BaseArrowView ModifyParameter(string key, bool value) => With(() => variableLibrary.SetValue(key, value));

    public BaseArrowView CommitParameters() => With(Evaluate);

    public BaseArrowView ModifyAndCommitParameter(string key, string value) =>
        ModifyParameter(key, value).CommitParameters();

    public BaseArrowView ModifyAndCommitParameter(string key, int value) =>
        ModifyParameter(key, value).CommitParameters();

    public BaseArrowView ModifyAndCommitParameter(string key, bool value) =>
        ModifyParameter(key, value).CommitParameters();

    public BaseArrowView ModifyAndCommitParameters(IReadOnlyDictionary<string, string> values)
    {
        foreach (var (key, value) in values)
            ModifyParameter(key, value);
        return CommitParameters();
    }

    /// <summary>Why there is a hint here, or none.</summary>
    public ArrowDebugModel? GetDebug() => Arrows.Model?.GetDebugForArrow(Placement, variableLibrary);

    /// <summary>The player has followed the hint.</summary>
    public virtual void NotifyClicked()
    {
        if (currentHint is null)
            return;
        Report(false);
        Arrows.NotifyArrowClicked(currentHint);
    }

    protected abstract void SetEnabled(bool isEnabled);

    protected override void WhenEnabled()
    {
        Arrows.Model?.Register(Evaluate);
        Evaluate();
    }

    protected override void WhenDisabled()
    {
        Arrows.Model?.Unregister(Evaluate);
        Report(false);
    }

    void Evaluate()
    {
        if (!this.Running)
            return;
        Report(false);
        currentHint = Arrows.Model?.GetArrowHintForPlacement(Placement, variableLibrary);
        Report(true);
        SetEnabled(currentHint is not null);
    }

    /// <summary>Each hint is counted as often as it can be seen.</summary>
    void Report(bool isShown)
    {
        if (currentHint is null || isShown == isReported)
            return;
        isReported = isShown;
        if (isShown)
            Arrows.NotifyArrowForHintShown(currentHint);
        else
            Arrows.NotifyArrowForHintHidden(currentHint);
    }

    BaseArrowView With(Action change)
    {
        change();
        return this;
    }
}

/// <summary>Shows an arrow while there is a hint.</summary>
public sealed class ArrowView : BaseArrowView
{
    [States("on", "off")]
    public required TarnhookStateSwitch enableStateSwitch;

    /// <summary>A press on it follows the hint.</summary>
    public TkButton? button;

    protected override void WhenCreated() => button.Live?.OnClick.AddListener(NotifyClicked);

    protected override void SetEnabled(bool isEnabled) => enableStateSwitch.Show(isEnabled);
}

/// <summary>Arrows that the design turns on and off, for layouts.</summary>
public static class HintArrows
{
    extension(INode ui)
    {
        /// <summary>Points at this part while there is a hint for the placement: down, as long as it is not turned.</summary>
        /// <param name="turn">In degrees; 90 points to the right.</param>
        public ArrowView HintArrow(string placement, At place, TkButton? button = null, float turn = 0)
        {
            var picture = ui.Node.Child(place, "Hint");
            picture.Euler = new(0, 0, turn);
            var arrow = picture.Icon(Fill, "down");
            arrow.CatchesPointer = false;
            arrow.Tint = Skin.Sun;
            picture.Add(
                new Sequence(
                    Step.Scale(picture, 1.25f, .45f, Curve.EaseInOut),
                    Step.Scale(picture, 1, .45f, Curve.EaseInOut)
                )
                {
                    Loops = -1,
                    Auto = true,
                }
            );
            return ui.Node.Add(
                new ArrowView
                {
                    Placement = placement,
                    button = button,
                    enableStateSwitch = ui.Switch("on", "off").Show(picture, "on"),
                }
            );
        }
    }
}
