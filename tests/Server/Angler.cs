using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Content;
using Tarnhook.Tests.Fishing;

namespace Tarnhook.Server.Tests;

/// <summary>Something that the player was glad of, and the seconds of play until then.</summary>
public readonly record struct Joy(double At, JoyKind Kind);

public enum JoyKind
{
    Upgrade,
    Rod,
    NewSpecies,
    Stars,
    Level,
    Water,
}

/// <summary>A fish that has bitten, and how it went.</summary>
/// <param name="Water">Where it lives.</param>
/// <param name="Share">Its weight as a share of the heaviest of its species.</param>
/// <param name="Seconds">From the strike until it was beaten or gone.</param>
public readonly record struct Struggled(
    RarityEnumProto Rarity,
    string Water,
    float Share,
    bool IsCaught,
    double Seconds,
    float Combo
)
{
    public int Coins { get; init; }
}

/// <summary>
/// Plays on a server like a person in no hurry: fights every fish with hands that are no quicker than ours, takes what
/// is given, makes lures better, fishes with the best ones and moves on when a new water opens.
/// </summary>
public sealed class Angler
{
    /// <summary>Seconds of fishing; the next ones are on another day.</summary>
    public double Evening { get; init; } = 3600;

    readonly BareClient client;
    readonly HandClock clock;
    readonly GameContent content;
    readonly SeededDice dice;
    readonly FightTuning tuning;
    readonly Dictionary<string, Lure> lures = [];
    readonly Dictionary<ulong, Rod> rods = [];
    readonly List<string> waters = [];
    int freePacks;

    public Angler(BareClient client, HandClock clock, GameContent content, int seed)
    {
        (this.client, this.clock, this.content) = (client, clock, content);
        dice = new((ulong)seed);
        tuning = new MinigameContentModel(content.Minigames[0]).ToTuning();
        See(client.LogIn("angler-" + seed).playerInfo!);
        Joys.Clear();
    }

    /// <summary>Played so far, without the hours between two evenings.</summary>
    public double Seconds { get; private set; }
    public int Level { get; private set; } = 1;
    public long Coins { get; private set; }
    public long Pearls { get; private set; }

    /// <summary>Of these, what the fish of mysterious lures have brought.</summary>
    public long SecretPearls { get; private set; }
    public IReadOnlyList<string> Waters => waters;
    public List<Joy> Joys { get; } = [];
    public List<Struggled> Fish { get; } = [];

    /// <summary>By level: when he reached it, and with how many fish.</summary>
    public Dictionary<int, (double At, int Fish)> Levels { get; } = [];

    /// <summary>The most levels that a single press has brought, up to this one.</summary>
    public int Leap(int last) =>
        Levels
            .Where(each => each.Key <= last)
            .GroupBy(each => each.Value.At)
            .Select(Enumerable.Count)
            .DefaultIfEmpty()
            .Max();

    /// <summary>Lures with cards enough for the next step, whether or not there are coins for it.</summary>
    public int Ready => lures.Values.Count(lure => IsReady(lure));

    /// <summary>What the next steps of these cost, by their waters.</summary>
    public IEnumerable<(string Water, int Price)> Steps =>
        lures.Values.Where(IsReady).Select(lure => (content.Lures[lure.id!].fisheryId!, Price(lure)));

    /// <summary>The level of the best rod of the newest water.</summary>
    public int BestRod =>
        rods
            .Values.Where(rod => content.Rods[rod.contentId!].fishery == waters[^1])
            .Max(rod => (int)rod.rodInstanceInfo!.level);

    /// <summary>Learns skills, fills his licences with perks, charges rods and chooses a lure for magic items.</summary>
    public bool UsesAll { get; set; }

    readonly Dictionary<string, SkillTreeInfo> skills = [];
    readonly Dictionary<string, ExtendedGear> licences = [];

    /// <summary>Finds out what bites on mysterious lures as soon as he has the cards, and then goes for that.</summary>
    public bool Uncovers { get; init; } = true;

    /// <summary>Leaves cards, rods and coins for another day.</summary>
    public bool Saves { get; set; }

    /// <summary>The species that he goes for next, if he has a lure for it; none leaves him to his own ways.</summary>
    public string? Wants { get; set; }

    /// <summary>Has him come this far at once, on a server that obeys developers.</summary>
    public void Become(int level)
    {
        var become = new SendDebugCommandRequest { id = "Maker.Become" };
        become.parameterValues.Add(new() { id = "level", value = $"{level}" });
        Take(client.Send(become));
        Joys.Clear();
    }

    public void PlayUntil(double seconds)
    {
        while (Seconds < seconds)
            PlayOnce();
    }

    /// <summary>One cast and all that it leads to.</summary>
    public void PlayOnce()
    {
        ChooseLure();
        FishOnce();
        if (freePacks > 0 && client.Ask<ClaimFreeRewardReply>(new ClaimFreeRewardRequest()) is { reward: { } pack })
        {
            freePacks = 0;
            Claim(pack);
        }
        while (!Saves && Uncovers && Uncover()) { }
        while (!Saves && Upgrade()) { }
        while (!Saves && UpgradeRod()) { }
        if (UsesAll)
            Deepen();
    }

    void Deepen()
    {
        var water = waters[^1];
        if (skills.GetValueOrDefault(water) is { tokens: > 0 })
            Learn(water);
        var gear = content.Fisheries[water].eqId!;
        foreach (var place in licences.GetValueOrDefault(gear)?.unlockedSlots.ToList() ?? [])
            if (place.perkInfo is null)
                DrawPerk(water, gear, place.slotIndex, null);
            else if (Coins > 50_000 && place.slotIndex == 0)
                DrawPerk(water, gear, 0, "coins");
        if (Fish.Count % 100 == 0)
            ChargeRod(water);
    }

    /// <summary>Tries them in the order of the tree; those that can't be learnt yet are refused.</summary>
    void Learn(string water)
    {
        var tree = content.Root.skillTreeTable.Find(each => each.id == content.Fisheries[water].skillTreeId)!;
        int tokens = skills[water].tokens;
        foreach (var skill in tree.treeSectors.SelectMany(sector => sector.fishSkills.Concat(sector.regularSkills)))
        {
            Take(client.Send(new SkillUpgradeRequest { fisheryId = water, skillId = skill.id }));
            if (skills[water].tokens < tokens)
            {
                Pass(10);
                return;
            }
        }
    }

    void DrawPerk(string water, string gear, int place, string? price)
    {
        Take(
            client.Send(
                new ShuffleExtendedGearPerkRequest
                {
                    gearId = gear,
                    slotIndex = place,
                    shuffleId = water + ".draw.one",
                    priceId = price,
                }
            )
        );
        Take(client.Send(new ConfirmShuffledExtendedGearPerkRequest { gearId = gear, shuffledId = "0" }));
        Pass(12);
    }

    void ChargeRod(string water)
    {
        var here = rods
            .Values.Where(rod => content.Rods[rod.contentId!].fishery == water)
            .OrderByDescending(rod => rod.rodInstanceInfo!.level)
            .ToList();
        if (here is not [{ rodInstanceInfo: { level: >= 4 } best }, ..])
            return;
        if (here.Find(rod => rod.rodInstanceInfo is { level: 2, assignedLures: [] }) is not { } fuel)
            return;
        rods.Remove(fuel.rodInstanceInfo!.instanceId);
        Pass(15);
        Take(
            client.Send(
                new SuperchargeRodRequest
                {
                    superchargingRodInstanceId = best.instanceId,
                    resourceRodInstanceId = fuel.rodInstanceInfo.instanceId,
                }
            )
        );
    }

    /// <summary>Mostly the newest water, with its own lure for what is new or with one of the best for records.</summary>
    void ChooseLure()
    {
        if (Wants is { } wanted && lures.GetValueOrDefault(content.LureOf(content.Fish[wanted]).id!)?.amount > 0)
        {
            client.Send(new EquipLureRequest { lureId = content.LureOf(content.Fish[wanted]).id });
            return;
        }
        if (lures.Values.FirstOrDefault(lure => lure.uses > 0) is { } secret)
        {
            client.Send(new EquipLureRequest { lureId = secret.id });
            return;
        }
        var water = waters.Count > 1 && dice.Chance(0.15) ? waters[dice.Below(waters.Count)] : waters[^1];
        var own = content.Fisheries[water].defaultLure!;
        var best = lures
            .Values.Where(lure => lure.amount > 0 && content.Lures[lure.id!].fisheryId == water && lure.id != own)
            // One that is still in the dark, or used up, catches nothing.
            .Where(lure => !content.Lures[lure.id!].isConsumable)
            .OrderByDescending(lure => lure.level)
            .Take(3)
            .ToList();
        var lure = best.Count == 0 || dice.Chance(0.4) ? own : best[dice.Below(best.Count)].id;
        client.Send(new EquipLureRequest { lureId = lure });
    }

    /// <summary>Fights a duel to its end, each cast for the fish that he has least of.</summary>
    /// <param name="lands">The share that he lands of the fish that he could have; his combos are as careless.</param>
    public DuelFinishedMessage FightDuel(double lands = 1)
    {
        isInDuel = true;
        client.Heard.Clear();
        // Nobody is matched while a season ends.
        while (!client.Ask<EnterToDuelReply>(new EnterToDuelRequest()).result)
            Pass(60);
        WaitFor<OpponentFoundMessage>();
        client.Send(new ConfirmDuelRequest());
        var offer = WaitFor<SelectDuelFishMessage>().fish;
        Pass(5);
        client.Send(new SelectDuelFishRequest { fishId = offer[dice.Below(offer.Count)].fishId, fishSlotClicked = 1 });
        WaitFor<DuelStartMessage>();
        Pass(7);
        while (!client.Heard.OfType<DuelFinishedMessage>().Any())
        {
            client.Send(new DuelRefreshRequest { isMatched = true });
            var status = client.Heard.OfType<DuelStatusMessage>().Last();
            if (status.lifeTime == 0)
            {
                Pass(1);
                continue;
            }
            FishFor(status.playerFishScores.MinBy(each => each.score)!.fishId!, lands);
        }
        isInDuel = false;
        var end = client.Heard.OfType<DuelFinishedMessage>().Single();
        if (end.duelRewardByOrder is { } reward)
            Claim(reward);
        return end;
    }

    /// <summary>Plays the next match of the survival run, and answers how it ended.</summary>
    public SkirmishResult FightSkirmish(double lands = 1)
    {
        isInDuel = true;
        client.Heard.Clear();
        var join = client.Ask<SkirmishJoinMatchingReply>(new SkirmishJoinMatchingRequest());
        if (client.Refusal is { } why || join.result != SkirmishJoinMatchingReply.Result.OK)
            throw new InvalidOperationException($"no skirmish now: {client.Refusal ?? join.result.ToString()}");
        SkirmishMatchingStatusReply found;
        do
        {
            Pass(1);
            found = client.Ask<SkirmishMatchingStatusReply>(new SkirmishMatchingStatusRequest());
        } while (found.result == SkirmishMatchingStatusReply.Result.WAITING);
        Pass(found.game!.timeToEnd - 60);
        while (true)
        {
            var end = client.Ask<SkirmishFinishReply>(new SkirmishFinishRequest());
            if (end.result == SkirmishFinishReply.Result.FINISHED)
            {
                isInDuel = false;
                client.Send(new SkirmishLeaveMatchingRequest());
                foreach (
                    var reward in client.Heard.OfType<SurvivalInfo>().SelectMany(info => info.rewardsToClaim).ToList()
                )
                    Claim(reward);
                return end.skirmishResult!;
            }
            var game = client.Ask<SkirmishStatusReply>(new SkirmishStatusRequest()).game!;
            if (game.timeToEnd <= 0)
            {
                Pass(1);
                continue;
            }
            FishFor(game.fishIds.Zip(game.playerFishScores).MinBy(each => each.Second).First, lands);
        }
    }

    /// <summary>Plays a battle royale for as long as he is in it.</summary>
    public BattleRoyaleRewardReply FightRoyale(double lands = 1)
    {
        isInDuel = true;
        client.Heard.Clear();
        if (
            client.Ask<BattleRoyaleJoinRoomReply>(new BattleRoyaleJoinRoomRequest()).result
            != BattleRoyaleJoinRoomReply.Result.OK
        )
            throw new InvalidOperationException("no royale now");
        BattleRoyaleRoomStateReply room;
        do
        {
            Pass(1);
            room = client.Ask<BattleRoyaleRoomStateReply>(new BattleRoyaleRoomStateRequest());
        } while (room.state == BattleRoyaleRoomStateReply.State.LOBBY);
        Pass(room.gameInfo!.timeToEndRound - 60);
        int round = 1;
        while (!client.Heard.OfType<BattleRoyaleGameEndedMessage>().Any())
        {
            client.Send(new BattleRoyaleGameInfoRequest());
            if (client.Heard.OfType<BattleRoyaleGameEndedMessage>().Any())
                break;
            var game = client.Heard.OfType<BattleRoyaleGameInfo>().Last();
            if (game.round > round)
                Pass(game.timeToEndRound - 60);
            round = game.round;
            if (game.timeToEndRound <= 1)
                Pass(1);
            else
                FishFor(game.fishId!, lands);
        }
        isInDuel = false;
        var end = client.Ask<BattleRoyaleRewardReply>(new BattleRoyaleRewardRequest());
        Claim(end.reward!);
        return end;
    }

    void FishFor(string fish, double lands)
    {
        var lure = content.LureOf(content.Fish[fish]).id!;
        client.Send(
            new EquipLureRequest { lureId = lures.ContainsKey(lure) ? lure : content.Fisheries[waters[^1]].defaultLure }
        );
        FishOnce(lands);
        Pass(1.5);
    }

    bool isInDuel;

    T WaitFor<T>()
        where T : ProtoMessage
    {
        for (int second = 0; second < 60; second++)
        {
            if (client.Heard.OfType<T>().LastOrDefault() is { } found)
                return found;
            Pass(1);
            client.Send(new DuelRefreshRequest());
        }
        throw new TimeoutException($"no {typeof(T).Name}");
    }

    void FishOnce(double lands = 1)
    {
        var start = client.Ask<StartFishingReply>(new StartFishingRequest());
        var fish = start.mainFish ?? throw new InvalidOperationException("nothing bites");
        var species = content.Fish[fish.id!];
        var fight = new FightSimulation(new FightSetup(tuning, new(), (ulong)dice.Below(int.MaxValue)));
        fight.Give(new FightOrder.Hook(DefaultMinigameProtocol.ToTerms(start, fish, species.comboSizeZone)));
        fight.Give(new FightOrder.FishLoaded());
        while (fight.Frame.Status != MinigameStatus.WAIT_FOR_ACTION)
            fight.Step();
        for (int wait = 30 + dice.Below(60); wait > 0; wait--)
            fight.Step();
        var hand = SlowHand.Steering(dice.Between(0.2f, 0.35f));
        int struck = fight.Frame.Step;
        var end = hand.Play(fight);
        Pass(end.Step * FightSimulation.StepSeconds);

        bool isCaught = end.Result == MinigameResult.SUCCESS && (lands >= 1 || dice.Chance(lands));
        var finish = client.Send(
            new FinishFishingRequest
            {
                result = isCaught
                    ? FinishFishingRequest.FishingResult.SUCCESS
                    : FinishFishingRequest.FishingResult.FAILURE_LINE_TENSION_TOO_HIGH,
                comboBonus = end.ComboProgressFraction * (float)lands,
            }
        );
        var caught = finish.OfType<FinishFishingReply>().Single().successInfo?.mainFish;
        if (caught is null == isCaught)
            throw new InvalidOperationException($"the server sees the end of the fight otherwise: {end.Result}");
        Enum.TryParse<RarityEnumProto>(species.rank, out var rarity);
        Fish.Add(
            new(
                rarity,
                content.FisheryOf(species).id!,
                fish.weight / species.maxWeight,
                isCaught,
                (end.Step - struck) * FightSimulation.StepSeconds,
                end.ComboProgressFraction
            )
            {
                Coins = caught?.scReward ?? 0,
            }
        );
        Pass(isCaught ? 9 : 4);
        if (caught is { starPoints: > 0 })
        {
            Feel(
                caught.badges.Contains(SuccessFinishFishingFishInfo.Badge.NEW_FISH) ? JoyKind.NewSpecies : JoyKind.Stars
            );
            Pass(5);
            var water = content.FisheryOf(species).id;
            var stars = client.Send(new StarMeterClaimAllRewardsRequest { fisheryId = water });
            foreach (var reward in stars.OfType<StarMeterClaimAllRewardsReply>().Single().rewards)
                Claim(reward);
            Take(stars);
        }
        Take(finish);
    }

    bool Uncover()
    {
        var lure = lures.Values.FirstOrDefault(lure =>
            lure.level == 0
            && GameContent.IsMystery(content.Lures[lure.id!].rank)
            && lure.amount >= Next(lure)!.fusionQuantity
        );
        if (lure == null)
            return false;
        Pass(12);
        Take(client.Send(new UncoverMysteriousLureRequest { lureId = lure.id }));
        return true;
    }

    /// <summary>The cheapest that can be had.</summary>
    bool Upgrade()
    {
        var lure = lures.Values.Where(lure => IsReady(lure) && Price(lure) <= Coins).MinBy(Price);
        if (lure == null)
            return false;
        Pass(9);
        var answer = client.Send(new UpgradeLureRequest { lureId = lure.id, priceId = "coins" });
        if (!answer.OfType<UpgradeLureReply>().Single().result)
            throw new InvalidOperationException($"{lure.id} cannot be made better");
        Feel(JoyKind.Upgrade);
        Take(answer);
        return true;
    }

    /// <summary>Rods of a water as their levels go; those without a lure are used up first.</summary>
    bool UpgradeRod()
    {
        foreach (
            var same in rods
                .Values.GroupBy(rod => (content.Rods[rod.contentId!].fishery, rod.rodInstanceInfo!.level))
                .OrderByDescending(same => same.Key.level)
        )
        {
            var kind = content.Rods[same.First().contentId!];
            if (Level < content.Gears[kind.extendedGearId!].minLevelToUnlockRods)
                continue;
            int needed = kind.levels[(int)same.Key.level - 1].rodsRequiredForEvolve;
            var best = same.OrderByDescending(rod => rod.rodInstanceInfo!.assignedLures.Count).ToList();
            if (needed == 0 || best.Count <= needed)
                continue;
            var request = new EvolveRodRequest { mainRodInstanceId = best[0].rodInstanceInfo!.instanceId };
            request.resourceRodInstanceIds.AddRange(
                best.TakeLast(needed).Select(rod => rod.rodInstanceInfo!.instanceId)
            );
            foreach (var used in request.resourceRodInstanceIds)
                rods.Remove(used);
            Pass(15);
            Feel(JoyKind.Rod);
            Take(client.Send(request));
            return true;
        }
        return false;
    }

    LureUpgradeProto? Next(Lure lure) => content.StepOf(content.Lures[lure.id!], (int)lure.level + 1);

    /// <summary>What lies in the dark costs nothing, and is no upgrade.</summary>
    bool IsReady(Lure lure) =>
        Next(lure) is { fusionPrice.prices.Count: > 0 } next && lure.amount > next.fusionQuantity;

    int Price(Lure lure) => Next(lure)!.fusionPrice!.prices.Find(price => price.id == "coins")!.price;

    void Take(List<ProtoMessage> news)
    {
        foreach (var message in news)
            switch (message)
            {
                case PlayerInfo info:
                    See(info);
                    break;
                case GivenFishRewardMessage { rewards: { } reward }:
                    long had = Pearls;
                    Claim(reward);
                    SecretPearls += Pearls - had;
                    break;
                case ShortEventRewardsMessage won:
                    foreach (var reached in won.rewards.SelectMany(each => each.guaranteedReward))
                        Claim(reached.reward!);
                    break;
                case LevelUpMessage { reward: { } reward }:
                    Pass(8);
                    Claim(reward);
                    break;
                case UnlockedFisheryMessage { reward: { } reward }:
                    Pass(10);
                    Claim(reward);
                    break;
            }
    }

    void Claim(ClaimableReward reward)
    {
        foreach (var part in reward.boosters.Concat(reward.magicItems).Prepend(reward.mainPart!))
            Take(client.Send(new ClaimRewardPartRequest { rewardId = reward.id, partId = part.id }));
    }

    void See(PlayerInfo info)
    {
        if (info.generalInfo is { } general && general.level > Level)
        {
            for (int level = Level + 1; level <= general.level; level++)
                Levels[level] = (Seconds, Fish.Count);
            Level = general.level;
            Feel(JoyKind.Level);
        }
        foreach (var tree in info.skillTrees)
            skills[tree.fisheryId!] = tree;
        foreach (var gear in info.extendedGears?.extendedGears ?? [])
            licences[gear.id!] = gear;
        foreach (var lure in info.backpack?.lures ?? [])
            lures[lure.id!] = lure;
        foreach (var rod in info.backpack?.rods ?? [])
            rods[rod.rodInstanceInfo!.instanceId] = rod;
        foreach (var fishery in info.fisheries.Where(fishery => !waters.Contains(fishery.fisheryId!)))
        {
            // He has his ways, and a water that closes again is not on them.
            if (content.Fisheries[fishery.fisheryId!].type == FisheryProto.FisheryTypeProto.SEASONAL)
                continue;
            waters.Add(fishery.fisheryId!);
            Feel(JoyKind.Water);
        }
        foreach (var resource in info.resources)
            if (resource.type!.id == "SOFT_CURRENCY")
                Coins = (long)resource.value;
            else if (resource.type.id == "HARD_CURRENCY")
                Pearls = (long)resource.value;
        freePacks = info.freeReward?.availableNumber ?? freePacks;
    }

    void Feel(JoyKind kind) => Joys.Add(new(Seconds, kind));

    void Pass(double seconds)
    {
        if (!isInDuel && (int)((Seconds + seconds) / Evening) > (int)(Seconds / Evening))
            clock.Advance(23 * 3600);
        clock.Advance(seconds);
        Seconds += seconds;
    }
}
