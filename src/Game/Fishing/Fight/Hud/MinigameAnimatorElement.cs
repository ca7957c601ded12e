using Tarnhook.Content;
using Tarnhook.Fishing.Fight.Simulation;
using Tarnhook.Localization;
using Tarnhook.Rules.Fight;
using Tarnhook.Ui.Shared;
using Tarnhook.Ui.Switches;

namespace Tarnhook.Fishing.Fight;

/// <summary>Warns before the line breaks: cold from the left when it is slack, hot from the right when it is too tight.</summary>
public sealed class MinigameAnimatorElement : BaseUpdatableView<MinigameModel>
{
    const float Pulse = 9;
    const float Pace = 8;

    /// <summary>Sizes with more stars than this leave their mark on whoever has landed them.</summary>
    const int TiringStars = 10;

    public required CanvasGroup slackEdge;
    public required CanvasGroup tightEdge;

    /// <summary>What the player should do about it.</summary>
    public required MinigameTutorialWarningStateSwitch warningTutorial;

    /// <summary>Says how hard it was.</summary>
    public required ComboGratificationMessage exhaustedInfo;

    float slack;
    float tight;

    public override void OnModelUpdated()
    {
        var now = Model.Moment;
        var danger = now.Danger;
        warningTutorial.Switch(
            now.WarnedOf switch
            {
                LineTensionState.WARNING_TOO_LOW => MinigameTutorialWarning.LOW_WARNING,
                LineTensionState.WARNING_TOO_HIGH => MinigameTutorialWarning.HIGH_WARNING,
                _ => MinigameTutorialWarning.BASIC,
            }
        );
        Show(slackEdge, ref slack, danger == LineTensionState.WARNING_TOO_LOW);
        Show(tightEdge, ref tight, danger == LineTensionState.WARNING_TOO_HIGH);
    }

    protected override void OnModelChanged(MinigameModel? oldModel, MinigameModel newModel)
    {
        oldModel?.OnFishingSuccess.Remove(OnFishingSuccess);
        newModel.OnFishingSuccess.Add(OnFishingSuccess);
        base.OnModelChanged(oldModel, newModel);
    }

    /// <summary>After a record, or a fish of the greatest sizes, that had to be fought.</summary>
    bool ShouldShowExhausted =>
        Model is { FishDamage.FellAtOnce: false, InstantCatch.Used: false }
        && (
            Model.MainFish.FishBadges.Exists(badge =>
                badge is FishBadge.NEW_RECORD or FishBadge.RECORD_FISH or FishBadge.WORLD_RECORD
            ) || Model.MainFish.SizeCategory is { StarsCount: > TiringStars }
        );

    void OnFishingSuccess()
    {
        if (ShouldShowExhausted)
            exhaustedInfo.ShowMessage(Phrasel.GetPhrasel("fight.exhausted"), Skin.Sun);
    }

    void Show(CanvasGroup edge, ref float seen, bool warns)
    {
        seen += ((warns ? 1 : 0) - seen) * (1 - MathF.Exp(-Pace * Clock.Delta));
        if (seen < .01f)
            seen = 0;
        edge.Node.Active = seen > 0;
        if (seen == 0)
            return;
        // The nearer the line is to breaking, the brighter.
        var danger = .55f + .45f * Model.Fishing.LineBreakProgress;
        edge.Alpha = seen * danger * (.8f + .2f * MathF.Sin(Clock.Now * Pulse));
    }
}
