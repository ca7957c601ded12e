using Tarnhook.Protocol;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Effect = Tarnhook.Protocol.ExtendedGearPerkEffectTypeEnumProto;

namespace Tarnhook.Server.Gear.Licences;

// Perks are drawn, and one of them is chosen.
public sealed partial class Licences
{
    /// <summary>Whatever can be drawn in this water now.</summary>
    public List<string> Drawable(string? gear) => DesignOf(WaterOf(gear)).perksShuffle?.perks ?? [];

    /// <summary>Of these the ones that go into a place. Where the design names none for it, any does.</summary>
    IEnumerable<ExtendedGearPerkProto> DrawableAt(string? gear, int slot)
    {
        var water = WaterOf(gear);
        var place =
            PlacesOf(water).ElementAtOrDefault(slot)?.id
            ?? LentPlacesOf(DesignOf(water)).FirstOrDefault(each => each.Slot == slot).Id;
        var named = World.Content.Root.extendedGearUpgradeTable.Find(each => each.id == place)?.perk ?? [];
        return Drawable(gear)
            .Where(id => named.Count == 0 || named.Contains(id))
            .Select(PerkOf)
            .OfType<ExtendedGearPerkProto>();
    }

    /// <summary>Draws perks for one place. The first one there can be free.</summary>
    public DrawnPerks Draw(string? gear, int slot, string? draw, string? priceId, bool atBest = false)
    {
        RefusedException.Unless(IsOpen, "no perks yet");
        var water = WaterOf(gear);
        var licence = Of(water);
        RefusedException.Unless(OpenPlacesOf(water).Contains(slot), $"the place {slot} is closed");
        var design = DesignOf(water);
        var way = World.Content.Root.extendedGearShuffleTable.Find(each => each.id == draw);
        RefusedException.Unless(
            atBest || way != null && design.perksShuffle?.shuffles.Contains(way.id) == true,
            $"no such draw \"{draw}\""
        );
        bool isFree = way is { freeIfEmpty: true } && !licence.Perks.ContainsKey(slot);
        var paid = isFree ? null : Pay(way, priceId);
        var perks = DrawableAt(gear, slot)
            .Where(perk =>
                way is not { rarities.Count: > 0 } || way.rarities.Contains($"{(RarityEnumProto)(int)perk.rarity}")
            )
            .ToList();
        RefusedException.Unless(perks.Count > 0, "no such perk here");
        var drawn = TakeSeen(licence, slot, way?.id) ?? [];
        while (drawn.Count < Math.Max(1, way?.amount ?? 1) && perks.Count > 0)
        {
            var perk = World.Dice.Pick(
                perks,
                each => each.drawProbability * (1 + Player.HappyHours.MoreOften(each, slot, water))
            )!;
            // Several of one draw are about several fish.
            perks.Remove(perk);
            drawn.Add(new(perk.id, perk.effects.ToDictionary(each => each.effectType, each => Value(each, atBest))));
        }
        licence.Drawn = new(slot, drawn)
        {
            IsPlaced = isFree && drawn.Count == 1,
            Paid = paid,
            By = way?.id,
        };
        // Else the first draw would be free until it pleases.
        if (licence.Drawn.IsPlaced)
            licence.Perks[slot] = drawn[0];
        Player.Did(new(DeedKind.PerkDrawn, gear ?? "", drawn.Count) { Water = water });
        return licence.Drawn;
    }

    PaidPrice? Pay(ExtendedGearShuffleProto? way, string? priceId)
    {
        Player.Wallet.Pay(way?.price, priceId);
        return way?.price?.prices.Find(each => each.id == priceId) is { } price
            ? new(price.resource!, price.price)
            : null;
    }

    /// <summary>The place of an event, which takes none.</summary>
    const int WithoutVouchers = 3;

    /// <summary>One perk as good as the voucher says, for a fish that has none here yet.</summary>
    /// <param name="priceId">Some vouchers only make it cheaper.</param>
    public DrawnPerks DrawFor(string? voucherId, string? gear, int slot, string? priceId)
    {
        RefusedException.Unless(IsOpen, "no perks yet");
        var water = WaterOf(gear);
        var licence = Of(water);
        RefusedException.Unless(
            OpenPlacesOf(water).Contains(slot) && slot != WithoutVouchers,
            $"the place {slot} is closed"
        );
        var voucher = Player.VoucherCase.Owned(voucherId);
        var others = licence.Perks.Where(each => each.Key != slot).Select(each => each.Value.Id).ToList();
        var perks = DrawableAt(gear, slot)
            .Where(perk =>
                !others.Contains(perk.id)
                && (!voucher.fisheryIdSpecified || voucher.fisheryId == water)
                && (!voucher.fishIdSpecified || perk.conditions.Exists(each => each.value == voucher.fishId))
                // The rarity of a fish is its own, whatever stands beside it.
                && (!voucher.raritySpecified || voucher.fishIdSpecified || (int)perk.rarity == (int)voucher.rarity)
            )
            .ToList();
        RefusedException.Unless(perks.Count > 0, "no perk for this voucher here");
        var paid = Pay(
            World.Content.Root.extendedGearShuffleTable.Find(each => each.id == voucher.shuffles.FirstOrDefault()),
            priceId
        );
        var used = Player.VoucherCase.Use(voucherId);
        var drawn = TakeSeen(licence, slot, voucherId)?.Find(seen => perks.Exists(each => each.id == seen.Id));
        if (drawn is null)
        {
            var perk = World.Dice.Pick(perks, _ => 1)!;
            var better = voucher.alteredEffects?.effects ?? [];
            drawn = new(
                perk.id,
                perk.effects.ToDictionary(
                    each => each.effectType,
                    each =>
                        Value(better.Find(other => other.effectType == each.effectType) ?? each, atBest: false)
                            .AtMost(MostOf(each.effectType))
                )
            );
        }
        licence.Drawn = new(slot, [drawn])
        {
            Voucher = used,
            Paid = paid,
            By = voucherId,
        };
        Player.Did(new(DeedKind.PerkDrawn, gear ?? "") { Water = water });
        return licence.Drawn;
    }

    /// <summary>The best that a voucher can bring.</summary>
    float? MostOf(Effect effect) =>
        effect switch
        {
            Effect.GPE_FISH_WEIGHT => World.Content.Root.licenceVoucherSettings?.maxWeightEffect,
            Effect.GPE_FISH_PROBABILITY => World.Content.Root.licenceVoucherSettings?.maxProbabilityEffect,
            Effect.GPE_ROD_DAMAGE => World.Content.Root.licenceVoucherSettings?.maxDamageEffect,
            _ => null,
        };

    /// <summary>Whole steps, and twice as often one of the lower half.</summary>
    float Value(ExtendedGearPerkEffectProto effect, bool atBest)
    {
        var (least, most) = (effect.effectProperties!.min, effect.effectProperties.max);
        int steps = (int)MathF.Round((most - least) / Math.Max(effect.increaseBy, .001f));
        int step = atBest ? steps : Math.Min(World.Dice.Below(steps + 1), World.Dice.Below(steps + 1));
        return MathF.Round(least + step * effect.increaseBy, 4);
    }

    /// <param name="drawn">Which of those that were drawn; none keeps what is there.</param>
    /// <param name="place">Where it goes; none for the place that it was drawn for.</param>
    public void Choose(string? gear, string? drawn, int? place)
    {
        var water = WaterOf(gear);
        var licence = Of(water);
        var waiting = licence.Drawn ?? throw new RefusedException("nothing was drawn");
        licence.Drawn = null;
        if (drawn is null)
            return;
        RefusedException.Unless(
            int.TryParse(drawn, out int number) && number >= 0 && number < waiting.Perks.Count,
            $"\"{drawn}\" was not drawn"
        );
        int slot = place ?? waiting.Slot;
        RefusedException.Unless(
            slot == waiting.Slot || !waiting.IsPlaced && OpenPlacesOf(water).Contains(slot),
            $"it can't go to place {slot}"
        );
        var perk = waiting.Perks[number];
        licence.Perks[slot] = perk;
        Player.Did(new(DeedKind.PerkConfirmed, perk.Id) { Rarity = PerkOf(perk.Id)?.rarity.ToString() });
    }

    /// <summary>The best one goes into the place that it was drawn for. Where there is one already, nothing was bought.</summary>
    void Settle(string water, OwnedLicence licence, DrawnPerks waiting)
    {
        if (
            waiting.Perks.Count > 0
            && !licence.Perks.ContainsKey(waiting.Slot)
            && OpenPlacesOf(water).Contains(waiting.Slot)
        )
            licence.Perks[waiting.Slot] = waiting
                .Perks.OrderByDescending(perk => PerkOf(perk.Id)!.rarity)
                .ThenByDescending(perk => perk.Effects.Values.Sum())
                .First();
        else
        {
            if (waiting.Voucher is { } voucher)
                Player.VoucherCase.GiveBack(voucher);
            if (waiting.Paid is { } paid)
                Player.Wallet[paid.Resource] += paid.Amount;
            licence.PaidBack.Add(waiting);
        }
    }

    /// <summary>What he has seen there and not paid for; it can be seen again once.</summary>
    static List<OwnedPerk>? TakeSeen(OwnedLicence licence, int slot, string? by)
    {
        var seen = licence.PaidBack.Find(each => (each.Slot, each.By) == (slot, by));
        return seen != null && licence.PaidBack.Remove(seen) ? seen.Perks : null;
    }
}
