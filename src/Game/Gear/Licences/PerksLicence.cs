using System.Globalization;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>How far the player is with a licence, and what it brings.</summary>
public sealed class PerksLicenceController : BaseController<PerksLicenceView, GearPerksPanelModel, GearContext>
{
    readonly FisheryCardController frontCard = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(frontCard, View.frontCard, Model.Fishery);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.GearUpgrade, Upgrade);
    }

    async Task Upgrade()
    {
        var popup = Context.ChangeState<FishingLicensePopupState, ExtendedGearModel>(Model.ExtendedGear);
        if (await popup.WaitForResult<bool>() && Status != Status.Destroyed)
            View.AnimateUpgrade();
    }
}

/// <inheritdoc cref="PerksLicenceController"/>
public sealed class PerksLicenceView : BaseView<GearPerksPanelModel>
{
    const string LEVEL_INFO_TRANSLATION_ID = "clubCardLevelInfo";

    public required Bar progressBar;
    public required Label amountText;
    public required LicenceBonusElement probabilityBonus;
    public required LicenceBonusElement speedBonus;

    [States("on", "off")]
    public required TarnhookStateSwitch isPremiumStateSwitch;
    public required TkButton upgradeButton;
    public required Label levelInfoText;

    [States("on", "off")]
    public required TarnhookStateSwitch maxLevelStateSwitch;

    /// <summary>What more practice is good for.</summary>
    public required PhraselText nextText;
    public required FisheryCardView frontCard;

    /// <summary>What the golden one brings in the end, and costs.</summary>
    public required Label goldenPractice;
    public required Label goldenSpeed;
    public required Label goldenPlaces;
    public required GenericPriceElement goldenPrice;

    /// <summary>How much practice it takes until it does.</summary>
    public required Label goldenWhen;

    /// <summary>Whether it brings more than the plain one as soon as it is bought. Else it doesn't call out.</summary>
    [States("now", "later")]
    public required TarnhookStateSwitch goldenStateSwitch;

    public OrderedDelegate GearUpgrade { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(upgradeButton.OnClick, GearUpgrade.Invoke);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.ExtendedGear, Show);
    }

    void Show()
    {
        var gear = Model.ExtendedGear;
        long current = gear.CurrentUpgrade?.ProficiencyNeeded ?? 0,
            next = gear.NextUpgrade?.ProficiencyNeeded ?? 0;
        float fraction =
            current == next ? 0 : Math.Clamp((float)(gear.ProficiencyPoints - current) / (next - current), 0, 1);
        amountText.Text =
            current == next
                ? Phrasel.GetPhrasel("boats.points", $"{gear.ProficiencyPoints:N0}")
                : Phrasel.GetPhrasel("licence.way", $"{gear.ProficiencyPoints:N0}", $"{next:N0}");
        progressBar.Value = current == next ? 1 : fraction;
        levelInfoText.Text = $"{Phrasel.GetPhrasel(LEVEL_INFO_TRANSLATION_ID)} {gear.CurrentUpgradeIndex + 1}";
        maxLevelStateSwitch.Show(current == next);
        nextText.Setup(
            gear.ContentItem.StepsOf(gear.IsPremium).Exists(each => each.ProficiencyNeeded > gear.ProficiencyPoints)
                ? "licence.next"
                : "licence.next.golden"
        );
        probabilityBonus.Setup(gear.ReachedStep?.ProbabilityBonus ?? 0);
        speedBonus.Setup(gear.ReachedStep?.DamageBonus ?? 0);
        // A new licence has nothing to say about it.
        speedBonus.Node.Active = gear.ReachedStep is { DamageBonus: > 0 };
        probabilityBonus.Node.Active = gear.Upgrades.Exists(each => each.ProbabilityBonus > 0);
        isPremiumStateSwitch.Show(gear.IsPremium);
        var content = gear.ContentItem;
        var last = content.StepsOf(true).LastOrDefault();
        goldenSpeed.Text = Phrasel.Values.AddPercentConverter.Convert($"{last?.DamageBonus ?? 0:0.#}");
        goldenPractice.Text = Phrasel.Values.MultiplicationSignConverter.Convert(
            $"{content.PremiumProficiencyMultiplier}"
        );
        goldenPlaces.Text = $"+{content.PerkSlots.Count(slot => slot is { IsExternalSlot: false, Premium: true })}";
        goldenPrice.Setup(new(gear.PremiumUpgradePrice.DefaultPrice));
        var isLater = last?.ProficiencyNeeded > gear.ProficiencyPoints;
        goldenStateSwitch.ChangeState(isLater ? "later" : "now");
        goldenWhen.Text = Phrasel.GetPhrasel("licence.premium.later", $"{last?.ProficiencyNeeded:N0}");
    }

    public void AnimateUpgrade()
    {
        Sound.PlaySoundEffect(SoundName.LEVEL_UP);
        Sequence.Run(
            frontCard,
            Step.Scale(frontCard, .9f, .18f, Curve.EaseIn),
            Step.Scale(frontCard, 1.08f, .2f, Curve.EaseOut),
            Step.Scale(frontCard, 1, .25f, Curve.OutBack)
        );
    }

    /// <param name="sheet">The licence.</param>
    /// <param name="golden">Room for the better one, as long as it isn't the player's.</param>
    public static PerksLicenceView Build(PanelFace sheet, Node golden)
    {
        var head = sheet.Put(FisheryCardView.Head, Fill);
        var rows = sheet.Child(Top(110).Inset(372, 186, 260, 0), "Level");
        var bar = rows.Bar(Top(30).Inset(176, 14, 0, 0), Skin.Gold, 1, isOnPaper: true);
        var hint = Skin.Text.Label.Sized(25).ToLeft.In(Skin.Pencil);
        var next = sheet.Phrase(Top(34).Inset(60, 326, 60, 0), hint.ToRight, "licence.next");
        var last = sheet.Phrase(Top(34).Inset(60, 326, 60, 0), hint.ToRight, "licence.last");

        var gold = golden.Panel(Fill, Skin.Sheet with { Edge = 12, EdgeColour = Colour.Hex("#E8A21C"), Radius = 12 });
        gold.Icon(Top(104).Wide(104).Up(64), "crown");
        gold.Phrase(Top(62).Inset(30, 34, 30, 0), Skin.Text.Title.Sized(52).In(Skin.Gold.Deep), "licence.premium");
        var gains = gold.Child(Centre(596, 180).Up(10), "Gains");
        gains.Add(
            new HorizontalGroup
            {
                ControlWidth = true,
                ControlHeight = true,
                ExpandWidth = true,
                ExpandHeight = true,
            }
        );
        var practice = Gain(gains, "star", "licence.practice");
        // Below the other two.
        var later = gold.Text(Centre(390, 34).Along(100).Up(-93), hint.In(Skin.Pencil) with { Align = new(.5f, .5f) });
        var button = gold.Button(Bottom(88).Inset(44, 0, 44, 0).Up(22).Turn(.5f, 0), Skin.Green);
        var price = button.Put(Prices.Tag, Fill.Inset(18, 0, 18, 4));
        Prices
            .Word(price, price.amountText.Style)
            .Node.Add(new Localization.PhraselText { TranslationId = "licence.premium.get" });
        return sheet.Node.Add(
            new PerksLicenceView
            {
                frontCard = head,
                levelInfoText = rows.Text(Spot(0, 1, 166, 58), Skin.Text.Heading.ToLeft.In(Skin.OnPaper)),
                progressBar = bar,
                amountText = rows.Text(Top(34).Inset(176, 50, 0, 0), hint.ToRight),
                speedBonus = rows.Put(LicenceBonusElement.Speed, Spot(0, 0, 220, 46)),
                probabilityBonus = rows.Put(LicenceBonusElement.Probability, Spot(0, 0, 220, 46).Along(226)),
                upgradeButton = button,
                goldenPrice = price,
                goldenPractice = practice,
                goldenSpeed = Gain(gains, "strength-tireless", "licence.speed"),
                goldenPlaces = Gain(gains, "medal", "licence.places"),
                goldenWhen = later,
                goldenStateSwitch = gold
                    .Node.Switch("now", "later")
                    .Show(practice.Node.Parent!, "later")
                    .Show(later, "later")
                    .Scale(button, 1, ("later", .76f))
                    .Change(
                        button.Node.Get<ButtonFace>()!,
                        face => face.Tone,
                        (face, tone) => face.Tone = tone,
                        null,
                        Skin.Green,
                        ("later", Skin.Blue)
                    ),
                isPremiumStateSwitch = sheet.Node.Switch("on", "off").Show(golden, "off"),
                nextText = next,
                maxLevelStateSwitch = sheet.Node.Switch("on", "off").Show(last, "on").Show(next, "off"),
            }
        );
    }

    static Label Gain(Node gains, string icon, string key)
    {
        var place = gains.Child(Fill, "Gain");
        place.Icon(Top(66), icon);
        place.Phrase(
            Bottom(60).Inset(6, 0, 6, 0),
            Skin.Text.OnPaper.Sized(25) with
            {
                Align = new(.5f, 1),
                Wrap = false,
                MinSize = 20,
            },
            key
        );
        return place.Text(Top(50).Up(-68), Skin.Text.Heading.Sized(42).In(StrengthElement.Good));
    }
}

/// <summary>In per cent, with a word about what it does.</summary>
public sealed class LicenceBonusElement : BaseElement<float>
{
    public TkButton? button;
    public required Label amountText;

    protected override void OnModelChanged(float oldModel, float newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        amountText.Text = Phrasel.Values.AddPercentConverter.Convert(
            newModel.ToString("0.#", CultureInfo.CurrentCulture)
        );
    }

    public static readonly Template<LicenceBonusElement> Speed = Make("strength-tireless", "licence.speed.hint");
    public static readonly Template<LicenceBonusElement> Probability = Make("eye", "licence.chance.hint");

    static Template<LicenceBonusElement> Make(string icon, string hintKey) =>
        new(
            $"perks/bonus/{icon}",
            ui =>
            {
                ui.Place(Centre(220, 46));
                ui.Icon(Left(44).High(44), icon);
                ui.Hint(Left(40).High(40).Along(158), hintKey);
                return new()
                {
                    amountText = ui.Text(
                        Left(104).Along(52),
                        Skin.Text.Value.Sized(33).ToLeft.In(StrengthElement.Good)
                    ),
                };
            }
        );
}
