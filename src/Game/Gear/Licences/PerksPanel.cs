using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <param name="ExtendedGear">The licence of the water.</param>
/// <param name="HasVoucher">The player holds one that will be of use there.</param>
public sealed record GearPerksPanelModel(ExtendedGearModel ExtendedGear, FisheryModel Fishery, bool HasVoucher)
    : IModel;

/// <summary>The licence of the water that is shown, with its places for perks.</summary>
public sealed class PerksPanelController : BaseController<PerksPanelView, GearPerksPanelModel, GearContext>
{
    readonly PerksLicenceController licenceController = new();
    readonly PerkListController perkListController = new();
    readonly FisheryCardController cardController = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        if (!Model.Fishery.IsUnlocked)
        {
            SetupChild(cardController, View.lockedCard, Model.Fishery);
            return;
        }
        SetupChild(licenceController, View.licenceView, Model);
        SetupChild(perkListController, View.perkListView, Model.ExtendedGear);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.VoucherClicked,
            () =>
                Context.ChangeState<LicenceVouchersState, LicenceVouchersModel>(
                    LicenceVouchersModel.For(Context.Game, Model.ExtendedGear.PerkSlots[0], isLookup: true)
                )
        );
    }
}

/// <inheritdoc cref="PerksPanelController"/>
public sealed class PerksPanelView : BaseView<GearPerksPanelModel>
{
    public required PerksLicenceView licenceView;
    public required PerkListView perkListView;
    public required FisheryCardView lockedCard;
    public required Label lockedText;

    [States("on", "off")]
    public required TarnhookStateSwitch isLockedStateSwitch;

    /// <summary>Shows what waits for the day when the water opens.</summary>
    public required TkButton voucherButton;

    public OrderedDelegate VoucherClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(voucherButton.OnClick, VoucherClicked.Invoke);
    }

    protected override void OnModelChanged(GearPerksPanelModel? oldModel, GearPerksPanelModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        isLockedStateSwitch.Show(!newModel.Fishery.IsUnlocked);
        lockedText.Text = newModel.Fishery.WhenItOpens();
        voucherButton.Node.Active = newModel.HasVoucher;
    }

    public static PerksPanelView Build(Node ui)
    {
        const float Aside = 620;
        var open = ui.Child(Fill, "Open");
        var sheet = open.Panel(Fill.Inset(0, GearWaters.Height + 12, Aside + 30, 0), Skin.Sheet);
        var aside = open.Child(Right(Aside).Inset(0, 14, 0, 0), "Aside");
        // Without slips of others the golden one moves up.
        aside.Add(
            new VerticalGroup
            {
                Spacing = 44,
                ControlWidth = true,
                ControlHeight = true,
                ExpandWidth = true,
            }
        );
        var lent = aside.Child(Fill, "Lent");
        // It takes the room that is left, so that the golden one ends where the licence does.
        lent.Add(
            new LayoutItem
            {
                Min = new(Aside, 330),
                Preferred = new(Aside, 330),
                Flexible = new(0, 1),
            }
        );
        var gold = aside.Child(Fill, "Golden");
        gold.Add(new LayoutItem { Min = new(Aside, 400), Preferred = new(Aside, 480) });
        var locked = ui.Panel(Centre(820, 520).Up(-50), Skin.Sheet);
        locked.Held(By.Pin, -1);
        return ui.Add(
            new PerksPanelView
            {
                licenceView = PerksLicenceView.Build(sheet, gold),
                perkListView = PerkListView.Build(sheet, lent),
                lockedText = locked.Text(Bottom(110).Inset(50, 0, 50, 0).Up(20), Skin.Text.OnPaper.Sized(34)),
                lockedCard = locked.Put(FisheryCardView.Card, Top(290).Wide(480).Up(-40)),
                voucherButton = locked.Button(Bottom(84).Wide(360).Up(-60), Skin.Blue, "perks.vouchers", "ticket"),
                isLockedStateSwitch = ui.Switch("on", "off").Show(locked, "on").Show(open, "off"),
            }
        );
    }
}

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
        amountText.Text = current == next ? $"{gear.ProficiencyPoints:N0}" : $"{gear.ProficiencyPoints:N0}/{next:N0}";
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

/// <summary>A water's licence as a card: its picture, its number, and whose it is.</summary>
public sealed class FisheryCardController : BaseController<FisheryCardView, FisheryModel, GearContext>
{
    readonly PlayerAvatarController avatarController = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        var profile = Context.Game.PlayerManager.Player.Profile;
        View.playerName.Text = Label.Escape(profile.Name);
        SetupChild(avatarController, View.AvatarView, profile);
    }
}

/// <inheritdoc cref="FisheryCardController"/>
public sealed class FisheryCardView : BaseView<FisheryModel>
{
    public LoadableImage? picture;

    /// <summary>In place of a picture: the water fades into the paper.</summary>
    public GroundFace? sky;
    public required Label playerName;
    public required PhraselText fisheryName;
    public required Label fisheryNumber;
    public required PlayerAvatarView avatar;

    [States("on", "off")]
    public required TarnhookStateSwitch isPremiumStateSwitch;

    bool forcedPremium;

    public PlayerAvatarView AvatarView => avatar;

    /// <summary>Golden whatever the player has.</summary>
    public void ForcePremium(bool force)
    {
        forcedPremium = force;
        if (Model is not null)
            Show();
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
        if (Model.ExtendedGearModel is { } gear)
            ModelObserver.Observe(gear, Show);
    }

    protected override void OnModelChanged(FisheryModel? oldModel, FisheryModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        picture.Live?.Setup(newModel.LargeIcon?.ToDefaultEntry());
        sky.Live?.Show(newModel.SmallIcon);
        fisheryName.Setup(newModel.TranslationId);
        fisheryNumber.Text = $"{newModel.Index + 1}";
    }

    void Show() => isPremiumStateSwitch.Show(forcedPremium || Model.ExtendedGearModel is { IsPremium: true });

    /// <summary>The head of a sheet: the sky of the water, who fishes there, a seal.</summary>
    public static readonly Template<FisheryCardView> Head = new(
        "perks/licence-head",
        ui =>
        {
            ui.Place(Centre(1190, 760));
            var sky = ui.Child(Top(330).Inset(18, 18, 18, 0), "Sky")
                .Add(
                    new GroundFace(Ground.Water)
                    {
                        Line = .96f,
                        IsFading = true,
                        Tint = Colour.White with { A = .62f },
                    }
                );
            var golden = Frame(ui, 0, 10, Colour.Hex("#E8A21C"));
            Frame(ui, 16, 2, Skin.Pencil with { A = .7f });
            Frame(ui, 23, 1.5f, Skin.Pencil with { A = .7f });
            var photo = ui.Panel(Spot(0, 1, 216, 252).Inset(54, 58, 0, 0), Skin.Sheet with { Grain = false });
            photo.Node.Euler = new(0, 0, 2);
            photo.Panel(Top(176).Inset(14, 14, 14, 0), Skin.Tile with { Radius = 4, Shadow = 0, Edge = 0 });
            var crown = ui.Icon(Spot(0, 1, 76, 76).Inset(230, 24, 0, 0), "crown");
            crown.Node.Euler = new(0, 0, -14);
            var postmark = ui.Picture(Spot(0, 1, 124, 74).Inset(192, 158, 0, 0), "gear/postmark");
            (postmark.Mode, postmark.CatchesPointer) = (PictureMode.Contain, false);
            var seal = ui.Picture(Spot(1, 1, 176, 208).Inset(0, 76, 54, 0), "gear/wax-seal");
            (seal.Mode, seal.CatchesPointer) = (PictureMode.Contain, false);
            ui.Phrase(
                Top(76).Inset(306, 54, 250, 0),
                Skin.Text.Title.Sized(62).ToLeft.In(Skin.OnPaper).Edged(Skin.Cream),
                "licence.title"
            );
            return new()
            {
                sky = sky,
                fisheryName = ui.Phrase(
                    Top(42).Inset(308, 130, 250, 0),
                    Skin.Text.Value.Sized(34).ToLeft.In(Skin.OnPaper),
                    ""
                ),
                fisheryNumber = seal.Text(Top(128).Up(-16), Skin.Text.Title.Sized(64).Edged(Skin.Red.Deep)),
                avatar = photo.Put(PlayerAvatarView.Element, Top(160).Wide(160).Up(-22)),
                playerName = photo.Text(Bottom(54).Inset(10, 0, 10, 4), Skin.Text.Value.Sized(31).In(Skin.OnPaper)),
                isPremiumStateSwitch = ui.Switch("on", "off").Show(golden, "on").Show(crown, "on"),
            };
        }
    );

    static Box Frame(Node ui, float inset, float width, Colour colour)
    {
        var frame = ui.Box(Fill.Inset(inset, inset, inset, inset), Colour.White with { A = 0 });
        (frame.Radius, frame.Border, frame.BorderColour, frame.CatchesPointer) = (8, width, colour, false);
        return frame;
    }

    public static readonly Template<FisheryCardView> Card = new(
        "perks/licence",
        ui =>
        {
            ui.Place(Centre(480, 290));
            var look = Skin.Tile with { Radius = 30, Shadow = 10 };
            var plain = ui.Panel(Fill, look);
            var golden = ui.Panel(Fill, look with { Top = Skin.Gold.Light, Bottom = Skin.Gold.Body });
            var water = ui.Panel(Fill.Inset(14, 14, 14, 96), look with { Radius = 20, Shadow = 0 });
            var number = ui.Panel(Spot(1, 1, 64, 64).Inset(0, 26, 26, 0), Skin.Label);
            var crown = ui.Icon(Spot(0, 1, 64, 64).Along(24).Up(-20), "crown");
            return new()
            {
                picture = water.Image(Fill.Inset(4, 4, 4, 4)),
                fisheryName = water.Phrase(Bottom(56).Inset(16, 0, 16, 0).Up(6), Skin.Text.Title.Sized(38).Edged()),
                fisheryNumber = number.Text(Fill, Skin.Text.Value),
                avatar = ui.Put(PlayerAvatarView.Element, Spot(0, 0, 76, 76).Along(20).Up(12)),
                playerName = ui.Text(Bottom(60).Inset(112, 0, 20, 0).Up(20), Skin.Text.Value.Sized(36).Edged().ToLeft),
                isPremiumStateSwitch = ui.Switch("on", "off").Show(golden, "on").Show(crown, "on").Show(plain, "off"),
            };
        }
    );
}
