using Tarnhook.Protocol;
using Tarnhook.Rules.Time;

namespace Tarnhook.Server.BossHunt;

// What clients hear of it.
public sealed partial class BossHunts
{
    /// <summary>So long clients are told how the last one has ended.</summary>
    static readonly TimeSpan afterwards = TimeSpan.FromDays(1);

    public override void Greet()
    {
        var told = new BossHuntInfoNotification();
        if (Now is { } hunt)
            told.infos.Add(Describe(hunt));
        else
        {
            if (Next is { } next)
                told.infos.Add(Describe(next));
            if (Over is { } over && World.Now - over.Run.End < afterwards)
                told.infos.Add(Describe(over));
        }
        if (told.infos.Count > 0)
            Player.Send(told);
        // Monsters take the same tickets, also when no boss is hunted.
        var offers = new BossHuntTicketOffersStatusNotification();
        offers.offers.AddRange(TicketOffers.Select(offer => new BossHuntTicketOfferStatus { id = offer.id }));
        offers.iapOffers.AddRange(TellPacks());
        Player.Send(offers);
    }

    /// <summary>Known long ahead: who looks at the bosses that he lacks wants to know when.</summary>
    Hunt? Next =>
        Schedules
            .Select(each => World.Days.Next(each, World.Now))
            .Select(run => new Hunt
            {
                Run = run,
                Design = Coming!.id!,
                Segment = SegmentOf(Coming),
            })
            .FirstOrDefault();

    public BossHuntInfo Describe(string? id) => Describe(Known(id) ?? Asked(id));

    Hunt? Known(string? id) => new[] { Now, Next, Over }.FirstOrDefault(hunt => hunt != null && hunt.Run.Id == id);

    BossHuntInfo Describe(Hunt hunt)
    {
        var path = PathOf(hunt);
        var info = new BossHuntInfo
        {
            bossHuntId = hunt.Run.Id,
            segmentId = path.Segment.id,
            currentSectionId = path.At(hunt.Points).id,
            status =
                hunt == Now ? BossHuntInfo.BossHuntStatus.ACTIVE
                : hunt == Over ? BossHuntInfo.BossHuntStatus.FINISHED
                : BossHuntInfo.BossHuntStatus.APPROACHING,
            timeToStart = hunt.Run.Start > World.Now ? Run.Seconds(hunt.Run.Start - World.Now) : 0,
            timeToEnd = hunt.Run.End > World.Now ? Run.Seconds(hunt.Run.End - World.Now) : 0,
            points = hunt.Points,
            bossPassBought = hunt.HasPass,
            seen = hunt.IsSeen,
            showIntroduction = !hunt.IsIntroduced,
        };
        info.rankingIds.AddRange(path.Segment.rankings);
        info.sections.AddRange(
            path.Sections.Select(section => new BossHuntSectionInfo
            {
                sectionId = section.id,
                currentBetId = section.bets.FirstOrDefault()?.id,
                repetitionNo = HuntPath.Repetition(section, hunt.Points),
            })
        );
        return info;
    }

    /// <summary>What a hunt is about: asked for once by each client, so nothing in it may change.</summary>
    public void Design(string id, BossHuntDynamicModelReply reply)
    {
        if (Known(id) is not { } hunt)
            return;
        if (hunt.Run.Start > World.Now)
            Announced = hunt.Segment;
        var design = DesignOf(hunt);
        var path = PathOf(hunt);
        var introduction = path.Segment.introduction!;
        var told = new BossHuntDynamicModel
        {
            id = id,
            titleId = design.titleId,
            descriptionId = design.descriptionId,
            ticketResourceId = design.resourceId,
            icon = Asset(design.assets?.icon),
            thumbnail = Asset(design.assets?.thumbnail),
            priority = (int)design.showPriority,
            segment = new()
            {
                id = path.Segment.id,
                bossPassId = path.Segment.bossPassId,
                introduction = new()
                {
                    titleId = introduction.titleId,
                    descriptionId = introduction.descriptionId,
                    featuredBossId = introduction.featuredBossId,
                    rewardId = introduction.rewardId,
                    featuredRewardsId = introduction.featuredRewardsId,
                },
            },
        };
        told.rareBossIds.AddRange(design.rareBosses);
        told.segment.sectionIds.AddRange(path.Sections.Select(section => section.id!));
        reply.bossHuntModels.Add(told);
        reply.bossHuntSectionModels.AddRange(path.Sections.Select(Tell));
    }

    static BossHuntSectionDynamicModel Tell(BossHuntSectionProto section)
    {
        var told = new BossHuntSectionDynamicModel
        {
            id = section.id,
            repeatable = section.repeatable,
            featuredBossId = section.featuredBossId,
            featuredBossMaterialId = section.fishMaterialId,
            background = Asset(section.background),
        };
        told.bosses.AddRange(section.bosses.Select(boss => boss.id!));
        told.milestones.AddRange(
            section.milestones.Select(milestone => new BossHuntSectionMilestoneDynamicModel
            {
                id = milestone.id,
                points = (int)milestone.points,
                freeRewardId = milestone.freeRewardId,
                bossPassRewardId = milestone.bossPassRewardId,
                displayPositionX = milestone.displayPositionX,
            })
        );
        told.bets.AddRange(
            section.bets.Select(bet => new BossHuntSectionBetDynamicModel
            {
                id = bet.id,
                resourceId = bet.resourceId,
                resourceCost = (int)bet.resourceCost,
                scoreMultiplier = bet.scoreMultiplier,
            })
        );
        return told;
    }

    static AssetBundle? Asset(AssetBundleEntryProto? entry) =>
        entry == null ? null : new() { bundleName = entry.bundleName, assetName = entry.assetName };

    public BossHuntRankingReply Ranking(string? id, string? rankingId)
    {
        var hunt = Asked(id);
        var ranking =
            PathOf(hunt).Rankings.FirstOrDefault(each => each.id == rankingId)
            ?? throw new RefusedException($"no ranking \"{rankingId}\"");
        var all = Rank(hunt, ranking);
        // Who has no points yet has no place.
        var placed = all.Where(each => each.Points > 0).ToList();
        var me = all.First(each => each.IsPlayer);
        var reply = new BossHuntRankingReply { me = Entry(me.Points > 0 ? me : me with { Place = 0 }) };
        reply.entries.AddRange(placed.Take((int)ranking.rankingVisibleTopSize).Select(Entry));
        return reply;

        static EventRankingEntry Entry(People.Standing each) =>
            new()
            {
                place = each.Place,
                points = each.Points,
                playerInfo = each.Who,
            };
    }
}
