using Tarnhook.Protocol;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Shop;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Shop
{
    /// <summary>Which gift codes the player has used.</summary>
    public sealed class Codes : PlayerPart
    {
        /// <summary>Why a code brings nothing, as clients are told.</summary>
        enum Reason : uint
        {
            Unknown = 1,
            Used = 2,
        }

        public HashSet<string> Used { get; set; } = [];

        [Developers.Command("Uses a gift code")]
        public void Claim(string code)
        {
            var reason =
                GiftCodes.PackOf(code) is not { } pack ? Reason.Unknown
                : Used.Contains(pack) ? Reason.Used
                : 0;
            if (reason != 0)
            {
                Player.Send(new GiftCodeInvalid { code = code, reason = (uint)reason });
                return;
            }
            Used.Add(GiftCodes.PackOf(code)!);
            var reward = Player.RewardBook.Make(GiftCodes.PackOf(code), "GiftCode");
            Player.Send(new GivenRewardMessage { message = "", rewards = { reward! } });
        }

        /// <summary>The shop takes them in the first weeks; without this it would forget that at each change.</summary>
        public override bool IsAlwaysTold => true;

        public override void Tell(PlayerInfo info)
        {
            if (World.Content.Root.giftCodeShopItemTable.FirstOrDefault() is not { } entry)
                return;
            var until = World.Days.StartOf(Player.Profile.FirstDay) + TimeSpan.FromSeconds(entry.timeAfterRegistration);
            if (until > World.Now)
                info.giftCodeSecondsLeft = Run.Seconds(until - World.Now);
        }
    }

    /// <inheritdoc cref="Codes"/>
    public sealed class CodeHandler : Handler
    {
        public GiftCodeClaimReply Claim(Player player, GiftCodeClaimRequest request)
        {
            player.Codes.Claim(request.code ?? "");
            return new();
        }

        public void Refresh(Player player, GiftCodeRefreshRequest _) { }
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public Codes Codes => Part<Codes>();
    }
}
