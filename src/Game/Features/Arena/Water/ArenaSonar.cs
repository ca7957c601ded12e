/*
 * Shows the fish that a sonar look has found and turns the player's presses into calls on the
 * arena manager. ArenaSonarController follows the sonar model: on a change it either hides the
 * panel or sets up the price, the list and the countdown anew. Each fish in the list gets an
 * ArenaSonarFishController, which fights it or leads to its lock. Whether a look is open is held
 * by ArenaSonarModel alone, so turning that model off is what makes Show close the panel. The
 * controller itself holds only the running countdown, which has to be killed before it is replaced
 * and on release.
 */
using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Arena;

/// <summary>What the sonar has shown: the player chooses one of them before the time is over.</summary>
public sealed class ArenaSonarController : BaseController<ArenaSonarView, ArenaSonarModel, ArenaContext>
{
    readonly PriceController nextPrice = new();

    /// <summary>
    /// Null until a look has been shown. Its last step cancels the sonar, so a countdown left over
    /// from an earlier look could end a later one.
    /// </summary>
    Sequence? counting;

    ArenaManager Arena => Context.Game.ArenaManager;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        // A change of the sonar redraws everything. A change of the player's resources redraws the
        // price alone, so the list and the countdown are not disturbed by it.
        ModelObserver.Observe(Model, Show);
        ModelObserver.Observe(Context.Game.PlayerManager.Player.Resources, ShowPrice);
    }

    /// <summary>Of the next look: it can be paid in another way than the last one.</summary>
    void ShowPrice()
    {
        // Resources also change while no look is open, and then there is nothing to draw. During a
        // look the spot must have a FishingPriceModel.
        if (Model.IsDuringSonar)
            SetupChild(nextPrice, View.nextSonarPriceView, Arena.FishingSpotModel.FishingPriceModel!.SonarPrice);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.nextSonarButton.OnClick, Arena.UseSonar);
        // A press passes true; the countdown in Show passes false when the time runs out.
        Dispatcher.RegisterEvent(View.cancelSonarButton.OnClick, () => Arena.CancelSonar(manual: true));
    }

    void Show()
    {
        // This comes before the early return, so that closing the panel stops the countdown too.
        counting?.Kill();
        View.Node.Active = Model.IsDuringSonar;
        if (!Model.IsDuringSonar)
            return;
        ShowPrice();
        // Where all lie there that can bite, no look brings others.
        View.nextSonarButton.Node.Active = Arena.InfoModel.Fish.Any(fish =>
            fish is { IsStockOut: false, FishLockModel.IsLocked: false }
            && Arena.FishingSpotModel.CurrentFishingSpotContent.Has(fish.Id)
            && Model.FishList.All(shown => shown.Id != fish.Id)
        );
        // Set up again on each change of the model, so that the rows match the FishList of the
        // latest look.
        View.sonarFishListContainer.Setup(
            new TkUniformListAdapter<ArenaSonarFishController, ArenaSonarFishView, ArenaSonarFishModel, ArenaContext>(
                this,
                ArenaSonarFishView.Element,
                Model.FishList
            ).WithContext(Context)
        );
        // It goes on while another window is open: the fish do not wait.
        float left = Model.TimeToPickFish.TimeToEnd,
            all = LiveContent.ArenaGlobalSettings.SonarSelectFishTimeLimit;
        // The bar starts at the share that is left, not at full: with a limit of 20 seconds and 5
        // left it starts at 5 / 20 = .25 and falls to 0 in 5 seconds. A redraw in the middle of a
        // look therefore goes on where the time stands. The limit is a divisor and must be above
        // 0.
        counting = Sequence.Run(
            View,
            Step.Value(left / all, 0, left, share => View.sonarTimeProgressBar.Value = share, Curve.Line),
            Step.Call(() => Arena.CancelSonar(manual: false))
        );
    }

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        // The state may be released in the middle of a look; the cancelling step must not run
        // after that.
        counting?.Kill();
    }
}

/// <inheritdoc cref="ArenaSonarController"/>
public sealed class ArenaSonarView : BaseView<ArenaSonarModel>, ILiesAbove
{
    public required TkButton nextSonarButton;
    public required PriceView nextSonarPriceView;
    public required TkButton cancelSonarButton;
    public required ViewContainer sonarFishListContainer;
    public required Bar sonarTimeProgressBar;

    /// <summary>
    /// Goes through the button's event, so it takes the same way as a press and ends in CancelSonar
    /// with manual set to true.
    /// </summary>
    void ILiesAbove.PutAway() => cancelSonarButton.OnClick.Invoke();

    public static readonly Template<ArenaSonarView> Element = new(
        "arena/sonar",
        ui =>
        {
            ui.Place(Centre(1180, 600));
            var panel = ui.Panel(Fill, Skin.Panel);
            panel
                .Child(Fill, "Water")
                .Add(
                    new GroundFace(Ground.CutWater)
                    {
                        Radius = Skin.Panel.Radius,
                        IsFading = true,
                        Line = .1f,
                    }
                );
            // The time bar takes 24 to 50 from the top, and the list begins below it at 76. Of the
            // 1180 across, 1132 are left for the fish: three of 350 with two gaps of 16 take 1082,
            // a fourth would not fit.
            var list = panel.List(Top(370).Inset(24, 76, 24, 0), Flow.Right(16).InMiddle());
            var next = panel.Button(Bottom(92).Wide(420).Up(28), Skin.Green);
            var cancel = panel.RoundButton(Spot(1, 1, 72, 72).Inset(0, -26, -20, 0), "close");
            return new()
            {
                sonarTimeProgressBar = panel.Bar(Top(26).Inset(60, 24, 100, 0), Skin.Gold, 1),
                sonarFishListContainer = list,
                nextSonarButton = next,
                nextSonarPriceView = next.Put(Prices.OnButton, Fill.Inset(20, 0, 20, 0)).For("arena.sonar.again"),
                cancelSonarButton = cancel,
            };
        }
    )
    {
        Open = ArenaExamples.Sonar,
    };
}

/// <summary>One of them.</summary>
public sealed class ArenaSonarFishController : BaseController<ArenaSonarFishView, ArenaSonarFishModel, ArenaContext>
{
    readonly PriceController price = new();

    ArenaManager Arena => Context.Game.ArenaManager;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        // The price belongs to the fishing spot and not to the fish, so the rows show the same
        // one.
        SetupChild(price, View.priceView, Arena.FishingSpotModel.FishingPriceModel!.FishingPrice);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.selectButton.OnClick, Choose);
    }

    /// <summary>
    /// A locked fish leads to the window about its lock and costs nothing here. An open one starts
    /// the minigame only if CheckPrice agrees; if it does not, this method does nothing more and
    /// leaves the sonar on.
    /// </summary>
    void Choose()
    {
        if (Model.FishPreviewModel.FishLockModel.IsLocked)
        {
            // Turned off first: the model notifies, Show hides the panel and kills the countdown,
            // and only then does the other window open.
            Arena.SonarModel.TurnOff();
            Arena.OpenLockedFishWindow(Model.FishPreviewModel);
        }
        else if (Arena.CheckPrice(Arena.FishingSpotModel.FishingPriceModel!.FishingPrice))
            Arena.OpenMinigame(Model);
    }
}

/// <inheritdoc cref="ArenaSonarFishController"/>
public sealed class ArenaSonarFishView : BaseView<ArenaSonarFishModel>
{
    public required LoadableImage fish;
    public required PhraselText fishName;
    public required Label worth;
    public required Bar hpBar;
    public required TkButton selectButton;
    public required PriceView priceView;

    /// <summary>A press leads to what opens it.</summary>
    [States("on", "off")]
    public required TarnhookStateSwitch lockedState;

    protected override void OnModelChanged(ArenaSonarFishModel? oldModel, ArenaSonarFishModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var preview = newModel.FishPreviewModel;
        var isLocked = preview.FishLockModel.IsLocked;
        // A locked fish is shown by its shape only. ToDefaultEntry brings the icon to the kind of
        // entry that the shape already is.
        fish.Setup(isLocked ? preview.FishAssets.Shape : preview.FishAssets.SmallIcon.ToDefaultEntry());
        lockedState.Show(isLocked);
        fishName.Setup(preview.FishNamePhrasel);
        fishName.SetTextColor(preview.Rarity.RarityColor);
        worth.Text = ArenaFishPreviewView.WorthOf(preview);
        hpBar.Value = newModel.CurrentHp;
        // Green is for a fish with its whole strength: at 1 the bar is green, at .99 it is already
        // red.
        hpBar.Tone = newModel.CurrentHp < 1 ? Skin.Red : Skin.Green;
    }

    public static readonly Template<ArenaSonarFishView> Element = new(
        "arena/sonar-fish",
        ui =>
        {
            ui.Place(Centre(350, 366));
            var choose = ui.Button(Bottom(92).Inset(18, 0, 18, 0).Up(16), Skin.Green);
            var price = choose.Put(Prices.OnButton, Fill.Inset(12, 0, 12, 0)).For("arena.sonar.fight");
            // Lies in the same place on the button as the price. The switch below shows this
            // phrase and the lock for a locked fish, and the price for an open one, so the two do
            // not overlap.
            var goals = choose.Phrase(
                Fill.Inset(12, 0, 12, 0),
                Skin.Text.Button.Edged(Skin.Green.Deep),
                "arena.locked"
            );
            var fish = ui.Image(Top(156).Inset(-6, -10, -6, 0));
            var locked = fish.Node.Icon(Centre(64, 64), "lock");
            return new()
            {
                fish = fish,
                fishName = ui.Phrase(Top(44).Inset(12, 142, 12, 0), Skin.Text.Value.Sized(34).Edged()),
                hpBar = ui.Bar(Top(22).Inset(60, 188, 60, 0), Skin.Green, 1),
                worth = ui.Text(Top(32).Inset(12, 214, 12, 0), Skin.Text.Value.Sized(27).Edged()),
                selectButton = choose,
                priceView = price,
                lockedState = ui.Switch("on", "off").Show(locked, "on").Show(goals, "on").Show(price, "off"),
            };
        }
    );
}
