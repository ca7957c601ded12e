/*
 * Shows how a fight for a wanted monster ended, in one of two windows. After a catch, the success
 * window compares the caught monster with the target and shows either a line for the right one or
 * the name and icon of the one that was looked for. The catch itself belongs to the fishing scene,
 * which the controller links to the player's drags and lets celebrate only for the right monster.
 * When nothing was caught, the fail window shows the monster that got away, as its known model or
 * as its shape.
 */
using Tarnhook.Content;
using Tarnhook.Fishing.Fight;
using Tarnhook.Localization;
using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Monsters;

/// <summary>What was caught, and what was looked for.</summary>
public sealed record StandaloneMonsterMinigameResultModel(MonstersMinigameModel MinigameModel, string MinigameId)
    : IModel
{
    /// <summary>
    /// Read from the minigame model each time, while Target is looked up once, when the record is
    /// built.
    /// </summary>
    public MonsterContentModel Caught => MinigameModel.Monster;
    /// <summary>
    /// The minigame id leads to the monster content, and its TargetMonsterId to the monster. A copy
    /// made using "with" and another MinigameId would keep the old Target, since the initializer
    /// does not run again.
    /// </summary>
    public MonsterContentModel Target { get; } =
        LiveContent.GetMonster(LiveContent.GetMonsterStandaloneMinigameContentModel(MinigameId).TargetMonsterId);
    /// <summary>
    /// Compares ids, not objects. If "a" was looked for and "b" hangs on the line, this is false,
    /// although the fight itself was won.
    /// </summary>
    public bool IsSuccess => Caught.Id == Target.Id;
}

/// <summary>A monster hangs on the line: the right one, or another.</summary>
public sealed class StandaloneMonsterMinigameSuccessWindowState
    : OutcomeWindowState<
        StandaloneMonsterMinigameSuccessWindowState,
        StandaloneMonsterMinigameSuccessController,
        StandaloneMonsterMinigameSuccessView,
        StandaloneMonsterMinigameResultModel,
        MonstersContext
    >
{
    /// <summary>
    /// Goes the same way as the close button, so that the catch is left through LeaveCatch in both
    /// cases.
    /// </summary>
    public override void OnNativeBackButtonClicked() => Controller.Leave();
}

/// <inheritdoc cref="StandaloneMonsterMinigameSuccessWindowState"/>
public sealed class StandaloneMonsterMinigameSuccessController
    : BaseController<StandaloneMonsterMinigameSuccessView, StandaloneMonsterMinigameResultModel, MonstersContext>
{
    /// <summary>
    /// Public because the window state calls it for the back button, while the dispatcher calls it
    /// for the close button.
    /// </summary>
    public void Leave() => Context.LeaveCatch(Model.MinigameModel);

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.CloseButtonClicked, Leave);
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        // Played for any catch; only the celebration below depends on whether it was the right
        // monster.
        Sound.PlaySoundEffect(SoundName.FISH_OUT_BONUS);
        var scene = Context.Game.FishingManager.Scene;
        // Drags in the window turn the catch in the scene, since this view holds no model of the
        // fish, just an icon of the target.
        View.fishRotationDragHandler.Setup(scene.TurnCatch);
        if (Model.IsSuccess)
            scene.Celebrate();
    }
}

/// <inheritdoc cref="StandaloneMonsterMinigameSuccessWindowState"/>
public sealed class StandaloneMonsterMinigameSuccessView : TkMainView<StandaloneMonsterMinigameResultModel>
{
    public required PhraselText caughtFishNamePhrasel;
    public required PhraselText targetFishNamePhrasel;
    public required LoadableImage fishIcon;
    public required FishRotationDragHandler fishRotationDragHandler;

    [States("on", "off")]
    public required TarnhookStateSwitch isSuccessStateSwitch;

    protected override void OnModelChanged(
        StandaloneMonsterMinigameResultModel? oldModel,
        StandaloneMonsterMinigameResultModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        caughtFishNamePhrasel.Setup(newModel.Caught.FishNamePhraselId);
        targetFishNamePhrasel.Setup(newModel.Target.FishNamePhraselId);
        // The icon is that of the target, not of the catch. It sits in the block that appears only
        // when another monster was caught.
        fishIcon.Setup(newModel.Target.Icon.ToDefaultEntry());
        // Chooses between the two nodes tied to the switch in the template: "on" for the right
        // monster, "off" for another.
        isSuccessStateSwitch.Show(newModel.IsSuccess);
    }

    [Window(typeof(StandaloneMonsterMinigameSuccessWindowState), ShowFishery = true, Toasts = ToastMode.BLOCK)]
    public static readonly Template<StandaloneMonsterMinigameSuccessView> Window = new(
        "monsters/found",
        ui =>
        {
            ui.Place(Fill);
            var fish = ui.Child(Left(960), "Monster");
            // The drag handler is added to this same node below, so the area for turning the fish
            // is the left 960 units, beside the panel.
            fish.Add(new HitBox());
            var panel = ui.Stage().Panel(Centre(780, 560).Along(450), Skin.Panel with { Radius = 38 });
            panel.Ribbon(Top(76).Wide(520).Up(40), "monsters.won");
            var found = panel.Phrase(Centre(660, 120).Up(-30), Skin.Text.Heading.In(Skin.Sun), "monsters.seek.found");
            // This line and the "Looked for" block share the same spot in the panel. The switch
            // shows one of them at a time; without it they would overlap.
            var other = panel.Child(Centre(660, 190).Up(-30), "Looked for");
            other.Phrase(Top(60).Inset(190, 10, 0, 0), Skin.Text.Body.ToLeft, "monsters.seek.other");
            return new()
            {
                closeButton = panel.Button(Bottom(96).Wide(420).Up(36), Skin.Gold, "hunt.on", "right").AsMain(),
                caughtFishNamePhrasel = panel.Phrase(Top(84).Inset(40, 0, 40, 0).Up(-70), Skin.Text.Title.Sized(64)),
                fishIcon = other.Image(Left(170).High(150)),
                targetFishNamePhrasel = other.Phrase(Top(70).Inset(190, 74, 0, 0), Skin.Text.Heading.ToLeft),
                isSuccessStateSwitch = ui.Child().Switch("on", "off").Show(found.Node, "on").Show(other, "off"),
                fishRotationDragHandler = fish.Add(new FishRotationDragHandler()),
            };
        }
    )
    {
        Open = MonsterExamples.Found,
    };
}

/// <summary>Whatever it was, it has got away.</summary>
public sealed class StandaloneMonsterMinigameFailWindowState
    : OutcomeWindowState<
        StandaloneMonsterMinigameFailWindowState,
        StandaloneMonsterMinigameFailController,
        StandaloneMonsterMinigameFailView,
        MonstersMinigameModel,
        MonstersContext
    >;

/// <inheritdoc cref="StandaloneMonsterMinigameFailWindowState"/>
public sealed class StandaloneMonsterMinigameFailController
    : BaseMainController<StandaloneMonsterMinigameFailView, MonstersMinigameModel, MonstersContext>
{
    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        Sound.PlaySoundEffect(SoundName.FAIL_WINDOW);
    }
}

/// <inheritdoc cref="StandaloneMonsterMinigameFailWindowState"/>
public sealed class StandaloneMonsterMinigameFailView : TkMainView<MonstersMinigameModel>
{
    public required GroundFace water;
    public required ModelDisplay infoGraphicImage;

    protected override void OnModelChanged(MonstersMinigameModel? oldModel, MonstersMinigameModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        water.ShowHomeOf(newModel.Monster);
        // The known model is preferred. If Known is null, or has no FishModel, the monster's shape
        // is shown instead, so there is a picture in either case.
        infoGraphicImage.Show(
            newModel.Monster,
            newModel.Known?.FishModel ?? newModel.Monster.ShapeAsset.ToDefaultEntry()
        );
    }

    [Window(typeof(StandaloneMonsterMinigameFailWindowState), ShowFishery = true, Toasts = ToastMode.BLOCK)]
    public static readonly Template<StandaloneMonsterMinigameFailView> Window = new(
        "monsters/gone",
        ui =>
        {
            // The face passed here is what popup.Face hands to the view as water, which
            // OnModelChanged then fills with the monster's home.
            var popup = ui.PopupWindow(Centre(900, 700), "monsters.lost", face: Ground.CutWater);
            popup.Phrase(Bottom(80).Inset(60, 0, 60, 0).Up(140), Skin.Text.Body, "monsters.seek.gone");
            // The foot button presses the popup's own close button, so both leave by one path and
            // the controller needs no handler for a second button.
            popup.FootButton(Skin.Gold, "hunt.on").AsMain().OnClick.AddListener(popup.Close.Press);
            return new()
            {
                closeButton = popup.Close,
                water = popup.Face!,
                infoGraphicImage = popup.Child(Centre(620, 310).Up(84), "Monster").Add(new ModelDisplay()),
            };
        }
    )
    {
        Open = MonsterExamples.Gone,
    };
}
