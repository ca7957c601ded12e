using Tarnhook.Design.Content;
using Tarnhook.Design.Fight;
using Tarnhook.Design.Gear;
using Tarnhook.Protocol;
using Tarnhook.Rules.Fight;
using static Tarnhook.Design.Content.ContentDraft;

namespace Tarnhook.Design.Fisheries;

/// <summary>Writes the species, their size classes, and what each new size brings.</summary>
sealed class FishTables : IContentPart
{
    public void Write(ContentDraft draft)
    {
        foreach (var fishery in World.All)
        foreach (var species in fishery.Species)
        {
            draft.Root.fishTable.Add(Fish(draft, fishery, species));
            draft.Root.starMeterSizeRewardsTable.Add(SizeRewards(species));
            draft.Root.fishRewards.Add(Card(species));
        }
        foreach (var fishery in World.All)
            if (fishery.Mystery is { } mystery)
            {
                var fish = Plain(draft, fishery, mystery);
                fish.mysteriousFishRewardId = fish.mysteriousFishDisplayRewardId = MysteryTables.Id;
                draft.Root.fishTable.Add(fish);
            }
        WriteSizes(draft);
    }

    /// <summary>
    /// Other colours that a good bait brings out of the deep, for every species. What follows "@" is a dye of the game.
    /// </summary>
    static readonly (string Id, string Dye, string Name, string Badge, float Combo)[] variants =
    [
        (Variants.Gold, "gold", "{0} in gold", "medal", .15f),
        (Variants.Moonlight, "moonlight", "{0} in moonlight", "crown", .3f),
    ];

    static FishProto Fish(ContentDraft draft, FisheryDesign fishery, SpeciesDesign species)
    {
        var fish = Plain(draft, fishery, species);
        foreach (var (id, dye, name, badge, combo) in variants)
            fish.fishVariants.Add(
                new()
                {
                    id = id,
                    translationId = draft.Text($"{species.Id}.{dye}", string.Format(null, name, species.Name)),
                    model = Asset("fish", $"{species.Id}@{dye}"),
                    icon = Asset("fish", $"{species.Id}-icon@{dye}"),
                    badge = Asset("icons", badge),
                    comboBonusFraction = combo,
                    enabled = true,
                }
            );
        return fish;
    }

    static FishProto Plain(ContentDraft draft, FisheryDesign fishery, SpeciesDesign species) =>
        new()
        {
            id = draft.Text(species.Id, species.Name),
            descriptionTranslationId = draft.Text(species.Id + ".description", species.About),
            infoTranslationId = species.Id + ".description",
            rank = fishery.RankOf(species),
            hp = Strength(species.Record),
            comboSizeZone = ComboZone(species),
            sizeOnScreen = SizeOnScreen(species.Record),
            maxWeight = (float)species.Record,
            maxPoints = Catches.MostPoints(fishery, species.Rarity),
            scPerPoint = (float)Catches.CoinsPerPoint(species.Rarity),
            weightRounding = species.Record switch
            {
                // Among the smallest a tenth of a gram is a record.
                < 0.1 => 4,
                < 2 => 3,
                _ => 2,
            },
            agressionId = Pulls.Id(species),
            iconAssetBundleEntry = Asset("fish", species.Id + "-icon"),
            modelAssetBundleEntry = Asset("fish", species.Id),
            tags = Tags(fishery, species),
        };

    /// <summary>For rods that are made for some fish, and how it fights.</summary>
    static FishTagsProto Tags(FisheryDesign fishery, SpeciesDesign species)
    {
        var tags = new FishTagsProto { tagsList = { fishery.RankOf(species).ToLowerInvariant(), fishery.Id } };
        tags.tagsList.AddRange(species.Moves.Distinct().Select(move => $"{move.ToString().ToLowerInvariant()}s"));
        return tags;
    }

    /// <summary>Rare ones want a finer hand. One that never does anything for long leaves no time for that.</summary>
    static float ComboZone(SpeciesDesign species) =>
        0.42f
        - 0.02f * (int)species.Rarity
        + 0.16f
            * species.Moves.Count(move => move is FishMove.Leap or FishMove.Turn)
            / MathF.Max(1, species.Moves.Count);

    /// <summary>Whoever has a giant on the line shall remember the fight: ten times the weight holds out for a third longer.</summary>
    static int Strength(double record) => (int)(100 * (1 + 0.35 * Math.Max(0, Math.Log10(record / 10))));

    /// <summary>
    /// A marlin looks big beside a perch, though not by as much as it is: ten times the weight is a sixth of the view more.
    /// </summary>
    static MinMaxProto SizeOnScreen(double record)
    {
        var largest = Math.Clamp(0.52 + 0.165 * Math.Log10(record), 0.42, 1);
        return Range(0.7 * largest, largest);
    }

    static StarMeterSizeRewardsProto SizeRewards(SpeciesDesign species)
    {
        var rewards = new StarMeterSizeRewardsProto { id = species.Id };
        foreach (var size in Sizes.All)
            rewards.rewards.Add(
                new()
                {
                    sizeId = size.Id,
                    packElement = Reward(PackElementTypeEnumProto.LURE_PE, species.Id + ".lure", size.Cards),
                }
            );
        return rewards;
    }

    /// <summary>The card of a species' lure that a catch can bring; the result of a fight names it once for each card.</summary>
    static FishRewardProto Card(SpeciesDesign species) =>
        new()
        {
            id = species.Id + ".card",
            tooltipPhrasel = species.Id + ".lure",
            packElement = Reward(PackElementTypeEnumProto.LURE_PE, species.Id + ".lure", 1),
        };

    static void WriteSizes(ContentDraft draft)
    {
        var bands = new FishSizeConfigProto { id = "default" };
        foreach (var size in Sizes.All)
        {
            draft.Root.fishSizeCategoriesTable.Add(
                new()
                {
                    id = size.Id,
                    translation = draft.Text("size." + size.Id, size.Name),
                    stars = 1,
                }
            );
            bands.categories.Add(new() { id = size.Id, minNormalizedScore = (float)size.From });
        }
        draft.Root.fishSizeConfigTable.Add(bands);
        draft.Root.fishSizeSettings = new() { id = "default", defaultConfigId = "default" };
    }
}
