using System.Globalization;
using Tarnhook.Features.Messages;
using Tarnhook.Features.Rewards;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Player;

/// <inheritdoc cref="LevelUpWindowState"/>
public sealed class LevelUpWindowController
    : BaseMainController<LevelUpWindowView, LevelUpModel, LevelUpWindowViewModel, LevelUpWindowContext>
{
    RewardListController rewardListController = null!;
    RewardHandOver? handOver;
    bool isTrying;
    bool hasChosen;

    /// <summary>Once; the window closes when everything is the player's.</summary>
    public void Claim()
    {
        hasChosen = true;
        handOver?.Begin(View.rewardListView.PlayClaimAnimation, View.FadeOut);
    }

    /// <summary>The same, and then to what the level has opened.</summary>
    public void Try()
    {
        // The last press on a pack that he has opened meanwhile is no second choice.
        isTrying |= !hasChosen;
        Claim();
    }

    async Task Leave()
    {
        if (!isTrying)
            Context.GoBackToPreviousState();
        else if (!await IsBackOnTop())
            return;
        else if (ViewModel.First is { } first)
            Context.Game.LevelManager.TryNext(first);
        else
        {
            // There the new water waits for him.
            Context.Game.LevelManager.ChosenWater = NextWater?.Id;
            Context.Game.GameStateMachine.BackToMainscreen(allowContestMainscreen: false);
        }
    }

    /// <summary>A new water waits on the main screen. Who is there already sees it next, whatever he presses here.</summary>
    bool IsWaterWaiting =>
        Context.Game.MessagesManager.HasMessage(AsynchronousMessageType.UNLOCK_FISHERY)
        && Context.Game.GameStateMachine.States.Any(static state =>
            state is IWindowState and not (IMainscreen or LevelUpWindowState)
        );

    /// <summary>The one that he is heading for, or that has just opened.</summary>
    FisheryModel? NextWater => Context.Game.FisheryManager.FisheryModels.Find(each => each.MinimalLevel >= Model.Level);

    protected override void InitializeControllers()
    {
        base.InitializeControllers();
        rewardListController = new();
    }

    protected override LevelUpWindowViewModel CreateViewModel()
    {
        // One that has just opened is seen here, and tells of itself on the main screen.
        var water = NextWater;
        var first = FirstTimes.Of(Model.Level);
        bool isThere = first is not null && Context.Game.LevelManager.FirstTimes.IsOpen(first);
        if (first is { TakesSomething: true } && !isThere)
            first = null;
        bool isWater = first is null && water?.MinimalLevel == Model.Level;
        var opened =
            first is not null ? Phrasel.GetPhrasel(first.Name)
            : isWater ? water!.ContentItem.Name
            : null;
        return new()
        {
            LevelText = Model.Level.ToString(CultureInfo.CurrentCulture),
            Hero = first?.Picture ?? (water is null ? LoadEntry.CreateFromResource("icons/star") : null),
            Water = first is null ? water?.SmallIcon : null,
            News =
                opened is not null ? Phrasel.GetPhrasel("first.new", opened)
                : water is not null ? Phrasel.GetPhrasel("levelUp.next", water.ContentItem.Name, water.MinimalLevel)
                : "",
            First = first,
            CanTry = first is null ? isWater && IsWaterWaiting : !first.MayBeAway || isThere,
        };
    }

    protected override void SetupControllers()
    {
        base.SetupControllers();
        handOver = new(Context.Game.RewardManager, Model.Reward, () => MainThread.Forget(Leave()));
        View.MakeRoom(hasOffer: ViewModel.First is not null);
        int gifts = Model.Reward?.Summary.Items.Count ?? 0;
        View.gifts.Node.Active = gifts > 0;
        Winnings.Fit(View.rewardListView, gifts);
        var things = Model.Reward is { } reward
            ? RewardListModel.CreateFromClaimableRewardModel(reward)
            : RewardListModel.EMPTY_REWARD_LIST;
        // The best gifts come last.
        View.gifts.Text = RewardManager.UsesOf(things.Rewards) is { Count: > 0 } uses
            ? string.Join('\n', uses.TakeLast(2))
            : Phrasel.GetPhrasel("yourRewards");
        SetupChild(rewardListController, View.rewardListView, things);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.Claimed, Claim);
        Dispatcher.RegisterEvent(View.tryButton.OnClick, Try);
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        Sound.PlaySoundEffect(SoundName.LEVEL_UP);
        Winnings.Appear(View.rewardListView, after: .6f);
    }

    protected override void OnReleaseState()
    {
        handOver?.End();
        base.OnReleaseState();
    }
}

/// <inheritdoc cref="LevelUpWindowState"/>
public sealed class LevelUpWindowView : BaseMainView<LevelUpWindowViewModel>
{
    public required LoadableImage Hero { get; init; }
    public required GroundFace Place { get; init; }
    public required Label levelText;
    public required Label newsText;

    /// <summary>What two of them do, or that they are his.</summary>
    public required Label gifts;
    public required Node bubble;
    public required Label word;
    public required LoadableImage portrait;
    public required RewardListView rewardListView;
    public required TkButton claimButton;
    public required TkButton laterButton;
    public required TkButton tryButton;
    public required Node Everything { get; init; }

    public OrderedDelegate Claimed { get; } = new();

    /// <summary>
    /// The gifts belong to the level, whatever he does next: something new to try has a place of its own, below them.
    /// </summary>
    public void MakeRoom(bool hasOffer)
    {
        rewardListView.Node.Scale = new(1);
        if (hasOffer)
        {
            Place(rewardListView.Node, 900, 276, 126, 120);
            Place(Hero.Node, 220, 220, -390, -155);
            Place(newsText.Node, 700, 70, 150, -100);
        }
        else
        {
            Place(rewardListView.Node, 1060, 318, 0, -149);
            Place(Hero.Node, 250, 250, 0, 116);
            Place(newsText.Node, 700, 70, 0, 50);
        }

        static void Place(Node node, float width, float height, float onward, float up)
        {
            node.SetSize(width, height);
            node.AnchoredPosition = new(0, up);
            node.Onward = onward;
        }
    }

    /// <summary>Makes room for the packs.</summary>
    public void FadeOut() => Sequence.Run(Everything, Step.Fade(Everything, 0, .2f));

    protected override void OnModelChanged(LevelUpWindowViewModel? oldModel, LevelUpWindowViewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        // A water is no picture in front of another one: the window stands before it.
        Hero.Node.Active = newModel.Hero is not null;
        if (newModel.Hero is { } hero)
            Hero.Setup(hero);
        Place.Show(newModel.Water);
        levelText.Text = newModel.LevelText;
        newsText.Text = newModel.News;
        bubble.Active = newModel.First is not null;
        laterButton.Node.Active = tryButton.Node.Active = newModel.CanTry;
        claimButton.Node.Active = !newModel.CanTry;
        if (newModel.First is not { } first)
            return;
        word.Text = Phrasel.GetPhrasel(first.Word);
        portrait.Setup(first.Portrait);
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(claimButton.OnClick, Claimed.Invoke);
        Listen(laterButton.OnClick, Claimed.Invoke);
    }
}
