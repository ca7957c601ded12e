/*
 * Handles the buttons for casting, for the sonar and for choosing a spot. IsSonarToggled in the
 * shared sonar model decides which main button is seen: the click changes the model, and its
 * observer moves the view's switch between casting and looking. While the sonar's findings are up
 * for choice, the whole view is hidden. Choosing an option asks the ArenaManager for another spot,
 * and the change of the spot model then leads to ShowSpot, which renews prices, picture and list.
 * Prices and the arena's status are checked again at the click.
 */
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Arena;

/// <summary>Casts at the spot that the player has chosen; with the sonar on he looks first who is there.</summary>
public sealed class ArenaFisheryFishingController
    : BaseController<ArenaFisheryFishingView, ArenaFishingSpotModel, ArenaContext>
{
    readonly PriceController catchPrice = new();
    /// <summary>
    /// The sonar's price stands on the toggle and on the look button at once, so each of the two
    /// views has a controller of its own.
    /// </summary>
    readonly PriceController sonarPrice = new();
    readonly PriceController lookPrice = new();

    ArenaManager Arena => Context.Game.ArenaManager;
    /// <summary>
    /// Read anew at each use, because the spot model replaces the object with each reply and each
    /// change of spot; a kept copy would show the old price. It is null until the first reply.
    /// </summary>
    ArenaFishingPriceModel Price => Model.FishingPriceModel!;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, ShowSpot);
        ModelObserver.Observe(Context.Game.PlayerManager.Player.Resources, CheckResources);
        // The switch follows the model alone, so it is right whether the toggle was changed by a
        // click, by lack of money or after a look.
        ModelObserver.Observe(Arena.SonarModel.IsSonarToggled, View.ShowSonar);
        ModelObserver.Observe(Arena.SonarModel, ShowChoice);
    }

    /// <summary>After each look the cast stands in its place again: nobody pays for another one by habit.</summary>
    void ShowChoice()
    {
        View.Hide(Arena.SonarModel.IsDuringSonar);
        // The view has just been hidden, so the player does not see the buttons change over. When
        // the choice is over, he finds the cast button.
        if (Arena.SonarModel.IsDuringSonar)
            Arena.SonarModel.IsSonarToggled.Value = false;
    }

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        // The toggle lives in the ArenaManager's model, so without this it could still be on when
        // the screen is opened again.
        Arena.SonarModel.IsSonarToggled.Value = false;
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.CatchButtonClicked, Catch);
        Dispatcher.RegisterEvent(View.sonarToggleButton.OnClick, ToggleSonar);
        Dispatcher.RegisterEvent(View.sonarFindFishButton.OnClick, Arena.UseSonar);
        // Goes by whether the list is really open, not by a count of clicks, so after Escape has
        // folded it in the next click opens it.
        Dispatcher.RegisterEvent(View.selectFisheryButton.OnClick, () => View.OpenSpots(!View.fisheries.Active));
    }

    void ShowSpot()
    {
        SetupChild(catchPrice, View.catchPriceView, Price.FishingPrice);
        View.selectFisheryButton.Node.Active = Model.HasManySpots;
        View.selectedWater.Setup(WaterOf(Model.CurrentFishingSpotContent));
        // Each change of the model folds the list in, so choosing another spot closes it as well.
        View.OpenSpots(false);
        // With a single spot the button that opens the list is hidden, so the list is not filled.
        // With more it is set up anew each time, which also moves the rim to the spot now chosen,
        // since an option works that out only in its own setup.
        if (Model.HasManySpots)
            View.fisheryContainer.Setup(
                new TkUniformListAdapter<
                    ArenaSelectFisheryOptionController,
                    ArenaSelectFisheryOptionView,
                    ArenaFishingSpotContentModel,
                    ArenaContext
                >(this, ArenaSelectFisheryOptionView.Element, Model.Content!.FishingSpots).WithContext(Context)
            );
        // Another spot can cost more, so what the player can afford is checked again although his
        // resources are the same.
        CheckResources();
    }

    /// <summary>
    /// Used for the button here and for each option in the list, so both show the same picture.
    /// Null when neither the spot's own water nor the usual one is found, or when it has no small
    /// icon.
    /// </summary>
    internal static ILoadEntry? WaterOf(ArenaFishingSpotContentModel spot) =>
        ArenaFishingSpotModel.WaterOf(spot)?.SmallIcon?.ToDefaultEntry();

    /// <summary>Whoever cannot pay for both does not look first. Another way to pay for the sonar can suit him now.</summary>
    void CheckResources()
    {
        SetupChild(sonarPrice, View.sonarTogglePriceView, Price.SonarPrice);
        SetupChild(lookPrice, View.sonarFindFishPriceView, Price.SonarPrice);
        // Each price is put to CanPay by itself, and one that fails is enough to switch the toggle
        // off, which brings the cast button back through the observer. Outside an active arena the
        // toggle is left as it is here.
        if (
            Arena.InfoModel.Status == ArenaStatus.Active
            && !new[] { Price.FishingPrice, Price.SonarPrice }.All(Arena.CanPay)
        )
            Arena.SonarModel.IsSonarToggled.Value = false;
    }

    /// <summary>
    /// Once the arena is no longer active, a click can only turn the sonar off. Before that, the
    /// price is checked for either direction; whoever cannot pay has normally been switched off by
    /// CheckResources already.
    /// </summary>
    void ToggleSonar()
    {
        if (Arena.InfoModel.Status != ArenaStatus.Active)
            Arena.SonarModel.TurnOff();
        else if (Arena.CheckPrice(Price.SonarPrice))
            Arena.SonarModel.ToggleSonar();
    }

    void Catch()
    {
        // The button can still be clicked while the closing ribbon plays, so the status is asked
        // here and not only when the screen opens.
        if (Arena.CheckPrice(Price.FishingPrice) && Arena.InfoModel.Status == ArenaStatus.Active)
            Arena.OpenMinigame();
    }
}

/// <inheritdoc cref="ArenaFisheryFishingController"/>
public sealed class ArenaFisheryFishingView : BaseView<ArenaFishingSpotModel>
{
    public required TkButton catchButton;
    public required PriceView catchPriceView;
    public required TkButton sonarToggleButton;
    public required PriceView sonarTogglePriceView;
    public required TkButton sonarFindFishButton;
    public required PriceView sonarFindFishPriceView;
    public required TkButton selectFisheryButton;
    public required LoadableImage selectedWater;

    /// <summary>The spots, while they are folded out.</summary>
    public required Node fisheries;
    public required ViewContainer fisheryContainer;

    /// <summary>
    /// The names must match those given to ui.Switch in the template. ShowSonar passes a bool,
    /// where true stands for "on".
    /// </summary>
    [States("on", "off")]
    public required TarnhookStateSwitch sonarButtonToggleStateSwitch;

    public OrderedDelegate CatchButtonClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        // Passes the click on through the view's own delegate, so the controller registers with
        // the view and need not know which button casts.
        Listen(catchButton.OnClick, CatchButtonClicked.Invoke);
    }

    public void ShowSonar(bool isOn) => sonarButtonToggleStateSwitch.Show(isOn);

    /// <summary>While the player chooses among what the sonar has shown.</summary>
    public void Hide(bool isChoosing) => Node.Active = !isChoosing;

    /// <summary>
    /// Only shows or hides the panel. Its options stay set up, so opening it again costs no new
    /// list.
    /// </summary>
    public void OpenSpots(bool isOpen) => fisheries.Active = isOpen;

    public static readonly Template<ArenaFisheryFishingView> Element = new(
        "arena/cast",
        ui =>
        {
            ui.Place(Centre(900, 640));
            var cast = ui.CastButton(Spot(1, 0, 284, 284).Inset(0, 0, 60, 96), "mainScreen.cast").AsMain();
            var price = ui.Panel(Spot(1, 0, 220, 60).Inset(0, 0, 92, 28), Skin.Small);
            var look = ui.Button(Spot(1, 0, 440, 132).Inset(0, 0, 44, 130), Skin.Blue).AsMain();
            look.Phrase(Top(64).Inset(20, 6, 20, 0), Skin.Text.Button.Edged(Skin.Blue.Deep), "arena.sonar.look");
            var sonar = ui.Tile(Spot(1, 0, 190, 150).Inset(0, 0, 500, 40), Skin.Tile);
            var light = sonar.ChosenRim(28);
            sonar.Icon(Top(70).Wide(70).Up(-8), "sonar");
            sonar.Phrase(Top(34).Up(-76), Skin.Text.Small.Sized(26), "arena.sonar");
            var spot = ui.Tile(Spot(1, 0, 190, 150).Inset(0, 0, 706, 40), Skin.Tile);
            var water = spot.FramedPicture(Top(98).Inset(12, 12, 12, 0), radius: 18);
            spot.Phrase(Bottom(36).Up(2), Skin.Text.Small.Sized(26), "arena.spots");
            var fisheries = ui.Panel(Spot(1, 0, 560, 290).Inset(0, 0, 336, 208), Skin.Panel);
            var list = fisheries.List(Fill.Inset(12, 12, 12, 12), Flow.Right(16, new(8, 8, 8, 8)));
            fisheries.Node.Add(new FoldedOutSpots());
            // Folded in from the start; ShowSpot folds it in again whenever the model changes.
            fisheries.Node.Active = false;
            // The cast button with its price and the look button overlap in the lower right
            // corner, so they belong to opposite states. The tiles for sonar and spots are not in
            // the switch and stay in both; only the rim around the sonar tile comes and goes.
            return new()
            {
                catchButton = cast,
                catchPriceView = price.Put(Prices.OnPanel, Fill),
                sonarToggleButton = sonar,
                sonarTogglePriceView = sonar.Put(Prices.OnPanel, Bottom(40).Up(2)),
                sonarFindFishButton = look,
                sonarFindFishPriceView = look.Put(Prices.OnButton, Bottom(62).Up(8)),
                selectFisheryButton = spot,
                selectedWater = water,
                fisheries = fisheries.Node,
                fisheryContainer = list,
                sonarButtonToggleStateSwitch = ui.Switch("on", "off")
                    .Show(cast, "off")
                    .Show(price, "off")
                    .Show(look, "on")
                    .Show(light, "on"),
            };
        }
    );
}

/// <summary>The spots, which Escape folds in.</summary>
sealed class FoldedOutSpots : Component, ILiesAbove
{
    /// <summary>
    /// Clears the same flag that OpenSpots sets, so the button's next click finds the list closed.
    /// </summary>
    public void PutAway() => Node.Active = false;
}

/// <summary>A place where the player can fish.</summary>
public sealed class ArenaSelectFisheryOptionController
    : BaseController<ArenaSelectFisheryOptionView, ArenaFishingSpotContentModel, ArenaContext>
{
    readonly PriceController price = new();

    /// <summary>
    /// Model is the one spot that this option offers, while this is the shared model that knows
    /// which spot is chosen.
    /// </summary>
    ArenaFishingSpotModel Spots => Context.Game.ArenaManager.FishingSpotModel;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        // Each option shows the price of its own spot, not that of the chosen one, so the player
        // can compare before he changes.
        SetupChild(price, View.priceView, new PriceModel(Model.FishingPricePrice));
        View.fisheryIcon.Setup(ArenaFisheryFishingController.WaterOf(Model));
        // Not every design has a word for what bites there.
        View.about.Text = Phrasel.GetPhraselWithDefault($"{Model.Id}.about", null) ?? "";
        // Worked out once in this setup. The rim moves because
        // ArenaFisheryFishingController.ShowSpot sets the list up again after a change.
        View.isSelectedStateSwitch.Show(Model.Id == Spots.CurrentFishingSpotContent.Id);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        // Hands over the Id and not the place in the list. The spot model looks it up and takes
        // the first spot if it finds none. Choosing the current spot again loads no water, since
        // ArenaFisheryController compares the Ids.
        Dispatcher.RegisterEvent(
            View.selectFisheryButton.OnClick,
            () => Context.Game.ArenaManager.ChangeFishingSpot(Model.Id)
        );
    }
}

/// <inheritdoc cref="ArenaSelectFisheryOptionController"/>
public sealed class ArenaSelectFisheryOptionView : BaseView<ArenaFishingSpotContentModel>
{
    public required LoadableImage fisheryIcon;
    public required Label about;
    public required PriceView priceView;
    public required TkButton selectFisheryButton;

    [States("on", "off")]
    public required TarnhookStateSwitch isSelectedStateSwitch;

    public static readonly Template<ArenaSelectFisheryOptionView> Element = new(
        "arena/spot",
        ui =>
        {
            ui.Place(Centre(252, 250));
            var tile = ui.Tile(Fill, Skin.Tile);
            var chosen = tile.ChosenRim(28);
            // The parts just fit into the height of 250: the picture ends at 144, the text goes
            // from 146 to 186, and the price begins at 188. Whoever makes one taller has to move
            // the others.
            return new()
            {
                selectFisheryButton = tile,
                fisheryIcon = tile.FramedPicture(Top(130).Inset(14, 14, 14, 0), radius: 18),
                about = tile.Text(Top(40).Inset(12, 146, 12, 0), Skin.Text.Small.Sized(25)),
                priceView = tile.Put(Prices.OnPanel, Bottom(56).Up(6)),
                isSelectedStateSwitch = ui.Switch("on", "off").Show(chosen, "on"),
            };
        }
    );
}
