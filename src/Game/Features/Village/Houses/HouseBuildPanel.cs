using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Tutorials;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Village;

/// <summary>The houses that can stand here: what is still to be built comes first.</summary>
public sealed class HouseBuildPanelController : BaseController<HouseBuildPanel, VillageModel, VillageContext>
{
    List<HouseModel> houses = [];

    VillageManager Manager => Context.Game.VillageManager;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, OnVillageUpdated);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.Close, Manager.ShowVillage.Invoke);
    }

    void OnVillageUpdated()
    {
        View.title.Setup(Model.NameOfHouses);
        var shown = Model
            .KnownHouses.OrderBy(house => house.IsOwned)
            // What has to wait for other houses stands behind what can be begun.
            .ThenByDescending(house => house.AllRequirementsExceptPriceFulfilled())
            .ThenByDescending(house => house.AreRequirementsFulfilled.Value)
            .ThenByDescending(house => house.Priority)
            .ToList();
        if (shown.SequenceEqual(houses))
            return;
        houses = shown;
        View.container.Setup(
            new TkUniformListAdapter<HouseModel>(HouseBuildView.Card, houses).WithAction(element =>
            {
                var card = (HouseBuildView)element;
                card.StartBuilding = house => MainThread.Forget(Manager.Build(house.Id, Context));
                card.FocusOnHouse = house => Manager.Focus(house.Id, openUpgrade: true);
                card.GoTo = Manager.Navigator.GoTo;
            })
        );
    }
}

/// <inheritdoc cref="HouseBuildPanelController"/>
public sealed class HouseBuildPanel : BaseView<VillageModel>
{
    public required PhraselText title;
    public required ViewContainer container;
    public required TkButton closeButton;

    public OrderedDelegate Close { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(closeButton.OnClick, Close.Invoke);
    }

    public static readonly Template<HouseBuildPanel> Panel = new(
        "village/build-panel",
        ui =>
        {
            ui.Place(Centre(1840, 690));
            var board = ui.Panel(Fill, Skin.Timber);
            var wall = board.Panel(Fill.Inset(18, 18, 18, 18), Skin.Cabin with { Radius = 12, Shadow = 0 });
            return new()
            {
                title = wall.Phrase(Top(70).Up(-8), Skin.Text.Title.Sized(54).Edged(), "village.build"),
                closeButton = board.RoundButton(Spot(1, 1, 70, 70).Inset(0, -20, -16, 0), "close"),
                container = wall.List(Fill.Inset(16, 76, 16, 6), Flow.Right(20, new(8, 0, 8, 0))),
            };
        }
    );
}

/// <summary>One house that can be built, or looked at when it stands.</summary>
public sealed class HouseBuildView : BaseElement<HouseModel>
{
    const string READY_STATE = "Ready",
        MAX_STATE = "Max",
        REQUIREMENTS_EXCEPT_PRICE_MET = "RequirementsExceptPriceMet";

    public required Label title;
    public required LoadableImage image;
    public required ViewContainer requirements;
    public required TkButton buildButton;
    public required TkButton focusOnHouseButton;
    public required ArrowView buildButtonArrow;

    [States(READY_STATE, MAX_STATE, REQUIREMENTS_EXCEPT_PRICE_MET)]
    public required TarnhookStateSwitch stateSwitch;

    public Action<HouseModel>? StartBuilding { get; set; }
    public Action<HouseModel>? FocusOnHouse { get; set; }
    public Action<RequirementModel>? GoTo { get; set; }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(buildButton.OnClick, () => StartBuilding?.Invoke(Model));
        Listen(focusOnHouseButton.OnClick, () => FocusOnHouse?.Invoke(Model));
    }

    protected override void OnModelChanged(HouseModel? oldModel, HouseModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        title.Text = Phrasel.GetPhrasel(newModel.TitleId);
        buildButtonArrow.ModifyAndCommitParameter("house_id", newModel.Id);
        requirements.Setup(
            RequirementView.List(newModel.CurrentRequirements, need => GoTo?.Invoke(need), RequirementView.Narrow)
        );
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, UpdateElement);
        ModelObserver.Observe(Model.AreRequirementsFulfilled, hasAll => RequirementView.Offer(buildButton, hasAll));
        foreach (var requirement in Model.CurrentRequirements)
            ModelObserver.Observe(requirement, UpdateElement);
    }

    void UpdateElement()
    {
        image.Setup(Model.CurrentStatsLevel.Thumbnail);
        stateSwitch.ChangeState(
            Model.IsOwned ? MAX_STATE
            : Model.AllRequirementsExceptPriceFulfilled() ? REQUIREMENTS_EXCEPT_PRICE_MET
            : READY_STATE
        );
    }

    public static readonly Template<HouseBuildView> Card = new(
        "village/build-card",
        ui =>
        {
            ui.Place(Centre(420, 566));
            var plan = ui.Panel(Fill.Inset(0, 28, 0, 12), Skin.Sheet);
            plan.Held(By.Pin);
            var image = plan.Image(Top(270).Wide(270).Up(-24));
            // A house that stands needs nothing more, so it has the room.
            var above = image.Node.AnchoredPosition;
            var needs = plan.List(Fill.Inset(24, 290, 24, 112), Flow.Down(2));
            // There is room for the arrow beside it, so that it covers nothing.
            var foot = Bottom(88).Wide(292).Up(18);
            var build = plan.Button(foot, Skin.Green, "village.build-this");
            build.Node.Add(new PriceMark());
            var show = plan.Button(foot, Skin.Blue, "village.show");
            return new()
            {
                title = plan.Text(Top(48).Inset(16, 12, 16, 0), Skin.Text.Heading.Sized(38).In(Skin.OnPaper)),
                image = image,
                requirements = needs,
                buildButton = build,
                focusOnHouseButton = show,
                buildButtonArrow = build.HintArrow("village-build", Left(54).High(54).Along(-58), build, turn: 90),
                stateSwitch = ui.Switch(READY_STATE, MAX_STATE, REQUIREMENTS_EXCEPT_PRICE_MET)
                    .Show(build, REQUIREMENTS_EXCEPT_PRICE_MET)
                    .Show(show, MAX_STATE)
                    .Place(image, above, (MAX_STATE, above with { Y = above.Y - 46 }))
                    .Show(needs.Above<ScrollArea>()!, READY_STATE, REQUIREMENTS_EXCEPT_PRICE_MET),
            };
        }
    );
}

/// <summary>A house has become free to be built.</summary>
public sealed class NewHousePopupState
    : BaseWindowState<NewHousePopupState, NewHousePopupController, NewHousePopupView, HouseModel, VillageContext>;

/// <inheritdoc cref="NewHousePopupState"/>
public sealed class NewHousePopupController : BaseMainController<NewHousePopupView, HouseModel, VillageContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.OkClicked, OnOk);
    }

    /// <summary>Leads to where it can be built.</summary>
    void OnOk()
    {
        var game = Context.Game;
        string id = Model.Id;
        Context.GoBackToPreviousState();
        game.VillageQuestManager.SetupTutorialForHouseLevel(id);
    }
}

/// <inheritdoc cref="NewHousePopupState"/>
public sealed class NewHousePopupView : TkMainView<HouseModel>
{
    /// <summary>Of another design's workshop, in place of the shore.</summary>
    public required LoadableImage background;
    public required LoadableImage houseImage;
    public required PhraselText houseName;
    public required PhraselText houseDescription;
    public required TkButton okButton;

    public OrderedDelegate OkClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(okButton.OnClick, OkClicked.Invoke);
    }

    protected override void OnModelChanged(HouseModel? oldModel, HouseModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        background.Setup(LiveContent.Workshop.Background);
        houseImage.Setup(newModel.GetLevelModel(0)?.Preview);
        houseName.Setup(newModel.TitleId);
        houseDescription.Setup(newModel.DescriptionId);
    }

    [Window(typeof(NewHousePopupState), Size = WindowSize.POPUP)]
    public static readonly Template<NewHousePopupView> Window = new(
        "village/new-house",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(900, 820), "village.new-house", face: Ground.Water);
            popup.Face!.Line = .7f;
            popup.Face.Show(AssetBundleEntryModel.Create("fishery-lake", "card"));
            var background = popup.Face.FramedPicture(Fill, radius: Skin.Popup.Radius, hasRim: false);
            popup.Rays(Centre(800, 800).Up(90));
            return new()
            {
                closeButton = popup.Close,
                background = background,
                houseImage = popup.Image(Top(520).Wide(520).Up(-44)),
                houseName = popup.Phrase(Top(70).Up(-560), Skin.Text.Title.Edged()),
                houseDescription = popup.Phrase(Top(90).Inset(70, 630, 70, 0), Skin.Text.Body),
                okButton = popup.FootButton(Skin.Blue, "village.look").AsMain(),
            };
        }
    )
    {
        Open = Examples.Window<NewHousePopupState, HouseModel>(game =>
            game.VillageManager.Model.AllHouses.First(house => house is FarmModel)
        ),
    };
}
