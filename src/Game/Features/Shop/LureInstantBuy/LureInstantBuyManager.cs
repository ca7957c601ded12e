using Tarnhook.Content;
using Tarnhook.Features.Shop;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public LureInstantBuyManager LureInstantBuyManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Shop
{
    /// <summary>What a lure costs that the player lacks for a duel.</summary>
    public sealed class LureInstantBuyContentModel(LureInstantBuyProto proto)
    {
        public string Id => proto.id;
        public SinglePriceContentModel? Price { get; } = proto.price is { } price ? new(price) : null;
        public bool IsEnabled => proto.enabled;
    }

    public sealed class LureInstantBuySettingsContentModel(LureInstantBuySettingsProto proto)
    {
        public bool Enabled => proto.enabled;
        public IReadOnlyList<LureInstantBuyContentModel> LureInstantBuy { get; } =
            proto.lureInstantBuy.ConvertAll(each => new LureInstantBuyContentModel(each));
    }

    public static class LureInstantBuys
    {
        extension(LureModel lure)
        {
            /// <summary>None for a lure that is not sold on the spot.</summary>
            public SinglePriceContentModel? InstantBuyPrice =>
                LiveContent.LureInstantBuySettings is { Enabled: true } settings
                    ? settings
                        .LureInstantBuy.FirstOrDefault(each =>
                            each.IsEnabled && each.Id == lure.Content.LureInstantBuySettingsId
                        )
                        ?.Price
                    : null;
        }
    }

    /// <summary>Buys a lure that a duel asks for, without leaving it.</summary>
    public sealed class LureInstantBuyManager : AbstractRequestGameManager
    {
        /// <summary>Ends when the player has it.</summary>
        public async Task InstantBuyLure(string lureId)
        {
            var reply = await SendRequest<LureInstantBuyReply>(new LureInstantBuyRequest { lureId = lureId });
            var reward = Game.RewardManager.Create(reply.reward);
            // Whoever went on now would be in the duel without it.
            Game.LegacyWindowManager.ShowThrobber();
            try
            {
                await Game.RewardManager.Parts.ClaimAll([reward]);
            }
            finally
            {
                Game.LegacyWindowManager.HideThrobber();
            }
            await Game.ClaimableRewardManager.SilentClaim([reward]);
        }
    }
}

namespace Tarnhook.Content
{
    public static partial class LiveContent
    {
        static readonly ContentRecord<
            LureInstantBuySettingsProto,
            LureInstantBuySettingsContentModel
        > lureInstantBuySettings = new(
            8,
            "lureInstantBuySettings",
            c => c.lureInstantBuySettings,
            r => new(r ?? new())
        );

        public static LureInstantBuySettingsContentModel LureInstantBuySettings => lureInstantBuySettings.Value;
    }
}
