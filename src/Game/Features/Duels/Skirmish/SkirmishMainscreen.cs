using Tarnhook.Content;
using Tarnhook.Features.Vanity;
using Tarnhook.Fishing.Fight;

namespace Tarnhook.Features.Duels;

/// <summary>Marks the windows of a skirmish, from the search to the result.</summary>
public interface ISkirmishState;

/// <summary>A skirmish between two casts.</summary>
public sealed class SkirmishMainscreenWindowState
    : BaseWindowState<
        SkirmishMainscreenWindowState,
        SkirmishMainscreenController,
        MatchScreenWindow,
        MatchOfTwo,
        DuelsContext
    >,
        IContestMainscreen,
        ISkirmishState
{
    public override void OnNativeBackButtonClicked()
    {
        if (Context.Game.SkirmishManager.CurrentSkirmish is null)
            Context.GoBackToPreviousState();
        else
            Controller.OnLeave();
    }
}

/// <inheritdoc cref="SkirmishMainscreenWindowState"/>
public sealed class SkirmishMainscreenController() : MatchScreenController(GameModeType.SKIRMISH)
{
    SkirmishManager Skirmishes => Context.Game.SkirmishManager;
    SkirmishModel Skirmish => (SkirmishModel)Model;

    protected override OrderedDelegate Finished => Skirmish.finished;

    /// <summary>Hearts are lost in a run only.</summary>
    protected override string WarningId =>
        Skirmish.IsEncounter ? "contest_leave_description" : "skirmish_leave_description";
    protected override bool SellsBuffs => LiveContent.PaymentGlobalSettings.FastBuffBuySettings.SkirmishEnabled;
    protected override bool UpgradesLures => LiveContent.PaymentGlobalSettings.FastLureUpgradeSettings.SkirmishEnabled;
    protected override bool TakesNextLure => true;
    protected override MinigameContentModel? Minigame => Skirmish.Survival?.Skirmish.Minigame;

    protected override void GiveUp() => Skirmishes.SurrenderSkirmish();

    protected override void EndNow() => Skirmishes.EndSkirmishInstantly();

    protected override void Say(VanityItemModel emote)
    {
        if (!Model.Talk.CanSend)
            return;
        Model.Talk.Say(Model.Near.Profile.Id, emote.Id);
        Skirmishes.SendChat(emote);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(Skirmish.matchingError, LeaveLost);
    }

    protected override void OnBack(bool hasFished)
    {
        if (Skirmishes.CurrentSkirmish == Skirmish)
            Skirmish.RequestStatus();
        else
            LeaveLost();
    }

    /// <summary>The server knows nothing of it any more.</summary>
    void LeaveLost()
    {
        Context.GoBackToPreviousState();
        Context.Game.ToastManager.ShowTextToast("battle_royale_interrupted_description");
    }

    protected override void ComeBackLater() => Skirmishes.ComeBackLater();

    protected override void OpenSummary() => Skirmishes.OpenSummary(Skirmish, ChangeStateFlag.Replace);
}
