using System.Numerics;
using Tarnhook.Content;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Net;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Guests;

/// <summary>
/// A card turns over. The player takes its fish, or pays for another one to choose from; whoever leaves finds the same
/// card when he comes back.
/// </summary>
public sealed class BonanzaLureRevealWindowState
    : BaseWindowState<
        BonanzaLureRevealWindowState,
        BonanzaLureRevealController,
        BonanzaLureRevealWindow,
        BonanzaRoundModel,
        TarnhookContext
    >
{
    /// <summary>Whoever is on his way to the water gets there.</summary>
    protected override bool CloseOnNativeBackButtonClicked => !Controller.IsBusy;
}

/// <inheritdoc cref="BonanzaLureRevealWindowState"/>
public sealed class BonanzaLureRevealController
    : BaseController<BonanzaLureRevealWindow, BonanzaRoundModel, TarnhookContext>,
        IHasCurrencies
{
    /// <summary>A card is being exchanged, or fetched.</summary>
    public bool IsBusy { get; private set; }

    BonanzaManager Bonanza => Context.Game.BonanzaManager;

    public IEnumerable<ResourceModel> Currencies => Bonanza.Money;

    /// <summary>It has ended with the visit.</summary>
    bool IsOver => Bonanza.CurrentRound != Model;

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.FishChosen, Choose);
        Dispatcher.RegisterEvent(View.redrawButton.button.OnClick, OnRoundRedrawFishRequest);
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        View.Reveal(Context.Game.PlayerManager.Player);
    }

    void OnRoundRedrawFishRequest()
    {
        if (IsOver)
            Context.GoBackToPreviousState();
        else if (!IsBusy && Model.RedrawModel is { RedrawInteractable: true, RedrawPrice: { } price })
            Context.Game.ShopManager.CheckResources(price, _ => MainThread.Forget(Redraw()), ShopEnterModel.FromHC());
    }

    async Task Redraw()
    {
        IsBusy = true;
        try
        {
            await Bonanza.OnRoundRedrawFishRequest();
            if (Status != Status.Destroyed)
                View.ShowNew(Context.Game.PlayerManager.Player);
        }
        finally
        {
            IsBusy = false;
        }
    }

    async Task Choose(string fishId)
    {
        if (IsBusy)
            return;
        if (IsOver)
        {
            Context.GoBackToPreviousState();
            return;
        }
        IsBusy = true;
        try
        {
            var journey = Bonanza.OnRoundRedrawFishChosen(fishId);
            await Task.WhenAll(journey, View.FlyToWater(fishId));
            if (!await IsBackOnTop())
                return;
            if (!await journey)
                Context.GoBackToPreviousState();
            else
                Context.ChangeState<BonanzaMainscreenWindowState, BonanzaRoundModel>(Model, ChangeStateFlag.Replace);
        }
        catch (UnansweredException)
        {
            // The cards have flown; he finds this one again with the others.
            Context.GoBackToPreviousState();
            throw;
        }
        finally
        {
            IsBusy = false;
        }
    }
}

/// <inheritdoc cref="BonanzaLureRevealWindowState"/>
public sealed class BonanzaLureRevealWindow : BaseView<BonanzaRoundModel>
{
    const float Apart = 250,
        LookTime = .8f;

    /// <summary>In the middle it would cost those a token who press once more where they have turned the card.</summary>
    const float AsideBy = 330;

    public required BonanzaCardElement oldFishElement;
    public required BonanzaCardElement newFishElement;

    /// <summary>A card with its button.</summary>
    public required Node oldSide;
    public required Node newSide;

    /// <summary>Where the card lies on the screen that comes next.</summary>
    public required Node waterPlace;
    public required TkButton leftFishChoseButton;
    public required TkButton rightFishChoseButton;
    public required PriceButtonElement redrawButton;
    public required Label redrawsLeftText;
    public required Label pointsToNextThreshold;
    public required CanvasGroup below;

    public OrderedDelegate<string> FishChosen { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(leftFishChoseButton.OnClick, () => FishChosen.Invoke(Model.RedrawModel!.OldFishId));
        Listen(rightFishChoseButton.OnClick, () => FishChosen.Invoke(Model.RedrawModel!.NewFishId));
    }

    public void Reveal(Player.PlayerModel player)
    {
        int missing = Model.GetPointsToNextTreshold();
        pointsToNextThreshold.Text =
            missing > 0 ? Phrasel.GetPhrasel("bonanza_treshold_points_needed", $"{missing:N0}") : "";
        bool isExchanged = Model.RedrawModel is { NewFishId.Length: > 0 };
        Place(isExchanged, 0);
        Show(oldFishElement, Model.RedrawModel!.OldFishId, player);
        if (isExchanged)
            Show(newFishElement, Model.RedrawModel.NewFishId, player);
        MainThread.Forget(Turn(oldFishElement, .35f));
    }

    public void ShowNew(Player.PlayerModel player)
    {
        Place(true, .25f);
        Show(newFishElement, Model.RedrawModel!.NewFishId, player);
        MainThread.Forget(Turn(newFishElement, .3f));
    }

    async Task Turn(BonanzaCardElement card, float after)
    {
        below.Interactable = false;
        below.Alpha = 0;
        await card.Turn(after);
        if (IsDestroyed)
            return;
        // Nothing to choose: he has seen it, and off they go.
        if (Model.RedrawModel is { RedrawVisible: false, NewFishId: "" } only)
        {
            await Frames.Seconds(LookTime);
            if (!IsDestroyed)
                FishChosen.Invoke(only.OldFishId);
            return;
        }
        below.Interactable = true;
        Sequence.Run(this, Step.Fade(below, 1, .2f));
        ShowOffer();
    }

    /// <summary>The chosen card goes to where it lies at the water; the other one drops away.</summary>
    public async Task FlyToWater(string fishId)
    {
        var (chosen, other) =
            Model.RedrawModel!.NewFishId == fishId ? (newFishElement, oldSide) : (oldFishElement, newSide);
        (below.Alpha, below.Interactable) = (0, false);
        foreach (var button in (TkButton[])[leftFishChoseButton, rightFishChoseButton])
            button.Node.Active = false;
        var card = chosen.Node.Parent!;
        card.SetParent(waterPlace, keepWorld: true);
        await Sequence.RunAsync(
            this,
            default,
            Step.Anchored(other, new(other.AnchoredPosition.X, -1400), .45f, Curve.EaseIn),
            Step.Join(Step.Anchored(card, Vector2.Zero, .5f, Curve.EaseInOut)),
            Step.Join(Step.Scale(card, 1, .5f, Curve.EaseInOut))
        );
    }

    /// <summary>The first card makes room on the side that is free.</summary>
    void Place(bool hasTwo, float time)
    {
        newSide.Active = hasTwo;
        // Between two he chooses, and not the key that he happens to press.
        leftFishChoseButton.IsMain = !hasTwo;
        Sequence.Run(this, Step.Anchored(oldSide, new(hasTwo ? -newSide.AnchoredPosition.X : 0, 40), time));
    }

    static void Show(BonanzaCardElement card, string fishId, Player.PlayerModel player)
    {
        card.ShowsHidden = true;
        card.ForceSetup(new(fishId, player.Backpack));
        card.ShowRecord(player);
    }

    void ShowOffer()
    {
        if (Model.RedrawModel is not { } offer)
            return;
        redrawButton.Node.Active = offer is { RedrawVisible: true, RedrawPrice: not null };
        redrawButton.button.Interactable = offer.RedrawInteractable;
        if (offer.RedrawPrice is { } price)
            redrawButton.Setup(PriceButtonModel.GetPriceButton(price, null));
        redrawsLeftText.Text = offer.RedrawsLeftVisible
            ? Phrasel.GetPhrasel("bonanza_redraws_left", offer.RedrawsLeft)
            : "";
    }

    [Window(typeof(BonanzaLureRevealWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<BonanzaLureRevealWindow> Window = new(
        "guests/bonanza-reveal",
        ui =>
        {
            ui.Box(Fill, Skin.Shade);
            ui.HeadShade();
            var stage = ui.Stage();
            var shine = stage.Rays(Centre(1300, 1300).Up(60), Colour.Hex("#C9A0FF") with { A = .55f });
            var right = stage.Child(Centre(340, 640).Along(Apart).Up(40), "New");
            var left = stage.Child(Centre(340, 640).Up(40), "Old");
            BonanzaCardElement Card(Node side)
            {
                var card = side.Child(Centre(CardParts.Width, CardParts.Height).Up(40), "Card");
                card.Scale = new(1.22f, 1.22f, 1);
                return card.Put(BonanzaCardElement.Card, Fill);
            }
            var below = stage.Group(Bottom(150));
            stage.Money(Spot(1, 1, 800, 56).Inset(0, 38, 46, 0));
            return new()
            {
                oldSide = left,
                newSide = right,
                waterPlace = stage.Child(BonanzaMainscreenWindow.CardPlace, "Water"),
                oldFishElement = Card(left),
                newFishElement = Card(right),
                leftFishChoseButton = left.Button(Bottom(88), Skin.Red, "bonanza.fish").AsMain(),
                rightFishChoseButton = right.Button(Bottom(88), Skin.Red, "bonanza.fish"),
                redrawButton = WheelOfFortuneLayout.Play(
                    below,
                    Centre(500, 88).Along(AsideBy).Up(20),
                    Skin.Blue,
                    "bonanza.exchange",
                    38
                ),
                redrawsLeftText = below.Text(Bottom(36).Wide(500).Along(AsideBy).Up(8), Skin.Text.Label),
                pointsToNextThreshold = stage.Text(Top(70).Up(-70), Skin.Text.Heading.Edged()),
                below = below,
            };
        }
    )
    {
        Open = GuestVisit.Example(
            game => game.BonanzaManager.Visit,
            game => MainThread.Forget(BonanzaExamples.Reveal(game))
        ),
    };
}
