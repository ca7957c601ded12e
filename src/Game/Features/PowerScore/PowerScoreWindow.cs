using System.Globalization;
using Tarnhook.Features.Ranks;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.PowerScore;

/// <summary>How strong the player is, why, and what he has of it.</summary>
public sealed class PowerScoreWindowState
    : BaseWindowState<
        PowerScoreWindowState,
        PowerScoreWindowController,
        PowerScoreWindow,
        PowerScoreDetailsModel,
        TarnhookContext
    >;

/// <inheritdoc cref="PowerScoreWindowState"/>
public sealed class PowerScoreWindowController
    : BaseMainController<PowerScoreWindow, PowerScoreDetailsModel, TarnhookContext>
{
    readonly PlayerProfileController playerController = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(playerController, View.player, Model.ProfileModel);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.powerScoreRankingButton.OnClick,
            () => Context.Game.RanksManager.Open(RankWindowTabType.PowerScore)
        );
        Dispatcher.RegisterEvent(View.GoToClicked, Context.Game.PowerScoreManager.GoToSource);
    }

    /// <summary>Asks each time: the player may come back from where he has made himself stronger.</summary>
    protected override void OnResumeState()
    {
        base.OnResumeState();
        MainThread.Forget(Load());
    }

    async Task Load()
    {
        var details = await Context.Game.PowerScoreManager.GetPowerScoreDetails();
        if (Status != Status.Destroyed)
            Model.Update(details);
    }
}

/// <inheritdoc cref="PowerScoreWindowState"/>
public sealed class PowerScoreWindow : TkMainUpdatableView<PowerScoreDetailsModel>
{
    public required PlayerProfileView player;
    public required Label totalPoints;
    public required ViewContainer powerScoreSourceGroup;
    public required ViewContainer powerScoreBonusGroup;
    public required TkButton powerScoreRankingButton;

    public OrderedDelegate<PowerScoreFactor> GoToClicked { get; } = new();

    public override void OnModelUpdated()
    {
        totalPoints.Text = Model.ProfileModel.PowerScoreModel.Points.ToString("N0", CultureInfo.CurrentCulture);
        powerScoreSourceGroup.Setup(
            new TkUniformListAdapter<PowerScoreSourceModel>(
                PowerScoreSourceElement.Row,
                Model.PowerScoreSources
            ).WithAction(row => ((PowerScoreSourceElement)row).GoTo = GoToClicked.Invoke)
        );
        powerScoreBonusGroup.Setup(
            new TkUniformListAdapter<PowerScoreBonusModel>(PowerScoreBonusElement.Panel, Model.PowerScoreBonuses)
        );
    }

    [Window(typeof(PowerScoreWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<PowerScoreWindow> Window = new(
        "power/window",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1560, 950), "powerscore_power_name", face: Ground.Wood);
            var who = popup.Child(Left(560).Inset(36, 116, 0, 36), "Who");
            var total = who.Child(Top(110).Inset(24, 112, 24, 0), "Total");
            total.Icon(Left(100).High(100), "energy");
            var sheet = popup.Panel(Fill.Inset(632, 124, 40, 44), Skin.Sheet);
            return new()
            {
                closeButton = popup.Close,
                player = who.Put(PlayerProfileView.Row, Top(84).Inset(24, 24, 24, 0)),
                totalPoints = total.Text(
                    Fill.Inset(112, 0, 0, 0),
                    Skin.Text.Title.Sized(92).ToLeft.In(Skin.Sun).Edged()
                ),
                powerScoreBonusGroup = who.List(Fill.Inset(12, 250, 12, 130), Flow.Down(12)),
                powerScoreRankingButton = who.Button(
                    Bottom(88).Inset(60, 0, 60, 0).Up(8),
                    Skin.Blue,
                    "ranks.title",
                    "crown"
                ),
                powerScoreSourceGroup = sheet.List(Fill.Inset(18, 12, 18, 12), Flow.Down()),
            };
        }
    )
    {
        Open = Examples.In(game => game.PowerScoreManager.ShowPowerScoreWindow()),
    };
}

/// <summary>One thing that makes the player strong, how far it goes, and the way to more of it.</summary>
public sealed class PowerScoreSourceElement : BaseElement<PowerScoreSourceModel>
{
    /// <summary>What it is about: a lure, a rod, a house.</summary>
    public required LoadableImage icon;
    public required Label titleText;
    public required Label descriptionText;
    public required Label pointsText;
    public required Bar progressBar;
    public required TkButton goToButton;

    public Action<PowerScoreFactor>? GoTo { get; set; }

    ISetupableElement<ILockFeatureModel>? padlock;

    public static readonly Template<PowerScoreSourceElement> Row = new(
        "power/source",
        ui =>
        {
            ui.Place(Centre(840, 138));
            var (ink, pale) = (Skin.OnPaper, Skin.OnPaper with { A = .75f });
            ui.Box(Bottom(2).Inset(20, 0, 20, 0), Skin.OnPaper with { A = .16f });
            return new()
            {
                icon = ui.Image(Left(100).High(100).Along(10)),
                titleText = ui.Text(Top(46).Inset(126, 12, 330, 0), Skin.Text.Value.Sized(36).ToLeft.In(ink)),
                descriptionText = ui.Text(Top(34).Inset(126, 56, 130, 0), Skin.Text.Label.Sized(26).ToLeft.In(pale)),
                pointsText = ui.Text(Spot(1, 1, 190, 46).Inset(0, 12, 130, 0), Skin.Text.Value.Sized(38).ToRight),
                progressBar = ui.Bar(Bottom(22).Inset(126, 0, 130, 0).Up(16), Skin.Gold, isOnPaper: true),
                goToButton = ui.RoundButton(Right(84).High(84).Along(-16), "right"),
            };
        }
    );

    static string IconOf(PowerScoreFactor factor) =>
        factor switch
        {
            PowerScoreFactor.XP => "lure",
            PowerScoreFactor.ELO => "duel",
            PowerScoreFactor.STARS => "star",
            PowerScoreFactor.LICENSE => "album",
            PowerScoreFactor.RODS => "rod",
            PowerScoreFactor.SKILL_TREE => "token",
            PowerScoreFactor.VILLAGE => "home",
            PowerScoreFactor.CLAN_LEAGUES => "clan",
            _ => "trophy",
        };

    /// <summary>What has to be open before one can go there.</summary>
    static LockFeatureType LockOf(PowerScoreFactor factor) =>
        factor switch
        {
            PowerScoreFactor.LICENSE => LockFeatureType.LICENCE_LOCK,
            PowerScoreFactor.RODS => LockFeatureType.GEAR,
            PowerScoreFactor.SKILL_TREE => LockFeatureType.SKILL_TREE_LOCK,
            PowerScoreFactor.VILLAGE => LockFeatureType.VILLAGE_LOCK,
            _ => LockFeatureType.NONE,
        };

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(goToButton.OnClick, () => GoTo?.Invoke(Model.SourceType));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    void Show()
    {
        icon.Setup(LoadEntry.CreateFromResource($"icons/{IconOf(Model.SourceType)}"));
        titleText.Text = Phrasel.GetPhrasel(Model.TitleId);
        descriptionText.Text = Phrasel
            .GetPhrasel(Model.DescriptionId)
            .Replace("{value}", Model.TrophiesCount.ToString("N0", CultureInfo.CurrentCulture));
        var isShare = Model.Format == PowerScoreFormat.PERCENTAGE;
        pointsText.Text = isShare
            ? PowerScoreUtils.FormatPointsWithSign(Model.Value, Model.Format, shorten: false)
            : PowerScoreUtils.FormatPoints(Model.Value, Model.Format, shorten: false);
        pointsText.Tint = isShare ? Skin.Green.Deep : Skin.Gold.Deep;
        progressBar.Value = (float)(Model.Value / Math.Max(1, Model.MaxPoints));
        // Trophies come from duels, and those have a button of their own everywhere.
        goToButton.Node.Active = Model.SourceType != PowerScoreFactor.ELO;
        ControlAccess?.Overlay?.InitOrResetupFeatureLock(
            ref padlock,
            LockFeature.GetLockModel(LockOf(Model.SourceType)),
            goToButton,
            goToButton,
            TooltipPosition.AboveMiddle
        );
    }
}

/// <summary>Something that strength brings, and how far it is to the next step.</summary>
public sealed class PowerScoreBonusElement : BaseElement<PowerScoreBonusModel>
{
    public required Label titleText;
    public required LoadableImage titleIcon;
    public required TkButton explain;
    public required Label currentBonus;
    public required Label nextBonus;
    public required Bar progressBar;

    /// <summary>At both ends of the bar; in its middle what he has, once there is nothing to come.</summary>
    public required Label currentPointsText;
    public required Label nextPointsText;

    public static readonly Template<PowerScoreBonusElement> Panel = new(
        "power/bonus",
        ui =>
        {
            ui.Place(Centre(510, 122));
            var plate = ui.Tile(Fill.Inset(4, 4, 4, 4), Skin.Tile);
            var bar = plate.Bar(Bottom(32).Inset(84, 0, 20, 0).Up(16), Skin.Green);
            return new()
            {
                titleIcon = plate.Image(Left(56).High(56).Along(14)),
                titleText = plate.Text(Top(44).Inset(84, 12, 200, 0), Skin.Text.Value.Sized(32).ToLeft),
                currentBonus = plate.Text(
                    Spot(1, 1, 90, 44).Inset(0, 12, 108, 0),
                    Skin.Text.Value.ToRight.In(Skin.Sun)
                ),
                nextBonus = plate.Text(Spot(1, 1, 84, 44).Inset(0, 12, 18, 0), Skin.Text.Label.ToRight),
                progressBar = bar,
                currentPointsText = bar.Text(Fill.Inset(14, 0, 14, 0), Skin.Text.Small.ToLeft.Edged()),
                nextPointsText = bar.Text(Fill.Inset(14, 0, 14, 0), Skin.Text.Small.ToRight.Edged()),
                explain = plate,
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(
            explain.OnClick,
            () =>
                ControlAccess?.Overlay?.ShowTooltip(
                    TooltipModel.CreateWithText(explain, Model.DescriptionId, true),
                    nonBlocking: true
                )
        );
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    void Show()
    {
        titleText.Text = Phrasel.GetPhrasel(Model.TitleId);
        titleIcon.Setup(Model.Icon?.ToDefaultEntry());
        currentBonus.Text = PowerScoreUtils.FormatPointsWithSign(Model.CurrentBonus, Model.Format, shorten: true);
        var way = Model.NextThreshold - Model.PreviousThreshold;
        // After the last step there is nothing to come.
        nextBonus.Node.Active = way > 0;
        nextBonus.Text = PowerScoreUtils.FormatPointsWithSign(Model.NextBonus, Model.Format, shorten: true);
        progressBar.Value = way > 0 ? (float)(Model.CurrentPoints - Model.PreviousThreshold) / way : 1;
        currentPointsText.Text = way > 0 ? Points(Model.PreviousThreshold) : "";
        nextPointsText.Text = Points(way > 0 ? Model.NextThreshold : Model.CurrentPoints);

        static string Points(long points) =>
            PowerScoreUtils.FormatPoints(points, PowerScoreFormat.SCORE, shorten: false);
    }
}
