using Tarnhook.Content;
using Tarnhook.Features.HappyHours;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.Village;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>A fish in all its colours, and the baits that bring them.</summary>
public sealed class FishVariantsState
    : BaseWindowState<FishVariantsState, FishVariantsController, FishVariantsView, FishVariantsModel, VillageContext>;

/// <inheritdoc cref="FishVariantsState"/>
public sealed class FishVariantsController : BaseMainController<FishVariantsView, FishVariantsModel, VillageContext>
{
    readonly BaitsPanelController baitsPanelController = new();
    readonly UpdatableModel<CaughtFishVariantModel?> selectedVariant = new(null);

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(baitsPanelController, View.baitsPanelView, Model, Context);
        selectedVariant.Value = Model.SelectedFishVariantOnEntry ?? Model.CaughtFishVariants.FirstOrDefault();
        Model.AppliedHappyHourId = Context.Game.HappyHoursManager.TryGetCompatibleModelId(
            Model.LureModel,
            HappyHourBonusType.VARIANT
        );
        View.ShowHappyHour(Model.AppliedHappyHourId.Length > 0);
        if (Model.LureModel.Fish?.Fishery is { } water)
            View.background.Show(water.AlbumMaterialProperties);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(selectedVariant, OnSelectedVariantChanged);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.VariantClicked, Choose);
        Dispatcher.RegisterEvent(
            View.happyHoursButton.OnClick,
            () => Context.Game.HappyHoursManager.OpenHappyHoursHub(Model.AppliedHappyHourId)
        );
    }

    /// <summary>The bait that brings it comes along; until then it is the one that the player uses.</summary>
    void Choose(CaughtFishVariantModel variant)
    {
        selectedVariant.Value = variant;
        if (variant.RecommendedBait is { } bait)
            baitsPanelController.Select(bait);
    }

    void OnSelectedVariantChanged(CaughtFishVariantModel? variant)
    {
        if (variant is null)
            return;
        var fish = Model.LureModel.Fish!;
        View.Show(Model.CaughtFishVariants, variant, GetFishRecord(fish.Id));
    }

    string GetFishRecord(string fishId) =>
        Phrasel.GetPhrasel(
            "events.points",
            $"{Context.Game.PlayerManager.Player.Profile.GetFishRecord(fishId)?.Points ?? 0:N0}"
        );
}

/// <inheritdoc cref="FishVariantsState"/>
public sealed class FishVariantsView : TkMainView<FishVariantsModel>
{
    public required ModelDisplay fishModel;
    public required CanvasGroup fishGroup;
    public required Label fishNameText;
    public required Label bestScoreText;
    public required LoadableImage recommendedBaitIcon;
    public required Label recommendedBaitText;
    public required ViewContainer viewContainer;
    public required BaitsPanelView baitsPanelView;
    public required TkButton happyHoursButton;
    public required LuresAlbumBackgroundView background;

    /// <summary>Puts the baits away, so that the fish has the room for itself.</summary>
    public required TkButton togglePanelButton;

    FishModelRenderer swimming = null!;
    bool isPanelOpen = true;
    float? panelHome;
    float? fishHome;

    public OrderedDelegate<CaughtFishVariantModel> VariantClicked { get; } = new();

    protected override void WhenBuilt()
    {
        base.WhenBuilt();
        swimming = Node.Add(
            new FishModelRenderer
            {
                Fish = fishModel,
                Group = fishGroup,
                Distance = 500,
            }
        );
        background.OnBackgroundAmbientColorChanged.Add(swimming.SetAmbientColor);
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(togglePanelButton.OnClick, ToggleBaitsPanel);
    }

    void ToggleBaitsPanel()
    {
        var panel = baitsPanelView.Node;
        (panelHome, fishHome) = (panelHome ?? panel.AnchoredPosition.X, fishHome ?? fishGroup.Node.AnchoredPosition.X);
        isPanelOpen = !isPanelOpen;
        float away =
            isPanelOpen ? 0
            : Node.IsMirrored ? -1
            : 1;
        Sequence.Run(
            this,
            Step.Anchored(panel, new(panelHome.Value + away * (panel.Size.X + 80), 0), .26f, Curve.EaseInOut),
            Step.Join(
                Step.Anchored(
                    fishGroup.Node,
                    fishGroup.Node.AnchoredPosition with
                    {
                        X = fishHome.Value + away * panel.Size.X / 2,
                    },
                    .26f,
                    Curve.EaseInOut
                )
            )
        );
        togglePanelButton.Node.Scale = new(isPanelOpen ? 1 : -1, 1, 1);
    }

    public void ShowHappyHour(bool isOn) => happyHoursButton.Node.Active = isOn;

    public void Show(List<CaughtFishVariantModel> all, CaughtFishVariantModel chosen, string best)
    {
        var fish = chosen.Lure.Fish!;
        fishNameText.Text = fish.GetName(chosen.Variant.Id);
        bestScoreText.Text = best;
        recommendedBaitIcon.Setup(chosen.RecommendedBait?.Icon.ToDefaultEntry());
        recommendedBaitText.Text = chosen.RecommendedBait is { } bait
            ? Phrasel.GetPhrasel(LiveContent.GetBait(bait.Id)!.TranslationId)
            : "";
        swimming.Setup(
            chosen.Variant.Model?.ToDefaultEntry(),
            chosen.CaughtAmount > 0 ? ModelLook.Shown : ModelLook.Misty,
            FishPaint.Of(fish, chosen.Variant)
        );
        viewContainer.Setup(
            new TkUniformListAdapter<CaughtFishVariantModel>(CaughtFishVariantView.Card, all).WithAction(element =>
            {
                var card = (CaughtFishVariantView)element;
                card.Selected = VariantClicked.Invoke;
                card.IsSelected = card.Model == chosen;
            })
        );
    }

    [Window(typeof(FishVariantsState))]
    public static readonly Template<FishVariantsView> Window = new(
        "fish/variants",
        ui =>
        {
            var frame = ui.FullWindow("variants.title");
            var background = ui.Add(new LuresAlbumBackgroundView { Water = frame.Ground });
            var room = frame.Room;
            var group = room.Group(Fill.Inset(110, 150, 810, 380));
            var small = Skin.Text.Value.Sized(30).ToLeft.Edged();
            var about = room.Child(Spot(0, 1, 340, 116), "Best");
            about.Phrase(Top(40).Inset(24, 14, 24, 0), small, "variants.best");
            var bait = room.Child(Spot(0, 1, 440, 116).Inset(340, 0, 0, 0), "Bait");
            bait.Phrase(Top(40).Inset(118, 14, 20, 0), small, "variants.bait");
            return new()
            {
                closeButton = frame.Close,
                background = background,
                togglePanelButton = room.RoundButton(Spot(1, 1, 84, 84).Inset(0, 116, 716, 0), "right").Once(),
                fishGroup = group,
                fishModel = group.Model(Fill),
                fishNameText = room.Text(Bottom(70).Inset(0, 0, 700, 0).Up(286), Skin.Text.Title.Edged()),
                bestScoreText = about.Text(
                    Bottom(60).Inset(24, 0, 24, 0).Up(6),
                    Skin.Text.Title.Sized(52).ToLeft.Edged()
                ),
                recommendedBaitIcon = bait.Image(Left(100).High(100).Inset(6, 0, 0, 0)),
                recommendedBaitText = bait.Text(
                    Bottom(60).Inset(118, 0, 20, 0).Up(6),
                    Skin.Text.Heading.ToLeft.Edged()
                ),
                viewContainer = room.List(Bottom(264).Inset(0, 0, 700, 0), Flow.Right(22).InMiddle()),
                baitsPanelView = BaitsPanelView.In(room.Panel(Right(660), Skin.Timber)),
                happyHoursButton = room.RoundButton(Spot(1, 1, 84, 84).Inset(0, 16, 716, 0), "timer"),
            };
        }
    )
    {
        Open = Examples.In(game =>
        {
            game.BaitManager.DebugAddAllBaits(12);
            MainThread.Forget(game.FishVariantManager.ShowVariantsForFish("perch"));
        }),
    };
}

/// <summary>One of the colours of a fish.</summary>
public sealed class CaughtFishVariantView : BaseElement<CaughtFishVariantModel>
{
    public required TkButton selectButton;
    public required LoadableImage fishIcon;
    public required LoadableImage badgeIcon;
    public required Label caughtAmountText;
    public required CanvasGroup picture;
    public required Node ring;

    public Action<CaughtFishVariantModel>? Selected { get; set; }

    public bool IsSelected
    {
        set => ring.Active = value;
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(selectButton.OnClick, () => Selected?.Invoke(Model));
    }

    protected override void OnModelChanged(CaughtFishVariantModel? oldModel, CaughtFishVariantModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        fishIcon.Setup(newModel.Variant.Icon?.ToDefaultEntry());
        badgeIcon.Setup(newModel.Variant.Badge.ToDefaultEntry());
        picture.Alpha = newModel.CaughtAmount > 0 ? 1 : .45f;
        caughtAmountText.Text = Phrasel
            .GetPhrasel("fish_variant_caught_count")
            .Replace("{X}", $"{newModel.CaughtAmount}", StringComparison.Ordinal);
    }

    public static readonly Template<CaughtFishVariantView> Card = new(
        "fish/variant",
        ui =>
        {
            ui.Place(Centre(300, 256));
            var tile = ui.Button(Fill.Inset(4, 4, 4, 8), Colour.White with { A = 0 });
            var ring = tile.ChosenRim();
            var picture = tile.Group(Fill.Inset(-4, -20, -4, 16));
            return new()
            {
                selectButton = tile,
                picture = picture,
                fishIcon = picture.Image(Fill),
                badgeIcon = tile.Image(Spot(0, 1, 60, 60).Inset(12, 12, 0, 0)),
                caughtAmountText = tile.Text(Bottom(42).Inset(10, 0, 10, 0).Up(10), Skin.Text.Value.Sized(30).Edged()),
                ring = ring.Node,
            };
        }
    );
}
