using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.LuresAlbum;

/// <summary>The lure that the popup shows.</summary>
public sealed record LureCardPopupWindowModel(
    LureModel LureModel,
    int Amount = 0,
    bool UsePreviewMode = false,
    bool ForceActive = true
) : IModel;

/// <summary>One lure card by itself.</summary>
public sealed class LureCardPopupState
    : BaseWindowState<
        LureCardPopupState,
        LureCardPopupMainController,
        LureCardPopupMainView,
        LureCardPopupWindowModel,
        TarnhookContext
    >;

/// <inheritdoc cref="LureCardPopupState"/>
public sealed class LureCardPopupMainController
    : BaseMainController<LureCardPopupMainView, LureCardPopupWindowModel, TarnhookContext>
{
    LureCardController lureCardController = null!;

    /// <summary>A press anywhere puts the card away.</summary>
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.lureCardMainView.OnLureClick, Context.GoBackToPreviousState);
    }

    protected override void InitializeControllers()
    {
        base.InitializeControllers();
        lureCardController = new();
    }

    protected override void SetupControllers()
    {
        base.SetupControllers();
        if (Model is null)
            return;
        lureCardController.SetPreviewMode(Model.UsePreviewMode);
        lureCardController.ForceActive(true);
        SetupChild<LureCardMainView, LureModel, LureCardViewModel, BaseContext>(
            lureCardController,
            View.LureCardMainView,
            Model.LureModel,
            Context
        );
    }
}

/// <inheritdoc cref="LureCardPopupState"/>
public sealed class LureCardPopupMainView : TkMainView<LureCardPopupWindowModel>
{
    public required LureCardMainView lureCardMainView;

    public LureCardMainView LureCardMainView => lureCardMainView;
}

static class LureCardPopupLayout
{
    [Window(typeof(LureCardPopupState), Size = WindowSize.POPUP)]
    public static readonly Template<LureCardPopupMainView> Window = new(
        "lures/card-popup",
        ui =>
        {
            var shade = ui.Button(Fill, Skin.Shade);
            var frame = ui.Child(Centre(CardParts.Width, CardParts.Height), "Frame");
            var card = frame.Put(LureCards.Card, Fill);
            card.Node.Scale = new(1.6f);
            ui.PopsUp(frame);
            return new() { lureCardMainView = card, closeButton = shade };
        }
    )
    {
        Open = Examples.Window<LureCardPopupState, LureCardPopupWindowModel>(game => new(game.Lure())),
    };
}
