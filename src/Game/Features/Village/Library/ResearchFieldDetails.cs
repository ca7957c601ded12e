using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Village;

/// <summary>Reads about the chosen field.</summary>
public sealed class ResearchFieldDetailsController
    : BaseController<ResearchFieldDetailsView, ResearchFieldModel, VillageContext>
{
    readonly SpeedUpUpgradeController speedUpController = new();

    LibraryManager Library => Context.Game.LibraryManager;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(
            speedUpController,
            View.speedUpUpgradeView,
            new SpeedUpUpgradeModel(Model.SpeedUpResearchPrice, Model.TimeToResearch)
        );
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.Upgrade, () => Library.UpgradeField(Model.Id, Context));
        Dispatcher.RegisterEvent(View.speedUpUpgradeView.SpeedUp, () => Library.SpeedUpUpgrade(Model.Id, Context));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, () => View.Show(Model, Context.Game.VillageManager.Navigator.GoTo));
        ModelObserver.Observe(Model.UpgradeBonus, () => View.ShowBonus(Model, HouseOf(Model)?.Levels[^1].Preview));
        ModelObserver.Observe(Model, Offer);
        ModelObserver.Observe(Context.Game.PlayerManager.Player.Resources, Offer);
    }

    void Offer() =>
        RequirementView.Offer(View.upgradeButton, Model.CurrentRequirements.All(requirement => requirement.Fulfilled));

    /// <summary>The house that will be better for it.</summary>
    HouseModel? HouseOf(ResearchFieldModel field)
    {
        var houses = Context.Game.VillageManager.Model.AllHouses;
        var type = field.Type.Split('_')[0] switch
        {
            "RESOURCE" => "FARM",
            "WORKSHOP" => "WORKSHOP",
            "FIELD" => "LIBRARY",
            _ => field.Type == "PARALLEL_FIELD_RESEARCH" ? "LIBRARY" : "MAIN_HOUSE",
        };
        return houses.FirstOrDefault(house =>
            house.Type == type
            && (
                house is not FarmModel farm
                || string.IsNullOrEmpty(field.ResourceId)
                || farm.ProducedResourceType.Id == field.ResourceId
            )
        );
    }
}

/// <summary>What a field needs and brings: the right page.</summary>
public sealed class ResearchFieldDetailsView : BaseView<ResearchFieldModel>
{
    const string LOCKED_STATE = "locked",
        UPGRADABLE_STATE = "upgradable",
        DURING_UPGRADE_STATE = "during_upgrade",
        MAX_STATE = "max";

    public required Label titleText;
    public required PhraselText description;

    /// <summary>An old drawing of the house that it concerns.</summary>
    public required LoadableImage house;

    /// <summary>What it brings now.</summary>
    public required Node now;
    public required LoadableImage before;
    public required LoadableImage after;
    public required Label valueBefore;
    public required Label valueAfter;
    public required Label power;
    public required Node next;
    public required TkButton upgradeButton;
    public required Label upgradeDuration;
    public required SpeedUpUpgradeView speedUpUpgradeView;
    public required ViewContainer requirements;

    [States(LOCKED_STATE, UPGRADABLE_STATE, DURING_UPGRADE_STATE, MAX_STATE)]
    public required TarnhookStateSwitch stateSwitch;

    public OrderedDelegate Upgrade { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(upgradeButton.OnClick, Upgrade.Invoke);
    }

    public void Show(ResearchFieldModel field, Action<RequirementModel> goTo)
    {
        titleText.Text = Phrasel.GetPhrasel(field.TitleId);
        description.Setup(field.DescriptionId);
        upgradeDuration.Text = Timer.RemainingTimeToString(field.FullResearchTimeInSeconds, true, true);
        requirements.Setup(RequirementView.List(field.CurrentRequirements, goTo));
        if (stateSwitch.CurrentState == DURING_UPGRADE_STATE != field.DuringResearch)
        {
            upgradeButton.BeginAnew();
            speedUpUpgradeView.speedUpButton.BeginAnew();
        }
        stateSwitch.ChangeState(
            !field.IsUnlocked ? LOCKED_STATE
            : field.DuringResearch ? DURING_UPGRADE_STATE
            : field.MaxLevel ? MAX_STATE
            : UPGRADABLE_STATE
        );
    }

    public void ShowBonus(ResearchFieldModel field, ILoadEntry? drawing)
    {
        house.Setup(drawing);
        // Who knows it all has the page for the drawing.
        house.Node.Place(
            field.MaxLevel ? Left(600).High(600).Along(-10).Up(90) : Spot(0, 1, 420, 420).Inset(-24, 8, 0, 0)
        );
        now.Place(field.MaxLevel ? Right(200).High(250).Along(-20) : Spot(0, 1, 170, 250).Inset(400, 160, 0, 0));
        before.Setup(field.Icon);
        after.Setup(field.Icon);
        var bonus = field.UpgradeBonus.CurrentBonuses.FirstOrDefault();
        next.Active = bonus is { IsChanged: true } && !field.MaxLevel;
        valueBefore.Text = bonus is null ? "" : UpgradeBonusView.Show(bonus, bonus.CurrentValue);
        valueAfter.Text = bonus is null ? "" : UpgradeBonusView.Show(bonus, bonus.NextValue);
        power.Text = field.PowerScoreModel.PowerScoreForUpgrade is > 0 and var more
            ? Phrasel.GetPhrasel("power.more", MathF.Round(more))
            : "";
    }

    public static readonly Template<ResearchFieldDetailsView> Page = new(
        "village/field-details",
        ui =>
        {
            ui.Place(Centre(830, 790));
            var house = ui.Image(Fill);
            (house.Get<Picture>()!.Mode, house.Get<Picture>()!.Effect) = (PictureMode.Contain, BookFace.Sepia);
            var now = ui.Child(Fill, "Now");
            var next = ui.Child(Spot(0, 1, 260, 270).Inset(570, 140, 0, 0), "Next");
            next.Icon(Spot(0, .5f, 54, 54).Up(34), "right").Tint = BookFace.Ink;
            var needs = ui.Child(Fill.Inset(20, 434, 0, 118), "Needs");
            needs.Phrase(Top(40), Skin.Text.Value.Sized(32).ToLeft.In(BookFace.Ink), "village.needs");
            var foot = ui.Child(Bottom(118).Inset(20, 0, 0, 0), "Foot");
            var time = foot.Child(Left(260).High(64), "Time");
            time.Icon(Left(54).High(54), "timer");
            var read = foot.Button(Right(420).High(108), Skin.Green, "village.research");
            read.Node.Add(new PriceMark());
            var speed = foot.Put(SpeedUpUpgradeView.Element, Centre(520, 150).Up(24));
            WorkshopView.OnPaper(speed.timeCounterView);
            var inInk = Skin.Text.Heading.In(BookFace.Ink);
            var done = foot.Phrase(Fill, inInk, "village.known");
            var closed = foot.Phrase(Fill, inInk.Sized(34), "village.first-others");
            var before = now.Image(Top(140).Wide(140));
            before.Get<Picture>()!.Effect = BookFace.Sepia;
            return new()
            {
                titleText = ui.Text(Top(78), Skin.Text.Title.Sized(64).In(BookFace.Ink)),
                description = ui.Phrase(Top(46).Up(-78), Skin.Text.Label.Sized(31).In(BookFace.Ink)),
                house = house,
                now = now,
                before = before,
                after = next.Image(Spot(1, 1, 180, 180)),
                valueBefore = now.Text(Bottom(70).Up(22), Skin.Text.Title.Sized(54).In(BookFace.Pale)),
                valueAfter = next.Text(
                    Spot(1, 0, 200, 76).Along(10).Up(18),
                    Skin.Text.Title.Sized(66).In(UpgradeBonusView.More)
                ),
                next = next,
                power = ui.Text(
                    Spot(1, 1, 340, 40).Inset(0, 440, 0, 0),
                    Skin.Text.Value.Sized(30).ToRight.In(BookFace.Ink)
                ),
                requirements = needs.List(Fill.Inset(0, 44, 250, 0), Flow.Down(0)),
                upgradeButton = read,
                upgradeDuration = time.Text(Fill.Inset(66, 0, 0, 0), Skin.Text.Value.Sized(38).ToLeft.In(BookFace.Ink)),
                speedUpUpgradeView = speed,
                stateSwitch = ui.Switch(LOCKED_STATE, UPGRADABLE_STATE, DURING_UPGRADE_STATE, MAX_STATE)
                    .Show(closed, LOCKED_STATE)
                    .Show(time, UPGRADABLE_STATE)
                    .Show(read, UPGRADABLE_STATE)
                    .Show(speed, DURING_UPGRADE_STATE)
                    .Show(done, MAX_STATE)
                    .Show(needs, LOCKED_STATE, UPGRADABLE_STATE),
            };
        }
    );
}
