using Tarnhook.Content;
using Tarnhook.Features.Homecoming;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Rewards;

/// <inheritdoc cref="SingleRewardWindowState"/>
public sealed class MainSingleRewardsView : BaseMainView<SingleRewardViewModel>
{
    public required Template<SingleRewardGroupView> EntryTemplate { get; init; }

    /// <summary>For the only entry, which has the whole window.</summary>
    public required Template<SingleRewardGroupView> OnlyEntryTemplate { get; init; }
    public required ViewContainer rewardGroupContainer;
    public required TkButton claimButton;
    public required PhraselText claimButtonText;

    /// <summary>Claims, and opens all packs at once.</summary>
    public required TkButton quickClaimButton;
    public required PhraselText quickClaimButtonText;

    /// <summary>Says what that one does.</summary>
    public required HintBubbleElement tooltipButton;
    public required PhraselText title;

    /// <summary>How whoever comes back stands now.</summary>
    public required Label standing;

    /// <summary>A record that he wants to have back.</summary>
    public required TakenRecordView taken;
    public required Node Everything { get; init; }

    public OrderedDelegate<bool> Claimed { get; } = new();

    /// <param name="entries">Of the list; without any it leaves its place to the record.</param>
    public void MakeRoom(int entries, bool isAlone, bool hasLost)
    {
        var list = rewardGroupContainer.Above<ScrollArea>()!.Node;
        list.Active = entries > 0;
        var (height, up, scale, recordUp) = (entries, hasLost) switch
        {
            (_, false) => (SingleRewardLayout.HeightOfList(isAlone), SingleRewardLayout.Up, 1f, 0f),
            (0, _) => (0, 0, 1, 40),
            (1, _) => (SingleRewardLayout.HeightOfList(1), 150, 1, -140),
            // Two of them are seen at once: all is a little smaller.
            _ => (SingleRewardLayout.HeightOfList(2), 97, .8f, -209),
        };
        list.SetSize(null, height);
        list.AnchoredPosition = new(0, up);
        taken.Node.AnchoredPosition = new(0, recordUp);
        list.Scale = taken.Node.Scale = new(scale);
    }

    IEnumerable<RewardListView> Lists =>
        rewardGroupContainer
            .CreatedElements.OrderBy(each => each.Position)
            .Select(each => each.Element.Get<SingleRewardGroupView>()?.rewardListView)
            .OfType<RewardListView>();

    public void Appear()
    {
        foreach (var (i, list) in Lists.Index())
            Winnings.Appear(list, .15f + .25f * i);
    }

    /// <summary>All entries side by side.</summary>
    public Task PlayClaimAnimation() => Task.WhenAll(Lists.Select(list => list.PlayClaimAnimation()).ToArray());

    /// <summary>Makes room for the packs.</summary>
    public void FadeOut() => Sequence.Run(Everything, Step.Fade(Everything, 0, .2f));

    protected override void OnModelChanged(SingleRewardViewModel? oldModel, SingleRewardViewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        rewardGroupContainer.Setup(newModel.RewardGroupsAdapter);
        title.Setup(newModel.Welcome is null ? "yourRewards" : "welcomeBack");
        standing.Text = InTwoRows(newModel.Welcome?.Lines ?? []);
        taken.Node.Active = newModel.Welcome?.Taken is not null;
        if (newModel.Welcome?.Taken is { } record)
            taken.Setup(record);
        bool hasChoice = newModel.Packs > 1 && LiveContent.QuickClaimSettings.Enabled;
        claimButtonText.Setup(
            !newModel.HasRewards ? "welcomeBack.on"
            : hasChoice ? "rewards.openEach"
            : newModel.Packs > 0 ? "rewards.open"
            : "packs.done"
        );
        quickClaimButton.Node.Active = tooltipButton.Node.Active = hasChoice;
        if (quickClaimButton.Node.Active)
            quickClaimButtonText.Setup(LiveContent.QuickClaimSettings.ButtonTranslationId);
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(claimButton.OnClick, Claim);
        Listen(quickClaimButton.OnClick, QuickClaim);
    }

    /// <summary>Three in one row would be too small to read.</summary>
    static string InTwoRows(IReadOnlyList<string> lines) =>
        string.Join("\n", lines.Chunk(Math.Max(2, (lines.Count + 1) / 2)).Select(row => string.Join("   ", row)));

    void Claim() => Claimed.Invoke(false);

    void QuickClaim() => Claimed.Invoke(true);
}

/// <summary>The fish, who has a greater one now, and a press that leads to its water.</summary>
public sealed class TakenRecordView : BaseElement<TakenRecord>
{
    public required LoadableImage fish;
    public required Label who;
    public required Label weights;
    public required TkButton button;

    protected override void OnModelChanged(TakenRecord? oldModel, TakenRecord newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        fish.Setup(newModel.Fish.AssetModel?.ToDefaultEntry());
        who.Text = Phrasel.GetPhrasel("welcomeBack.taken", newModel.By, newModel.Fish.NameText);
        var weight = Phrasel.Values.SimpleWeightConverter;
        weights.Text = Phrasel.GetPhrasel(
            newModel.Others > 0 ? "welcomeBack.weightsAndMore" : "welcomeBack.weights",
            weight.Convert(newModel.Weight),
            weight.Convert(newModel.Own),
            newModel.Others
        );
    }
}

/// <inheritdoc cref="SingleRewardGroupModel"/>
public sealed class SingleRewardGroupView : BaseView<SingleRewardGroupModel>
{
    public required Label titleText;
    public required Label subtitleText;
    public required RewardListView rewardListView;

    /// <summary>The event or the place that has brought it.</summary>
    public required RewardSourceIconElement rewardGroupSourceIcon;
    public bool IsAlone { get; init; }

    protected override void OnModelChanged(SingleRewardGroupModel? oldModel, SingleRewardGroupModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        if (!IsAlone)
            Node.SetSize(null, SingleRewardLayout.SizeOf(newModel.Items.Count).Y);
        titleText.Text = newModel.Entry.Title;
        string? subtitle = newModel.Entry.SubTitle ?? newModel.Entry.Ending;
        // Alone it has room to say what its things do.
        subtitleText.Text =
            (
                IsAlone && string.IsNullOrEmpty(subtitle)
                    ? RewardManager
                        .UsesOf(newModel.Items.Select(ModelHandlers.PackModelHandlerInstance.Convert))
                        .LastOrDefault()
                    : subtitle
            ) ?? "";
        rewardGroupSourceIcon.Node.Active = newModel.Source.IsEnabled;
        rewardGroupSourceIcon.Setup(newModel.Source);
    }
}
