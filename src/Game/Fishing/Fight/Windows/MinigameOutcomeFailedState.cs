using Tarnhook.Content;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fight;

/// <summary>The fish is gone: why, what it was, and another try.</summary>
public sealed class MinigameOutcomeFailedState
    : OutcomeWindowState<
        MinigameOutcomeFailedState,
        MinigameOutcomeFailedController,
        MinigameOutcomeFailedWindow,
        MinigameModel,
        FightContext
    >
{
    /// <summary>Seconds in which one has read it.</summary>
    const float ReadTime = 2;

    /// <summary>A tap that is left over from the fight costs nobody the reason.</summary>
    const float Wondering = .9f;

    float seen;

    protected override void OnUpdateState()
    {
        seen += Clock.Delta;
        Controller.KeepKeysFromPaying();
        // While a match goes on nobody wants to press for each fish that he has lost.
        var leaves = !StateModel.CanCastAgain && seen > ReadTime;
        if (leaves)
            seen = float.NegativeInfinity;
        if (leaves || seen > Wondering && IsKeyPressed)
            Controller.TryAgain();
    }

    /// <summary>Enter presses what has the focus by itself.</summary>
    static bool IsKeyPressed =>
        Keyboard.Down(KeyCode.Space)
        || Keyboard.Focus is null && (Keyboard.Down(KeyCode.Return) || Keyboard.Down(KeyCode.KeypadEnter));
}

/// <inheritdoc cref="MinigameOutcomeFailedState"/>
public sealed class MinigameOutcomeFailedController
    : BaseMainController<MinigameOutcomeFailedWindow, MinigameModel, FightContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.FreeRestartButtonClicked, TryAgain);
        Dispatcher.RegisterEvent(View.PaidRestartButtonClicked, FightItAgain);
    }

    public void TryAgain()
    {
        if (Model.CanCastAgain)
            Context.Game.FishingManager.StartMinigame(MinigameInitModel.FromRestart(Model, null));
        else
            Context.GoBackToPreviousState();
    }

    /// <summary>Who clicked the price, and turned back, would pay with the next Enter.</summary>
    public void KeepKeysFromPaying()
    {
        if (Keyboard.Focus == View.paidRestartButton.Node)
            Keyboard.Focus = null;
    }

    /// <summary>The same fish once more, for a price; who can't pay it is told where to get more.</summary>
    void FightItAgain() =>
        Context.Game.ShopManager.CheckResources(
            LiveContent.Settings.RestartFishingPrice,
            price => Context.Game.FishingManager.StartMinigame(MinigameInitModel.FromRestart(Model, price)),
            ShopEnterModel.FromResourceDeficiency.ToRestartFishing()
        );

    protected override void OnFirstResumeState() => Sound.PlaySoundEffect(SoundName.FAIL_WINDOW);
}

/// <inheritdoc cref="MinigameOutcomeFailedState"/>
public sealed class MinigameOutcomeFailedWindow : TkMainView<MinigameModel>
{
    public required Label title;
    public required Label reason;
    public required Node fishInfo;

    /// <summary>All that were on the hooks.</summary>
    public required ViewContainer noBuffsFishElements;
    public required TkButton freeRestartButton;
    public required PhraselText restartText;
    public required TkButton paidRestartButton;
    public required Label paidRestartPrice;

    public OrderedDelegate FreeRestartButtonClicked { get; } = new();
    public OrderedDelegate PaidRestartButtonClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(freeRestartButton.OnClick, FreeRestartButtonClicked.Invoke);
        Listen(paidRestartButton.OnClick, PaidRestartButtonClicked.Invoke);
    }

    protected override void OnModelChanged(MinigameModel? oldModel, MinigameModel newModel)
    {
        title.Text = Phrasel.GetPhrasel("fight.lost");
        reason.Text = newModel.WhyLost;
        ShowPrice(newModel);
        var sizes = (newModel.FinishedModel as DefaultFishingMinigameFinishedModel)?.FailureFishInfo?.AllFishSize ?? [];
        var lost = newModel.AllFish.Index().Where(each => each.Item.Fish is not null).ToList();
        fishInfo.Active = lost.Count > 0;
        noBuffsFishElements.Setup(
            new TkUniformListAdapter<NoBuffsMinigameFishElement.DataModel>(
                lost.Count > 1 ? NoBuffsMinigameFishElement.Cell : NoBuffsMinigameFishElement.Row,
                lost.Select(each => new NoBuffsMinigameFishElement.DataModel(
                    each.Item,
                    sizes.ElementAtOrDefault(each.Index)
                ))
            )
        );
    }

    void ShowPrice(MinigameModel fight)
    {
        restartText.TranslationId = fight.CanCastAgain ? "fight.again" : "fight.goOn";
        var settings = LiveContent.Settings;
        var price =
            settings.AllowRestartFishingForPrice && fight.CanCastAgain
                ? settings.RestartFishingPrice.DefaultPrice
                : null;
        paidRestartButton.Node.Active = price is not null;
        if (price is null)
            return;
        paidRestartPrice.Text = $"{price.Price}";
        paidRestartPrice.Tint = new PriceModel(price).IsPriceAffordable(fight.Fishery.Player.Resources)
            ? Colour.White
            : Prices.Lacking;
    }
}

static class MinigameOutcomeFailedLayout
{
    [Window(
        typeof(MinigameOutcomeFailedState),
        ShowFishery = true,
        Toasts = ToastMode.BLOCK,
        Lifetime = WindowLifetime.PRELOAD,
        PreloadMode = WindowPreloadMode.BACKGROUND
    )]
    public static readonly Template<MinigameOutcomeFailedWindow> Window = new(
        "fight/lost",
        ui =>
        {
            ui.Place(Fill);
            ui.Add(new Box { Tint = Skin.Shade with { A = .45f } });
            ui.FightPanels(FightStage.Outcome);
            // After a catch "Claim" and "Cast again" lie in the lowest row: who presses there out of habit pays nothing.
            var popup = ui.Stage().Popup(Centre(980, 620).Along(390).Up(-116));
            var info = popup.Panel(Top(240).Inset(60, 220, 60, 0), Skin.Well);
            info.Phrase(Top(70).Inset(30, 10, 380, 0), Skin.Text.Label.ToLeft, "fight.lost.was");
            var same = popup.Button(Spot(1, 1, 340, 70).Inset(0, 230, 74, 0), Skin.Green, "fight.same");
            same.Node.Below<Label>()!.Node.Place(Fill.Inset(20, 0, 116, 0));
            same.Icon(Right(46).High(46).Along(-62), "pearl");
            var again = popup.Button(Bottom(92).Inset(60, 0, 60, 0).Up(40), Skin.Red, "fight.again", "cast");
            return new()
            {
                title = popup.Title,
                reason = popup.Text(Top(130).Inset(60, 84, 60, 0), Skin.Text.Body.Sized(36)),
                fishInfo = info,
                noBuffsFishElements = info.List(Fill.Inset(24, 88, 24, 10), Flow.Wrap(6, 8)),
                closeButton = popup.Close,
                paidRestartButton = same,
                paidRestartPrice = same.Text(Right(50).Along(-10), Skin.Text.Button.Edged(Skin.Green.Deep).ToLeft),
                freeRestartButton = again,
                restartText = again.Node.Below<PhraselText>()!,
            };
        }
    )
    {
        Open = Examples.Fight(wins: false),
    };
}
