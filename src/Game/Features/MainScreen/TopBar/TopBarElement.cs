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
            // What is not there leaves no gap.
            bar.Add(new HorizontalGroup { Spacing = 26, Align = new(1, .5f) });
            return new()
            {
                statusBarView = bar.Add(
                    new StatusBarView
                    {
                        PricePointInGamePriceView = Resource(bar, 190),
                        ScView = Resource(bar, 262),
                        HcView = Resource(bar, 200),
                    }
                ),
            };
        }
    );

    static SingleResourceView Resource(Node bar, float width)
    {
        var pill = bar.Pill(Centre(width, 56), "");
        var whole = pill.Button(Fill, Colour.White with { A = 0 });
        // The plus stays above it.
        whole.Node.SiblingIndex = 0;
        return pill.Node.Add(
            new SingleResourceView
            {
                resourceAmountText = pill.Value,
                icon = pill.Icon.Node.Add(new LoadableImage()),
                rootButton = whole,
                actionButton = pill.Plus,
            }
        );
    }
}
