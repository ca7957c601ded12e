using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Net;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

public sealed class SellAllPopupModel : IModel;

/// <summary>All spare copies of all lures that need them no more.</summary>
public sealed class SellAllLuresPopupState
    : BaseWindowState<
        SellAllLuresPopupState,
        SellAllLuresPopupController,
        SellAllPopupView,
        SellAllPopupModel,
        SellAllPopupViewModel,
        GearContext
    >,
        IPopup;

/// <summary>All skill tokens of waters where nothing is left to learn.</summary>
public sealed class SellAllSkillTokensPopupState
    : BaseWindowState<
        SellAllSkillTokensPopupState,
        SellAllSkillTokensPopupController,
        SellAllPopupView,
        SellAllPopupModel,
        SellAllPopupViewModel,
        GearContext
    >,
        IPopup;

/// <summary>What is to go, and what it brings.</summary>
public sealed class SellAllPopupViewModel : UpdatableModel
{
    public const string LURES_STATE = "lures";
    public const string SKILL_TOKENS_STATE = "skillTokens";

    public string TypeState { get; init; } = LURES_STATE;
    public SinglePriceContentModel? SellPrice { get; init; }
    public Adapter? Lures { get; init; }
    public Adapter? SkillTokens { get; init; }
    public UpdatableModel<bool> SellButtonEnabled { get; } = new(true);
}

/// <summary>Asks once more, sells, and lets the money fly to the wallet.</summary>
public abstract class SellAllPopupController
    : BaseMainController<SellAllPopupView, SellAllPopupModel, SellAllPopupViewModel, GearContext>
{
    readonly CurrencyPanelController currencyPanelController = new();

    protected abstract (string Title, string Description) Question { get; }

    /// <exception cref="UnansweredException">The server does not buy them.</exception>
    protected abstract Task Sell();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        var wallet = Context.Game.PlayerManager.Player.Resources;
        IEnumerable<string> shown = LiveContent.SellSettings.TopBarResources is { Count: > 0 } some
            ? some
            : [ResourceTypes.SOFT_CURRENCY];
        SetupChild(
            currencyPanelController,
            View.currencyPanelView,
            new CurrencyPanelModel(shown.Select(wallet.GetOrCreateResource))
        );
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.SellClicked, OnSellClicked);
    }

    async Task OnSellClicked()
    {
        // The window may go while the question is open.
        var canSell = ViewModel.SellButtonEnabled;
        if (!canSell.Value)
            return;
        canSell.Value = false;
        var coins = View.GetResourceAnimationData();
        try
        {
            var popup = Context.Game.PopupsManager.OpenOkCancelPopup(Question.Title, Question.Description);
            if (await popup.WaitForResult<PopupButtonType>() != PopupButtonType.Ok)
                return;
            await Sell();
        }
        finally
        {
            canSell.Value = true;
        }
        canSell.Value = false;
        if (Status == Status.Destroyed)
            return;
        Sound.PlaySoundEffect(SoundName.COLLECT_PRICE);
        await View.PlayResourceParticles(coins);
        Context.GoBackToPreviousState();
    }

    protected static SinglePriceContentModel? GetSellPrice(IEnumerable<SinglePriceContentModel?> prices) =>
        prices.OfType<SinglePriceContentModel>().ToList() is { Count: > 0 } all
            ? new PriceContentModel(all).DefaultPrice
            : null;
}

/// <inheritdoc cref="SellAllLuresPopupState"/>
public sealed class SellAllLuresPopupController : SellAllPopupController
{
    protected override (string Title, string Description) Question =>
        ("sell_all_lures_confirmation_popup_title", "sell_all_lures_confirmation_popup_description");

    IEnumerable<LureModel> Lures =>
        Context.Game.PlayerManager.Player.Backpack.Lures.Where(lure => lure.CanBeSoldCollectively);

    protected override SellAllPopupViewModel CreateViewModel() =>
        Model is null
            ? new()
            : new()
            {
                SellPrice = GetSellPrice(Lures.Select(lure => lure.SellAllPrice)),
                Lures = new TkUniformListAdapter<RarityAmountModel>(
                    LureRarityElement.Row,
                    Lures
                        .GroupBy(lure => lure.Rarity.ToRarityEnum())
                        .OrderBy(group => group.Key)
                        .Select(group => new RarityAmountModel(group.Key, group.Sum(lure => lure.RedundantLuresAmount)))
                ),
            };

    protected override Task Sell() => Context.Game.LureManager.SellLures(Lures);
}

/// <inheritdoc cref="SellAllSkillTokensPopupState"/>
public sealed class SellAllSkillTokensPopupController : SellAllPopupController
{
    protected override (string Title, string Description) Question =>
        ("sell_all_skill_tokens_confirmation_popup_title", "sell_all_skill_tokens_confirmation_popup_description");

    IEnumerable<SkillTokenModel> Tokens =>
        Context.Game.SkillTreeManager.SkillTokens.Values.Where(token => token.IsSellable);

    protected override SellAllPopupViewModel CreateViewModel() =>
        Model is null
            ? new()
            : new()
            {
                TypeState = SellAllPopupViewModel.SKILL_TOKENS_STATE,
                SellPrice = GetSellPrice(Tokens.Select(token => token.SellAllPrice)),
                SkillTokens = new TkUniformListAdapter<SkillTokenElementModel>(
                    SkillTokenElement.Row,
                    Tokens.Select(token => new SkillTokenElementModel(token.Id, token.Amount))
                ),
            };

    protected override Task Sell() => Context.Game.SkillTreeManager.SellSkillTokens(Tokens);
}

/// <summary>A rarity, and how many there are of it.</summary>
public sealed class RarityAmountModel(RarityEnum rarity, int amount) : IModel
{
    public RarityEnum Rarity { get; set; } = rarity;
    public int Amount { get; set; } = amount;

    public Colour GetRarityColor() =>
        Rarity == RarityEnum.NONE ? Colour.White : Skin.Rarity(Rarity.ToString()).Tone.Body;
}

public sealed class LureRarityElement : BaseElement<RarityAmountModel>
{
    public required PhraselText rarityText;
    public required Label amountText;

    /// <summary>A small pile, in the colour of the rarity.</summary>
    public required Box[] cards;

    protected override void OnModelChanged(RarityAmountModel? oldModel, RarityAmountModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        rarityText.Setup(newModel.Rarity == RarityEnum.NONE ? "gear.rarity.basic" : $"rarity.{newModel.Rarity}");
        amountText.Text = Phrasel.Values.AmountConverter.Convert(newModel.Amount);
        foreach (var card in cards)
            card.Ramp = LurePreviewElement.Ground(Skin.Rarity(newModel.Rarity.ToString()).Tone);
    }

    public static readonly Template<LureRarityElement> Row = new(
        "gear/sell-rarity",
        ui =>
        {
            ui.Place(Centre(OnShelf.Width, OnShelf.Height));
            Box[] cards = [Card(ui, -26, 9), Card(ui, 22, -8), Card(ui, 0, 0)];
            cards[^1].Icon(Centre(74, 74).Up(8), "lure");
            var (name, amount) = OnShelf.Words(ui);
            return new()
            {
                cards = cards,
                rarityText = name,
                amountText = amount,
            };
        }
    )
    {
        Example = view => view.Setup(new(RarityEnum.EPIC, 12)),
    };

    static Box Card(Node ui, float along, float tilt)
    {
        var card = ui.Box(Bottom(142).Wide(102).Along(along).Up(6), Colour.White);
        (card.Radius, card.RampAngle, card.CatchesPointer) = (12, 90, false);
        (card.Border, card.BorderColour) = (4, Skin.Cream);
        card.Node.Lean = tilt;
        return card;
    }
}

/// <summary>What is for sale stands on boards: its name above it, and how many there are at its foot.</summary>
static class OnShelf
{
    public const float Width = 236,
        Height = 206;

    public static (PhraselText Name, Label Amount) Words(Node ui) =>
        (
            ui.Phrase(Top(42).Inset(4, 0, 4, 0), Skin.Text.Value.Sized(29).Edged()),
            ui.Text(Bottom(54).Inset(100, 0, 2, 6), Skin.Text.Value.Sized(42).ToRight.Edged())
        );
}

/// <param name="FisheryId">Also that of the tokens.</param>
public sealed record SkillTokenElementModel(string FisheryId, int Amount) : IModel;

public sealed class SkillTokenElement : BaseElement<SkillTokenElementModel>
{
    public required PhraselText fisheryText;
    public required Label amountText;
    public required LoadableImage icon;

    protected override void OnModelChanged(SkillTokenElementModel? oldModel, SkillTokenElementModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var fishery = LiveContent.GetFishery(newModel.FisheryId);
        fisheryText.Setup(fishery?.NoNumberTranslationId ?? "");
        amountText.Text = Phrasel.Values.AmountConverter.Convert(newModel.Amount);
        icon.Setup(fishery?.SkillTree?.SkillToken.Icon.ToDefaultEntry());
    }

    public static readonly Template<SkillTokenElement> Row = new(
        "gear/sell-tokens",
        ui =>
        {
            ui.Place(Centre(OnShelf.Width, OnShelf.Height));
            var icon = ui.Image(Bottom(136).Wide(136).Up(8));
            icon.Get<Picture>()!.Effect = PaintEffect.Raised;
            var (name, amount) = OnShelf.Words(ui);
            return new()
            {
                icon = icon,
                fisheryText = name,
                amountText = amount,
            };
        }
    );
}

/// <summary>A stall with all that is to go, and a button with the sum.</summary>
public sealed class SellAllPopupView : TkMainUpdatableView<SellAllPopupViewModel>
{
    public required CurrencyPanelView currencyPanelView;

    [States(SellAllPopupViewModel.LURES_STATE, SellAllPopupViewModel.SKILL_TOKENS_STATE)]
    public required TarnhookStateSwitch typeStateSwitch;
    public required ViewContainer lures;
    public required ViewContainer skillTokens;
    public required TkButton sellButton;
    public required GenericPriceElement sellPriceElement;
    public required ResourceParticleAnimation resourceParticleAnimation;

    public OrderedDelegate SellClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(sellButton.OnClick, SellClicked.Invoke);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Model.SellButtonEnabled,
            isEnabled => sellButton.Interactable = isEnabled && Model.SellPrice is not null
        );
    }

    protected override void OnModelChanged(SellAllPopupViewModel? oldModel, SellAllPopupViewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        typeStateSwitch.ChangeState(newModel.TypeState);
        sellPriceElement.Setup(new(newModel.SellPrice));
        if (newModel.Lures is { } some)
            lures.Setup(some);
        if (newModel.SkillTokens is { } tokens)
            skillTokens.Setup(tokens);
    }

    public ResourceAnimationData GetResourceAnimationData() =>
        ResourceAnimationDataHelper.GetResourceAnimationData(sellPriceElement);

    public Task PlayResourceParticles(ResourceAnimationData from) => resourceParticleAnimation.Run(from, Node.Lifetime);

    [Window(typeof(SellAllLuresPopupState), Size = WindowSize.POPUP)]
    public static readonly Template<SellAllPopupView> Lures = new("gear/sell-all-lures", Build)
    {
        Open = Examples.In(game => MainThread.Forget(ShowSpareLures(game))),
    };

    [Window(typeof(SellAllSkillTokensPopupState), Size = WindowSize.POPUP)]
    public static readonly Template<SellAllPopupView> SkillTokens = new("gear/sell-all-tokens", Build)
    {
        Open = Examples.In(game => MainThread.Forget(ShowSpareTokens(game))),
    };

    static async Task ShowSpareLures(Game game)
    {
        var lures = game
            .PlayerManager.Player.Backpack.Lures.Where(lure => lure is { Fish: not null, Fishery.Id: "lake" })
            .ToList();
        foreach (var lure in lures)
        {
            await game.LureManager.DebugMaxLure("lake", lure.Id);
            await game.LureManager.DebugAddLure(lure.Id, 20);
        }
        await Frames.Until(() => lures.Exists(lure => lure.CanBeSoldCollectively));
        game.GearManager.OpenSale();
    }

    static async Task ShowSpareTokens(Game game)
    {
        var skills = game.SkillTreeManager;
        game.ConnectionManager.SendData(new Protocol.SkillTreeAddTokens { fisheryId = "lake", tokens = 12 });
        game.ConnectionManager.SendData(new Protocol.DebugSkillTreeFillAllSkillsRequest { fisheryId = "lake" });
        await Frames.Until(() => skills.SkillTokens.Values.Any(token => token.IsSellable));
        game.GearManager.OpenTokenSale();
    }

    static SellAllPopupView Build(Node ui)
    {
        var popup = ui.PopupWindow(Centre(880, 820), "gear.sellAll", face: Ground.Wood);
        var sell = popup.FootButton(Skin.Gold);
        var (lures, tokens) = (List(), List());
        var purse = popup.Put(Currencies.Panel, Top(56).Inset(44, 126, 44, 0));
        purse.currencies.Node.Get<HorizontalGroup>()!.Align = new(.5f, .5f);
        return new()
        {
            closeButton = popup.Close,
            currencyPanelView = purse,
            lures = lures,
            skillTokens = tokens,
            sellButton = sell,
            sellPriceElement = sell.Put(Prices.Tag, Fill.Inset(14, 0, 14, 0)),
            resourceParticleAnimation = ui.ResourceFlights(),
            typeStateSwitch = ui.Switch(SellAllPopupViewModel.LURES_STATE, SellAllPopupViewModel.SKILL_TOKENS_STATE)
                .Show(lures.Above<ScrollArea>()!, SellAllPopupViewModel.LURES_STATE)
                .Show(tokens.Above<ScrollArea>()!, SellAllPopupViewModel.SKILL_TOKENS_STATE),
        };

        RecycleViewContainer List()
        {
            var goods = popup.List(Fill.Inset(44, 190, 44, 104), Flow.Grid(OnShelf.Width + 24, OnShelf.Height + 30));
            goods.Boards(_ => true);
            return goods;
        }
    }
}
