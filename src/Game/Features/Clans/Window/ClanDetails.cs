using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>A clan that the player might join.</summary>
public sealed class ClanDetailWindowState
    : BaseWindowState<ClanDetailWindowState, ClanDetailController, ClanDetailWindow, ClanModel, TarnhookContext>;

/// <inheritdoc cref="ClanDetailWindowState"/>
public sealed class ClanDetailController : BaseMainController<ClanDetailWindow, ClanModel, TarnhookContext>
{
    ClanManager Clans => Context.Game.ClanManager;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
    }

    void Show()
    {
        View.Show(Model, !Clans.HasClan);
        View.members.Setup(ClanMemberController.List(this, Model.Members, ClanMemberView.Stranger));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.joinButton.OnClick, Join);
    }

    async Task Join()
    {
        var result = await Clans.ApplyToClan(Model);
        if (Status == Status.Destroyed)
            return;
        if (result == ApplyToClanResult.Joined)
            await GoToClan();
        else if (result == ApplyToClanResult.Ok)
            Context.Game.PopupsManager.OpenClanRequestConfirmedPopup(Model.Name);
        else
            Context.Game.PopupsManager.OpenClanRequestRejectedPopup(
                new(Model.Name, Phrasel.GetPhrasel(ApplyToClanResultHelper.GetTranslation(result)))
            );
    }

    /// <summary>The clan window can lie below, or this one was opened from somewhere else.</summary>
    async Task GoToClan()
    {
        var states = Context.Game.GameStateMachine;
        if (states.States.Any(state => state is ClanWindowState))
            states.PopManyStates(state => state is ClanWindowState);
        else
        {
            states.BackToMainscreen();
            await Clans.Open();
        }
    }
}

/// <summary>Why a clan has not taken somebody.</summary>
public static class ApplyToClanResultHelper
{
    public static string GetTranslation(ApplyToClanResult result) =>
        result switch
        {
            ApplyToClanResult.ErrorClanFull => "errorClanFull",
            ApplyToClanResult.ErrornotEnoughPoints => "errornotEnoughPoints",
            ApplyToClanResult.ErrornotEnoughPowerScorePoints => "errornotEnoughPowerScore",
            ApplyToClanResult.ErrorClanDoesntExist => "errorClanDoesntExist",
            ApplyToClanResult.ErrorAlreadyInClan => "errorAlreadyInClan",
            ApplyToClanResult.ErrorClanClosed => "errorClanClosed",
            ApplyToClanResult.ErrorRequestAlreadySend => "errorRequestAlreadySend",
            _ => "ok",
        };
}

/// <inheritdoc cref="ClanDetailWindowState"/>
public sealed class ClanDetailWindow : TkMainView<ClanModel>
{
    public required ClanSummaryView summary;
    public required ViewContainer members;
    public required TkButton joinButton;
    public required Label joinText;

    public void Show(ClanModel clan, bool canJoin)
    {
        summary.Setup(clan);
        joinButton.Node.Active = canJoin;
        // One that has asked before may have opened its door since.
        bool waits = clan is { ApplicationSend: true, Type: not TypeOfClan.Open };
        joinButton.Interactable = !clan.IsFull && !waits;
        joinText.Text = Phrasel.GetPhrasel(
            clan.IsFull ? "clan.full"
            : waits ? "clan.asked"
            : clan.Type == TypeOfClan.Open ? "clan.join"
            : "clan.apply"
        );
    }

    [Window(typeof(ClanDetailWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<ClanDetailWindow> Window = new(
        "clans/details",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1500, 930), "clan.title", thing: "clan");
            var join = popup.Button(Spot(0, 0, 420, 92).Inset(88, 0, 0, 40), Skin.Green).AsMain();
            return new()
            {
                closeButton = popup.Close,
                summary = popup.Put(
                    ClanSummaryView.Column,
                    Spot(0, 1, 514, ClanSummaryView.Height).Inset(44, 84, 0, 0)
                ),
                members = popup.List(Fill.Inset(590, 84, 36, 36), Flow.Down(8)),
                joinButton = join.AsMain(),
                joinText = join.Text(Fill.Inset(20, 0, 20, 8), Skin.Text.Button.Edged(Skin.Green.Deep)),
            };
        }
    )
    {
        Open = Examples.In(game => MainThread.Forget(game.ClanManager.OpenDetails(3))),
    };
}
