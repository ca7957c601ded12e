using Tarnhook.Content;
using Tarnhook.Features.BuffMeters;
using Tarnhook.Features.Buffs;
using Tarnhook.Features.HappyHours;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.Tutorials;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Fishing.MultiFishing;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.MainScreen;

/// <summary>What comes along into the next cast. A press lifts the tray with everything that could.</summary>
[MainScreenElement(ElementType.Bucket)]
sealed class BucketFacade : BaseElementFacadeBehaviour
{
    BucketView? view;

    protected override void SetupInternal(IController parent, MainScreenModel model, MainScreenContext context)
    {
        view ??= BucketView.Element.Make(Node, made => made.InitView(context.MainView?.ControlAccess));
        view.Node.Place(Fill);
        ((MainScreenController)parent).SetupChild(
            new BucketController(),
            view,
            new TrayModel(GameModeType.FREE_FISHING)
            {
                Sells = LiveContent.PaymentGlobalSettings.FastBuffBuySettings.MainscreenEnabled,
                LeadsOn = true,
            },
            context
        );
    }
}

public sealed class BucketViewModel : UpdatableModel
{
    public IReadOnlyList<Compartment> Helpers { get; set; } = [];

    /// <summary>One at the most: each press takes the next number of hooks.</summary>
    public IReadOnlyList<Compartment> Hooks { get; set; } = [];

    /// <summary>Those that fit the lure; none at all before the player may use any.</summary>
    public IReadOnlyList<Compartment>? Baits { get; set; }

    /// <summary>What would fit, where no bait does; none where the player has none.</summary>
    public (BaitModel Bait, LureModel Lure)? Advice { get; set; }
    public bool LeadsOn { get; set; }

    /// <summary>It has baits to win, on some days.</summary>
    public bool HasCrab { get; set; }

    /// <summary>Now the lure brings more fish in colours of their own.</summary>
    public bool HasHappyHours { get; set; }

    /// <summary>The helping hands have a gift.</summary>
    public bool HasGift { get; set; }

    public IEnumerable<Compartment> All => Helpers.Concat(Hooks).Concat(Baits ?? []);
}

/// <inheritdoc cref="BucketFacade"/>
public sealed class BucketController : BaseViewModelController<BucketView, TrayModel, BucketViewModel, TarnhookContext>
{
    BuffMeterPreviewController hands = null!;

    BaitManager Baits => Context.Game.BaitManager;
    MultiFishingModel Hooks => Context.Game.MultiFishingManager.Model;
    BuffMeterModel Hands => Context.Game.BuffMeterManager.Model;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        hands = new() { CanEnterWindow = Model.LeadsOn };
        SetupChild(hands, View.tray.hands, Hands);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        foreach (var buff in Context.Game.PlayerManager.Player.Backpack.Buffs)
        {
            ModelObserver.Observe(buff, Refresh);
            ModelObserver.Observe(buff.IsEquipped, _ => Refresh());
            if (BuffManager.LockOf(buff) is UpdatableModel closed)
                ModelObserver.Observe(closed, Refresh);
        }
        if (Baits.Model is UpdatableModel baits)
            ModelObserver.Observe(baits, Refresh);
        ModelObserver.Observe(Hooks, Refresh);
        ModelObserver.Observe(Hands, Refresh);
        ModelObserver.Observe(Context.Game.HappyHoursManager.Model, Refresh);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        LifeTimeDispatcher.RegisterEvent(Context.Game.ShopManager.ShopTabsUpdated, _ => Refresh());
        Dispatcher.RegisterEvent(View.tray.lureButton.OnClick, ChooseLure);
        Dispatcher.RegisterEvent(View.tray.coloursButton.OnClick, ShowColours);
        Dispatcher.RegisterEvent(
            View.tray.crabButton.OnClick,
            () => Context.Game.SlotMachineManager.OpenSlotMachineWindow()
        );
        if (Context is MainScreenContext { DataContainer: var screen })
            Dispatcher.RegisterEvent(screen.OnRequestOpenBaitPanel, () => View.popover.Show());
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        Context.Game.MultiFishingManager.SetupMultiplierForGameMode(Model.Mode);
        Context.Game.BuffManager.CheckSecondHook();
        Refresh();
    }

    void Refresh()
    {
        if (ViewModel is null)
            return;
        List<Compartment> helpers = [.. HelpersToShow()];
        // For a padlock alone nobody needs a bucket.
        ViewModel.Helpers = helpers.Exists(each => each.IsThere || each.Price is not null) ? helpers : [];
        ViewModel.Hooks = Model.HasTackle && HooksToShow() is { } hooks ? [hooks] : [];
        ViewModel.Baits = Model.HasTackle && BaitManager.IsOpen ? [.. Baits.Fitting.Select(CompartmentOf)] : null;
        ViewModel.Advice = ViewModel.Baits is { Count: 0 } ? Baits.Advice : null;
        ViewModel.LeadsOn = Model.LeadsOn;
        ViewModel.HasCrab = Model.LeadsOn && Context.Game.SlotMachineManager.Visit.IsOn;
        ViewModel.HasHappyHours =
            Context.Game.PlayerManager.Player.Equipment.LureModel is { } lure
            && Context.Game.HappyHoursManager.CheckForBonus(lure, HappyHourBonusType.VARIANT);
        ViewModel.HasGift = Model.LeadsOn && Hands is { IsPanelAvailable: true, HasThresholdToClaim: true };
        ViewModel.NotifyChanged();
    }

    IEnumerable<Compartment> HelpersToShow()
    {
        var player = Context.Game.PlayerManager.Player;
        foreach (var buff in player.Backpack.Buffs.Where(Model.Offers))
        {
            var isEndless = Context.Game.HappyHoursManager.IsBuffInfinite(player.Equipment.LureModel, buff);
            var isReady = buff.Amount > 0 || isEndless;
            // One that is endless with another lure stays equipped, but does not come along with this one.
            var isTaken = buff.IsEquipped.Value && isReady;
            var item = Model.Sells ? Context.Game.BuffManager.GetShopItem(buff) : null;
            // On the main screen those of the next level are to be seen already.
            var isNext = Model.LeadsOn && BuffManager.LockOf(buff) is { Locked: true, HideWhenLocked: false };
            if (isReady || item is { IsBuyable: true } || isNext)
                yield return new(
                    Phrasel.GetPhrasel(buff.TranslationId),
                    buff.IconFor(isEndless)?.ToDefaultEntry(),
                    cell => Press(buff, isEndless, cell)
                )
                {
                    Amount =
                        isEndless ? "∞"
                        : isNext && !isReady ? ""
                        : Phrasel.Values.AmountConverter.Convert(buff.Amount),
                    IsTaken = isTaken,
                    Uses =
                        isTaken
                        && (isEndless ? buff.Multiplier : Math.Min(buff.Amount, buff.Multiplier)) is >= 2 and var uses
                            ? $"×{uses}"
                            : "",
                    IsThere = isReady,
                    IsLocked = BuffManager.IsLocked(buff),
                    Price = isReady ? null : item?.Price?.DefaultPrice,
                    Hold = item is null ? null : () => Context.Game.BuffManager.Restock(buff, inDuel: !Model.LeadsOn),
                };
        }
    }

    void Press(BuffModel buff, bool isEndless, INode cell)
    {
        if (!buff.IsEquipped.Value && BuffManager.LockOf(buff) is { Locked: true } closed)
            View.Explain(cell, Phrasel.GetPhrasel(closed.Hint, closed.UnlockValue));
        else if (buff is { Amount: > 0, CanBeEquipped: false, IsEquipped.Value: false })
            View.Explain(cell, Phrasel.GetPhrasel("multiFishing.uses"));
        else
        {
            // The next press leaves it at home again: not that of a double click.
            cell.Get<TkButton>()?.BeginAnew();
            Context.Game.BuffManager.Press(
                buff,
                isEndless,
                inDuel: !Model.LeadsOn,
                onTaken: () => View.Explain(cell, AboutOf(buff), buff.TranslationId)
            );
        }
    }

    /// <summary>Who has come far enough may read more.</summary>
    string AboutOf(BuffModel buff)
    {
        var more = LiveContent.Settings.BuffAdditionalSettings.GetAdditionalPhrasel(
            Context.Game.PlayerManager.Player.Profile.Level,
            buff.Type
        );
        var about = buff.ContentItem.ModifierText;
        return more.Length == 0 ? about : $"{about} {Phrasel.GetPhrasel(more)}".TrimStart();
    }

    Compartment? HooksToShow()
    {
        var settings = LiveContent.MultiFishingSettings;
        var isLocked = Hooks.MultiplierStatus == MultiFishingMultiplierStatus.LockedFeature;
        return settings.IsEnabled && (!isLocked || settings.DisabledFeatureButton == MultiFishingButtonType.Locked)
            ? new("", LoadEntry.CreateFromResource("icons/hook"), TakeMoreHooks)
            {
                Amount = $"×{Hooks.Multiplier}",
                IsTaken = Hooks.Multiplier > MultiFishingModel.BASE_MULTIPLIER,
                IsHappyHour = Hooks.HasHappyHourEffect,
                IsLocked = isLocked,
                IsThere = !isLocked,
            }
            : null;
    }

    void TakeMoreHooks(INode cell)
    {
        Context.Game.LevelManager.FirstTimes.Find(nameof(MultiFishingModel));
        if (Context.Game.MultiFishingManager.TakeMore() is { } whyNot)
            View.Explain(cell, whyNot);
        else if (Hooks.Active)
            View.Explain(cell, Phrasel.GetPhrasel("multifishing_panel_info"), "tray.hooks");
    }

    Compartment CompartmentOf(BaitModel bait) =>
        new(GoldenPromise.OneIn(bait), bait.Icon.ToDefaultEntry(), cell => Press(bait, cell))
        {
            Level = bait.Level,
            IsThere = bait.Amount > 0,
            Amount = Phrasel.Values.AmountConverter.Convert(bait.Amount),
            Bonus =
                bait.DefaultComboBonusFraction > 0
                    ? Phrasel.GetPhrasel("fight.combo.more", Phrasel.Values.Share(bait.DefaultComboBonusFraction))
                    : "",
            IsTaken = bait == Baits.Model.ActiveBait,
            // With several fish on the line each takes one.
            Uses =
                bait is { IsEquipped: true } && Math.Min(bait.Amount, bait.Multiplier) is >= 2 and var uses
                    ? $"×{uses}"
                    : "",
        };

    /// <summary>The one on the lure is taken off, any other goes on: all is ready for the cast.</summary>
    void Press(BaitModel bait, INode cell)
    {
        if (bait.IsEquippable)
            Arrows.SetValue(ArrowVariables.MAINSCREEN_BAIT_BAG_IS_SELECTED, bait != Baits.Model.ActiveBait);
        if (bait == Baits.Model.ActiveBait)
            Baits.UnequipBait(View.popover.Hide);
        else if (bait.IsEquippable)
            Baits.EquipBait(bait, View.popover.Hide);
        else
            View.Explain(cell, Phrasel.GetPhrasel("tray.noBait"));
    }

    /// <summary>The lure that takes the player's bait goes on the line, with that bait; without any he looks for himself.</summary>
    void ChooseLure()
    {
        if (!Baits.TakeAdvice())
            Context.ChangeState<LuresAlbumWindowState, LuresAlbumWindowModel>(new(startFromTop: false));
    }

    void ShowColours()
    {
        if (Context.Game.PlayerManager.Player.Equipment.LureModel is { Fish: not null } lure)
            MainThread.Forget(Context.Game.FishVariantManager.ShowVariantsForFish(lure));
    }
}

/// <inheritdoc cref="BucketFacade"/>
public sealed class BucketView : BaseUpdatableView<BucketViewModel>
{
    const int Most = 4;

    public required TkButton button;
    public required IReadOnlyList<LoadableImage> things;
    public required Node gift;
    public required Tray tray;
    public required TooltipElement popover;
    public required CanvasChild above;

    public override void OnModelUpdated()
    {
        tray.Show(Model);
        button.Node.Active = Model.All.Any();
        gift.Active = Model.HasGift;
        var taken = Model.All.Where(thing => thing.IsTaken).Take(Most).ToList();
        foreach (var (i, thing) in things.Index())
        {
            thing.Node.Active = i < taken.Count;
            if (i >= taken.Count)
                continue;
            thing.Setup(taken[i].Picture);
            // Side by side, the outer ones lower and leaning outwards.
            var aside = i - (taken.Count - 1) / 2f;
            thing.Node.AnchoredPosition = new(aside * 118 / Math.Max(2, taken.Count - 1), 51 - Math.Abs(aside) * 9);
            thing.Node.Euler = new(0, 0, -10 * aside);
        }
    }

    public void Explain(INode cell, string text, string? titleKey = null) =>
        ControlAccess?.Overlay?.ShowTooltip(
            titleKey is null
                ? TooltipModel.CreateWithText(cell, text, false)
                : TooltipModel.CreateWithTitleAndText(cell, text, false, titleKey, true),
            nonBlocking: true
        );

    protected override void WhenCreated()
    {
        base.WhenCreated();
        popover.BeforeShow.Add(_ => Lift(true));
        popover.AfterHide.Add(_ => Lift(false));
        popover.Blende!.clicked.Add(CastIfMeant);
    }

    /// <summary>Who has chosen and presses "Cast", which lies in the shade, need not press again.</summary>
    void CastIfMeant()
    {
        if (
            (ControlAccess?.MainView as Component)?.Below<CastFace>()?.Node is { } cast
            && cast.Rect.Contains(cast.FromScreen(Pointer.Position))
        )
            cast.Get<TkButton>()!.Press();
    }

    /// <summary>While the tray is there a press on the bucket is one beside it, which closes it.</summary>
    void Lift(bool isOpen)
    {
        above.OverrideSortingOrder = isOpen;
        button.Get<Box>()!.CatchesPointer = !isOpen;
        Arrows.SetValue(ArrowVariables.MAINSCREEN_BAIT_BAG_IS_OPEN, isOpen);
        if (!isOpen)
            Arrows.SetValue(ArrowVariables.MAINSCREEN_BAIT_BAG_IS_SELECTED, false);
    }

    /// <summary>The tray of the main screen reaches to the right; beside a cast button it lies to the left.</summary>
    public static readonly Template<BucketView> Element = new("main-screen/bucket", ui => Build(ui, 245)),
        InMatches = new("main-screen/match-bucket", ui => Build(ui, -440));

    static BucketView Build(Node ui, float aside)
    {
        ui.Place(Centre(190, 230));
        var behind = ui.Blende(Skin.Shade with { A = .5f });
        var (button, thing) = ui.Thing(Fill);
        var bucket = thing.Child(Top(190), "Bucket");
        bucket.Picture(Fill, "ui/bucket-back");
        LoadableImage[] things = [.. Enumerable.Range(0, Most).Select(_ => bucket.Image(Centre(82, 82)))];
        bucket.Picture(Fill, "ui/bucket-front");
        button.Phrase(Bottom(40).Wide(220), Skin.Text.Value.Sized(34).Edged(), "tray.title");
        var tray = Tray.Build(
            ui,
            Spot(.5f, 1, Tray.Width, Tray.Height)
                .Along(aside)
                .Up(Tray.Height + 10)
                // It grows out of the bucket.
                .Turn(.5f - aside / Tray.Width, 0)
        );
        var popover = ui.Add(new TooltipElement { Body = tray.Node, Blende = behind });
        button.Node.Add(new TooltipOpener(popover));
        return new()
        {
            button = button,
            things = things,
            gift = button.Badge(Spot(1, 1, 34, 34).Inset(0, 40, 16, 0)).Node.Parent!,
            tray = tray,
            popover = popover,
            above = ui.Add(new CanvasChild { LocalSortingOrder = 10 }),
        };
    }
}
