using Tarnhook.Content;
using Tarnhook.Gear;
using Tarnhook.Player;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>Somebody in a ranking.</summary>
/// <param name="Points">As they are shown.</param>
public sealed record RankingRowModel(int Place, PlayerProfileModel Player, string Points) : IModel
{
    /// <summary>What this place wins.</summary>
    public IconModel? Reward { get; init; }

    /// <summary>The same, all of it: up to three things side by side, else two and a way to the rest.</summary>
    public RewardContentModel? Prizes { get; init; }

    /// <summary>Of what his place wins, such as gold; none for the usual.</summary>
    public Colour? Metal { get; init; }

    /// <summary>The one that he has fished with, where that matters. A press on it shows it.</summary>
    public RodModel? Rod { get; init; }

    /// <summary>What its owner's licence adds to it.</summary>
    public IReadOnlyList<BasePerkModel>? Perks { get; init; }

    /// <summary>The mark of his fish, for one that is not like others of its kind.</summary>
    public ILoadEntry? Variant { get; init; }

    /// <summary>Where it is one of several: a press on the mark shows them all.</summary>
    public string? FishId { get; init; }

    /// <summary>The design keeps the levels of others to themselves here.</summary>
    public bool HidesLevels { get; init; }

    /// <summary>He is no longer among them: his row is pale.</summary>
    public bool HasLeft { get; init; }

    /// <summary>What he has to do to rise, for the player's own line on paper.</summary>
    public string? Aim { get; init; }
}

/// <summary>Shows a <see cref="RankingRowModel"/>. A press on it opens the card of the player.</summary>
public sealed class RankingRowView : BaseView<RankingRowModel>
{
    const float Prize = 66;
    const int MostPrizes = 3;

    public required RankingPlaceElement place;
    public required PlayerProfileView player;
    public required Label points;
    public required IconElementCanvas reward;
    public required RewardListView prizes;
    public required RodThumbnailElement rod;
    public required FishVariantBadgeElement variant;
    public required TkButton variantButton;
    public required TkButton button;
    public Label? aim;

    /// <summary>Lies over its ground, in the metal of its prize.</summary>
    public Box? metal;

    [States("on", "off")]
    public TarnhookStateSwitch? isMeStateSwitch;

    CanvasGroup? paleness;

    protected override void OnModelChanged(RankingRowModel? oldModel, RankingRowModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        place.Setup(new(newModel.Place));
        points.Text = newModel.Points;
        if (newModel.HasLeft || paleness is not null)
            (paleness ??= Node.Add(new CanvasGroup())).Alpha = newModel.HasLeft ? .5f : 1;
        metal.Live?.Node.Active = newModel.Metal is not null;
        if (newModel.Metal is { } colour)
            metal
                .Live
                ?.Ramp = new Ramp(
                    (0, colour with { A = .62f }),
                    (.55f, colour with { A = .2f }),
                    (1, colour with { A = 0 })
                );
        reward.Node.Active = newModel.Reward is not null;
        reward.Setup(newModel.Reward);
        // What there is stands side by side, from the right edge on.
        var things = Math.Min(newModel.Prizes?.PackElementModels.Count ?? 0, MostPrizes);
        prizes.Node.Parent!.Active = things > 0;
        prizes.Node.Parent.Place(Right(things * Prize).High(80).Along(-12));
        float taken =
            things > 0 ? 26 + things * Prize
            : newModel.Reward is null ? 28
            : 100;
        var hasAim = newModel.Aim is not null;
        // Alone it stands in the middle.
        if (aim.Live is not null && player is { name.Node: var name, clan: null })
            name.AnchoredPosition = name.AnchoredPosition with { Y = hasAim ? 20 : 0 };
        // Below his name and his points.
        aim.Live?.Node.Place(Bottom(40).Inset(214, 0, taken, 0).Up(18));
        var power = newModel.Player.IsPowerScoreEnabled ? player.powerScore.Live : null;
        points.Node.Place(
            (
                hasAim ? Right(130).High(60).Up(20)
                : power is not null ? Right(130).High(44).Up(14)
                : Right(130)
            ).Along(-taken)
        );
        // His strength stands below his points, or his aim does.
        power?.Node.Place(Right(130).High(30).Up(-20).Along(-taken));
        power?.Node.Scale = new(hasAim ? 0 : 1);
        taken += 140;
        rod.Node.Active = newModel.Rod is not null;
        if (newModel.Rod is not null)
        {
            rod.Setup(new NewRodThumbnailModel(newModel.Rod));
            rod.Node.Place(Centre(200, 200).Along(Node.SizeDelta.X / 2 - taken - 40));
            taken += 88;
        }
        variant.Setup(new() { BadgeImage = newModel.Variant, HasBadge = newModel.Variant is not null });
        if (newModel.Variant is not null)
        {
            variant.Node.Place(Right(44).High(44).Along(-taken));
            variantButton.Node.Place(Right(52).High(70).Along(-taken + 4));
            taken += 52;
        }
        variantButton.Node.Active = newModel is { Variant: not null, FishId: not null };
        player.Node.Place(Fill.Inset(98, 8, taken, 8));
        player.SetLevelActive(!newModel.HidesLevels || newModel.Player.IsCurrentPlayer);
        aim.Live?.Text = newModel.Aim ?? "";
        isMeStateSwitch.Live?.ChangeState(TarnhookStateSwitch.Get(newModel.Player.IsCurrentPlayer));
    }

    static RewardListView Prizes(Node place)
    {
        const float scale = Prize / 180;
        var row = place.Child(Spot(0, .5f, Prize * MostPrizes / scale, 200).Turn(0, .5f), "Row");
        row.Scale = new(scale);
        row.Add(new HorizontalGroup { Align = new(0, .5f) });
        var more = place.Button(Right(Prize), Colour.White with { A = 0 });
        return row.Add(
            new RewardListView
            {
                rewardElement = RewardElements.Bare,
                rewardsContainer = row.Add(new LayoutGroupViewContainer()),
                maxRewardsSize = MostPrizes,
                moreRewardsButton = more,
                moreRewardsButtonText = more.Text(Fill, Skin.Text.Value.Sized(32)),
            }
        );
    }

    public static readonly Template<RankingRowView> Row = new("shared/ranking-row", BuildRow);

    /// <summary>The same with their strength, where they fight side by side or against each other.</summary>
    public static readonly Template<RankingRowView> StrongRow = new(
        "shared/ranking-row-strong",
        ui =>
        {
            var row = BuildRow(ui);
            row.player.powerScore = PowerScoreView.Small(ui, Right(130).High(30), Skin.Text.Value.In(Skin.Quiet));
            return row;
        }
    );

    static RankingRowView BuildRow(Node ui)
    {
        ui.Place(Centre(820, 100));
        var ground = ui.Panel(Fill, Skin.Well);
        var metal = ui.Box(Fill.Inset(4, 4, 4, 4), Colour.White);
        (metal.Radius, metal.CatchesPointer) = (Skin.Well.Radius - 4, false);
        var button = ui.Button(Fill, Colour.White with { A = 0 });
        var rod = ui.SmallRod(Centre(200, 200));
        return new()
        {
            metal = metal,
            button = button,
            rod = rod,
            variant = ui.Put(FishVariantBadgeElement.Element, Right(44).High(44)),
            place = ui.Put(RankingPlaceElement.Template, Left(64).High(64).Along(16)),
            player = ui.Put(PlayerProfileView.Row, Fill.Inset(98, 8, 260, 8)),
            points = ui.Text(Right(130).Along(-100), Skin.Text.Value.Sized(34).ToRight),
            reward = ui.IconElement(Right(72).High(72).Along(-14)),
            prizes = Prizes(ui.Child(Right(Prize * MostPrizes).High(80), "Prizes")),
            variantButton = ui.Button(Right(52).High(70), Colour.White with { A = 0 }),
            isMeStateSwitch = ui.Switch("on", "off")
                .Change(ground, g => g.Look, (g, look) => g.Look = look, null, Skin.Well, ("on", Skin.Tile)),
        };
    }

    /// <summary>Straight on the water; the player's own among them is <see cref="OwnOnPaper"/>.</summary>
    public static readonly Template<RankingRowView> OnWater = new(
        "shared/ranking-row-on-water",
        ui =>
        {
            ui.Place(Centre(752, 96));
            return new()
            {
                button = ui.Button(Fill, Colour.White with { A = 0 }),
                rod = ui.SmallRod(Centre(200, 200)),
                variant = ui.Put(FishVariantBadgeElement.Element, Right(44).High(44)),
                place = ui.Put(RankingPlaceElement.Template, Left(64).High(64).Along(16)),
                player = ui.Put(PlayerProfileView.EdgedRow, Fill.Inset(98, 8, 260, 8)),
                points = ui.Text(Right(130).Along(-100), Skin.Text.Value.Sized(38).ToRight.Edged()),
                reward = ui.IconElement(Right(72).High(72).Along(-14)),
                prizes = Prizes(ui.Child(Right(Prize * MostPrizes).High(80), "Prizes")),
                variantButton = ui.Button(Right(52).High(70), Colour.White with { A = 0 }),
            };
        }
    );

    /// <summary>In a list on a sheet of paper.</summary>
    public static readonly Template<RankingRowView> OnPaper = new(
        "shared/ranking-row-on-paper",
        ui => BuildOnPaper(ui, isOwn: false)
    );

    /// <summary>The player's own among them: golden, larger, with his next aim.</summary>
    public static readonly Template<RankingRowView> OwnOnPaper = new(
        "shared/ranking-row-own",
        ui => BuildOnPaper(ui, isOwn: true)
    );

    /// <summary>The same with their strength, where they fight side by side or against each other.</summary>
    public static readonly Template<RankingRowView> StrongOnPaper = new(
        "shared/ranking-row-strong-on-paper",
        ui => BuildOnPaper(ui, isOwn: false, hasStrength: true)
    );

    /// <inheritdoc cref="StrongOnPaper"/>
    public static readonly Template<RankingRowView> OwnStrongOnPaper = new(
        "shared/ranking-row-own-strong",
        ui => BuildOnPaper(ui, isOwn: true, hasStrength: true)
    );

    /// <summary>The same with flag, clan and strength, where all kinds of people meet.</summary>
    public static readonly Template<RankingRowView> WholeOnPaper = new(
        "shared/ranking-row-whole",
        ui => BuildOnPaper(ui, isOwn: false, hasStrength: true, isWhole: true)
    );

    /// <inheritdoc cref="WholeOnPaper"/>
    public static readonly Template<RankingRowView> OwnWholeOnPaper = new(
        "shared/ranking-row-own-whole",
        ui => BuildOnPaper(ui, isOwn: true, hasStrength: true, isWhole: true)
    );

    static RankingRowView BuildOnPaper(Node ui, bool isOwn, bool hasStrength = false, bool isWhole = false)
    {
        ui.Place(Centre(752, isOwn ? 132 : 82));
        if (isOwn)
            ui.Panel(
                Fill.Inset(5, 4, 5, 6),
                Skin.Tile with
                {
                    Radius = 18,
                    Top = Colour.Hex("#FFE08A"),
                    Bottom = Colour.Hex("#F2B233"),
                }
            );
        var value = Skin.Text.Value.In(Skin.OnPaper);
        var button = ui.Button(Fill, Colour.White with { A = 0 });
        var place = ui.Child(Left(76).Along(10), "Place");
        var player = ui.Child(Fill, "Player");
        var face = isOwn ? 100 : 66;
        var avatar = player.Put(PlayerAvatarView.Element, Left(face).High(face));
        var level = player.Level(
            isOwn ? Spot(0, .5f, 46, 50).Along(62).Up(-28) : Spot(0, .5f, 32, 36).Along(42).Up(-20)
        );
        var name = Fill.Inset(face + 16, 0, 8, 0);
        var second = isOwn ? 36 : 28;
        SimpleClanView? clan = null;
        LoadableImage? flag = null;
        if (isWhole)
        {
            name = Fill.Inset(face + 16, 0, 8, second);
            flag = player.Image(Spot(0, 0, 32, 22).Inset(face + 16, 0, 0, isOwn ? 12 : 4), "Flag");
            clan = player.Put(SimpleClanView.Element, Bottom(second).Inset(face + 56, 0, 0, 0).Up(isOwn ? 6 : 1));
            clan.nameText!.Style = clan.nameText.Style.Sized(24).In(Skin.OnPaper);
        }
        return new()
        {
            button = button,
            rod = ui.SmallRod(Centre(200, 200), isBare: true),
            variant = ui.Put(FishVariantBadgeElement.Element, Right(44).High(44)),
            place = place.Add(
                new RankingPlaceElement
                {
                    positionText = place.Text(Fill, value.Sized(isOwn ? 50 : 36)),
                    addDotToPlaceNumber = false,
                }
            ),
            player = player.Add(
                new PlayerProfileView
                {
                    avatar = avatar,
                    level = level,
                    levelContainer = level.Node.Parent,
                    name = player.Text(
                        isOwn && !isWhole ? name.High(60).Up(20) : name,
                        value.Sized(isOwn ? 42 : 33).ToLeft
                    ),
                    flag = flag,
                    clan = clan,
                    powerScore = hasStrength ? PowerScoreView.Small(ui, Right(130).High(30), value) : null,
                }
            ),
            aim = isOwn ? ui.Text(Bottom(40).Inset(214, 0, 20, 0).Up(14), value.Sized(27).ToLeft) : null,
            points = ui.Text(Right(130).Along(-100), value.Sized(isOwn ? 42 : 34).ToRight),
            reward = ui.IconElement(Right(66).High(66).Along(-14)),
            prizes = Prizes(ui.Child(Right(Prize * MostPrizes).High(80), "Prizes")),
            variantButton = ui.Button(Right(52).High(70), Colour.White with { A = 0 }),
        };
    }
}

public static class OwnRankingRows
{
    /// <summary>Words that stand on the water, and dark on gold in the player's own row.</summary>
    public static TarnhookStateSwitch DarkWhenOn(this TarnhookStateSwitch isOwn, params ReadOnlySpan<Label> words)
    {
        foreach (var word in words)
            isOwn.Change(
                word,
                w => w.Style,
                (w, style) => w.Style = style,
                null,
                word.Style,
                ("on", word.Style.In(Skin.OnPaper) with { Outline = 0, Shadow = default })
            );
        return isOwn;
    }
}

/// <inheritdoc cref="RankingRowModel"/>
public sealed class RankingRowController : BaseController<RankingRowView, RankingRowModel, TarnhookContext>
{
    readonly PlayerProfileController player = new();
    readonly RewardListController prizes = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(player, View.player, Model.Player);
        if (Model.Prizes is { } won)
            SetupChild(prizes, View.prizes, RewardListModel.CreateFromRewardContentModel(won));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.rod.Clicked,
            rod =>
            {
                if (Model.Perks is { } perks)
                    Context.Game.GearManager.OpenRodInfo(rod, perks);
                else
                    Context.Game.GearManager.OpenRodInfo(rod);
            }
        );
        Dispatcher.RegisterEvent(
            View.variantButton.OnClick,
            () => Context.Game.FishVariantManager.ShowVariantsForFish(Model.FishId!)
        );
        Dispatcher.RegisterEvent(View.button.OnClick, () => Context.Game.PlayerManager.OpenPlayerCard(Model.Player));
    }

    /// <summary>For a list: <c>View.ranking.Setup(RankingRowController.List(this, rows))</c>.</summary>
    /// <param name="row">None for <see cref="RankingRowView.Row"/>.</param>
    public static Adapter List(
        IController window,
        IEnumerable<RankingRowModel> rows,
        Template<RankingRowView>? row = null
    ) =>
        new TkUniformListAdapter<RankingRowController, RankingRowView, RankingRowModel, TarnhookContext>(
            window,
            row ?? RankingRowView.Row,
            rows
        );
}
