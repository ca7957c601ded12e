using Tarnhook.Protocol;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Developers;
using Tarnhook.Server.Rewards;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Gear.Licences
{
    /// <summary>Good for one perk or one charge, as long as it lasts.</summary>
    public sealed record OwnedVoucher(string Id, DateTimeOffset Until);

    /// <summary>Vouchers for perks that are better than most.</summary>
    public sealed class VoucherCase : PlayerPart
    {
        public List<OwnedVoucher> Vouchers { get; set; } = [];

        public override DateTimeOffset? Due => Vouchers.Count == 0 ? null : Vouchers.Min(each => each.Until);

        public override void Beat() => Vouchers.RemoveAll(each => each.Until <= World.Now);

        public override void Mend() => Vouchers.RemoveAll(each => Find(each.Id) == null);

        LicenceVoucherProto? Find(string? id) =>
            World.Content.Root.licenceVouchersTable.Find(voucher => voucher.id == id);

        public void Add(string id, int amount)
        {
            if (Find(id) is not { } voucher)
                return;
            var until = World.Now + voucher.duration.Duration;
            Vouchers.AddRange(Enumerable.Repeat(new OwnedVoucher(id, until), amount));
            Greet();
        }

        [Command("Gives vouchers for perks")]
        public void Give(string voucher, int amount) => Add(voucher, amount);

        OwnedVoucher? First(string? id) =>
            Vouchers.Where(each => each.Id == id && each.Until > World.Now).MinBy(each => each.Until);

        public LicenceVoucherProto Owned(string? id) =>
            First(id) != null && Find(id)! is var voucher && voucher.activationTime.SecondsFrom(World.Now) == 0
                ? voucher
                : throw new RefusedException($"no voucher \"{id}\"");

        /// <summary>It is used up; the one that ends first goes.</summary>
        public PaidVoucher Use(string? id)
        {
            var used = First(id)!;
            Vouchers.Remove(used);
            Greet();
            return new(used.Id, (used.Until - World.Now).TotalSeconds);
        }

        /// <summary>It is good for as long as it was when it was used.</summary>
        public void GiveBack(PaidVoucher voucher)
        {
            if (Find(voucher.Id) != null)
                Vouchers.Add(new(voucher.Id, World.Now.AddSeconds(voucher.Seconds)));
        }

        public override void Greet()
        {
            var all = new LicenceVouchers();
            all.vouchers.AddRange(
                Vouchers.Select(each => new LicenceVoucher
                {
                    id = each.Id,
                    secondsToExpire = (int)Math.Ceiling((each.Until - World.Now).TotalSeconds),
                    secondsToActivation = Find(each.Id)!.activationTime.SecondsFrom(World.Now),
                })
            );
            Player.Send(new LicenceVouchersNotification { vouchers = all });
        }
    }

    sealed class LicenceVoucherReward : RewardKind
    {
        public override IEnumerable<PackElementTypeEnumProto> Types => [PackElementTypeEnumProto.LICENCE_VOUCHER_PE];

        public override void Give(Player player, Gift gift) => player.VoucherCase.Add(gift.Id, gift.Amount);

        public override void Describe(Gift gift, ClaimableRewardPart part) =>
            part.licenceVouchers.Add(new() { id = gift.Id, amount = gift.Amount });
    }
}

namespace Tarnhook.Server.State
{
    public partial class Player
    {
        public Gear.Licences.VoucherCase VoucherCase => Part<Gear.Licences.VoucherCase>();
    }
}
