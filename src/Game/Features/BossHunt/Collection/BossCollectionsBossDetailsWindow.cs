using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.BossHunt;

/// <summary>A boss that the player has caught, and his best with it.</summary>
public sealed class BossCollectionsBossDetailsWindowState
    : BaseWindowState<
        BossCollectionsBossDetailsWindowState,
        BossCollectionsBossDetailsController,
        BossCollectionsBossDetailsWindow,
        BossCollectionsBossDetailsWindowModel,
        TarnhookContext
    >;

/// <inheritdoc cref="BossCollectionsBossDetailsWindowState"/>
public sealed class BossCollectionsBossDetailsController
    : BaseMainController<BossCollectionsBossDetailsWindow, BossCollectionsBossDetailsWindowModel, TarnhookContext>;

/// <inheritdoc cref="BossCollectionsBossDetailsWindowState"/>
public sealed record BossCollectionsBossDetailsWindowModel(
    BossHuntBossContentModel Boss,
    BossCollectionEntryModel CollectionEntry
) : IModel;

/// <inheritdoc cref="BossCollectionsBossDetailsWindowState"/>
public sealed class BossCollectionsBossDetailsWindow : TkMainView<BossCollectionsBossDetailsWindowModel>
{
    public required GroundFace background;
    public required BossDisplay fishModelRenderer;
    public required PhraselText bossNameText;
    public required PhraselText storyText;
    public required Label weightText;
    public required Label scoreText;
    public required Label timesCaughtText;

    protected override void OnModelChanged(
        BossCollectionsBossDetailsWindowModel? oldModel,
        BossCollectionsBossDetailsWindowModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        var (boss, entry) = (newModel.Boss, newModel.CollectionEntry);
        background.Show(boss.Background);
        fishModelRenderer.Show(boss);
        bossNameText.Setup(boss.NameId);
        storyText.Setup(boss.Description);
        weightText.Text = Phrasel.Values.WeightConverter.Convert(entry.BestWeight);
        scoreText.Text = $"{entry.BestFinalScore:N0}";
        timesCaughtText.Text = $"{entry.TotalCaught}";
    }

    [Window(typeof(BossCollectionsBossDetailsWindowState))]
    public static readonly Template<BossCollectionsBossDetailsWindow> Window = new(
        "bosses/boss",
        ui =>
        {
            ui.Place(Fill);
            var water = ui.Ground(Fill, Ground.CutWater);
            var stage = ui.Stage();
            var boss = stage.Boss(Centre(1200, 660).Up(30));
            var panel = stage.Panel(Bottom(230).Wide(1500).Up(36), Skin.Panel);
            return new()
            {
                background = water,
                fishModelRenderer = boss,
                closeButton = stage.RoundButton(Spot(0, 1, 80, 80).Inset(28, 26, 0, 0), "back"),
                bossNameText = stage.Phrase(Top(110).Wide(1200).Up(-40), Skin.Text.FishName.Edged()),
                storyText = panel.Phrase(Fill.Inset(40, 24, 560, 24), Skin.Text.Body.ToLeft),
                weightText = Line(panel, 0, "weight", "bosses.weight"),
                scoreText = Line(panel, 1, "star", "bosses.score"),
                timesCaughtText = Line(panel, 2, "trophy", "bosses.times"),
            };
        }
    )
    {
        Open = Examples.In(BossHuntExamples.OpenBoss),
    };

    static Label Line(INode panel, int index, string icon, string key)
    {
        var line = panel.Child(Spot(1, 1, 490, 60).Inset(0, 24 + 62 * index, 30, 0), key);
        line.Icon(Left(46).High(46), icon);
        line.Phrase(Fill.Inset(62, 0, 200, 0), Skin.Text.Label.ToLeft, key);
        return line.Text(Right(200), Skin.Text.Value.ToRight);
    }
}
