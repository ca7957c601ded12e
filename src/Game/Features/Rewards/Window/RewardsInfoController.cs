using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Rewards;

/// <summary>Lists a reward with what has brought it, and lets it go to the player with a jump of each thing.</summary>
public sealed class RewardsInfoController
    : BaseController<RewardsInfoView, ClaimableRewardModel, RewardsInfoViewModel, RewardsContext>
{
    RewardListController rewardListController = null!;
    bool isClaimed;

    /// <summary>True when all packs are to be opened at once. Told once.</summary>
    public OrderedDelegate<bool> RewardClaimed { get; } = new();

    protected override void InitializeControllers()
    {
        base.InitializeControllers();
        rewardListController = new();
    }

    protected override void SetupControllers()
    {
        base.SetupControllers();
        Winnings.Fit(View.RewardListView, Model.Summary.Items.Count);
        var things = RewardListModel.CreateFromClaimableRewardModel(Model);
        // The others tell it at a press.
        View.usesText.Text = string.Join('\n', RewardManager.UsesOf(things.Rewards).TakeLast(2));
        SetupChild(rewardListController, View.RewardListView, things);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.Claimed, OnClaim);
        Dispatcher.RegisterEvent(View.DetailsClicked, () => ViewModel.ShowDetails?.Invoke());
        Dispatcher.RegisterEvent(View.ShareClicked, Share);
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        Sound.PlaySoundEffect(ViewModel.HasRewards ? SoundName.PRICE_FANFARE_1 : SoundName.PRICE_FANFARE);
        Winnings.Appear(View.RewardListView, before: Model.MainPart.GetAmountBefore);
        if (Model.FirstInfo is null && ViewModel is { HasRewards: true, HasPacks: false })
            View.Above<TakenByItself>()
                ?.Begin(Model.Summary.Items.Count, () => Status == Status.Active, () => OnClaim(false));
    }

    protected override RewardsInfoViewModel CreateViewModel()
    {
        var title = ClaimableRewardManager.GetRewardTitle(Model);
        var subtitle = Model.MainPart.Subtitle is { Length: > 0 } said ? said : Phrasel.GetPhrasel("yourRewards");
        var settings = LiveContent.QuickClaimSettings;
        RewardsInfoViewModel model = new()
        {
            Title = title,
            Subtitle = subtitle,
            HasRewards = Model.Summary.Items.Count > 0,
            QuickClaimText =
                settings.Enabled && Model.Boosters.Count > 1 ? Phrasel.GetPhrasel(settings.ButtonTranslationId) : null,
            HasPacks = Model.Boosters.Count > 0,
            HasDrafts = Model.Boosters.Any(pack => pack.AllItems.Any(item => item is ClaimableRewardDraftItemModel)),
        };
        return Model.FirstInfo switch
        {
            BattleRoyaleAdditionalInfo match => model with
            {
                Title =
                    match.Place == 1 ? Phrasel.GetPhrasel("duel.won")
                    : match.Place > 0 ? Phrasel.GetPhrasel("events.place", match.Place)
                    : title,
                Subtitle =
                    match.PassedBy is { } other ? Phrasel.GetPhrasel("royale.passed", Label.Escape(other))
                    : model.HasRewards ? Phrasel.GetPhrasel("yourRewards-br")
                    : "",
                Source = new() { Place = match.Place },
                // Each place has one: no prize means that the player has it already.
                NoRewardsText = "royale.paid",
                ShowDetails = match.ShowResults,
                Share = match.Place == 1 ? match.Share : null,
            },
            EventAdditionalInfo won => model with
            {
                Title = won.EventName ?? title,
                Subtitle =
                    won.Ending is { } ending ? ending
                    : won.RewardType == EventRewardTypeState.PLACE ? Phrasel.GetPhrasel("eventRankingReward")
                    : won.ThresholdName ?? subtitle,
                Source = new()
                {
                    Place = won.Place,
                    IsClanRank = won.IsClan,
                    // A place stands alone on its disc.
                    Icon = won.Place > 0 ? null : (won.ThresholdIcon ?? won.Icon)?.ToDefaultEntry(),
                },
            },
            JackpotAdditionalInfo { Enabled: true } => model with { IsJackpot = true },
            _ => model,
        };
    }

    async Task Share()
    {
        if (ViewModel.Share is not { } tell)
            return;
        await tell();
        if (Status != Status.Destroyed)
            OnClaim(false);
    }

    void OnClaim(bool isQuickClaim)
    {
        if (isClaimed)
            return;
        isClaimed = true;
        RewardClaimed.Invoke(isQuickClaim);
        MainThread.Forget(ClaimWithAnimation());
    }

    async Task ClaimWithAnimation()
    {
        View.ControlAccess?.Overlay?.ShowBlocker(IOverlay.OverlayDisplayType.InputBlocker);
        try
        {
            await rewardListController.PlayClaimAnimation();
        }
        finally
        {
            Context.GoBackToPreviousState();
        }
    }
}

/// <summary>What the window of a reward says about it.</summary>
public sealed record RewardsInfoViewModel : IModel
{
    public string Title { get; init; } = "";
    public string Subtitle { get; init; } = "";
    public RewardSourceModel Source { get; init; } = new();
    public bool IsJackpot { get; init; }

    /// <summary>A match can end without any.</summary>
    public bool HasRewards { get; init; }

    /// <summary>Key of what is said then.</summary>
    public string NoRewardsText { get; init; } = "rewards.none";

    /// <summary>They open next.</summary>
    public bool HasPacks { get; init; }

    /// <summary>None where packs are opened one by one.</summary>
    public string? QuickClaimText { get; init; }

    /// <summary>The player gives up choices when he opens all at once.</summary>
    public bool HasDrafts { get; init; }

    /// <summary>Opens how the others have done.</summary>
    public Action? ShowDetails { get; init; }
    public Func<Task>? Share { get; init; }
}

/// <inheritdoc cref="RewardsInfoController"/>
public sealed class RewardsInfoView : BaseView<RewardsInfoViewModel>
{
    public required RewardListView rewardListView;
    public required Label titleText;
    public required Label subtitleText;

    /// <summary>The event or the place that has brought it.</summary>
    public required RewardSourceIconElement rewardSourceIcon;

    [States("Jackpot", "None")]
    public required TarnhookStateSwitch jackpotStateSwitch;

    /// <summary>Shown when there is nothing to claim.</summary>
    public required PhraselText noRewardsText;
    public required TkButton claimButton;
    public required PhraselText claimButtonText;

    /// <summary>Claims, and opens all packs at once.</summary>
    public required TkButton quickClaimButton;
    public required Label quickClaimButtonText;
    public required HintBubbleElement quickClaimHint;

    /// <summary>What helpers and the like do.</summary>
    public required Label usesText;

    /// <summary>Says who chooses then.</summary>
    public required PhraselText draftText;
    public required TkButton detailsButton;
    public required TkButton shareButton;

    public OrderedDelegate<bool> Claimed { get; } = new();
    public OrderedDelegate DetailsClicked { get; } = new();
    public OrderedDelegate ShareClicked { get; } = new();
    public RewardListView RewardListView => rewardListView;

    protected override void OnModelChanged(RewardsInfoViewModel? oldModel, RewardsInfoViewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        titleText.Text = newModel.Title;
        subtitleText.Text = newModel.Subtitle;
        rewardSourceIcon.Node.Active = newModel.Source.IsEnabled;
        rewardSourceIcon.Setup(newModel.Source);
        jackpotStateSwitch.ChangeState(newModel.IsJackpot ? "Jackpot" : "None");
        noRewardsText.Node.Active = !newModel.HasRewards;
        noRewardsText.Setup(newModel.NoRewardsText);
        rewardListView.Node.Active = newModel.HasRewards;
        claimButtonText.Setup(
            !newModel.HasRewards ? "ok"
            : newModel.QuickClaimText is not null ? "rewards.openEach"
            : newModel.HasPacks ? "rewards.open"
            : "packs.done"
        );
        quickClaimButton.Node.Active = newModel.QuickClaimText is not null;
        quickClaimButtonText.Text = newModel.QuickClaimText ?? "";
        var settings = LiveContent.QuickClaimSettings;
        quickClaimHint.TextId = settings.ClaimTooltipTranslationId ?? "";
        quickClaimHint.Node.Active = quickClaimHint.TextId.Length > 0;
        draftText.Node.Active = newModel is { QuickClaimText: not null, HasDrafts: true };
        draftText.Setup(settings.DraftBoosterSkipTranslationId ?? "");
        usesText.Node.Place(RewardsWindowLayout.Uses.Up(draftText.Node.Active ? 28 : 0));
        detailsButton.Node.Active = newModel.ShowDetails is not null;
        shareButton.Node.Active = newModel.Share is not null;
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(claimButton.OnClick, () => Claimed.Invoke(false));
        Listen(quickClaimButton.OnClick, () => Claimed.Invoke(true));
        Listen(detailsButton.OnClick, DetailsClicked.Invoke);
        Listen(shareButton.OnClick, ShareClicked.Invoke);
    }
}
