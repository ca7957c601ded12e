using Tarnhook.Fishing.Fight;
using Tarnhook.Localization;
using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Monsters;

/// <summary>The monster hangs on the line: what it has brought.</summary>
public sealed class MonstersMinigameSuccessWindowState
    : OutcomeWindowState<
        MonstersMinigameSuccessWindowState,
        MonstersMinigameSuccessController,
        MonstersMinigameSuccessView,
        MonstersMinigameModel,
        MonstersContext
    >
{
    public override void OnNativeBackButtonClicked() => Controller.Leave();

    protected override void OnUpdateState()
    {
        if (Keyboard.Down(KeyCode.Space))
            Controller.Leave();
    }
}

/// <inheritdoc cref="MonstersMinigameSuccessWindowState"/>
public sealed class MonstersMinigameSuccessController
    : BaseMainController<MonstersMinigameSuccessView, MonstersMinigameModel, MonstersContext>
{
    float shownAt;
    LastTaps taps = null!;

    public void Leave()
    {
        if (taps.IsMeant(Clock.Now - shownAt, IMinigameOutcomeState.Standing))
            Context.LeaveCatch(Model);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.onButton.OnClick, Leave);
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        shownAt = Clock.Now;
        taps = new(shownAt);
        Sound.PlaySoundEffect(SoundName.FISH_OUT_BONUS);
        var scene = Context.Game.FishingManager.Scene;
        View.dragHandler.Setup(scene.TurnCatch);
        if (Model.IsFirstCatch || Model.IsFisheryRecord || Model.IsWorldRecord)
            scene.Celebrate();
        MainThread.Forget(View.stars.AnimateStars());
    }
}

/// <inheritdoc cref="MonstersMinigameSuccessWindowState"/>
public sealed class MonstersMinigameSuccessView : BaseMainView<MonstersMinigameModel>
{
    public required PhraselText fishName;
    public required PhraselText rarity;
    public required Label rarityText;
    public required Label totalScore;
    public required Label betText;
    public required StarsView stars;
    public required TkButton onButton;
    public required FishRotationDragHandler dragHandler;

    [States("on", "off")]
    public required TarnhookStateSwitch worldRecordStateSwitch,
        firstCatchStateSwitch,
        yourRecordStateSwitch;

    protected override void OnModelChanged(MonstersMinigameModel? oldModel, MonstersMinigameModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        fishName.Setup(newModel.Monster.FishNamePhraselId);
        (rarity.TranslationId, rarityText.Tint) = MonsterLooks.Rarity(newModel.Monster);
        totalScore.Text = $"{newModel.Points:N0}";
        betText.Text = newModel.VouchersAmount > 1 ? Phrasel.GetPhrasel("monsters.times", newModel.VouchersAmount) : "";
        stars.Setup(
            new(newModel.Known?.Stars.MaxStars ?? 3, newModel.Stars, newModel.NewStars)
            {
                StarsToAnimateCount = newModel.NewStars,
            }
        );
        worldRecordStateSwitch.Show(newModel.IsWorldRecord);
        firstCatchStateSwitch.Show(newModel.IsFirstCatch);
        yourRecordStateSwitch.Show(newModel.IsFisheryRecord);
    }

    [Window(typeof(MonstersMinigameSuccessWindowState), ShowFishery = true, Toasts = ToastMode.BLOCK)]
    public static readonly Template<MonstersMinigameSuccessView> Window = new(
        "monsters/won",
        ui =>
        {
            ui.Place(Fill);
            var fish = ui.Child(Left(960), "Monster");
            fish.Add(new HitBox());
            var panel = ui.Stage().Panel(Centre(780, 640).Along(450), Skin.Panel with { Radius = 38 });
            panel.Ribbon(Top(76).Wide(520).Up(40), "monsters.won");
            var rarity = panel.Phrase(Top(44).Inset(40, 0, 40, 0).Up(-140), Skin.Text.Value);
            var stars = panel.Put(StarElements.Row, Top(44).Wide(460).Up(-226));
            stars.Node.Scale = new(2.3f);
            stars.AllowNewStar = true;
            var points = panel.Panel(Top(96).Inset(60, 0, 60, 0).Up(-316), Skin.Well);
            points.Icon(Left(60).High(60).Along(18), "trophy");
            points.Phrase(Fill.Inset(92, 0, 320, 0), Skin.Text.Value.ToLeft, "arena.points");
            var badges = panel.Child(Top(56).Inset(40, 0, 40, 0).Up(-436), "Badges");
            badges.Add(new HorizontalGroup { Spacing = 16, Align = new(.5f, .5f) });
            return new()
            {
                onButton = panel.Button(Bottom(96).Wide(420).Up(36), Skin.Gold, "hunt.on", "right"),
                fishName = panel.Phrase(Top(84).Inset(40, 0, 40, 0).Up(-58), Skin.Text.Title.Sized(64)),
                rarity = rarity,
                rarityText = rarity.Get<Label>()!,
                stars = stars,
                betText = points.Text(Right(110).Along(-200), Skin.Text.Value.In(Skin.Quiet).ToRight),
                totalScore = points.Text(Right(180).Along(-24), Skin.Text.Title.Sized(58).In(Skin.Sun).ToRight),
                firstCatchStateSwitch = Badge(badges, "monsters.first"),
                yourRecordStateSwitch = Badge(badges, "monsters.record"),
                worldRecordStateSwitch = Badge(badges, "monsters.best"),
                dragHandler = fish.Add(new FishRotationDragHandler()),
            };
        }
    )
    {
        Open = MonsterExamples.Fight(wins: true),
    };

    static TarnhookStateSwitch Badge(Node row, string key)
    {
        var badge = row.Panel(
            Centre(220, 52),
            Skin.Tile with
            {
                Top = Skin.Gold.Light,
                Bottom = Skin.Gold.Body,
                Radius = 26,
            }
        );
        badge.Phrase(Fill.Inset(14, 0, 14, 0), Skin.Text.Small.Sized(30).In(Skin.OnPaper), key);
        return row.Parent!.Child().Switch("on", "off").Show(badge.Node, "on");
    }
}

/// <summary>The monster has got away. For a price it comes back.</summary>
public sealed class MonstersMinigameFailWindowState
    : OutcomeWindowState<
        MonstersMinigameFailWindowState,
        MonstersMinigameFailController,
        MonstersMinigameFailView,
        MonstersMinigameModel,
        MonstersContext
    >;

/// <inheritdoc cref="MonstersMinigameFailWindowState"/>
public sealed class MonstersMinigameFailController
    : BaseMainController<MonstersMinigameFailView, MonstersMinigameModel, MonstersContext>
{
    readonly PriceController price = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        if (Model.RetryPrice is { } again)
            SetupChild(price, View.priceView, again);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.retryButton.OnClick, Retry);
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        Sound.PlaySoundEffect(SoundName.FAIL_WINDOW);
    }

    void Retry()
    {
        if (Model.RetryPrice is not { } again)
            return;
        var spot = Context.Game.MonstersManager.GetSpotModelForFishery(Model.FisheryId);
        if (spot is { AvailabilityModel.Status.Value: not MonsterSpotStatus.ACTIVE })
        {
            Context.HandleUnavailableStatus();
            return;
        }
        if (!again.IsPriceAffordable(Context.Game.PlayerManager.Player.Resources))
        {
            Context.OpenMissing(again.ResourceId!);
            return;
        }
        Model.Retry();
        Context.Game.MonstersManager.RunMinigame(Model);
    }
}

/// <inheritdoc cref="MonstersMinigameFailWindowState"/>
public sealed class MonstersMinigameFailView : TkMainView<MonstersMinigameModel>
{
    public required GroundFace water;
    public required ModelDisplay monster;

    /// <summary>Which one it was, as far as the player knows it, and how rare: another try has its price.</summary>
    public required Label which;
    public required PhraselText reason;
    public required TkButton retryButton;
    public required PriceView priceView;

    protected override void OnModelChanged(MonstersMinigameModel? oldModel, MonstersMinigameModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        water.ShowHomeOf(newModel.Monster);
        monster.Show(newModel.Monster, newModel.Known?.FishModel ?? newModel.Monster.ShapeAsset.ToDefaultEntry());
        var (rarity, colour) = MonsterLooks.Rarity(newModel.Monster);
        which.Text = newModel.Known is { Caught: true, Name: var name }
            ? $"{name}  ·  {Phrasel.GetPhrasel(rarity)}"
            : Phrasel.GetPhrasel(rarity);
        which.Tint = colour;
        reason.Setup(
            Game.Instance.FishingManager.CurrentMinigame?.Moment.EndReason == MinigameEndReason.LINE_BREAK
                ? "monsters.lost.line"
                : "monsters.lost.escaped"
        );
        retryButton.Node.Active = newModel.RetryPrice is not null;
    }

    [Window(typeof(MonstersMinigameFailWindowState), ShowFishery = true, Toasts = ToastMode.BLOCK)]
    public static readonly Template<MonstersMinigameFailView> Window = new(
        "monsters/lost",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(900, 700), "monsters.lost", face: Ground.CutWater);
            var again = popup.FootButton(Skin.Green).AsMain();
            return new()
            {
                closeButton = popup.Close,
                water = popup.Face!,
                monster = popup.Child(Centre(620, 310).Up(84), "Monster").Add(new ModelDisplay()),
                which = popup.Text(Bottom(52).Inset(60, 0, 60, 0).Up(222), Skin.Text.Value.Sized(38)),
                reason = popup.Phrase(Bottom(80).Inset(60, 0, 60, 0).Up(140), Skin.Text.Body),
                retryButton = again,
                priceView = again.Put(Prices.OnButton, Fill.Inset(20, 0, 20, 0)).For("monsters.again"),
            };
        }
    )
    {
        Open = MonsterExamples.Fight(wins: false),
    };
}
