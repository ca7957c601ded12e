using Tarnhook.Content;
using Tarnhook.Features.Shop;
using Tarnhook.Features.Vanity;

namespace Tarnhook.Features.Duels;

/// <summary>A duel between two casts.</summary>
public sealed class DuelMainscreenState
    : BaseWindowState<DuelMainscreenState, DuelMainscreenController, MatchScreenWindow, MatchOfTwo, DuelsContext>,
        IContestMainscreen
{
    public override void OnNativeBackButtonClicked()
    {
        if (Context.Game.DuelsManager.IsInMatch)
            Controller.OnLeave();
        else
            Context.GoBackToPreviousState();
    }
}

/// <inheritdoc cref="DuelMainscreenState"/>
public sealed class DuelMainscreenController() : MatchScreenController(GameModeType.DUEL)
{
    readonly LureInstantBuyPanelController missing = new();

    DuelsManager Duels => Context.Game.DuelsManager;
    DuelModel Duel => (DuelModel)Model;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        missing.LurePurchased.Add(lure =>
        {
            Duels.RefreshDuelLures();
            PutOnTheLine(lure);
        });
        SetupChild(missing, View.missingLure, Duel);
    }

    protected override OrderedDelegate Finished => Duels.DuelFinished;
    protected override string WarningId => "contest_leave_description";

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(Duels.ForceRefreshDuelLures, ShowLures);
    }

    protected override void GiveUp() => Duels.GiveUp();

    protected override void EndNow() => Duels.EndDuel();

    protected override void Say(VanityItemModel emote) => Duels.SendChat(emote.Id);

    protected override void OnBack(bool hasFished)
    {
        if (hasFished)
        {
            Duel.LureHandModel.NotifyFinishedFishing();
            OfferUsedUp();
        }
        Duels.RefreshDuels();
        ShowHands();
    }

    /// <summary>The last use of a lure has gone: it can be had again on the spot.</summary>
    void OfferUsedUp()
    {
        if (
            Context.Game.PlayerManager.Player.Equipment.LureModel
                is not { Limit.UsabilityDisabledBecauseOfUseAmountLimit: true, InstantBuyPrice: not null } used
            || Duel.InstantBuyLuresIdList.Contains(used.Id)
        )
            return;
        Duel.InstantBuyLuresIdList.Add(used.Id);
        missing.ChangeLure();
    }

    protected override void OnLureChanged(int index)
    {
        Duel.LureHandModel.NotifyLureChanged();
        Duel.SetLureIndex(index);
        ShowHands();
    }

    void ShowHands() =>
        View.ShowHands(Duel.LureHandModel.ShouldShowLureHand, Duel.LureHandModel.ShouldShowCastButtonHand);

    protected override void ComeBackLater() => Duels.ComeBackLater();

    protected override void OpenSummary() =>
        Context.Game.GameStateMachine.ChangeState<DuelSummaryWindowState, DuelModel>(Duel, ChangeStateFlag.Replace);
}
