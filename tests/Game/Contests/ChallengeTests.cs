using Tarnhook.Content;
using Tarnhook.Features.Contests;
using Tarnhook.Features.Events;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;
using Tarnhook.Ui.Shared;
using State = Tarnhook.Protocol.ChallengeStatusMessagePart.State;

namespace Tarnhook.Tests.Contests;

public sealed class ChallengeTests : IDisposable
{
    readonly PlayedGame played = new();

    public void Dispose() => played.Dispose();

    ChallengesManager Challenges => played.Game.ChallengesManager;

    ChallengeModel Begin(string id, string fish = "perch")
    {
        Explain(id, fish);
        List(id);
        return Challenges.Current.Single(each => each.Id == id);
    }

    void Explain(string id, string fish) =>
        played.Hear(
            new ChallengeContentNotification
            {
                id = id,
                rewardsId = "challenge",
                fish = fish,
                header = "challenge.fish",
            }
        );

    void List(string id, int timeToEnd = 3_600_000, int place = 0) => List([id], timeToEnd, place);

    void List(string[] ids, int timeToEnd = 3_600_000, int place = 0)
    {
        var status = new ChallengeStatusMessage();
        foreach (var id in ids)
            status.challengeStatuses.Add(
                new()
                {
                    challengeId = id,
                    sourceId = id == "clans" ? "clan-7" : id,
                    state = State.PARTICIPATION,
                    timeToEnd = timeToEnd,
                    place = place,
                }
            );
        played.Hear(status);
    }

    ContestWindowState? Shown => played.Game.GameStateMachine.CurrentState as ContestWindowState;

    void Open(ChallengeModel challenge)
    {
        EventIntroductions.Take(challenge.InfoPopupId);
        played.Game.EventManager.OpenEventWindow(challenge);
        played.Until(() => Shown is { IsActive: true });
    }

    [Fact]
    public void One_that_is_told_in_its_last_second_ends_all_the_same()
    {
        var challenge = Begin("one");
        List("one", timeToEnd: 400);
        played.Until(() => challenge.Status.State == EventState.Finished, 5);
    }

    /// <summary>Not "place 57 of 0", nor "of 20" where only the first ones are listed.</summary>
    [Fact]
    public void Whoever_is_not_in_the_list_reads_his_place_alone()
    {
        var challenge = Begin("one");
        List("one", place: 57);
        var page = ContestRankingView.Page.Make(SceneTree.Top);
        page.Show(challenge);
        Assert.Equal("Place 57", page.standing.Text);
    }

    /// <summary>Else its window goes on as if it were on, and asks the server for its ranking without end.</summary>
    [Fact]
    public void One_that_is_no_longer_named_is_over_and_nobody_asks_for_it_any_more()
    {
        var challenge = Begin("one");
        var early = Challenges.GetCurrentRanking(challenge);
        played.Hear(new ChallengeStatusMessage());
        Assert.Empty(Challenges.Current);
        Assert.Equal(EventState.Finished, challenge.Status.State);
        played.Until(() => early.IsCompleted);
        Assert.True(early.IsCanceled);
        Assert.True(Challenges.GetCurrentRanking(challenge).IsCompletedSuccessfully);

        // It can come again, for whoever returns to his clan.
        Assert.Same(challenge, Begin("one"));
        Assert.Equal(EventState.Active, challenge.Status.State);
        Assert.Equal("roach", Begin("one", "roach").FishId);
    }

    /// <summary>Those for guests of honour and for clans, too.</summary>
    [Theory]
    [InlineData("one", false, ChallengeType.NORMAL)]
    [InlineData("none-source", false, ChallengeType.NORMAL)]
    [InlineData("vip-source", true, ChallengeType.VIP)]
    [InlineData("clan-7", false, ChallengeType.GRAND_CHALLENGE)]
    public void Each_kind_waits_for_the_level_that_opens_challenges(string source, bool isVip, ChallengeType type)
    {
        Explain("one", "perch");
        var status = new ChallengeStatusMessage();
        status.challengeStatuses.Add(
            new()
            {
                challengeId = "one",
                sourceId = source,
                isVip = isVip,
                state = State.PARTICIPATION,
                timeToEnd = 3_600_000,
            }
        );
        played.Hear(status);
        var challenge = Challenges.Current.Single();
        Assert.Equal(type, challenge.Type);
        var isThere = () =>
            played.Game.MainScreenWindowManager.GetPlanks().Any(plank => plank.Name == challenge.PlankName);
        Assert.False(isThere());
        ((LockFeatureModel)LockFeature.GetLockModel(LockFeatureType.CHALLENGE)).Locked = false;
        Assert.True(isThere());
    }

    /// <summary>Else he is sent to the main screen, as if it were over.</summary>
    [Fact]
    public void Whoever_looks_at_one_stays_there_when_its_terms_change()
    {
        played.Refuse<ChallengeRefreshRequest>();
        Open(Begin("one"));
        Explain("one", "roach");
        List("one");
        played.Engine.Run(30);
        Assert.NotNull(Shown);
        Assert.Equal("roach", ((ChallengeModel)played.View<ContestView>().Model).FishId);
    }

    /// <summary>Else it stands in the list, and a press on it does nothing.</summary>
    [Fact]
    public void One_that_begins_while_he_looks_at_another_can_be_chosen_there()
    {
        played.Refuse<ChallengeRefreshRequest>();
        Open(Begin("one"));
        var first = Shown;
        Explain("two", "roach");
        Explain("clans", "pike");
        List(["one", "two", "clans"]);
        played.Engine.Run(5);
        var picker = played.View<ContestView>().picker;
        Assert.True(picker.Node.Active);
        picker.Model.ExpandedState.Value = TarnhookStateSwitch.On;
        played.Engine.Run(30);
        Assert.Equal(2, picker.elements.CreatedElements.Count);
        played.Engine.Tap(picker.elements.CreatedElements[^1].Element.Get<PickerElement>()!.tabButton.button);
        played.Until(() => Shown is { IsActive: true } next && next != first);
        Assert.Equal("two", played.View<ContestView>().Model.Id);
    }

    /// <summary>Else the shop closes under his hands.</summary>
    [Fact]
    public void Its_window_closes_only_when_he_is_back_in_it()
    {
        played.Refuse<ChallengeRefreshRequest>();
        Open(Begin("one"));
        var windows = played.Game.GameStateMachine;
        var above = played.Game.PopupsManager.OpenOkPopup("shop.title", "shop.title");
        played.Until(() => above.IsActive);
        played.Hear(new ChallengeStatusMessage());
        played.Engine.Run(30);
        Assert.Same(above, windows.CurrentState);
        windows.RemoveLastState();
        played.Until(() => !windows.HasState<ContestWindowState>());
    }

    [Fact]
    public void One_that_is_listed_before_it_is_explained_is_asked_for_again()
    {
        List("early");
        Assert.Empty(Challenges.Current);
        int answers = 0;
        Challenges.StatusReceived.Add(() => answers++);
        Explain("early", "perch");
        played.Until(() => answers > 0);
    }
}
