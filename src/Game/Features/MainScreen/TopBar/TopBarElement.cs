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
}

static class TopBarLayout
{
    public static readonly Template<TopBarElementView> Element = new(
        "main-screen/top-bar",
        ui =>
        {
            ui.Place(Fill);
            var bar = ui.Child("Status bar");
            return new()
            {
                statusBarView = bar.Add(
                    new StatusBarView
                    {
                        ScView = Resource(bar, Spot(1, .5f, 232, 56).Along(-232)),
                        HcView = Resource(bar, Spot(1, .5f, 180, 56)),
                    }
                ),
            };
        }
    );

    static SingleResourceView Resource(Node bar, At at)
    {
        var pill = bar.Pill(at, "", plus: false);
        return pill.Node.Add(new SingleResourceView { Pill = pill });
    }
}
