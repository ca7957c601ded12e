using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.MainScreen;

/// <summary>The status bar as an element of the main screen.</summary>
[MainScreenElement(ElementType.TopBarElement)]
sealed class TopBarElementFacadeBehaviour
    : DefaultElementFacadeBehaviour<
        TopBarElementView,
        TopBarElementViewModel,
        TopBarElementController,
        MainScreenContext
    >
{
    protected override Template<TopBarElementView> Template => TopBarLayout.Element;
}

public sealed class TopBarElementViewModel : BaseDynamicWindowElementViewModel;

public sealed class TopBarElementView : BaseDynamicWindowElementView<TopBarElementViewModel>
{
    public required StatusBarView statusBarView;
}

public sealed class TopBarElementController
    : BaseDynamicWindowElementController<TopBarElementView, MainScreenModel, TopBarElementViewModel, MainScreenContext>
{
    readonly StatusBarController statusBarController = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(statusBarController, View.statusBarView, Context.Game.PlayerManager.Player);
    }

    /// <summary>Money comes with the first catch.</summary>
    protected override void SetupObserver()
    {
        base.SetupObserver();
        var profile = Context.Game.PlayerManager.Player.Profile;
        ModelObserver.Observe(profile, () => SetActiveState(profile.CaughtFishAmount > 0));
    }
}

static class TopBarLayout
{
    public static readonly Template<TopBarElementView> Element = new(
        "main-screen/top-bar",
        ui =>
        {
            ui.Place(Fill);
            var bar = ui.Child("Status bar");
            // What is not there leaves no gap.
            bar.Add(new HorizontalGroup { Spacing = 26, Align = new(1, .5f) });
            return new()
            {
                statusBarView = bar.Add(
                    new StatusBarView
                    {
                        PricePointInGamePriceView = bar.Resource(190),
                        ScView = bar.Resource(262),
                        HcView = bar.Resource(200),
                    }
                ),
            };
        }
    );
}
