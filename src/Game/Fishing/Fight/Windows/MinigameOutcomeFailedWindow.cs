using System.Numerics;
using SkiaSharp;
using Tarnhook.Content;
using Tarnhook.Features.Boats;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Rendering;
using Tarnhook.Rules.Fight;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fight;

/// <summary>The water, cut open: below the boat swims what was on the hook, and nobody will hold it up.</summary>
public sealed class MinigameOutcomeFailedWindow : TkMainView<MinigameModel>
{
    /// <summary>Of several that were lost together so many are seen; all of them are named.</summary>
    const int MostSeen = 3;

    /// <summary>So many seconds until it is gone in the dark.</summary>
    const float Leaving = 9;
    const float Way = 260;

    /// <summary>It stays whole: so far from the edge its nose ends.</summary>
    const float Edge = 40;

    /// <summary>One sees what it was, whatever its size.</summary>
    const float Smallest = .5f;

    const string Wild = "fight.wild";

    /// <summary>Who has landed so many knows it.</summary>
    const int New = 12;

    /// <summary>The reel was where the price stands now: who has pressed it again and again first has to see that.</summary>
    const float Reeling = 1.2f;

    /// <summary>The same once more, after each press that comes too soon.</summary>
    const float StillReeling = .7f;

    /// <summary>Nobody reels on for so long: who presses then means what stands there.</summary>
    const float Meant = 2.4f;

    static readonly Colour near = Colour.Hex("#8FB4CC");
    static readonly Colour far = Colour.Hex("#2C5674");

    public required GroundFace water;
    public required BoatHere boat;
    public required Label title;
    public required Label reason;

    /// <summary>Where it is not the end of it.</summary>
    public required Label comfort;

    /// <summary>The first one largest and before the others.</summary>
    public required IReadOnlyList<ModelDisplay> lostFish;

    /// <summary>All that were on the hooks, by name.</summary>
    public required ViewContainer noBuffsFishElements;
    public required TkButton freeRestartButton;
    public required PhraselText restartText;
    public required HelpersAlong helpersAlong;
    public required TkButton paidRestartButton;
    public required PriceTag paidRestartPrice;

    float since;

    public OrderedDelegate FreeRestartButtonClicked { get; } = new();
    public OrderedDelegate PaidRestartButtonClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(freeRestartButton.OnClick, FreeRestartButtonClicked.Invoke);
        Listen(paidRestartButton.OnClick, PaidRestartButtonClicked.Invoke);
        Listen(paidRestartButton.Pressed, StayCalm);
    }

    void StayCalm()
    {
        if (!paidRestartButton.Reacts)
            paidRestartButton.BeginAnew(Math.Clamp(since + StillReeling, Reeling, Meant) - since);
    }

    protected override void OnModelChanged(MinigameModel? oldModel, MinigameModel newModel)
    {
        title.Text = Phrasel.GetPhrasel("fight.lost");
        reason.Text = newModel.WhyLost;
        comfort.Text =
            newModel.Contest?.Comfort ?? (IsFirstWild(newModel) ? Phrasel.GetPhrasel("fight.lost.wild") : "");
        ShowPrice(newModel);
        helpersAlong.ForceSetup(newModel);
        paidRestartButton.BeginAnew(Reeling);
        var place = newModel.Fishery.SmallIcon;
        water.Show(place);
        boat.Show(newModel.Fishery.Id);
        var sizes = (newModel.FinishedModel as DefaultFishingMinigameFinishedModel)?.FailureFishInfo?.AllFishSize ?? [];
        var lost = newModel
            .AllFish.Index()
            .Where(each => each.Item.Fish is not null)
            .Select(each => new NoBuffsMinigameFishElement.DataModel(each.Item, sizes.ElementAtOrDefault(each.Index)))
            .ToList();
        noBuffsFishElements.Setup(
            new TkUniformListAdapter<NoBuffsMinigameFishElement.DataModel>(
                lost.Count > 1 ? NoBuffsMinigameFishElement.Cell : NoBuffsMinigameFishElement.Row,
                lost
            )
        );
        foreach (var (i, shown) in lostFish.Index())
        {
            shown.Clear();
            if (i >= Math.Min(MostSeen, lost.Count))
                continue;
            var size = i == 0 ? newModel.FishSizeOnScreen : lost[i].FishModel.SizeOnScreen;
            shown.Node.Scale = new(float.Lerp(Smallest, 1, size));
            shown.Look = lost[i].IsKnown ? ModelLook.Shown : ModelLook.NotCaught;
            if (lost[i].FishModel.AssetModel?.ToDefaultEntry() is { } entry)
                MainThread.Forget(shown.Show(entry));
            shown.Play("idle");
        }
        since = 0;
        Swim();
    }

    /// <summary>The line has held whatever he did, and now it doesn't. It is told once.</summary>
    static bool IsFirstWild(MinigameModel fight)
    {
        if (
            fight.MinigameResult == MinigameResult.FAILURE_FAILED_TO_HOOK_UP
            || TameFish.Is(fight.Fishery.CaughtFishOnAllFisheries)
            || Prefs.Has(Wild)
        )
            return false;
        Prefs.Set(Wild, 1);
        return fight.Fishery.CaughtFishOnAllFisheries < New;
    }

    protected override void EachFrame()
    {
        if (since >= Leaving)
            return;
        since = Math.Min(Leaving, since + Clock.Delta);
        if (Swell.Steps || since >= Leaving)
            Swim();
    }

    /// <summary>Off to the left, and down into the dark.</summary>
    void Swim()
    {
        var gone = Curve.EaseInOut.At(since / Leaving);
        foreach (var (i, shown) in lostFish.Index())
        {
            var place = MinigameOutcomeFailedLayout.PlaceOf(i);
            var nose = 960 + place.X - shown.Node.Size.X / 2 * shown.Node.Scale.X;
            var way = gone * Math.Clamp(nose - Edge, 0, Way);
            shown.Node.AnchoredPosition = place - new Vector2(way, .12f * way);
            shown.Ambient = Colour.Mix(near, far, Math.Min(1, gone + .22f * i));
        }
    }

    /// <summary>Red while the player can't pay it.</summary>
    public void ShowPrice(MinigameModel fight)
    {
        restartText.TranslationId = fight.CanCastAgain ? "fight.again" : "fight.goOn";
        var settings = LiveContent.Settings;
        var price =
            settings.AllowRestartFishingForPrice && fight.CanCastAgain
                ? settings.RestartFishingPrice.DefaultPrice
                : null;
        paidRestartButton.Node.Active = price is not null;
        if (price is null)
            return;
        paidRestartPrice.Show(price);
        paidRestartPrice.Amount.Tint = new PriceModel(price).IsPriceAffordable(fight.Fishery.Player.Resources)
            ? Colour.White
            : Prices.Lacking;
    }
}

/// <summary>What is left of a line: it curls up.</summary>
sealed class TornLine : Visual
{
    public TornLine()
    {
        CatchesPointer = false;
        Spill = 12;
    }

    protected override void Paint(SKCanvas c, Vector2 size, SKPaint paint)
    {
        using var way = new SKPathBuilder();
        var (end, curl) = (size.Y * .82f, size.X * .34f);
        way.MoveTo(size.X, 0);
        way.QuadTo(size.X * .5f, size.Y * .4f, curl * .25f, end);
        way.CubicTo(-curl * .2f, size.Y * 1.06f, curl * 1.9f, size.Y * 1.1f, curl * 1.8f, end);
        way.CubicTo(curl * 1.7f, size.Y * .7f, curl * .4f, size.Y * .72f, curl * .5f, size.Y * .96f);
        using var path = way.Detach();
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeCap = SKStrokeCap.Round;
        (paint.StrokeWidth, paint.Color) = (4.5f, Colour.Hex("#FFFDF2"));
        c.DrawPath(path, paint);
    }
}

static class MinigameOutcomeFailedLayout
{
    [Window(
        typeof(MinigameOutcomeFailedState),
        Toasts = ToastMode.BLOCK,
        Lifetime = WindowLifetime.PRELOAD,
        PreloadMode = WindowPreloadMode.BACKGROUND
    )]
    public static readonly Template<MinigameOutcomeFailedWindow> Window = new("fight/lost", Build)
    {
        Open = Examples.Fight(wins: false),
    };

    /// <summary>From the middle of the window.</summary>
    internal static Vector2 PlaceOf(int fish) =>
        fish switch
        {
            0 => new(-290, -130),
            1 => new(-20, 20),
            _ => new(-560, 60),
        };

    static MinigameOutcomeFailedWindow Build(Node ui)
    {
        ui.Place(Fill);
        var water = ui.Ground(Fill, Ground.CutWater);
        water.Line = .28f;
        ui.Add(
            new Box
            {
                CatchesPointer = false,
                Keep = true,
                Ramp = new Ramp(
                    (0, Colour.Hex("#06305A00")),
                    (.32f, Colour.Hex("#06305A00")),
                    (.62f, Colour.Hex("#042A54A0")),
                    (1, Colour.Hex("#020E22E6"))
                ),
                RampAngle = -90,
            }
        );
        // Whole on every screen, and where the water is cut.
        var stage = ui.Stage();
        // Turned around as one where the words stand on the other side.
        var scene = stage.Child(Fill, "Scene");
        (scene.KeepsSides, scene.Scale) = (true, new(scene.IsMirrored ? -1 : 1, 1, 1));
        var boat = scene.BoatHere(Centre(390, 260).Along(372).Up(312), 390);
        scene.Child(Centre(70, 330).Along(168).Up(170), "Torn line").Add(new TornLine());
        // The nearest one is drawn last.
        var seen = new ModelDisplay[3];
        for (var i = seen.Length - 1; i >= 0; i--)
        {
            seen[i] = scene.Model(Centre(i == 0 ? 1080 : 560, i == 0 ? 540 : 280));
            seen[i].CanTurn = false;
            seen[i].Node.Euler = new(0, 0, 11);
        }
        ui.FightPanels(FightStage.Outcome, isLost: true);
        var words = stage.Child(Centre(560, 620).Along(620).Up(-190), "What to do");
        // Where the reel was, and where a catch has "Cast again": who presses there out of habit pays nothing.
        var again = words.Button(Spot(.5f, 0, 540, 106).Inset(0, 0, 0, 114), Skin.Red, "fight.again", "cast");
        var same = words.Button(Spot(.5f, 0, 540, 92), Skin.Green);
        return new()
        {
            water = water,
            boat = boat,
            lostFish = seen,
            title = stage.Text(Centre(900, 130).Along(-330).Up(92), Skin.Text.Praise.Sized(104).In(Skin.Cream)),
            reason = words.Text(
                Spot(.5f, 0, 540, 200).Inset(0, 0, 0, 250),
                (Skin.Text.Title.Sized(42).Edged() with { Wrap = true }).ToLeft
            ),
            comfort = words.Text(
                Spot(.5f, 0, 540, 110).Inset(0, 0, 0, 456),
                (Skin.Text.Title.Sized(48).In(Skin.Sun).Edged() with { Wrap = true }).ToLeft
            ),
            noBuffsFishElements = stage.PlainList(Centre(900, 170).Along(-330).Up(-420), Flow.Wrap(16, 8)),
            closeButton = ui.RoundButton(Spot(1, 1, 76, 76).Inset(0, 30, 30, 0), "close"),
            paidRestartButton = same,
            paidRestartPrice = Prices.Paid(same, "fight.same"),
            freeRestartButton = again,
            restartText = again.Node.Below<PhraselText>()!,
            helpersAlong = HelpersAlong.Build(again.Node),
        };
    }
}
