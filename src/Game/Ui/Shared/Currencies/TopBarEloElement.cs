using Tarnhook.Player;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>
/// The player's trophies where his money stands else, for windows in which they count. The layout line is all it takes:
/// <c>frame.Stage.Put(TopBarEloElement.Pill, at)</c>.
/// </summary>
public sealed class TopBarEloElement : BaseElement<PlayerModel>, IWindowPart
{
    public required Label elo;

    public static readonly Template<TopBarEloElement> Pill = new(
        "shared/trophies",
        ui =>
        {
            ui.Place(Centre(210, 56));
            return new() { elo = ui.Pill(Fill, "trophy", plus: false).Value };
        }
    );

    public void Setup(IController window) => Setup(window.ContextOf<TarnhookContext>().Game.PlayerManager.Player);

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.Profile, () => elo.Text = $"{Model.Profile.Trophies:N0}");
    }
}
