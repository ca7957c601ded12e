using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.HappyHours;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Player;

namespace Tarnhook.Fishing.Fight;

/// <summary>Something that makes a fight easier, or its catch better.</summary>
/// <param name="Value">Empty where there is nothing to count.</param>
public readonly record struct FightEffect(AssetBundleEntryModel? Icon, string Name, string Value)
{
    /// <summary>Of a charged rod: it ends.</summary>
    public SuperchargedRodModel? Charge { get; init; }

    /// <summary>What it does, where no number says so.</summary>
    public string? About { get; init; }

    /// <summary>It helps only with a fish that the server counts for a match.</summary>
    public bool IsForMatches { get; init; }

    /// <summary>It would help, but not in this fight: it stays at home, does not suit the lure, or has not been learnt.</summary>
    public bool IsIdle { get; init; }
}

/// <summary>
/// What comes along into a fight. It is noted at the cast: by the time the fish bites a helper may be used up.
/// </summary>
public sealed class MinigameUseEffectPanelModel(IReadOnlyList<FightEffect> effects) : UpdatableModel
{
    IReadOnlyList<FightEffect> effects = effects;
    IReadOnlyList<FightEffect> before = effects;
    double powerScoreComboBonus;

    public IReadOnlyList<FightEffect> Effects =>
        [
            .. effects.Where(effect => !effect.IsIdle && (IsMinigameCompetition || !effect.IsForMatches)),
            .. OfPowerScore,
        ];

    /// <inheritdoc cref="FightEffect.IsIdle"/>
    public IEnumerable<FightEffect> Idle => effects.Where(effect => effect.IsIdle);

    /// <summary>The server tells it with the fish.</summary>
    public bool IsMinigameCompetition
    {
        get;
        set => UpdateValue(ref field, value);
    }

    IEnumerable<FightEffect> OfPowerScore =>
        powerScoreComboBonus > 0
            ? [new(Icon("energy"), Phrasel.GetPhrasel("powerscore_power_name"), Percent(powerScoreComboBonus))]
            : [];

    /// <inheritdoc cref="IsMinigameCompetition"/>
    public void UpdatePowerScoreComboBonus(double bonus)
    {
        if (powerScoreComboBonus == bonus)
            return;
        powerScoreComboBonus = bonus;
        NotifyChanged();
    }

    /// <summary>The next fish may find less.</summary>
    public void Update(IReadOnlyList<FightEffect> now)
    {
        (before, effects) = (effects, now);
        NotifyChanged();
    }

    /// <summary>The fish before this one comes back, with what came along for it.</summary>
    public void GoBack() => Update(before);

    internal static IReadOnlyList<FightEffect> EffectsOf(Game game, MinigameModel fight) =>
        [
            .. HelpersOf(game, fight),
            .. fight.EquippedLure is { } lure ? WorkOn(game, fight, lure).Where(effect => effect.Value != "") : [],
            .. IdleIn(game, fight),
        ];

    static bool IsEndless(Game game, MinigameModel fight, BuffModel buff) =>
        game.HappyHoursManager.IsBuffInfinite(fight.EquippedLure, buff);

    static IEnumerable<BuffModel> UsedIn(Game game, MinigameModel fight) =>
        fight.HelpersAlong.Where(buff => buff.Amount > 0 || IsEndless(game, fight, buff));

    static IEnumerable<FightEffect> IdleIn(Game game, MinigameModel fight)
    {
        var equipment = fight.Fishery.Player.Equipment;
        var helpers = game.BuffManager.GetAvailableBuffs().Except(UsedIn(game, fight)).OrderBy(buff => buff.Order);
        foreach (var helper in helpers)
            yield return new(helper.SmallIcon, Phrasel.GetPhrasel(helper.TranslationId), "") { IsIdle = true };
        if (fight.EquippedLure is not { } lure)
            yield break;
        if (equipment.EquippedRod is { } rod && fight.Fishery.ExtendedGearModel is { RodsFullyUnlocked: true })
            foreach (var property in rod.Properties.Where(each => !each.IsActive(lure, equipment.GetUsedBuffsIds())))
                yield return new(property.WhiteIcon, property.Translation, "") { IsIdle = true };
        if (game.LockFeatureManager.IsLocked(LockFeatureType.SKILL_TREE_LOCK))
            yield break;
        foreach (var skill in SkillsFor(game, fight, lure).Where(skill => !skill.IsUnlocked))
            yield return new(skill.Icon, Phrasel.GetPhrasel(skill.Name), "") { IsIdle = true };
    }

    /// <summary>Also those that are still to be learnt.</summary>
    static IEnumerable<SkillModel> SkillsFor(Game game, MinigameModel fight, LureModel lure) =>
        (game.SkillTreeManager.GetSkillTreeForFishery(fight.Fishery.Id)?.AllSkills ?? []).Where(skill =>
            skill.Type is SkillType.Weight or SkillType.Combo && skill.IsActive(lure, inCompetition: true)
        );

    static IEnumerable<FightEffect> HelpersOf(Game game, MinigameModel fight) =>
        UsedIn(game, fight)
            .OrderBy(buff => buff.Order)
            .Select(buff => new FightEffect(
                buff.IconFor(IsEndless(game, fight, buff)),
                Phrasel.GetPhrasel(buff.TranslationId),
                IsEndless(game, fight, buff) ? "∞" : ""
            )
            {
                About = buff.ModifierText,
            });

    /// <summary>Whatever makes this lure's fish heavier or worth more.</summary>
    static IEnumerable<FightEffect> WorkOn(Game game, MinigameModel fight, LureModel lure)
    {
        var equipment = fight.Fishery.Player.Equipment;
        if (game.MultiFishingManager.HooksIn(fight) is > 1 and var hooks)
            yield return new(Icon("hook"), Phrasel.GetPhrasel("fight.hooks"), $"×{hooks}")
            {
                About = Phrasel.GetPhrasel("multifishing_panel_info"),
            };
        if (
            game.BaitManager.GetBaitForLure(lure).FindLast(bait => bait is { IsEquipped: true, Amount: > 0 }) is
            { } bait
        )
            yield return new(bait.Icon, Phrasel.GetPhrasel("rewardKind.bait"), Percent(bait.DefaultComboBonusFraction));
        yield return new(
            LiveContent.GetResourcePackElement(ResourceType.SOFT_CURRENCY)?.SmallIcon,
            Phrasel.GetPhrasel(game.HappyHoursManager.TryGetCompatibleModelId(lure, HappyHourBonusType.SOFT_CURRENCY)),
            Percent(game.HappyHoursManager.GetSoftCurrencyBonus(lure))
        );
        // At first a rod only casts.
        if (equipment.EquippedRod is { } rod && fight.Fishery.ExtendedGearModel is { RodsFullyUnlocked: true })
        {
            yield return new(Icon("energy"), Phrasel.GetPhrasel("fight.charged"), Percent(rod.DreamFishingChanceBonus))
            {
                Charge = rod.SuperchargedRodModel,
            };
            foreach (var property in rod.Properties.Where(each => each.IsActive(lure, equipment.GetUsedBuffsIds())))
                yield return new(property.WhiteIcon, property.Translation, property.ValueText);
            yield return new(
                LiveContent.Settings.RodComboBonusIcon,
                Phrasel.GetPhrasel("comboBonusDescription"),
                Percent(rod.CurrentLevel?.ComboBonus ?? 0)
            );
        }
        foreach (var perk in new[] { equipment.FishPerkModel, equipment.CompetitivePerkModel })
            if (
                perk is { PerkModel: { } kind }
                && perk.GetEffect(ExtendedGearPerkEffectType.GPE_FISH_WEIGHT) is { } weight
            )
                yield return new(Icon("medal"), Phrasel.GetPhrasel(kind.TranslationId), Percent(weight.Value / 100))
                {
                    IsForMatches = perk == equipment.CompetitivePerkModel,
                };
        foreach (var skill in SkillsFor(game, fight, lure))
            if (skill.CurrentLevelModel is { } level)
                yield return new(skill.Icon, Phrasel.GetPhrasel(skill.Name), Percent(level.Value))
                {
                    IsForMatches = skill.IsInCompetitionOnly,
                };
        foreach (var effect in PowerOf(game, fight.Fishery.Id))
            yield return effect;
    }

    static IEnumerable<FightEffect> PowerOf(Game game, string water)
    {
        if (!game.FisheryPowerManager.TryGetModel(water, out var power))
            yield break;
        var (bonuses, off) = (game.FisheryPowerManager.GetBonuses(power), power.BonusesSettings);
        if (!off.ComboZoneSizeModifierDisabled)
            yield return new(Icon("boat"), Phrasel.GetPhrasel("boats.zone"), Percent(bonuses.ComboZoneSizeModifier));
        if (!off.BaitModifierDisabled)
            yield return new(Icon("bait"), Phrasel.GetPhrasel("boats.baits"), Percent(bonuses.BaitModifier));
        if (!off.FishWeightModifierDisabled)
            yield return new(Icon("weight"), Phrasel.GetPhrasel("boats.heavier"), Percent(bonuses.FishWeightModifier));
    }

    static AssetBundleEntryModel Icon(string name) => AssetBundleEntryModel.CreateFromAssetBundlePath("icons/" + name);

    /// <summary>Nothing for nothing.</summary>
    static string Percent(double share) => share > 0 ? Phrasel.Values.Share((float)share, "0.##") : "";
}
