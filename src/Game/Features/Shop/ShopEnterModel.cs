using Tarnhook.Player;
using Tarnhook.Protocol;
using static Tarnhook.Protocol.ShopEnterRequest;
using Resource = Tarnhook.Protocol.ShopEnterRequest.Resource;

namespace Tarnhook.Features.Shop;

/// <summary>Why the player comes to the shop; the server is told.</summary>
public abstract class ShopEnterModel(EnterSource source)
{
    public ShopEnterRequest ToProto()
    {
        var request = new ShopEnterRequest { source = source };
        FillProto(request);
        return request;
    }

    protected virtual void FillProto(ShopEnterRequest request) { }

    public static ShopEnterModel FromSC() => new SimpleShopEnterModel(EnterSource.ButtonTopBarSC);

    public static ShopEnterModel FromHC() => new SimpleShopEnterModel(EnterSource.ButtonTopBarHC);

    public static ShopEnterModel FromMainscreenButton() => new SimpleShopEnterModel(EnterSource.ButtonMainscreen);

    public static ShopEnterModel FromBuffIcon(BuffModel buffModel, bool inDuel) =>
        new ShopEnterFromBuffIconModel(buffModel, inDuel);

    public static ShopEnterModel FromEventGoal() => new SimpleShopEnterModel(EnterSource.EventGoal);

    public static ShopEnterModel FromSurvival(string survivalId) => new ShopEnterFromSurvivalModel(survivalId);

    public static ShopEnterModel FromChallenge(string challengeId) => new ShopEnterFromChallengeModel(challengeId);

    public static ShopEnterModel FromBattlePassWindow() => new SimpleShopEnterModel(EnterSource.BattlePassWindow);

    public static ShopEnterModel FromBHTicketOffer() => new SimpleShopEnterModel(EnterSource.BHTicketOffer);

    public static ShopEnterModel FromBossPassWindow() => new SimpleShopEnterModel(EnterSource.BossPassWindow);

    public static ShopEnterModel FromBingo() => new SimpleShopEnterModel(EnterSource.ResourceDeficiency);

    public static ShopEnterModel FromFlashEvent() => new SimpleShopEnterModel(EnterSource.ResourceDeficiency);

    public static ShopEnterModel FromStandaloneShop() => new SimpleShopEnterModel(EnterSource.StandaloneShop);

    /// <summary>Something was too dear.</summary>
    public static class FromResourceDeficiency
    {
        public static ShopEnterModel ToBuyShopItem(string shopItemId, bool inDuel) =>
            new ShopEnterFromShopItemResourcedeficiencyModel(shopItemId, inDuel);

        public static ShopEnterModel ToRestartFishing() => To(Resource.RestartFishing);

        public static ShopEnterModel ToCreateClan() => To(Resource.CreateClan);

        public static ShopEnterModel ToUpgradeExtendedGear() => To(Resource.UpgradeExtendedGear);

        public static ShopEnterModel ToShufflePerk() => To(Resource.ShufflePerk);

        public static ShopEnterModel ToUpgradeLure() => To(Resource.UpgradeLure);

        public static ShopEnterModel ToInstantOpenTimedBooster() => To(Resource.InstantOpenTimedBooster);

        public static ShopEnterModel ToRedrawRodProperty() => To(Resource.RedrawRodProperty);

        public static ShopEnterModel ToFortuneWheel() => To(Resource.FortuneWheel);

        public static ShopEnterModel ToSurvivalBuyLife() => To(Resource.SurvivalBuyLife);

        public static ShopEnterModel SkillTokensSupplyOffer() => To(Resource.SkillTokensSupplyOffer);

        static ShopEnterModel To(Resource resource) => new ShopEnterFromResourceDeficiencyModel(resource);
    }
}

public sealed class SimpleShopEnterModel(EnterSource source) : ShopEnterModel(source);

public sealed class ShopEnterFromBuffIconModel(BuffModel buffModel, bool inDuel) : ShopEnterModel(EnterSource.BuffIcon)
{
    protected override void FillProto(ShopEnterRequest request) =>
        (request.buffId, request.inDuel) = (buffModel.ContentItem.Id, inDuel);
}

public sealed class ShopEnterFromSurvivalModel(string survivalId) : ShopEnterModel(EnterSource.Survival)
{
    protected override void FillProto(ShopEnterRequest request) => request.survivalId = survivalId;
}

public sealed class ShopEnterFromChallengeModel(string challengeId) : ShopEnterModel(EnterSource.Challenge)
{
    protected override void FillProto(ShopEnterRequest request) => request.challengeId = challengeId;
}

public class ShopEnterFromResourceDeficiencyModel(Resource resource) : ShopEnterModel(EnterSource.ResourceDeficiency)
{
    protected override void FillProto(ShopEnterRequest request) => request.resource = resource;
}

public sealed class ShopEnterFromShopItemResourcedeficiencyModel(string shopItemId, bool inDuel)
    : ShopEnterFromResourceDeficiencyModel(Resource.BuyShopItem)
{
    protected override void FillProto(ShopEnterRequest request)
    {
        base.FillProto(request);
        (request.shopItemId, request.inDuel) = (shopItemId, inDuel);
    }
}
