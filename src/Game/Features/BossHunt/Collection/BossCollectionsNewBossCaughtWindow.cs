using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.BossHunt;

/// <summary>A boss that was never caught before, and the page where its place is.</summary>
public sealed class BossCollectionsNewBossCaughtWindowState
    : BaseWindowState<
        BossCollectionsNewBossCaughtWindowState,
        BossCollectionsNewBossCaughtController,
        BossCollectionsNewBossCaughtWindow,
        BossCollectionsNewBossCaughtWindowModel,
        TarnhookContext
    >;

/// <inheritdoc cref="BossCollectionsNewBossCaughtWindowState"/>
public sealed class BossCollectionsNewBossCaughtController
    : BaseMainController<BossCollectionsNewBossCaughtWindow, BossCollectionsNewBossCaughtWindowModel, TarnhookContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.OnGoToCollection, GoTo);
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        Sound.PlaySmall("boss-new");
        View.PlayWindowAnimation();
    }

    /// <summary>Back from the album one is in the hunt again, not here.</summary>
    async Task GoTo(BossCollectionModel collection)
    {
        var context = Context;
        if (context.Game.BossCollectionManager.OpenBossCollectionWindow(null, true, collection) is { } album)
            await album.WaitForClose();
        context.PopManyStates(state => state is not BossCollectionsNewBossCaughtWindowState);
    }
}

/// <inheritdoc cref="BossCollectionsNewBossCaughtWindowState"/>
public sealed record BossCollectionsNewBossCaughtWindowModel(
    BossCollectionModel Collection,
    BossHuntBossContentModel Boss
) : IModel;

/// <inheritdoc cref="BossCollectionsNewBossCaughtWindowState"/>
public sealed class BossCollectionsNewBossCaughtWindow : TkMainView<BossCollectionsNewBossCaughtWindowModel>
{
    public required GroundFace background;
    public required BossDisplay fishModelRenderer;
    public required PhraselText bossNameText;
    public required PhraselText bossDescriptionText;
    public required BossCollectionSimpleButtonElement collectionElement;
    public required TkButton goToCollectionButton;
    public required Node ribbon;
    public required Particles confetti;

    public OrderedDelegate<BossCollectionModel> OnGoToCollection { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(goToCollectionButton.OnClick, () => OnGoToCollection.Invoke(Model.Collection));
    }

    protected override void OnModelChanged(
        BossCollectionsNewBossCaughtWindowModel? oldModel,
        BossCollectionsNewBossCaughtWindowModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        background.Show(newModel.Boss.Background);
        fishModelRenderer.Show(newModel.Boss);
        bossNameText.Setup(newModel.Boss.NameId);
        bossDescriptionText.Setup(newModel.Boss.Description);
        collectionElement.Setup(newModel.Collection);
        collectionElement.Clicked = OnGoToCollection.Invoke;
    }

    public void PlayWindowAnimation()
    {
        if (!Model.Boss.DisableNewBossCaughtWindowModelAnimation)
            fishModelRenderer.Swimming.ShowFuse();
        Sequence.Run(
            ribbon,
            Step.Scale(ribbon, .2f, 0),
            Step.Scale(ribbon, 1, .4f, Curve.OutBack),
            Step.Call(confetti.Play)
        );
    }

    [Window(typeof(BossCollectionsNewBossCaughtWindowState))]
    public static readonly Template<BossCollectionsNewBossCaughtWindow> Window = new(
        "bosses/new-boss",
        ui =>
        {
            ui.Place(Fill);
            var water = ui.Ground(Fill, Ground.CutWater);
            var stage = ui.Stage();
            var boss = stage.Boss(Centre(1160, 640).Up(40));
            var ribbon = stage.Child(Top(90).Wide(640).Up(-50), "New");
            ribbon.Ribbon(Fill, "boss.new");
            var panel = stage.Panel(Bottom(260).Wide(1620).Up(30), Skin.Panel);
            return new()
            {
                background = water,
                fishModelRenderer = boss,
                ribbon = ribbon,
                confetti = stage
                    .Child(Top(10).Wide(10).Up(-100))
                    .Add(
                        new Particles
                        {
                            Burst = 90,
                            Life = 1.7f,
                            Speed = 1100,
                            Spread = 200,
                            Gravity = 1300,
                            From = Skin.Sun,
                            To = Skin.Red.Light with { A = 0 },
                        }
                    ),
                closeButton = panel.Button(Spot(1, 0, 330, 90).Inset(0, 0, 36, 30), Skin.Blue, "hunt.on"),
                goToCollectionButton = panel.Button(Spot(1, 1, 330, 90).Inset(0, 36, 36, 0), Skin.Gold, "bosses.open"),
                bossNameText = panel.Phrase(Top(76).Inset(440, 0, 400, 0).Up(-18), Skin.Text.Title.ToLeft),
                bossDescriptionText = panel.Phrase(Fill.Inset(440, 100, 400, 20), Skin.Text.Body.Sized(30).ToLeft),
                collectionElement = panel.Put(BossCollectionSimpleButtonElement.Card, Left(380).High(200).Along(34)),
            };
        }
    )
    {
        Open = Examples.In(BossHuntExamples.CatchNew),
    };
}
