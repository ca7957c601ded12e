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
        // While a match goes on nobody wants to press for each fish that he has lost.
        var leaves = !StateModel.CanCastAgain && seen > ReadTime;
        if (leaves)
            seen = float.NegativeInfinity;
        if (leaves || seen > Wondering && Keyboard.Down(KeyCode.Space))
            Controller.TryAgain();
    }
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
        var result = newModel.MinigameResult;
        // The server may have refused what the client took for a catch.
        reason.Text = Phrasel.GetPhrasel(
            $"fight.lost.{(result is MinigameResult.SUCCESS or MinigameResult.CANCELED or MinigameResult.NONE ? MinigameResult.FAILURE : result)}"
        );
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
            // As after a catch: "Cast again" lies where the reel was.
            var popup = ui.Stage().Popup(Centre(980, 620).Along(390).Up(-116));
            var info = popup.Panel(Top(200).Inset(60, 236, 60, 0), Skin.Well);
            info.Phrase(Top(40).Inset(30, 10, 30, 0), Skin.Text.Label.ToLeft, "fight.lost.was");
            var same = popup.Button(Spot(0, 0, 420, 92).Inset(60, 0, 0, 40), Skin.Green, "fight.same");
            same.Node.Below<Label>()!.Node.Place(Fill.Inset(24, 0, 150, 0));
            same.Icon(Right(56).High(56).Along(-74), "pearl");
            var again = popup.Button(Spot(1, 0, 420, 92).Inset(0, 0, 60, 40), Skin.Red, "fight.again", "cast");
            return new()
            {
                title = popup.Title,
                reason = popup.Text(Top(130).Inset(60, 84, 60, 0), Skin.Text.Body.Sized(36)),
                fishInfo = info,
                noBuffsFishElements = info.List(Fill.Inset(24, 50, 24, 10), Flow.Wrap(6, 8)),
                closeButton = popup.Close,
                paidRestartButton = same,
                paidRestartPrice = same.Text(Right(60).Along(-18), Skin.Text.Button.Edged(Skin.Green.Deep).ToLeft),
                freeRestartButton = again,
                restartText = again.Node.Below<PhraselText>()!,
            };
        }
    )
    {
        Open = Examples.Fight(wins: false),
    };
}
