using System.Globalization;
using System.Numerics;
using Tarnhook.Content;
using Tarnhook.Features.Badges;
using Tarnhook.Features.Events;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.Vip;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Profile;

/// <summary>Who it is, his best fish, and his badges.</summary>
public sealed class ProfileTabView : BaseView<ProfileModel>
{
    const float Badges = 690;

    public required ProfileDetailsView detailsView;
    public required ProgressiveBadgesView badgesView;

    public static readonly Template<ProfileTabView> Page = new(
        "profile/tab",
        ui =>
        {
            ui.Place(Centre(1848, 836));
            return new()
            {
                detailsView = ui.Put(ProfileDetailsView.Panel, Fill.Inset(0, 0, Badges + 20, 0)),
                badgesView = ui.Put(ProgressiveBadgesView.Panel, Right(Badges)),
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

/// <summary>Face, name, league and best fish, over the open water. The player can change the first two of his own.</summary>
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

    public static readonly Template<ProfileDetailsView> Panel = new(
        "profile/details",
        ui =>
        {
            ui.Place(Centre(1138, 836));
            var bestFish = ui.Put(BestFishView.Panel, Fill);
            var noFish = ui.Phrase(
                Centre(900, 160).Up(-90),
                Skin.Text.Heading.Edged() with
                {
                    Wrap = true,
                },
                "profile.noFish"
            );

            var who = ui.Child(Top(210), "Who");
            var avatar = who.Put(PlayerAvatarView.Element, Spot(0, 1, 180, 180).Inset(12, 14, 0, 0));
            var level = who.Level(Spot(0, 1, 64, 70).Inset(0, 134, 0, 0));
            var face = who.RoundButton(Spot(0, 1, 64, 64).Inset(144, 140, 0, 0), "edit");
            var crown = who.Put(VipStatusView.Crown, Spot(0, 1, 76, 76).Inset(2, 0, 0, 0));
            crown.Type = VipStatusType.Profile;
            // The pencil follows the name, however long that is.
            var first = Row(who, 16, 72);
            var flag = first.Image(Fill, "Flag");
            flag.Node.Add(new LayoutItem { Min = new(58, 42), Preferred = new(58, 42) });
            var name = first.Text(Fill, Skin.Text.Title.Sized(54).Edged());
            var changeName = first.RoundButton(Centre(56, 56), "edit");
            changeName.Node.Add(new LayoutItem { Min = new(56, 56), Preferred = new(56, 56) });

            var facts = ui.Child(Spot(1, 0, 380, 130).Inset(0, 0, 6, 24), "Facts");
            var fish = Fact(facts, 66, "fish");
            var lures = Fact(facts, 0, "lure");
            var won = who.Child(Spot(0, 1, 200, 56).Inset(620, 146, 0, 0), "Trophies");
            won.Icon(Left(56), "trophy");
            var clan = who.Put(SimpleClanView.Button, Spot(0, 1, 400, 44).Inset(400, 96, 0, 0));
            // It stands before the sky.
            clan.nameText!.Style = Skin.Text.Value.Sized(30).ToLeft.Edged();
            return new()
            {
                playerView = who.Add(
                    new PlayerProfileView
                    {
                        avatar = avatar,
                        level = level,
                        levelContainer = level.Node.Parent,
                        name = name,
                        flag = flag,
                        powerScore = who.Put(PowerScoreView.Element, Spot(0, 1, 150, 44).Inset(230, 96, 0, 0)),
                        clan = clan,
                    }
                ),
                vipStatus = crown,
                changeAvatarButton = face,
                changeNameButton = changeName,
                leagueElement = who.Put(LeagueElement.Element, Spot(0, 1, 370, 56).Inset(230, 146, 0, 0)),
                trophies = won,
                legendTrophiesAmount = won.Text(Fill.Inset(66, 0, 0, 0), Skin.Text.Value.ToLeft.Edged()),
                caughtFish = fish,
                lureUpgrades = lures,
                noFish = noFish.Node,
                bestFishView = bestFish,
                isMeStateSwitch = ui.Switch("on", "off").Show(face, "on").Show(changeName, "on"),
            };
        }
    );

    static Node Row(INode on, float below, float high)
    {
        var row = on.Child(Spot(0, 1, 880, high).Inset(230, below, 0, 0), "Row");
        row.Add(
            new HorizontalGroup
            {
                Spacing = 16,
                Align = new(0, .5f),
                ControlWidth = true,
                ControlHeight = true,
            }
        );
        return row;
    }

    static Label Fact(INode facts, float up, string icon)
    {
        var line = facts.Child(Bottom(60).Up(up), icon);
        line.Icon(Left(54), icon);
        return line.Text(Fill.Inset(70, 0, 0, 0), Skin.Text.Value.Sized(36).ToLeft.Edged());
    }

    protected override void OnModelChanged(ProfileModel? oldModel, ProfileModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var profile = newModel.Profile;
        playerView.avatar!.ignoreClick = true;
        playerView.SetLevelActive(
            profile.IsCurrentPlayer || !LiveContent.Settings.PlayersLevelVisibility.OtherPlayerProfilesHide
        );
        isMeStateSwitch.Show(profile.IsCurrentPlayer);
        leagueElement.ForceSetup(profile.League);
        caughtFish.Text = Phrasel.GetPhrasel("profile.caught", profile.CaughtFishAmount);
        lureUpgrades.Text = Phrasel.GetPhrasel("profile.upgrades", profile.LureUpgradesAmount);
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

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        if (View.bestFishView.Node.Active)
            View.bestFishView.Leap();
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

/// <summary>The fish that somebody is proudest of: it has just leapt out of the water.</summary>
public sealed class BestFishView : BaseElement<PlayerProfileModel>
{
    public required PhraselText fishName;
    public required SwimmingFish fish;
    public required SplashView splash;
    public required Label fishPoints;
    public required StarsView starsView;
    public required Label rarityText;
    public required TkButton fishButton;

    /// <summary>So far below it begins.</summary>
    static Vector2 Deep => new(-190 * Ahead, -620);

    /// <summary>Where it leaps: the way one reads.</summary>
    static int Ahead => Layouts.RightToLeft ? -1 : 1;

    public static readonly Template<BestFishView> Panel = new(
        "profile/best-fish",
        ui =>
        {
            ui.Place(Centre(1138, 836));
            var splash = ui.Child(Centre(620, 465).Along(-150).Up(-150), "Splash").Add(new SplashView());
            var fish = SwimmingFish.Build(ui, Centre(1010, 560).Along(-20).Up(40));
            // Its nose is on the left in all pictures.
            (fish.Node.Scale, fish.Node.Euler) = (new(-Ahead, 1, 1), new(0, 0, 26 * Ahead));
            var button = ui.Button(Centre(800, 420).Up(30), Colour.White with { A = 0 });

            var words = ui.Child(Spot(0, 0, 760, 226).Inset(10, 0, 0, 10), "Words");
            var chip = words.Chip(Spot(0, 1, 220, 52), Skin.Blue);
            var about = words.Child(Spot(0, 1, 520, 52).Inset(240, 0, 0, 0), "About");
            about.Add(
                new HorizontalGroup
                {
                    Spacing = 24,
                    Align = new(0, .5f),
                    ControlWidth = true,
                    ControlHeight = true,
                }
            );
            about.Phrase(Fill, Skin.Text.Value.Sized(32).ToLeft.Edged(), "profile.bestFish");
            var stars = words.Put(StarElements.Row, Spot(0, 0, 760, 60).Turn(0, .5f));
            stars.Node.Scale = new(.82f, .82f, 1);
            return new()
            {
                fishButton = button,
                fish = fish,
                splash = splash,
                fishName = words.Phrase(Top(96).Inset(0, 54, 0, 0), Skin.Text.FishName.Sized(76).ToLeft.Edged()),
                rarityText = chip,
                fishPoints = about.Text(Fill, Skin.Text.Title.Sized(40).In(Skin.Sun).Edged()),
                starsView = stars,
            };
        }
    );

    /// <summary>Once, when it is first seen.</summary>
    public void Leap()
    {
        var place = fish.Node.AnchoredPosition;
        splash.Play();
        Sequence.Run(
            fish.Node,
            Step.Anchored(fish.Node, place + Deep, 0),
            Step.Anchored(fish.Node, place, .55f, Curve.EaseOut)
        );
    }

    protected override void OnModelChanged(PlayerProfileModel? oldModel, PlayerProfileModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        if (newModel.BestFish is not { Fish: { } species } best)
            return;
        fishName.Setup(species.TranslationId);
        fish.Show(species.AssetModel ?? species.LargeIcon);
        fishPoints.Text = Phrasel
            .GetPhrasel("profile.points")
            .Replace("{n}", best.Points.ToString("N0", CultureInfo.CurrentCulture));
        starsView.Setup(new StarsModel(currentStars: best.FishSize?.StarsCount ?? 0));
        var look = Skin.Rarity(species);
        rarityText.Text = Phrasel.GetPhrasel(species.RarityNamePhrasel);
        var plate = rarityText.Node.Parent!.Get<PanelFace>()!;
        plate.Look = plate.Look with { Top = look.Tone.Light, Bottom = look.Tone.Body };
        rarityText.Style = rarityText.Style.Edged(look.Tone.Deep);
    }
}
