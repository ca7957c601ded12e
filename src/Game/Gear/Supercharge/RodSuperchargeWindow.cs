using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Gear;

/// <summary>Makes a rod stronger for a while: it uses up another one, or a voucher.</summary>
public sealed class RodSuperchargeState
    : BaseWindowState<
        RodSuperchargeState,
        RodSuperchargeWindowController,
        RodSuperchargeWindowView,
        SuperchargeWindowModel,
        GearContext
    >,
        IPopup;

/// <summary>A rod to charge, and what there is to charge it with.</summary>
public sealed class SuperchargeWindowModel(RodModel rod, IEnumerable<RodModel> rods) : UpdatableModel
{
    public RodModel RodToSupercharge => rod;

    /// <summary>Those that can be used up.</summary>
    public IReadOnlyList<RodModel> Resources { get; } =
        AvailableRodsModel.SortRods(
            rods.Where(other => other != rod && GearManager.CanRodBeUsedAsSuperchargeResource(other))
        );

    public UpdatableModel<SuperchargeTabElementInfo> CurrentTab { get; } = new(default);
    public UpdatableModel<RodModel?> SelectedRod { get; } = new(null);
    public UpdatableModel<SuperchargeVoucherModel?> SelectedVoucher { get; } = new(null);

    /// <summary>What the choice would give; none as long as nothing is chosen.</summary>
    public RodSuperchargeVariantContentModel? Offer =>
        SelectedVoucher.Value?.ContentModel.SuperchargeVariant
        ?? CurrentTab.Value.SuperchargeVariantContentModel?.Variant;

    /// <summary>The page that is open has something to charge it with.</summary>
    public bool HasChoice { get; set; }

    /// <summary>Something is chosen that is used up.</summary>
    public bool IsReady => SelectedRod.Value is not null || SelectedVoucher.Value is not null;
}

/// <inheritdoc cref="RodSuperchargeState"/>
public sealed class RodSuperchargeWindowController
    : BaseMainController<RodSuperchargeWindowView, SuperchargeWindowModel, GearContext>
{
    /// <summary>More have no room beside that for vouchers.</summary>
    const int RodTabs = 3;

    readonly RodScrollController rodScrollController = new();
    readonly EnhanceRodsModel rods = new(1);
    AvailableRodsModel available = null!;
    bool isCharging;
    bool hasOtherVouchers;

    IReadOnlyList<SuperchargeVoucherModel> Vouchers =>
        Context.Game.SuperchargeVouchersManager.GetVouchersFor(Model.RodToSupercharge);

    protected override void SetupControllers()
    {
        base.SetupControllers();
        rods.Update(available = new AvailableRodsModel([], null));
        SetupChild(
            rodScrollController,
            View.rodScrollView,
            new ScrollableRodThumbnailsElementModel(rods, RodThumbnailFlags.ALLOW_SELECTION)
        );
        ShowTabs();
    }

    /// <summary>It opens with the first that the player has a rod for: the dearer ones are chosen by hand.</summary>
    void ShowTabs()
    {
        var options = GetOptions().ToList();
        Model.CurrentTab.SetDataWithoutNotify(
            options.Find(option => Fuel(option).Any()) is { SuperchargeVariantContentModel: not null } first ? first
            : options.Find(option => option.IsVoucherTab) is { IsVoucherTab: true } vouchers ? vouchers
            : options.Find(option => !option.IsLockedTab)
        );
        View.tabsContainer.Setup(
            new TkUniformListAdapter<SuperchargeTabElementModel>(
                SuperchargeTabElement.Tab,
                options.Select(option => new SuperchargeTabElementModel(option, Model.CurrentTab))
            )
        );
    }

    /// <summary>
    /// Where a rod can take few kinds, those that better rods can take are seen, too: it is something to look forward to.
    /// </summary>
    IEnumerable<SuperchargeTabElementInfo> GetOptions()
    {
        var variants = LiveContent.RodSuperchargeSettings.Variants.OrderBy(each => each.ResourceRodLevel).ToList();
        var own = variants.FindAll(each => each.SuperchargedRodLevel == Model.RodToSupercharge.Level);
        foreach (var each in own.Take(RodTabs))
            yield return new(false, false, each, null);
        var later = variants
            .Where(each => each.SuperchargedRodLevel > Model.RodToSupercharge.Level)
            .ExceptBy(own.Select(each => each.ResourceRodLevel), each => each.ResourceRodLevel)
            .GroupBy(each => each.ResourceRodLevel, (_, same) => same.MinBy(each => each.SuperchargedRodLevel)!);
        foreach (var each in later.Take(RodTabs - own.Count))
            yield return new(
                true,
                false,
                each,
                Phrasel.GetPhrasel("voucher_supercharge_low_rod_level", each.SuperchargedRodLevel)
            );
        if (LiveContent.SuperchargeVoucherSettings.Enabled)
            yield return new(false, true, null, null);
    }

    IEnumerable<RodModel> Fuel(SuperchargeTabElementInfo option) =>
        option.IsLockedTab
            ? []
            : Model.Resources.Where(rod => rod.Level == option.SuperchargeVariantContentModel?.ResourceRodLevel);

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Model.CurrentTab,
            _ =>
            {
                ShowTab();
                View.rodScrollView.rodsContainer.GoToInitialPosition();
            }
        );
        ModelObserver.Observe(available, OnSelectedRodChanged);
    }

    void ShowTab()
    {
        Model.SelectedVoucher.Value = null;
        available.SetRods(Fuel(Model.CurrentTab.Value).OrderBy(rod => rod.BestScore));
        Model.HasChoice = Model.CurrentTab.Value.IsVoucherTab
            ? Context.Game.SuperchargeVouchersManager.HasVoucherFor(Model.RodToSupercharge)
            : available.Rods.Count > 0;
        available.UpdateSelectedRod(null);
        View.ShowVouchers(Model, Model.CurrentTab.Value.IsVoucherTab ? Vouchers : null, ExplainVoucher);
        View.ShowOffer(Model);
    }

    void ExplainVoucher(SuperchargeVoucherModel voucher) =>
        Context.ChangeState<SuperchargeVoucherPopupState, SuperchargeVoucherViewModel>(new(voucher));

    void OnSelectedRodChanged()
    {
        Model.SelectedRod.Value = available.SelectedRod;
        View.ShowOffer(Model);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.ConfirmButtonClicked, Charge);
        Dispatcher.RegisterEvent(
            View.givenInfoButton.OnClick,
            () =>
            {
                if (!isCharging && Model.SelectedRod.Value is { } rod)
                    Context.Game.GearManager.OpenRodInfo(rod);
            }
        );
        // One may be over, or have come, also while the player is asked.
        LifeTimeDispatcher.RegisterEvent(
            Context.Game.SuperchargeVouchersManager.VouchersUpdated,
            () =>
            {
                hasOtherVouchers = isCharging;
                if (Model.CurrentTab.Value.IsVoucherTab && !isCharging)
                    ShowTab();
            }
        );
        Dispatcher.RegisterEvent(
            View.OnAddRandomVoucherDebugClicked,
            Context.Game.SuperchargeVouchersManager.DebugAddRandomSuperchargeVoucher
        );
    }

    async Task Charge()
    {
        if (isCharging || !Model.IsReady)
            return;
        isCharging = true;
        try
        {
            if (Model.RodToSupercharge.IsSupercharged)
            {
                var popup = Context.Game.PopupsManager.OpenLossPopup(
                    "supercharge_overwrite_confirmation_popup_title",
                    "supercharge_overwrite_confirmation_popup_description"
                );
                if (await popup.WaitForResult<PopupButtonType>() != PopupButtonType.Ok)
                    return;
            }
            var before = Model.RodToSupercharge.SuperchargedRodModel?.ShareText ?? Phrasel.Values.Share(0);
            if (Model.SelectedVoucher.Value is { } voucher)
                await Context.Game.GearManager.SuperchargeRodByVoucherAsync(
                    Model.RodToSupercharge,
                    voucher.ContentModel
                );
            else
                await Context.Game.GearManager.SuperchargeRodByRodAsync(
                    Model.RodToSupercharge,
                    Model.SelectedRod.Value!
                );
            if (Status == Status.Destroyed)
                return;
            hasOtherVouchers = false;
            await Task.WhenAny(View.PlayConfirmSuperchargeAnimation(before), Frames.Seconds(10));
            Context.GoBackToPreviousState();
        }
        finally
        {
            isCharging = false;
            // One has run out while the player was asked.
            if (hasOtherVouchers && Status != Status.Destroyed && Model.CurrentTab.Value.IsVoucherTab)
                ShowTab();
            hasOtherVouchers = false;
        }
    }
}

/// <inheritdoc cref="RodSuperchargeState"/>
public sealed class RodSuperchargeWindowView : TkMainView<SuperchargeWindowModel>
{
    public required LoadableImage rodPicture;
    public required Label rodName;
    public required List<Picture> stars;

    /// <summary>One of its water; it grows when the rod is charged.</summary>
    public required LoadableImage dreamFish;
    public required SuperchargeRodElement superchargeRodElement;
    public required ViewContainer tabsContainer;
    public required RodScrollView rodScrollView;
    public required ViewContainer vouchersContainer;

    /// <summary>What the choice would bring.</summary>
    public required Node gain;

    /// <summary>Around the rod, as soon as there is something to charge it with.</summary>
    public required Node bolts;
    public required Label chanceText;
    public required Label durationText;
    public required TkButton confirmButton;
    public required Node empty;
    public required Node noVouchers;

    /// <summary>The rod that is used up, with what is lost.</summary>
    public required Node given;

    /// <summary>In its place until something is chosen: the button waits for that.</summary>
    public required Node choice;
    public required Label givenName;
    public required RodAtLength.Mark[] givenMarks;

    /// <summary>It is gone for good, so all that it can do is told.</summary>
    public required TkButton givenInfoButton;
    public required Particles sparks;

    /// <summary>Says what a charge is good for, and what it costs.</summary>
    public required HintBubbleElement hint;

    public required TkButton addRandomVoucherButton;

    public OrderedDelegate ConfirmButtonClicked { get; } = new();
    public OrderedDelegate OnAddRandomVoucherDebugClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(confirmButton.OnClick, ConfirmButtonClicked.Invoke);
        Listen(addRandomVoucherButton.OnClick, OnAddRandomVoucherDebugClicked.Invoke);
    }

    protected override void OnModelChanged(SuperchargeWindowModel? oldModel, SuperchargeWindowModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var rod = newModel.RodToSupercharge;
        rodPicture.Setup(rod.Picture?.ToDefaultEntry());
        rodName.Text = Phrasel.GetPhrasel(rod.TranslationId);
        foreach (var (i, star) in stars.Index())
            star.Node.Active = i < rod.Level;
        dreamFish.Setup(rod.Fishery?.Fish.MaxBy(fish => fish.Rarity)?.AssetModel?.ToDefaultEntry());
        superchargeRodElement.Setup(newModel.RodToSupercharge);
        addRandomVoucherButton.Node.Active = Config.DebugButtonsShown;
        var vouchers = LiveContent.SuperchargeVoucherSettings.Enabled ? "on" : "off";
        hint.TextId = $"supercharge_tutorial_tooltip_voucher_{vouchers}";
    }

    /// <param name="vouchers">None where rods are shown.</param>
    /// <param name="explain">What a press on the picture does.</param>
    public void ShowVouchers(
        SuperchargeWindowModel model,
        IReadOnlyList<SuperchargeVoucherModel>? vouchers,
        Action<SuperchargeVoucherModel> explain
    )
    {
        rodScrollView.Node.Active = vouchers is null;
        vouchersContainer.Above<ScrollArea>()!.Node.Active = vouchers is not null;
        noVouchers.Active = vouchers is { Count: 0 };
        if (vouchers is null)
            return;
        var groups = vouchers.ToLookup(voucher =>
            voucher.TemporaryLockedReason == SuperchargeVoucherModel.LockedReason.None
        );
        vouchersContainer.Setup(
            CompoundAdapter.Concatenate(
                Rows(groups[true]),
                new TkUniformListAdapter<string>(
                    SuperchargeVoucherRow.Title,
                    groups[false].Any() ? ["voucher_supercharge_unavailable"] : []
                ),
                Rows(groups[false])
            )
        );

        // Equal ones lie on one pile.
        TkUniformListAdapter<SuperchargeVoucherRowModel> Rows(IEnumerable<SuperchargeVoucherModel> some) =>
            new TkUniformListAdapter<SuperchargeVoucherRowModel>(
                SuperchargeVoucherRow.Row,
                some.GroupBy(voucher => (voucher.Id, Keeps: voucher.SecondsToExpire is null))
                    .SelectMany(same =>
                        same.Key.Keeps
                            ? [new SuperchargeVoucherRowModel(same.First(), same.Count(), model.SelectedVoucher)]
                            : same.Select(each => new SuperchargeVoucherRowModel(each, 1, model.SelectedVoucher))
                    )
            ).WithAction(element =>
            {
                var row = (SuperchargeVoucherRow)element;
                (row.Clicked, row.Explain) = (() => ShowOffer(model), explain);
            });
    }

    public void ShowOffer(SuperchargeWindowModel model)
    {
        gain.Active = model.Offer is not null;
        chanceText.Text = SuperchargeVoucherUtils.ShareText(model.Offer);
        durationText.Text = Phrasel.GetPhrasel(
            "supercharge.dreamFor",
            SuperchargeVoucherUtils.DurationText(model.Offer)
        );
        confirmButton.Interactable = bolts.Active = model.IsReady;
        choice.Active = model is { HasChoice: true, IsReady: false };
        given.Active = model.SelectedRod.Value is not null;
        if (model.SelectedRod.Value is { } rod)
        {
            givenName.Text = Phrasel.GetPhrasel("supercharge.gives", Phrasel.GetPhrasel(rod.TranslationId));
            RodAtLength.Show(givenMarks, rod);
        }
        empty.Active =
            model.CurrentTab.Value.SuperchargeVariantContentModel is { ResourceRodLevel: var level }
            && !model.Resources.Any(rod => rod.Level == level);
    }

    /// <param name="before">How many fish outgrew themselves until now.</param>
    public Task PlayConfirmSuperchargeAnimation(string before)
    {
        Sound.PlaySoundEffect(SoundName.FUSION);
        sparks.Play();
        var charged = Model.RodToSupercharge;
        superchargeRodElement.Setup(charged);
        confirmButton.Interactable = false;
        if (charged.SuperchargedRodModel is { } charge)
        {
            chanceText.Text = $"{before} → {charge.ShareText}";
            // A club makes it last longer.
            durationText.Text =
                Phrasel.GetPhrasel("supercharge.dreamFor", Timer.RemainingTimeToStringShorten(charge.Duration))
                + (
                    Game.Instance.SubscriptionsManager.SuperchargeTimeIncrease is > 0 and var added
                        ? $" (+{Phrasel.Values.Share(added)})"
                        : ""
                );
        }
        var end = new TaskCompletionSource();
        Sequence.Run(
            dreamFish,
            Step.Scale(dreamFish, 1.25f, .3f, Curve.OutBack),
            Step.Join(Step.Punch(rodPicture, .08f, .4f)),
            Step.Wait(1.6f),
            Step.Call(end.SetResult)
        );
        return end.Task.WaitAsync(Node.Lifetime);
    }
}
