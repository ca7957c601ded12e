using Tarnhook.Features.Events;
using Tarnhook.Features.Ranks;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Cups;

/// <summary>The best anglers of all clans.</summary>
public sealed class CupAnglersController : BaseController<CupAnglersView, CupModel, TarnhookContext>
{
    protected override void SetupObserver()
    {
        base.SetupObserver();
        View.prizesButton.Node.Active = Model.AnglerRewards.Count > 0;
        ModelObserver.Observe(Model, () => View.anglers.Show(this, Model.Anglers, Model.Me, isNews: true));
    }

    /// <summary>Each time that it is looked at.</summary>
    protected override void OnResumeState()
    {
        base.OnResumeState();
        MainThread.Forget(Context.Game.CupManager.LoadAnglers(Model));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.prizesButton.OnClick, () => CupPrizes.Show(Context.Game, Model.AnglerRewards));
    }
}

/// <inheritdoc cref="CupAnglersController"/>
public sealed class CupAnglersView : BaseView<CupModel>
{
    public required PaperRankList anglers;
    public required TkButton prizesButton;

    public static readonly Template<CupAnglersView> Page = new(
        "cups/anglers",
        ui =>
        {
            ui.EventPage();
            var sheet = ui.Panel(Centre(PaperRankList.Width + 60, 842).Up(6), Skin.Sheet);
            sheet.Phrase(Top(50).Inset(100, 18, 100, 0), Skin.Text.Value.In(Skin.OnPaper).Sized(36), "cups.best");
            return new()
            {
                anglers = PaperRankList.Build(sheet, Fill.Inset(30, 78, 30, 16)),
                prizesButton = sheet.RoundButton(Spot(1, 1, 64, 64).Inset(0, 12, 22, 0), "gift"),
            };
        }
    );
}
