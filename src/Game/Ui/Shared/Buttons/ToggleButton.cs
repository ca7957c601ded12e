namespace Tarnhook.Ui.Shared;

/// <summary>A button that is on or off, and changes with every press; a double click is one.</summary>
public class ToggleButton : TkButton
{
    bool isToggled;

    public ToggleButton() => Once();

    public string toggledState = "toggled";
    public string toggledPressState = "toggledPress";

    public bool IsToggled
    {
        get => isToggled;
        set
        {
            isToggled = value;
            DoStateTransition(CurrentItemState, true);
        }
    }

    /// <summary>A press is still a click, but changes nothing here.</summary>
    public bool IsLocked { get; set; }

    public override void OnPress()
    {
        if (!IsLocked)
            isToggled = !isToggled;
        if (ClickSound is "click" or "toggle-on" or "toggle-off")
            // A locked one changes only once it has been heard.
            ClickSound = isToggled != IsLocked ? "toggle-on" : "toggle-off";
        base.OnPress();
    }

    protected override string NameOf(ItemState state) =>
        (isToggled, state) switch
        {
            (true, ItemState.Pressed) => toggledPressState,
            (true, _) => toggledState,
            (false, ItemState.Disabled) => disabledState,
            (false, ItemState.Pressed) => pressedState,
            _ => normalState,
        };
}
