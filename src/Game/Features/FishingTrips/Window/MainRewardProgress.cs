/*
 * Shows how many points of a fishing trip have been gathered towards its main reward, and opens a
 * panel with the reward's contents on a press. The view redraws bar and texts whenever the
 * observed points change, while the claimed look is set from the model in ShowReward. The
 * controller owns whether the details are open, and the view's switch follows that value. A claim
 * is played by opening the details, running the view's animation and closing them again.
 */
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.FishingTrips;

/// <summary>How far the main reward is. A press shows what it is.</summary>
public sealed class FishingTripMainRewardProgressView : BaseView<FishingTripModel>
{
    public required Label pointsText;
    public required Label progressText;
    public required Bar progressBar;
    public required TkButton progressBarButton;
    public required FishingTripRewardRow rewards;
    public required Node rays;

    [States("on", "off")]
    public required TarnhookStateSwitch showRewardsDetailsStateSwitch;

    [States("on", "off")]
    public required TarnhookStateSwitch rewardClaimedStateSwitch;

    protected override void OnModelChanged(FishingTripModel? oldModel, FishingTripModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        ShowReward();
    }

    /// <summary>As the server has it, whatever has been played.</summary>
    public void ShowReward()
    {
        // Only the points are observed. A change of WasRewardClaimed on the model already set
        // shows up when this is called again, or at the end of PlayClaimAnimation.
        rewards.Setup(Model.Content.MainRewardId, Model.WasRewardClaimed);
        rewardClaimedStateSwitch.ChangeState(TarnhookStateSwitch.Get(Model.WasRewardClaimed));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.Points, OnProgressChanged);
    }

    void OnProgressChanged(int points)
    {
        // At least 1, so that a MaxPoints of 0 does not divide by zero. With 0 points the bar then
        // stands at 0 / 1 and the reward does not count as reached.
        int limit = Math.Max(1, Model.Content.MaxPoints);
        // The cast comes before the division: 30 of 120 points gives 0.25, where whole numbers
        // would give 0.
        progressBar.Value = (float)points / limit;
        // It is handed over once the boat has been to all that is done.
        progressText.Text =
            points < limit
                ? Phrasel.Values.Share((float)points / limit, "0.0")
                : Phrasel.GetPhrasel("trip.prize.waits");
        pointsText.Text = Phrasel.GetPhrasel("trip.points", points, limit);
    }

    /// <summary>
    /// The rays and the reward row lie inside the details panel, so that has to be open for this to
    /// be seen. The chest and the bar change to their claimed look last, after the row has
    /// finished.
    /// </summary>
    public async Task PlayClaimAnimation()
    {
        rays.Active = true;
        Sound.PlaySoundEffect(SoundName.PRICE_FANFARE_2);
        await Frames.Seconds(.5f);
        await rewards.PlayClaimAnimation();
        await Frames.Seconds(.7f);
        // The view can be destroyed during the waits above, and its nodes must not be touched
        // after that.
        if (IsDestroyed)
            return;
        rays.Active = false;
        rewardClaimedStateSwitch.ChangeState(TarnhookStateSwitch.On);
    }

    public static readonly Template<FishingTripMainRewardProgressView> Panel = new(
        "trips/main-reward",
        ui =>
        {
            ui.Place(Centre(540, 150));
            // Invisible, with an alpha of 0, and as large as the whole view. Chest, bar and texts
            // are its children.
            var button = ui.Button(Fill, Colour.White with { A = 0 });
            var chest = button.Picture(Spot(0, .5f, 210, 231).Along(-32).Up(24), "trip/treasure");
            // Lies exactly on the closed chest; rewardClaimedStateSwitch shows one or the other.
            // Neither catches the pointer, which leaves the press to the button.
            var open = button.Picture(Spot(0, .5f, 210, 231).Along(-32).Up(24), "trip/treasure-open");
            (chest.CatchesPointer, open.CatchesPointer) = (false, false);
            var bar = button.Bar(Spot(0, 0, 350, 36).Inset(160, 0, 0, 34), Skin.Gold);
            var details = ui.Panel(Spot(0, 1, 700, 190).Turn(0, 0).Up(206), Skin.Paper).Node;
            var rays = details.Rays(Centre(620, 620));
            rays.Node.Active = false;
            // Takes the bar's place once the reward is claimed, hence the same left inset and
            // width.
            var taken = button.Says(
                Spot(0, 0, 350, 44).Inset(160, 0, 0, 30),
                Skin.Text.Value.Sized(34).ToLeft.In(Skin.Sun).Edged(),
                "trip.prize.taken"
            );
            return new()
            {
                progressBarButton = button,
                pointsText = button.Text(
                    Spot(0, 1, 360, 60).Inset(160, 18, 0, 0),
                    Skin.Text.Heading.Sized(38).ToLeft.Edged()
                ),
                progressBar = bar,
                progressText = bar.Text(Fill, Skin.Text.Small.Sized(27).Edged()),
                rays = rays,
                rewards = FishingTripRewardRow.Make(details, Fill.Inset(10, 10, 10, 10)),
                showRewardsDetailsStateSwitch = ui.Switch("on", "off").Show(details, "on").Blend(.15f, Curve.EaseOut),
                rewardClaimedStateSwitch = ui.Switch("on", "off")
                    .Show(taken, "on")
                    .Show(open, "on")
                    .Show(bar, "off")
                    .Show(chest, "off"),
            };
        }
    );
}

/// <inheritdoc cref="FishingTripMainRewardProgressView"/>
public sealed class FishingTripMainRewardProgressController
    : BaseController<FishingTripMainRewardProgressView, FishingTripModel, FishingTripContext>
{
    /// <summary>
    /// Change this value and not the view's switch: the toggle below works from it, and would be
    /// out of step with a switch that was set directly.
    /// </summary>
    readonly UpdatableModel<bool> showRewardsDetailsState = new(false);

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            showRewardsDetailsState,
            isShown => View.showRewardsDetailsStateSwitch.ChangeState(TarnhookStateSwitch.Get(isShown))
        );
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.progressBarButton.OnClick,
            () => showRewardsDetailsState.Value = !showRewardsDetailsState.Value
        );
        Dispatcher.RegisterEvent(
            View.rewards.RewardClicked,
            reward => Context.Game.RewardManager.OnRewardClick(reward, View.ControlAccess)
        );
    }

    /// <summary>False when there was nothing to hide.</summary>
    public bool HideRewardsDetails()
    {
        // Read before it is cleared, so the caller learns whether this very call closed the
        // details.
        bool wasShown = showRewardsDetailsState.Value;
        showRewardsDetailsState.Value = false;
        return wasShown;
    }

    public async Task PlayMainRewardClaimAnimation()
    {
        showRewardsDetailsState.Value = true;
        await View.PlayClaimAnimation();
        // The details end up closed even if the player had opened them before the claim.
        showRewardsDetailsState.Value = false;
    }
}
