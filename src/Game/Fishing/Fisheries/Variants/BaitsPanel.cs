using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Shop;
using Tarnhook.Features.Village;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>The baits for one fish: many small ones make a better one, and with its lure one goes straight to the water.</summary>
public sealed class BaitsPanelController : BaseController<BaitsPanelView, FishVariantsModel, VillageContext>
{
    readonly UpdatableModel<BaitModel?> selectedBait = new(null);
    List<BaitModel> baits = [];

    BaitManager Baits => Context.Game.BaitManager;
    LureModel Lure => Model.LureModel;

    /// <summary>Only one that serves this fish.</summary>
    public void Select(BaitModel bait)
    {
        if (baits.Contains(bait))
            selectedBait.Value = bait;
    }

    public override void Setup(FishVariantsModel model)
    {
        base.Setup(model);
        baits = Baits.GetBaitForLure(Lure);
        selectedBait.Value = baits.Find(bait => bait.IsEquipped) ?? baits.FirstOrDefault();
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(selectedBait, _ => Refresh());
        if (Baits.Model is UpdatableModel all)
            ModelObserver.Observe(all, Refresh);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.BaitClicked, bait => selectedBait.Value = bait);
        Dispatcher.RegisterEvent(View.upgradeButton.OnClick, () => Upgrade(1));
        Dispatcher.RegisterEvent(View.maxUpgradeButton.OnClick, () => Upgrade(Multiplier(selectedBait.Value)));
        Dispatcher.RegisterEvent(View.equipButton.OnClick, EquipBaitAndLure);
        Dispatcher.RegisterEvent(View.makeButton.OnClick, Make);
        Dispatcher.RegisterEvent(
            View.slotMachineButton.OnClick,
            () => Context.Game.SlotMachineManager.OpenSlotMachineWindow()
        );
        Dispatcher.RegisterEvent(
            View.subscriptionButton.OnClick,
            () =>
            {
                if (Cheaper(selectedBait.Value) is { } subscription)
                    Context.Game.SubscriptionsManager.OpenSubscriptionCompareWindow(subscription);
            }
        );
        Dispatcher.RegisterEvent(Baits.BaitUpgraded, View.Celebrate);
    }

    /// <summary>The first subscription with which fewer of this bait make a better one.</summary>
    SubscriptionModel? Cheaper(BaitModel? bait) =>
        Context.Game.SubscriptionsManager.SubscriptionList.FirstOrDefault(subscription =>
            subscription.Tiers.Any(tier =>
                tier.BaitsUpgradeBenefit?.Upgrades.Any(upgrade => upgrade.value == bait?.Level) == true
            )
        );

    void Refresh()
    {
        View.ShowSubscription(
            Cheaper(selectedBait.Value) is not null,
            selectedBait.Value is { IsUpgradableBySubscription: true }
        );
        ShowBaits();
    }

    void ShowBaits() =>
        View.Show(
            Lure.Fish,
            baits,
            selectedBait.Value,
            baits.Find(bait => bait.Level == selectedBait.Value?.Level + 1),
            Multiplier(selectedBait.Value),
            selectedBait.Value is { Amount: > 0 } && CanLureBeEquipped(),
            Context.Game.SlotMachineManager.Visit.IsOn
        );

    /// <summary>How many better ones can be made at once.</summary>
    static int Multiplier(BaitModel? bait) =>
        bait is { RequiredAmountToUpgrade: > 0 } ? Math.Max(1, bait.Amount / bait.RequiredAmountToUpgrade) : 1;

    bool CanLureBeEquipped() =>
        Lure is { IsUncovered: true, IsAvailable: true }
        && Context.Game.FisheryManager.GetFishery(Lure.Fish!.Fishery!.Id) is { IsUnlocked: true }
        && (Lure.Rarity != LureRarity.MYSTERIOUS || Lure.Limit is { UseAmount: > 0 });

    void Upgrade(int times)
    {
        if (selectedBait.Value is { HasEnoughToUpgrade: true } bait)
            MainThread.Forget(Baits.UpgradeBaits(bait, times));
    }

    /// <summary>What cannot be made is made better from the others.</summary>
    void Make() => Context.Game.WorkshopManager.Show([selectedBait.Value?.Id ?? "", .. baits.Select(bait => bait.Id)]);

    void EquipBaitAndLure()
    {
        if (selectedBait.Value is not { } bait)
            return;
        if (!bait.IsEquipped)
            Baits.EquipBait(bait);
        Context.Game.LureManager.GoFishing(Lure);
    }
}

/// <inheritdoc cref="BaitsPanelController"/>
public sealed class BaitsPanelView : BaseView<FishVariantsModel>
{
    public required ViewContainer container;
    public required BaitStatsElement currentBaitStats;
    public required BaitStatsElement nextBaitStats;
    public required Node arrow;
    public required Bar progressBar;
    public required Label amountText;
    public required TkButton upgradeButton;
    public required TkButton maxUpgradeButton;
    public required Label maxUpgradeButtonText;
    public required TkButton equipButton;

    /// <summary>To where they are made, in place of the one above while there are none.</summary>
    public required TkButton makeButton;
    public required TkButton slotMachineButton;

    /// <summary>To what makes better baits cheaper; marked for those who have it already.</summary>
    public required TkButton subscriptionButton;
    public required Node subscriptionMark;

    public OrderedDelegate<BaitModel> BaitClicked { get; } = new();

    public void Show(
        FishContentModel? fish,
        List<BaitModel> baits,
        BaitModel? selected,
        BaitModel? next,
        int multiplier,
        bool canBeEquipped,
        bool hasSlotMachine
    )
    {
        container.Setup(
            new TkUniformListAdapter<BaitModel>(BaitElement.Slot, baits).WithAction(element =>
            {
                var slot = (BaitElement)element;
                slot.Clicked = BaitClicked.Invoke;
                slot.IsChosen = slot.Model == selected;
            })
        );
        currentBaitStats.Show(selected, fish);
        nextBaitStats.Show(next, fish);
        arrow.Active = next is not null;
        bool canGetBetter = selected is { CanBeUpgraded: true };
        progressBar.Node.Active = upgradeButton.Node.Active = canGetBetter;
        if (selected is { CanBeUpgraded: true })
        {
            // Nothing may be needed at all.
            progressBar.Value = selected.HasEnoughToUpgrade
                ? 1
                : (float)selected.Amount / selected.RequiredAmountToUpgrade;
            amountText.Text = $"{selected.Amount}/{selected.RequiredAmountToUpgrade}";
            upgradeButton.Interactable = selected.HasEnoughToUpgrade;
        }
        var areMany = maxUpgradeButton.Node.Active = canGetBetter && multiplier > 1;
        upgradeButton.Node.Place(Bottom(84).Inset(40, 0, areMany ? 210 : 40, 0).Up(18));
        maxUpgradeButtonText.Text = Phrasel.Values.AmountConverter.Convert(multiplier);
        equipButton.Interactable = canBeEquipped;
        makeButton.Node.Active = selected is { Amount: 0 };
        equipButton.Node.Active = !makeButton.Node.Active;
        slotMachineButton.Node.Active = hasSlotMachine;
        foreach (var button in new[] { equipButton, makeButton })
            button.Node.Place(Bottom(96).Inset(28, 0, hasSlotMachine ? 130 : 28, 0).Up(30));
    }

    public void ShowSubscription(bool isOffered, bool isActive) =>
        (subscriptionButton.Node.Active, subscriptionMark.Active) = (isOffered, isActive);

    public void Celebrate(string baitId)
    {
        foreach (var element in container.CreatedElements)
            if (element.Element.Get<BaitElement>() is { } slot && slot.Model.Id == baitId)
                slot.upgraded.Play();
    }

    public static BaitsPanelView In(PanelFace panel)
    {
        panel.Phrase(Top(50).Up(-22), Skin.Text.Heading, "variants.baits");
        var better = panel.Panel(Top(508).Inset(28, 0, 28, 0).Up(-270), Skin.Cabin);
        var bar = better.Bar(Bottom(44).Inset(40, 0, 40, 0).Up(116), Skin.Gold);
        var club = better.RoundButton(Spot(.5f, 1, 72, 72).Inset(0, 12, 0, 0), "crown");
        var many = better.Button(Spot(1, 0, 150, 84).Inset(0, 0, 40, 18), Skin.Green).Once();
        return panel.Node.Add(
            new BaitsPanelView
            {
                makeButton = panel.Button(Bottom(96), Skin.Blue, "variants.make", "bait"),
                container = panel.List(Top(170).Inset(20, 84, 20, 0), Flow.Right(16).InMiddle()),
                currentBaitStats = BaitStatsElement.In(better.Child(Left(260).Inset(6, 14, 0, 166), "Now")),
                nextBaitStats = BaitStatsElement.In(better.Child(Right(260).Inset(0, 14, 6, 166), "Better")),
                arrow = better.Icon(Centre(56, 56).Up(76), "right").Node,
                progressBar = bar,
                amountText = bar.Text(Fill, Skin.Text.Small.Edged()),
                upgradeButton = better.Button(Bottom(84), Skin.Green, "variants.better").Once(),
                maxUpgradeButton = many,
                maxUpgradeButtonText = many.Text(Fill, Skin.Text.Button.Edged(Skin.Green.Deep)),
                equipButton = panel.Button(Bottom(96), Skin.Red, "variants.fish"),
                subscriptionButton = club,
                subscriptionMark = club.Icon(Spot(1, 0, 32, 32), "check").Node,
                slotMachineButton = panel.RoundButton(Spot(1, 0, 84, 84).Inset(0, 0, 28, 36), "slots"),
            }
        );
    }
}

/// <summary>A bait with how many there are of it.</summary>
public sealed class BaitElement : BaseElement<BaitModel>
{
    public required TkButton baitButton;
    public required LoadableImage icon;
    public required Label amountText;
    public required StarRow level;
    public required CanvasGroup picture;
    public required Node ring;
    public required Sequence upgraded;

    public Action<BaitModel>? Clicked { get; set; }

    public bool IsChosen
    {
        set => ring.Active = value;
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(baitButton.OnClick, () => Clicked?.Invoke(Model));
    }

    protected override void OnModelChanged(BaitModel? oldModel, BaitModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        icon.Setup(newModel.Icon.ToDefaultEntry());
        level.Lit = newModel.Level;
        ModelObserver.Observe(newModel, Refresh);
    }

    void Refresh()
    {
        picture.Alpha = Model.Amount > 0 ? 1 : .4f;
        amountText.Text = Phrasel.Values.AmountConverter.Convert(Model.Amount);
    }

    public static readonly Template<BaitElement> Slot = new(
        "fish/bait",
        ui =>
        {
            ui.Place(Centre(150, 164));
            var tile = ui.Tile(Fill.Inset(4, 4, 4, 8), Skin.Cabin);
            var ring = tile.ChosenRim();
            var picture = tile.Group(Fill.Inset(22, 14, 22, 40));
            var icon = picture.Image(Fill);
            return new()
            {
                baitButton = tile,
                picture = picture,
                icon = icon,
                level = tile.Stars(Spot(0, 1, 90, 28).Inset(12, 10, 0, 0), 28, 1, 3),
                amountText = tile.Text(Bottom(38).Inset(10, 0, 10, 0).Up(6), Skin.Text.Value.Sized(28).Edged()),
                ring = ring.Node,
                upgraded = ui.Sequence(Step.Punch(icon, .3f, .35f)),
            };
        }
    );
}

/// <summary>What a bait brings, and how often.</summary>
public sealed class BaitStatsElement : Component
{
    public required LoadableImage icon;
    public required IReadOnlyList<(LoadableImage Fish, Label Text)> chances;

    public void Show(BaitModel? bait, FishContentModel? fish)
    {
        Node.Active = bait is not null;
        if (bait is null)
            return;
        icon.Setup(bait.Icon.ToDefaultEntry());
        var colours = fish?.Variants.Values.Where(each => each.Enabled).ToList() ?? [];
        float[] shares = [bait.LevelContent.ChancesForVariant1, bait.LevelContent.ChancesForVariant2];
        foreach (var (i, (picture, text)) in chances.Index())
        {
            picture.Node.Active = text.Node.Active = i < colours.Count && shares[i] > 0;
            if (!picture.Node.Active)
                continue;
            picture.Setup(colours[i].Icon?.ToDefaultEntry());
            text.Text = Phrasel.GetPhrasel("variants.one-in", (int)MathF.Round(1 / shares[i]));
        }
    }

    public static BaitStatsElement In(Node ui) =>
        ui.Add(
            new BaitStatsElement
            {
                icon = ui.Image(Top(136)),
                chances =
                [
                    .. new[] { 86, 0 }.Select(up =>
                        (
                            ui.Image(Spot(0, 0, 124, 96).Inset(4, 0, 0, up)),
                            ui.Text(Bottom(96).Inset(134, 0, 0, 0).Up(up), Skin.Text.Value.Sized(34).ToLeft)
                        )
                    ),
                ],
            }
        );
}
