/*
 * Counts the player's packs of one kind, split by the fishery they come from. Update replaces the
 * counts with the server's, while names, icons and contents are read from LiveContent through the
 * id. What a pack holds is worked out on each read from the player's league, last unlocked fishery
 * and level, so it follows the profile without an Update.
 */
using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Protocol;

namespace Tarnhook.Player;

/// <summary>A kind of pack and how many of it the player has, from which fishery.</summary>
public sealed class BoosterModel(string id, PlayerProfileModel profileModel) : UpdatableModel
{
    SortedDictionary<FisheryContentModel, int> amountForFishery = new(new FisheryContentModel.Comparer());

    public string Id => id;
    public PlayerProfileModel ProfileModel => profileModel;
    public int Amount { get; set; }
    public IReadOnlyDictionary<FisheryContentModel, int> AmountForFishery => amountForFishery;
    public BoosterContentModel ContentItem => LiveContent.GetBooster(id)!;
    public string TranslationId => ContentItem.TranslationId;
    public AssetBundleEntryModel? LargeIcon => ContentItem.LargeIcon;
    public AssetBundleEntryModel MysteryBoxBackground => ContentItem.MysteryBoxBackground;
    public string MysteryBoxHeaderId => ContentItem.MysteryBoxDescriptionId;

    /// <summary>What it holds for this player now.</summary>
    public BoosterParamsContentModel? BoosterParams =>
        ContentItem.GetParams(profileModel.LeagueId, profileModel.LastUnlockedFishery?.Id, profileModel.Level);
    /// <summary>
    /// Without params for this player the amounts are 0.
    /// </summary>
    public int DraftAmount => BoosterParams?.DraftAmount ?? 0;
    public int LureCardsAmount => BoosterParams?.LureCardsAmount ?? 0;

    public int GetAtLeastLureCardsAmountByRarity(RarityEnumProto rarity) =>
        BoosterParams?.GetAtLeastLureCardsAmountByRarity(rarity) ?? 0;

    public void Update(Booster boosterProto)
    {
        // Built anew and then swapped in, so fisheries that the server no longer lists drop out.
        // Entries for the same fishery add up: A 2, A 3 and B 1 give A 5, B 1 and an Amount of 6.
        // Packs of unknown fisheries are not in Amount either.
        var amounts = new SortedDictionary<FisheryContentModel, int>(new FisheryContentModel.Comparer());
        foreach (var entry in boosterProto.boostersForFisheries)
            // Packs of a water that is no more take none of the others with them.
            if (LiveContent.GetFishery(entry.fisheryId, canBeNull: true) is { } fishery)
                amounts[fishery] = amounts.GetValueOrDefault(fishery) + entry.amount;
        amountForFishery = amounts;
        Amount = amounts.Values.Sum();
        NotifyChanged();
    }
}
