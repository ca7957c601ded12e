using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Boats;

/// <summary>The boat of one water, with all that her pages tell each other.</summary>
public sealed class BoatHubModel(FisheryPowerModel power, BoatModel boat, string initialTab = BoatTabs.INFO_TAB)
    : IModel
{
    public FisheryPowerModel FisheryPowerModel => power;
    public BoatModel BoatModel => boat;
    public string FisheryId => power.FisheryId;
    public string InitialTab => initialTab;

    /// <summary>The part that the player wants for the next upgrade.</summary>
    public UpdatableModel<string> SelectedPart { get; } = new("");

    /// <summary>Whose boat is seen: his own, or that of somebody from the ranking.</summary>
    public UpdatableModel<BoatHubRankingEntryModel?> ShownEntry { get; } = new(null);
}

public static class BoatTabs
{
    public const string INFO_TAB = "info",
        RANKING_TAB = "ranking",
        SKINS_TAB = "skins",
        STICKERS_TAB = "stickers",
        TROPHIES_TAB = "trophies";
}

/// <summary>For the boat and her pages.</summary>
public sealed class BoatContext : TarnhookContext;

/// <summary>The player's boat in one water: how strong she is, what can be built onto her, and how she looks.</summary>
public sealed class BoatHubState
    : BaseWindowState<BoatHubState, BoatHubController, BoatHubView, BoatHubModel, BoatContext>;

/// <inheritdoc cref="BoatHubState"/>
public sealed class BoatHubController : BaseMainController<BoatHubView, BoatHubModel, BoatContext>
{
    readonly BoatPartsController parts = new();
    readonly BoatWaterPicker waters = new();
    readonly UpdatableModel<FisheryPowerModel> water = new(null!);

    FisheryPowerModel Power => Model.FisheryPowerModel;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        water.Value = Power;
        SetupChild(parts, View.parts, Model);
        SetupChild(waters, View.waters, new([.. Context.Game.FisheryPowerManager.Model.All], water));
        List<TabPage> pages = [.. Pages()];
        foreach (var page in pages)
            page.Icon = IconOf(page.Id).OrNone?.ToDefaultEntry();
        View.pages.Tabs.Node.Scale = new(pages.Count > 4 ? .725f : .9f);
        // Another water may have one more.
        View.pages.Setup(this, pages, pages.Exists(page => page.Id == Model.InitialTab) ? Model.InitialTab : null);
    }

    static AssetBundleEntryProto? IconOf(string tab)
    {
        var icons = LiveContent.FisheryPowerGlobalSettings;
        return tab switch
        {
            BoatTabs.INFO_TAB => icons.BoatInfoTabIcon,
            BoatTabs.RANKING_TAB => icons.RankingTabIcon,
            BoatTabs.SKINS_TAB => icons.SkinsTabIcon,
            BoatTabs.STICKERS_TAB => icons.StickersTabIcon,
            _ => icons.TrophiesTabIcon,
        };
    }

    IEnumerable<TabPage> Pages()
    {
        var boats = Context.Game.BoatManager;
        var fishery = Model.FisheryId;
        yield return TabPage.Of(
            BoatTabs.INFO_TAB,
            "boats.tab.power",
            BoatInfoView.Page,
            new BoatInfoController(),
            Model,
            Power.Factors.Notifications
        );
        yield return TabPage.Of(
            BoatTabs.RANKING_TAB,
            "boats.tab.ranking",
            BoatHubRankingView.Page,
            new BoatHubRankingController(),
            Model
        );
        yield return TabPage.Of(
            BoatTabs.SKINS_TAB,
            "boats.tab.paints",
            BoatLooksPanel.Paints,
            new BoatSkinsPanelController(),
            Model,
            boats.Skins.GetForFishery(fishery).NewCounter
        );
        yield return TabPage.Of(
            BoatTabs.STICKERS_TAB,
            "boats.tab.stickers",
            BoatStickersPanel.Page,
            new BoatStickersPanelController(),
            Model,
            boats.Stickers.GetForFishery(fishery).NewCounter
        );
        if (boats.Trophies.GetForFishery(fishery) is { Items.Count: > 0 } trophies)
            yield return TabPage.Of(
                BoatTabs.TROPHIES_TAB,
                "boats.tab.trophies",
                BoatLooksPanel.Trophies,
                new BoatTrophiesPanelController(),
                Model,
                trophies.NewCounter
            );
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Power.Status, () => View.ShowPower(Power));
        ModelObserver.Observe(Power.BonusUpgrade, ShowBonuses);
        ModelObserver.Observe(Power.BoatUpgradeAvailability, FitPages);
        ModelObserver.Observe(View.pages.Selected, _ => FitPages());
        ModelObserver.Observe(Model.BoatModel.Name, _ => ShowName());
        ModelObserver.Observe(Model.ShownEntry, _ => ShowBoat());
        ModelObserver.Observe(Model.SelectedPart, _ => ShowBoat());
        ModelObserver.Observe(water, Turn);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.steps.button.OnClick, OpenThresholdsWindow);
        Dispatcher.RegisterEvent(View.renameButton.OnClick, StartRenaming);
        Dispatcher.RegisterEvent(View.renaming.closeButton.OnClick, StopRenaming);
        Dispatcher.RegisterEvent(View.renaming.Typed, View.boat.SetName);
        Dispatcher.RegisterEvent(View.renaming.confirmButton.OnClick, Rename);
    }

    /// <summary>Whoever comes back to her may have won something for her.</summary>
    protected override void OnResumeState()
    {
        base.OnResumeState();
        var boats = Context.Game.BoatManager;
        MainThread.Forget(boats.FetchSkins(Model.FisheryId));
        MainThread.Forget(boats.FetchStickers(Model.FisheryId));
        MainThread.Forget(boats.FetchTrophies(Model.FisheryId));
    }

    void ShowBonuses() => View.ShowBonuses(Context.Game.FisheryPowerManager.GetBonuses(Power), Power.BonusesSettings);

    /// <summary>The cards of the next upgrade stand below all pages but the ranking, which is about others.</summary>
    void FitPages()
    {
        bool canBuild = Power.BoatUpgradeAvailability.HasUpgrade && View.pages.Selected.Value != BoatTabs.RANKING_TAB;
        View.parts.Node.Active = canBuild;
        View.MakeRoom(canBuild);
        if (View.pages.Selected.Value != BoatTabs.RANKING_TAB)
            Model.ShownEntry.Value = null;
        ShowBoat();
    }

    /// <summary>Another player's boat comes without anything that could be done to it.</summary>
    void ShowBoat()
    {
        var other = Model.ShownEntry.Value is { Card: { Profile.IsCurrentPlayer: false } card } ? card : null;
        // What is typed is for his own.
        if (other is not null)
            StopRenaming();
        View.ShowBoat(other?.BoatModel ?? Model.BoatModel);
        View.boat.SetHighlight(other is null && View.parts.Node.Active ? Model.SelectedPart.Value : null);
        ShowName();
    }

    void ShowName()
    {
        var entry = Model.ShownEntry.Value is { Card.Profile.IsCurrentPlayer: false } shown ? shown : null;
        var name = (entry?.Card.BoatModel ?? Model.BoatModel).Name.Value;
        View.ShowName(
            name.Length > 0 ? name : Phrasel.GetPhrasel("fishery_power_boat_empty_name"),
            entry is null
                ? null
                : Phrasel.GetPhrasel(
                    "boats.of.somebody",
                    Label.Escape(entry.Card.Profile!.Name),
                    Power.Levels.GetLevelForFisheryPowerScore(entry.Points)
                )
        );
    }

    void StartRenaming()
    {
        View.pages.Selected.Value = BoatTabs.INFO_TAB;
        View.renaming.Open(Model.BoatModel.Name.Value);
    }

    void StopRenaming()
    {
        View.renaming.Close();
        View.boat.SetName(null);
    }

    async Task Rename()
    {
        if (await Context.Game.BoatManager.SetBoatName(Model.FisheryId, View.renaming.Text))
            StopRenaming();
        else
            Context.Game.PopupsManager.OpenOkPopup(
                "fishery_power_wrong_boat_name_title",
                "fishery_power_wrong_boat_name_desc"
            );
    }

    void OpenThresholdsWindow() => Context.ChangeState<FisheryPowerThresholdsWindowState, FisheryPowerModel>(Power);

    /// <summary>The player has chosen the boat of another water.</summary>
    void Turn(FisheryPowerModel chosen)
    {
        if (chosen != Power)
            MainThread.Forget(TurnTo(chosen), isPressed: true);
    }

    async Task TurnTo(FisheryPowerModel chosen)
    {
        var isOpen = false;
        try
        {
            isOpen = await Context.Game.BoatManager.OpenHub(
                chosen.FisheryId,
                View.pages.Selected.Value,
                ChangeStateFlag.Replace
            );
        }
        finally
        {
            // Else he still looks at this one, and can choose again.
            if (!isOpen && Status != Status.Destroyed)
                water.Value = Power;
        }
    }
}

/// <summary>The waters in which the player has a boat; those where something can be built say so.</summary>
public sealed class BoatWaterPicker : BasePickerController<FisheryPowerModel>
{
    protected override PickerElementModel Describe(
        FisheryPowerModel model,
        UpdatableModel<FisheryPowerModel> selected
    ) =>
        new(
            new TabButtonModel<FisheryPowerModel>(
                model,
                selected,
                LiveContent.GetFishery(model.FisheryId, canBeNull: true)?.Name ?? ""
            ).WithNotification(model.Notifications),
            LiveContent.GetFishery(model.FisheryId, canBeNull: true)?.SmallIcon?.ToDefaultEntry()
        );

    protected override string TextOf(FisheryPowerModel model) =>
        Phrasel.GetPhrasel("boats.power", model.Levels.CurrentLevel);
}

/// <inheritdoc cref="BoatHubState"/>
public sealed class BoatHubView : TkMainView<BoatHubModel>
{
    /// <summary>Of her pages, and of what stands below them.</summary>
    const float PageWidth = 690,
        PartsHeight = 258;

    public required GroundFace water;
    public required Boat boat;
    public required TurningBoat turning;
    public required Label nameText;
    public required Label ownerText;
    public required TkButton renameButton;
    public required BoatChangeNameElement renaming;
    public required PowerStepsElement steps;
    public required Label powerText;
    public required FisheryPowerSingleBonusView weightBonus;
    public required FisheryPowerSingleBonusView comboBonus;
    public required FisheryPowerSingleBonusView baitBonus;
    public required Node bonuses;
    public required PickerView waters;
    public required TabPages pages;
    public required BoatPartsView parts;

    /// <summary>All but the boat: it fades while she is turned.</summary>
    public required CanvasGroup around;

    /// <summary>The view itself hears of it: a window that has another one before it hears nothing.</summary>
    protected override void Initialize()
    {
        base.Initialize();
        turning.OnInteraction.Add(OnRotate);
    }

    void OnRotate(bool isHeld) => Sequence.Run(around, Step.Fade(around, isHeld ? .12f : 1, .18f));

    /// <summary>She comes in from where one begins to read.</summary>
    public void ShowBoat(BoatModel model)
    {
        const float Offing = 900;
        if (boat.Model == model)
            return;
        boat.Setup(model);
        var from = new System.Numerics.Vector2(boat.Node.IsMirrored ? Offing : -Offing, 0);
        Sequence.Run(boat, Step.Anchored(boat, from, 0), Step.Anchored(boat, default, .7f, Curve.EaseOut));
    }

    public void MakeRoom(bool hasParts) =>
        pages.Node.OffsetMin = pages.Node.OffsetMin with { Y = hasParts ? PartsHeight + 16 : 0 };

    /// <param name="owner">None for the player himself.</param>
    public void ShowName(string name, string? owner)
    {
        nameText.Text = Label.Escape(name);
        ownerText.Text = owner ?? "";
        renameButton.Node.Active = owner is null;
        renameButton.Node.Onward = 134 + Math.Min(700, nameText.Measure().X) + 52;
        waters.Node.Active = steps.Node.Active = powerText.Node.Active = bonuses.Active = owner is null;
    }

    public void ShowPower(FisheryPowerModel power)
    {
        var levels = power.Levels;
        steps.Setup(power);
        powerText.Text = levels.GetNextLevelModel(false) is { } next
            ? Phrasel.GetPhrasel(
                "boats.now",
                levels.CurrentLevel,
                levels.GetMaxLevel(false),
                $"{power.Status.CurrentScore:N0}",
                $"{next.Threshold:N0}"
            )
            : Phrasel.GetPhrasel("boats.strongest", $"{power.Status.CurrentScore:N0}");
    }

    public void ShowBonuses(FisheryPowerBonusesModel all, FisheryPowerBonusesSettingsContentModel disabled)
    {
        weightBonus.Setup(new(all.FishWeightModifier, disabled.FishWeightModifierDisabled));
        comboBonus.Setup(new(all.ComboZoneSizeModifier, disabled.ComboZoneSizeModifierDisabled));
        baitBonus.Setup(new(all.BaitModifier, disabled.BaitModifierDisabled));
    }

    protected override void OnModelChanged(BoatHubModel? oldModel, BoatHubModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        water.Show(newModel.FisheryPowerModel.Settings.BoatHubScene);
    }

    [Window(typeof(BoatHubState))]
    public static readonly Template<BoatHubView> Window = new(
        "boats/hub",
        ui =>
        {
            var frame = ui.FullWindow("boats.title", Ground.Water);
            frame.Ground.Line = .5f;
            // She lies behind everything that stands around her.
            var turning = frame.Stage.RockingBoat(Spot(0, 1, Boat.Width, Boat.Height).Inset(278, 426, 0, 0), 1.8f);
            turning.Node.SiblingIndex = 0;
            var all = frame.Stage.Child(Fill, "Around");
            var left = all.Child(Left(1140), "Left");
            var steps = left.Put(PowerStepsElement.Rope, Spot(0, 1, 1090, 130).Inset(40, 134, 0, 0));
            var bonuses = left.Panel(Spot(0, 0, 1090, 118).Inset(40, 0, 0, 36), Skin.Small with { Radius = 44 });
            var right = all.Child(Right(PageWidth).Inset(0, 122, 36, 30), "Right");
            var pages = right.TabPages(Fill);
            var parts = right.Put(BoatPartsView.Element, Bottom(PartsHeight));
            var waters = frame.Stage.Put(PickerView.Element, Spot(0, 1, 440, 84).Turn(0, 1).Inset(664, 32, 0, 0));
            waters.Node.Scale = new(.84f);
            return new()
            {
                closeButton = frame.Close,
                water = frame.Ground,
                boat = turning.boat,
                turning = turning,
                around = all.Add(new CanvasGroup()),
                nameText = frame.Title,
                ownerText = left.Text(
                    Spot(0, 1, 900, 50).Inset(134, 104, 0, 0),
                    Skin.Text.Value.Sized(32).ToLeft.Edged()
                ),
                steps = steps,
                powerText = left.Text(
                    Spot(0, 1, 900, 44).Inset(96, 272, 0, 0),
                    Skin.Text.Value.Sized(30).ToLeft.Edged()
                ),
                bonuses = bonuses.Node,
                weightBonus = FisheryPowerSingleBonusView.Build(
                    bonuses.Child(Left(340).Along(20), "weight"),
                    "weight",
                    "boats.heavier"
                ),
                comboBonus = FisheryPowerSingleBonusView.Build(
                    bonuses.Child(Left(340).Along(376), "tension"),
                    "tension",
                    "boats.zone"
                ),
                baitBonus = FisheryPowerSingleBonusView.Build(
                    bonuses.Child(Left(340).Along(732), "bait"),
                    "bait",
                    "boats.baits"
                ),
                pages = pages,
                parts = parts,
                renameButton = frame.Stage.RoundButton(Spot(0, 1, 60, 60).Turn(0, 1).Inset(0, 36, 0, 0), "edit"),
                // Its list folds out over all others.
                waters = waters,
                renaming = frame.Stage.Put(BoatChangeNameElement.Element, Spot(0, 1, 640, 96).Inset(126, 18, 0, 0)),
            };
        }
    )
    {
        Open = Examples.In(game => MainThread.Forget(game.BoatManager.OpenHub("lake"))),
    };
}

/// <summary>Something that is better in a water, by so much. A press tells what it means.</summary>
public sealed class FisheryPowerSingleBonusView : BaseElement<FisheryPowerSingleBonusViewModel>
{
    public required Label bonusValue;

    protected override void OnModelChanged(
        FisheryPowerSingleBonusViewModel? oldModel,
        FisheryPowerSingleBonusViewModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        Node.Active = !newModel.Disabled;
        bonusValue.Text = Phrasel.Values.Share(newModel.Value, "+0.##;−0.##;+0");
    }

    /// <param name="key">Of its name; the same with "about" behind it explains it.</param>
    public static FisheryPowerSingleBonusView Build(Node ui, string icon, string key)
    {
        ui.Icon(Left(72).High(72).Along(10), icon);
        var value = ui.Text(Fill.Inset(98, 12, 4, 56), Skin.Text.Value.Sized(38).ToLeft.In(Skin.Green.Light));
        ui.Says(Fill.Inset(98, 62, 4, 12), Skin.Text.Label.Sized(28).ToLeft, key);
        ui.Button(Fill, Colour.White with { A = 0 }).Explains(key + ".about");
        return ui.Add(new FisheryPowerSingleBonusView { bonusValue = value });
    }
}
