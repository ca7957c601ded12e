using System.Globalization;
using Tarnhook.Content;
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
        voucherButton.Node.Active = newModel.HasVoucher;
    }

    public static PerksPanelView Build(Node ui)
    {
        var open = ui.Child(Fill, "Open");
        var locked = ui.Panel(Centre(820, 520), Skin.Panel);
        locked.Phrase(Bottom(110).Inset(50, 0, 50, 0).Up(20), Skin.Text.Body.Sized(34), "skills.locked");
        return ui.Add(
            new PerksPanelView
            {
                licenceView = PerksLicenceView.Build(open.Panel(Left(560), Skin.Panel)),
                perkListView = PerkListView.Build(open.Panel(Fill.Inset(580, 0, 0, 0), Skin.Panel)),
                lockedCard = locked.Put(FisheryCardView.Card, Top(300).Wide(500).Up(-50)),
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
    public required FisheryCardView frontCard;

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
        probabilityBonus.Setup(gear.CurrentUpgrade?.ProbabilityBonus ?? 0);
        speedBonus.Setup(gear.CurrentUpgrade?.DamageBonus ?? 0);
        probabilityBonus.Node.Active = gear.Upgrades.Exists(each => each.ProbabilityBonus > 0);
        isPremiumStateSwitch.Show(gear.IsPremium);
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

    public static PerksLicenceView Build(PanelFace panel)
    {
        var bar = panel.Bar(Top(40).Inset(40, 0, 40, 0).Up(-420), Skin.Gold, 1);
        var upgrade = panel.Button(Bottom(92).Inset(50, 0, 50, 0).Up(40), Skin.Gold, "licence.premium.get", "crown");
        var premium = panel.Phrase(
            Bottom(92).Inset(50, 0, 50, 0).Up(40),
            Skin.Text.Value.In(Skin.Sun),
            "licence.premium"
        );
        var next = panel.Phrase(Top(40).Inset(40, 0, 40, 0).Up(-466), Skin.Text.Label, "licence.next");
        var last = panel.Phrase(Top(40).Inset(40, 0, 40, 0).Up(-466), Skin.Text.Label, "licence.last");
        return panel.Node.Add(
            new PerksLicenceView
            {
                frontCard = panel.Put(FisheryCardView.Card, Top(290).Wide(480).Up(-36)),
                levelInfoText = panel.Text(Top(56).Inset(40, 0, 40, 0).Up(-346), Skin.Text.Title.Sized(40)),
                progressBar = bar,
                amountText = bar.Text(Fill, Skin.Text.Small.Edged()),
                speedBonus = panel.Put(LicenceBonusElement.Speed, Top(76).Inset(40, 0, 40, 0).Up(-528)),
                probabilityBonus = panel.Put(LicenceBonusElement.Probability, Top(76).Inset(40, 0, 40, 0).Up(-616)),
                upgradeButton = upgrade,
                isPremiumStateSwitch = panel.Node.Switch("on", "off").Show(premium, "on").Show(upgrade, "off"),
                maxLevelStateSwitch = panel.Node.Switch("on", "off").Show(last, "on").Show(next, "off"),
            }
        );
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

    public static readonly Template<LicenceBonusElement> Speed = Make("energy", "licence.speed", "licence.speed.hint");
    public static readonly Template<LicenceBonusElement> Probability = Make(
        "star",
        "licence.chance",
        "licence.chance.hint"
    );

    static Template<LicenceBonusElement> Make(string icon, string nameKey, string hintKey) =>
        new(
            $"perks/bonus/{icon}",
            ui =>
            {
                ui.Place(Centre(480, 76));
                var well = ui.Panel(Fill, Skin.Well);
                well.Icon(Left(48).High(48).Along(14), icon);
                well.Phrase(Fill.Inset(76, 0, 210, 0), Skin.Text.Value.Sized(30).ToLeft, nameKey);
                well.Hint(Right(44).High(44).Along(-12), hintKey);
                return new() { amountText = well.Text(Right(130).Along(-66), Skin.Text.Value.Sized(36).ToRight) };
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
        View.playerName.Text = profile.Name;
        SetupChild(avatarController, View.AvatarView, profile);
    }
}

/// <inheritdoc cref="FisheryCardController"/>
public sealed class FisheryCardView : BaseView<FisheryModel>
{
    public required LoadableImage picture;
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
        picture.Setup(newModel.LargeIcon?.ToDefaultEntry());
        fisheryName.Setup(newModel.TranslationId);
        fisheryNumber.Text = $"{newModel.Index + 1}";
    }

    void Show() => isPremiumStateSwitch.Show(forcedPremium || Model.ExtendedGearModel is { IsPremium: true });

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
