using System.Globalization;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>The stars up to one step of the ladder, and what the step brings.</summary>
public sealed class StarMeterThresholdElement : BaseElement<StarMeterStep>
{
    public required IReadOnlyList<Picture> Stars { get; init; }

    /// <summary>Where the small stars begin and end.</summary>
    public required (float From, float To) Between { get; init; }
    public required Picture star;
    public required Label starText;
    public required RewardRow packElements;
    public required TkButton claimButton;

    [States("waiting", "claim", "received")]
    public required TarnhookStateSwitch claimStateSwitch;

    int shown = -1,
        between,
        things;

    public OrderedDelegate<StarMeterThresholdModel> claim { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(claimButton.OnClick, Claim);
    }

    protected override void OnModelChanged(StarMeterStep? oldModel, StarMeterStep newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var step = newModel.Threshold;
        starText.Text = step.StarsRequired.ToString(CultureInfo.CurrentCulture);
        var brings = ModelHandlers.PackModelHandlerInstance.Convert(step.Reward);
        things = brings.Count;
        packElements.Setup(brings);
        between = step.StarsRequired - newModel.From - 1;
        for (var i = 0; i < Stars.Count; i++)
            Stars[i].Node.Onward = float.Lerp(Between.From, Between.To, (i + .5f) / Math.Max(1, between));
        shown = -1;
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.Threshold, ShowStars);
        ModelObserver.Observe(Model.Lit, _ => ShowStars());
    }

    /// <summary>All that comes next or waits; of what is further away only the greatest thing, and nothing that was taken.</summary>
    void ShowRewards(bool areNear, bool isReached)
    {
        packElements.Node.Active = areNear || !isReached;
        packElements.Node.Scale = new(
            // The golden tile has no more room.
            isReached ? 1
            : areNear ? 1.4f
            : .9f
        );
        foreach (var (i, slot) in packElements.Slots.Index())
        {
            slot.Node.Active = i < things && (areNear || i == things - 1);
            slot.Amount.Node.Active = areNear;
        }
    }

    void Claim()
    {
        if (!Model.Threshold.NeedClaim)
        {
            Game.Instance.GameStateMachine.ChangeState<RewardsPreviewState, RewardsPreviewModel>(
                new()
                {
                    Title = Phrasel.GetPhrasel("rewards.all"),
                    Rewards = ModelHandlers.PackModelHandlerInstance.Convert(Model.Threshold.Reward),
                }
            );
            return;
        }
        Sound.PlaySoundEffect(SoundName.CLAIM_REWARD);
        foreach (var thing in packElements.Slots)
            Sequence.Run(
                thing,
                Step.Scale(thing, 1.5f, .14f, Curve.EaseOut),
                Step.Scale(thing, 1, .26f, Curve.OutBack)
            );
        claim.Invoke(Model.Threshold);
    }

    void ShowStars()
    {
        var lit = Model.Lit.Value;
        var isReached = lit >= Model.Threshold.StarsRequired;
        var isNext = !isReached && lit >= Model.From;
        for (var i = 0; i < Stars.Count; i++)
        {
            // Each single star counts only on the way to the next step.
            Stars[i].Node.Active = i < between && (isNext || lit == Model.Threshold.StarsRequired);
            StarMeterLineLayout.Light(Stars[i], Model.From + i < lit);
        }
        ShowRewards(isNext || Model.Threshold.NeedClaim, isReached);
        // Nothing is left of what was taken.
        claimButton.On = !isReached || Model.Threshold.NeedClaim;
        StarMeterLineLayout.Light(star, isReached);
        claimStateSwitch.ChangeState(
            !isReached ? "waiting"
            : Model.Threshold.NeedClaim ? "claim"
            : "received"
        );
        // The one that has just been lit jumps.
        if (shown >= 0 && lit == shown + 1 && lit > Model.From && lit <= Model.Threshold.StarsRequired)
        {
            var newest = isReached ? star : Stars[Math.Min(Stars.Count - 1, lit - Model.From - 1)];
            Sequence.Run(newest, Step.Scale(newest, 1.6f, .08f), Step.Scale(newest, 1, .2f, Curve.OutBack));
        }
        shown = lit;
    }
}
