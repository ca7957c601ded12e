using Tarnhook.Features.Duels;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Shop;

/// <summary>A fish of the duel for which the player has no lure, and what that lure costs.</summary>
public sealed class LureInstantBuyPanel : BaseView<DuelModel>
{
    public required LoadableImage picture;
    public required Label lureName;
    public required TkButton instantBuyButton;
    public required PriceView priceView;

    string lureId = "";

    public OrderedDelegate<string> InstantBuyButtonClicked { get; } = new();

    public static readonly Template<LureInstantBuyPanel> Element = new(
        "shop/lure-now",
        ui =>
        {
            ui.Place(Centre(520, 132));
            var plate = ui.Panel(Fill, Skin.Small with { Radius = 30 });
            var buy = plate.Button(Right(190).High(84).Along(-20), Skin.Green);

            plate.Phrase(Spot(0, 1, 180, 34).Inset(128, 18, 0, 0), Skin.Text.Label.ToLeft, "shop.lureNow");
            return new()
            {
                picture = plate.Image(Left(104).High(104).Along(14)),
                lureName = plate.Text(
                    Spot(0, 0, 180, 62).Inset(128, 0, 0, 16),
                    Skin.Text.Small.ToLeft with
                    {
                        Wrap = true,
                    }
                ),
                instantBuyButton = buy,
                priceView = buy.Put(Prices.OnButton, Fill.Inset(16, 0, 16, 0)),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(instantBuyButton.OnClick, () => InstantBuyButtonClicked.Invoke(lureId));
    }

    public void Show(LureModel lure)
    {
        lureId = lure.Id;
        picture.Setup(lure.LargeIcon?.ToDefaultEntry());
        lureName.Text = Phrasel.GetPhrasel(lure.Content.TranslationId);
    }

    public void DisableButton(bool disabled) => instantBuyButton.Interactable = !disabled;
}

/// <summary>Offers the lures that a duel asks for, one at a time, until there is none left or the player has them.</summary>
public sealed class LureInstantBuyPanelController : BaseController<LureInstantBuyPanel, DuelModel, TarnhookContext>
{
    readonly PriceController priceController = new();

    /// <summary>The player has it, and can use it at once.</summary>
    public OrderedDelegate<LureModel> LurePurchased { get; } = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        ChangeLure();
    }

    /// <summary>The player may have got pearls meanwhile.</summary>
    protected override void OnResumeState()
    {
        base.OnResumeState();
        ChangeLure();
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.InstantBuyButtonClicked, RequestLurePurchase);
    }

    /// <summary>Offers the first that he lacks.</summary>
    public void ChangeLure()
    {
        var backpack = Context.Game.PlayerManager.Player.Backpack;
        var lure = Model
            .InstantBuyLuresIdList.Select(backpack.TryGetLure)
            .FirstOrDefault(each => each is { IsAvailable: false, InstantBuyPrice: not null });
        View.Node.Active = lure is not null;
        if (lure?.InstantBuyPrice is not { } price)
            return;
        View.Show(lure);
        View.DisableButton(!Context.Game.ShopManager.HasResources(price));
        SetupChild(priceController, View.priceView, new(price));
    }

    async Task RequestLurePurchase(string lureId)
    {
        View.DisableButton(true);
        try
        {
            await Context.Game.LureInstantBuyManager.InstantBuyLure(lureId);
            Context.Game.DuelsManager.RemoveBoughtFishFromList(lureId);
            if (Context.Game.PlayerManager.Player.Backpack.TryGetLure(lureId) is { } lure)
                LurePurchased.Invoke(lure);
        }
        finally
        {
            if (Status != Status.Destroyed)
                ChangeLure();
        }
    }
}
