using Tarnhook.Design.Content;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;
using static Tarnhook.Protocol.PackElementTypeEnumProto;
using static Tarnhook.Protocol.VanityItemTypeEnumProto;

namespace Tarnhook.Design.Monsters;

/// <summary>Writes the monsters, the waters in which they are hunted, and what that brings.</summary>
sealed class MonsterTables : IContentPart
{
    const string Ticket = "TICKET";

    /// <summary>A strike gathers so many seconds.</summary>
    const float StrikeGathers = 3;

    /// <summary>
    /// Six hunts of a usual hand reach all of it. With their windows they take a quarter more time than fishing takes for
    /// the coins in it.
    /// </summary>
    static readonly (int Stars, PackElementProto[] Holds)[] starMeter =
    [
        (3, [Purse(1)]),
        (6, [RewardPearls(1), Buff("damage.buff")]),
        (9, [Purse(1)]),
        (12, [RewardPearls(2), Pack("pack.small")]),
    ];

    static readonly (int Last, PackElementProto Holds)[] places =
    [
        (1, Pack("pack.chest")),
        (3, Pack("pack.big")),
        (10, Pack("pack.small")),
    ];

    public void Write(ContentDraft draft)
    {
        var root = draft.Root;
        root.monsterSettings = new() { enabled = true, mainscreenIcon = Asset("icons", "monster") };
        draft.Text("monsters.lock.others", "Catch the other three first");
        foreach (var (stars, holds) in starMeter)
            draft.Pack($"monsters.stars.{stars}", holds);
        foreach (var (last, holds) in places)
            draft.Pack($"monsters.place.{last}", holds);
        draft.Text("monsters.bet.1", "More tickets, more stars and points");
        draft.Text("monsters.bet.2", "Stars and points ×2");
        draft.Text("monsters.bet.3", "Stars and points ×3");
        draft.Pack("monsters.cashback", Buff("line.buff"));
        draft.Pack("monsters.welcome", Reward(RESOURCE_PE, Ticket, 3));
        Help(draft);
        foreach (var might in Beasts.Mights)
        {
            root.monsterRarityTable.Add(new() { id = might.Id });
            root.monsterPointsDistributionTable.Add(Points(might));
        }
        // Nobody has one from the start.
        foreach (var kind in (VanityItemTypeEnumProto[])[BOAT_STICKER, BOAT_MONSTER_TROPHY])
            if (!root.vanityFreeItems.Exists(each => each.id == kind))
                root.vanityFreeItems.Add(new() { id = kind });
        foreach (var haunt in Beasts.Haunts)
        {
            WriteSearch(root, haunt);
            foreach (var beast in haunt.Beasts)
                Write(draft, haunt, beast);
            Sets(draft, haunt);
            var meter = new MonsterStarMeterProto
            {
                id = $"stars.{haunt.Water}",
                enabled = true,
                fisheryId = haunt.Water,
            };
            foreach (var (stars, _) in starMeter)
                meter.thresholds.Add(
                    new()
                    {
                        id = $"{stars}",
                        requiredStars = stars,
                        rewardId = $"monsters.stars.{stars}",
                    }
                );
            root.monsterStarMeterTable.Add(meter);
            root.monsterSpotTable.Add(Spot(haunt));
            // The hunt leads there from anywhere.
            root.fisheryAssetTable.Add(
                new()
                {
                    id = $"monsters.{haunt.Water}",
                    model = Asset($"fishery-{haunt.Water}", "light"),
                    smallIcon = Asset($"fishery-{haunt.Water}", "card"),
                    largeIcon = Asset($"fishery-{haunt.Water}", "card"),
                    ambient = new()
                    {
                        clip = Asset("ambience", haunt.Water),
                        volume = 1,
                        pitch = 1,
                    },
                }
            );
        }
    }

    /// <summary>
    /// By the share of the fight in which the rod was right above it: a usual hand gets two stars, a quick one three, but hardly ever of a legend.
    /// </summary>
    static MonsterPointsDistributionProto Points(Might might)
    {
        var multiplier = might.Hp / 10;
        var points = new MonsterPointsDistributionProto
        {
            id = might.Id,
            multiplier = multiplier,
            addend = multiplier / 2,
        };
        foreach (var (stars, share) in ((int, double)[])[(1, 0), (2, .35), (3, .65)])
            points.pointsToStars.Add(
                new() { stars = stars, pointsThreshold = multiplier / 2 + (int)(multiplier * share) }
            );
        return points;
    }

    static void Write(ContentDraft draft, Haunt haunt, Beast beast)
    {
        var root = draft.Root;
        var (id, might) = (beast.Id, beast.Might);
        var monster = new MonsterProto
        {
            id = draft.Text(id, beast.Name),
            monsterDescriptionId = draft.Text($"{id}.about", beast.About),
            fisheryId = haunt.Water,
            rarityId = might.Id,
            drawWeight = 1,
            hp = might.Hp,
            pointsDistributionId = might.Id,
            minigameSettingsId = id,
            suggestedVoucherId = Ticket,
            assets = new()
            {
                model = Asset("fish", id),
                smallIcon = Asset("fish", id + "-icon"),
                voucherIcon = Asset("icons", "ticket"),
            },
        };
        // The legend waits for the other three.
        if (beast == haunt.Beasts[^1])
            monster.locks.Add(
                new() { requiredPoints = haunt.Beasts.Length - 1, translationId = "monsters.lock.others" }
            );
        root.monsterTable.Add(monster);
        root.immersiveMinigameSettingsTable.Add(
            new()
            {
                id = id,
                startingHpPercent = 50,
                fishHpIncrease = might.Heals,
                perfectRange = Range(.46, .54),
                normalRange = might == Beasts.Mights[^1] ? Range(.39, .61) : Range(.4, .6),
                lineBreakDuration = 3,
                fishMovementPattern = Asset("monsters", $"swim-{id}"),
            }
        );
        root.vanityBoatMonsterTrophyTable.Add(
            new()
            {
                id = Trophy(id),
                monsterId = id,
                fisheryId = haunt.Water,
                title = id,
                description = monster.monsterDescriptionId,
                icon = Asset("monsters", $"trophy-{id}"),
                graphic = Asset("monsters", $"trophy-{id}"),
            }
        );
    }

    static string Trophy(string monster) => $"trophy-{monster}";

    static MonsterSpotProto Spot(Haunt haunt)
    {
        var spot = new MonsterSpotProto
        {
            id = haunt.Water,
            enabled = true,
            minigameFisheryId = $"monsters.{haunt.Water}",
            rod = Asset("rods", "ironwood"),
            critChargeLoadDuration = StrikeGathers,
            passiveDamageInterval = 1,
            rankingTopSize = 50,
            loopLastCashbackThreshold = true,
            voucherCashbackThresholds =
            {
                new MonsterVoucherCashbackThresholdProto
                {
                    id = "tickets",
                    requiredPoints = 4,
                    rewardId = "monsters.cashback",
                },
            },
            retryFishingPrice = new()
            {
                id = "ticket",
                resource = Ticket,
                price = 1,
            },
            currenciesShortcut = new() { type = "NONE" },
            welcomePopupSettings = new()
            {
                enabled = true,
                vouchersInfoIcon = Asset("icons", "ticket"),
                welcomeReward = "monsters.welcome",
            },
        };
        var ticket = new MonsterFishingVoucherProto
        {
            id = Ticket,
            resourceId = Ticket,
            cashbackPoints = 1,
        };
        foreach (var might in Beasts.Mights)
        {
            ticket.monsterRarityDrawWeights.Add(new() { rarityId = might.Id, drawWeight = might.Often });
            spot.rarityRodDamages.Add(
                new()
                {
                    rarityId = might.Id,
                    constDamages = new()
                    {
                        dps = 20,
                        critStrikeDmg = 50,
                        critCharges = { new MonsterCritChargeLevelProto { critMultiplier = 1 } },
                    },
                }
            );
        }
        spot.vouchers.Add(ticket);
        for (int tickets = 1; tickets <= 3; tickets++)
            spot.voucherBets.Add(new() { amount = tickets, betDescription = $"monsters.bet.{tickets}" });
        foreach (var (last, _) in places)
            spot.rankingRewards.Add(new() { rangeMax = last, rewardId = $"monsters.place.{last}" });
        return spot;
    }

    /// <summary>The first two bring a sticker for the boat; all four its paint, and something for the clan.</summary>
    static void Sets(ContentDraft draft, Haunt haunt)
    {
        var water = haunt.Water;
        draft.Root.vanityBoatStickerTable.Add(
            new()
            {
                id = $"sticker-monsters-{water}",
                fisheryId = water,
                title = draft.Text($"monsters.set.{water}", haunt.Set),
                description = $"monsters.set.{water}",
                icon = Asset("fish", haunt.Beasts[1].Id + "-icon"),
                graphic = Asset("fish", haunt.Beasts[1].Id + "-icon"),
            }
        );
        draft.Root.vanityBoatSkinTable.Add(
            new()
            {
                id = $"boat-monsters-{water}",
                fisheryId = water,
                title = draft.Text($"monsters.all.{water}", haunt.FullSet),
                description = $"monsters.all.{water}",
                icon = Asset("boats", "paint-monster"),
                graphic = Asset("boats", "hull-monster"),
            }
        );
        Set("set", 2, "", Reward(VANITY_BOAT_STICKER_PE, $"sticker-monsters-{water}", 1));
        Set("all", haunt.Beasts.Length, "monster", Reward(VANITY_BOAT_SKIN_PE, $"boat-monsters-{water}", 1));

        void Set(string kind, int monsters, string clanGift, PackElementProto holds)
        {
            var set = new MonsterContractProto
            {
                id = $"{kind}.{water}",
                enabled = true,
                contractNameId = $"monsters.{kind}.{water}",
                rewardId = draft.Pack($"monsters.{kind}.{water}", holds),
                clanWallRewardId = clanGift,
            };
            set.entries.AddRange(
                haunt.Beasts[..monsters].Select(beast => new MonsterContractEntryProto { monsterId = beast.Id })
            );
            draft.Root.monsterContractTable.Add(set);
        }
    }

    /// <summary>On other days one of them can be looked for by itself. The more tickets, the surer it comes.</summary>
    static void WriteSearch(GameModelProto root, Haunt haunt)
    {
        var id = $"seek-{haunt.Water}";
        root.standaloneMinigameTable.Add(
            new()
            {
                id = id,
                fisheryId = haunt.Water,
                fisheryAssetsId = $"monsters.{haunt.Water}",
                rod = Asset("rods", "ironwood"),
            }
        );
        // The legend waits for the hunt.
        var pool = haunt.Beasts[..^1];
        var search = new MonsterStandaloneMinigameProto
        {
            id = id,
            targetMonsterId = pool[^1].Id,
            voucherResource = Ticket,
            critChargeLoadDuration = StrikeGathers,
        };
        search.monsterPool.AddRange(pool.Select(beast => beast.Id));
        foreach (var (tickets, chance) in ((int, float)[])[(1, .4f), (2, .7f), (3, 1)])
            search.bets.Add(new() { voucherAmount = tickets, drawChance = chance });
        root.monsterStandaloneMinigameTable.Add(search);
    }

    static void Help(ContentDraft draft)
    {
        draft.Root.featureTutorialWindowTable.Add(
            new()
            {
                id = "monsters_hunter_tutorial",
                titleTranslationId = draft.Text("monsters.help", "Hunting monsters"),
                tabs =
                {
                    Page(
                        "monsters.help.hunt",
                        "The hunt",
                        "Now and then something lives in two of the waters that is no fish. Each hunt costs a ticket; bet two or three, and stars and points count two or three times.",
                        "monster-hunt"
                    ),
                    Page(
                        "monsters.help.fight",
                        "The fight",
                        "Keep the light above the monster, with the mouse or ← →. Above it, it loses strength and comes nearer; beside it, it recovers and swims away. Strikes gather by themselves.",
                        "monster-fight"
                    ),
                    Page(
                        "monsters.help.sets",
                        "Stars and sets",
                        "Keep the monster in the inner ring, and you get three stars. Stars bring rewards, and begin anew with each hunt. A full set pays once, with something for your boat.",
                        "monster-sets"
                    ),
                },
            }
        );

        FeatureTutorialTabProto Page(string key, string name, string text, string lesson) =>
            new()
            {
                nameTranslationId = draft.Text(key + ".name", name),
                descriptionTranslationId = draft.Text(key + ".text", text),
                banner = Asset("help", lesson),
            };
    }

    static PackElementProto Purse(int amount) => Reward(RESOURCE_PE, "PURSE", amount);

    static PackElementProto Buff(string id) => Reward(BUFF_PE, id, 1);

    static PackElementProto Pack(string id) => Reward(BOOSTER_PE, id, 1);
}
