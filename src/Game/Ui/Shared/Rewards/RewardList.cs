using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Gear;
using Tarnhook.Localization;

namespace Tarnhook.Ui.Shared;

/// <summary>The rewards of a list.</summary>
public sealed class RewardListModel(IEnumerable<IPackElementModel> rewards) : IModel
{
    public static readonly RewardListModel EMPTY_REWARD_LIST = new([]);

    public IEnumerable<IPackElementModel> Rewards => rewards;

    public static RewardListModel CreateFromClaimableRewardModel(ClaimableRewardModel reward) =>
        CreateFromClaimableRewardModel([reward]);

    public static RewardListModel CreateFromClaimableRewardModel(IReadOnlyList<ClaimableRewardModel> rewards) =>
        new(rewards.SelectMany(r => r.Summary.Items).Select(ModelHandlers.PackModelHandlerInstance.Convert));

    public static RewardListModel CreateFromRewardContentModel(RewardContentModel reward) =>
        new(ModelHandlers.PackModelHandlerInstance.Convert(reward));
}

/// <summary>What a list of rewards shows.</summary>
public sealed class RewardsViewModel : IModel
{
    public TkUniformListAdapter<IPackElementModel>? RewardsAdapter { get; init; }
    public bool ShowMoreRewardsButton { get; init; }
    public string MoreRewardsButtonText { get; init; } = "";
}

/// <summary>Rewards that tell when they or their buttons are tapped.</summary>
public class RewardsAdapter(
    ITemplate prefab,
    IEnumerable<IPackElementModel> models,
    Action<RewardData>? rewardClickAction,
    Action<IPackElementModel>? actionClicked = null,
    SizeCacheType sizeCacheType = SizeCacheType.PerType
) : TkUniformListAdapter<IPackElementModel>(prefab, models, sizeCacheType)
{
    public override void Setup(Node element, int position)
    {
        base.Setup(element, position);
        element.Get<BaseRewardElement>()?.RewardClicked.Add(OnClick);
        element.Get<RewardElementWithAction>()?.ActionClicked.Add(OnAction);
    }

    public override void Release(Node element, int position)
    {
        base.Release(element, position);
        element.Get<BaseRewardElement>()?.RewardClicked.Remove(OnClick);
        element.Get<RewardElementWithAction>()?.ActionClicked.Remove(OnAction);
    }

    void OnClick(RewardData reward) => rewardClickAction?.Invoke(reward);

    void OnAction(IPackElementModel reward) => actionClicked?.Invoke(reward);
}

/// <summary>A row or grid of rewards.</summary>
public sealed class RewardListView : BaseView<RewardsViewModel>
{
    public required ITemplate rewardElement;
    public required ViewContainer rewardsContainer;

    /// <summary>Seconds between the claims of two neighbours.</summary>
    public float claimAnimationInterval = 0.2f;

    /// <summary>Stands for all that has no room.</summary>
    public TkButton? moreRewardsButton;
    public Label? moreRewardsButtonText;

    /// <summary>So many places, the one of the button included; -1: as many as there are rewards.</summary>
    public int maxRewardsSize = -1;

    public OrderedDelegate OnClaimAnimation { get; } = new();
    public OrderedDelegate OnMoreRewardsClicked { get; } = new();
    public bool HasMoreRewardsButton => moreRewardsButton.Live is not null;
    public int MaxRewardsSize => maxRewardsSize;
    public ITemplate RewardElement
    {
        get => rewardElement;
        set => rewardElement = value;
    }
    public ViewContainer RewardsContainer => rewardsContainer;

    /// <summary>One after the other; ends when all have ended.</summary>
    public async Task PlayClaimAnimation()
    {
        var playing = new List<Task>();
        foreach (var each in rewardsContainer.CreatedElements.OrderBy(e => e.Position).ToArray())
        {
            if (IsDestroyed || each.Element.Get<BaseRewardElement>() is not { } reward)
                continue;
            playing.Add(Claim(reward));
            OnClaimAnimation.Invoke();
            await Frames.Seconds(claimAnimationInterval);
        }
        await Task.WhenAll(playing);
    }

    /// <summary>Where the player's money is shown, coins and the like fly to it, and the things are gone then.</summary>
    async Task Claim(BaseRewardElement reward)
    {
        var flights = this.Above<ClaimResourceAnimation>();
        var flight =
            flights is not null
            && reward
                is { Model: { ResourceId: { } resource, Amount: var amount }, icon.iconImage.Component: { } picture }
                ? flights.Animate(new(resource), amount, picture)
                : Task.CompletedTask;
        await reward.PlayClaimAnimation();
        if (flights is not null && reward is { IsDestroyed: false, button.Live: { } tile })
        {
            (reward as SimpleRewardElement)?.nameText.Live?.Node.Active = false;
            Sequence.Run(tile, Step.Scale(tile, .001f, .18f, Curve.EaseIn));
        }
        await flight;
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(moreRewardsButton.Live?.OnClick, OnMoreRewardsClicked.Invoke);
    }

    protected override void OnModelChanged(RewardsViewModel? oldModel, RewardsViewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        rewardsContainer.Setup(newModel.RewardsAdapter);
        // A list that scrolls by itself; one among the rows of another list leaves that where it is.
        if (rewardsContainer.Above<ScrollArea>() is { } scroll && scroll.Above<RewardListView>() == this)
            rewardsContainer.GoToInitialPosition();
        if (moreRewardsButton.Live is not { } more)
            return;
        more.Node.Active = newModel.ShowMoreRewardsButton;
        if (moreRewardsButtonText.Live is { } text)
            text.Text = newModel.MoreRewardsButtonText;
    }
}

/// <summary>Shows rewards, tells more about a tapped one, and plays their claim.</summary>
public sealed class RewardListController
    : BaseController<RewardListView, RewardListModel, RewardsViewModel, RewardsContext>
{
    Action<ISetupableElement<IPackElementModel>>? onSetupElement;
    Action<ISetupableElement<IPackElementModel>>? onReleaseElement;
    Action? showMoreRewards;
    Func<RewardData, bool>? answer;

    /// <summary>The window answers a press itself, or says no: then the thing tells of itself.</summary>
    public RewardListController WithAnswer(Func<RewardData, bool> toPress)
    {
        answer = toPress;
        return this;
    }

    public RewardListController WithShowAllRewards(Action showAll)
    {
        showMoreRewards = showAll;
        return this;
    }

    public void SetSetupActions(
        Action<ISetupableElement<IPackElementModel>>? onSetup,
        Action<ISetupableElement<IPackElementModel>>? onRelease
    ) => (onSetupElement, onReleaseElement) = (onSetup, onRelease);

    public Task PlayClaimAnimation() => View.PlayClaimAnimation();

    protected override RewardsViewModel CreateViewModel()
    {
        if (View is null || Model is null)
            return new();
        var rewards = Model.Rewards.ToList();
        var limit = View.MaxRewardsSize;
        var isLimited = limit >= 0 && limit < rewards.Count;
        return new()
        {
            ShowMoreRewardsButton = isLimited,
            MoreRewardsButtonText = $"+{rewards.Count - limit + 1}",
            RewardsAdapter = new RewardsAdapter(
                View.RewardElement,
                isLimited ? rewards.Take(limit - 1) : rewards,
                OnRewardClick,
                OnActionClick
            ).WithAction(onSetupElement, onReleaseElement),
        };
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.OnClaimAnimation,
            () => Context.Game.SoundManager.PlaySoundEffect(SoundName.CLAIM_REWARD, false)
        );
        Dispatcher.RegisterEvent(View.OnMoreRewardsClicked, showMoreRewards ?? ShowAll);
    }

    /// <summary>Those that had no room, too.</summary>
    void ShowAll() =>
        Context.ChangeState<RewardsPreviewState, RewardsPreviewModel>(
            new() { Title = Phrasel.GetPhrasel("rewards.all"), Rewards = Model.Rewards }
        );

    void OnActionClick(IPackElementModel reward)
    {
        if (reward is { IsLure: true, Lure: { } lure })
            Context.ChangeState<CardUpgradeWindowState, CardUpgradeWindowModel>(new(lure));
    }

    void OnRewardClick(RewardData reward)
    {
        if (answer?.Invoke(reward) != true)
            Context.Game.RewardManager.OnRewardClick(reward, View.ControlAccess);
    }
}
