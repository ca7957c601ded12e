using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.MainScreen;

/// <summary>Who plays, and how far he has come.</summary>
[MainScreenElement(ElementType.PlayerProfile)]
sealed class PlayerProfileMsFacadeBehaviour
    : DefaultElementFacadeBehaviour<
        PlayerProfileMsView,
        PlayerProfileMsViewModel,
        PlayerProfileMsController,
        MainScreenContext
    >
{
    protected override Template<PlayerProfileMsView> Template => PlayerProfileLayout.Element;
}

public sealed class PlayerProfileMsViewModel : BaseDynamicWindowElementViewModel
{
    public string Name { get; set; } = "";

    public ILoadEntry? Portrait { get; set; }
}

public sealed class PlayerProfileMsView : BaseDynamicWindowElementView<PlayerProfileMsViewModel>
{
    public required Label nameText;
    public required LoadableImage portrait;
    public required XpStatusView xpStatusView;

    public override void OnModelUpdated()
    {
        nameText.Text = Label.Escape(Model.Name);
        portrait.Setup(Model.Portrait);
    }
}

public sealed class PlayerProfileMsController
    : BaseDynamicWindowElementController<
        PlayerProfileMsView,
        MainScreenModel,
        PlayerProfileMsViewModel,
        MainScreenContext
    >
{
    readonly XpStatusController xpStatusController = new();

    PlayerProfileModel Profile => Context.Game.PlayerManager.Player.Profile;

    protected override PlayerProfileMsViewModel CreateViewModel()
    {
        var viewModel = base.CreateViewModel();
        Fill(viewModel);
        return viewModel;
    }

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(xpStatusController, View.xpStatusView, Context.Game.PlayerManager.Player);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Profile,
            () =>
            {
                Fill(ViewModel);
                ViewModel.NotifyChanged();
            }
        );
    }

    void Fill(PlayerProfileMsViewModel viewModel)
    {
        viewModel.Name = Profile.Name;
        viewModel.Portrait = Profile.Avatar;
    }
}

static class PlayerProfileLayout
{
    static readonly PanelLook frame = Skin.Tile with
    {
        Radius = 59,
        Rim = Colour.Hex("#FFF0B0"),
        RimBelow = Colour.Hex("#F0A01C"),
    };

    public static readonly Template<PlayerProfileMsView> Element = new(
        "main-screen/profile",
        ui =>
        {
            ui.Place(Centre(410, 126));
            var plate = ui.Panel(Spot(0, 1, 330, 86).Inset(70, 12, 0, 0), Skin.Small);
            var bar = plate.Bar(Bottom(28).Inset(78, 0, 26, 0).Up(12), Skin.Blue);
            var portrait = ui.Panel(Spot(0, 1, 118, 118), frame);
            portrait.Child(Fill.Inset(5, 5, 5, 5), "Water").Add(new SunlitWater(radius: 999));
            var level = ui.Badge(Spot(0, 0, 34, 34).Along(42));
            return new()
            {
                nameText = plate.Text(Top(44).Inset(78, 0, 20, 0).Up(-6), Skin.Text.Value.Sized(34).ToLeft),
                portrait = portrait.Image(Fill.Inset(12, 12, 12, 12)),
                xpStatusView = plate.Node.Add(
                    new XpStatusView
                    {
                        xpProgressBar = bar,
                        levelText = level,
                        xpText = bar.Text(Fill, Skin.Text.Small.Sized(22).Edged()),
                    }
                ),
            };
        }
    );
}
