using Tarnhook.Features.Events;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using Tarnhook.Ui.Switches;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.BossHunt;

public enum BossHuntClanPackPurchaseState
{
    BASIC = 0,
    TO_BUY = 1,
    PURCHASED = 2,
}

/// <summary>A pack for money: something for the buyer, and something for everybody in the clan.</summary>
public sealed class BossHuntClanPackOfferElement : BaseUpdatableView<BossHuntClanPackOfferContentModel>
{
    public required PhraselText descriptionText;
    public required LoadableImage offerAssetBundle;

    /// <summary>There is room for so many.</summary>
    public required CompositeRewardElement[] rewardElements;
    public required CompositeRewardElement clanRewardElement;
    public required StateSwitch<BossHuntClanPackPurchaseState> purchaseStateSwitch;
    public required TkButton buyButton;
    public required GenericPriceElement price;

    public OrderedDelegate<BossHuntClanPackOfferContentModel> OnBuy { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(buyButton.OnClick, () => OnBuy.Invoke(Model));
    }

    protected override void OnModelChanged(
        BossHuntClanPackOfferContentModel? oldModel,
        BossHuntClanPackOfferContentModel newModel
    )
    {
        offerAssetBundle.Setup(newModel.Graphic.ToDefaultEntry());
        price.Setup(newModel.BuyButtonModel);
        var rewards = newModel.OfferRewardModels ?? [];
        foreach (var (i, element) in rewardElements.Index())
        {
            element.Node.Active = i < rewards.Count;
            if (i < rewards.Count)
                element.Show(rewards[i]);
        }
        clanRewardElement.Node.Active = newModel.ClanWallRewardModel is not null;
        if (newModel.ClanWallRewardModel is { } forAll)
            clanRewardElement.Show(forAll);
        base.OnModelChanged(oldModel, newModel);
    }

    public override void OnModelUpdated()
    {
        purchaseStateSwitch.Switch(
            Model.CanBeBought ? BossHuntClanPackPurchaseState.TO_BUY : BossHuntClanPackPurchaseState.PURCHASED
        );
        descriptionText.Setup(Model.CanBeBought ? Model.ClanMembersTextId : "boss_hunt_clan_offer_sent_description");
    }

    public static readonly Template<BossHuntClanPackOfferElement> Card = new(
        "hunt/clan-pack",
        ui =>
        {
            ui.Place(Centre(400, 620));
            var plate = ui.Panel(Fill, Skin.Panel);
            var own = plate.Child(Top(130).Inset(20, 190, 20, 0), "For the buyer");
            own.Add(new HorizontalGroup { Spacing = 6, Align = new(.5f, .5f) });
            var buy = plate.Button(Bottom(84).Inset(40, 0, 40, 0).Up(26), Skin.Green);
            var sent = plate.Icon(Bottom(76).Wide(76).Up(30), "check");
            return new()
            {
                offerAssetBundle = plate.Image(Top(150).Wide(150).Up(-26)),
                rewardElements = [Reward(own), Reward(own), Reward(own)],
                descriptionText = plate.Phrase(Top(76).Inset(30, 0, 30, 0).Up(-322), Skin.Text.Small),
                clanRewardElement = Reward(plate.Child(Top(110).Up(-396), "For the clan")),
                buyButton = buy,
                price = buy.Put(Prices.Tag, Fill.Inset(14, 0, 14, 0)),
                purchaseStateSwitch = ui.Add(new StateSwitch<BossHuntClanPackPurchaseState>())
                    .Show(buy, BossHuntClanPackPurchaseState.TO_BUY)
                    .Show(sent, BossHuntClanPackPurchaseState.PURCHASED),
            };
        }
    )
    {
        Example = view => view.Setup(Sample),
    };

    static BossHuntClanPackOfferContentModel Sample =>
        new(
            new()
            {
                id = "clan-pack",
                purchaseLimit = 1,
                clanMembersTextId = "hunt.clanPack",
                offerRewardId = "hunt.pass",
                graphic = new() { bundleName = "icons", assetName = "ticket" },
                inAppPrice = new() { priceValue = "499" },
            }
        );

    static CompositeRewardElement Reward(INode into)
    {
        var place = into.Child(Centre(106, 118), "Reward");
        var reward = place.Put(RewardElements.Bare, Centre(180, 200));
        reward.Node.Scale = new(.56f, .56f, 1);
        return reward;
    }
}
