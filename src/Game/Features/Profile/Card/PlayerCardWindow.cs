using Tarnhook.Content;
using Tarnhook.Features.Clans;
using Tarnhook.Features.Vanity;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Profile;

/// <summary>For the card of a player.</summary>
public sealed class PlayerCardWindowContext : TarnhookContext;

/// <summary>Somebody's card, and the way to his profile.</summary>
public sealed class PlayerCardWindowState
    : BaseWindowState<
        PlayerCardWindowState,
        PlayerCardWindowController,
        PlayerCardWindowMainView,
        PlayerCardModel,
        PlayerCardWindowViewModel,
        PlayerCardWindowContext
    >;

public sealed class PlayerCardWindowViewModel : IModel
{
    public bool ShowProfileButton { get; set; }
    public bool IsLevelActive { get; set; } = true;
}

/// <inheritdoc cref="PlayerCardWindowState"/>
public sealed class PlayerCardWindowController
    : BaseMainController<PlayerCardWindowMainView, PlayerCardModel, PlayerCardWindowViewModel, PlayerCardWindowContext>
{
    readonly PlayerCardController cardController = new();
    readonly ClanInviteButtonController inviteController = new();

    protected override PlayerCardWindowViewModel CreateViewModel()
    {
        var isOwn = Model.Profile is { IsCurrentPlayer: true };
        return new()
        {
            ShowProfileButton = !isOwn && Model.Profile is { IsBot: false },
            IsLevelActive = isOwn || !LiveContent.Settings.PlayersLevelVisibility.PlayerCardHide,
        };
    }

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(cardController, View.playerCardView, Model);
        if (Model.Profile is { } profile)
            SetupChild(inviteController, View.clanInviteButton, new(profile));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.openPlayerProfileButton.OnClick,
            () => Context.Game.PlayerManager.OpenPlayerProfile(Model.Profile!.Id, popAndAddState: true)
        );
    }
}

/// <inheritdoc cref="PlayerCardWindowState"/>
public sealed class PlayerCardWindowMainView : TkMainView<PlayerCardWindowViewModel>
{
    public required PlayerCardView playerCardView;
    public required TkButton openPlayerProfileButton;
    public required ClanInviteButtonView clanInviteButton;

    [States("on", "off")]
    public required TarnhookStateSwitch showProfileButtonStateSwitch;

    protected override void OnModelChanged(PlayerCardWindowViewModel? oldModel, PlayerCardWindowViewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        playerCardView.playerView.SetLevelActive(newModel.IsLevelActive);
        showProfileButtonStateSwitch.ChangeState(TarnhookStateSwitch.Get(newModel.ShowProfileButton));
    }

    [Window(typeof(PlayerCardWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<PlayerCardWindowMainView> Window = new(
        "profile/card-window",
        ui =>
        {
            ui.Box(Fill, Skin.Shade);
            var all = ui.Stage().Child(Centre(1034, 600), "Card");
            var card = all.Put(PlayerCardView.Card, Top(431).Wide(1034));
            card.Node.Scale = new(1.1f, 1.1f, 1);
            var profile = all.Button(Bottom(92).Wide(420), Skin.Blue, "card.profile", "friends");
            ui.PopsUp(all);
            return new()
            {
                closeButton = all.RoundButton(Spot(1, 1, 70, 70).Inset(0, -30, -34, 0), "close"),
                playerCardView = card,
                openPlayerProfileButton = profile,
                clanInviteButton = all.Put(ClanInviteButtonView.Element, Bottom(92).Wide(420).Up(-110)),
                showProfileButtonStateSwitch = ui.Switch("on", "off").Show(profile, "on"),
            };
        }
    )
    {
        Open = Examples.In(game => game.PlayerManager.OpenPlayerCard(game.PlayerManager.Player.Profile)),
    };
}
