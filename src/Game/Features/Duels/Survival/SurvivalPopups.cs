using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Duels;

/// <summary>Hearts for who has none left.</summary>
public sealed class SurvivalBuyHeartsWindowState
    : BaseWindowState<
        SurvivalBuyHeartsWindowState,
        SurvivalBuyHeartsController,
        SurvivalBuyHeartsWindow,
        SurvivalModel,
        DuelsContext
    >;

/// <inheritdoc cref="SurvivalBuyHeartsWindowState"/>
public sealed class SurvivalBuyHeartsController
    : BaseMainController<SurvivalBuyHeartsWindow, SurvivalModel, DuelsContext>
{
    readonly PriceController priceOfOne = new(),
        priceOfMore = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        if (Model.LifePrice?.DefaultPrice is not { } one)
            return;
        SetupChild(priceOfOne, View.buySingleButton.price, new(one));
        SetupChild(priceOfMore, View.buyMultipleButton.price, new(one.Multiple(Model.MostLivesToBuy)));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.buySingleButton.button.OnClick, () => Buy(View.buySingleButton.Amount));
        Dispatcher.RegisterEvent(View.buyMultipleButton.button.OnClick, () => Buy(View.buyMultipleButton.Amount));
    }

    void Buy(int amount)
    {
        if (Model.LifePrice?.DefaultPrice is { } one)
            Context.Game.SurvivalManager.BuyLife(
                new PriceContentModel(one.Multiple(amount)),
                amount,
                Context.GoBackToPreviousState
            );
    }
}

/// <summary>So many hearts, and their price.</summary>
public sealed class SurvivalBuyLifeButton : Component
{
    public required TkButton button;
    public required Label amountText;
    public required PriceView price;

    public int Amount { get; private set; }

    public static SurvivalBuyLifeButton Build(INode ui, At at)
    {
        var card = ui.Panel(at, Skin.Well);
        card.Icon(Centre(130, 130).Up(70), "heart");
        var button = card.Button(Bottom(88).Inset(24, 0, 24, 0).Up(22), Skin.Green);
        return card.Node.Add(
            new SurvivalBuyLifeButton
            {
                button = button,
                amountText = card.Text(Centre(300, 60).Up(-34), Skin.Text.Title.Sized(50)),
                price = button.Put(Prices.OnButton, Fill.Inset(16, 0, 16, 0)),
            }
        );
    }

    public void Show(int amount)
    {
        Amount = amount;
        amountText.Text = $"+{amount}";
    }
}

/// <inheritdoc cref="SurvivalBuyHeartsWindowState"/>
public sealed class SurvivalBuyHeartsWindow : TkMainView<SurvivalModel>
{
    public required SurvivalBuyLifeButton buySingleButton;
    public required SurvivalBuyLifeButton buyMultipleButton;
    public required Label lifePurchasesLeftText;

    protected override void OnModelChanged(SurvivalModel? oldModel, SurvivalModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        int most = newModel.MostLivesToBuy;
        buySingleButton.Show(1);
        buySingleButton.Node.Place(most > 1 ? Card(0).Along(46) : Card(.5f));
        buyMultipleButton.Node.Active = most > 1;
        buyMultipleButton.Show(most);
        lifePurchasesLeftText.Node.Active = !newModel.HasUnlimitedLifePurchases;
        lifePurchasesLeftText.Text = Phrasel
            .GetPhrasel("survival-max-rebuy")
            .Replace("{amount}", $"{newModel.LifePurchasesLeft}");
    }

    /// <summary>Two stand side by side, the last heart alone in the middle.</summary>
    static At Card(float side) => Spot(side, .5f, 390, 370).Up(6);

    [Window(typeof(SurvivalBuyHeartsWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<SurvivalBuyHeartsWindow> Window = new(
        "duels/survival-hearts",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(900, 560), "survival.buyHearts", thing: "heart");
            return new()
            {
                closeButton = popup.Close,
                buySingleButton = SurvivalBuyLifeButton.Build(popup, Card(0).Along(46)),
                buyMultipleButton = SurvivalBuyLifeButton.Build(popup, Card(1).Along(-46)),
                lifePurchasesLeftText = popup.Text(Bottom(50).Inset(40, 0, 40, 0).Up(22), Skin.Text.Label),
            };
        }
    )
    {
        Open = Examples.Window<SurvivalBuyHeartsWindowState, SurvivalModel>(MatchExamples.Survival),
    };
}

/// <summary>Asks before a run begins anew.</summary>
public sealed class SurvivalRepeatWindowState
    : BaseWindowState<
        SurvivalRepeatWindowState,
        SurvivalRepeatController,
        SurvivalRepeatWindow,
        SurvivalModel,
        DuelsContext
    >;

/// <inheritdoc cref="SurvivalRepeatWindowState"/>
public sealed class SurvivalRepeatController : BaseMainController<SurvivalRepeatWindow, SurvivalModel, DuelsContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.repeatButton.OnClick, Repeat);
    }

    async Task Repeat()
    {
        await Context.Game.SurvivalManager.ResetSurvival();
        Context.GoBackToPreviousState();
    }
}

/// <inheritdoc cref="SurvivalRepeatWindowState"/>
public sealed class SurvivalRepeatWindow : TkMainView<SurvivalModel>
{
    public required TkButton repeatButton;

    [Window(typeof(SurvivalRepeatWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<SurvivalRepeatWindow> Window = new(
        "duels/survival-repeat",
        ui =>
        {
            var popup = ui.QuestionWindow(Centre(820, 480), "survival.repeat");
            popup.Icon(Centre(130, 130).Up(118), "refresh");
            popup.Says(Centre(720, 110).Up(-4), Skin.Text.Body, "survival.repeatAbout");
            return new() { closeButton = popup.Close, repeatButton = popup.FootButton(Skin.Blue, "survival.repeat") };
        }
    )
    {
        Open = Examples.Window<SurvivalRepeatWindowState, SurvivalModel>(MatchExamples.Survival),
    };
}
