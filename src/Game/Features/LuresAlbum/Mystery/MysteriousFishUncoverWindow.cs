using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.LuresAlbum;

/// <summary>A lure comes out of the dark: with the first press, and with the second the player sees what its fish brings.</summary>
public sealed class MysteriousFishUncoverWindowState
    : BaseWindowState<
        MysteriousFishUncoverWindowState,
        MysteriousFishUncoverWindowController,
        MysteriousFishUncoverWindowMainView,
        LureModel,
        TarnhookContext
    >;

/// <inheritdoc cref="MysteriousFishUncoverWindowState"/>
public sealed class MysteriousFishUncoverWindowController
    : BaseMainController<MysteriousFishUncoverWindowMainView, LureModel, TarnhookContext>
{
    readonly LureCardController lureCardController = new();
    bool uncovered;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild<LureCardMainView, LureModel, LureCardViewModel, BaseContext>(
            lureCardController,
            View.lureCardView,
            Model,
            Context
        );
        lureCardController.SetIsClickable(false);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.tapToContinueButton.OnClick, Continue);
    }

    async Task Continue()
    {
        if (uncovered)
        {
            Context.GoBackToPreviousState();
            MysteriousFishRewardsPreviewWindowState.Open(Context.Game, Model);
            return;
        }
        await Context.Game.LureManager.UncoverMysteriousLure(Model);
        uncovered = true;
        if (Status == Status.Destroyed)
            return;
        View.PlayUncoverAnimation();
        await lureCardController.ShowFuseAnimation();
    }
}

/// <inheritdoc cref="MysteriousFishUncoverWindowState"/>
public sealed class MysteriousFishUncoverWindowMainView : TkMainView<LureModel>
{
    public required LureCardMainView lureCardView;
    public required TkButton tapToContinueButton;
    public required Particles particles;
    public required Picture shine;

    public void PlayUncoverAnimation()
    {
        particles.Play();
        tapToContinueButton.Below<PhraselText>()!.Setup("album.brings");
        Sequence.Run(shine, Step.Tint(shine, Skin.Sun with { A = .9f }, .4f));
    }

    [Window(typeof(MysteriousFishUncoverWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<MysteriousFishUncoverWindowMainView> Window = new(
        "album/uncover",
        ui =>
        {
            ui.Add(new Box { Tint = Skin.Shade });
            var stage = ui.Stage();
            var shine = stage.Rays(Centre(1100, 1100).Up(20), Skin.Rarity("MYSTERIOUS").Tone.Light with { A = .5f });
            var particles = stage.Child(Centre(10, 10).Up(20), "Sparks").Add(CardUpgradeLayout.Sparks());
            var card = stage.Put(LureCards.Card, Centre(CardParts.Width, CardParts.Height).Up(20));
            card.Node.Scale = new(1.5f, 1.5f, 1);
            var close = stage.RoundButton(Spot(1, 1, 84, 84).Inset(0, 30, 38, 0), "close");
            return new()
            {
                closeButton = close,
                shine = shine,
                particles = particles,
                lureCardView = card,
                tapToContinueButton = stage
                    .Button(Spot(.5f, 0, 460, 100).Up(60), Skin.Gold, "album.continue", "eye")
                    .AsMain(),
            };
        }
    )
    {
        Open = Examples.Window<MysteriousFishUncoverWindowState, LureModel>(game => game.MysteriousLure()),
    };
}
