using Tarnhook.Content;
using Tarnhook.Features.Boats;
using Tarnhook.Features.Clans;
using Tarnhook.Features.Vanity;
using Tarnhook.Player;
using Tarnhook.Protocol;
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
    public bool ShowBoat { get; set; }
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
            ShowBoat = Model.BoatModel is not null,
        };
    }

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(cardController, View.playerCardView, Model);
        if (Model.Profile is { } profile)
            SetupChild(inviteController, View.clanInviteButton, new(profile));
        if (Model.BoatModel is { } boat)
            View.boat.Setup(boat);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.openPlayerProfileButton.OnClick,
            () => Context.Game.PlayerManager.OpenPlayerProfile(Model.Profile!.Id, popAndAddState: true)
        );
        View.ClearButtons();
        if (Model.Profile is { IsCurrentPlayer: false } profile)
            foreach (var each in Context.Game.PlayerManager.CardButtons)
                Offer(each, profile);
    }

    void Offer(CardButton offer, PlayerProfileModel profile)
    {
        var button = View.AddButton(offer);
        View.ShowButton(button, offer.IsOffered(profile));
        Dispatcher.RegisterEvent(button.OnClick, Do);

        async Task Do()
        {
            await offer.Work(profile);
            if (Status == Status.Destroyed)
                return;
            View.ShowButton(button, offer.IsOffered(profile));
            // It moves to where this one was.
            View.openPlayerProfileButton.BeginAnew();
        }
    }
}

/// <inheritdoc cref="PlayerCardWindowState"/>
public sealed class PlayerCardWindowMainView : TkMainView<PlayerCardWindowViewModel>
{
    const float ButtonWidth = 420,
        ButtonHeight = 92,
        ButtonGap = 18;

    static At Buttons => Bottom(ButtonHeight).Wide(ButtonWidth);

    public required PlayerCardView playerCardView;
    public required TkButton openPlayerProfileButton;
    public required ClanInviteButtonView clanInviteButton;

    /// <summary>Beside the way to the profile, one below the other.</summary>
    public required Node buttonsOfFeatures;
    public required BoatSceneView boat;

    [States("on", "off")]
    public required TarnhookStateSwitch showProfileButtonStateSwitch;

    [States("on", "off")]
    public required TarnhookStateSwitch showBoatStateSwitch;

    /// <summary>Whoever turns the boat sees nothing else.</summary>
    [States("on", "off")]
    public required TarnhookStateSwitch showUIStateSwitch;

    public void ClearButtons()
    {
        foreach (var button in buttonsOfFeatures.Children.ToArray())
            button.Destroy();
    }

    public TkButton AddButton(CardButton offer) =>
        buttonsOfFeatures.Button(Top(ButtonHeight), Skin.Green, offer.TextKey, offer.Icon);

    /// <summary>They stand in the middle together with the way to the profile.</summary>
    public void ShowButton(TkButton button, bool isOffered)
    {
        button.Node.Active = isOffered;
        var offered = buttonsOfFeatures.Children.Where(each => each.Active).ToList();
        foreach (var (row, each) in offered.Index())
            each.Place(Top(ButtonHeight).Up(-row * (ButtonHeight + ButtonGap)));
        var half = offered.Count > 0 ? (ButtonWidth + ButtonGap) / 2 : 0;
        openPlayerProfileButton.Node.Place(Buttons.Along(-half));
        buttonsOfFeatures.Place(Buttons.Along(half));
    }

    /// <summary>The view itself hears of it: a window that has another one before it hears nothing.</summary>
    protected override void Initialize()
    {
        base.Initialize();
        boat.OnInteraction.Add(isHeld => showUIStateSwitch.Show(!isHeld));
    }

    protected override void OnModelChanged(PlayerCardWindowViewModel? oldModel, PlayerCardWindowViewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        playerCardView.playerView.SetLevelActive(newModel.IsLevelActive);
        showProfileButtonStateSwitch.Show(newModel.ShowProfileButton);
        showBoatStateSwitch.Show(newModel.ShowBoat);
        showUIStateSwitch.ChangeState(TarnhookStateSwitch.On);
    }

    [Window(typeof(PlayerCardWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<PlayerCardWindowMainView> Window = new(
        "profile/card-window",
        ui =>
        {
            ui.Box(Fill, Skin.Shade);
            var stage = ui.Stage();
            var boat = stage.Put(BoatSceneView.Scene, Centre(1034, 400).Up(326));
            var all = stage.Child(Centre(1034, 600), "Card");
            var card = all.Put(PlayerCardView.Card, Top(431).Wide(1034));
            // It lies open already.
            card.button.On = false;
            card.playerView.avatar!.ignoreClick = true;
            var profile = all.Button(Buttons, Skin.Blue, "card.profile", "friends");
            ui.PopsUp(all);
            return new()
            {
                closeButton = all.RoundButton(Spot(1, 1, 70, 70).Inset(0, -36, -36, 0), "close"),
                playerCardView = card,
                openPlayerProfileButton = profile,
                clanInviteButton = all.Put(ClanInviteButtonView.Element, Bottom(92).Wide(420).Up(-110)),
                buttonsOfFeatures = all.Child(Buttons, "Buttons"),
                boat = boat,
                showProfileButtonStateSwitch = ui.Switch("on", "off").Show(profile, "on"),
                showBoatStateSwitch = ui.Child(Fill, "Boat")
                    .Switch("on", "off")
                    .Show(boat, "on")
                    .Place(all, new(0, 0), ("on", new(0, -116))),
                showUIStateSwitch = ui.Child(Fill, "Card").Switch("on", "off").Show(all, "on"),
            };
        }
    )
    {
        // Somebody from the crowd: the player's own card has no buttons.
        Open = Examples.In(game => game.PlayerManager.OpenPlayerCard(new(new PlayerGeneralInfo { id = "100207" }))),
    };
}
