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

    public static readonly Template<ProgressTabView> Page = new(
        "profile/progress",
        ui =>
        {
            ui.Place(Centre(1848, 836));
            // Beside the tabs there is room.
            var header = ui.Child(Top(76).Up(92), "Header");
            return new()
            {
                fisheriesContainer = ui.List(Fill, Flow.Grid(924, 282)),
                starMeterButton = header.Button(Right(420), Skin.Blue, "profile.stars", "star"),
                bossHuntButton = header.Button(Right(420).Along(-440), Skin.Blue, "bosses.title", "album"),
            };
        }
    )
    {
        Open = Examples.In(game => game.PlayerManager.OpenMyProfile(ProfileTabs.Progress)),
    };

    protected override void OnModelChanged(ProfileModel? oldModel, ProfileModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        // The stars are for the player himself; the bosses of others may be looked at.
        starMeterButton.Node.Active = newModel.Profile.IsCurrentPlayer && LiveContent.StarMeterSettings.Enabled;
        fisheriesContainer.Setup(
            new TkUniformListAdapter<FisheryModel>(FisheryProgressView.Row, newModel.FisheriesModels).WithAction(row =>
                ((FisheryProgressView)row).RodClicked = RodClicked.Invoke
            )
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
        Dispatcher.RegisterEvent(
            View.starMeterButton.OnClick,
            () => Context.Game.StarMeterManager.OpenStarMeterWindow(StarMeterWindowEnterSource.HAMBURGER_NO_BADGE)
        );
    }
}

/// <summary>One water: what is done there, or what opens it.</summary>
public sealed class FisheryProgressView : BaseElement<FisheryModel>
{
    public required PhraselText fisheryNameText;
    public required Node seasonNameText;
    public required PhraselText gearId;
    public required LoadableImage fisheryIcon;
    public required Bar fisheryProgressBar;
    public required Label progressValueText;
    public required RodThumbnailElement rodThumbnail;
    public required FisheryProgressConditionElement bossCondition;
    public required FisheryProgressConditionElement fishCondition;
    public required FisheryProgressConditionElement collectionCondition;
    public required Label fisheryUnlockLevel;
    public required Label fisheryUnlockFishCaught;

    [States("on", "off")]
    public required TarnhookStateSwitch lockedStateSwitch;

    public Action<RodModel>? RodClicked { get; set; }

    public static readonly Template<FisheryProgressView> Row = new(
        "profile/water",
        ui =>
        {
            ui.Place(Centre(912, 270));
            var panel = ui.Panel(Fill, Skin.Panel with { Shadow = 4 });
            var picture = panel.Image(Left(300).High(120).Along(22));
            var open = panel.Child(Fill, "Open");
            var closed = panel.Child(Fill, "Closed");
            closed.Icon(Left(90).High(90).Along(127), "lock");
            var bar = open.Bar(Top(34).Inset(344, 78, 180, 0), Skin.Green);
            var conditions = open.Child(Bottom(110).Inset(344, 0, 24, 0).Up(20), "Conditions");
            conditions.Add(new HorizontalGroup { Spacing = 14, Align = new(0, .5f) });
            return new()
            {
                fisheryNameText = panel.Phrase(Top(54).Inset(344, 18, 170, 0), Skin.Text.Heading.Sized(38).ToLeft),
                fisheryIcon = picture,
                seasonNameText = panel
                    .Chip(Spot(0, 1, 210, 40).Inset(67, 18, 0, 0), Skin.Gold, "seasons_seasonal_fishery")
                    .Node.Parent!,
                gearId = open.Phrase(Spot(0, 0, 300, 40).Inset(22, 0, 0, 20), Skin.Text.Label.Sized(26)),
                fisheryProgressBar = bar,
                progressValueText = bar.Text(Fill, Skin.Text.Small.Edged()),
                rodThumbnail = open.Put(RodCards.Thumbnail, Spot(1, 1, 130, 130).Inset(0, 16, 20, 0)),
                fishCondition = conditions.Put(FisheryProgressConditionElement.Element, Left(172)),
                collectionCondition = conditions.Put(FisheryProgressConditionElement.Element, Left(172)),
                bossCondition = conditions.Put(FisheryProgressConditionElement.Element, Left(172)),
                fisheryUnlockLevel = closed.Text(Top(50).Inset(344, 86, 30, 0), Skin.Text.Value.Sized(32).ToLeft),
                fisheryUnlockFishCaught = closed.Text(Top(50).Inset(344, 140, 30, 0), Skin.Text.Label.ToLeft),
                lockedStateSwitch = ui.Switch("on", "off").Show(open, "off").Show(closed, "on"),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        rodThumbnail.Clicked.Add(OnRod);
    }

    protected override void UnregisterEvents()
    {
        base.UnregisterEvents();
        rodThumbnail.Clicked.Remove(OnRod);
    }

    void OnRod(RodModel rod) => RodClicked?.Invoke(rod);

    protected override void OnModelChanged(FisheryModel? oldModel, FisheryModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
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
        gearId.Setup(fishery.ExtendedGearModel?.ContentItem.TranslationId ?? "");
        var rod = RodOf(fishery);
        rodThumbnail.Node.Active = rod is not null;
        if (rod is not null)
            rodThumbnail.Setup(new NewRodThumbnailModel(rod));
        fishCondition.Setup(new("profileProgressConditionFish", fishery.CaughtFishCount, fishery.NoSpecialFishCount));
        collectionCondition.Setup(
            new(
                "profileProgressConditionCollections",
                fishery.StarMeter?.Points ?? 0,
                fishery.StarMeter?.MaxPoints ?? 0,
                IsPercentage: true
            )
        );
        bossCondition.Setup(
            new("profileProgressConditionBoss", fishery.CompletedBossQuestCount, fishery.BossQuestCount)
        );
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

/// <param name="Name">A text key.</param>
public sealed record FisheryProgressConditionModel(string Name, int Value, int MaxValue, bool IsPercentage = false)
    : IModel;

/// <summary>One thing that there is to do in a water. What is not there is not shown.</summary>
public sealed class FisheryProgressConditionElement : BaseElement<FisheryProgressConditionModel>
{
    public required PhraselText nameText;
    public required Label valueText;

    [States("on", "off")]
    public required TarnhookStateSwitch progressStateSwitch;

    public static readonly Template<FisheryProgressConditionElement> Element = new(
        "profile/condition",
        ui =>
        {
            ui.Place(Centre(172, 110));
            ui.Add(new PanelFace(Skin.Well));
            return new()
            {
                nameText = ui.Phrase(Top(40).Inset(14, 10, 14, 0), Skin.Text.Label.Sized(25)),
                valueText = ui.Text(Bottom(50).Inset(14, 0, 14, 0).Up(8), Skin.Text.Value.Sized(34)),
                progressStateSwitch = ui.Switch("on", "off").Show(ui.Icon(Spot(1, 0, 40, 40), "check"), "on"),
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
        nameText.Setup(newModel.Name);
        valueText.Text = newModel.IsPercentage
            ? Phrasel.Values.PercentConverter.Convert((int)(value * 100L / most))
            : $"{value}/{most}";
        progressStateSwitch.Show(value >= most);
    }
}
