using Tarnhook.Features.MainScreen;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Duels;

/// <summary>Looks for somebody to fish against.</summary>
[MainScreenElement(ElementType.DuelsButton, Lock = LockFeatureType.PVP)]
sealed class DuelsButtonFacadeBehaviour() : RoundButtonFacade<DuelsMsButtonController>("duel");

public sealed class DuelsMsButtonController : RoundButtonController
{
    protected override void Fill(RoundButtonViewModel viewModel) => viewModel.Text = Phrasel.GetPhrasel("duel.button");

    protected override void OnClicked() => MainThread.Forget(Begin());

    async Task Begin()
    {
        if (Context.Game.PlayerManager.Player.Profile.DuelsPlayed == 0)
            await Context.Game.ExplainOnce(MatchHelp.Duels);
        if (Status != Status.Destroyed)
            Context.Game.DuelsManager.StartMatching(ShowDuelLockedTooltip);
    }

    void ShowDuelLockedTooltip(DuelLockReason reason) =>
        Explain(reason == DuelLockReason.TROPHIES_RESET ? "lockedDuels_popup" : "battleLockedDescription");
}
