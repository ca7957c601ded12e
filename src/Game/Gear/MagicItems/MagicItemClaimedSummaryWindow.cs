using Tarnhook.Features.LuresAlbum;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <param name="CopiesBefore">Of the lure, before the item was used on it.</param>
public sealed record MagicItemModel(MagicItemContentModel Item, LureModel Lure, int CopiesBefore) : IModel;

/// <summary>The lure that the player has chosen, as its copies come.</summary>
public sealed class MagicItemClaimedSummaryWindowState
    : BaseWindowState<
        MagicItemClaimedSummaryWindowState,
        MagicItemClaimedSummaryWindowController,
        MagicItemClaimedSummaryWindow,
        MagicItemModel,
        GearContext
    >;

/// <inheritdoc cref="MagicItemClaimedSummaryWindowState"/>
public sealed class MagicItemClaimedSummaryWindowController
    : BaseMainController<MagicItemClaimedSummaryWindow, MagicItemModel, GearContext>
{
    readonly LureCardController lureCardController = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        lureCardController.SetPreviewMode(true);
        SetupChild<LureCardMainView, LureModel, LureCardViewModel, BaseContext>(
            lureCardController,
            View.lureCardElement,
            Model.Lure,
            Context
        );
        lureCardController.SetIsClickable(false);
        View.lureCardElement.ForceProgressAmount(Model.CopiesBefore);
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        MainThread.Forget(Boost());
    }

    async Task Boost()
    {
        View.lureCardElement.ForceProgressAmount(Model.CopiesBefore);
        View.sparks.Play();
        await lureCardController.ShowFuseAnimation();
        if (Status != Status.Destroyed)
            await View.lureCardElement.ForceProgressAmountWithAnimation(Model.Lure.Amount);
    }
}

/// <inheritdoc cref="MagicItemClaimedSummaryWindowState"/>
public sealed class MagicItemClaimedSummaryWindow : TkMainView<MagicItemModel>
{
    public required Label titleText;
    public required Label claimButtonText;
    public required LureCardMainView lureCardElement;

    /// <summary>Behind the card, in the light of its rarity.</summary>
    public required Picture shine;
    public required Particles sparks;

    /// <summary>It tips over the card.</summary>
    public required LoadableImage bottle;

    protected override void OnModelChanged(MagicItemModel? oldModel, MagicItemModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        titleText.Text = Phrasel.GetPhrasel(
            MagicItemWindowModel.Or(newModel.Item.ClaimWindowTitlePhraselId, newModel.Item.NamePhraselId)
        );
        claimButtonText.Text = Phrasel.GetPhrasel(
            MagicItemWindowModel.Or(newModel.Item.ClaimButtonPhraselId, "packs.done")
        );
        bottle.Setup(newModel.Item.ItemIcon.ToDefaultEntry());
        Sequence.Run(
            bottle,
            Step.Turn(bottle, default, 0),
            Step.Wait(.15f),
            Step.Turn(bottle, new(0, 0, -52), .45f, Curve.OutBack)
        );
        shine.Tint = Skin.Rarity(newModel.Lure.Content).Tone.Light with { A = .8f };
    }

    [Window(typeof(MagicItemClaimedSummaryWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<MagicItemClaimedSummaryWindow> Window = new(
        "gear/magic-used",
        ui =>
        {
            ui.Add(new Box { Tint = Skin.Shade });
            ui.HeadShade();
            var stage = ui.Stage();
            var shine = stage.Rays(Centre(1100, 1100).Up(20), Colour.White);
            var sparks = stage.Child(Centre(10, 10).Up(20), "Sparks").Add(CardUpgradeLayout.Sparks());
            var card = stage.Put(LureCards.Card, Centre(CardParts.Width, CardParts.Height).Up(20));
            card.Node.Scale = new(1.5f, 1.5f, 1);
            var bottle = stage.Image(Centre(240, 240).Along(-340).Up(250));
            bottle.Get<Picture>()!.Effect = PaintEffect.Raised;
            var button = stage.Button(Spot(.5f, 0, 420, 100).Up(60), Skin.Green).AsMain();
            return new()
            {
                titleText = stage.Text(Top(90).Inset(60, 60, 60, 0), Skin.Text.Title.Sized(60).Edged()),
                shine = shine,
                sparks = sparks,
                bottle = bottle,
                lureCardElement = card,
                closeButton = button,
                claimButtonText = button.Text(Fill.Inset(20, 0, 20, 8), Skin.Text.Button.Edged(Skin.Green.Deep)),
            };
        }
    )
    {
        Open = Examples.Window<MagicItemClaimedSummaryWindowState, MagicItemModel>(game =>
        {
            var lure = game.Lure();
            return new(Content.LiveContent.GetMagicItem("magic.lure")!, lure, Math.Max(0, lure.Amount - 5));
        }),
    };
}
