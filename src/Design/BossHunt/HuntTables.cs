using Tarnhook.Design.Content;
using Tarnhook.Design.FirstSteps;
using Tarnhook.Design.Fisheries;
using Tarnhook.Design.Shop;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;
using static Tarnhook.Protocol.PackElementTypeEnumProto;

namespace Tarnhook.Design.BossHunt;

/// <summary>
/// Writes the hunts: two days, a path with a boss at the end of each stretch, ten tickets. Who steers well reaches the
/// legend with them; the last stretch begins anew as often as somebody wants.
/// </summary>
sealed class HuntTables : IContentPart
{
    const string Ticket = "TICKET";

    /// <summary>Points at which the milestones of each stretch are reached. A stretch begins where the last one ends.</summary>
    static readonly uint[][] path =
    [
        [0, 60, 130, 220],
        [220, 300, 390, 500],
        [500, 600, 720, 850],
        [850, 950, 1090, 1250],
    ];

    /// <summary>What they bring: together three purses, six pearls and four tokens, and what helps in the next fight.</summary>
    static readonly PackElementProto[][][] gifts =
    [
        [
            [Buff("line.buff", 1)],
            [Tokens(1)],
            [Purse(1), RewardPearls(1)],
        ],
        [
            [Pack("pack.small")],
            [Tokens(1)],
            [Purse(1), RewardPearls(2)],
        ],
        [
            [Buff("damage.buff", 2)],
            [Tokens(2)],
            [Purse(1), RewardPearls(3)],
        ],
        [
            [Buff("line.buff", 1)],
            [Pack("pack.small")],
            [Pack("pack.big")],
        ],
    ];

    /// <summary>What the pass adds. It was paid with pearls, so it brings none.</summary>
    static readonly PackElementProto[][][] more =
    [
        [
            [Buff("sonar.buff", 2)],
            [Pack("pack.small")],
            [Pack("pack.big")],
        ],
        [
            [Buff("lure.buff", 1)],
            [Purse(1)],
            [Pack("pack.big")],
        ],
        [
            [Buff("chance.buff", 1)],
            [Purse(1)],
            [Pack("pack.chest")],
        ],
        [
            [Buff("sonar.buff", 1)],
            [Buff("lure.buff", 1)],
            [Pack("pack.big")],
        ],
    ];

    static readonly float[] places = [0, .34f, .67f, 1];

    public void Write(ContentDraft draft)
    {
        var root = draft.Root;
        draft.Text("hunt.title", "The hunt for {Boss_fish_name}");
        draft.Text("hunt.about", "One ticket, one fight");
        var join = draft.Pack("hunt.join", Reward(RESOURCE_PE, Ticket, 5));
        for (int stretch = 0; stretch < path.Length; stretch++)
        for (int i = 1; i < places.Length; i++)
        {
            draft.Pack(Id("gift", stretch, i), gifts[stretch][i - 1]);
            draft.Pack(Id("pass", stretch, i), more[stretch][i - 1]);
        }
        Pass(draft);
        Rankings(draft);
        Offers(draft);
        Help(draft);
        foreach (var hunt in Bosses.Hunts)
        {
            var prizes = draft.Pack($"hunt.{hunt.Id}.prizes", Purse(3), RewardPearls(6), Tokens(4), Pack("pack.big"));
            var segment = new BossHuntSegmentProto
            {
                id = hunt.Id,
                bossPassId = "boss-pass",
                introduction = new()
                {
                    titleId = "hunt.title",
                    descriptionId = draft.Text($"hunt.{hunt.Id}.intro", hunt.Intro),
                    featuredBossId = hunt.Bosses[0].Id,
                    rewardId = join,
                    featuredRewardsId = prizes,
                },
                rankings = { "hunters" },
            };
            for (int stretch = 0; stretch < hunt.Bosses.Length; stretch++)
            {
                var section = Section(draft, hunt, stretch);
                root.bossHuntSectionTable.Add(section);
                segment.sections.Add(section.id!);
            }
            root.bossHuntTable.Add(
                new()
                {
                    id = hunt.Id,
                    titleId = "hunt.title",
                    descriptionId = "hunt.about",
                    resourceId = Ticket,
                    enabled = true,
                    showPriority = 10,
                    assets = new()
                    {
                        icon = Asset("fish", hunt.Legend.Id + "-icon"),
                        thumbnail = Asset($"fishery-{hunt.Legend.Water}", "card"),
                    },
                    segments = { segment },
                    rareBosses = { hunt.Legend.Id },
                }
            );
        }
    }

    static BossHuntSectionProto Section(ContentDraft draft, HuntDesign hunt, int stretch)
    {
        bool isLast = stretch == hunt.Bosses.Length - 1;
        var section = new BossHuntSectionProto
        {
            id = $"{hunt.Id}.{stretch + 1}",
            repeatable = isLast,
            featuredBossId = hunt.Bosses[stretch].Id,
            fishMaterialId = FisheryTables.PaintOf(World.All.First(each => each.Id == hunt.Bosses[stretch].Water)),
            background = Asset($"fishery-{hunt.Bosses[stretch].Water}", "card"),
            clanWallRewardId = "hunt",
        };
        // Mostly the one that the stretch is about, sometimes one that the player has met before.
        for (int i = 0; i <= stretch; i++)
            section.bosses.Add(
                new()
                {
                    id = hunt.Bosses[i].Id,
                    weight = i == stretch ? 70u : 15u,
                    entranceTextId = BossTables.Entrance(hunt.Bosses[i]),
                }
            );
        if (!isLast)
            section.bosses.Add(
                new()
                {
                    id = hunt.Legend.Id,
                    weight = 1,
                    entranceTextId = BossTables.Entrance(hunt.Legend),
                }
            );
        foreach (
            var (tickets, times, rare) in ((uint, float, uint)[])
                [(1, 1, 0), (3, 3.2f, 3), (5, 5.5f, 6), (10, 11.5f, 14)]
        )
            section.bets.Add(
                new()
                {
                    id = $"bet.{tickets}",
                    resourceId = Ticket,
                    resourceCost = tickets,
                    scoreMultiplier = times,
                    bosses =
                    {
                        new BossHuntBetBossProto { id = hunt.Legend.Id, additionalWeight = rare },
                    },
                }
            );
        for (int i = 0; i < places.Length; i++)
            section.milestones.Add(
                new()
                {
                    id = $"{section.id}.{i}",
                    points = path[stretch][i],
                    displayPositionX = places[i],
                    freeRewardId = i == 0 ? "" : Id("gift", stretch, i),
                    bossPassRewardId = i == 0 ? "" : Id("pass", stretch, i),
                }
            );
        return section;
    }

    /// <summary>The same in all hunts.</summary>
    static string Id(string kind, int stretch, int milestone) => $"hunt.{kind}.{stretch + 1}.{milestone}";

    static void Pass(ContentDraft draft) =>
        draft.Root.bossHuntBossPassTable.Add(
            new()
            {
                id = "boss-pass",
                titleId = draft.Text("hunt.pass", "Hunter's pass"),
                descriptionId = draft.Text(
                    "hunt.pass.about",
                    "A second reward at each milestone of this hunt, also at those behind you, and a quarter more points"
                ),
                rewardsId = draft.Pack("hunt.pass", Buff("line.buff", 3), Buff("damage.buff", 3)),
                featuredBossId = Bosses.Hunts[0].Legend.Id,
                featuredDescription = "hunt.pass.about",
                icon = Asset("rewards", "boss-pass"),
                inGamePrice = Price(0, 40),
                progressionSpeedModifier = 1.25f,
            }
        );

    static void Rankings(ContentDraft draft)
    {
        draft.Root.bossHuntRankingSettings = new()
        {
            id = "boss-hunt",
            enabled = true,
            frontendRequestCacheLifetime = 60,
        };
        var ranking = new BossHuntRankingProto
        {
            id = "hunters",
            enabled = true,
            rankingVisibleTopSize = 50,
            tabId = draft.Text("hunt.ranking.tab", "Hunters"),
            rankingDescriptionHeaderId = draft.Text("hunt.ranking.about", "The first ten win something at the end"),
            rankingDescriptionTooltipId = draft.Text(
                "hunt.ranking.hint",
                "Every point on the path counts here, too. If it is a tie, whoever was there first is ahead."
            ),
        };
        Place(1, Purse(15), Buff("line.buff", 10), Pack("pack.chest"));
        Place(3, Purse(8), Buff("line.buff", 5), Pack("pack.big"));
        Place(10, Purse(3), Pack("pack.big"));
        draft.Root.bossHuntRankingTable.Add(ranking);

        void Place(int last, params PackElementProto[] things) =>
            ranking.ranking.Add(new() { rangeMax = last, rewardId = draft.Pack($"hunt.place.{last}", things) });
    }

    static void Offers(ContentDraft draft)
    {
        Offer(1, 5, null, 0);
        Offer(5, 22, draft.Text("hunt.offer.more", "A little more"), 14);
        Offer(10, 40, draft.Text("hunt.offer.most", "Most for your pearls"), 25);
        const string ClanPack = "hunt.clanPack";
        StoreTables.Product(draft, ClanPack, "4.99", null);
        draft.Root.bossHuntIapOfferTable.Add(
            new()
            {
                id = ClanPack,
                enabled = true,
                purchaseLimit = 1,
                offerRewardId = draft.Pack(ClanPack, Reward(RESOURCE_PE, Ticket, 15), Buff("line.buff", 5), Purse(10)),
                clanWallRewardId = "hunt",
                clanMembersTextId = "hunt.clanPack",
                graphic = Asset("rewards", "boss-pass"),
                inAppPrice = StoreTables.Price(ClanPack),
            }
        );

        void Offer(int tickets, int pearls, string? label, float percent) =>
            draft.Root.bossHuntOfferTable.Add(
                new()
                {
                    id = $"tickets.{tickets}",
                    enabled = true,
                    discountLabel = label,
                    valuePercent = percent,
                    icon = Asset("icons", "ticket"),
                    inGamePrice = Price(0, pearls),
                    resourceId = Ticket,
                    resourceAmount = (uint)tickets,
                }
            );
    }

    /// <summary>Behind the title of a hunt.</summary>
    static void Help(ContentDraft draft)
    {
        draft.Root.featureTutorialWindowTable.Add(
            new()
            {
                id = "boss_hunt_feature",
                titleTranslationId = "hunt.help",
                tabs =
                {
                    HelpTables.Page("hunt.help.path", "hunt-path"),
                    HelpTables.Page("hunt.help.fight", "hunt-fight"),
                    HelpTables.Page("hunt.help.album", "hunt-album"),
                },
            }
        );
    }

    static PackElementProto Purse(int amount) => Reward(RESOURCE_PE, "PURSE", amount);

    static PackElementProto Tokens(int amount) => Reward(RESOURCE_PE, "default", amount);

    static PackElementProto Buff(string id, int amount) => Reward(BUFF_PE, id, amount);

    static PackElementProto Pack(string id) => Reward(BOOSTER_PE, id, 1);
}
