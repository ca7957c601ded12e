using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>A species, and everybody who has caught it.</summary>
public sealed record FishDetailedRankModel(FishContentModel Fish, SingleFishRankingModel Ranking) : IModel;

/// <summary>The ranking of one fish: the greatest catch, all others, and what each was caught with.</summary>
public sealed class FishDetailedRankWindowState
    : BaseWindowState<
        FishDetailedRankWindowState,
        FishDetailedRankController,
        FishDetailedRankWindow,
        FishDetailedRankModel,
        TarnhookContext
    >;

/// <inheritdoc cref="FishDetailedRankWindowState"/>
public sealed class FishDetailedRankController
    : BaseMainController<FishDetailedRankWindow, FishDetailedRankModel, TarnhookContext>
{
    readonly PlayerProfileController best = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        if (Model.Ranking.Best is { } first)
            SetupChild(best, View.bestPlayer, first.Player);
        var lines = Model.Ranking.Ranking;
        View.lines.Setup(List(lines));
        View.own.Setup(List([Model.Ranking.Me]));
        View.ownLine.Show([.. lines.Select(line => new RankingRowModel(line.Place, line.Player, ""))], hasLine: true);
        if (lines.Count > 0)
            View.anchor.MoveToElementImmediately(Math.Max(0, lines.ToList().IndexOf(Model.Ranking.Me)));
    }

    TkUniformListAdapter<
        FishDetailedRankLineController,
        FishDetailedRankElement,
        FishRankingEntryModel,
        TarnhookContext
    > List(IEnumerable<FishRankingEntryModel> lines) => new(this, FishDetailedRankElement.Row, lines);
}

/// <inheritdoc cref="FishDetailedRankWindowState"/>
public sealed class FishDetailedRankWindow : TkMainView<FishDetailedRankModel>
{
    public required PhraselText fishName;
    public required FishElement fish;
    public required Node bestCatch;
    public required PlayerProfileView bestPlayer;
    public required Label bestPoints;
    public required Node nobody;
    public required ViewContainer lines;
    public required ViewContainerAnchor anchor;
    public required ViewContainer own;
    public required OwnRankingLine ownLine;

    [Window(typeof(FishDetailedRankWindowState))]
    public static readonly Template<FishDetailedRankWindow> Window = new(
        "ranks/one-fish",
        ui =>
        {
            var frame = ui.FullWindow("ranks.oneFish");
            var species = frame.Room.Panel(Left(620), Skin.Panel);
            var best = species.Panel(Bottom(190).Inset(24, 0, 24, 0).Up(24), Skin.Well);
            best.Icon(Spot(0, 1, 52, 52).Inset(20, 12, 0, 0), "crown");
            best.Says(Top(52).Inset(86, 12, 20, 0), Skin.Text.Label.Sized(30).ToLeft, "ranks.greatest");
            var panel = frame.Room.Panel(Fill.Inset(644, 0, 0, 0), Skin.Panel);
            var lines = panel.List(Fill.Inset(24, 16, 24, 152), Flow.Down(10, new(0, 6, 0, 6)));
            var mine = panel.Child(Bottom(146), "Own");
            mine.Box(Top(3).Inset(32, 0, 32, 0), Colour.White with { A = .2f }).CatchesPointer = false;
            return new()
            {
                closeButton = frame.Close,
                fishName = species.Phrase(Top(80).Inset(30, 24, 30, 0), Skin.Text.Title),
                fish = species.Fish(Fill.Inset(40, 120, 40, 240)),
                bestCatch = best,
                bestPlayer = best.Put(PlayerProfileView.Row, Bottom(92).Inset(20, 0, 170, 0).Up(18)),
                bestPoints = best.Text(Spot(1, 0, 150, 92).Inset(0, 0, 24, 18), Skin.Text.Value.Sized(40).ToRight),
                nobody = panel.Says(Fill.Inset(80, 40, 80, 180), Skin.Text.Body.Sized(38), "ranks.nobody"),
                lines = lines,
                anchor = lines.Node.Add(new ViewContainerAnchor { Container = lines }),
                own = mine.List(Bottom(112).Inset(24, 0, 24, 0).Up(18), Flow.Down(0, new(0, 6, 0, 6))),
                ownLine = panel.Node.Add(
                    new OwnRankingLine
                    {
                        List = lines,
                        Line = mine,
                        Room = 136,
                    }
                ),
            };
        }
    )
    {
        Open = Examples.In(game =>
            game.FishRankingManager.OpenRanking(game.FisheryManager.CurrentFisheryModel!.ContentItem.Fish[0].Id)
        ),
    };

    protected override void OnModelChanged(FishDetailedRankModel? oldModel, FishDetailedRankModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        fishName.Setup(newModel.Fish.TranslationId);
        fish.Setup(newModel.Fish);
        FlyIn();
        var best = newModel.Ranking.Best;
        nobody.Active = best is null;
        bestCatch.Active = best is not null;
        bestPoints.Text = FishDetailedRankElement.Describe(best?.Fish.Points ?? 0);
    }

    /// <summary>From the list or the catch where it was pressed, as it were.</summary>
    void FlyIn() =>
        Sequence.Run(
            fish.icon,
            Step.Anchored(fish.icon, new(500, -120), 0),
            Step.Scale(fish.icon, .35f, 0),
            Step.Anchored(fish.icon, default, .5f, Curve.EaseOut),
            Step.Join(Step.Scale(fish.icon, 1, .5f, Curve.OutBack))
        );
}

/// <summary>One catch of the ranking, with the rod that it was made with.</summary>
public sealed class FishDetailedRankElement : BaseView<FishRankingEntryModel>
{
    public required RankingPlaceElement place;
    public required PlayerProfileView playerElement;
    public required StarRow starsPanel;

    /// <summary>For one that came in colours of its own. A press leads to all of them.</summary>
    public required FishVariantBadgeElement fishVariantBadgeElement;
    public required TkButton fishVariantButton;

    /// <summary>What the place adds to one's power.</summary>
    public required Label powerScoreBonusText;
    public required Label pointsText;
    public required RodThumbnailElement newRodThumbnail;
    public required TkButton playerButton;

    [States("on", "off")]
    public required TarnhookStateSwitch playerFrameStateSwitch;

    public static readonly Template<FishDetailedRankElement> Row = new(
        "ranks/one-fish-line",
        ui =>
        {
            ui.Place(Centre(1140, 100));
            var ground = ui.Panel(Fill, Skin.Well);
            var button = ui.Button(Fill.Inset(0, 0, 130, 0), Colour.White with { A = 0 });
            var rod = ui.SmallRod(Centre(200, 200).Along(506));
            var badge = ui.Button(Right(60).High(60).Along(-532), Colour.White with { A = 0 });
            return new()
            {
                playerButton = button,
                place = ui.Put(RankingPlaceElement.Template, Left(64).High(64).Along(16)),
                playerElement = ui.Put(PlayerProfileView.Row, Fill.Inset(98, 8, 530, 8)),
                starsPanel = ui.Stars(Right(250).High(26).Along(-270), 24, 0, 10),
                pointsText = ui.Text(Right(130).Along(-128), Skin.Text.Value.Sized(34).ToRight),
                newRodThumbnail = rod,
                fishVariantButton = badge,
                fishVariantBadgeElement = badge.Put(FishVariantBadgeElement.Element, Fill),
                powerScoreBonusText = ui.Text(
                    Spot(1, 0, 250, 30).Inset(0, 0, 270, 8),
                    Skin.Text.Small.ToRight.In(Skin.Sun)
                ),
                playerFrameStateSwitch = ui.Switch("on", "off")
                    .Change(ground, g => g.Look, (g, look) => g.Look = look, null, Skin.Well, ("on", Skin.Tile)),
            };
        }
    );

    /// <summary>No points are none that count.</summary>
    public static string Describe(int points) => points < 1 ? "-" : points.ToString("N0", CultureInfo.CurrentCulture);

    protected override void OnModelChanged(FishRankingEntryModel? oldModel, FishRankingEntryModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        place.Setup(new(newModel.Place));
        pointsText.Text = Describe(newModel.Fish.Points);
        starsPanel.Node.Active = newModel.Fish.Size is not null;
        starsPanel.Lit = newModel.Fish.Size?.StarsCount ?? 0;
        var variant = newModel.Fish.FishVariant;
        fishVariantButton.Node.Active = variant is not null;
        fishVariantBadgeElement.Setup(
            new() { HasBadge = variant is not null, BadgeImage = variant?.Badge.ToDefaultEntry() }
        );
        powerScoreBonusText.Text =
            newModel.PowerScoreForRanking > 0
                ? $"+{newModel.PowerScoreForRankingText} {Phrasel.GetPhrasel("powerscore_power_name")}"
                : "";
        newRodThumbnail.Node.Active = newModel.Rod is not null;
        newRodThumbnail.Setup(new NewRodThumbnailModel(newModel.Rod));
        playerFrameStateSwitch.Show(newModel.Player.IsCurrentPlayer);
        playerElement.SetLevelActive(
            newModel.Player.IsCurrentPlayer || !LiveContent.Settings.PlayersLevelVisibility.FishRankingListHide
        );
    }
}

/// <inheritdoc cref="FishDetailedRankElement"/>
public sealed class FishDetailedRankLineController
    : BaseController<FishDetailedRankElement, FishRankingEntryModel, TarnhookContext>
{
    readonly PlayerProfileController player = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(player, View.playerElement, Model.Player);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.playerButton.OnClick,
            () => Context.Game.PlayerManager.OpenPlayerCard(Model.Player)
        );
        Dispatcher.RegisterEvent(View.newRodThumbnail.Clicked, _ => ShowGear());
        Dispatcher.RegisterEvent(
            View.fishVariantButton.OnClick,
            () => Context.Game.FishVariantManager.ShowVariantsForFish(Model.Fish.Fish.Id)
        );
    }

    void ShowGear() =>
        Context.Game.FishRankingManager.GetExtendedGearSimpleInfo(Model.Fish.Fish.Id, Model.Player, ShowGear);

    void ShowGear(ExtendedGearSimpleInfo gear)
    {
        if (Status != Status.Destroyed && RodModel.CreateFromRodInfo(gear.rod, checkIfUnlocked: true) is { } rod)
            Context.Game.GearManager.OpenRodInfo(rod, BasePerkModel.CreateFromSimpleExtendedGearInfo(gear));
    }
}
