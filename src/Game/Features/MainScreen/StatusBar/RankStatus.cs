using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.MainScreen;

/// <summary>The way to the rankings in a status bar; with a lock until they open.</summary>
public sealed class RankStatusView : BaseView<ILockFeatureModel>
{
    public required TkButton rankButton;

    public static LockFeatureType LockType => LockFeatureType.RANKING;
    public OrderedDelegate OnRankStatusClicked { get; } = new();

    public static readonly Template<RankStatusView> Element = new(
        "main-screen/rank-status",
        ui =>
        {
            ui.Place(Centre(56, 56));
            return new() { rankButton = ui.RoundButton(Fill, "crown") };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(rankButton.OnClick, OnRankStatusClicked.Invoke);
    }

    public override void InitView(IControlAccess? controlAccess)
    {
        base.InitView(controlAccess);
        controlAccess?.Overlay?.InitFeatureLock(LockType, rankButton, rankButton, TooltipPosition.BelowMiddle);
    }
}

/// <inheritdoc cref="RankStatusView"/>
public sealed class RankStatusController : BaseController<RankStatusView, ILockFeatureModel, TarnhookContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.OnRankStatusClicked,
            () =>
            {
                if (!Model.Locked)
                    Context.Game.RanksManager.Open();
            }
        );
    }
}
