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
        {
            SetupChild(best, View.bestPlayer, first.Player);
            View.bestPlayer.SetLevelActive(
                first.Player.IsCurrentPlayer || !LiveContent.Settings.PlayersLevelVisibility.FishRankingHide
            );
        }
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
    public required GroundFace water;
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
            var frame = ui.FullWindow("ranks.oneFish", Ground.CutWater);
            frame.Ground.Line = .19f;
            var species = frame.Room.Child(Fill.Inset(0, 0, 1040, 0), "Species");
            species.Rays(Fill.Inset(-60, 120, -60, 160), Colour.White with { A = .2f });
            var fish = species.Fish(Fill.Inset(10, 190, 10, 240));
            fish.icon.Get<Picture>()!.Effect = PaintEffect.Raised;
            var best = species.Child(Bottom(150), "Greatest");
            best.Icon(Spot(0, 1, 52, 52).Inset(14, 0, 0, 0), "crown");
            var panel = frame.Room.Child(Right(1010), "Ranking");
            var lines = panel.List(Fill.Inset(0, 0, 0, 136), Flow.Down(6, new(0, 6, 0, 6)));
            var mine = panel.Child(Bottom(130), "Own");
            return new()
            {
                closeButton = frame.Close,
                water = frame.Ground,
                fishName = species.Phrase(Top(96).Inset(10, 84, 10, 0), Skin.Text.FishName.ToLeft.Edged()),
                fish = fish,
                bestCatch = best,
                bestPlayer = best.Put(PlayerProfileView.EdgedRow, Bottom(92).Inset(10, 0, 20, 0)),
                bestPoints = best.Text(
                    Top(52).Inset(80, 0, 20, 0),
                    Skin.Text.Value.Sized(38).In(Skin.Sun).ToLeft.Edged()
                ),
                nobody = panel.Says(Fill.Inset(80, 40, 80, 180), Skin.Text.Body.Sized(38).Edged(), "ranks.nobody"),
                lines = lines,
                anchor = lines.Node.Add(new ViewContainerAnchor { Container = lines }),
                own = mine.List(Bottom(112).Up(8), Flow.Down(0, new(0, 6, 0, 6))),
                ownLine = panel.Add(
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
        // Stretched out, not as its icon.
        fish.icon.Setup(newModel.Fish.AssetModel?.ToDefaultEntry());
        water.Show(newModel.Fish.Fishery?.SmallIcon);
        FlyIn();
        var best = newModel.Ranking.Best;
        nobody.Active = best is null;
        bestCatch.Active = best is not null;
        bestPoints.Text = best is null ? "" : Phrasel.GetPhrasel("ranks.record", best.Fish.Points);
    }

    /// <summary>From the list or the catch where it was pressed, as it were.</summary>
    void FlyIn() =>
        Sequence.Run(
            fish.icon,
            Step.Anchored(fish.icon, new(Node.IsMirrored ? -500 : 500, -120), 0),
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

    static readonly PanelLook golden = Skin.Tile with
    {
        Radius = 18,
        Top = Colour.Hex("#FFD35E"),
        Bottom = Colour.Hex("#E59A1C"),
    };

    public static readonly Template<FishDetailedRankElement> Row = new(
        "ranks/one-fish-line",
        ui =>
        {
            ui.Place(Centre(1010, 100));
            var ground = ui.Panel(Fill.Inset(0, 1, 0, 1), golden);
            var button = ui.Button(Fill.Inset(0, 0, 110, 0), Colour.White with { A = 0 });
            var rod = ui.SmallRod(Centre(200, 200).Along(448));
            var badge = ui.Button(Right(60).High(60).Along(-478), Colour.White with { A = 0 });
            var player = ui.Put(PlayerProfileView.EdgedRow, Fill.Inset(98, 8, 480, 8));
            // Golden stars are seen on the dark alone.
            var night = ui.Panel(Right(254).High(38).Along(-234), Skin.Small with { Shadow = 0 });
            var points = ui.Text(Right(130).Along(-112), Skin.Text.Value.Sized(38).ToRight.Edged());
            var power = ui.Text(Spot(1, 0, 230, 30).Inset(0, 0, 246, 4), Skin.Text.Small.ToRight.In(Skin.Sun).Edged());
            var isOwn = ui.Switch("on", "off")
                .Show(ground, "on")
                .Show(night, "on")
                .DarkWhenOn(player.name!, player.clan!.nameText!, points, power);
            // It would write the name in gold.
            player.isMeStateSwitch = null;
            return new()
            {
                playerButton = button,
                place = ui.Put(RankingPlaceElement.Template, Left(64).High(64).Along(16)),
                playerElement = player,
                starsPanel = ui.StarsOfFish(Right(230).High(26).Along(-246), 230, 22),
                pointsText = points,
                newRodThumbnail = rod,
                fishVariantButton = badge,
                fishVariantBadgeElement = badge.Put(FishVariantBadgeElement.Element, Fill),
                powerScoreBonusText = power,
                playerFrameStateSwitch = isOwn,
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
            newModel.PowerScoreForRanking > 0 && Game.Instance.PlayerManager.IsPowerScoreEnabled
                ? Phrasel.GetPhrasel("power.more", newModel.PowerScoreForRankingText)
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
