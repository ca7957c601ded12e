using Tarnhook.Fishing.Fisheries;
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
    /// <param name="Later">What more practice will make of it, and how much that takes.</param>
    public sealed record ValueTexts(Label Today, Label Later);

    /// <summary>What one kind of licence brings.</summary>
    public sealed class Gains
    {
        /// <summary>Of rare fish; not every licence has anything to do with it.</summary>
        public required ValueTexts probability;
        public required ValueTexts speed;
        public required ValueTexts proficiency;
        public required ValueTexts bonuses;

        IReadOnlyList<ValueTexts> All => [proficiency, probability, speed, bonuses];

        /// <summary>Green is what the player has more of at once.</summary>
        public void CompareWith(Gains plain)
        {
            foreach (var (better, good) in All.Zip(plain.All))
                if (better.Today.Text != good.Today.Text)
                    better.Today.Style = better.Today.Style.In(StrengthElement.Good);
        }

        public void Arrange(bool hasProbability, bool hasPractice)
        {
            probability.Today.Node.Parent!.Active = hasProbability;
            proficiency.Today.Node.Parent!.Active = hasPractice;
            Node[] lines = [.. All.Select(each => each.Today.Node.Parent!).Where(each => each.Active)];
            int height = 276 / lines.Length;
            foreach (var (i, line) in lines.Index())
                line.Place(Top(height - 8).Inset(34, 352 + i * height, 34, 0));
        }
    }

    /// <summary>That the licence holds for this water alone, and how far the player is there.</summary>
    public required Label scope;

    public required FisheryCardView regularCard;
    public required FisheryCardView premiumCard;
    public required Gains regularGains;
    public required Gains premiumGains;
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
        price.Setup(new(newModel.PremiumUpgradePrice.DefaultPrice));
        scope.Text = newModel.Fishery is { Type: FisheryType.SEASONAL, Season: { IsActive: true } season }
            ? Phrasel.GetPhrasel(
                "licence.premium.season",
                Timer.RemainingTimeToString(season.TimeToEnd - season.SecondsSinceUpdate, includeSeconds: false)
            )
            : Phrasel.GetPhrasel("licence.premium.where", $"{newModel.ProficiencyPoints:N0}");
        var (regular, premium) = (newModel.ContentItem.StepsOf(false), newModel.ContentItem.StepsOf(true));
        Tell(regularGains, regular, 1, newModel.ProficiencyPoints);
        Tell(premiumGains, premium, newModel.ContentItem.PremiumProficiencyMultiplier, newModel.ProficiencyPoints);
        premiumGains.CompareWith(regularGains);
        var hasProbability = regular.Concat(premium).Any(each => each.ProbabilityBonus > 0);
        var hasPractice = premium.Exists(each => each.ProficiencyNeeded > newModel.ProficiencyPoints);
        regularGains.Arrange(hasProbability, hasPractice);
        premiumGains.Arrange(hasProbability, hasPractice);
    }

    static void Tell(Gains gains, List<ExtendedGearUpgradeContentModel> steps, int multiplier, long points)
    {
        var (practice, now) = gains.proficiency;
        practice.Text = Phrasel.Values.MultiplicationSignConverter.Convert($"{multiplier}");
        now.Text = Phrasel.GetPhrasel("licence.practice.now");
        now.Node.Active = multiplier > 1;
        Say(gains.probability, each => each.ProbabilityBonus, PerCent);
        Say(gains.speed, each => each.DamageBonus, PerCent);
        Say(gains.bonuses, each => steps.IndexOf(each) + 1, places => $"{places}");

        static string PerCent(float share) => Phrasel.Values.AddPercentConverter.Convert($"{share:0.#}");

        void Say(ValueTexts texts, Func<ExtendedGearUpgradeContentModel, float> gain, Func<float, string> write)
        {
            float GainOf(ExtendedGearUpgradeContentModel? step) => step is null ? 0 : gain(step);
            float today = GainOf(steps.FindLast(each => each.ProficiencyNeeded <= points)),
                last = GainOf(steps.LastOrDefault());
            texts.Today.Text = write(today);
            texts.Later.Node.Active = last > today;
            if (last > today)
                texts.Later.Text = Phrasel.GetPhrasel(
                    "licence.later",
                    write(last),
                    $"{steps.Find(each => gain(each) >= last)!.ProficiencyNeeded:N0}"
                );
        }
    }

    [Window(typeof(FishingLicensePopupState), Size = WindowSize.POPUP)]
    public static readonly Template<FishingLicensePopup> Window = new(
        "perks/premium",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1240, 950), "licence.premium", face: Ground.Wood);
            var buy = popup.FootButton(Skin.Green);
            var (regular, premium) = (Side(-290, isGolden: false), Side(290, isGolden: true));
            return new()
            {
                closeButton = popup.Close,
                scope = popup.Text(Top(44).Inset(60, 124, 60, 0), Skin.Text.Value.Sized(32).Edged()),
                regularCard = regular.Card,
                regularGains = regular.Gains,
                premiumCard = premium.Card,
                premiumGains = premium.Gains,
                buyButton = buy,
                price = buy.Put(Prices.Tag, Fill.Inset(14, 0, 14, 0)),
            };

            (FisheryCardView Card, Gains Gains) Side(float x, bool isGolden)
            {
                var side = popup.Panel(
                    Spot(.5f, 1, 540, 650).Inset(0, 186, 0, 0).Along(x),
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

            static ValueTexts Line(PanelFace side, string icon, string key)
            {
                var line = side.Child(Fill, "Line");
                GearLayout.Rule(line, -4);
                line.Icon(Left(56).High(56), icon);
                var words = line.Child(Fill.Inset(76, 0, 108, 0), "Words");
                words.Add(
                    new VerticalGroup
                    {
                        Align = new(0, .5f),
                        ControlWidth = true,
                        ControlHeight = true,
                        ExpandWidth = true,
                    }
                );
                words.Phrase(Fill, Skin.Text.Value.Sized(31).ToLeft.In(Skin.OnPaper), key);
                return new(
                    line.Text(Right(120), Skin.Text.Value.Sized(42).ToRight.In(Skin.OnPaper)),
                    words.Text(Fill, Skin.Text.Label.Sized(25).ToLeft.In(Skin.Pencil))
                );
            }
        }
    )
    {
        Open = Examples.Window<FishingLicensePopupState, ExtendedGearModel>(game =>
            game.FisheryManager.GetFishery("lake")!.ExtendedGearModel!
        ),
    };
}
