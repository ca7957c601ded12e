using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Arena;

/// <summary>
/// A fish of the arena as it swims there: its wounds, what it is worth, and how many are left. While it is locked only its
/// shape is seen, with what is missing. A press on it says more.
/// </summary>
public sealed class ArenaFishPreviewView : BaseUpdatableView<ArenaFishPreviewModel>
{
    public required ModelDisplay fish;
    public required PhraselText fishNamePhrasel;
    public required Label about;

    /// <summary>Behind a fish of its rarity, where the design has a ground for that.</summary>
    public LoadableImage? ground;

    /// <summary>Before what it is worth, where the design has a small sign for points.</summary>
    public LoadableImage? pointsIcon;

    /// <summary>
    /// How many are left, where that does not stand beside its points; how many more goals there are while it is locked.
    /// </summary>
    public Label? left;
    public required Bar hpBar;
    public required TkButton tooltipButton;

    /// <summary>Where there is little room.</summary>
    public bool IsShort { get; init; }

    /// <summary>One below the other, where there is room down but not to the sides.</summary>
    public bool HasRows { get; init; }

    [States("open", "locked", "gone")]
    public required TarnhookStateSwitch state;

    /// <summary>Behind a fish whose rarity the design makes much of; there is no room for it everywhere.</summary>
    public Picture? Glow { get; init; }

    ILoadEntry? shown;

    public OrderedDelegate ElementClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(tooltipButton.OnClick, ElementClicked.Invoke);
    }

    void ShowHp(float hp)
    {
        hpBar.Value = hp;
        hpBar.Tone = hp < 1 ? Skin.Red : Skin.Green;
        // Not every server tells how much strength a fish has left.
        hpBar.Node.Active = state.CurrentState == "open" && hp > 0;
    }

    public override void OnModelUpdated()
    {
        var isLocked = Model.FishLockModel.IsLocked;
        var areLanded = Model.Left <= 0 && Model.Total >= 0;
        var isGone = !isLocked && (Model.IsStockOut || areLanded);
        fishNamePhrasel.Setup(Model.FishNamePhrasel);
        // Bonuses of the rod help against one rarity.
        fishNamePhrasel.SetTextColor(Model.Rarity.RarityColor);
        state.ChangeState(
            isLocked ? "locked"
            : isGone ? "gone"
            : "open"
        );
        ShowHp(Model.Hp.Value);
        if (Glow is { } glow)
        {
            var frame = Model.Rarity.AnimationType;
            glow.Node.Active = frame != ArenaFishFrameAnimationTypeEnum.NONE && !isGone;
            glow.Tint = (frame == ArenaFishFrameAnimationTypeEnum.GOLD_ANIMATION ? Skin.Sun : Skin.Hot) with
            {
                A = .3f,
            };
        }
        about.Text =
            isLocked ? Missing()
            : isGone ? Phrasel.GetPhrasel(areLanded ? "arena.none" : "arena.away")
            : IsShort ? PointsFor(Model)
            : WorthOf(Model);
        ground?.Setup((HasRows ? Model.Rarity.LargeBackground : Model.Rarity.SmallBackground).ToDefaultEntry());
        pointsIcon?.Setup(isLocked || isGone ? null : LiveContent.ArenaGlobalSettings.PointsSmallIcon.ToDefaultEntry());
        pointsIcon?.Node.Onward = -about.Measure().X / 2 - 26;
        left?.Text =
            isLocked ? MoreMissing()
            : isGone || Model.Total < 0 ? ""
            : $"×{Model.Left}";
        Show(isLocked ? Model.FishAssets.Shape : Model.FishAssets.Model.ToDefaultEntry(), isGone);
    }

    void Show(ILoadEntry entry, bool isGone)
    {
        if (entry.Path == shown?.Path)
            return;
        shown = entry;
        MainThread.Forget(Load());

        async Task Load()
        {
            fish.CanTurn = false;
            // The strongest one looks at the rod.
            fish.Yaw = HasRows && Node.IsMirrored ? 180 : 0;
            if (await fish.Show(entry))
                fish.Play(isGone ? "still" : "idle");
        }
    }

    /// <summary>What it brings, in points.</summary>
    static string PointsFor(ArenaFishPreviewModel fish) =>
        fish.MinPoints == fish.MaxPoints
            ? Phrasel.GetPhrasel("arena.worth.one", fish.MinPoints)
            : Phrasel.GetPhrasel("arena.worth", fish.MinPoints, fish.MaxPoints);

    /// <summary>Those points, and how many of it are left where they run out.</summary>
    internal static string WorthOf(ArenaFishPreviewModel fish) =>
        fish.Total < 0
            ? PointsFor(fish)
            : $"{PointsFor(fish)}, {Phrasel.GetPhrasel("arena.many", Math.Max(0, fish.Left))}";

    /// <summary>So many of its goals.</summary>
    int Told => IsShort ? 1 : 3;

    string MoreMissing() =>
        Model.FishLockModel.Requirements.Count(goal => !goal.IsFinished) - Told is > 0 and var more
            ? Phrasel.GetPhrasel("arena.goal.more", more)
            : "";

    /// <summary>What the player still has to do for it.</summary>
    string Missing() =>
        string.Join(
            IsShort || HasRows ? "\n" : "  ·  ",
            Model
                .FishLockModel.Requirements.Where(goal => !goal.IsFinished)
                .Take(Told)
                .Select(goal =>
                    goal.Required == 1 ? goal.TextWithParameters.Text
                    : IsShort ? $"{goal.TextWithParameters.Text} ({goal.Current})"
                    : $"{goal.TextWithParameters.Text}: {Phrasel.GetPhrasel("arena.goal.of", goal.Current, goal.Required)}"
                )
        );

    /// <summary>One of several that swim side by side.</summary>
    public static readonly Template<ArenaFishPreviewView> Element = new(
        "arena/fish",
        ui => Build(ui, 430, 330, fish: 196, name: 42)
    )
    {
        Open = ArenaExamples.Home,
    };

    /// <summary>The strongest one, below all others.</summary>
    public static readonly Template<ArenaFishPreviewView> Champion = new(
        "arena/champion",
        ui => Build(ui, 900, 470, fish: 330, name: 58, rows: 2)
    )
    {
        Open = ArenaExamples.Home,
    };

    /// <summary>In a row beside the open water.</summary>
    public static readonly Template<ArenaFishPreviewView> Small = new(
        "arena/fish-small",
        ui =>
        {
            ui.Place(Centre(370, 128));
            ui.Panel(Fill, Skin.Tile with { Shadow = 4 });
            var fish = ui.Model(Left(168).High(100).Along(8));
            var locked = ui.Icon(Left(50).High(50).Along(68), "lock");
            var bar = ui.Bar(Spot(0, .5f, 164, 22).Along(188).Up(-2), Skin.Green, 1);
            var about = ui.Text(
                Spot(0, 0, 178, 66).Along(184).Up(10),
                Skin.Text.Label.Sized(24).ToLeft with
                {
                    Align = new(0, 0),
                    Wrap = true,
                }
            );
            return new()
            {
                IsShort = true,
                fish = fish,
                fishNamePhrasel = ui.Phrase(Spot(0, 1, 178, 40).Along(184).Up(-12), Skin.Text.Value.Sized(30).ToLeft),
                hpBar = bar,
                about = about,
                left = ui.Text(Spot(0, 0, 160, 30).Along(14).Up(6), Skin.Text.Small.Sized(24).ToLeft),
                tooltipButton = ui.Button(Fill, Colour.White with { A = 0 }),
                state = ui.Switch("open", "locked", "gone").Show(locked, "locked"),
            };
        }
    );

    /// <param name="rows">Of text below its name. Two keep apart from the rod on one side and the buttons on the other.</param>
    static ArenaFishPreviewView Build(Node ui, float width, float height, float fish, float name, int rows = 1)
    {
        ui.Place(Centre(width, height));
        var ground = ui.Image(Top(fish).Inset(20, 0, 20, 0));
        var glow = ui.Rays(Top(fish * 1.7f).Wide(fish * 1.7f).Up(fish * .35f), Skin.Sun);
        ui.TurnsOnce(glow);
        var model = ui.Model(Top(fish).Inset(20, 0, 20, 0));
        var locked = ui.Icon(Top(fish * .3f).Wide(fish * .3f).Up(-fish * .36f), "lock");
        var bar = ui.Bar(Top(26).Wide(Math.Min(width * .55f, 300)).Up(-(fish + name + 14)), Skin.Green, 1);
        var about = ui.Text(
            Top(40 * rows).Wide(Math.Min(width - 12, 620)).Up(-(fish + name + 44)),
            Skin.Text.Value.Sized(30).In(Colour.White).Edged() with
            {
                Align = new(.5f, 1),
                Wrap = rows > 1,
            }
        );
        return new()
        {
            HasRows = rows > 1,
            Glow = glow,
            fish = model,
            fishNamePhrasel = ui.Phrase(Top(name + 12).Up(-fish), Skin.Text.Heading.Sized(name).Edged()),
            hpBar = bar,
            about = about,
            ground = ground,
            pointsIcon = ui.Image(Top(34).Wide(34).Up(-(fish + name + 47))),
            tooltipButton = ui.Button(Fill.Inset(20, 0, 20, 0), Colour.White with { A = 0 }),
            state = ui.Switch("open", "locked", "gone")
                .Show(locked, "locked")
                .Change(
                    about.Node,
                    a => a.AnchoredPosition,
                    (a, place) => a.AnchoredPosition = place,
                    null,
                    about.Node.AnchoredPosition,
                    ("locked", about.Node.AnchoredPosition + new System.Numerics.Vector2(0, 32)),
                    ("gone", about.Node.AnchoredPosition + new System.Numerics.Vector2(0, 32))
                )
                .Tint(about, Colour.White, ("locked", Skin.Gold.Light)),
        };
    }
}

/// <inheritdoc cref="ArenaFishPreviewView"/>
public sealed class ArenaFishPreviewController
    : BaseController<ArenaFishPreviewView, ArenaFishPreviewModel, ArenaContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.ElementClicked, Explain);
    }

    void Explain()
    {
        if (Model.FishLockModel.IsLocked)
            Context.Game.ArenaManager.OpenLockedFishWindow(Model);
        else
            View.ControlAccess?.Overlay?.ShowTooltip(
                TooltipModel.CreateWithText(
                    View.fish,
                    $"{Phrasel.GetPhrasel(Model.FishNamePhrasel)}\n{Phrasel.GetPhrasel(Model.Rarity.RarityName)}",
                    isPhraselText: false
                ),
                true
            );
    }
}
