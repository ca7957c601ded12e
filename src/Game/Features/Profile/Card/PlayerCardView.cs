using Tarnhook.Features.Badges;
using Tarnhook.Features.Vanity;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Profile;

public sealed class PlayerCardViewModel : IModel
{
    /// <summary>Always the same one; it changes.</summary>
    public IconModel BackgroundIcon { get; init; } = new(null, null, false);
    public UpdatableModel<IconModel?> FrameIcon { get; } = new(null);
    public UpdatableModel<Adapter?> ProgressiveBadgesAdapter { get; } = new(null);
    public UpdatableModel<Adapter?> VanityBadgesAdapter { get; } = new(null);
}

/// <summary>The card of a player: <c>ui.Put(PlayerCardView.Card, at)</c>.</summary>
public sealed class PlayerCardView : BaseView<PlayerCardViewModel>
{
    public required PlayerProfileView playerView;
    public required IconElementCanvas cardBackground;
    public required IconElementCanvas cardFrame;
    public required ViewContainer progressiveBadges;
    public required ViewContainer vanityBadges;
    public required TkButton button;

    public OrderedDelegate CardClicked { get; } = new();

    /// <summary>Who it is, large.</summary>
    static readonly Template<PlayerProfileView> OnCard = new(
        "profile/on-card",
        ui =>
        {
            ui.Place(Centre(940, 392));
            var avatar = ui.Put(PlayerAvatarView.Element, Spot(0, 0, 208, 208).Inset(26, 0, 0, 118));
            var level = ui.Level(Spot(0, 0, 52, 58).Inset(172, 0, 0, 126));
            var trophies = ui.Panel(Spot(0, 1, 150, 44).Inset(414, 30, 0, 0), Skin.Small);
            trophies.Icon(Left(40).High(40).Along(4), "trophy");
            return new()
            {
                avatar = avatar,
                level = level,
                levelContainer = level.Node.Parent,
                name = ui.Text(Spot(0, 0, 440, 60).Inset(30, 0, 0, 56), Skin.Text.Heading.ToLeft.Edged()),
                elo = trophies.Text(Fill.Inset(46, 0, 12, 0), Skin.Text.Small),
                flag = ui.Image(Spot(0, 0, 52, 36).Inset(30, 0, 0, 20), "Flag"),
                clan = ui.Put(SimpleClanView.Button, Spot(0, 0, 360, 40).Inset(92, 0, 0, 18)),
                powerScore = ui.Put(PowerScoreView.Element, Spot(0, 1, 150, 44).Inset(250, 30, 0, 0)),
            };
        }
    );

    public static readonly Template<PlayerCardView> Card = new(
        "profile/card",
        ui =>
        {
            ui.Place(Centre(940, 392));
            var button = ui.Tile(Fill, Skin.Tile with { Radius = 24 });
            var view = button.IconElement(Fill.Inset(8, 8, 8, 8));
            var shade = button.Box(Bottom(188).Inset(8, 0, 8, 0).Up(8), Skin.Ink with { A = .5f });
            shade.Radius = 16;
            var badges = button.Child(Spot(1, 0, 440, 180).Inset(0, 0, 16, 14), "Badges");
            var pins = button.Child(Spot(1, 1, 330, 110).Inset(0, 22, 24, 0), "Pins");
            badges.Add(new HorizontalGroup { Spacing = 8, Align = new(1, .5f) });
            pins.Add(new HorizontalGroup { Spacing = 6, Align = new(1, .5f) });
            return new()
            {
                button = button,
                cardBackground = view,
                cardFrame = button.IconElement(Fill.Inset(-4, -4, -4, -4)),
                playerView = button.Put(OnCard, Fill),
                progressiveBadges = badges.Add(new LayoutGroupViewContainer()),
                vanityBadges = pins.Add(new LayoutGroupViewContainer()),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, CardClicked.Invoke);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.FrameIcon, cardFrame.Setup);
        ModelObserver.Observe(Model.ProgressiveBadgesAdapter, progressiveBadges.Setup);
        ModelObserver.Observe(Model.VanityBadgesAdapter, vanityBadges.Setup);
    }

    protected override void OnModelChanged(PlayerCardViewModel? oldModel, PlayerCardViewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        cardBackground.Setup(newModel.BackgroundIcon);
    }
}

/// <inheritdoc cref="PlayerCardView"/>
/// <inheritdoc cref="PlayerProfileController"/>
public sealed class PlayerCardController(bool isInCompetitionMode)
    : BaseController<PlayerCardView, PlayerCardModel, PlayerCardViewModel, PlayerProfileContext>
{
    readonly PlayerProfileController playerProfileController = new(isInCompetitionMode);
    readonly IconModelHandler icons = new();

    public PlayerCardController()
        : this(false) { }

    protected override PlayerCardViewModel CreateViewModel() =>
        new() { BackgroundIcon = icons.Convert(Model.CardBackground) };

    protected override void SetupControllers()
    {
        base.SetupControllers();
        if (Model.Profile is { } profile)
            SetupChild(playerProfileController, View.playerView, profile);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, OnUpdate);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.CardClicked, OnCardClick);
    }

    void OnCardClick()
    {
        if (Model.Profile is { } profile)
            Context.Game.PlayerManager.OpenPlayerCard(profile);
    }

    void OnUpdate()
    {
        icons.Update(ViewModel.BackgroundIcon, Model.CardBackground);
        ViewModel.FrameIcon.Value = Model.CardFrame is { Graphic: not null } frame ? icons.Convert(frame) : null;
        ViewModel.ProgressiveBadgesAdapter.Value = new TkUniformListAdapter<ProgressiveBadgeElementModel>(
            ProgressiveBadgeIcon.Button,
            Model.OrderedProgressiveBadges.Select(badge => badge.ProgressiveBadgeElementModel)
        ).WithAction(
            element => ((ProgressiveBadgeIcon)element).Clicked.Add(OnProgressiveBadgeClicked),
            element => ((ProgressiveBadgeIcon)element).Clicked.Remove(OnProgressiveBadgeClicked)
        );
        ViewModel.VanityBadgesAdapter.Value = new TkUniformListAdapter<VanityItemBadgeRankContentModel>(
            VanityBadgeElementCanvas.Element,
            Model.VanityItemBadges
        ).WithAction(element => ((VanityBadgeElementCanvas)element).BadgeClicked = OpenBadge);
    }

    void OnProgressiveBadgeClicked(ProgressiveBadgeElementModel badge)
    {
        if (Model.OrderedProgressiveBadges.Find(each => each.ProgressiveBadgeElementModel == badge) is { } entry)
            Context.Game.ProgressiveBadgesManager.OpenProgressiveBadgePreviewPopup(entry);
    }

    void OpenBadge(VanityItemBadgeRankContentModel badge) =>
        Context.Game.VanityItemManager.OpenBadgePopup(badge, hideDuplicateLabel: true);
}

/// <summary>A badge that was won once.</summary>
public sealed class VanityBadgeElementCanvas : BaseElement<VanityItemBadgeRankContentModel>
{
    public required IconElementCanvas badgeIcon;
    public required TkButton button;

    public Action<VanityItemBadgeRankContentModel>? BadgeClicked { get; set; }

    public static readonly Template<VanityBadgeElementCanvas> Element = new(
        "profile/badge",
        ui =>
        {
            ui.Place(Centre(100, 100));
            var button = ui.Button(Fill, Colour.White with { A = 0 });
            return new() { button = button, badgeIcon = button.IconElement(Fill) };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => BadgeClicked?.Invoke(Model));
    }

    protected override void OnModelChanged(
        VanityItemBadgeRankContentModel? oldModel,
        VanityItemBadgeRankContentModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        badgeIcon.Setup(new IconModelHandler().Convert(newModel));
    }
}
