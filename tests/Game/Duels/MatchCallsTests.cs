using Tarnhook.Features.Duels;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Player;

namespace Tarnhook.Tests.Duels;

public sealed class MatchCallsTests
{
    sealed class Side : IMatchSide
    {
        public PlayerProfileModel Profile { get; } = new();
        public int Total { get; set; }
        public Side Other { get; set; } = null!;
        public DuelWinningStatus Status => DuelPlayerModel.GetStatus(Total, Other.Total);

        public int PointsFor(int fish) => Total;
    }

    sealed class Match : MatchOfTwo
    {
        public readonly Side Own = new(),
            Others = new();
        public float Left = 60;

        public Match() => (Own.Other, Others.Other) = (Others, Own);

        public override IMatchSide Near => Own;
        public override IMatchSide Far => Others;
        public override IReadOnlyList<LureModel> MatchLures => [];
        public override FisheryContentModel? Water => null;
        public override float SecondsLeft => Left;
        public override bool IsOver => false;
        public override bool CanGiveUp => false;
        public override MatchTalk Talk => null!;
        public override bool IsOpponentFishing => false;
        public override ShownInTurn<OpponentFishingAction> OpponentResults { get; } = new();

        public bool? Tell(int own, int others)
        {
            (Own.Total, Others.Total) = (own, others);
            Calls.Judge();
            return Calls.Now?.IsGood;
        }
    }

    [Fact]
    public void Whoever_goes_ahead_is_called_out_but_not_how_it_stood_before()
    {
        var match = new Match();
        Assert.Null(match.Tell(900, 400));
        var lost = match.Tell(900, 1000);
        Assert.False(lost);
        var before = match.Calls.Now;
        // He is still ahead: nothing new.
        match.Tell(950, 1000);
        Assert.Same(before, match.Calls.Now);
        Assert.True(match.Tell(1000, 1000));
        Assert.True(match.Tell(1001, 1000));
    }

    sealed class Clock : ITimerManager
    {
        public float CurrentTime { get; set; }

        public void SetTimeSource(Func<float> timeSource) { }

        public int AddTask(ITimerTask task) => 0;

        public void RemoveTask(int id) { }
    }

    /// <summary>Else his bubble only stays longer.</summary>
    [Fact]
    public void Whoever_says_the_same_twice_is_seen_to_say_it_twice()
    {
        var clock = new Clock();
        Timer.RegisterTimer(clock);
        try
        {
            var said = new ShownInTurn<string>();
            said.Add("hello", .5f, .2f);
            said.Add("hello", .5f, .2f);
            foreach (var (time, seen) in new[] { (0, "hello"), (.6f, null), (.8f, "hello"), (1.6f, null) })
            {
                clock.CurrentTime = time;
                Assert.Equal(seen, said.Now);
            }
        }
        finally
        {
            Timer.UnregisterTimer();
        }
    }

    [Fact]
    public void The_last_half_minute_is_called_out_once_and_not_to_who_comes_later()
    {
        var match = new Match { Left = 31 };
        Assert.Null(match.Calls.Now);
        match.Left = 29.9f;
        var call = match.Calls.Now;
        Assert.NotNull(call);
        match.Left = 29;
        Assert.Same(call, match.Calls.Now);
        Assert.Null(
            new Match { Left = 12 }
                .Calls
                .Now
        );
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_has_a_fish_on_the_hook_when_time_is_up_hears_that_it_counts(bool isFighting)
    {
        var match = new Match { Left = 1, Calls = { IsFighting = isFighting } };
        Assert.Null(match.Calls.Now);
        match.Left = 0;
        Assert.Equal(isFighting, match.Calls.Now is not null);
    }
}
