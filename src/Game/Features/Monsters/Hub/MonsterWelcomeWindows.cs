using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Monsters;

/// <summary>Welcomes whoever comes to a water of monsters for the first time, with some tickets.</summary>
public sealed class MonsterFistEnterWindowState
    : BaseWindowState<
        MonsterFistEnterWindowState,
        MonsterFistEnterWindowController,
        MonsterFirstEnterWindow,
        MonsterSpotModel,
        MonstersContext
    >
{
    /// <summary>It ends with the welcome, if there is one.</summary>
    public override void OnNativeBackButtonClicked() => Controller.Leave();
}

/// <inheritdoc cref="MonsterFistEnterWindowState"/>
public sealed class MonsterFistEnterWindowController
    : BaseMainController<MonsterFirstEnterWindow, MonsterSpotModel, MonstersContext>
{
    readonly RewardListController rewards = new();
    bool isClaimed,
        wasRefused;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        var welcome = LiveContent.GetReward(Model.Content.WelcomePopupSettings.WelcomeRewardId);
        SetupChild(
            rewards,
            View.rewards,
            SetRewards.List(
                View.rewards,
                welcome is null ? [] : ModelHandlers.PackModelHandlerInstance.Convert(welcome)
            )
        );
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.claimRewardButton.OnClick, ClaimReward);
    }

    public void Leave()
    {
        if (wasRefused)
            Context.GoBackToPreviousState();
        else
            MainThread.Forget(ClaimReward(), isPressed: true);
    }

    /// <summary>However it is left, the player has been here.</summary>
    async Task ClaimReward()
    {
        if (isClaimed)
            return;
        isClaimed = true;
        var game = Context.Game;
        var place = View.rewards.Node.WorldPosition;
        ClaimableRewardModel? reward;
        try
        {
            reward = await game.MonstersManager.MarkSpotAsSeen(Model.Id);
        }
        catch
        {
            // He can ask again, or go on without.
            isClaimed = false;
            wasRefused = View.CanClose = true;
            throw;
        }
        Model.AvailabilityModel.ShowFirstEnterTutorial = false;
        Context.GoBackToPreviousState();
        if (reward is not null)
            MainThread.Forget(game.ClaimableRewardManager.ClaimSeen(reward, place));
    }
}

/// <inheritdoc cref="MonsterFistEnterWindowState"/>
public sealed class MonsterFirstEnterWindow : TkMainView<MonsterSpotModel>
{
    public required PhraselText about;
    public required GroundFace water;
    public required ModelDisplay monster;
    public required RewardListView rewards;

    /// <summary>What a hunt costs, where none of it is given.</summary>
    public required LoadableImage ticket;
    public required TkButton claimRewardButton;

    protected override void OnModelChanged(MonsterSpotModel? oldModel, MonsterSpotModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        CanClose = false;
        var welcome = newModel.Content.WelcomePopupSettings;
        ticket.Node.Active = !welcome.HasReward;
        if (!welcome.HasReward)
        {
            ticket.Setup(welcome.VouchersInfoIcon.ToDefaultEntry());
            about.Setup("monsters.welcome.empty");
            claimRewardButton.Node.Below<PhraselText>()!.Setup("hunt.on");
        }
        if (newModel.AllMonstersModel.Monsters.Values.LastOrDefault()?.Content is not { } last)
            return;
        water.ShowHomeOf(last);
        monster.Show(last, last.ShapeAsset.ToDefaultEntry());
    }

    [Window(typeof(MonsterFistEnterWindowState), Size = WindowSize.POPUP)]
    public static readonly Template<MonsterFirstEnterWindow> Window = new(
        "monsters/welcome",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1000, 860), "monsters.welcome", face: Ground.CutWater);
            return new()
            {
                closeButton = popup.Close,
                water = popup.Face!,
                about = popup.Phrase(
                    Bottom(180).Inset(300, 0, 70, 0).Up(134),
                    Skin.Text.Body,
                    "monsters.welcome.about"
                ),
                monster = popup.Child(Centre(760, 400).Up(150), "Monster").Add(new ModelDisplay()),
                rewards = popup.Put(SetRewards.Element, Spot(0, 0, 180, 200).Inset(90, 0, 0, 128)),
                ticket = popup.Image(Spot(0, 0, 150, 150).Inset(105, 0, 0, 152)),
                claimRewardButton = popup.FootButton(Skin.Gold, "claim").AsMain(),
            };
        }
    )
    {
        Open = MonsterExamples.In(
            (game, spot) => game.GameStateMachine.ChangeState<MonsterFistEnterWindowState, MonsterSpotModel>(spot)
        ),
    };
}

/// <summary>Before the very first fight: what the hand has to do.</summary>
public sealed class MonsterFirstMinigameTutorialState
    : BaseWindowState<
        MonsterFirstMinigameTutorialState,
        MonsterFirstMinigameTutorialController,
        MonsterFirstMinigameTutorialWindow,
        MonsterSpotContentModel,
        MonstersContext
    >;

/// <inheritdoc cref="MonsterFirstMinigameTutorialState"/>
public sealed class MonsterFirstMinigameTutorialController
    : BaseMainController<MonsterFirstMinigameTutorialWindow, MonsterSpotContentModel, MonstersContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.onButton.OnClick, Context.GoBackToPreviousState);
    }
}

/// <inheritdoc cref="MonsterFirstMinigameTutorialState"/>
public sealed class MonsterFirstMinigameTutorialWindow : BaseMainView<MonsterSpotContentModel>
{
    public required TkButton onButton;

    [Window(typeof(MonsterFirstMinigameTutorialState), Size = WindowSize.POPUP)]
    public static readonly Template<MonsterFirstMinigameTutorialWindow> Window = new(
        "monsters/lesson",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1420, 760), "monsters.lesson", thing: "monster");
            popup.Close.Node.Active = false;
            Scene(popup, 0, "monsters.lesson.follow", .5f, ComboScene.Above);
            Scene(popup, 1, "monsters.lesson.lost", .82f, ComboScene.Beside);
            Scene(popup, 2, "monsters.lesson.strike", .5f, ComboScene.Resting);
            return new() { onButton = popup.FootButton(Skin.Red, "monsters.lesson.on").AsMain() };
        }
    )
    {
        Open = Examples.Window<MonsterFirstMinigameTutorialState, MonsterSpotContentModel>(_ =>
            LiveContent.GetMonsterSpot("jungle")
        ),
    };

    enum ComboScene
    {
        Above,
        Beside,
        Resting,
    }

    /// <summary>A little water with a shadow and the light that has to be over it.</summary>
    static void Scene(PopupPanel popup, int place, string key, float monster, ComboScene scene)
    {
        var part = popup.Child(Spot(0, 1, 420, 500).Inset(50 + 450 * place, 84, 0, 0), "Picture");
        var water = part.Ground(Top(300), Ground.Water, 24);
        water.Line = .12f;
        var pool = part.Child(Spot(0, 1, 220, 76).Inset(100, 150, 0, 0), "Light").Add(new PoolView());
        var fish = part.Picture(Centre(170, 96).Along(420 * (monster - .5f)).Up(62), "fish/knotback-shape");
        fish.Tint = Colour.White with { A = .8f };
        pool.Show(
            new(
                monster,
                .5f,
                (.2f, .08f),
                scene == ComboScene.Beside ? Fishing.Fight.ComboState.TooHigh : Fishing.Fight.ComboState.Perfect,
                scene == ComboScene.Resting,
                null
            ),
            0
        );
        part.Phrase(Bottom(180), Skin.Text.Body.Sized(34), key);
    }
}
