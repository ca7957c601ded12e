using System.Numerics;
using Tarnhook.Content;
using Tarnhook.Features.Contests;
using Tarnhook.Features.Messages;
using Tarnhook.Features.Rewards;
using Tarnhook.Gear.Packs;
using Tarnhook.Net;
using Tarnhook.Protocol;
using Tarnhook.Tests.Content;
using Tarnhook.Tests.Gear;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Rewards;

/// <summary>Whatever becomes of windows and answers: each claim ends once, and no part is asked for twice.</summary>
public sealed class ClaimTests : IDisposable
{
    readonly Headless engine = new();
    readonly Paymaster server = new();
    readonly PlayedGame.ShoreState shore;
    int ends;

    public ClaimTests()
    {
        LiveContent.Init(ShippedContent.Read());
        GameScenes.Start();
        Assert.True(engine.Until(() => Game.Instance is { State: GameState.Started }, 5));
        ((ConnectionManager)Game.Instance.ConnectionManager).Setup(
            new()
            {
                Processors = [server],
                Responses = server.Responses,
                EnableStubRequests = true,
            }
        );
        Game.Instance.PlayerManager.Player.Setup();
        shore = Game.Instance.GameStateMachine.ChangeState<PlayedGame.ShoreState, PlayedGame.ShoreModel>(new());
        Until(() => shore.IsActive);
    }

    public void Dispose()
    {
        engine.Dispose();
        LiveContent.Reset();
    }

    static RewardManager Rewards => Game.Instance.RewardManager;
    static IState? Top => Game.Instance.GameStateMachine.CurrentState;

    void Until(Func<bool> condition) => Assert.True(engine.Until(condition, 30));

    void End() => ends++;

    /// <summary>
    /// Coins, a card, and a pack with coins, a choice of three and a card, in this order. Before those three the server
    /// offers a lure that this game does not know.
    /// </summary>
    static ClaimableRewardModel Make(long id = 7)
    {
        var lures = LiveContent.AllLures.Select(lure => lure.Id).ToList();
        var choice = new ClaimableRewardSingleDraftLures { draftId = 5, amount = 2 };
        choice.lures.Add(new() { lureId = "dropped" });
        choice.lures.AddRange(
            lures.Skip(2).Take(3).Select(lure => new ClaimableRewardSingleDraftLureInfo { lureId = lure })
        );
        return Rewards.Create(
            new()
            {
                id = id,
                mainPart = new()
                {
                    id = 1,
                    resources =
                    {
                        new()
                        {
                            type = new() { id = ResourceTypes.SOFT_CURRENCY },
                            amount = 50,
                        },
                    },
                },
                boosters =
                {
                    new()
                    {
                        id = 2,
                        resources =
                        {
                            new()
                            {
                                type = new() { id = ResourceTypes.SOFT_CURRENCY },
                                amount = 20,
                            },
                        },
                        lures =
                        {
                            new() { id = lures[0], amount = 3 },
                        },
                        draftLures = { choice },
                    },
                },
            }
        );
    }

    [Fact]
    public void A_part_that_is_kept_back_is_told_and_can_be_claimed_later()
    {
        server.KeepsBack = 1;
        var reward = Make();
        Game.Instance.ClaimableRewardManager.ClaimReward(reward, false, End, default);
        Until(() => Top is RewardsWindowState { IsActive: true });
        engine.Run(30);
        engine.Tap(View<MainRewardsView>().rewardsInfoView.claimButton);
        Until(() => Top is BoosterCardsState { IsActive: true });
        // The stack is cleared while the pack is still closed: he is asked what he keeps of it, and told what was in it.
        foreach (var next in new[] { typeof(BoosterCardsState), typeof(BoosterSummaryState), typeof(SimplePopupState) })
        {
            var before = Top;
            Game.Instance.GameStateMachine.PopManyStates(state => state == shore);
            Until(() => Top is { IsActive: true } && Top != before && Top.GetType() == next);
        }
        Assert.Equal((0, false, true), (ends, reward.MainPart.IsClaimed, reward.Boosters[0].IsClaimed));
        Game.Instance.GameStateMachine.RemoveLastState();
        Until(() => ends > 0);

        server.KeepsBack = 0;
        Rewards.SilentAutoClaim([reward], End);
        Until(() => ends > 1);
        Assert.Equal((2, true, 3), (ends, reward.FullClaimed, server.Heard.Count));
    }

    /// <summary>A press on a reward leads to where there is more of it. What opens there must not close with the message.</summary>
    [Fact]
    public void Whoever_is_led_from_a_message_elsewhere_stays_there()
    {
        var (windows, messages) = (Game.Instance.GameStateMachine, Game.Instance.MessagesManager);
        var coins = new ClaimableRewardPart { id = 1 };
        coins.resources.Add(
            new()
            {
                type = new() { id = ResourceTypes.SOFT_CURRENCY },
                amount = 50,
            }
        );
        messages.AddMessage(
            new ContestRewardMessage(
                AsynchronousMessageType.CHALLENGE_REWARD,
                Rewards.Create(new() { id = 4711, mainPart = coins })
            )
        );
        messages.ShowMessages(null);
        Until(() => Top is RewardsWindowState { IsActive: true });
        windows.PopManyStates(state => state == shore);
        var elsewhere = Game.Instance.PopupsManager.OpenOkPopup("shop.title", "shop.title");
        Until(() => elsewhere.IsActive);
        engine.Run(60);
        Assert.Same(elsewhere, Top);
    }

    [Fact]
    public void What_a_subscription_brings_is_counted_together_and_still_looks_like_it()
    {
        var entry = new SingleRewardWindowRewardModel([Coins(1), Coins(2)], "", null, null, 0, false);
        entry.MarkRewardsAsSubscriptionRewards();
        var listed = Assert.Single(new SingleRewardGroupModel(entry).Items);
        Assert.Equal((6, true), (listed.Amount, listed.IsSubscriptionItem));

        static ClaimableRewardModel Coins(long id)
        {
            var main = new ClaimableRewardPart { id = 1 };
            main.resources.Add(
                new()
                {
                    type = new() { id = "SOFT_CURRENCY" },
                    amount = 3,
                }
            );
            return Rewards.Create(new() { id = id, mainPart = main });
        }
    }

    [Fact]
    public void A_lone_reward_is_seen_whole()
    {
        Game.Instance.ClaimableRewardManager.ShowRewards([Make()], autoClaim: false, groupUp: true);
        Until(() => Top is SingleRewardWindowState { IsActive: true });
        engine.Run(30);
        var window = View<MainSingleRewardsView>().rewardGroupContainer.Above<ClipArea>()!;
        Assert.Equal(default, window.Fade);
        // One pack is opened by one button.
        Assert.False(View<MainSingleRewardsView>().quickClaimButton.Node.Active);
    }

    /// <summary>The coins of both have flown into the purse: in the first pack it must not show those of one alone.</summary>
    [Fact]
    public void What_has_flown_into_the_purse_is_there_before_the_first_pack_opens()
    {
        ClaimableRewardModel[] both = [Make(), Make(8)];
        Game.Instance.ClaimableRewardManager.ShowRewards(both, autoClaim: false, groupUp: true);
        Until(() => Top is SingleRewardWindowState { IsActive: true });
        engine.Run(30);
        Assert.True(View<MainSingleRewardsView>().quickClaimButton.Node.Active);
        engine.Tap(View<MainSingleRewardsView>().claimButton);
        Until(() => Top is BoosterCardsState { IsActive: true });
        Assert.All(both, reward => Assert.Equal((true, false), (reward.MainPart.IsClaimed, reward.FullClaimed)));
    }

    /// <summary>Else the greatest prize lies below two small ones after weeks away, and nothing says that there is more.</summary>
    [Fact]
    public void Of_many_rewards_the_greatest_is_seen_first_whole_and_the_number_of_the_others()
    {
        string[] small = ["Cup", "Arena", "Inbox", "Badge", "BattlePass"];
        Game.Instance.ClaimableRewardManager.ShowRewards(
            small.Select((source, i) => Cards(i + 1, source, source == "BattlePass" ? 12 : 1)),
            autoClaim: false,
            groupUp: true
        );
        Until(() => Top is SingleRewardWindowState { IsActive: true });
        engine.Run(30);
        var list = View<MainSingleRewardsView>().rewardGroupContainer;
        var first = list.CreatedElements[0].Element.Get<SingleRewardGroupView>()!;
        Assert.Equal("Your pass", first.titleText.Text);
        var things = first.rewardListView.RewardsContainer.CreatedElements;
        Assert.Equal(12, things.Count);
        Assert.All(things, thing => Assert.InRange(thing.Element.RectIn(first.Node).Y, first.Node.Rect.Y, 0));
        // Of the second one only the title is seen.
        Assert.Contains("+4", Texts(list.Above<ScrollArea>()!.Node));

        ClaimableRewardModel Cards(long id, string source, int lures)
        {
            var main = new ClaimableRewardPart { id = 1 };
            main.lures.AddRange(
                LiveContent.AllLures.Take(lures).Select(lure => new ClaimableRewardItem { id = lure.Id, amount = 1 })
            );
            return Rewards.Create(
                new()
                {
                    id = id,
                    source = source,
                    mainPart = main,
                }
            );
        }

        static IEnumerable<string> Texts(Node node)
        {
            List<Label> labels = [];
            node.All(labels);
            return labels.Where(label => label.Node.ActiveInTree).Select(label => label.Text);
        }
    }

    /// <summary>Not every server chooses by itself.</summary>
    [Theory]
    [InlineData(null)]
    [InlineData("")]
    [InlineData("COMMON EPIC RARE")]
    public void A_claim_without_a_word_takes_the_rarest_lure_that_the_server_offers(string? rarities)
    {
        var offered = rarities
            ?.Split(' ', StringSplitOptions.RemoveEmptyEntries)
            .Select(rank => LiveContent.AllLures.First(lure => lure.Rarity.ToString() == rank).Id)
            .ToList();
        server.MagicLures = offered;
        var reward = Rewards.Create(
            new()
            {
                id = 8,
                mainPart = new() { id = 1 },
                magicItems =
                {
                    new()
                    {
                        id = 2,
                        magicItems =
                        {
                            new() { id = "magic.lure", amount = 1 },
                        },
                    },
                },
            }
        );
        Rewards.SilentAutoClaim([reward], End);
        Until(() => ends == 1);
        Assert.Equal((true, 2), (reward.FullClaimed, server.Heard.Count));
        var choice = server.Heard[1].magicItemChoice!;
        Assert.Equal(
            (offered is { Count: 0 }, offered is [_, var rarest, _] ? rarest : ""),
            (choice.compensation, choice.chosenMagicItemLureId)
        );
        Assert.Same(shore, Top);
    }

    [Fact]
    public void Two_who_claim_the_same_reward_both_hear_of_its_end()
    {
        ClaimableRewardModel one = Make(),
            other = Make();
        Rewards.SilentAutoClaim([one, null, one], End);
        Rewards.SilentAutoClaim([other], End);
        Game.Instance.ClaimableRewardManager.SilentClaim([one, other], End);
        Until(() => ends == 3);
        engine.Run(10);
        Assert.Equal((3, true, true), (ends, one.FullClaimed, other.FullClaimed));
        Assert.Equal([1, 2], server.Heard.Select(request => request.partId));
    }

    [Fact]
    public void The_card_that_the_player_keeps_is_the_one_that_the_server_hears_of()
    {
        Rewards.ShowAndClaim(Make(), End);
        Until(() => Top is BoosterCardsState { IsActive: true });
        var window = View<BoosterCardsWindow>();
        var cards = new List<BoosterCardElement>();
        Until(() =>
        {
            // Cards are turned by a press anywhere; a choice wants one of its cards.
            cards.Clear();
            window.Choice.All(cards);
            engine.Tap(cards.Count > 2 ? cards[2].Node.ToScreen(Vector3.Zero) : new Vector2(960, 1000));
            return window.summary.Node.Active;
        });
        engine.Run(40);
        engine.Tap(KeyCode.Space);
        engine.Tap(KeyCode.Space);
        Until(() => ends > 0);
        var choice = Assert.Single(server.Heard[^1].draftedLures);
        Assert.Equal((5, 3), (choice.draftId, choice.choice));
        Assert.Same(shore, Top);
    }

    /// <summary>He may have paid for it. A press of his hurry takes no card either.</summary>
    [Theory]
    [InlineData("Show all")]
    [InlineData("Escape")]
    [InlineData("Open all at once")]
    public void Whoever_is_in_a_hurry_still_chooses_what_he_keeps(string way)
    {
        if (way == "Open all at once")
            Game.Instance.ClaimableRewardManager.ClaimAtOnce([Make()], End);
        else
            Rewards.ShowAndClaim(Make(), End);
        Until(() => Top is BoosterCardsState { IsActive: true });
        var window = View<BoosterCardsWindow>();
        var cards = new List<BoosterCardElement>();
        Until(() =>
        {
            if (way == "Escape")
                engine.Tap(KeyCode.Escape);
            else
                engine.Tap(window.skipButton);
            cards.Clear();
            window.Choice.All(cards);
            return cards.Count == 3 && cards.TrueForAll(card => card.Status == BoosterCardElement.CardStatus.FACE_UP);
        });
        for (var press = 0; press < 5; press++)
        {
            engine.Tap(cards[1].cardButton);
            engine.Run(5);
        }
        engine.Run(60);
        Assert.Equal((0, false), (ends, window.summary.Node.Active));
        engine.Tap(cards[0].cardButton);
        Until(() => window.IsDestroyed ? Top is BoosterSummaryState { IsActive: true } : window.summary.Node.Active);
        Until(() =>
        {
            engine.Tap(KeyCode.Return);
            return ends > 0;
        });
        var paid = Assert.Single(server.Heard, request => request.draftedLures.Count > 0);
        Assert.Equal(1, paid.draftedLures[0].choice);
        Assert.Same(shore, Top);
    }

    static T View<T>()
        where T : Component => ((BaseWindow)Game.Instance.LegacyWindowManager.TopWindow!).Get<T>()!;

    /// <summary>Pays each part that it is asked for, but one.</summary>
    sealed class Paymaster : RequestProcessor
    {
        public ConnectionResponseListener Responses { get; } = new();
        public List<ClaimRewardPartRequest> Heard { get; } = [];
        public int KeepsBack { get; set; }

        /// <summary>None: it does not say.</summary>
        public List<string>? MagicLures { get; set; }

        public override AcceptRequestMode AcceptRequest(ProtoMessage request) => AcceptRequestMode.AcceptAndBlock;

        public override void ProcessRequests(int serialNumber, List<ProtoMessage> requests)
        {
            if (MagicLures is not null && requests.Exists(request => request is MagicItemChoiceRequest))
            {
                var offer = new MagicItemChoiceReply();
                offer.lureIds.AddRange(MagicLures);
                OnResponse?.Invoke(this, serialNumber, offer);
            }
            foreach (var request in requests.OfType<ClaimRewardPartRequest>())
            {
                Heard.Add(request);
                if (request.partId != KeepsBack)
                    OnResponse?.Invoke(
                        this,
                        serialNumber,
                        new ClaimRewardPartReply { claimedRewardId = request.rewardId, claimedPartId = request.partId }
                    );
            }
            Responses.NotifyAnswered(serialNumber);
        }
    }
}
