using Tarnhook.Features.MainScreen;
using Tarnhook.Localization;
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
) : IModel
{
    /// <summary>To its place in the album; none where only the card is shown.</summary>
    public ShortcutContentModel? Way { get; init; }
}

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
        Dispatcher.RegisterEvent(View.albumButton.OnClick, () => Context.Game.ShortcutManager.Open(Model.Way));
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

    /// <summary>Where its fish live, and how rare they are.</summary>
    public required Label about;
    public required TkButton albumButton;

    public LureCardMainView LureCardMainView => lureCardMainView;

    protected override void OnModelChanged(LureCardPopupWindowModel? oldModel, LureCardPopupWindowModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        albumButton.Node.Active = newModel.Way is not null;
        var lure = newModel.LureModel;
        // A water's own lure is called by it.
        about.Text = lure.Fish is null
            ? ""
            : $"{lure.Fishery?.Name} · {Phrasel.GetPhrasel(lure.RarityNamePhrasel ?? "")}";
    }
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
            return new()
            {
                lureCardMainView = card,
                closeButton = shade,
                about = frame.Text(Bottom(60).Wide(900).Up(-194), Skin.Text.Title.Sized(44).Edged()),
                albumButton = frame.Button(Bottom(80).Wide(340).Up(-292), Skin.Blue, "album.show", "album"),
            };
        }
    )
    {
        Open = Examples.Window<LureCardPopupState, LureCardPopupWindowModel>(game =>
            new(game.FisheryManager.CurrentFisheryModel!.PlayerLures.Last(lure => lure.IsAvailable))
        ),
    };
}
