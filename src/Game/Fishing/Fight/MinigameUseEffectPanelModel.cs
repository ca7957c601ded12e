using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Player;

namespace Tarnhook.Fishing.Fight;

/// <summary>Something that makes a fight easier, or its catch better.</summary>
/// <param name="Value">Empty where there is nothing to count.</param>
public readonly record struct FightEffect(AssetBundleEntryModel? Icon, string Name, string Value);

/// <summary>
/// What comes along into a fight. It is noted at the cast: by the time the fish bites a helper may be used up.
/// </summary>
public sealed class MinigameUseEffectPanelModel(IReadOnlyList<FightEffect> effects) : UpdatableModel
{
    double powerScoreComboBonus;

    public IReadOnlyList<FightEffect> Effects =>
        powerScoreComboBonus > 0
            ? [.. effects, new(null, Phrasel.GetPhrasel("powerscore_power_name"), Percent(powerScoreComboBonus))]
            : effects;

    /// <summary>The server tells it with the fish.</summary>
    public void UpdatePowerScoreComboBonus(double bonus)
    {
        if (powerScoreComboBonus == bonus)
            return;
        powerScoreComboBonus = bonus;
        NotifyChanged();
    }

    internal static MinigameUseEffectPanelModel Of(Game game, MinigameModel fight)
    {
        var player = fight.Fishery.Player;
        var endless = game.HappyHoursManager.GetInfiniteBuffs(fight.EquippedLure);
        List<FightEffect> effects =
        [
            .. player
                .Equipment.BuffModels.Where(buff => buff.Amount > 0 || endless.Contains(buff.Id))
                .Select(buff => new FightEffect(
                    buff.SmallIcon,
                    Phrasel.GetPhrasel(buff.TranslationId),
                    endless.Contains(buff.Id) ? "∞" : ""
                )),
        ];
        if (fight.EquippedLure is not { } lure)
            return new(effects);
        if (
            game.BaitManager.GetBaitForLure(lure).FindLast(bait => bait is { IsEquipped: true, Amount: > 0 }) is
            { } bait
        )
            effects.Add(new(bait.Icon, Phrasel.GetPhrasel("rewardKind.bait"), Percent(bait.DefaultComboBonusFraction)));
        if (game.HappyHoursManager.GetSoftCurrencyBonus(lure) is > 0 and var coins)
            effects.Add(
                new(
                    LiveContent.GetResourcePackElement(ResourceType.SOFT_CURRENCY)?.SmallIcon,
                    Phrasel.GetPhrasel("happyHours.title"),
                    Percent(coins)
                )
            );
        if (player.Equipment.EquippedRod is { } rod)
            effects.AddRange(
                rod.Properties.Where(property => property.IsActive(lure, player.Equipment.GetUsedBuffsIds()))
                    .Select(property => new FightEffect(property.WhiteIcon, property.Translation, property.ValueText))
            );
        return new(effects);
    }

    static string Percent(double share) => Phrasel.GetPhrasel("happyHours.more", Math.Round(share * 100));
}
