using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.TimedBoosters;

/// <summary>All packs that wait: those that were won, and the free one.</summary>
public sealed class WonPacksState
    : BaseWindowState<WonPacksState, WonPacksController, WonPacksView, TimedBoosterInfoModel, TarnhookContext>;

/// <inheritdoc cref="WonPacksState"/>
public sealed class WonPacksController : BaseMainController<WonPacksView, TimedBoosterInfoModel, TarnhookContext>
{
    TimedBoosterManager Packs => Context.Game.TimedBoosterManager;

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        foreach (var (index, place) in View.places.Index())
        {
            Dispatcher.RegisterEvent(place.openButton.OnClick, () => Packs.OpenTimedBooster(index));
            Dispatcher.RegisterEvent(place.claimButton.OnClick, () => Claim(index));
            Dispatcher.RegisterEvent(place.buyButton.OnClick, () => Buy(index));
            Dispatcher.RegisterEvent(place.infoButton.OnClick, () => Explain(Model.Boosters[index]));
        }
        Dispatcher.RegisterEvent(View.freeButton.OnClick, Packs.ClaimFreePack);
        Dispatcher.RegisterEvent(
            View.hooks.claimButton.OnClick,
            () => Context.Game.DuelBoosterManager.ClaimDuelBooster(Packs.OpenAtOnce)
        );
    }

    void Explain(TimedBoosterModel pack)
    {
        if (pack.Booster is { } kind)
            Context.ChangeState<BoosterDetailsPopupState, BoosterDetailsPopupModel>(new(kind, pack.BoosterParams));
    }

    void Buy(int index)
    {
        if (Model.Boosters[index].Price is { } price)
            Context.Game.ShopManager.CheckResources(
                new(price),
                _ => Claim(index),
                ShopEnterModel.FromResourceDeficiency.ToInstantOpenTimedBooster()
            );
    }

    void Claim(int index) => Packs.ClaimTimeBooster(index, Packs.OpenAtOnce);
}

/// <summary>One place for a pack.</summary>
public sealed class TimeBoosterElementView : Component
{
    public required LoadableImage icon;
    public required PhraselText packName;
    public required Label time;
    public required TkButton infoButton;
    public required TkButton openButton;
    public required TkButton claimButton;
    public required TkButton buyButton;
    public required PriceTag price;

    /// <summary>Where a pack comes from; the first empty place says it for all.</summary>
    public required PhraselText hint;

    /// <summary>It can be opened now, and nothing else is.</summary>
    public required Sequence shakeAnimation;
    public required BoosterAnimationController ready;
    public required Picture speedUp;

    [States("Basic", "WaitingForBooster", "Queued", "OpenNow", "BoosterArrived")]
    public required TarnhookStateSwitch state;

    public static TimeBoosterElementView Build(INode ui, At at)
    {
        var tile = ui.Child(at, "Place");
        var below = Bottom(76).Inset(14, 0, 14, 0).Up(14);
        var info = tile.Button(Top(182).Inset(8, 8, 8, 0), Colour.White with { A = 0 });
        var icon = info.Image(Fill.Inset(4, 0, 4, 0));
        icon.Component!.Effect = PaintEffect.Raised;
        var name = tile.Phrase(Top(40).Inset(4, 196, 4, 0), Skin.Text.Value.Sized(32).Edged());
        var time = tile.Text(Top(38).Inset(10, 236, 10, 0), Skin.Text.Small.Sized(28).Edged());
        var open = tile.Button(below, Skin.Gold, "wonPacks.open");
        var claim = tile.Button(below, Skin.Gold, "claim").AsMain();
        var buy = tile.Button(below, Skin.Green, "");
        var place = tile.Picture(Top(182).Inset(8, 8, 8, 0), "packs/pack.small");
        place.Effect = PaintEffect.Silhouette(Colour.Hex("#3B1D1270"));
        var empty = tile.Phrase(
            Top(120).Inset(10, 196, 10, 0),
            Skin.Text.Small.Sized(28).Edged() with
            {
                Wrap = true,
            },
            "wonPacks.empty"
        );
        return tile.Add(
            new TimeBoosterElementView
            {
                icon = icon,
                infoButton = info,
                packName = name,
                hint = empty,
                time = time,
                openButton = open,
                claimButton = claim,
                buyButton = buy,
                price = Prices.Paid(buy),
                ready = info.Node.Add(new BoosterAnimationController { Booster = icon.Node }),
                speedUp = tile.Icon(Spot(1, 1, 48, 48).Inset(0, 10, 10, 0), "energy"),
                shakeAnimation = icon.Node.Sequence(
                    Step.Turn(icon, new(0, 0, 5), .07f),
                    Step.Turn(icon, new(0, 0, -5), .1f),
                    Step.Turn(icon, new(0, 0, 3), .08f),
                    Step.Turn(icon, default, .07f),
                    Step.Wait(1.6f)
                ),
                state = tile.Switch("Basic", "WaitingForBooster", "Queued", "OpenNow", "BoosterArrived")
                    .Show(place, "Basic")
                    .Show(empty, "Basic")
                    .Show(info, "WaitingForBooster", "Queued", "OpenNow", "BoosterArrived")
                    .Show(name, "WaitingForBooster", "Queued", "OpenNow", "BoosterArrived")
                    .Show(time, "WaitingForBooster", "Queued", "OpenNow")
                    .Show(open, "WaitingForBooster")
                    .Show(buy, "Queued", "OpenNow")
                    .Show(claim, "BoosterArrived"),
            }
        );
    }

    public static string GetCurrentState(TimedBoosterModel booster) =>
        booster.IsEmpty ? "Basic"
        : booster.ReadyToClaim ? "BoosterArrived"
        : booster.InQueue ? "OpenNow"
        : booster.ReadyToOpen ? "WaitingForBooster"
        : "Queued";

    public void Show(TimedBoosterModel booster)
    {
        var now = GetCurrentState(booster);
        if (state.CurrentState != now)
            buyButton.BeginAnew();
        state.ChangeState(now);
        ready.IsReady = now == "BoosterArrived";
        speedUp.Node.Active = !booster.IsEmpty && booster.HasTimedBoostersOpeningSpeedUp;
        var isAwaited = now == "WaitingForBooster" && booster.Context.Places.All(each => !each.InQueue);
        if (isAwaited && !shakeAnimation.IsPlaying)
            shakeAnimation.Play();
        else if (!isAwaited && shakeAnimation.IsPlaying)
            shakeAnimation.Rewind();
        if (booster.Booster is not { } pack)
            return;
        icon.Setup(pack.LargeIcon?.ToDefaultEntry());
        packName.Setup(pack.TranslationId);
        time.Text = booster.InQueue
            ? WonPacksView.TimeLeft(booster.OpenTimestamp - Timer.TimeFromStart)
            : Timer.RemainingTimeToStringShorten(booster.BoosterUnlockTime);
        if (booster.Price is { } asked)
            price.Show(asked);
    }
}

/// <summary>Hooks that duels have brought, and the pack for them.</summary>
public sealed class DuelBoosterElementView : Component
{
    public required Bar progressBar;
    public required Label amountText;
    public required Label text;
    public required TkButton claimButton;

    public static DuelBoosterElementView Build(INode ui, At at)
    {
        var row = ui.Panel(at, Skin.Groove);
        row.Picture(Left(92).High(92).Along(20), "rewards/duel-hook");
        var bar = row.Bar(Bottom(34).Inset(134, 0, 310, 0).Up(20), Skin.Gold);
        return row.Node.Add(
            new DuelBoosterElementView
            {
                progressBar = bar,
                amountText = bar.Text(Fill, Skin.Text.Small.Sized(24).Edged()),
                text = row.Text(Top(44).Inset(134, 16, 310, 0), Skin.Text.Value.Sized(30).ToLeft),
                claimButton = row.Button(Right(270).High(84).Along(-20), Skin.Gold, "claim").AsMain(),
            }
        );
    }

    public void Show(DuelBoosterInfoModel? hooks)
    {
        // Not every server counts them.
        Node.Active = hooks is not null;
        if (hooks is null)
            return;
        progressBar.Value = Math.Clamp((float)hooks.EarnedAnchors / Math.Max(1, hooks.RequiredAnchors), 0, 1);
        amountText.Text = $"{hooks.EarnedAnchors} / {hooks.RequiredAnchors}";
        claimButton.Interactable = hooks.IsReadyToClaim;
        text.Text =
            // Not every server says when one comes.
            hooks.Amount > 0
            || hooks.TimeToDeliver <= 0
                ? Phrasel.GetPhrasel("wonPacks.hooks")
                : Phrasel.GetPhrasel("wonPacks.hooksIn", WonPacksView.TimeLeft(hooks.TimeToDeliver));
    }
}

/// <inheritdoc cref="WonPacksState"/>
public sealed class WonPacksView : TkMainView<TimedBoosterInfoModel>
{
    public const int Places = 8;

    /// <summary>So many stand there in the usual window, and so many in the widest; more are smaller.</summary>
    const int Roomy = 4,
        Widest = 6;
    const float Width = 250,
        Gap = 16,
        Height = 868,
        Tick = .25f;

    public required Node frame;
    public required IReadOnlyList<TimeBoosterElementView> places;
    public required Node freeRow;
    public required TkButton freeButton;
    public required Label freeText;
    public required DuelBoosterElementView hooks;

    float next;
    int laidOut;

    protected override void OnModelChanged(TimedBoosterInfoModel? oldModel, TimedBoosterInfoModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        Show();
    }

    /// <summary>Times and prices go on by themselves.</summary>
    protected override void EachFrame()
    {
        if (Model is null || Clock.Now < next)
            return;
        next = Clock.Now + Tick;
        Show();
    }

    /// <summary>Seconds only in the last minute.</summary>
    internal static string TimeLeft(float seconds) =>
        Timer.RemainingTimeToString(Math.Max(0, seconds), includeSeconds: false);

    void Show()
    {
        var packs = Model.Places.Take(Places).ToList();
        LayOut(Math.Max(1, packs.Count));
        var firstEmpty = packs.FindIndex(pack => pack.IsEmpty);
        foreach (var (index, place) in places.Index())
        {
            place.Node.Active = index < packs.Count;
            if (!place.Node.Active)
                continue;
            place.Show(packs[index]);
            place.hint.Get<Label>()!.Tint = Colour.White with { A = index == firstEmpty ? 1 : 0 };
        }
        hooks.Show(Game.Instance.DuelBoosterManager.DuelBoosterInfoModel);
        var free = Game.Instance.FreeRewardManager.FreeBooster;
        freeRow.Active = free is not null;
        freeButton.Interactable = free is { Amount: > 0 };
        freeText.Text = free is { Amount: 0, IsWaitingForDelivery: true }
            ? Phrasel.GetPhrasel("wonPacks.freeIn", TimeLeft(free.NextRewardTimestamp - Timer.TimeFromStart))
            : Phrasel.GetPhrasel("free.pack") + (free is { Amount: > 1 } ? $" ×{free.Amount}" : "");
    }

    void LayOut(int count)
    {
        if (laidOut == count)
            return;
        laidOut = count;
        float scale = Math.Min(1, (float)Widest / count);
        frame.SetSize(WidthFor(Math.Clamp(count, Roomy, Widest)), Height);
        foreach (var (index, place) in places.Index())
        {
            place.Node.Place(
                Centre(Width, 376).Along((index - (count - 1) / 2f) * (Width + Gap) * scale).Up(PlacesHeight)
            );
            place.Node.Scale = new(scale, scale, 1);
        }
    }

    /// <summary>From the middle of the window.</summary>
    const float PlacesHeight = 116;

    static float WidthFor(int places) => places * (Width + Gap) + 84;

    static TimedBoosterInfoNotification Example
    {
        get
        {
            const int Hour = 3600;
            var info = new TimedBoosterInfoNotification { slotsNo = 6, queueLength = 1 };
            info.boosters.Add(
                new()
                {
                    boosterId = "duel.bag",
                    boosterOpeningTime = 600,
                    timeToOpen = 0,
                }
            );
            info.boosters.Add(
                new()
                {
                    boosterId = "duel.box",
                    boosterOpeningTime = 2 * Hour,
                    timeToOpen = Hour,
                }
            );
            info.boosters.Add(new() { boosterId = "duel.chest", boosterOpeningTime = 8 * Hour });
            info.boosters.Add(new());
            return info;
        }
    }

    [Window(typeof(WonPacksState), Size = WindowSize.POPUP)]
    public static readonly Template<WonPacksView> Window = new(
        "packs/won",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(WidthFor(Roomy), Height), "wonPacks.title", face: Ground.Deck);
            // They stand on its planks.
            popup.Face!.Line = .27f;
            var places = new TimeBoosterElementView[Places];
            for (int i = 0; i < Places; i++)
                places[i] = TimeBoosterElementView.Build(popup, Centre(Width, 376).Up(PlacesHeight));
            var hooks = DuelBoosterElementView.Build(popup, Bottom(124).Inset(50, 0, 50, 0).Up(182));
            var row = popup.Panel(Bottom(124).Inset(50, 0, 50, 0).Up(44), Skin.Groove);
            row.Icon(Left(92).High(92).Along(20), "gift");
            return new()
            {
                closeButton = popup.Close,
                frame = popup.Node,
                places = places,
                hooks = hooks,
                freeRow = row.Node,
                freeText = row.Text(Fill.Inset(134, 0, 310, 0), Skin.Text.Value.ToLeft),
                freeButton = row.Button(Right(270).High(84).Along(-20), Skin.Gold, "claim").AsMain(),
            };
        }
    )
    {
        Open = Examples.In(game =>
        {
            game.TimedBoosterManager.OnTimedBoosterInfoNotification(Example);
            game.TimedBoosterManager.OpenPacks();
        }),
    };
}
