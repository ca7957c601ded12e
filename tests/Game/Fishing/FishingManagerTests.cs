using Tarnhook.Content;
using Tarnhook.Fishing.Fight;
using Tarnhook.Net;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Fight;
using Tarnhook.Tests.Content;

namespace Tarnhook.Tests.Fishing;

/// <summary>Whole fights in a running game, against a server that can fall silent at any point.</summary>
public sealed class FishingManagerTests : IDisposable
{
    readonly Headless engine = new();
    readonly FakeServer server = new();
    readonly FishingManager fishing;
    readonly FisheryModel fishery;
    readonly List<string> told = [];

    public FishingManagerTests()
    {
        LiveContent.Init(ShippedContent.Read());
        GameScenes.Start();
        Assert.True(engine.Until(() => Game.Instance is { State: GameState.Started }, 5));
        var game = Game.Instance;
        ((ConnectionManager)game.ConnectionManager).Setup(new() { Processors = [server], EnableStubRequests = true });
        fishing = game.FishingManager;
        fishing.Scene = new NoFightScene { Staging = FightPlayer.Near };
        fishing.MinigameStarted.Add(_ => told.Add("started"));
        fishing.MinigameFinished.Add(fight => told.Add($"finished {fight.FinishedModel?.SoftCurrencyReward}"));
        fishing.MinigameCancelled.Add(why => told.Add($"cancelled {why}"));
        fishing.FishCaught.Add(fish => told.Add($"caught {fish[0].Weight}"));
        fishing.MinigameDisposed.Add(() => told.Add("disposed"));

        var player = new PlayerModel();
        player.Setup();
        fishery = new(LiveContent.AllFisheries.First(), null, player);
    }

    public void Dispose()
    {
        engine.Dispose();
        LiveContent.Reset();
    }

    MinigameModel Start()
    {
        fishing.StartMinigame(MinigameInitModel.FromMainScreen(fishery));
        fishing.StartMinigame(MinigameInitModel.FromMainScreen(fishery));
        Assert.True(engine.Until(() => fishing.CurrentMinigame is not null, 1));
        return fishing.CurrentMinigame!;
    }

    void Until(MinigameStatus status) =>
        Assert.True(engine.Until(() => fishing.CurrentMinigame?.Status == status, 30), $"never {status}");

    /// <summary>Strikes, then presses while the line is loose.</summary>
    void Fight()
    {
        Until(MinigameStatus.WAIT_FOR_ACTION);
        fishing.TensionChanged(new(1, 0));
        var pressed = true;
        Assert.True(
            engine.Until(
                () =>
                {
                    var pull = fishing.CurrentMinigame!.Combo.LineTensionOnScreen < 0.5f;
                    if (pull != pressed)
                        fishing.TensionChanged(new(pull ? 1 : 0, 0));
                    pressed = pull;
                    return fishing.CurrentMinigame.MinigameResult != MinigameResult.NONE;
                },
                30
            )
        );
    }

    [Fact]
    public void From_the_cast_to_the_coins()
    {
        var fight = Start();
        var statuses = new List<MinigameStatus> { fight.Status };
        fight.StatusChanged.Add(statuses.Add);
        Fight();
        Until(MinigameStatus.FINISHED);
        engine.Run(30);
        Assert.Equal(["started", "caught 2.5", "finished 40"], told);
        Assert.Equal([FishBadge.NEW_FISH, FishBadge.NONE], fight.MainFish.FishBadges);

        fishing.OutcomeWindowClosed();
        Assert.True(engine.Until(() => fishing.CurrentMinigame is null, 1));
        Assert.Equal([1, 2, 3, 5, 6, 7, 8, 9], statuses.Select(status => (int)status));
        Assert.Equal("disposed", told[^1]);

        var report = Assert.Single(server.Heard.OfType<FinishFishingRequest>());
        Assert.Equal(FinishFishingRequest.FishingResult.SUCCESS, report.result);
        Assert.InRange(report.comboBonus, 0.3f, 1);
        Start();
    }

    [Theory]
    [InlineData("the cast", "fishing.noAnswer")]
    [InlineData("how the fish pulls", "fishing.noAnswer")]
    [InlineData("a lure that has expired", "fishing.refused.lure")]
    [InlineData("the catch", "fishing.noAnswer")]
    [InlineData("nothing, but the player lets go", "")]
    public void Whatever_the_server_leaves_unanswered_the_next_cast_is_possible(string unanswered, string why)
    {
        server.IsSilentAtStart = unanswered == "the cast";
        if (unanswered == "how the fish pulls")
            server.Hooked = reply => reply.aggressionPoints.Clear();
        server.Refuses = unanswered == "a lure that has expired";
        server.IsSilentAtFinish = unanswered == "the catch";
        Start();
        if (unanswered == "the catch")
            Fight();
        if (why == "")
        {
            Until(MinigameStatus.WAIT_FOR_ACTION);
            Assert.True(fishing.CancelMinigame());
        }
        Assert.True(engine.Until(() => fishing.CurrentMinigame is null, 30));
        Assert.Equal(["started", "disposed", $"cancelled {why}"], told);
        Assert.InRange(server.Heard.OfType<FinishFishingRequest>().Count(), 0, 1);

        server.IsSilentAtStart = server.Refuses = false;
        server.Hooked = _ => { };
        Start();
        Until(MinigameStatus.WAIT_FOR_ACTION);
    }

    [Theory]
    [InlineData("a size that the design has dropped")]
    [InlineData("rewards that the design has dropped")]
    [InlineData("what has long been told")]
    [InlineData("a fish beside it that nobody knows")]
    [InlineData("how much the line bears")]
    public void A_catch_is_a_catch_whatever_the_game_does_not_hear_or_know(string what)
    {
        server.Hooked = reply =>
        {
            if (what == "a fish beside it that nobody knows")
                reply.otherFishes.Add(new() { id = "kraken", weight = 1 });
            if (what == "how much the line bears")
                reply.lineMax = 0;
        };
        server.Caught = reply =>
        {
            var fish = reply.successInfo!.mainFish!;
            if (what == "a size that the design has dropped")
                (fish.fishSizeId, fish.starPoints) = ("colossal", 3);
            if (what == "rewards that the design has dropped")
            {
                reply.availableFishRewards.Add(new() { fishRewardId = "scale", amountAvailable = 1 });
                reply.givenFishRewardIds.Add("tooth");
            }
            if (what == "what has long been told")
                reply.successInfo.mainFish = new() { scReward = fish.scReward };
            if (what == "a fish beside it that nobody knows")
                reply.successInfo.otherFishes.Add(new() { fishId = "kraken", weight = 1 });
        };
        var fight = Start();
        Fight();
        Until(MinigameStatus.FINISHED);
        engine.Run(30);
        Assert.Equal(["started", "caught 2.5", "finished 40"], told);
        Assert.NotNull(fight.MainFish.Fish);
        Assert.Null(what == "a size that the design has dropped" ? fight.MainFish.SizeCategory : null);
    }

    [Fact]
    public void What_helps_in_matches_alone_is_told_with_a_fish_that_counts_for_one()
    {
        server.Hooked = reply => reply.mainFish!.isCompetitivePerkActive = true;
        var helpers = Start().EffectPanelModel!;
        helpers.Update([new(null, "", "5 %") { IsForMatches = true }]);
        Assert.Empty(helpers.Effects);
        Until(MinigameStatus.WAIT_FOR_CATCH);
        Assert.Single(helpers.Effects);
    }

    sealed class Speechless(Game game) : DefaultMinigameProtocol(game)
    {
        public override void OnMinigameFinished() => throw new InvalidOperationException("no outcome");
    }

    [Fact]
    public void A_fight_whose_outcome_can_not_be_shown_ends_all_the_same()
    {
        fishing.StartMinigame(MinigameInitModel.FromMainScreen(fishery), new Speechless(Game.Instance));
        Until(MinigameStatus.FINISHED);
        Assert.True(engine.Until(() => fishing.CurrentMinigame is null, 5));
        engine.Faults.Clear();
    }

    [Fact]
    public void A_lost_fish_can_be_tried_for_again()
    {
        var lost = Start();
        Until(MinigameStatus.FINISHED);
        engine.Run(5);
        Assert.Equal((MinigameResult.FAILURE_FAILED_TO_HOOK_UP, "finished 0"), (lost.MinigameResult, told[^1]));
        // Nothing was fought, so there is nothing to tell of how smoothly it went.
        Assert.Equal(0, Assert.Single(server.Heard.OfType<FinishFishingRequest>()).meanFPS);

        fishing.StartMinigame(MinigameInitModel.FromRestart(lost, null));
        Until(MinigameStatus.WAIT_FOR_ACTION);
        Assert.NotSame(lost, fishing.CurrentMinigame);
        Assert.Single(server.Heard.OfType<RestartFishingRequest>());
    }

    [Fact]
    public void The_next_fish_takes_the_place_of_this_one()
    {
        var fight = Start();
        Until(MinigameStatus.WAIT_FOR_ACTION);
        server.Weight = 7;
        fishing.OnNextFishing();
        fishing.OnNextFishing();
        engine.Run(5);
        Assert.Equal(MinigameStatus.WAIT_FOR_CATCH, fight.Status);
        Until(MinigameStatus.WAIT_FOR_ACTION);
        Assert.Equal(7, fight.MainFish.Weight);
        Assert.Equal(
            [typeof(StartFishingRequest), typeof(NextFishingRequest), typeof(StartFishingRequest)],
            server.Heard.Select(request => request.GetType())
        );
    }

    /// <summary>It has fought like one in each case. The last of its kind was lighter or heavier than these 2.5 kg.</summary>
    [Theory]
    [InlineData(4, 7, false)]
    [InlineData(4, 2, true)]
    [InlineData(8, 7, true)]
    public void A_giant_is_announced_as_one_only_where_it_is_large(int stars, float best, bool isGiant)
    {
        var species = LiveContent.AllFish.First();
        fishery.Player.Update(
            new()
            {
                fishRecords =
                {
                    new FishInstance
                    {
                        fishId = species.Id,
                        stats = new() { weight = best },
                    },
                },
            }
        );
        server.Hooked = reply => reply.mainFish!.fishHP = GiantFish.Strength * species.Hp;
        server.Caught = reply =>
        {
            var fish = reply.successInfo!.mainFish!;
            fish.fishSizeId = LiveContent.GetFishSizeCategory(stars)!.Id;
            fish.badges.Clear();
        };
        var fight = Start();
        Fight();
        Until(MinigameStatus.FINISHED);
        Assert.True(fight.IsGiant);
        Assert.Equal((isGiant, isGiant), (fight.IsGiantCatch, fight.IsGreatCatch));
    }

    [Fact]
    public void A_saved_up_catch_can_be_had_for_the_second_dream_fish_too()
    {
        server.Hooked = reply => reply.mainFish!.dreamFishing = new() { triggered = true };
        var saved = Start().InstantCatch;
        saved.Amount = 1;
        Assert.True(engine.Until(() => saved.IsAvailable && fishing.CanChangeFish, 10));
        fishing.OnNextFishing();
        Assert.True(engine.Until(() => !saved.IsAvailable, 5));
        Assert.True(engine.Until(() => saved.IsAvailable, 10));
    }

    [Fact]
    public void A_fish_of_which_the_server_tells_late_is_seen_before_it_bites()
    {
        server.Hooked = reply => reply.mainFish!.dreamFishing = new() { triggered = true };
        server.IsSilentAtStart = true;
        var fight = Start();
        fight.InstantCatch.Amount = 1;
        Until(MinigameStatus.WAIT_FOR_CATCH);
        engine.Run(480);
        server.TellLate();
        Until(MinigameStatus.WAIT_FOR_ACTION);
        // It has been announced: nothing keeps a saved-up catch away.
        Assert.True(fight.InstantCatch.IsAvailable);
    }

    sealed class FakeServer : RequestProcessor
    {
        int unanswered;

        public List<ProtoMessage> Heard { get; } = [];
        public bool IsSilentAtStart { get; set; }
        public bool IsSilentAtFinish { get; set; }
        public bool Refuses { get; set; }
        public float Weight { get; set; } = 2.5f;
        public Action<StartFishingReply> Hooked { get; set; } = _ => { };
        public Action<FinishFishingReply> Caught { get; set; } = _ => { };

        public override AcceptRequestMode AcceptRequest(ProtoMessage request) => AcceptRequestMode.AcceptAndBlock;

        public override void ProcessRequests(int serialNumber, List<ProtoMessage> requests)
        {
            foreach (var request in requests)
            {
                Heard.Add(request);
                unanswered = serialNumber;
                if (request is StartFishingRequest or RestartFishingRequest && !IsSilentAtStart)
                    OnResponse?.Invoke(
                        this,
                        serialNumber,
                        Refuses ? new StartFishingReply { error = default } : Hook()
                    );
                if (request is FinishFishingRequest finish && !IsSilentAtFinish)
                    OnResponse?.Invoke(this, serialNumber, finish.result == default ? Catch() : Loss());
            }
        }

        /// <summary>What it was silent on.</summary>
        public void TellLate() => OnResponse?.Invoke(this, unanswered, Hook());

        static string FishId => LiveContent.AllFish.First().Id;

        StartFishingReply Hook()
        {
            var reply = new StartFishingReply
            {
                lineMax = 75,
                lineBreakDuration = 1,
                comboZoneSizeModifier = 1,
                mainFish = new()
                {
                    id = FishId,
                    weight = Weight,
                    fishHP = 100,
                    damage = 20,
                    firstStrikeDamage = 10,
                    maxComboFraction = 1,
                },
            };
            foreach (var (time, force) in FishTemper.Draw(new SeededDice(5)))
                reply.aggressionPoints.Add(new() { time = time, force = force });
            Hooked(reply);
            return reply;
        }

        static FinishFishingReply Loss() => new() { failureInfo = new() { mainFish = new() { atLeastSize = 2 } } };

        FinishFishingReply Catch()
        {
            var fish = new SuccessFinishFishingFishInfo
            {
                fishId = FishId,
                weight = Weight,
                fishSizeId = LiveContent.AllFishSizeCategories.First().Id,
                scReward = 40,
            };
            fish.badges.AddRange([SuccessFinishFishingFishInfo.Badge.NEW_FISH, (SuccessFinishFishingFishInfo.Badge)5]);
            var reply = new FinishFishingReply
            {
                successInfo = new()
                {
                    mainFish = fish,
                    capInfo = new() { limit = 10 },
                },
            };
            Caught(reply);
            return reply;
        }
    }
}
