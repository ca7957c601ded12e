using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Features.Badges;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.Vip;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Profile;

/// <summary>Who it is, his best fish, and his badges.</summary>
public sealed class ProfileTabView : BaseView<ProfileModel>
{
    public required ProfileDetailsView detailsView;
    public required ProgressiveBadgesView badgesView;

    public static readonly Template<ProfileTabView> Page = new(
        "profile/tab",
        ui =>
        {
            ui.Place(Centre(1848, 836));
            return new()
            {
                detailsView = ui.Put(ProfileDetailsView.Panel, Left(650)),
                badgesView = ui.Put(ProgressiveBadgesView.Panel, Fill.Inset(674, 0, 0, 0)),
            };
        }
    );
}

/// <inheritdoc cref="ProfileTabView"/>
public sealed class ProfileTabController : BaseController<ProfileTabView, ProfileModel, ProfileContext>
{
    readonly ProgressiveBadgesController badgesController = new();
    readonly ProfileDetailsController detailsController = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(badgesController, View.badgesView, Model.Profile);
        SetupChild(detailsController, View.detailsView, Model);
    }
}

/// <summary>Face, name, league and best fish. The player can change the first two of his own.</summary>
public sealed class ProfileDetailsView : BaseView<ProfileModel>
{
    public required PlayerProfileView playerView;
    public required VipStatusView vipStatus;
    public required TkButton changeAvatarButton;
    public required TkButton changeNameButton;
    public required LeagueElement leagueElement;
    public required Label legendTrophiesAmount;
    public required Node trophies;
    public required Label caughtFish;
    public required Label lureUpgrades;
    public required BestFishView bestFishView;
    public required Node noFish;

    [States("on", "off")]
    public required TarnhookStateSwitch isMeStateSwitch;

    static readonly Template<PlayerProfileView> Who = new(
        "profile/who",
        ui =>
        {
            ui.Place(Centre(590, 316));
            var avatar = ui.Put(PlayerAvatarView.Element, Spot(.5f, 1, 196, 196));
            var level = ui.Level(Spot(.5f, 1, 54, 60).Inset(0, 146, 0, 0).Along(-76));
            return new()
            {
                avatar = avatar,
                level = level,
                levelContainer = level.Node.Parent,
                name = ui.Text(Top(60).Inset(64, 204, 64, 0), Skin.Text.Heading),
                flag = ui.Image(Spot(.5f, 1, 62, 44).Inset(0, 8, 0, 0).Along(-200), "Flag"),
                clan = ui.Put(SimpleClanView.Element, Spot(.5f, 1, 330, 40).Inset(0, 270, 0, 0)),
                powerScore = ui.Put(PowerScoreView.Element, Spot(.5f, 1, 150, 44).Inset(0, 8, 0, 0).Along(200)),
            };
        }
    );

    public static readonly Template<ProfileDetailsView> Panel = new(
        "profile/details",
        ui =>
        {
            ui.Place(Centre(650, 836));
            var panel = ui.Panel(Fill, Skin.Panel);
            var player = panel.Put(Who, Top(316).Inset(30, 26, 30, 0));
            var crown = panel.Put(VipStatusView.Crown, Spot(.5f, 1, 84, 84).Inset(0, 4, 0, 0).Along(-84));
            crown.Type = VipStatusType.Profile;
            var face = panel.RoundButton(Spot(.5f, 1, 76, 76).Inset(0, 152, 0, 0).Along(84), "edit");
            var name = panel.RoundButton(Spot(1, 1, 60, 60).Inset(0, 230, 30, 0), "edit");
            var trophies = panel.Child(Spot(1, 1, 200, 60).Inset(0, 346, 30, 0), "Trophies");
            trophies.Icon(Left(60), "trophy");
            var facts = panel.Child(Bottom(64).Inset(24, 0, 24, 0).Up(358), "Facts");
            return new()
            {
                playerView = player,
                vipStatus = crown,
                changeAvatarButton = face,
                changeNameButton = name,
                leagueElement = panel.Put(LeagueElement.Element, Spot(0, 1, 360, 64).Inset(36, 344, 0, 0)),
                trophies = trophies,
                caughtFish = facts.Pill(Left(290).High(56), "fish", plus: false).Value,
                lureUpgrades = facts.Pill(Right(290).High(56), "lure", plus: false).Value,
                legendTrophiesAmount = trophies.Text(Fill.Inset(70, 0, 0, 0), Skin.Text.Value.ToLeft),
                noFish = panel
                    .Phrase(Bottom(320).Inset(80, 0, 80, 0).Up(24), Skin.Text.Label.Sized(32), "profile.noFish")
                    .Node,
                bestFishView = panel.Put(BestFishView.Panel, Bottom(320).Inset(24, 0, 24, 0).Up(24)),
                isMeStateSwitch = ui.Switch("on", "off").Show(face, "on").Show(name, "on"),
            };
        }
    );

    protected override void OnModelChanged(ProfileModel? oldModel, ProfileModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var profile = newModel.Profile;
        playerView.avatar!.ignoreClick = true;
        isMeStateSwitch.Show(profile.IsCurrentPlayer);
        leagueElement.ForceSetup(profile.League);
        caughtFish.Text = profile.CaughtFishAmount.ToString("N0", CultureInfo.CurrentCulture);
        lureUpgrades.Text = profile.LureUpgradesAmount.ToString("N0", CultureInfo.CurrentCulture);
        trophies.Active = profile.LegendaryTrophies > 0;
        legendTrophiesAmount.Text = profile.LegendaryTrophies.ToString(CultureInfo.CurrentCulture);
    }
}

/// <inheritdoc cref="ProfileDetailsView"/>
public sealed class ProfileDetailsController : BaseController<ProfileDetailsView, ProfileModel, ProfileContext>
{
    readonly PlayerProfileController playerController = new();
    readonly VipStatusController vipStatusController = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(playerController, View.playerView, Model.Profile);
        // Only the player's own tier is known.
        View.vipStatus.Node.Active = Model.Profile.IsCurrentPlayer;
        if (Model.Profile.IsCurrentPlayer)
            SetupChild(vipStatusController, View.vipStatus, Context.Game.VipTiersManager.Model);
        var hasFish = Model.Profile.BestFish.Fish is not null;
        View.bestFishView.Node.Active = hasFish;
        View.noFish.Active = !hasFish;
        if (hasFish)
            View.bestFishView.Setup(Model.Profile);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.changeNameButton.OnClick, OnChangeName);
        Dispatcher.RegisterEvent(
            View.changeAvatarButton.OnClick,
            () => Model.CurrentTab.Value = ProfileTabs.VanityItems
        );
        Dispatcher.RegisterEvent(View.bestFishView.fishButton.OnClick, OnFish);
    }

    void OnChangeName()
    {
        if (Context.Game.PlayerManager.IsNameChangePossible)
            Context.ChangeState<SetPlayerNameState, SetPlayerNameModel>(new(NameChangeRequest.Source.SETTINGS));
        else
            Context.Game.ToastManager.ShowTextToast("profile.nameFixed");
    }

    /// <summary>The player's own lure for it, whoever has caught it.</summary>
    void OnFish()
    {
        var lure = Context.Game.PlayerManager.Player.Backpack.TryGetLure(Model.Profile.BestFish.Fish?.Lure?.Id);
        if (lure is not null)
            Context.ChangeState<LuresAlbumWindowState, LuresAlbumWindowModel>(new(lure, false));
    }
}

/// <summary>The fish that somebody is proudest of.</summary>
public sealed class BestFishView : BaseElement<PlayerProfileModel>
{
    public required PhraselText fishName;
    public required LoadableImage fishIcon;
    public required Label fishPoints;
    public required StarsView starsView;
    public required Label rarityText;
    public required TkButton fishButton;

    public static readonly Template<BestFishView> Panel = new(
        "profile/best-fish",
        ui =>
        {
            ui.Place(Centre(600, 320));
            var tile = ui.Tile(Fill, Skin.Tile);
            tile.Phrase(Top(44).Inset(20, 12, 20, 0), Skin.Text.Label, "profile.bestFish");
            var stars = tile.Put(StarElements.Row, Bottom(56).Inset(256, 0, 20, 0).Up(16));
            stars.Node.Scale = new(.5f, .5f, 1);
            return new()
            {
                fishButton = tile,
                fishIcon = tile.Image(Left(230).High(230).Along(20).Up(-14)),
                fishName = tile.Phrase(Top(56).Inset(256, 66, 20, 0), Skin.Text.Heading.Sized(38)),
                rarityText = tile.Chip(Top(50).Inset(300, 126, 64, 0), Skin.Blue),
                fishPoints = tile.Text(Top(50).Inset(256, 184, 20, 0), Skin.Text.Value.In(Skin.Sun)),
                starsView = stars,
            };
        }
    );

    protected override void OnModelChanged(PlayerProfileModel? oldModel, PlayerProfileModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        if (newModel.BestFish is not { Fish: { } fish } best)
            return;
        fishName.Setup(fish.TranslationId);
        fishIcon.Setup(fish.LargeIcon?.ToDefaultEntry() ?? fish.SmallIcon?.ToDefaultEntry());
        fishPoints.Text = Phrasel
            .GetPhrasel("profile.points")
            .Replace("{n}", best.Points.ToString("N0", CultureInfo.CurrentCulture));
        starsView.Setup(new StarsModel(currentStars: best.FishSize?.StarsCount ?? 0));
        var look = Skin.Rarity(fish.Rarity.ToRarityId());
        rarityText.Text = Phrasel.GetPhrasel($"rarity.{fish.Rarity.ToRarityId()}");
        var plate = rarityText.Node.Parent!.Get<PanelFace>()!;
        plate.Look = plate.Look with { Top = look.Tone.Light, Bottom = look.Tone.Body };
        rarityText.Style = rarityText.Style.Edged(look.Tone.Deep);
    }
}
