using Tarnhook.Content;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.Tutorials;
using Tarnhook.Gear;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.MainScreen;

/// <summary>The card of the lure on the line. It opens the album.</summary>
[MainScreenElement(ElementType.LuresAlbumButton)]
sealed class LuresAlbumButtonFacadeBehaviour
    : DefaultElementFacadeBehaviour<
        LuresAlbumButtonView,
        LuresAlbumButtonViewModel,
        LuresAlbumButtonController,
        MainScreenContext
    >
{
    protected override Template<LuresAlbumButtonView> Template => LuresAlbumButtonLayout.Element;
}

public sealed class LuresAlbumButtonViewModel : BaseDynamicWindowElementViewModel
{
    /// <summary>Why the lure cannot be used; empty when it can.</summary>
    public string LureHintText { get; set; } = "";
}

public sealed class LuresAlbumButtonView : BaseDynamicWindowElementView<LuresAlbumButtonViewModel>
{
    public required LureCardMainView LureCardMainView { get; init; }
    public required Node lureHintGo;
    public required Label lureHintText;

    public override void OnModelUpdated()
    {
        lureHintGo.Active = Model.LureHintText.Length > 0;
        if (lureHintGo.Active)
            lureHintText.Text = Texts.Get(Model.LureHintText);
    }
}

public sealed class LuresAlbumButtonController
    : BaseDynamicWindowElementController<
        LuresAlbumButtonView,
        MainScreenModel,
        LuresAlbumButtonViewModel,
        MainScreenContext
    >
{
    readonly LureCardController lureCardController = new();
    LureModel? shown;

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent<LureModel>(lureCardController.LureCardClicked, _ => OpenAlbum());
        // Another water brings its own.
        Dispatcher.RegisterEvent(Context.Game.LureManager.LureEquipped, ShowLure);
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        ShowLure();
    }

    void ShowLure()
    {
        var lure = Context.Game.LureManager.ValidateAndGetEquippedLure();
        SetActiveState(lure is not null && HasCaughtEnough());
        if (lure is null)
            return;
        SetupChild(lureCardController, View.LureCardMainView, lure);
        if (shown != lure)
        {
            // Its time can be over while the player stands there.
            ModelObserver.DetachFrom(shown);
            shown = lure;
            ModelObserver.Observe(lure, ShowHint);
        }
        ShowHint();
    }

    void ShowHint()
    {
        ViewModel.LureHintText = shown!.Limit.UsabilityDisableReasonTextId;
        ViewModel.NotifyChanged();
    }

    /// <summary>The design may keep the album for those who have caught a few fish.</summary>
    bool HasCaughtEnough() =>
        Context.Game.PlayerManager.Player.Profile.CaughtFishAmount
            + Context.Game.FisheryManager.GetAllCompletedBossQuestCount()
        >= LiveContent.GetAbOption("minCaughtFishToShowLure", 0);

    void OpenAlbum() => Context.ChangeState<LuresAlbumWindowState, LuresAlbumWindowModel>(new(startFromTop: false));
}

static class LuresAlbumButtonLayout
{
    public static readonly Template<LuresAlbumButtonView> Element = new(
        "main-screen/lures-album",
        ui =>
        {
            ui.Place(Centre(300, 400));
            var card = ui.Put(LureCards.Card, Centre(CardParts.Width, CardParts.Height));
            card.Node.Euler = new(0, 0, 4);
            ui.Guide("album", "tutorial.album", Spot(0, 1, 470, 130).Up(150));
            ui.Guide("lures", "tutorial.lures", Spot(0, 1, 470, 130).Up(150))
                .Follow(() => BringsMostNewFish(card.Model?.LureModel) ? null : ui);
            var hint = ui.Panel(Spot(.5f, .5f, 230, 84), Skin.Small with { Radius = 20 }).Node;
            return new()
            {
                LureCardMainView = card,
                lureHintGo = hint,
                lureHintText = hint.Text(Fill.Inset(12, 6, 12, 6), Skin.Text.Small with { Wrap = true }),
            };
        }
    );

    static bool BringsMostNewFish(LureModel? lure) =>
        lure is not null
        && Game.Instance.FisheryManager.CurrentFisheryModel is { } water
        && LuresAlbumLayout.BringsMostNewFish(lure, water.PlayerLures);
}
