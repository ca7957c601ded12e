using System.Text.Json.Serialization;
using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Time;
using Tarnhook.Server.Balance;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Events;
using Tarnhook.Server.People;
using Tarnhook.Server.Shop;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Contests;

/// <summary>The greatest single fish wins: one of a species, any of a water, or any rare one of it.</summary>
public class Challenge : CatchContest, IShelf
{
    protected override string Name => "challenge";
    protected override int Anglers => 24;

    /// <summary>The table of its prizes.</summary>
    protected virtual string Prizes => "challenge";

    internal bool Has(string? id) => Now(id) != null || Ended.Exists(state => state.Run.Id == id);

    protected override int Score(IEnumerable<int> best) => best.DefaultIfEmpty().Max();

    /// <summary>They take turns. Whoever has the bait for it is also asked for a species in a colour of its own.</summary>
    protected override IEnumerable<FishProto> Draw(State state, SeededDice dice)
    {
        var known = GoalDraw.FishInReach(Player).Select(id => World.Content.Fish[id]).ToList();
        var coloured = known.FindAll(fish => Player.Helpers.SureColourOf(fish) != null);
        if (coloured.Count > 0 && dice.Below(4) == 0)
        {
            var wanted = coloured[dice.Below(coloured.Count)];
            (state.Colour, state.Coloured) = Player.Helpers.SureColourOf(wanted)!.Value;
            return [wanted];
        }
        var one = known[dice.Below(known.Count)];
        var water = World.Content.FishIn(World.Content.FisheryOf(one));
        return dice.Below(3) switch
        {
            0 => [one],
            1 => water,
            _ => water.Where(fish => fish.rank == one.rank),
        };
    }

    protected override void Tell(State state, bool hasRisen) => Greet();

    protected override void Close(State state)
    {
        state.Place = PlaceOf(state);
        if (state.Place == 0)
            return;
        Player.Did(new(DeedKind.ChallengeEnded, Prizes) { Place = state.Place, Won = state.Place == 1 });
        if (Player.Part<ChallengePrizes>().Add(state.Run, Prizes, state.Place))
            Ended.Add(state);
        else if (state.IsSeen)
        {
            // Who has looked at it wants to know where he has ended.
            Player.Send(DescribeContent(state));
            Player.Send(new ChallengeGivenRewardMessage { challengeId = state.Run.Id, place = state.Place });
        }
    }

    /// <summary>Those whose prize waits: their result can be read until then.</summary>
    public List<State> Ended { get; set; } = [];

    /// <summary>Clients forget what is not named, so all are told together.</summary>
    public override void Greet()
    {
        var status = new ChallengeStatusMessage();
        foreach (var challenge in Player.Challenges)
        foreach (var state in challenge.Told())
        {
            Player.Send(challenge.DescribeContent(state));
            status.challengeStatuses.Add(challenge.Describe(state));
        }
        // The one for everybody, also when that for the clans tells of all.
        var next = Player
            .Part<Challenge>()
            .Schedules.Select(each => World.Days.Next(each, World.Now))
            .Where(run => run.Start < World.Now.AddDays(30))
            .OrderBy(run => run.Start)
            .Take(1)
            .ToList();
        if (next.Count > 0)
            (
                status.timeToNextAvailableChallenge,
                status.nextAvailableChallengeLength,
                status.nextAvailableChallengeStart,
                status.nextAvailableChallengeEnd
            ) = (
                Run.Seconds(next[0].Start - World.Now),
                Run.Seconds(next[0].End - next[0].Start),
                (int)next[0].Start.ToUnixTimeSeconds(),
                (int)next[0].End.ToUnixTimeSeconds()
            );
        Player.Send(status);
    }

    /// <summary>What helps to a great fish; none where nothing is sold.</summary>
    ShopBundleProto? Kit => World.Content.Root.shopBundleTable.Find(each => each.id == Prizes + ".kit");

    public Ware? Find(string id) =>
        Now() is { IsViewer: false } state && Kit is { } kit && kit.id == id
            ? kit.For(kit.purchaseLimit - state.KitsBought) with
            {
                Sold = amount => state.KitsBought += amount,
            }
            : null;

    public override void Tell(PlayerInfo info)
    {
        if (Now() is { IsViewer: false } state && Kit is { } kit)
            info.offeredBundles.Add(
                kit.Describe(OfferedBundle.Type.CHALLENGE_OFFER, state.KitsBought, state.Run.End - World.Now)
            );
    }

    /// <summary>What is on, and what has a prize that waits.</summary>
    IReadOnlyList<State> Told()
    {
        var prizes = Player.Part<ChallengePrizes>();
        Ended.RemoveAll(state => !prizes.Has(state.Run.Id));
        return [.. Ended.Append(Now()).OfType<State>()];
    }

    /// <summary>Adds among whom it is.</summary>
    protected virtual void Describe(ChallengeContentNotification content) { }

    /// <inheritdoc cref="Describe(ChallengeContentNotification)"/>
    protected virtual void Describe(ChallengeStatusMessagePart part) { }

    ChallengeContentNotification DescribeContent(State state)
    {
        var content = new ChallengeContentNotification
        {
            id = state.Run.Id,
            rewardsId = Prizes,
            fish = "",
            header = "challenge.water",
            description = "challenge.about",
            shopBundleId = Kit?.id,
        };
        if (state.Fish.Count == 1)
            (content.fish, content.fishVariant, content.header) = (
                state.Fish[0].Id,
                state.Colour,
                $"challenge.{state.Colour ?? "fish"}"
            );
        else
        {
            var first = World.Content.Fish[state.Fish[0].Id];
            var water = World.Content.FisheryOf(first);
            content.fishery = water.id;
            if (state.Fish.Count < World.Content.FishIn(water).Count())
                (content.rarity, content.header) = (first.rank, "challenge.rarity");
        }
        Describe(content);
        return content;
    }

    /// <summary>For makers: what there is for this player on another day, as it would be drawn now.</summary>
    internal IEnumerable<ChallengeDataMsg> DescribeOn(DateTimeOffset moment)
    {
        foreach (var schedule in Schedules)
        {
            var run = World.Days.Latest(schedule, moment);
            if (!run.IsOn(moment))
                continue;
            var state = new State { Run = run };
            Open(state);
            var content = DescribeContent(state);
            var levels = state.Rivals.Select(each => World.Crowd.Find(each)!.Level).Append(Player.Profile.Level);
            yield return new()
            {
                id = run.Id,
                bucketSize = Anglers,
                levelRange = new() { min = levels.Min(), max = levels.Max() },
                startTime = $"{run.Start:yyyy-MM-dd HH:mm}",
                endTime = $"{run.End:yyyy-MM-dd HH:mm}",
                duration = $"{run.End - run.Start:%d} d {run.End - run.Start:hh\\:mm}",
                goal = string.Join(", ", state.Fish.Select(fish => fish.Id)),
                description = content.description,
                header = content.header,
                rarity = content.rarity,
            };
        }
    }

    ChallengeStatusMessagePart Describe(State state)
    {
        bool isOn = state.Run.End > World.Now;
        var part = new ChallengeStatusMessagePart
        {
            challengeId = state.Run.Id,
            sourceId = state.Run.Id,
            state =
                !isOn ? ChallengeStatusMessagePart.State.REWARD
                : state.IsViewer ? ChallengeStatusMessagePart.State.VIEWER
                : ChallengeStatusMessagePart.State.PARTICIPATION,
            place = PlaceOf(state),
            score = PointsOf(state),
            seen = state.IsSeen,
        };
        // In thousandths, unlike all other times.
        if (isOn)
            part.timeToEnd = Run.Seconds(state.Run.End - World.Now) * 1000;
        else
            part.timeToAutoClaim = Run.Seconds(state.Run.End + ChallengePrizes.Waits - World.Now);
        Describe(part);
        return part;
    }

    State Asked(string? id) =>
        Now(id)
        ?? Ended.Find(state => state.Run.Id == id)
        ?? throw new RefusedException($"no challenge \"{id}\" is on");

    public void See(string? id)
    {
        var state = Asked(id);
        if (state.IsSeen)
            return;
        state.IsSeen = true;
        Greet();
    }

    public ChallengeRanking Ranking(string? id)
    {
        var state = Asked(id);
        var ranking = new ChallengeRanking
        {
            challengeId = state.Run.Id,
            score = PointsOf(state),
            myPlace = PlaceOf(state),
        };
        if (state.Fish.MaxBy(fish => fish.Points) is { Points: > 0 } best)
            ranking.myFish = new()
            {
                id = best.Id,
                score = best.Points,
                fishSizeId = SizeOf(best),
                fishVariantId = best.Variant,
            };
        ranking.ranking.AddRange(
            Rank(state)
                .Where(each => each.Points > 0)
                .Select(each => new ChallengeRankingEntry
                {
                    place = each.Place,
                    points = each.Points,
                    playerInfo = each.Who,
                    gearInfo = GearOf(state, each),
                    fishId = each.IsPlayer ? ranking.myFish?.id : null,
                    fishVariantId = each.IsPlayer ? ranking.myFish?.fishVariantId : null,
                })
        );
        return ranking;
    }
}

/// <summary>Another one at the same time, among those who have a VIP tier.</summary>
public sealed class VipChallenge : Challenge
{
    protected override string Name => "vip-challenge";
    protected override string Prizes => "challenge.vip";

    protected override IEnumerable<Schedule> Schedules =>
        Player.Honours.Tier is null ? [] : Calendar.For(Player, "challenge").Select(each => each with { Id = Name });

    protected override void Describe(ChallengeStatusMessagePart part) =>
        (part.isVip, part.sourceId) = (true, "vip-source");
}

/// <summary>
/// One of each clan against those of the others. Who has not been among the champions of his clan in the last league can
/// watch. It is nothing to whoever has left the clan for which he began.
/// </summary>
public sealed class ClanChallenge : Challenge
{
    /// <summary>What its end is told by.</summary>
    internal const string Id = "challenge.clan";

    protected override string Name => "clan-challenge";
    protected override string Prizes => Id;

    protected override IEnumerable<Schedule> Schedules =>
        Player.Membership.Clan > 0 ? Calendar.For(Player, "challenge").Select(each => each with { Id = Name }) : [];

    protected override void Open(State state)
    {
        base.Open(state);
        state.Clan = Player.Membership.Clan;
        int lastWeek = state.Run.Day - 7;
        state.IsViewer = !Player.ClanLeague.IsChampion(0, lastWeek);
    }

    protected override State? Now(string? id = null) =>
        base.Now(id) is { } state && state.Clan == Player.Membership.Clan ? state : null;

    protected override void Close(State state)
    {
        if (state.Clan == Player.Membership.Clan)
            base.Close(state);
    }

    protected override IEnumerable<int> DrawRivals(State state) =>
        World
            .Crowd.Near(Player.Profile.Level, 10 * Anglers, state.Run.Id)
            .Select(number => (Number: number, Clan: Clan.Of(number)))
            .Where(each => each.Clan is { } clan && clan.Id != Player.Membership.Clan)
            .DistinctBy(each => each.Clan!.Id)
            .Select(each => each.Number)
            .Take(Anglers - 1);

    protected override void Describe(ChallengeContentNotification content) =>
        content.championPlaces.AddRange(Enumerable.Range(1, Clans.League.ClanLeague.MostChampions));

    protected override void Describe(ChallengeStatusMessagePart part)
    {
        part.sourceId = $"clan-{Player.Membership.Clan}";
        if (part.state == ChallengeStatusMessagePart.State.VIEWER)
            part.gccViewerMode = ChallengeStatusMessagePart.ViewerMode.GCC_NOT_A_CHAMPION;
    }
}

/// <summary>What was won in challenges. It waits for the player for two days, and then comes by itself.</summary>
public sealed class ChallengePrizes : PlayerPart
{
    /// <param name="Pack">What it holds.</param>
    public sealed record Prize(string Id, int Place, string Pack, DateTimeOffset Until);

    internal static readonly TimeSpan Waits = TimeSpan.FromHours(48);

    const string Source = "Challenge";

    public List<Prize> Waiting { get; set; } = [];

    internal bool Has(string id) => Waiting.Exists(prize => prize.Id == id);

    /// <summary>False for a place that wins nothing.</summary>
    internal bool Add(Run run, string table, int place)
    {
        var pack = World
            .Content.Root.challengeRewardsTable.Find(each => each.id == table)
            ?.rewards.Find(row => place >= row.minPlace && place <= row.maxPlace)
            ?.rewardId;
        if (pack != null)
            Waiting.Add(new(run.Id, place, pack, run.End + Waits));
        return pack != null;
    }

    [JsonIgnore]
    public override DateTimeOffset? Due => Waiting.Count == 0 ? null : Waiting.Min(prize => prize.Until);

    public override void Beat() => Give(Waiting.MinBy(prize => prize.Until)!);

    public void Claim(string? id) =>
        Give(Waiting.Find(prize => prize.Id == id) ?? throw new RefusedException($"nothing was won in \"{id}\""));

    void Give(Prize prize)
    {
        Waiting.Remove(prize);
        Player.Send(
            new ChallengeGivenRewardMessage
            {
                challengeId = prize.Id,
                place = prize.Place,
                reward =
                    Player.RewardBook.Make(prize.Pack, Source)
                    ?? throw new RefusedException($"no pack \"{prize.Pack}\""),
            }
        );
    }
}
