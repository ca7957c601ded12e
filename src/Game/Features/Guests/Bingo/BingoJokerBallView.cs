using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Guests;

/// <summary>The joker of a card: its price, how many the player can play, and what it does.</summary>
public sealed class BingoJokerBallView : BaseElement<BingoCardModel>
{
    const string TOOLTIP_PHRASEL = "bingo_joker_tooltip";

    public required PriceButtonElement jokerButtonView;
    public required TkButton tooltipButton;
    public required Label jokerAmountText;

    /// <summary>Without a joker it is pale; a press leads to the shop all the same.</summary>
    [States(BingoJokerElement.ACTIVE_STATE, BingoJokerElement.INACTIVE_STATE)]
    public required TarnhookStateSwitch buttonStateSwitch;

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(
            tooltipButton.OnClick,
            () =>
                ControlAccess?.Overlay?.ToggleTooltip(
                    TooltipModel.CreateWithText(tooltipButton, TOOLTIP_PHRASEL, true, TooltipPosition.Left),
                    nonBlocking: true
                )
        );
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
        if (Model.JokerSingleDrawPrice is { } price)
            ModelObserver.Observe(WalletOf(price), Show);
    }

    static ResourceModel WalletOf(SinglePriceContentModel price) =>
        Game.Instance.PlayerManager.Player.Resources.GetOrCreateResource(price.ResourceType.Id);

    void Show()
    {
        if (Model.JokerSingleDrawPrice is not { } price)
            return;
        jokerButtonView.Setup(PriceButtonModel.GetPriceButton(new PriceElementUpdatableModel(price), null));
        int jokers = WalletOf(price).Amount / Math.Max(1, price.Price);
        jokerAmountText.Text = Phrasel.GetPhrasel("bingo.jokers", jokers);
        buttonStateSwitch.ChangeState(jokers > 0 ? BingoJokerElement.ACTIVE_STATE : BingoJokerElement.INACTIVE_STATE);
    }

    public static readonly Template<BingoJokerBallView> Element = new(
        "guests/bingo-joker",
        ui =>
        {
            ui.Place(Centre(410, 86));
            var play = WheelOfFortuneLayout.Play(ui, Fill.Inset(100, 0, 0, 0), Skin.Green, "bingo.joker", 36);
            var count = ui.Chip(Spot(1, 1, 190, 38).Inset(0, -22, -12, 0), Skin.Blue);
            var plate = count.Node.Parent!.Add(new CanvasGroup { BlocksPointer = false });
            return new()
            {
                jokerButtonView = play,
                tooltipButton = ui.RoundButton(Left(84).High(84), "help"),
                jokerAmountText = count,
                buttonStateSwitch = ui.Switch(BingoJokerElement.ACTIVE_STATE, BingoJokerElement.INACTIVE_STATE)
                    .Change(
                        plate,
                        group => group.Alpha,
                        (group, alpha) => group.Alpha = alpha,
                        Blends.Number,
                        1f,
                        (BingoJokerElement.INACTIVE_STATE, .5f)
                    ),
            };
        }
    );
}
