using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.BossHunt;

/// <summary>A boss: his best with it, or, while he has never caught it, where and when it is met.</summary>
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
    : BaseMainController<BossCollectionsBossDetailsWindow, BossCollectionsBossDetailsWindowModel, TarnhookContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.nextHunt.Chosen, Context.Game.EventManager.OpenEventWindow);
    }
}

/// <inheritdoc cref="BossCollectionsBossDetailsWindowState"/>
public sealed record BossCollectionsBossDetailsWindowModel(
    BossHuntBossContentModel Boss,
    BossCollectionEntryModel CollectionEntry
) : IModel
{
    /// <summary>None where nobody knows of one.</summary>
    public BossHuntEventModel? NextHunt { get; init; }

    /// <summary>Hunts take turns, and each has its own bosses.</summary>
    public bool IsItsTurn => NextHunt?.BossHuntModel.SectionModels.Any(each => each.FeaturedBossId == Boss.Id) == true;

    /// <summary>The water that it shares with other fish.</summary>
    public string? Home =>
        Game
            .Instance.FisheryManager.AllFisheries.FirstOrDefault(water =>
                Boss.Background.IsValid
                && water.SmallIcon?.DefaultModel.BundleName == Boss.Background.DefaultModel.BundleName
            )
            ?.FisheryTranslatedNameWithoutNumber;
}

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

    /// <summary>What he has done with it.</summary>
    public required Node records;

    /// <summary>In their place while he has yet to catch it.</summary>
    public required Node way;
    public required Label homeText;
    public required NextHuntElement nextHunt;
    public required Node laterHunt;

    protected override void OnModelChanged(
        BossCollectionsBossDetailsWindowModel? oldModel,
        BossCollectionsBossDetailsWindowModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        var (boss, entry) = (newModel.Boss, newModel.CollectionEntry);
        background.Show(boss.Background);
        (records.Active, way.Active) = (entry.IsCompleted, !entry.IsCompleted);
        if (entry.IsCompleted)
            fishModelRenderer.Show(boss);
        else
            fishModelRenderer.Show(boss, isKnown: false, paint: null);
        bossNameText.Setup(entry.IsCompleted ? boss.NameId : "bosses.unknown");
        storyText.Setup(entry.IsCompleted ? boss.Description : "bosses.unknown.about");
        homeText.Node.Parent!.Active = newModel.Home is not null;
        homeText.Text = newModel.Home ?? "";
        nextHunt.Show(newModel.IsItsTurn ? newModel.NextHunt : null);
        laterHunt.Active = newModel is { NextHunt: not null, IsItsTurn: false };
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
            var records = panel.Child(Right(520), "Records");
            var way = panel.Child(Right(520), "Way");
            var home = way.Child(Top(60).Inset(0, 0, 30, 0).Up(-24), "Home");
            home.Icon(Left(46).High(46), "map");
            var later = way.Phrase(Bottom(92).Inset(62, 0, 30, 0).Up(24), Skin.Text.Body.ToLeft, "bosses.later");
            return new()
            {
                background = water,
                fishModelRenderer = boss,
                closeButton = stage.RoundButton(Spot(0, 1, 80, 80).Inset(28, 26, 0, 0), "back"),
                bossNameText = stage.Phrase(Top(110).Wide(1200).Up(-40), Skin.Text.FishName.Edged()),
                storyText = panel.Phrase(Fill.Inset(40, 24, 560, 24), Skin.Text.Body.ToLeft),
                weightText = Line(records, 0, "weight", "bosses.weight"),
                scoreText = Line(records, 1, "star", "bosses.score"),
                timesCaughtText = Line(records, 2, "trophy", "bosses.times"),
                records = records,
                way = way,
                homeText = home.Text(Fill.Inset(62, 0, 0, 0), Skin.Text.Value.ToLeft),
                nextHunt = way.Put(NextHuntElement.Line, Bottom(92).Inset(0, 0, 30, 0).Up(24)),
                laterHunt = later.Node,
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
