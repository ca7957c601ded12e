using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Guests;

/// <summary>What has been won at a guest's and not been taken yet: whole rewards to claim, and what the player sees of them.</summary>
public sealed class WonRewardsModel(Action claim) : UpdatableModel
{
    readonly Dictionary<PackElementContentModel, ClaimableRewardItemModel> packElementToItem = [];

    public List<ClaimableRewardModel> RewardsToClaim { get; } = [];

    /// <summary>One for each kind of thing, the newest first.</summary>
    public List<ClaimableRewardItemModel> Items { get; } = [];
    public Action OnClaimButtonClicked => claim;

    /// <summary>Everything that the reward holds; the player is told by <see cref="UpdatableModel.NotifyChanged"/>.</summary>
    public void Add(ClaimableRewardModel reward)
    {
        if (RewardsToClaim.Contains(reward) || reward.Summary.Items.Count == 0)
            return;
        RewardsToClaim.Add(reward);
        foreach (var item in reward.Summary.Items.AsEnumerable().Reverse())
        {
            if (item.PackElement is not { } element)
                continue;
            if (packElementToItem.TryGetValue(element, out var shown))
            {
                shown.UpdateAmount(shown.Amount + item.Amount);
                continue;
            }
            Items.Insert(0, packElementToItem[element] = item.Clone());
        }
    }

    /// <summary>These have been taken: the strip begins anew, with what was won meanwhile.</summary>
    public void Remove(IReadOnlyList<ClaimableRewardModel> taken)
    {
        var left = RewardsToClaim.Except(taken).ToList();
        RewardsToClaim.Clear();
        Items.Clear();
        packElementToItem.Clear();
        left.ForEach(Add);
        NotifyChanged();
    }
}

public sealed class WonRewardsViewModel : IModel
{
    public UpdatableModel<string> VisibleState { get; } = new(TarnhookStateSwitch.Off);
    public Adapter? Rewards { get; init; }

    /// <summary>How many kinds of things there are.</summary>
    public UpdatableModel<int> Kinds { get; } = new(0);
}

/// <summary>The strip with what has been won, and the button that takes it.</summary>
public sealed class WonRewardsView : BaseView<WonRewardsViewModel>
{
    public required ViewContainer rewards;
    public required TkButton claimButton;

    [States("on", "off")]
    public required StateSwitchPro visibleStateSwitch;

    public OrderedDelegate ClaimButtonClicked { get; } = new();

    /// <summary>Between the thing that is won and the strip there is a flight: only then it is seen here.</summary>
    public HeldReorder Held { get; } = new();

    protected override void Initialize()
    {
        base.Initialize();
        rewards.Animations.Reorder = Held;
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(claimButton.OnClick, ClaimButtonClicked.Invoke);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.VisibleState, visibleStateSwitch.ChangeState);
        ModelObserver.Observe(Model.Kinds, MakeRoom);
    }

    protected override void OnModelChanged(WonRewardsViewModel? oldModel, WonRewardsViewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        rewards.Setup(newModel.Rewards);
    }

    /// <summary>Nobody misses what he has won: the more there is, the smaller it is shown.</summary>
    void MakeRoom(int kinds)
    {
        var scale =
            kinds <= 3 ? 1
            : kinds == 4 ? .75f
            : .54f;
        var strip = rewards.Node.Above<ScrollArea>()!.Node;
        strip.Place(Spot(.5f, 1, Width / scale, Height / scale).Turn(.5f, 1).Up(-54));
        strip.Scale = new(scale);
    }

    const float Width = 360,
        Height = 136;

    /// <summary>What was won once more has grown.</summary>
    public void ShowAmounts()
    {
        foreach (var (_, element) in rewards.CreatedElements)
            if (element.Get<BaseRewardElement>() is { Model: { } won } shown)
                shown.SetupAmount(won.Amount);
    }

    /// <summary>None while it is not in the strip.</summary>
    public BaseRewardElement? Find(PackElementContentModel? element) =>
        rewards
            .CreatedElements.Select(each => each.Element.Get<BaseRewardElement>())
            .FirstOrDefault(each => each?.Model?.PackElement is { } shown && shown == element);

    public static readonly Template<WonRewardsView> Panel = new(
        "guests/won",
        ui =>
        {
            ui.Place(Centre(400, 290));
            var panel = ui.Panel(Fill, Skin.Panel);
            panel.Phrase(Top(44).Up(-8), Skin.Text.Value, "guests.won");
            var claim = panel.Button(Bottom(76).Inset(24, 0, 24, 0).Up(16), Skin.Gold, "guests.take");
            return new()
            {
                rewards = panel.List(Spot(.5f, 1, Width, Height).Up(-54), Flow.Grid(120, 124)),
                claimButton = claim,
                visibleStateSwitch = ui.Switch("on", "off").Show(panel, "on"),
            };
        }
    );
}

/// <summary>One thing that was won, small.</summary>
public sealed class WonRewardElement : SimpleRewardElement
{
    public static readonly Template<WonRewardElement> Small = new(
        "guests/won-reward",
        ui =>
        {
            ui.Place(Centre(120, 124));
            var tile = ui.Tile(Fill.Inset(5, 5, 5, 9), Skin.Tile with { Radius = 20 });
            tile.ClickSound = null;
            return new()
            {
                icon = tile.IconElement(Fill.Inset(12, 8, 12, 22)),
                button = tile,
                amountText = tile.Text(Bottom(34).Inset(6, 0, 8, 0).Up(2), Skin.Text.Value.Sized(28).Edged()),
                claimAnimation = ui.Sequence(
                    Step.Scale(tile, 1.2f, .1f, Curve.EaseOut),
                    Step.Scale(tile, 1, .22f, Curve.OutBack)
                ),
            };
        }
    );
}

/// <inheritdoc cref="WonRewardsModel"/>
public sealed class WonRewardsController
    : BaseController<WonRewardsView, WonRewardsModel, WonRewardsViewModel, TarnhookContext>
{
    readonly Dictionary<ClaimableRewardItemModel, IPackElementModel> shown = [];
    TkUniformListAdapter<IPackElementModel>? adapter;
    bool isTaking;

    /// <summary>Drawn, and not seen yet.</summary>
    readonly List<ClaimableRewardModel> coming = [];

    public IReadOnlyList<ClaimableRewardModel> RewardsToClaim => Model.RewardsToClaim;

    protected override WonRewardsViewModel CreateViewModel()
    {
        shown.Clear();
        adapter = new TkUniformListAdapter<IPackElementModel>(WonRewardElement.Small, []).WithAction(
            element => ((WonRewardElement)element).RewardClicked.Add(OnRewardClicked),
            element => ((WonRewardElement)element).RewardClicked.Remove(OnRewardClicked)
        );
        return new() { Rewards = adapter };
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Refresh);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.ClaimButtonClicked, () => Model.OnClaimButtonClicked());
    }

    void OnRewardClicked(RewardData reward) => Context.Game.RewardManager.OnRewardClick(reward, View.ControlAccess);

    /// <summary>
    /// For whoever hears what was drawn, as soon as he does: a player who is led elsewhere before he sees it takes it along.
    /// </summary>
    public void Expect(IEnumerable<ClaimableRewardModel?> drawn)
    {
        coming.AddRange(drawn.OfType<ClaimableRewardModel>().Where(reward => reward.Summary.Items.Count > 0));
        if (Status == Status.Destroyed)
            TakeAlong([]);
    }

    public void Add(ClaimableRewardModel reward)
    {
        coming.Remove(reward);
        Model.Add(reward);
    }

    /// <summary>It needs no place in the panel.</summary>
    public void TakeMoney(ClaimableRewardModel reward)
    {
        coming.Remove(reward);
        Context.Game.RewardManager.SilentAutoClaim(reward);
    }

    public void NotifyRewardsAdded() => Model.NotifyChanged();

    /// <summary>Shows the player all that he has won so far, and ends when he has taken it.</summary>
    public async Task Claim()
    {
        if (RewardsToClaim.Count == 0)
            return;
        List<ClaimableRewardModel> taken = [.. RewardsToClaim];
        isTaking = true;
        await Context.Game.ClaimableRewardManager.ShowRewardsAsync(taken, autoClaim: false, groupUp: true);
        isTaking = false;
        if (Status != Status.Destroyed)
            Model.Remove(taken);
    }

    /// <summary>Whoever is led elsewhere, as for more tokens, takes it along.</summary>
    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        if (!isTaking)
            TakeAlong(RewardsToClaim);
    }

    void TakeAlong(IEnumerable<ClaimableRewardModel> won)
    {
        List<ClaimableRewardModel> all = [.. won, .. coming];
        coming.Clear();
        if (all.Count > 0 && !Context.Game.GameStateMachine.IsReleased)
            Context.Game.ClaimableRewardManager.ShowRewards(all, autoClaim: false, groupUp: true);
    }

    void Refresh()
    {
        ViewModel.VisibleState.Value = TarnhookStateSwitch.Get(Model.RewardsToClaim.Count > 0);
        ViewModel.Kinds.Value = Model.Items.Count;
        adapter!.Reorder(Model.Items.ConvertAll(Show));
        // What flies there counts when it arrives.
        if (!View.Held.IsLocked)
            View.ShowAmounts();
    }

    IPackElementModel Show(ClaimableRewardItemModel item) =>
        shown.TryGetValue(item, out var known)
            ? known
            : shown[item] = ModelHandlers.PackModelHandlerInstance.Convert(item);
}
