using Tarnhook.Features.MainScreen;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.Contests;

/// <summary>The button of a contest: there while it is on, with the player's place.</summary>
abstract class ContestButtonController : RoundButtonController
{
    protected abstract ContestModel? Shown { get; }
    protected abstract OrderedDelegate Changed { get; }

    /// <summary>Counted down to while none is on; none where the button rather goes.</summary>
    protected virtual NextChallenge? Next => null;

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(Changed, Refresh);
    }

    protected override void Fill(RoundButtonViewModel viewModel)
    {
        var shown = Shown;
        SetActiveState(shown is not null || Next is not null);
        if (shown is null)
        {
            (viewModel.Until, viewModel.Notification) = (Next?.Begins.Timestamp, null);
            return;
        }
        (viewModel.Until, viewModel.Text) =
            shown.MyPlace > 0
                ? (null, Phrasel.GetPhrasel("contests.place", shown.MyPlace))
                : ((float?)shown.Status.EndTime.Timestamp, "");
        viewModel.Notification = shown;
    }

    /// <summary>A better score makes the button jump.</summary>
    protected override void OnResumeState()
    {
        base.OnResumeState();
        if (Shown?.TakeProgress() == true)
            Sequence.Run(View, Step.Wait(.1f), Step.Punch(View.button, 1.3f, .6f));
    }

    protected override void OnClicked()
    {
        if (Shown is { } shown)
            Context.Game.EventManager.OpenEventWindow(shown);
        else if (Next is { } next)
            View.ControlAccess?.Overlay?.ToggleTooltip(
                TooltipModel.CreateWithText(View.button, next.Explanation, false, TooltipPosition.BelowMiddle),
                nonBlocking: true
            );
    }
}

[MainScreenElement(ElementType.ChampionshipButton, Lock = LockFeatureType.CHAMPIONSHIP)]
sealed class ChampionshipButton() : RoundButtonFacade<ChampionshipButtonController>("medal");

sealed class ChampionshipButtonController : ContestButtonController
{
    protected override ContestModel? Shown => Context.Game.ChampionshipManager.CurrentChampionship;
    protected override OrderedDelegate Changed => Context.Game.ChampionshipManager.Changed;
}

[MainScreenElement(ElementType.ContestChallengeButton, Lock = LockFeatureType.CHALLENGE)]
sealed class ContestChallengeButton() : RoundButtonFacade<ContestChallengeButtonController>("fish");

class ContestChallengeButtonController : ContestButtonController
{
    protected virtual ChallengeType Type => ChallengeType.NORMAL;
    protected override ContestModel? Shown => Context.Game.ChallengesManager.GetCurrent(Type);
    protected override OrderedDelegate Changed => Context.Game.ChallengesManager.StatusReceived;
    protected override NextChallenge? Next =>
        Type == ChallengeType.NORMAL && !LockFeature.GetLockModel(LockFeatureType.CHALLENGE).Locked
            ? Context.Game.ChallengesManager.Next
            : null;
}

[MainScreenElement(ElementType.VipContestChallengeButton)]
sealed class VipContestChallengeButton() : RoundButtonFacade<VipContestChallengeButtonController>("crown");

sealed class VipContestChallengeButtonController : ContestChallengeButtonController
{
    protected override ChallengeType Type => ChallengeType.VIP;
}

[MainScreenElement(ElementType.ClanContestChallengeButton)]
sealed class ClanContestChallengeButton() : RoundButtonFacade<ClanContestChallengeButtonController>("clan");

sealed class ClanContestChallengeButtonController : ContestChallengeButtonController
{
    protected override ChallengeType Type => ChallengeType.GRAND_CHALLENGE;
}
