using Tarnhook.Features.Tutorials;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Village;

/// <summary>What the next level of a house needs and brings.</summary>
public sealed class HouseUpgradeController : BaseController<HouseUpgradeView, HouseModel, VillageContext>
{
    readonly SpeedUpUpgradeController speedUpUpgradeController = new();
    List<RequirementModel>? requirements;

    VillageManager Manager => Context.Game.VillageManager;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(
            speedUpUpgradeController,
            View.speedUpUpgradeView,
            new SpeedUpUpgradeModel(Model.SpeedUpUpgradePrice, Model.TimeToUpgrade)
        );
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.Upgrade, OnUpgrade);
        Dispatcher.RegisterEvent(View.speedUpUpgradeView.SpeedUp, () => Manager.SpeedUpUpgrade(Model.Id, Context));
        Dispatcher.RegisterEvent(View.Close, Manager.ShowVillage.Invoke);
        Dispatcher.RegisterEvent(View.storeButton.OnClick, FetchStore);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        requirements = null;
        ModelObserver.Observe(Model, OnHouseUpdated);
        ModelObserver.Observe(Manager.Model, OnHouseUpdated);
        ModelObserver.Observe(Model.BonusModel, () => View.ShowBonuses(Model));
        ModelObserver.Observe(Model.AreRequirementsFulfilled, hasAll => RequirementView.Offer(View.upgrade, hasAll));
    }

    void OnHouseUpdated()
    {
        View.Show(Model);
        // What lacks comes first; the list stands still as long as it is about the same things.
        var sorted = Model.CurrentRequirements.OrderBy(each => each.Fulfilled).ThenBy(each => each.Priority).ToList();
        if (requirements is not null && sorted.SequenceEqual(requirements))
            return;
        requirements = sorted;
        View.requirements.Setup(RequirementView.List(sorted, Manager.Navigator.GoTo, RequirementView.OnNote));
    }

    void FetchStore()
    {
        if (Model.HasAnythingToClaim)
            Manager.Claim(Model.Id);
    }

    /// <summary>A farm stands still while it grows, and a bench has to be cleared, so what lies there is brought in first.</summary>
    async Task OnUpgrade()
    {
        if (Model is FarmModel { HasAnythingToClaim: true })
            await Context.Game.FarmManager.ClaimAllResources();
        else if (Model is WorkshopModel { HasAnythingToClaim: true, CurrentQueueSize: 0 })
            await Context.Game.WorkshopManager.ClaimWorkshopItems();
        await Manager.Upgrade(Model.Id, Context);
    }
}

/// <inheritdoc cref="HouseUpgradeController"/>
public sealed class HouseUpgradeView : BaseView<HouseModel>
{
    const string UPGRADABLE_STATE = "upgradable",
        DURING_UPGRADE_STATE = "during_upgrade",
        MAX_STATE = "max",
        REQUIREMENTS_EXCEPT_PRICE_MET = "requirements_except_price_met";

    /// <summary>Down to where something needs to be said about the next level.</summary>
    const float Head = 322;
    const float Foot = 130,
        Heading = 38,
        RowHigh = 64;

    /// <summary>A finished house needs no more paper than there is to say about it.</summary>
    public required Node plan;
    public required Label title;
    public required Label infoPopupDescription;
    public required LoadableImage image;
    public required ViewContainer requirements;

    /// <summary>What it brings, with a heading, if anything.</summary>
    public required Node gains;
    public required ViewContainer bonuses;

    /// <summary>What a finished library has found out, in its place.</summary>
    public required ViewContainer findings;
    public required Label upgradeDurationText;

    /// <summary>What lies in a farm; a tap brings it in.</summary>
    public required TkButton storeButton;
    public required LoadableImage storeIcon;
    public required Bar storeBar;
    public required Label storeText;
    public required TkButton upgrade;
    public required SpeedUpUpgradeView speedUpUpgradeView;
    public required TkButton closeButton;
    public required ArrowView upgradeButtonArrow;

    [States(UPGRADABLE_STATE, DURING_UPGRADE_STATE, MAX_STATE, REQUIREMENTS_EXCEPT_PRICE_MET)]
    public required TarnhookStateSwitch stateSwitch;

    public OrderedDelegate Upgrade { get; } = new();
    public OrderedDelegate Close { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(upgrade.OnClick, Upgrade.Invoke);
        Listen(closeButton.OnClick, Close.Invoke);
    }

    public void Show(HouseModel house)
    {
        title.Text = house.IsBuilt ? house.GetNameWithLevel() : Phrasel.GetPhrasel(house.TitleId);
        infoPopupDescription.Text = Phrasel.GetPhrasel(house.DescriptionId);
        image.Setup(house.CurrentStatsLevel.Thumbnail);
        ShowStore(house as FarmModel);
        float time = house.FullUpgradeTimeInSeconds;
        upgradeDurationText.Text = Timer.RemainingTimeToString(time, includeSeconds: time % Timer.MINUTE > 0);
        if (stateSwitch.CurrentState == DURING_UPGRADE_STATE != house.DuringUpgrade)
        {
            upgrade.BeginAnew();
            speedUpUpgradeView.speedUpButton.BeginAnew();
        }
        stateSwitch.ChangeState(
            house.DuringUpgrade ? DURING_UPGRADE_STATE
            : house.MaxLevel ? MAX_STATE
            : house.AllRequirementsExceptPriceFulfilled() ? REQUIREMENTS_EXCEPT_PRICE_MET
            : UPGRADABLE_STATE
        );
        upgradeButtonArrow.ModifyAndCommitParameter("house_id", house.Id);
    }

    void ShowStore(FarmModel? farm)
    {
        storeButton.Node.Active = farm is { IsBuilt: true, DuringUpgrade: false };
        if (farm is null)
            return;
        var (lies, room) = (farm.ProducedResources, farm.CurrentStats.StorageCap);
        storeIcon.Setup(farm.ProducedResourceIcon);
        storeBar.Value = VillageHelper.GetSafeProgress(lies, room);
        storeText.Text = $"{TextFormatUtils.GetShortFormat(lies)}/{TextFormatUtils.GetShortFormat(room)}";
    }

    /// <summary>The power comes first, where it counts for anything.</summary>
    public void ShowBonuses(HouseModel house)
    {
        var rows = new TkUniformListAdapter<UpgradeBonusModel>(
            UpgradeBonusView.Row,
            [.. house.BonusModel?.CurrentBonuses ?? []]
        );
        var power = house.PowerScoreModel is { PowerScoreForUpgrade: > 0 } score ? score : null;
        bonuses.Setup(
            power is not null
                ? CompoundAdapter.Concatenate(
                    new TkUniformListAdapter<VillagePowerScoreModel>(VillagePowerScoreView.Row, [power]),
                    rows
                )
                : rows
        );
        ResearchFieldModel[] known = house is LibraryModel { MaxLevel: true } library
            ? [.. library.Fields.Where(field => field.IsResearched)]
            : [];
        findings.Setup(new TkUniformListAdapter<ResearchFieldModel>(FindingView.Element, known));
        Fit(
            house,
            (rows.Count + (power is null ? 0 : 1)) * RowHigh
                + MathF.Ceiling(known.Length / (float)FindingView.InARow) * FindingView.High
        );
    }

    void Fit(HouseModel house, float gained)
    {
        gains.Active = gained > 0;
        // Needs stand two in a row, as long as there are any.
        float needs =
            house.MaxLevel || house.DuringUpgrade
                ? 0
                : Heading + MathF.Ceiling(house.CurrentRequirements.Count / 2f) * RowHigh + 4;
        gains.Place(Fill.Inset(34, Head + needs, 34, Foot));
        plan.Place(house.MaxLevel ? Top(Head + (gained > 0 ? Heading + gained : 0) + Foot) : Fill);
    }

    public static readonly Template<HouseUpgradeView> Panel = new(
        "village/upgrade-panel",
        ui =>
        {
            ui.Place(Centre(660, 930));
            var plan = ui.Panel(Fill, Skin.Sheet);
            plan.Held(By.Pin, .5f);
            var image = plan.Image(Spot(0, 1, 290, 276).Inset(24, 34, 0, 0));
            var about = plan.Text(
                Top(112).Inset(330, 110, 30, 0),
                Skin.Text.OnPaper.Sized(28) with
                {
                    Align = new(0, 1),
                }
            );
            var store = plan.Tile(Top(62).Inset(326, 240, 28, 0), Skin.Tile with { Radius = 20, Shadow = 4 });
            var full = store.Bar(Fill.Inset(66, 14, 14, 14), Skin.Green);
            var word = Skin.Text.Label.Sized(28).ToLeft.In(Skin.Pencil);
            var needs = plan.Child(Top(Heading + 3 * RowHigh).Inset(34, Head, 30, 0), "Needs");
            needs.Phrase(Top(36), word, "village.needs");
            var requirements = needs.List(Fill.Inset(0, Heading, 0, 0), Flow.Grid(298, RowHigh));
            var gains = plan.Child(Fill, "Gains");
            gains.Phrase(Top(36), word, "village.brings");
            var foot = plan.Child(Bottom(150).Inset(34, 0, 30, 0), "Foot");
            var time = foot.Child(Left(220).High(60).Up(-8), "Time");
            time.Icon(Left(48).High(48), "timer");
            var button = foot.Button(Right(350).High(100).Up(-8), Skin.Green, "village.upgrade", "up").AsMain();
            // What it costs stands among the needs.
            button.Node.Add(new PriceMark());
            var speed = foot.Put(SpeedUpUpgradeView.Element, Centre(520, 150).Up(10));
            WorkshopView.OnPaper(speed.timeCounterView);
            var done = foot.Phrase(Fill, Skin.Text.Heading.In(Skin.OnPaper), "village.grown");
            return new()
            {
                plan = plan.Node,
                title = plan.Text(Top(60).Inset(330, 44, 74, 0), Skin.Text.Title.Sized(48).ToLeft.In(Skin.OnPaper)),
                closeButton = plan.RoundButton(Spot(1, 1, 66, 66).Inset(0, -18, -18, 0), "close"),
                image = image,
                infoPopupDescription = about,
                storeButton = store,
                storeIcon = store.Image(Left(46).High(46).Along(10)),
                storeBar = full,
                storeText = full.Text(Fill, Skin.Text.Small.Edged()),
                requirements = requirements,
                gains = gains,
                bonuses = gains.List(Fill.Inset(0, Heading, 0, 0), Flow.Down(2)),
                findings = gains.List(Fill.Inset(0, Heading, 0, 0), Flow.Grid(FindingView.Wide, FindingView.High)),
                upgradeDurationText = time.Text(
                    Fill.Inset(58, 0, 0, 0),
                    Skin.Text.Value.Sized(33).ToLeft.In(Skin.OnPaper)
                ),
                upgrade = button,
                speedUpUpgradeView = speed,
                upgradeButtonArrow = button.HintArrow("village-upgrade", Top(60).Wide(60).Up(44).Along(-130), button),
                stateSwitch = ui.Switch(
                        UPGRADABLE_STATE,
                        DURING_UPGRADE_STATE,
                        MAX_STATE,
                        REQUIREMENTS_EXCEPT_PRICE_MET
                    )
                    .Show(time, UPGRADABLE_STATE, REQUIREMENTS_EXCEPT_PRICE_MET)
                    .Show(button, UPGRADABLE_STATE, REQUIREMENTS_EXCEPT_PRICE_MET)
                    .Show(needs, UPGRADABLE_STATE, REQUIREMENTS_EXCEPT_PRICE_MET)
                    .Show(speed, DURING_UPGRADE_STATE)
                    .Show(done, MAX_STATE),
            };
        }
    );
}

/// <summary>Something that the library has found out, and what it brings by now.</summary>
public sealed class FindingView : BaseElement<ResearchFieldModel>
{
    public const int InARow = 3;
    public const float Wide = 196,
        High = 140;

    public required LoadableImage icon;
    public required Label titleText;
    public required Label valueText;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    void Show()
    {
        icon.Setup(Model.Icon);
        titleText.Text = Phrasel.GetPhrasel(Model.TitleId);
        valueText.Text = Model.UpgradeBonus.CurrentBonuses is [var bonus, ..]
            ? UpgradeBonusView.Show(bonus, bonus.CurrentValue)
            : "";
    }

    public static readonly Template<FindingView> Element = new(
        "village/finding",
        ui =>
        {
            ui.Place(Centre(Wide, High));
            return new()
            {
                icon = ui.Image(Spot(.5f, 1, 76, 76).Along(-40).Up(-4)),
                valueText = ui.Text(
                    Spot(.5f, 1, 96, 76).Along(50).Up(-4),
                    Skin.Text.Value.Sized(34).ToLeft.In(UpgradeBonusView.More)
                ),
                titleText = ui.Text(Top(44).Inset(4, 82, 4, 0), Skin.Text.Label.Sized(25).In(Skin.OnPaper)),
            };
        }
    );
}
