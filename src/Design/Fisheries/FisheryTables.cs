using Tarnhook.Design.Content;
using Tarnhook.Design.Events;
using Tarnhook.Design.Gear;
using Tarnhook.Design.Progress;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;

namespace Tarnhook.Design.Fisheries;

/// <summary>Writes the fisheries and what their stars bring.</summary>
sealed class FisheryTables : IContentPart
{
    /// <summary>How fish are painted in the album, where a card does so.</summary>
    const string LightNets = "light-nets";

    /// <summary>Whatever swims in a clear water; none for all others.</summary>
    internal static string? PaintOf(FisheryDesign fishery) => fishery.IsClear ? LightNets : null;

    public void Write(ContentDraft draft)
    {
        foreach (var (index, fishery) in World.All.Index())
        {
            draft.Root.fisheryTable.Add(Fishery(draft, fishery, index + 1));
            draft.Root.starMeterTable.Add(StarMeter(fishery));
            draft.Root.packTable.Add(
                new()
                {
                    id = fishery.Id + ".unlock",
                    packElements = { RewardCoins((int)(200 * fishery.Wealth)), RewardPearls(10) },
                }
            );
        }
        draft.Root.albumMaterialsTable.Add(new() { id = LightNets, albumMaterial = Asset("shaders", "light-net") });
        Seasons(draft);
    }

    /// <summary>When a season is on says the server's calendar.</summary>
    static void Seasons(ContentDraft draft)
    {
        foreach (var water in World.Seasonal)
        {
            draft.Root.fisheryTable.Find(each => each.id == water.Id)!.type = FisheryProto.FisheryTypeProto.SEASONAL;
            draft.Root.seasonsTable.Add(
                new()
                {
                    id = water.Id,
                    translationId = water.Id,
                    levelRange = new() { min = water.Level, max = int.MaxValue },
                    fisheries = { new SeasonFisheryProto { id = water.Id } },
                    assets = new() { loadingScreen = Asset($"fishery-{water.Id}", "light"), isAnimated = true },
                }
            );
        }
    }

    static FisheryProto Fishery(ContentDraft draft, FisheryDesign fishery, int number)
    {
        var art = "fishery-" + fishery.Id;
        var record = new FisheryProto
        {
            id = fishery.Id,
            order = number,
            rank = number,
            minimalLevel = new() { level = fishery.Level },
            noNumberTranslationId = draft.Text(fishery.Id, fishery.Name),
            translationId = draft.Text(fishery.Id + ".numbered", $"{number}. {fishery.Name}"),
            descriptionId = draft.Text(fishery.Id + ".description", fishery.Description),
            defaultLure = fishery.Id + ".lure",
            eqId = fishery.Id + ".licence",
            skillTreeId = SkillTables.TreeOf(fishery.Id),
            starMeterId = fishery.Id,
            unlockReward = fishery.Id + ".unlock",
            duelDuration = 120,
            isIceFishery = fishery.IsIce,
            countFishRankToPowerScore = fishery.RecordsMakeStrong,
            smallIconAssetBundleEntry = Asset(art, "card"),
            largeIconAssetBundleEntry = Asset(art, "card"),
            featuredIconAssetBundleEntry = Asset(art, "card"),
            modelAssetBundleEntry = Asset(art, "light"),
            albumMaterialSettingsId = PaintOf(fishery),
            albumBackgroundMaterialSettings = new()
            {
                skyColor = fishery.Light,
                waterColor = "#082454",
                bottomColor = "#4574CF",
                bottomTexture = Asset(art, "deep"),
            },
            ambient = new()
            {
                clip = Asset("ambience", fishery.Id),
                pitch = 1,
                volume = 1,
            },
        };
        foreach (var species in fishery.Species)
        {
            record.listOfFish.Add(species.Id);
            record.starMeterForcedFishRewards.Add(new() { fishId = species.Id, sizeRewardsId = species.Id });
        }
        if (fishery.Mystery is { } mystery)
            record.listOfFish.Add(mystery.Id);
        foreach (var rarity in Enum.GetValues<Rarity>())
            record.probabilities.Add(
                new() { rarity = (RarityEnumProto)rarity, probability = (float)Catches.Chance(rarity) / 100 }
            );
        return record;
    }

    static StarMeterProto StarMeter(FisheryDesign fishery)
    {
        var meter = new StarMeterProto { id = fishery.Id };
        foreach (var step in Stars.Steps)
        {
            var threshold = new StarMeterThresholdProto
            {
                id = $"{fishery.Id}.{step.Stars}",
                starsRequired = step.Stars,
                packElements =
                {
                    step.Purses > 0 ? EventBaskets.Purse(step.Purses) : RewardCoins((int)(step.Coins * fishery.Wealth)),
                    Reward(PackElementTypeEnumProto.LURE_PE, fishery.Id + ".lure", step.OwnLure),
                    Reward(PackElementTypeEnumProto.BOOSTER_PE, step.Pack.Id, 1),
                },
            };
            if (step.Pearls > 0)
                threshold.packElements.Add(RewardPearls(step.Pearls));
            meter.thresholds.Add(threshold);
        }
        return meter;
    }
}
