/*
 * Holds what lies in one perk slot: the perk's content and the effect values drawn for it, or
 * nothing. Update turns the server's PerkInSlot into content from LiveContent, and Random makes up
 * an example from the same content. Effect values are kept in per cent, while server and content
 * give fractions. An empty slot has a null PerkModel and no effects, and the lookups and
 * comparisons rely on that.
 */
using Tarnhook.Content;
using Tarnhook.Gear;
using Tarnhook.Protocol;

namespace Tarnhook.Player;

/// <summary>A perk with the values that were drawn for it, or the place for one.</summary>
public class BasePerkModel : UpdatableModel
{
    public const string FISH_STATE = "Fish";
    public const string CHAMPIONSHIP_STATE = "Championship";
    public const string DUEL_STATE = "Duel";
    public const string NO_PERK_STATE = "NoPerk";

    public ExtendedGearPerkContentModel? PerkModel { get; private set; }
    public IReadOnlyList<ExtendedGearPerkEffectModel> Effects { get; private set; } = [];
    public bool HasPerk => PerkModel is not null;

    public static List<BasePerkModel> CreateFromSimpleExtendedGearInfo(ExtendedGearSimpleInfo info) =>
        info.perkInfo.ConvertAll(p =>
        {
            var perk = new BasePerkModel();
            perk.Update(p);
            return perk;
        });

    /// <summary>An example, to show what the perk could be.</summary>
    public static BasePerkModel Random(ExtendedGearPerkContentModel perk) =>
        new()
        {
            PerkModel = perk,
            Effects = [.. perk.Effects.Select(e => ExtendedGearPerkEffectModel.Random(perk, e.Type))],
        };

    /// <summary>
    /// Replaces everything: null, a missing id or a perk that the content does not know empties the
    /// slot.
    /// </summary>
    public void Update(PerkInSlot? perkInfo)
    {
        PerkModel =
            perkInfo is { perkId: { } id } && LiveContent.HasExtendedGearPerk(id)
                ? LiveContent.GetExtendedGearPerk(id)
                : null;
        // Effects that the perk's content does not list are dropped, since the constructor looks
        // each one up there. The two enums are separate types, matched by their numbers.
        Effects = PerkModel is null
            ? []
            :
            [
                .. perkInfo!
                    .perkEffects.Where(e => PerkModel.Effects.Any(known => (int)known.Type == (int)e.perkType))
                    .Select(e => new ExtendedGearPerkEffectModel(PerkModel, e)),
            ];
        NotifyChanged();
    }

    public ExtendedGearPerkEffectModel? GetEffect(ExtendedGearPerkEffectType type) =>
        Effects.FirstOrDefault(e => e.ContentItem.Type == type);

    public bool EqualValues(BasePerkModel other) => PerkModel == other.PerkModel && EqualsEffects(other);

    /// <summary>
    /// Goes through the effect types rather than the lists, so order does not matter. An effect
    /// missing on both sides is equal; one missing on one side differs even from a value of 0.
    /// </summary>
    public bool EqualsEffects(BasePerkModel other) =>
        Enum.GetValues<ExtendedGearPerkEffectType>()
            .All(type => GetEffect(type)?.Value is var own && own == other.GetEffect(type)?.Value);

    /// <summary>
    /// Every type other than championship and duel counts as a fish perk, new ones included.
    /// </summary>
    public string GetPerkState() =>
        PerkModel?.Type switch
        {
            null => NO_PERK_STATE,
            ExtendedGearPerkType.IN_CHAMPIONSHIP => CHAMPIONSHIP_STATE,
            ExtendedGearPerkType.IN_DUEL => DUEL_STATE,
            _ => FISH_STATE,
        };
}

/// <summary>One thing that a perk makes better.</summary>
/// <param name="value">In per cent.</param>
public sealed class ExtendedGearPerkEffectModel(ExtendedGearPerkEffectContentModel contentItem, float value)
{
    /// <summary>
    /// The server sends a fraction: 0.25 becomes 25.
    /// </summary>
    public ExtendedGearPerkEffectModel(ExtendedGearPerkContentModel perk, PerkEffect proto)
        : this(perk.GetEffect((ExtendedGearPerkEffectType)(int)proto.perkType), proto.effect * 100) { }

    public ExtendedGearPerkEffectContentModel ContentItem { get; set; } = contentItem;
    public float Value { get; set; } = value;

    public static ExtendedGearPerkEffectModel Random(ExtendedGearPerkContentModel perk, ExtendedGearPerkEffectType type)
    {
        var effect = perk.GetEffect(type);
        var (min, max) = (effect.EffectProperties.Min, effect.EffectProperties.Max);
        // Content limits are fractions as well: with 0.1 to 0.3 and a draw of 0.5 the value is 20.
        // NextSingle stays below 1.
        return new(effect, (min + (max - min) * System.Random.Shared.NextSingle()) * 100);
    }
}
