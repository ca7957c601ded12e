/*
 * Shows a long chain with all its links over the whole screen, together with the rewards for the
 * points that it brings. The window's controller gives the shared base controller the links and
 * the arrow between them; buying and scrolling happen in that base. The bar for points is a view
 * of its own with its own controller, which the base attaches as a child when the chain uses
 * points. Bar and thresholds window both read their state from a rewards model made from the
 * chain: the bar shows the current step, the window the whole way.
 */
using Tarnhook.Content;
using Tarnhook.Features.Offers;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.ChainOffers;

/// <summary>A long chain over the whole screen, with arrows from link to link.</summary>
public sealed class ChainOfferSequenceWindowState
    : BaseWindowState<
        ChainOfferSequenceWindowState,
        ChainOfferSequenceWindowController,
        ChainOfferView,
        ChainOfferModel,
        TarnhookContext
    >
{
    [Window(typeof(ChainOfferSequenceWindowState))]
    public static readonly Template<ChainOfferView> Layout = new(
        "chains/sequence",
        ui =>
        {
            var frame = ui.FullWindow("chains.title", Ground.Water);
            frame.Ground.Line = .34f;
            var list = frame.Room.List(Spot(.5f, .5f, 1700, 420).Up(60), Flow.Right(10).InMiddle());
            var (complete, completeIcon) = ChainOfferLayouts.Complete(frame.Room);
            // Anchor and both arrows are set, but no rewind buttons. As the arrows do not go by
            // one here, the left one leads to the link whose turn it is and the right one to the
            // end of the chain.
            return new()
            {
                closeButton = frame.Close,
                titleText = frame.Title,
                water = frame.Ground,
                offers = list,
                anchor = list.Node.Add(new ViewContainerAnchor { Container = list }),
                goToFirstButton = frame.Room.RoundButton(Spot(0, .5f, 80, 80).Inset(10, 0, 0, 0).Up(60), "back"),
                goToLastButton = frame.Room.RoundButton(Spot(1, .5f, 80, 80).Inset(0, 0, 10, 0).Up(60), "right"),
                description = frame.Room.Phrase(Top(50).Inset(300, 0, 300, 0), Skin.Text.Body.Edged()),
                timer = frame.Room.Put(Countdowns.Edged, Spot(0, 1, 240, 44).Inset(14, 4, 0, 0)),
                progressText = frame.Room.Text(
                    Spot(1, 1, 280, 44).Inset(0, 4, 14, 0),
                    Skin.Text.Value.Sized(30).ToRight.Edged()
                ),
                progressBar = frame.Room.Put(ChainOfferRewardProgressBarView.Bar, Bottom(150).Wide(1000).Up(40)),
                complete = complete,
                completeIcon = completeIcon,
            };
        }
    )
    {
        Open = ChainExamples.Window<ChainOfferSequenceWindowState>("chain.voyage"),
    };
}

/// <inheritdoc cref="ChainOfferSequenceWindowState"/>
public sealed class ChainOfferSequenceWindowController : ChainOfferController, IHasCurrencies
{
    /// <summary>Those that its links cost.</summary>
    public IEnumerable<ResourceModel> Currencies =>
        Model
            .LinkedOfferStates.Select(link => link.GetPriceModel())
            .Where(price => price is { IsValid: true, Amount: > 0 })
            .Select(price => price!.ResourceId!)
            .Distinct()
            .Select(Context.Game.PlayerManager.Player.Resources.GetOrCreateResource);

    static readonly Template<CanvasGroup> arrow = new(
        "chains/arrow",
        ui =>
        {
            ui.Place(Centre(44, 44));
            ui.Icon(Fill, "right");
            return new();
        }
    );

    /// <summary>
    /// Bought links stay in the row, so a card keeps its place as the chain is bought, and the base
    /// has to scroll to the link whose turn it is.
    /// </summary>
    protected override IReadOnlyList<LinkedChainOfferModel> Links => Model.LinkedOfferStates;
    /// <summary>
    /// With a separator the base counts places differently: link n stands at element 2n, so link 3
    /// is element 6 and the arrows take the odd places.
    /// </summary>
    protected override ITemplate Separator => arrow;
}

/// <summary>The way to the next reward of a chain.</summary>
public sealed class ChainOfferRewardProgressBarView : BaseUpdatableView<ChainOfferModel>
{
    public required Bar progressBar;
    public required Label pointsText;
    public required CompositeRewardElement reward;
    public required TkButton rewardButton;
    public required PhraselText rewardText;
    public required Sequence rewardAnimation;

    public OrderedDelegate RewardClicked { get; } = new();

    public static readonly Template<ChainOfferRewardProgressBarView> Bar = new(
        "chains/points",
        ui =>
        {
            ui.Place(Centre(1000, 150));
            var plate = ui.Panel(Fill, Skin.Small with { Radius = 30 });
            var bar = plate.Bar(Left(560).High(38).Along(36), Skin.Gold);
            // The button is 220 wide and stands 24 in from the right edge, so it reaches 244 from
            // there; the inset of 250 keeps the reward beside it.
            var reward = plate.Put(RewardElements.Bare, Spot(1, .5f, 180, 200).Inset(0, 0, 250, 0));
            reward.Node.Scale = new(.68f, .68f, 1);
            var button = plate.Button(Right(220).High(84).Along(-24), Skin.Gold);
            return new()
            {
                progressBar = bar,
                pointsText = bar.Text(Fill, Skin.Text.Small.Edged()),
                reward = reward,
                rewardButton = button,
                rewardText = button.Phrase(Fill.Inset(12, 0, 12, 0), Skin.Text.Button.Edged(Skin.Gold.Deep)),
                rewardAnimation = button.Node.Sequence(
                    Step.Scale(button, 1.08f, .2f, Curve.EaseOut),
                    Step.Scale(button, 1, .25f, Curve.OutBack),
                    Step.Wait(1.5f)
                ),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        // The view only passes the click on. Whether it claims or shows the rewards is decided in
        // the controller that listens to RewardClicked.
        Listen(rewardButton.OnClick, RewardClicked.Invoke);
    }

    public override void OnModelUpdated()
    {
        var rewards = new ChainOfferProgressPointsRewardsModel(Model);
        // With no reward left the bar keeps what it showed last; the window's controller hides it
        // when no progress rewards are left.
        if (rewards.Current is not { } next)
            return;
        progressBar.Value = rewards.Share;
        // Points count from the previous threshold, not from zero: with 160 points, a previous
        // threshold of 100 and the next at 250, the text is 60/150.
        pointsText.Text =
            $"{Model.ProgressPoints - rewards.PreviousPoints}/{next.RequiredPoints - rewards.PreviousPoints}";
        if (next.Reward?.FirstPackElement is { } first)
            reward.Setup(Shop.ModelHandlers.PackModelHandlerInstance.Convert(first));
        rewardText.Setup(rewards.CanClaim ? "chains.claim" : "chains.rewards");
        // Updates can come while the animation plays. It is started only when it stands still and
        // rewound only when it runs, so an update does not start it over.
        if (rewards.CanClaim && !rewardAnimation.IsPlaying)
            rewardAnimation.Play();
        else if (!rewards.CanClaim && rewardAnimation.IsPlaying)
            rewardAnimation.Rewind();
    }
}

/// <inheritdoc cref="ChainOfferRewardProgressBarView"/>
public sealed class ChainOfferRewardProgressBarController
    : BaseController<ChainOfferRewardProgressBarView, ChainOfferModel, TarnhookContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.RewardClicked, OnRewardClicked);
    }

    /// <summary>Takes what is earned, or shows what is still to come.</summary>
    async Task OnRewardClicked()
    {
        // Made at the click, so that the choice rests on the chain's points at that moment.
        // Without a current reward the click shows the rewards too, so a claim has a reward to
        // name; if the model has no claim handler, nothing is claimed.
        var rewards = new ChainOfferProgressPointsRewardsModel(Model);
        if (rewards is not { CanClaim: true, Current: { } next })
            Model.RequestShowProgressBar.Invoke(rewards);
        else if (Model.RequestClaimProgressBarReward is { } claim)
            await claim(next.Id, Model.Id);
    }
}

/// <summary>All rewards for the points of a chain.</summary>
public sealed class ProgressBarThresholdsWindowState
    : BaseWindowState<
        ProgressBarThresholdsWindowState,
        ProgressBarThresholdsWindowController,
        ThresholdsWindowView,
        ChainOfferProgressPointsRewardsModel,
        ThresholdsWindowViewModel,
        TarnhookContext
    >
{
    [Window(typeof(ProgressBarThresholdsWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<ThresholdsWindowView> Layout = new(
        "chains/thresholds",
        ui => ui.ThresholdsWindow("chains.rewards")
    )
    {
        Open = Examples.Window<ProgressBarThresholdsWindowState, ChainOfferProgressPointsRewardsModel>(_ =>
            new(ChainExamples.Chain("chain.voyage"))
        ),
    };
}

/// <inheritdoc cref="ProgressBarThresholdsWindowState"/>
public sealed class ProgressBarThresholdsWindowController
    : BaseThresholdsWindowController<ChainOfferProgressPointsRewardsModel>
{
    /// <summary>
    /// Also the number of equal steps in the whole bar: with 4 rewards, index 2 and a share of .5
    /// it stands at (2 + .5) / 4 = .625, and from index 4 on it is full.
    /// </summary>
    protected override int ThresholdsCount => Model.Chain.ProgressPointsRewards.Count;

    /// <summary>Of the whole bar.</summary>
    float Progress => Model.CurrentIndex < ThresholdsCount ? (Model.CurrentIndex + Model.Share) / ThresholdsCount : 1;

    /// <summary>
    /// Past the last threshold there is no current reward, so the text falls back on the last one's
    /// points, which needs a list that is not empty. The anchored element is held back likewise:
    /// with 4 rewards and index 4 it is 3.
    /// </summary>
    protected override ThresholdsWindowViewModel CreateViewModel() =>
        new()
        {
            Thresholds = CreateThresholdAdapter(),
            Progress = Progress,
            PointsText =
                $"{Model.Chain.ProgressPoints} / {(Model.Current ?? Model.Chain.ProgressPointsRewards[^1]).RequiredPoints}",
            EndCounterModel = new(Model.Chain.ExpireTime.TimeToEnd),
            AnchoredElement = Math.Min(Model.CurrentIndex, ThresholdsCount - 1),
        };

    /// <summary>
    /// Points are the full number that a reward requires, counted from zero, unlike the text on the
    /// bar, which counts within one step. The index has to lie below ThresholdsCount, and the
    /// highest one is marked as the last.
    /// </summary>
    protected override ThresholdModel GetThresholdModel(int index) =>
        new(
            Model.Chain.ProgressPointsRewards[index].Reward?.FirstPackElement,
            index,
            Model.CurrentIndex,
            index == ThresholdsCount - 1
        )
        {
            AllThresholdsVisible = AllThresholdsVisible,
            Points = $"{Model.Chain.ProgressPointsRewards[index].RequiredPoints}",
        };
}
