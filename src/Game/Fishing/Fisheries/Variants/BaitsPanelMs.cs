using Tarnhook.Content;
using Tarnhook.Features.HappyHours;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Tutorials;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>The bait on the lure: a click shows the others that fit, and takes one along or leaves it at home.</summary>
[MainScreenElement(ElementType.BaitsPanel, Lock = LockFeatureType.PRO_BAITS)]
sealed class BaitsPanelMsFacadeBehaviour
    : DefaultElementFacadeBehaviour<BaitsPanelMsView, BaitsPanelMsViewModel, BaitsPanelMsController, MainScreenContext>
{
    public override bool ShouldBeInited => BaitsPanelMsController.IsOpen;

    protected override Template<BaitsPanelMsView> Template => BaitsPanelMsView.Element;
}

public sealed class BaitsPanelMsViewModel : BaseDynamicWindowElementViewModel
{
    /// <summary>That in the slot; none when the player takes none along.</summary>
    public UpdatableModel<BaitModel?> ActiveBait { get; } = new(null);

    /// <summary>There are baits for this lure at all.</summary>
    public bool HasActiveBait { get; set; }
    public bool HappyHoursActive { get; set; }
    public bool ButtonsVisible { get; set; }
    public IReadOnlyList<BaitModel> Selectable { get; set; } = [];
}

public sealed class BaitsPanelMsController
    : BaseDynamicWindowElementController<BaitsPanelMsView, MainScreenModel, BaitsPanelMsViewModel, MainScreenContext>
{
    bool buttonsVisible = true;

    /// <summary>There are baits at all.</summary>
    public static bool IsOpen => LiveContent.FishVariantSettings.Enabled && LiveContent.VillageSettings.Enabled;

    BaitManager Baits => Context.Game.BaitManager;

    public void SetButtonsVisible(bool visible)
    {
        buttonsVisible = visible;
        if (ViewModel is null)
            return;
        ViewModel.ButtonsVisible = visible;
        ViewModel.NotifyChanged();
    }

    /// <summary>The simplest first.</summary>
    public IEnumerable<BaitModel> GetAbleToEquipModels() =>
        Baits
            .Model.Baits.Values.Where(bait => bait is { Enabled: true, MatchWithEquippedLure: true })
            .OrderBy(bait => bait.Level);

    protected override void SetupObserver()
    {
        base.SetupObserver();
        if (Baits.Model is UpdatableModel all)
            ModelObserver.Observe(all, Refresh);
        ModelObserver.Observe(Context.Game.HappyHoursManager.Model, Refresh);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.BaitClicked, OnBaitClicked);
        Dispatcher.RegisterEvent(View.goToButton.OnClick, OnGoToButtonClicked);
        Dispatcher.RegisterEvent(View.upgradeButton.OnClick, OnUpgradeButtonClicked);
        Dispatcher.RegisterEvent(View.lureButton.OnClick, ChooseLure);
        Dispatcher.RegisterEvent(Context.DataContainer.OnRequestOpenBaitPanel, View.ShowBaitPanel);
    }

    void Refresh()
    {
        if (ViewModel is null)
            return;
        ViewModel.HappyHoursActive =
            Context.Game.PlayerManager.Player.Equipment.LureModel is { } lure
            && Context.Game.HappyHoursManager.CheckForBonus(lure, HappyHourBonusType.VARIANT);
        ViewModel.HasActiveBait = Baits.Model.HasActiveBait;
        ViewModel.ButtonsVisible = buttonsVisible;
        ViewModel.Selectable = [.. GetAbleToEquipModels()];
        ViewModel.ActiveBait.Value = Baits.Model.ActiveBait;
        ViewModel.NotifyChanged();
    }

    void OnBaitClicked(BaitModel bait)
    {
        if (bait.IsEquippable)
            OnBaitActivated(bait);
        else
            View.HideBaitPanel();
    }

    /// <summary>The one on the lure is taken off, any other goes on.</summary>
    void OnBaitActivated(BaitModel bait)
    {
        if (bait == Baits.Model.ActiveBait)
            Baits.UnequipBait(View.HideBaitPanel);
        else
            Baits.EquipBait(bait, View.HideBaitPanel);
    }

    void OnGoToButtonClicked()
    {
        View.HideBaitPanel();
        Context.Game.SlotMachineManager.OpenSlotMachineWindow();
    }

    void ChooseLure()
    {
        View.HideBaitPanel();
        Context.ChangeState<LuresAlbumWindowState, LuresAlbumWindowModel>(new(startFromTop: false));
    }

    void OnUpgradeButtonClicked()
    {
        var lure = Context.Game.PlayerManager.Player.Equipment.LureModel;
        if (lure?.Fish is null)
            return;
        View.HideBaitPanel();
        MainThread.Forget(Context.Game.FishVariantManager.ShowVariantsForFish(lure));
    }
}

public sealed class BaitsPanelMsView : BaseDynamicWindowElementView<BaitsPanelMsViewModel>
{
    public required TkButton activeBait;
    public required LoadableImage activeIcon;
    public required Node emptyIcon;
    public required Label amountText;
    public required Node multihook;
    public required Label multihookValueText;
    public required Node happyHours;
    public required Node panel;
    public required Canvas above;
    public required ViewContainer selectableBaits;
    public required Node buttons;
    public required TkButton goToButton;
    public required TkButton upgradeButton;

    /// <summary>In its place while the lure takes no bait.</summary>
    public required TkButton lureButton;
    public required Node nothingFits;
    public required Sequence opens;

    public OrderedDelegate<BaitModel> BaitClicked { get; } = new();

    bool IsBaitPanelVisible => panel.Active;

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(activeBait.OnClick, ToggleBaitPanel);
    }

    public override void OnModelUpdated()
    {
        buttons.Active = Model.ButtonsVisible;
        happyHours.Active = Model.HappyHoursActive;
        nothingFits.Active = lureButton.Node.Active = Model.Selectable.Count == 0;
        upgradeButton.Node.Active = !nothingFits.Active;
        var bait = Model.ActiveBait.Value;
        emptyIcon.Active = bait is null;
        activeIcon.Node.Active = bait is not null;
        if (bait is not null)
            activeIcon.Setup(bait.Icon.ToDefaultEntry());
        amountText.Text = bait is null ? "" : Phrasel.Values.AmountConverter.Convert(bait.Amount);
        // With several fish on the line each takes one.
        multihook.Active = bait is { Multiplier: > 1, Amount: > 1, IsEquipped: true };
        multihookValueText.Text = bait is null ? "" : $"{Math.Min(bait.Amount, bait.Multiplier)}";
        selectableBaits.Setup(
            new TkUniformListAdapter<BaitModel>(BaitElement.Slot, Model.Selectable).WithAction(element =>
            {
                var slot = (BaitElement)element;
                slot.Clicked = BaitClicked.Invoke;
                slot.IsChosen = slot.Model == bait;
            })
        );
    }

    public void ShowBaitPanel()
    {
        panel.Active = true;
        // Above its neighbours, whichever comes first on the screen.
        if (Node.Above<Canvas>() is { } screen)
            (above.SortingLayer, above.Order) = (screen.SortingLayer, screen.Order + 1);
        opens.Play();
        Arrows.SetValue(ArrowVariables.BAIT_BAG_IS_OPEN, true);
        Pointer.NextPress += CloseByPress;
    }

    public void HideBaitPanel()
    {
        panel.Active = false;
        Arrows.SetValue(ArrowVariables.BAIT_BAG_IS_OPEN, false);
    }

    void ToggleBaitPanel()
    {
        if (IsBaitPanelVisible)
            HideBaitPanel();
        else
            ShowBaitPanel();
    }

    /// <summary>A press beside it closes it; one on it is for what lies there.</summary>
    void CloseByPress()
    {
        if (Node.IsGone || !IsBaitPanelVisible)
            return;
        List<Hit> under = [];
        Pointer.Hits(Pointer.Position, under);
        if (under.Exists(hit => hit.Node.Above<BaitsPanelMsView>() == this))
            Pointer.NextPress += CloseByPress;
        else
            HideBaitPanel();
    }

    public static readonly Template<BaitsPanelMsView> Element = new(
        "main-screen/baits",
        ui =>
        {
            ui.Place(Centre(96, 96));
            var slot = ui.Tile(Fill, Skin.Tile with { Radius = 999 });
            var hooks = slot.Panel(Spot(0, 1, 40, 40), Skin.Tile);
            var panel = ui.Panel(Spot(1, 0, 560, 330).Inset(0, 0, -156, 112), Skin.Panel);
            panel.Phrase(Top(44).Up(-20), Skin.Text.Heading.Sized(32), "variants.baits");
            panel.Node.Active = false;
            var buttons = panel.Child(Bottom(84).Inset(24, 0, 24, 0).Up(20), "Buttons");
            return new()
            {
                activeBait = slot,
                activeIcon = slot.Image(Fill.Inset(14, 14, 14, 14)),
                emptyIcon = slot.Icon(Fill.Inset(22, 22, 22, 22), "bait").Node,
                amountText = slot.Text(Spot(1, 0, 64, 30), Skin.Text.Small.Edged()),
                multihook = hooks.Node,
                multihookValueText = hooks.Text(Fill, Skin.Text.Small),
                happyHours = slot.Icon(Spot(1, 1, 36, 36), "timer").Node,
                panel = panel.Node,
                above = panel.Node.Add(new Canvas { Own = true }),
                selectableBaits = panel.List(Top(164).Inset(20, 0, 20, 0).Up(-64), Flow.Right(14).InMiddle()),
                nothingFits = panel
                    .Phrase(Top(164).Inset(40, 0, 40, 0).Up(-64), Skin.Text.Body, "variants.nothing")
                    .Node,
                buttons = buttons,
                upgradeButton = buttons.Button(Fill.Inset(0, 0, 100, 0), Skin.Blue, "variants.title", "fish"),
                lureButton = buttons.Button(Fill.Inset(0, 0, 100, 0), Skin.Green, "variants.choose-lure"),
                goToButton = buttons.RoundButton(Right(84), "slots"),
                opens = ui.Sequence(Step.Punch(panel, 1.05f, .2f)),
            };
        }
    );
}
