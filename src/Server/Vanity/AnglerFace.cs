/*
 * Reckons the public face of an angler of the crowd from his hours, level, trophies and dice.
 * DescribeLooks is the core: the card, the profile and the list of looks go through it, and it
 * calls Statistics for the figures. DescribeProfile then goes through the open waters, and Add
 * writes fish, stars and rod of each into the same PlayerInfo. Nothing is kept between calls.
 */
using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Server.Badges;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Boats;
using Tarnhook.Server.Fishing;
using Tarnhook.Server.People;

namespace Tarnhook.Server.Vanity;

/// <summary>What can be seen of somebody from the crowd: he has caught, won and put on what his hours of fishing allow.</summary>
sealed class AnglerFace(World world, Angler angler)
{
    GameModelProto Design => world.Content.Root;

    /// <summary>Some are better at one thing than at another.</summary>
    IEnumerable<VanityStatInfo> Statistics()
    {
        var dice = angler.Dice("statistics");
        // Each badge has a roll of its own, so 100 hours count as about 40 to 130 for one
        // statistic. The rolls are made once, in table order; a type without a badge of its name
        // would throw below.
        var talents = Design.progressiveBadgeTable.ToDictionary(
            badge => badge.vanityStatId,
            badge => Growth.After(angler.Hours * dice.Between(0.4f, 1.3f), badge)
        );
        // The further a level stands in its badge's list, the earlier it is shown; a level id that
        // is not found gives -1 and goes last. Places are numbered from 0 after the sorting.
        return Growth
            .Describe(
                Design.progressiveBadgeTable,
                // Nobody has more trophies now than he has ever had.
                type => Math.Max(talents[type.ToString()], type == VanityStatType.HIGHEST_ELO ? angler.Trophies : 0)
            )
            // He shows what he is proud of.
            .OrderByDescending(each =>
                Design
                    .progressiveBadgeTable.Find(badge => badge.vanityStatId == each.type.ToString())!
                    .levels.FindIndex(level => level.id == each.progressiveBadgeLevelId)
            )
            .Select(
                (each, place) =>
                {
                    each.order = place;
                    return each;
                }
            );
    }

    /// <param name="here">Where whoever looks is fishing: it is the boat of this water that he sees.</param>
    public CardPlayerInfo DescribeCard(string? here = null) =>
        new()
        {
            generalInfo = angler.Describe(),
            vanityItemsPublicInfo = DescribeLooks(),
            boatInfo = BoatShow.Of(world, angler, here),
        };

    VanityItemsPublicInfo DescribeLooks()
    {
        var dice = angler.Dice("card");
        var people = angler.looks;
        var badges = people.possibleVanityBadgeRanks;
        // Whoever has seen a water can show it.
        List<string> backgrounds =
        [
            .. Waters().Select(water => $"view-{water.id}").Where(people.possibleCardBackgrounds.Contains),
        ];
        // Without a view to show, any possible background will do, or the standard one if there
        // are none. So the list has at least one entry, which the pick below needs.
        if (backgrounds.Count == 0)
            backgrounds =
            [
                .. people.possibleCardBackgrounds.DefaultIfEmpty(
                    LookList.Standard(Design, VanityItemType.CARD_BACKGROUND)
                ),
            ];
        var info = new VanityItemsPublicInfo
        {
            avatarId = angler.AvatarId,
            avatarFrameId = angler.AvatarFrameId,
            cardBackgroundId = backgrounds[dice.Below(backgrounds.Count)],
            cardFrameId = LookList.Standard(Design, VanityItemType.CARD_FRAME),
        };
        // One badge for every 8 full hours, up to those possible. With 40 hours and 10 possible
        // badges he has won 5, and the card shows the third to the fifth as places 0 to 2.
        int won = Math.Min(badges.Count, (int)(angler.Hours / 8));
        info.badges.AddRange(
            badges
                .Take(won)
                .TakeLast(Vanity.Looks.BadgesOnCard)
                .Select((id, place) => new OrderedBadgeInfo { id = id, order = place })
        );
        info.stats.AddRange(Statistics());
        return info;
    }

    /// <summary>What everybody has, and what he wears.</summary>
    public IEnumerable<string> Looks(VanityItemType kind)
    {
        var card = DescribeLooks();
        string[] worn =
        [
            card.avatarId!,
            card.avatarFrameId!,
            card.cardBackgroundId!,
            card.cardFrameId!,
            .. card.badges.Select(badge => badge.id!),
        ];
        var free = LookList.Free(Design, kind);
        return LookList.Of(Design, kind).Where(id => free.Contains(id) || worn.Contains(id));
    }

    IEnumerable<FisheryProto> Waters() =>
        world.Content.Fisheries.Where(water =>
            water.type != FisheryProto.FisheryTypeProto.SEASONAL && water.minimalLevel!.level <= angler.Level
        );

    /// <summary>His whole profile.</summary>
    public PlayerInfo DescribeProfile()
    {
        var info = new PlayerInfo
        {
            generalInfo = angler.Describe(),
            vanityItemsPublicInfo = DescribeLooks(),
            backpack = new(),
            lureUpgradesAmount = (int)(60 * Math.Pow(angler.Hours, 0.55)),
        };
        info.vanityStats.AddRange(info.vanityItemsPublicInfo.stats);
        info.caughtFishAmount = (int)
            info.vanityStats.Where(each => each.type == VanityStatType.CAUGHT_FISH_COUNT).Sum(each => each.value);
        foreach (var water in Waters())
            Add(info, water);
        return info;
    }

    /// <summary>What he has caught in a water that is open to him, and the rod that he has for it.</summary>
    void Add(PlayerInfo info, FisheryProto water)
    {
        // Each water overwrites this, so the last one in the order of the content remains.
        info.lastUnlockedFishery = water.id;
        // Hours since the water opened to him. HoursTo goes by quarter hours and may overshoot his
        // own hours, hence the floor of 0. With 10 hours and a level reached at 7.3, HoursTo gives
        // 7.5 and 2.5 remain.
        double fished = Math.Max(0, angler.Hours - HoursTo(water.minimalLevel!.level));
        var fishery = new Fishery
        {
            fisheryId = water.id,
            extendedGearInfo = new() { gearId = water.eqId },
        };
        var fish = world.Content.FishIn(water).ToList();
        // The same as in the rankings.
        foreach (var each in fish)
            if (OthersBest.Of(world, angler, each) is { } best)
            {
                var record = new FishInstance { fishId = each.id, stats = best };
                fishery.caughtFish.Add(each.id!);
                info.fishRecords.Add(record);
                if (info.bestFish is null || info.bestFish.stats!.points < best.points)
                    info.bestFish = record;
            }
        info.fisheries.Add(fishery);
        int most = fish.Count * NewSizes.Stars(world.Content, NewSizes.None, Sizes.Count - 1);
        // The share starts at a tenth and grows by a sixtieth each hour, up to nine tenths after
        // 48 hours. After 12 hours it is 0.3, so 60 of 200 stars.
        info.starMeterFisheryInfos.Add(
            new()
            {
                fisheryId = water.id,
                starPoints = (int)(most * Math.Min(0.9, 0.1 + fished / 60)),
                maxStarPoints = most,
            }
        );
        // A water without a default rod adds none. The level rises from 1 every 5 hours up to 5,
        // so 12 hours give level 3. Ids count up from 1 with the rods already in the backpack.
        if (world.Content.Rods.FirstOrDefault(rod => rod.isDefault && rod.fishery == water.id) is { } rod)
            info.backpack!.rods.Add(
                new()
                {
                    contentId = rod.id,
                    rodInstanceInfo = new()
                    {
                        instanceId = (ulong)info.backpack.rods.Count + 1,
                        level = 1 + (uint)Math.Min(4, fished / 5),
                    },
                }
            );
    }

    List<FishSizeCategoryProto> Sizes => Design.fishSizeCategoriesTable;

    /// <summary>
    /// Turns a level back into hours by trying each quarter hour from 0. The answer may be up to a
    /// quarter hour late, and the loop ends only if Stage.LevelAfter reaches the level at all.
    /// </summary>
    static double HoursTo(int level)
    {
        double hours = 0;
        while (Stage.LevelAfter(hours) < level)
            hours += 0.25;
        return hours;
    }
}
