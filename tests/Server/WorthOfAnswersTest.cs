using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Protocol;
using Tarnhook.Rules;
using Tarnhook.Rules.Fight;
using Tarnhook.Tests.Fishing;

namespace Tarnhook.Server.Tests;

/// <summary>Three people fight whatever bites. The benchmark "fights" says more of it.</summary>
public sealed class WorthOfAnswersTest(ITestOutputHelper output) : IDisposable
{
    const int Bites = 500;

    // Here developers may make somebody old.
    readonly PlayedServer played = new(typeof(WorthOfAnswersTest).Assembly);

    public void Dispose() => played.Dispose();

    [Theory]
    [InlineData("lake", 3, 97)]
    [InlineData("reef", 6, 80)]
    [InlineData("river", 13, 80)]
    [InlineData("ocean", 30, 55)]
    public void Slow_hands_that_follow_the_fish_land_more_than_quick_ones_that_ignore_it(
        string water,
        int level,
        int leastByBar
    )
    {
        using var client = played.Enter(level);
        // The first ones are tame.
        for (int fish = 0; fish < 5; fish++)
        {
            client.Ask<StartFishingReply>(new StartFishingRequest());
            played.Clock.Advance(60);
            client.Ask<FinishFishingReply>(FirstHourTest.Success(0));
        }
        client.Send(new ChangeFisheryRequest { fisheryId = water });
        client.Send(new EquipLureRequest { lureId = PlayedServer.Content.Fisheries[water].defaultLure });
        List<StartFishingReply> bites =
        [
            .. Enumerable.Range(0, Bites).Select(_ => client.Ask<StartFishingReply>(new StartFishingRequest())),
        ];
        int readers = Land(bites, dice => SlowHand.Reading(dice.Between(.2f, .32f), dice)),
            clumsy = Land(bites, dice => SlowHand.Reading(dice.Between(.32f, .5f), dice, slips: .25)),
            byWords = Land(bites, dice => SlowHand.TakingWordsFor(dice.Between(.45f, .55f))),
            byBar = Land(bites, dice => SlowHand.Steering(dice.Between(.05f, .3f)));
        output.WriteLine(
            $"{water}: {readers} and {clumsy} by the fish, {byWords} by the button, {byBar} by the bar, of {Bites}"
        );
        Assert.InRange(readers, .985 * Bites, Bites);
        Assert.InRange(clumsy, .93 * Bites, readers);
        // However late: what it says must not lose a fish.
        Assert.InRange(byWords, .9 * Bites, Bites);
        // The first water forgives everybody.
        Assert.InRange(byBar, leastByBar * Bites / 100, leastByBar > 90 ? Bites : clumsy - .03 * Bites);
    }

    /// <summary>Their pulls do no harm: without more for an answer the bar alone would earn more than the button.</summary>
    [Fact]
    public void On_the_first_fish_it_pays_to_do_what_the_button_says()
    {
        using var client = played.Enter(1);
        client.Ask<StartFishingReply>(new StartFishingRequest());
        played.Clock.Advance(60);
        client.Ask<FinishFishingReply>(FirstHourTest.Success(0));
        List<StartFishingReply> bites =
        [
            .. Enumerable.Range(0, 200).Select(_ => client.Ask<StartFishingReply>(new StartFishingRequest())),
        ];
        float byWords = Earn(dice => SlowHand.TakingWordsFor(dice.Between(.25f, .35f))),
            obeying = Earn(dice => SlowHand.Obeying(dice.Between(.25f, .35f))),
            byBar = Earn(dice => SlowHand.Steering(dice.Between(.24f, .34f))),
            beating = Earn(SlowHand.Beating);
        output.WriteLine(
            $"{byWords:0.00} by the words, {obeying:0.00} with the bar, {byBar:0.00} by it alone, {beating:0.00}"
        );
        Assert.InRange(byBar, 0, obeying);
        Assert.InRange(beating, 0, byWords);

        float Earn(Func<SeededDice, SlowHand> hand) =>
            bites
                .Index()
                .Average(bite =>
                    Fight(bite.Item, hand, (ulong)bite.Index, TameFish.ComboForAnswer).ComboProgressFraction
                );
    }

    static int Land(List<StartFishingReply> bites, Func<SeededDice, SlowHand> hand) =>
        bites
            .Index()
            .AsParallel()
            .WithDegreeOfParallelism(4)
            .Count(bite => Fight(bite.Item, hand, (ulong)bite.Index).Result == MinigameResult.SUCCESS);

    static FightFrame Fight(
        StartFishingReply bite,
        Func<SeededDice, SlowHand> hand,
        ulong seed,
        float? comboForAnswer = null
    )
    {
        var zone = PlayedServer.Content.Fish[bite.mainFish!.id!].comboSizeZone;
        var tuning = new MinigameContentModel(PlayedServer.Content.Minigames[0]).ToTuning();
        var fight = new FightSimulation(new FightSetup(tuning, new(), seed));
        var terms = DefaultMinigameProtocol.ToTerms(bite, bite.mainFish, zone);
        fight.Give(new FightOrder.Hook(terms with { ComboForAnswer = comboForAnswer ?? terms.ComboForAnswer }));
        fight.Give(new FightOrder.FishLoaded());
        while (fight.Frame.Status != MinigameStatus.WAIT_FOR_ACTION)
            fight.Step();
        return hand(new SeededDice(seed)).Play(fight);
    }
}
