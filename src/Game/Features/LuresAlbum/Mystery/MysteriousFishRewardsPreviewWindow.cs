using Tarnhook.Content;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.LuresAlbum;

/// <summary>What the fish of a mysterious lure may bring.</summary>
public sealed class MysteriousFishRewardsPreviewWindowState
    : BaseWindowState<
        MysteriousFishRewardsPreviewWindowState,
        MysteriousFishRewardsPreviewController,
        MysteriousFishRewardsPreviewWindow,
        MysteriousFishRewardsPreviewModel,
        TarnhookContext
    >
{
    public static void Open(Game game, LureModel lure)
    {
        if (LiveContent.GetMysteriousFishDisplayReward(lure.Fish?.MysteriousFishDisplayRewardId) is { } rewards)
            game.GameStateMachine.ChangeState<
                MysteriousFishRewardsPreviewWindowState,
                MysteriousFishRewardsPreviewModel
            >(new(lure, rewards));
        else
            Log.Warning($"Nothing is known of what {lure.Id} brings", "CARD_ALBUM");
    }
}

/// <inheritdoc cref="MysteriousFishRewardsPreviewWindowState"/>
public sealed class MysteriousFishRewardsPreviewController
    : BaseMainController<MysteriousFishRewardsPreviewWindow, MysteriousFishRewardsPreviewModel, TarnhookContext>
{
    readonly LureCardController lureCardController = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild<LureCardMainView, LureModel, LureCardViewModel, BaseContext>(
            lureCardController,
            View.lureCardElement,
            Model.LureModel,
            Context
        );
        lureCardController.SetIsClickable(false);
    }
}

/// <inheritdoc cref="MysteriousFishRewardsPreviewWindowState"/>
public sealed class MysteriousFishRewardsPreviewWindow : TkMainView<MysteriousFishRewardsPreviewModel>
{
    public required LureCardMainView lureCardElement;
    public required ViewContainer slots;

    protected override void OnModelChanged(
        MysteriousFishRewardsPreviewModel? oldModel,
        MysteriousFishRewardsPreviewModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        slots.Setup(
            new TkUniformListAdapter<MysteriousFishDisplayRewardEntryContentModel>(
                MysteriousFishRewardsPreviewSlotElement.Row,
                newModel.RewardEntries
            )
        );
    }

    [Window(typeof(MysteriousFishRewardsPreviewWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<MysteriousFishRewardsPreviewWindow> Window = new(
        "album/mystery-rewards",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1480, 850), "album.brings");
            var card = popup.Put(
                LureCards.Card,
                Spot(0, .5f, CardParts.Width, CardParts.Height).Turn(.5f, .5f).Along(226)
            );
            card.Node.Scale = new(1.2f, 1.2f, 1);
            popup.Phrase(
                Spot(0, 0, 330, 124).Inset(191, 0, 0, 38),
                Skin.Text.Value.Sized(31).Edged() with
                {
                    Wrap = true,
                },
                "album.oneOf"
            );
            return new()
            {
                closeButton = popup.Close,
                lureCardElement = card,
                slots = popup.List(Fill.Inset(430, 96, 30, 24), Flow.Down(0)),
            };
        }
    )
    {
        Open = Examples.Window<MysteriousFishRewardsPreviewWindowState, MysteriousFishRewardsPreviewModel>(game =>
        {
            var lure = game.MysteriousLure();
            return new(lure, LiveContent.GetMysteriousFishDisplayReward(lure.Fish!.MysteriousFishDisplayRewardId)!);
        }),
    };
}
