using Tarnhook.Content;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Duels;

/// <summary>The fish that count are shown, while the player is taken to their water.</summary>
public sealed class SkirmishFishPresentationWindowState
    : BaseWindowState<
        SkirmishFishPresentationWindowState,
        SkirmishFishPresentationController,
        SkirmishFishPresentationWindow,
        SkirmishModel,
        DuelsContext
    >,
        ISkirmishState
{
    /// <summary>There is no way back from somebody who waits.</summary>
    protected override bool CloseOnNativeBackButtonClicked => Context.Game.SkirmishManager.CurrentSkirmish is null;
}

/// <inheritdoc cref="SkirmishFishPresentationWindowState"/>
public sealed class SkirmishFishPresentationController
    : BaseMainController<SkirmishFishPresentationWindow, SkirmishModel, DuelsContext>
{
    readonly List<LureCardController> cards = [];
    TimerTask? next;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        foreach (var (lure, slot) in Model.Lures.Zip(View.fishElements))
        {
            var card = new LureCardController();
            cards.Add(card);
            card.SetPreviewMode(true);
            card.SetShowNewAsLocked(true);
            SetupChild(card, slot.card, lure);
        }
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        View.Reveal();
        next = TimerTask.Create(Travel, "SkirmishFishPresentationWindowStateTimer", this);
        next.Schedule(Math.Max(.1f, LiveContent.SurvivalSkirmishSettings.FishPresentationTime));
    }

    protected override void OnReleaseState()
    {
        base.OnReleaseState();
        next?.Cancel();
    }

    /// <summary>When the journey fails the match begins all the same, with what is there.</summary>
    void Travel()
    {
        Context.Game.OwnLureManager.Keep();
        var lure = Model.LuresToShow.FirstOrDefault();
        void Start() => Context.Game.LureManager.RequestEquipLure(lure?.Id ?? "", true, Begin, Begin);
        Context.Game.FisheryManager.ChangeFisheryAndDownloadAssets(
            Model.Fishery!.Id,
            lure is null ? Begin : Start,
            Begin
        );
    }

    void Begin()
    {
        if (Status == Status.Destroyed)
            return;
        Context.Uncover<ISkirmishState>();
        Context.ChangeState<SkirmishMainscreenWindowState, MatchOfTwo>(Model, ChangeStateFlag.Replace);
    }
}

/// <inheritdoc cref="SkirmishFishPresentationWindowState"/>
public sealed class SkirmishFishPresentationWindow : BaseMainView<SkirmishModel>
{
    public required IReadOnlyList<DuelFishElement> fishElements;
    public required PhraselText fisheryName;
    public required GroundFace water;

    protected override void OnModelChanged(SkirmishModel? oldModel, SkirmishModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        fisheryName.Setup(newModel.Fishery!.NoNumberTranslationId);
        water.Show(newModel.Fishery.SmallIcon);
        DuelFishElement.Line(fishElements, newModel.Lures.Count);
        foreach (var (lure, element) in newModel.Lures.Zip(fishElements))
            element.Show(lure.Fish!, newModel.Player.Card.Profile!);
    }

    /// <summary>One after the other.</summary>
    public void Reveal()
    {
        List<Step> steps = [];
        foreach (var element in fishElements.Where(each => each.Node.Active))
        {
            float size = element.Node.Scale.X;
            element.Node.Scale = new(.001f, .001f, 1);
            steps.AddRange(
                Step.Wait(.2f),
                Step.Call(() => Sound.PlaySoundEffect(SoundName.BOOSTER_CARD_REVEAL)),
                Step.Scale(element, size, .4f, Curve.OutBack)
            );
        }
        Sequence.Run(this, [.. steps]);
    }

    [Window(typeof(SkirmishFishPresentationWindowState))]
    public static readonly Template<SkirmishFishPresentationWindow> Window = new(
        "duels/skirmish-fish",
        ui =>
        {
            ui.Place(Fill);
            var water = ui.Ground(Fill, Ground.CutWater);
            water.Line = .155f;
            var stage = ui.Stage();
            var fish = Enumerable.Range(0, DuelFishElement.Most).Select(_ => DuelFishElement.Build(stage)).ToList();
            stage.Phrase(Top(90).Inset(200, 16, 200, 0), Skin.Text.Title.Edged(), "skirmish.fish");
            return new()
            {
                water = water,
                fishElements = fish,
                fisheryName = stage.Phrase(Top(56).Inset(200, 100, 200, 0), Skin.Text.Heading.Edged().In(Skin.Sun)),
            };
        }
    )
    {
        Open = Examples.Window<SkirmishFishPresentationWindowState, SkirmishModel>(MatchExamples.Skirmish),
    };
}
