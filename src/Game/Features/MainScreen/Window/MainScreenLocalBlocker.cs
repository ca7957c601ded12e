using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.MainScreen;

/// <summary>
/// Lies over the main screen, but for the title and what an element has opened, such as the side menu. A press on it is
/// for that element, which closes again.
/// </summary>
public sealed class MainScreenLocalBlocker : Component
{
    public required TkButton blockerButton;

    public OrderedDelegate OnBlockerClicked { get; } = new();

    public static MainScreenLocalBlocker Build(Node ui)
    {
        var button = ui.Button(Fill, Skin.Shade with { A = .35f });
        button.ClickSound = null;
        ui.Active = false;
        return ui.Add(new MainScreenLocalBlocker { blockerButton = button });
    }

    public void Block() => Node.Active = true;

    public void Unblock() => Node.Active = false;

    protected override void WhenCreated() => blockerButton.OnClick.AddListener(OnBlockerClicked.Invoke);
}
