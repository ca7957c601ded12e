using System.Text.Json;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Shop;

/// <summary>What the store does with a payment.</summary>
public enum TrialAnswer
{
    Pay,

    /// <summary>The store delivers it, and delivers it again.</summary>
    PayAndTellTwice,

    /// <summary>The game hears of it only after its next start.</summary>
    PayAndTellLater,
    Cancel,
    Decline,

    /// <summary>To be paid in a few days.</summary>
    Defer,

    /// <summary>Nobody ever hears of it.</summary>
    Silence,
}

/// <summary>
/// A store without money, for makers: it asks what it is to answer. It takes part only where the line "store = trial"
/// stands in the configuration of a game that is not for players.
/// </summary>
public sealed class TrialStore : IStore
{
    const string FilePath = "trialStore";

    sealed record Payment(string Product, string Payload, string Transaction);

    sealed record TrialProduct(string Id, decimal LocalizedPrice) : IProduct
    {
        public bool AvailableToPurchase => true;

        /// <summary>The code that is kept for tests.</summary>
        public string IsoCurrencyCode => "XTS";
        public string LocalizedPriceString =>
            LocalizedPrice.ToString("0.00", System.Globalization.CultureInfo.InvariantCulture);
        public string TransactionID => "";
        public bool IsInitialized => true;
    }

    List<Payment> open = FileUtils.FileExists(FilePath) ? FileUtils.LoadFromFile<List<Payment>>(FilePath) ?? [] : [];
    IStoreListener? listener;

    /// <summary>Answers in place of the player.</summary>
    public static Func<string, TrialAnswer>? Answer { get; set; }

    public Protocol.Store Kind => Protocol.Store.EDITOR;

    public async Task<IReadOnlyList<IProduct>> Open(IReadOnlyCollection<string> products, IStoreListener game)
    {
        listener = game;
        // What is still open comes as soon as the game knows its products.
        await Frames.Next();
        MainThread.Post(Restore);
        return
        [
            .. products.Select(id => new TrialProduct(
                id,
                Content.LiveContent.GetInAppPurchasePack(id) is { } pack
                && decimal.TryParse(pack.StoreValue, System.Globalization.CultureInfo.InvariantCulture, out var price)
                    ? price
                    : 0.99m
            )),
        ];
    }

    public void Buy(string product, string payload)
    {
        if (Answer is { } answer)
            Play(answer(product), product, payload);
        else
            Game.Instance.GameStateMachine.ChangeState<TrialStoreState, TrialStoreModel>(new(product))
                .RegisterForResult<TrialAnswer>(chosen => Play(chosen, product, payload));
    }

    /// <summary>Nobody has chosen: he has gone back.</summary>
    public void Play(TrialAnswer answer, string product, string payload)
    {
        var payment = new Payment(product, payload, Guid.NewGuid().ToString("N"));
        switch (answer)
        {
            case TrialAnswer.Pay or TrialAnswer.PayAndTellTwice or TrialAnswer.PayAndTellLater:
                open.Add(payment);
                Save();
                if (answer != TrialAnswer.PayAndTellLater)
                    Deliver(payment);
                if (answer == TrialAnswer.PayAndTellTwice)
                    Deliver(payment);
                break;
            case TrialAnswer.Cancel:
                listener?.Failed(product, PurchaseFailureContext.UserCancelled);
                break;
            case TrialAnswer.Decline:
                listener?.Failed(product, "PaymentDeclined");
                break;
            case TrialAnswer.Defer:
                listener?.Deferred(ToPurchase(payment));
                break;
        }
    }

    public void Change(string from, string to, string payload, int proration) => Buy(to, payload);

    public void Finish(string transaction)
    {
        open.RemoveAll(each => each.Transaction == transaction);
        Save();
    }

    public void Restore()
    {
        foreach (var payment in open.ToList())
            Deliver(payment);
    }

    void Deliver(Payment payment) => listener?.Delivered(ToPurchase(payment));

    /// <summary>The receipt names everything that the server has to know.</summary>
    static Purchase ToPurchase(Payment payment) =>
        new(payment.Product, payment.Transaction, JsonSerializer.Serialize(payment));

    void Save() => FileUtils.SaveToFile(open, FilePath);
}

public sealed record TrialStoreModel(string Product) : IModel;

/// <summary>Asks a maker how the payment is to end.</summary>
public sealed class TrialStoreState
    : BaseWindowState<TrialStoreState, TrialStoreController, TrialStoreView, TrialStoreModel, TarnhookContext>;

/// <inheritdoc cref="TrialStoreState"/>
public sealed class TrialStoreController : BaseMainController<TrialStoreView, TrialStoreModel, TarnhookContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Result = TrialAnswer.Cancel;
        Dispatcher.RegisterEvent(
            View.Chosen,
            answer =>
            {
                Result = answer;
                Context.GoBackToPreviousState();
            }
        );
    }
}

/// <inheritdoc cref="TrialStoreState"/>
public sealed class TrialStoreView : TkMainView<TrialStoreModel>
{
    public required Label product;
    public required TkButton[] answers;

    public OrderedDelegate<TrialAnswer> Chosen { get; } = new();

    [Window(typeof(TrialStoreState), Size = WindowSize.POPUP)]
    public static readonly Template<TrialStoreView> Window = new(
        "shop/trial-store",
        ui =>
        {
            var popup = ui.QuestionWindow(Centre(760, 940));
            popup.Title.Text = "Trial store";
            return new()
            {
                closeButton = popup.Close,
                product = popup.Text(Top(50).Inset(40, 80, 40, 0), Skin.Text.Label),
                answers =
                [
                    .. Enum.GetValues<TrialAnswer>()
                        .Select(answer =>
                        {
                            var button = popup.Button(Top(92).Inset(80, 140 + 108 * (int)answer, 80, 0), Skin.Blue);
                            button.Text(Fill.Inset(20, 0, 20, 6), Skin.Text.Button.Edged(Skin.Blue.Deep)).Text =
                                answer.ToString();
                            return button;
                        }),
                ],
            };
        }
    )
    {
        Open = Examples.Window<TrialStoreState, TrialStoreModel>(_ => new("pearls.large")),
    };

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        foreach (var (i, button) in answers.Index())
            Listen(button.OnClick, () => Chosen.Invoke((TrialAnswer)i));
    }

    protected override void OnModelChanged(TrialStoreModel? oldModel, TrialStoreModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        product.Text = newModel.Product;
    }
}
