using Tarnhook.Protocol;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Developers;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Gear.Licences;

/// <summary>Perks are drawn and chosen, and premium licences bought.</summary>
public sealed class LicenceHandler : Handler
{
    public DrawablePerksResponse Tell(Player player, DrawablePerksRequest request)
    {
        var reply = new DrawablePerksResponse();
        reply.perks.AddRange(player.Licences.Drawable(request.gearId));
        return reply;
    }

    public ShuffleExtendedGearPerkReply Draw(Player player, ShuffleExtendedGearPerkRequest request)
    {
        var reply = new ShuffleExtendedGearPerkReply { result = true };
        reply.perkInfo.AddRange(
            Describe(player.Licences.Draw(request.gearId, request.slotIndex, request.shuffleId, request.priceId))
        );
        return reply;
    }

    public LicenceVoucherShuffleReply Draw(Player player, LicenceVoucherShuffleRequest request)
    {
        var reply = new LicenceVoucherShuffleReply { voucherId = request.voucherId };
        reply.perks.AddRange(
            Describe(player.Licences.DrawFor(request.voucherId, request.gearId, request.slotIndex, request.priceId))
        );
        return reply;
    }

    /// <summary>Of the water that the player is at.</summary>
    [ForDevelopers]
    public void Set(Player player, SetCurrentLicenseLevelRequest request) =>
        player.Licences.BringTo(player.Travels.Current, (int)Math.Min(request.level, int.MaxValue));

    [ForDevelopers]
    public void Add(Player player, DebugAddLicenceVoucher message) => player.VoucherCase.Add(message.voucherId, 1);

    [ForDevelopers]
    public void Add(Player player, DebugAddRandomLicenceVoucher message)
    {
        if (World.Dice.Pick(World.Content.Root.licenceVouchersTable, _ => 1) is { } voucher)
            player.VoucherCase.Add(voucher.id, 1);
    }

    public ChooseShuffledExtendedGearPerkReply Choose(Player player, ConfirmShuffledExtendedGearPerkRequest request)
    {
        player.Licences.Choose(
            request.gearId,
            request.shuffledIdSpecified ? request.shuffledId : null,
            request.slotnumberSpecified ? request.slotnumber : null
        );
        return new() { result = true };
    }

    public UpgradeExtendedGearToPremiumReply Buy(Player player, UpgradeExtendedGearToPremiumRequest request)
    {
        player.Licences.BuyPremium(request.id, request.price_id);
        return new() { result = true };
    }

    [ForDevelopers]
    public DebugShuffleMaxPerksReply DrawBest(Player player, DebugShuffleMaxPerksRequest request)
    {
        var reply = new DebugShuffleMaxPerksReply();
        reply.perkInfo.AddRange(
            Describe(player.Licences.Draw(request.gearId, request.slotIndex, null, null, atBest: true))
        );
        return reply;
    }

    static IEnumerable<ShuffledPerk> Describe(DrawnPerks drawn) =>
        drawn.Perks.Select((perk, i) => new ShuffledPerk { shuffledId = $"{i}", info = Licences.Describe(perk) });
}
