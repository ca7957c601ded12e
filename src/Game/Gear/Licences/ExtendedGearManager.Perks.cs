using Tarnhook.Content;
using Tarnhook.Features.Shop;
using Tarnhook.Net;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Gear;

/// <summary>A perk that was drawn and waits to be chosen.</summary>
public sealed class ShuffledPerkModel : BasePerkModel
{
    public ShuffledPerkModel(ShuffledPerk drawn)
    {
        ShuffledId = drawn.shuffledId ?? "";
        Update(drawn.info);
    }

    public string ShuffledId { get; }
}

// Perks are drawn, and one of them is kept.
public partial class ExtendedGearManager
{
    /// <summary>The first one in which two perks differ says which is better.</summary>
    static readonly ExtendedGearPerkEffectType[] effectsOrder =
    [
        ExtendedGearPerkEffectType.GPE_FISH_WEIGHT,
        ExtendedGearPerkEffectType.GPE_FISH_PROBABILITY,
        ExtendedGearPerkEffectType.GPE_ROD_DAMAGE,
    ];

    List<string> activePerks = [];

    /// <summary>Asks what can be drawn today, and tells the place.</summary>
    public async Task DrawAvailablePerks(ExtendedGearPerkSlotModel slot)
    {
        activePerks = (
            await SendRequest<DrawablePerksResponse>(new DrawablePerksRequest { gearId = slot.ExtendedGear.Id })
        ).perks;
        VerifyPerks(slot);
    }

    public void VerifyPerks(ExtendedGearPerkSlotModel slot) =>
        slot.ContentItem.Upgrade.SetAvailableActivePerks(activePerks);

    public static bool IsFree(ExtendedGearPerkSlotModel slot, ExtendedGearShuffleContentModel shuffle) =>
        shuffle.ShufflePrice.DefaultPrice is null || (shuffle.FreeIfEmpty && !slot.PerkModel.HasPerk);

    /// <param name="onPaid">The draw begins: whoever can't pay never sees it.</param>
    /// <returns>The best first; none when nothing was drawn.</returns>
    public Task<List<ShuffledPerkModel>> ShufflePerk(
        ExtendedGearPerkSlotModel slot,
        ExtendedGearShuffleContentModel shuffle,
        Action onPaid
    ) =>
        Draw(
            IsFree(slot, shuffle) ? null : shuffle.ShufflePrice,
            onPaid,
            async priceId =>
                (
                    await SendRequest<ShuffleExtendedGearPerkReply>(
                        new ShuffleExtendedGearPerkRequest
                        {
                            gearId = slot.ExtendedGear.Id,
                            slotIndex = slot.ContentItem.SlotIndex,
                            shuffleId = shuffle.Id,
                            priceId = priceId,
                        }
                    )
                ).perkInfo
        );

    /// <summary>The voucher is used up; some cost something beside it.</summary>
    /// <inheritdoc cref="ShufflePerk(ExtendedGearPerkSlotModel, ExtendedGearShuffleContentModel, Action)"/>
    public Task<List<ShuffledPerkModel>> ShufflePerk(
        ExtendedGearPerkSlotModel slot,
        LicenceVoucherModel voucher,
        Action onPaid
    ) =>
        Draw(
            voucher.ContentModel.FirstShuffle?.ShufflePrice is { DefaultPrice: not null } price ? price : null,
            onPaid,
            async priceId =>
                (
                    await SendRequest<LicenceVoucherShuffleReply>(
                        new LicenceVoucherShuffleRequest
                        {
                            voucherId = voucher.Id,
                            gearId = slot.ExtendedGear.Id,
                            slotIndex = slot.ContentItem.SlotIndex,
                            shuffleId = voucher.ContentModel.FirstShuffle?.Id,
                            priceId = priceId,
                        }
                    )
                ).perks
        );

    /// <param name="price">None for what costs nothing.</param>
    /// <param name="ask">Gets the id of the price that the player has chosen.</param>
    Task<List<ShuffledPerkModel>> Draw(
        PriceContentModel? price,
        Action onPaid,
        Func<string?, Task<List<ShuffledPerk>>> ask
    )
    {
        var end = new TaskCompletionSource<List<ShuffledPerkModel>>();
        if (price is null)
            MainThread.Forget(Send(null));
        else
            Game.ShopManager.CheckResources(
                price,
                chosen => MainThread.Forget(Send(chosen.Id)),
                () => end.TrySetResult([]),
                ShopEnterModel.FromResourceDeficiency.ToShufflePerk()
            );
        return end.Task;

        async Task Send(string? priceId)
        {
            onPaid();
            try
            {
                end.TrySetResult(Read(await ask(priceId)));
            }
            catch (UnansweredException)
            {
                // The window in which it was to be seen says that there is none.
            }
            finally
            {
                // The cards are not shuffled for ever, whatever has come.
                end.TrySetResult([]);
            }
        }
    }

    /// <summary>For developers: the best that there can be.</summary>
    public async Task<List<ShuffledPerkModel>> DebugShuffleMaxPerks(ExtendedGearPerkSlotModel slot) =>
        Read(
            (
                await SendRequest<DebugShuffleMaxPerksReply>(
                    new DebugShuffleMaxPerksRequest
                    {
                        gearId = slot.ExtendedGear.Id,
                        slotIndex = slot.ContentItem.SlotIndex,
                    }
                )
            ).perkInfo
        );

    static List<ShuffledPerkModel> Read(List<ShuffledPerk> perks)
    {
        var drawn = perks.ConvertAll(perk => new ShuffledPerkModel(perk));
        drawn.Sort(CompareShuffledPerks);
        return drawn;
    }

    /// <param name="slot">For which it was drawn.</param>
    /// <param name="perk">None keeps the old one.</param>
    /// <param name="place">Where it goes.</param>
    public async Task ConfirmPerk(
        ExtendedGearPerkSlotModel slot,
        ShuffledPerkModel? perk,
        ExtendedGearPerkSlotModel place
    )
    {
        var request = new ConfirmShuffledExtendedGearPerkRequest
        {
            gearId = slot.ExtendedGear.Id,
            shuffledId = perk?.ShuffledId,
        };
        if (place != slot)
            request.slotnumber = place.ContentItem.SlotIndex;
        await SendRequest<ChooseShuffledExtendedGearPerkReply>(request);
        // Other fish come, or heavier ones.
        Game.FishScoreManager.OnExtendedGearPerkChanged();
        Game.PowerScoreManager.ShowPendingNotifications();
    }

    /// <summary>Who has too little is shown the way to more.</summary>
    public void UpgradeExtendedGearToPremium(ExtendedGearModel gear, Action onBought) =>
        Game.ShopManager.CheckResources(
            gear.PremiumUpgradePrice,
            price =>
                SendGeneralRequest<UpgradeExtendedGearToPremiumRequest, UpgradeExtendedGearToPremiumReply>(
                    new() { id = gear.Id, price_id = price.Id },
                    reply =>
                    {
                        OnGeneralReply<UpgradeExtendedGearToPremiumReply>(reply.result);
                        Game.PowerScoreManager.ShowPendingNotifications();
                    },
                    onBought,
                    null
                ),
            ShopEnterModel.FromResourceDeficiency.ToUpgradeExtendedGear()
        );

    /// <summary>Negative when the first one is better: for a rarer fish, or stronger.</summary>
    public static int CompareShuffledPerks(ShuffledPerkModel one, ShuffledPerkModel other)
    {
        int difference = Compare(one.PerkModel?.Fish?.Rarity, other.PerkModel?.Fish?.Rarity);
        foreach (var effect in effectsOrder)
            if (difference == 0)
                difference = Compare(one.GetEffect(effect)?.Value, other.GetEffect(effect)?.Value);
        return difference;
    }

    /// <summary>What is missing comes last.</summary>
    static int Compare<T>(T? one, T? other)
        where T : struct, IComparable =>
        (one, other) switch
        {
            (null, null) => 0,
            (null, _) => 1,
            (_, null) => -1,
            var (a, b) => b.Value.CompareTo(a.Value),
        };

    public IEnumerable<ExtendedGearModel> GetGearsWithPerk(ExtendedGearPerkContentModel perk) =>
        Game.PlayerManager.Player.Backpack.ExtendedGears.Where(gear => gear.AvailablePerks.Contains(perk));
}
