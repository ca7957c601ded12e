/*
 * Shows what a tapped chest holds and lets the player fetch it. A click on the button ends in a
 * tooltip while the field can't be claimed, otherwise in ClaimReward. That plays the opening on
 * the map and in the row, hides the bubble, and only then asks the reward manager.
 * DuringRewardClaiming is one object shared with the window's controller, so it has to be reset
 * however a claim ends.
 */
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.FishingTrips;

/// <param name="CanBeClaimed">The boat lies beside it, or will when it has arrived.</param>
/// <param name="DuringRewardClaiming">True while any reward of a field is being fetched: the main reward waits for that.</param>
public sealed record FishingTripFieldRewardPanelModel(
    FieldPosition FieldPosition,
    FishingTripRewardModel TripRewardModel,
    bool CanBeClaimed,
    UpdatableModel<bool> DuringRewardClaiming
) : IModel;

/// <summary>What is in a chest that was tapped.</summary>
public sealed class FishingTripFieldRewardPanelView : BaseView<FishingTripFieldRewardPanelModel>
{
    public required FishingTripRewardRow rewards;
    public required TkButton claimButton;

    [States("on", "off")]
    public required TarnhookStateSwitch canBeClaimedStateSwitch;

    protected override void OnModelChanged(
        FishingTripFieldRewardPanelModel? oldModel,
        FishingTripFieldRewardPanelModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        // The window opens this panel only for a reward that is not claimed yet, so the row is
        // drawn as unclaimed.
        rewards.Setup(newModel.TripRewardModel.PackId, isClaimed: false);
        canBeClaimedStateSwitch.ChangeState(TarnhookStateSwitch.Get(newModel.CanBeClaimed));
    }

    public static readonly Template<FishingTripFieldRewardPanelView> Panel = new(
        "trips/field-reward",
        ui =>
        {
            ui.Place(Centre(420, 240));
            // In the state off the button only turns grey. It stays clickable, because the click
            // then brings the tooltip.
            var claim = ui.Button(Bottom(80).Wide(250).Up(22), Skin.Gold, "trip.fetch");
            return new()
            {
                rewards = FishingTripRewardRow.Make(ui, Top(130).Inset(10, 4, 10, 0)),
                claimButton = claim,
                canBeClaimedStateSwitch = ui.Switch("on", "off")
                    .Change(
                        claim.Get<ButtonFace>()!,
                        face => face.Tone,
                        (face, tone) => face.Tone = tone,
                        null,
                        Skin.Gold,
                        ("off", Skin.Grey)
                    ),
            };
        }
    );
}

/// <inheritdoc cref="FishingTripFieldRewardPanelView"/>
public sealed class FishingTripFieldRewardPanelController
    : BaseController<FishingTripFieldRewardPanelView, FishingTripFieldRewardPanelModel, FishingTripContext>
{
    const string CLAIM_BUTTON_TOOLTIP = "fishing_trip_claim_button_tooltip";

    public Action? HidePanel { get; set; }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.claimButton.OnClick, OnClaimButtonClicked);
        Dispatcher.RegisterEvent(
            View.rewards.RewardClicked,
            reward => Context.Game.RewardManager.OnRewardClick(reward, View.ControlAccess)
        );
    }

    async Task OnClaimButtonClicked()
    {
        // The model goes along as an argument, so that the claim keeps to its reward even if the
        // panel gets another one during the waits.
        if (Model.CanBeClaimed)
            await ClaimReward(Model);
        else
            View.ControlAccess?.Overlay?.ShowTooltip(
                TooltipModel.CreateWithText(View.claimButton, CLAIM_BUTTON_TOOLTIP, isPhraselText: true),
                nonBlocking: true
            );
    }

    /// <summary>First one sees it, then one has it. What the server refuses lies there again.</summary>
    async Task ClaimReward(FishingTripFieldRewardPanelModel claimed)
    {
        // A second click does nothing while a claim is on its way, and neither does a click on
        // another chest, since the window passes the same flag to each of them.
        if (claimed.DuringRewardClaiming.Value)
            return;
        claimed.DuringRewardClaiming.Value = true;
        try
        {
            // Covers the animation and the hiding only; the call to the manager comes after it.
            await View.ControlAccess.BlockWhile(async () =>
            {
                Sound.PlaySoundEffect(SoundName.FUSION);
                // Play waits for an answer from the map, and without a map that answer can't come.
                // The five seconds let the claim go on in that case.
                await Task.WhenAny(Play(claimed.TripRewardModel.Id), Frames.Seconds(5));
                HidePanel?.Invoke();
            });
            await Context.Game.FishingTripRewardManager.ClaimReward(
                Context.FishingTripId,
                claimed.FieldPosition.WithoutOffset()
            );
        }
        catch (Net.UnansweredException)
        {
            // The chest has been opened on the map before the claim was sent, so it is put back
            // when no answer comes. The exception still goes on to the caller.
            Context.Map?.Scene?.PutBack(claimed.TripRewardModel.Id);
            throw;
        }
        finally
        {
            // If this stayed true, later claims would return at once and the main reward would go
            // on waiting.
            claimed.DuringRewardClaiming.Value = false;
        }
    }

    /// <summary>The chest opens on the sea, then its things come out one by one.</summary>
    async Task Play(string rewardId)
    {
        // Turns the map's callback into something to await. TrySetResult also bears a second call,
        // where SetResult would throw.
        var seen = new TaskCompletionSource();
        Context.Map?.Protocol.ClaimReward.Invoke(rewardId, () => seen.TrySetResult());
        await seen.Task;
        await View.rewards.PlayClaimAnimation();
    }
}
