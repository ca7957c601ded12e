using Tarnhook.Content;
using Tarnhook.Features.Contests;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Rewards;

/// <summary>Everything that waits for the player in one list, taken with one press.</summary>
public sealed class SingleRewardWindowState
    : BaseWindowState<
        SingleRewardWindowState,
        MainSingleRewardsController,
        MainSingleRewardsView,
        SingleRewardWindowModel,
        SingleRewardViewModel,
        RewardsContext
    >,
        IHandsOut
{
    protected override bool CloseOnNativeBackButtonClicked => false;
}

/// <summary>The entries of the list.</summary>
public sealed class SingleRewardViewModel : IModel
{
    public Adapter? RewardGroupsAdapter { get; set; }

    public bool HasRewards { get; init; }

    /// <summary>Several can be opened all at once.</summary>
    public int Packs { get; init; }

    /// <inheritdoc cref="SingleRewardWindowModel.Welcome"/>
    public Homecoming.Homecoming? Welcome { get; init; }
}

/// <inheritdoc cref="SingleRewardWindowState"/>
public sealed class MainSingleRewardsController
    : BaseMainController<MainSingleRewardsView, SingleRewardWindowModel, SingleRewardViewModel, RewardsContext>
{
    const string Subscription = "SUBSCRIPTION_PERIODIC_REWARD";

    RewardHandOver? handOver;
    bool isClosed;

    /// <summary>Where the player goes when he has taken everything.</summary>
    Action? next;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        handOver = new(
            Context.Game.RewardManager,
            Model.AllRewardsFlat,
            () =>
            {
                Log.Info($"{Way} Claiming completed", "SRW");
                Context.GoBackToPreviousState();
            }
        );
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.Claimed, OnClaim);
        Dispatcher.RegisterEvent(View.taken.button.OnClick, WinBack);
    }

    protected override SingleRewardViewModel CreateViewModel()
    {
        foreach (var group in Model.RewardGroups.Where(group => group.Source == Subscription))
            group.MarkRewardsAsSubscriptionRewards();
        var entries = Model.AllRewards.Select(entry => new SingleRewardGroupModel(entry)).ToList();
        var hasLost = Model.Welcome?.Taken is not null;
        var isAlone = entries.Count == 1 && !hasLost;
        View.MakeRoom(entries.Count, isAlone, hasLost);
        return new()
        {
            Welcome = Model.Welcome,
            HasRewards = entries.Count > 0,
            Packs = Model.AllRewardsFlat.Sum(reward => reward.Boosters.Count),
            RewardGroupsAdapter = new TkUniformListAdapter<
                SingleRewardGroupController,
                SingleRewardGroupView,
                SingleRewardGroupModel,
                RewardsContext
            >(this, isAlone ? View.OnlyEntryTemplate : View.EntryTemplate, entries, SizeCacheType.Custom)
                .WithContext(Context)
                .WithElementSizeSource(i =>
                    isAlone ? SingleRewardLayout.WholeWindow : SingleRewardLayout.SizeOf(entries[i].Items.Count)
                ),
        };
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        Sound.PlaySoundEffect(SoundName.PRICE_FANFARE_1);
        View.Appear();
        // Several entries are a report: it is read as long as it takes.
        if (ViewModel.Packs == 0 && Model.Welcome?.Taken is null && Model.AllRewards.Take(2).ToArray() is [var only])
            View.Node.Get<TakenByItself>()
                ?.Begin(
                    new SingleRewardGroupModel(only).Items.Count,
                    () => Status == Status.Active,
                    () => OnClaim(false)
                );
    }

    /// <summary>Whoever has opened the window goes on as soon as it is off the stack.</summary>
    protected override void OnStopState()
    {
        base.OnStopState();
        TellClosed();
    }

    protected override void OnReleaseState()
    {
        handOver?.End();
        // One that never came into view has not been stopped either.
        TellClosed();
        base.OnReleaseState();
    }

    string Way => Result is true ? "Quick" : "Standard";

    void TellClosed()
    {
        if (isClosed)
            return;
        isClosed = true;
        Model?.InvokeOnStateClosed?.Invoke();
        next?.Invoke();
    }

    void WinBack()
    {
        var (game, fish) = (Context.Game, Model.Welcome!.Taken!.Fish);
        next = () => MainThread.Forget(GoFor(game, fish));
        OnClaim(false);
    }

    /// <summary>Once the main screen is back.</summary>
    static async Task GoFor(Game game, FishContentModel fish)
    {
        await Frames.Next();
        while (game.GameStateMachine is { IsReleased: false, IsChanging: true })
            await Frames.Next();
        game.FishFor(fish);
    }

    /// <summary>With the joy first, and the packs after it, unless they are to be opened all at once.</summary>
    void OnClaim(bool isQuickClaim)
    {
        Result = isQuickClaim;
        Log.Info($"Requested {Way} Claiming", "SRW");
        View.ControlAccess?.Overlay?.ShowBlocker(IOverlay.OverlayDisplayType.InputBlocker);
        handOver?.Begin(View.PlayClaimAnimation, View.FadeOut, showPacks: !isQuickClaim);
    }
}

/// <summary>One entry: rewards for one thing, with equal items as one.</summary>
public sealed class SingleRewardGroupModel(SingleRewardWindowRewardModel entry)
{
    public SingleRewardWindowRewardModel Entry => entry;
    public RewardSourceModel Source { get; } =
        new()
        {
            Icon = entry.Icon?.ToDefaultEntry(),
            Place = entry.Rank,
            IsClanRank = entry.IsClanRank,
        };
    public List<ClaimableRewardItemModel> Items { get; } =
        entry.Rewards.SelectMany(reward => reward.Summary.Items).Sum();
}

/// <inheritdoc cref="SingleRewardGroupModel"/>
public sealed class SingleRewardGroupController
    : BaseController<SingleRewardGroupView, SingleRewardGroupModel, RewardsContext>
{
    RewardListController rewardListController = null!;

    protected override void InitializeControllers()
    {
        base.InitializeControllers();
        rewardListController = new();
    }

    protected override void SetupControllers()
    {
        base.SetupControllers();
        if (View.IsAlone)
            Winnings.Fit(View.rewardListView, Model.Items.Count);
        SetupChild(
            rewardListController,
            View.rewardListView,
            new RewardListModel(Model.Items.Select(Context.Game.ModelHandlers.PackElementModelHandler.Convert))
        );
    }
}
