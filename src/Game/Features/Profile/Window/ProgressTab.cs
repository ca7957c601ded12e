using Tarnhook.Content;
using Tarnhook.Features.BossHunt;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Profile;

/// <summary>How far somebody has come in each water.</summary>
public sealed class ProgressTabView : BaseView<ProfileModel>
{
    public required ViewContainer fisheriesContainer;
    public required TkButton starMeterButton;
    public required TkButton bossHuntButton;

    public OrderedDelegate<RodModel> RodClicked { get; } = new();

    /// <summary>One of the player's own, whose species he wants to see.</summary>
    public OrderedDelegate<FisheryModel> WaterClicked { get; } = new();

    public static readonly Template<ProgressTabView> Page = new(
        "profile/progress",
        ui =>
        {
            ui.Place(Centre(1848, 836));
            // Beside the tabs there is room.
            var header = ui.Child(Top(76).Up(92), "Header");
            return new()
            {
                fisheriesContainer = ui.List(Fill.Inset(0, -10, 0, -20), Flow.Grid(616, 420)),
                starMeterButton = header.Button(Right(318), Skin.Blue, "profile.stars", "star"),
                bossHuntButton = header.Button(Right(318).Along(-330), Skin.Blue, "bosses.title", "album"),
            };
        }
    )
    {
        Open = Examples.In(game => game.PlayerManager.OpenMyProfile(ProfileTabs.Progress)),
    };

    protected override void OnModelChanged(ProfileModel? oldModel, ProfileModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        if (oldModel is null)
            foreach (
                var (feature, button) in new[]
                {
                    (LockFeatureType.FISH_COLLECTION, starMeterButton),
                    (LockFeatureType.BOSS_COLLECTION, bossHuntButton),
                }
            )
                ControlAccess?.Overlay?.InitFeatureLock(feature, button, button, TooltipPosition.BelowMiddle);
        // The stars are for the player himself; the bosses of others may be looked at.
        var hasStars = newModel.Profile.IsCurrentPlayer && LiveContent.StarMeterSettings.Enabled;
        starMeterButton.Node.Active = hasStars;
        hasStars &= !LockFeature.GetLockModel(LockFeatureType.FISH_COLLECTION).Locked;
        fisheriesContainer.Setup(
            new TkUniformListAdapter<FisheryModel>(FisheryProgressView.Row, newModel.FisheriesModels).WithAction(row =>
            {
                var water = (FisheryProgressView)row;
                water.RodClicked = RodClicked.Invoke;
                water.WaterClicked = hasStars ? WaterClicked.Invoke : null;
            })
        );
    }
}

/// <inheritdoc cref="ProgressTabView"/>
public sealed class ProgressTabController : BaseController<ProgressTabView, ProfileModel, ProfileContext>
{
    BossCollectionManager Bosses => Context.Game.BossCollectionManager;

    protected override void OnResumeState()
    {
        base.OnResumeState();
        View.bossHuntButton.Node.Active = Bosses.IsBossCollectionEnabled && Model.BossCollectionProfile is not null;
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.bossHuntButton.OnClick,
            () => Bosses.OpenBossCollectionWindow(Model.BossCollectionProfile, Model.Profile.IsCurrentPlayer)
        );
        Dispatcher.RegisterEvent(
            View.RodClicked,
            rod =>
                Context.Game.GearManager.OpenRodInfo(
                    rod,
                    Model
                        .FisheriesModels.Select(fishery => fishery.ExtendedGearModel)
                        .FirstOrDefault(gear => gear?.Id == rod.ExtendedGearId)
                        ?.Perks
                        ?? []
                )
        );
        Dispatcher.RegisterEvent(View.WaterClicked, Context.Game.StarMeterManager.OpenStarMeterWindow);
        Dispatcher.RegisterEvent(
            View.starMeterButton.OnClick,
            () => Context.Game.StarMeterManager.OpenStarMeterWindow()
        );
    }
}

/// <summary>One water: what is done there, or what opens it. It hangs as a picture on the wall.</summary>
public sealed class FisheryProgressView : BaseElement<FisheryModel>
{
    public required PhraselText fisheryNameText;
    public required Node seasonNameText;
    public required LoadableImage fisheryIcon;
    public required LoadableImage fish;
    public required RingBar fisheryProgressBar;
    public required Label progressValueText;
    public required TkButton waterButton;
    public required TkButton rodButton;
    public required LoadableImage rodIcon;
    public required Label rodLevel;
    public required Node conditions;
    public required FisheryProgressConditionElement bossCondition;
    public required FisheryProgressConditionElement fishCondition;
    public required FisheryProgressConditionElement collectionCondition;
    public required Label fisheryUnlockLevel;
    public required Label fisheryUnlockFishCaught;
    public required Node sheet;

    [States("on", "off")]
    public required TarnhookStateSwitch lockedStateSwitch;

    public Action<RodModel>? RodClicked { get; set; }

    /// <summary>None where it leads nowhere.</summary>
    public Action<FisheryModel>? WaterClicked
    {
        get;
        set => waterButton.On = (field = value) is not null;
    }

    public static readonly Template<FisheryProgressView> Row = new(
        "profile/water",
        ui =>
        {
            ui.Place(Centre(616, 420));
            var sheet = ui.Panel(Fill.Inset(10, 22, 10, 8), Skin.Sheet);
            sheet.Held(By.Pin);
            var picture = sheet.FramedPicture(Top(266).Inset(14, 14, 14, 0), radius: 4, hasRim: false);
            var open = sheet.Button(Fill, Colour.White with { A = 0 });
            var closed = sheet.Child(Fill, "Closed");
            var mist = closed.Box(Top(266).Inset(14, 14, 14, 0), Colour.Hex("#D8E6E8B8"));
            mist.Radius = 4;
            closed.Icon(Spot(.5f, 1, 130, 130).Inset(0, 86, 0, 0), "lock");
            var fish = open.Image(Spot(1, 1, 400, 170).Inset(0, 100, -22, 0), "Fish");
            var disc = open.Panel(Spot(0, 1, 122, 122).Inset(30, 128, 0, 0), Skin.Paper with { Radius = 999 });
            var ring = disc.Ring(Fill.Inset(6, 6, 6, 6), Skin.Green, thickness: 13);
            var rod = open.Button(Spot(1, 0, 168, 100).Inset(0, 0, 14, 8), Colour.White with { A = 0 });
            rod.Icon(Spot(1, 0, 40, 40).Inset(0, 0, 34, 8), "star");
            var done = open.Child(Bottom(94).Inset(26, 0, 170, 0).Up(10).Turn(0, .5f), "Conditions");
            done.Add(new HorizontalGroup { Spacing = 22, Align = new(0, .5f) });
            var words = Skin.Text.Value.In(Skin.OnPaper);
            return new()
            {
                sheet = sheet.Node,
                fisheryNameText = sheet.Phrase(Top(64).Inset(30, 22, 120, 0), Skin.Text.Title.Sized(47).ToLeft.Edged()),
                fisheryIcon = picture,
                fish = fish,
                seasonNameText = sheet
                    .Chip(Spot(1, 1, 210, 42).Inset(0, 26, 26, 0), Skin.Gold, "seasons_seasonal_fishery")
                    .Node.Parent!,
                fisheryProgressBar = ring,
                progressValueText = disc.Text(Fill.Inset(20, 0, 20, 0), words.Sized(33)),
                waterButton = open,
                rodButton = rod,
                rodIcon = rod.Image(Left(104).High(104).Up(8)),
                rodLevel = rod.Text(Spot(1, 0, 32, 46).Inset(0, 0, 2, 5), words.Sized(32)),
                conditions = done,
                fishCondition = done.Put(FisheryProgressConditionElement.Element, Left(176)),
                collectionCondition = done.Put(FisheryProgressConditionElement.Element, Left(140)),
                bossCondition = done.Put(FisheryProgressConditionElement.Element, Left(170)),
                fisheryUnlockLevel = closed.Text(Bottom(50).Inset(30, 0, 30, 0).Up(50), words.Sized(36)),
                fisheryUnlockFishCaught = closed.Text(Bottom(42).Inset(30, 0, 30, 0).Up(12), words.Sized(28)),
                lockedStateSwitch = ui.Switch("on", "off").Show(open, "off").Show(closed, "on"),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(waterButton.OnClick, () => WaterClicked?.Invoke(Model));
        Listen(
            rodButton.OnClick,
            () =>
            {
                if (RodOf(Model) is { } rod)
                    RodClicked?.Invoke(rod);
            }
        );
    }

    protected override void OnModelChanged(FisheryModel? oldModel, FisheryModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        // No two hang alike.
        sheet.Euler = new(0, 0, (newModel.MinimalLevel * 3 % 5 - 2) * .5f);
        fisheryNameText.Setup(newModel.ContentItem.TranslationId);
        fisheryIcon.Setup(newModel.SmallIcon?.ToDefaultEntry());
        seasonNameText.Active = newModel is { Type: FisheryType.SEASONAL, Season.IsActive: true };
        lockedStateSwitch.Show(!newModel.IsUnlocked);
        if (newModel.IsUnlocked)
            ShowProgress(newModel);
        else
            ShowWhatOpensIt(newModel);
    }

    void ShowProgress(FisheryModel fishery)
    {
        fisheryProgressBar.Value = fishery.ProgressValue;
        progressValueText.Text = Phrasel.Values.PercentConverter.Convert((int)MathF.Floor(fishery.ProgressValue * 100));
        // The greatest that its owner has landed there.
        var best = fishery
            .ContentItem.Fish.Where(each => fishery.Player.Profile.GetFishRecord(each.Id) is not null)
            .MaxBy(each => fishery.Player.Profile.GetFishRecord(each.Id)!.Points);
        fish.Node.Active = best is not null;
        fish.Setup((best?.AssetModel ?? best?.LargeIcon)?.ToDefaultEntry());
        fish.Component?.Effect = PaintEffect.Raised;
        var rod = RodOf(fishery);
        rodButton.Node.Active = rod is not null;
        rodIcon.Setup(rod?.Icon?.ToDefaultEntry());
        rodLevel.Text = $"{rod?.Level}";
        fishCondition.Setup(new("fish", fishery.CaughtNoSpecialFishCount, fishery.NoSpecialFishCount));
        collectionCondition.Setup(
            fishery is { IsStarMeterEnabled: true, StarMeter: { } stars }
                ? new("star", stars.Points, stars.MaxPoints, IsPercentage: true)
                : new("star", 0, 0)
        );
        bossCondition.Setup(new("album", fishery.CompletedBossQuestCount, fishery.BossQuestCount));
        // Beside the rod there is room for two of them.
        conditions.Scale = new(fishery.BossQuestCount > 0 ? .76f : 1);
    }

    void ShowWhatOpensIt(FisheryModel fishery)
    {
        fisheryUnlockLevel.Text =
            fishery.Type == FisheryType.SEASONAL
                ? fishery.WhenItOpens()
                : Phrasel.GetPhrasel("lock.level", fishery.MinimalLevel);
        var fish = fishery.MinimalNumberFishCaught - fishery.CaughtFishOnAllFisheries;
        fisheryUnlockFishCaught.Node.Active = fish > 0;
        fisheryUnlockFishCaught.Text = Phrasel.GetPhrasel("additional_fishery_req_fish_counter", fish);
    }

    /// <summary>The player's best one for this water; of somebody else the one that he shows.</summary>
    static RodModel? RodOf(FisheryModel fishery)
    {
        if (fishery is not { ContentItem.ExtendedGear.Id: { } gear, ExtendedGearModel.RodsFullyUnlocked: true })
            return null;
        var backpack = fishery.Player.Backpack;
        return fishery.Player.Profile.IsCurrentPlayer
            ? backpack.GetBestRod(gear)
            : backpack.GetRodsForExtendedGearId(gear).FirstOrDefault();
    }
}

/// <param name="Icon">Of what is counted.</param>
public sealed record FisheryProgressConditionModel(string Icon, int Value, int MaxValue, bool IsPercentage = false)
    : IModel;

/// <summary>One thing that there is to do in a water. What is not there is not shown.</summary>
public sealed class FisheryProgressConditionElement : BaseElement<FisheryProgressConditionModel>
{
    public required LoadableImage icon;
    public required Label valueText;

    [States("on", "off")]
    public required TarnhookStateSwitch progressStateSwitch;

    public static readonly Template<FisheryProgressConditionElement> Element = new(
        "profile/condition",
        ui =>
        {
            ui.Place(Centre(176, 60));
            return new()
            {
                icon = ui.Image(Left(50).High(50)),
                valueText = ui.Text(Fill.Inset(58, 0, 0, 0), Skin.Text.Value.Sized(32).In(Skin.OnPaper).ToLeft),
                progressStateSwitch = ui.Switch("on", "off")
                    .Show(ui.Icon(Spot(0, 1, 34, 34).Inset(24, -6, 0, 0), "check"), "on"),
            };
        }
    );

    protected override void OnModelChanged(
        FisheryProgressConditionModel? oldModel,
        FisheryProgressConditionModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        var (value, most) = (newModel.Value, newModel.MaxValue);
        Node.Active = most > 0;
        if (most == 0)
            return;
        icon.Setup(LoadEntry.CreateFromResource($"icons/{newModel.Icon}"));
        valueText.Text = newModel.IsPercentage
            ? Phrasel.Values.PercentConverter.Convert((int)(value * 100L / most))
            : Phrasel.GetPhrasel("badges.way", value, most);
        progressStateSwitch.Show(value >= most);
    }
}
