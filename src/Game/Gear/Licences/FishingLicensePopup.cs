using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>A licence beside its golden twin, which is for sale. Whoever opens it hears true when it was bought.</summary>
public sealed class FishingLicensePopupState
    : BaseWindowState<
        FishingLicensePopupState,
        FishingLicensePopupController,
        FishingLicensePopup,
        ExtendedGearModel,
        GearContext
    >,
        IPopup;

/// <inheritdoc cref="FishingLicensePopupState"/>
public sealed class FishingLicensePopupController
    : BaseMainController<FishingLicensePopup, ExtendedGearModel, GearContext>
{
    readonly FisheryCardController regularCard = new();
    readonly FisheryCardController premiumCard = new();

    public override void Setup(ExtendedGearModel model)
    {
        Result = false;
        base.Setup(model);
    }

    protected override void SetupControllers()
    {
        base.SetupControllers();
        if (Model.Fishery is not { } fishery)
            return;
        SetupChild(regularCard, View.regularCard, fishery);
        SetupChild(premiumCard, View.premiumCard, fishery);
        View.premiumCard.ForcePremium(true);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.Buy,
            () => Context.Game.ExtendedGearManager.UpgradeExtendedGearToPremium(Model, OnBought)
        );
    }

    void OnBought()
    {
        if (Status == Status.Destroyed)
            return;
        Result = true;
        Context.GoBackToPreviousState();
    }
}

/// <inheritdoc cref="FishingLicensePopupState"/>
public sealed class FishingLicensePopup : TkMainView<ExtendedGearModel>
{
    /// <summary>What one kind of licence brings at its best.</summary>
    public sealed class ValueTexts
    {
        /// <summary>Of rare fish; not every licence has anything to do with it.</summary>
        public required Label probability;
        public required Label speed;
        public required Label proficiency;
        public required Label bonuses;

        public void Arrange(bool hasProbability)
        {
            Node[] lines = [.. new[] { probability, speed, proficiency, bonuses }.Select(text => text.Node.Parent!)];
            lines[0].Active = hasProbability;
            var (first, height) = hasProbability ? (0, 70) : (1, 92);
            foreach (var (i, line) in lines.Skip(first).Index())
                line.Place(Top(height - 8).Inset(34, 352 + i * height, 34, 0));
        }
    }

    public required FisheryCardView regularCard;
    public required FisheryCardView premiumCard;
    public required ValueTexts regularTexts;
    public required ValueTexts premiumTexts;
    public required TkButton buyButton;
    public required GenericPriceElement price;

    public OrderedDelegate Buy { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(buyButton.OnClick, Buy.Invoke);
    }

    protected override void OnModelChanged(ExtendedGearModel? oldModel, ExtendedGearModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var content = newModel.ContentItem;
        price.Setup(new(newModel.PremiumUpgradePrice.DefaultPrice));
        var own = content.PerkSlots.FindAll(slot => !slot.IsExternalSlot);
        var regular = content.Upgrades.Where(each => each.IsAvailableForBasic).ToList();
        Tell(regularTexts, regular, 1, own.Count(slot => !slot.Premium));
        Tell(premiumTexts, content.PremiumUpgrades, content.PremiumProficiencyMultiplier, own.Count);
        var hasProbability = regular.Concat(content.PremiumUpgrades).Any(each => each.ProbabilityBonus > 0);
        regularTexts.Arrange(hasProbability);
        premiumTexts.Arrange(hasProbability);
    }

    static void Tell(
        ValueTexts texts,
        IReadOnlyCollection<ExtendedGearUpgradeContentModel> upgrades,
        int multiplier,
        int places
    )
    {
        string Best(Func<ExtendedGearUpgradeContentModel, float> bonus) =>
            Phrasel.Values.AddPercentConverter.Convert($"{upgrades.Select(bonus).DefaultIfEmpty().Max():0.#}");
        texts.probability.Text = Best(each => each.ProbabilityBonus);
        texts.speed.Text = Best(each => each.DamageBonus);
        texts.proficiency.Text = Phrasel.Values.MultiplicationSignConverter.Convert($"{multiplier}");
        texts.bonuses.Text = $"{places}";
    }

    [Window(typeof(FishingLicensePopupState), Size = WindowSize.POPUP)]
    public static readonly Template<FishingLicensePopup> Window = new(
        "perks/premium",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1240, 900), "licence.premium", face: Ground.Wood);
            var buy = popup.FootButton(Skin.Green);
            var (regular, premium) = (Side(-290, isGolden: false), Side(290, isGolden: true));
            return new()
            {
                closeButton = popup.Close,
                regularCard = regular.Card,
                regularTexts = regular.Texts,
                premiumCard = premium.Card,
                premiumTexts = premium.Texts,
                buyButton = buy,
                price = buy.Put(Prices.Tag, Fill.Inset(14, 0, 14, 0)),
            };

            (FisheryCardView Card, ValueTexts Texts) Side(float x, bool isGolden)
            {
                var side = popup.Panel(
                    Spot(.5f, 1, 540, 650).Inset(0, 136, 0, 0).Along(x),
                    isGolden ? Skin.Sheet with { Edge = 10, EdgeColour = Colour.Hex("#E8A21C") } : Skin.Sheet
                );
                return (
                    side.Put(FisheryCardView.Card, Top(290).Wide(480).Up(-30)),
                    new()
                    {
                        probability = Line(side, "eye", "licence.chance"),
                        speed = Line(side, "strength-tireless", "licence.speed"),
                        proficiency = Line(side, "star", "licence.practice"),
                        bonuses = Line(side, "medal", "licence.places"),
                    }
                );
            }

            static Label Line(PanelFace side, string icon, string key)
            {
                var line = side.Child(Fill, "Line");
                GearLayout.Rule(line, -4);
                line.Icon(Left(56).High(56), icon);
                line.Phrase(Fill.Inset(76, 0, 120, 0), Skin.Text.Value.Sized(31).ToLeft.In(Skin.OnPaper), key);
                return line.Text(Right(120), Skin.Text.Value.Sized(42).ToRight.In(StrengthElement.Good));
            }
        }
    )
    {
        Open = Examples.Window<FishingLicensePopupState, ExtendedGearModel>(game =>
            game.FisheryManager.GetFishery("lake")!.ExtendedGearModel!
        ),
    };
}
