using Tarnhook.Assets;
using Tarnhook.Features.Messages;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Events;

/// <summary>What a place in an event has won, if anything.</summary>
/// <param name="over">Unknown to whoever was away when it was on.</param>
public sealed class FlashEventRankRewardModel(Game game, GivenShortEventReward given, ShortEventModel? over = null)
    : IModel
{
    public AssetBundleEntryModel? Icon { get; } = AssetBundleEntryModel.Create(given.icon);

    /// <summary>The water that it was on; without one that where the player is.</summary>
    public AssetBundleEntryModel? Background { get; } = AssetBundleEntryModel.Create(given.background);
    public string EventName { get; init; } =
        DynamicTextBuilder.InstantCreate(given.parametrizedTranslation, given.transactionId);
    public int Place => given.rankingReward!.place;
    public ClaimableRewardModel? RankingReward { get; } =
        given.rankingReward!.reward is { } prize ? game.RewardManager.Create(prize) : null;

    /// <summary>How many rewards his points have brought on the way.</summary>
    public int Reached { get; } = given.guaranteedReward.Count(reached => !EventPrizes.IsNew(reached));

    /// <summary>The next thing that his points would have brought; none where the place has won, or when nobody knows.</summary>
    public EventThresholdModel? Missed => RankingReward is null ? over?.NextThreshold : null;
    public int MissedBy => Missed is { } next ? next.GoalPoints - over!.Progress : 0;

    /// <summary>Which places would have won; none where the player's has, or when nobody knows.</summary>
    public int? LastPlaceThatWins =>
        RankingReward is null ? over?.RankingRewards.LastOrDefault()?.MaxRange ?? LastWinner?.Invoke() : null;

    /// <summary>The same for what is no event of that kind.</summary>
    public Func<int?>? LastWinner { get; init; }

    /// <summary>What one reads in place of a prize, where the event has words of its own.</summary>
    public string? Consolation { get; init; }
}

/// <summary>It waits until the player is on the main screen.</summary>
public sealed class FlashEventRankRewardMessage(FlashEventRankRewardModel model)
    : AsynchronousPopupMessage<FlashEventRankRewardsWindowState, FlashEventRankRewardModel>(model)
{
    public override AsynchronousMessageType Type => AsynchronousMessageType.FLASH_EVENT_RANK_REWARD;
}

/// <summary>An event is over, and the player hears how he has done.</summary>
public sealed class FlashEventRankRewardsWindowState
    : BaseWindowState<
        FlashEventRankRewardsWindowState,
        FlashEventRankRewardsWindowMainController,
        FlashEventRankRewardsView,
        FlashEventRankRewardModel,
        TarnhookContext
    >
{
    public override void OnNativeBackButtonClicked() => Controller.Claim();
}

/// <inheritdoc cref="FlashEventRankRewardsWindowState"/>
public sealed class FlashEventRankRewardsWindowMainController
    : BaseMainController<FlashEventRankRewardsView, FlashEventRankRewardModel, TarnhookContext>
{
    readonly RewardListController rewards = new();
    bool isClaimed;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        if (Model.RankingReward is { } won)
            SetupChild(rewards, View.rewards, RewardListModel.CreateFromClaimableRewardModel(won));
        else if (Model.Missed is { } missed)
            SetupChild(
                rewards,
                View.rewards,
                new RewardListModel(missed.Reward.Select(each => ModelHandlers.PackModelHandlerInstance.Convert(each)))
            );
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.claimButton.OnClick, Claim);
        Dispatcher.RegisterEvent(View.closeWithoutPrize.OnClick, Claim);
    }

    /// <summary>However it is left, the player has his prize then.</summary>
    public void Claim()
    {
        if (isClaimed)
            return;
        isClaimed = true;
        if (Model.RankingReward is null)
            Context.GoBackToPreviousState();
        else
            Context.Game.ClaimableRewardManager.ClaimRewards(
                [Model.RankingReward],
                autoClaim: false,
                Context.GoBackToPreviousState,
                ClamRewardAdditionalFlags.ForceMainPartAutoClaim
            );
    }

    /// <summary>Also when a press on a prize has led him elsewhere.</summary>
    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        if (!isClaimed && !Context.Game.GameStateMachine.IsReleased)
            Context.Game.RewardManager.SilentAutoClaim(Model.RankingReward);
    }
}

/// <inheritdoc cref="FlashEventRankRewardsWindowState"/>
public sealed class FlashEventRankRewardsView : BaseMainView<FlashEventRankRewardModel>
{
    public required GroundFace water;
    public required LoadableImage icon;
    public required RankingPlaceElement place;
    public required Label placeText;
    public required Label eventName;
    public required RewardListView rewards;
    public required TkButton claimButton;

    /// <summary>Behind what is his; what he has missed is pale.</summary>
    public required Node Rays { get; init; }
    public required CanvasGroup Paleness { get; init; }

    /// <summary>In place of a prize.</summary>
    public required Label consolation;
    public required Label placeWithoutPrize;
    public required TkButton closeWithoutPrize;

    [Window(typeof(FlashEventRankRewardsWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<FlashEventRankRewardsView> Window = new(
        "events/flash-place",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(900, 760), "events.over", face: Ground.Water);
            var rays = popup.Rays(Centre(740, 740).Up(-70));
            popup.Close.Node.Active = false;
            var rewards = popup.Rewards(Bottom(340).Wide(840).Up(124), 1.4f);
            return new()
            {
                water = popup.Face!,
                Rays = rays.Node,
                Paleness = rewards.Node.Get<CanvasGroup>() ?? rewards.Node.Add(new CanvasGroup()),
                icon = popup.Image(Spot(0, 1, 190, 190).Inset(-50, -46, 0, 0)),
                eventName = popup.Text(Top(56).Inset(40, 108, 40, 0), Skin.Text.Heading.Edged()),
                place = popup.Put(RankingPlaceElement.Template, Spot(.5f, 1, 84, 84).Inset(0, 186, 0, 0).Along(-90)),
                placeText = popup.Text(
                    Spot(.5f, 1, 220, 84).Inset(0, 186, 0, 0).Along(74),
                    Skin.Text.Heading.ToLeft.Edged()
                ),
                rewards = rewards,
                claimButton = popup.FootButton(Skin.Gold, "events.claim").AsMain(),
                consolation = popup.Text(Bottom(200).Wide(700).Up(170), Skin.Text.Heading.Edged() with { Wrap = true }),
                placeWithoutPrize = popup.Text(Top(90).Inset(40, 200, 40, 0), Skin.Text.Title.Edged()),
                closeWithoutPrize = popup.FootButton(Skin.Blue, "ok").AsMain(),
            };
        }
    )
    {
        Open = Examples.Window<FlashEventRankRewardsWindowState, FlashEventRankRewardModel>(game => new(game, Example)),
    };

    static GivenShortEventReward Example =>
        new()
        {
            eventId = "flash",
            isFlashEvent = true,
            transactionId = "flash.tide",
            icon = new() { bundleName = "icons", assetName = "energy" },
            rankingReward = new()
            {
                place = 2,
                score = 170,
                reward = new()
                {
                    id = 1,
                    description = new() { isSet = false },
                    mainPart = new()
                    {
                        resources =
                        {
                            new()
                            {
                                type = new() { id = "default" },
                                amount = 3,
                            },
                        },
                    },
                },
            },
        };

    protected override void OnModelChanged(FlashEventRankRewardModel? oldModel, FlashEventRankRewardModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        water.Show(newModel.Background);
        icon.Setup(newModel.Icon?.ToDefaultEntry());
        var hasMissed = newModel.Missed is not null;
        eventName.Text = hasMissed
            ? Phrasel.GetPhrasel("welcomeBack.event", newModel.EventName, newModel.Place)
            : newModel.EventName;
        place.Setup(new(newModel.Place));
        placeText.Text = placeWithoutPrize.Text = Phrasel.GetPhrasel("events.place", newModel.Place);
        var hasWon = newModel.RankingReward is not null;
        foreach (var each in new INode[] { place, placeText, claimButton })
            each.Node.Active = hasWon;
        foreach (var each in new INode[] { consolation, closeWithoutPrize })
            each.Node.Active = !hasWon;
        rewards.Node.Active = hasWon || hasMissed;
        Rays.Active = hasWon;
        Paleness.Alpha = hasWon ? 1 : .6f;
        placeWithoutPrize.Node.Active = !hasWon && !hasMissed;
        // What he has missed lies below it.
        consolation.Node.Place(hasMissed ? Top(120).Wide(760).Up(-176) : Bottom(200).Wide(700).Up(170));
        consolation.Text =
            newModel.Consolation is { } own ? own
            : hasMissed ? Phrasel.GetPhrasel("events.missed", newModel.MissedBy)
            : newModel.Reached > 0 ? Phrasel.GetPhrasel("events.reached", newModel.Reached)
            : newModel.LastPlaceThatWins is { } last ? Phrasel.GetPhrasel("events.noPrize", last)
            : Phrasel.GetPhrasel("events.nextTime");
    }
}
