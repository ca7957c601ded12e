using System.Globalization;
using Tarnhook.Features.PowerScore;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.LuresAlbum;

/// <summary>The buttons below the cards.</summary>
public sealed class LuresAlbumControlPanelView : BaseUpdatableView<LuresAlbumControlPanelViewModel>
{
    public required TkButton upgradeLureButton;
    public required PriceView upgradeLurePriceView;

    /// <summary>They lead nobody to what he can't pay.</summary>
    public required Node upgradeHints;

    /// <summary>How heavy its fish are, and will be.</summary>
    public required Label weightsText;

    /// <summary>The experience that the upgrade brings.</summary>
    public required Label upgradeLureInfoText;

    /// <summary>What the upgrade adds to the player's strength.</summary>
    public required Label powerScoreText;

    /// <summary>In place of the button, as long as something is missing.</summary>
    public required Label hintText;

    /// <summary>The same where it can be got, with the ways to it behind it.</summary>
    public required TkButton findButton;
    public required Label findHintText;
    public required TkButton mysteriousFishUncoverButton;
    public required TkButton mysteriousFishRewardsButton;
    public required TkButton equipButton;

    /// <summary>What the lure is used with.</summary>
    public required RodThumbnailElement rodThumbnail;
    public required TkButton tutorialButton;
    public required TkButton sellLureButton;

    /// <summary>Of one copy.</summary>
    public required PriceView sellLurePriceView;

    /// <summary>What makes its fish heavier, and how much of that the player has.</summary>
    public required Node gaugesTitle;
    public required GearGauge rodGauge;
    public required GearGauge licenceGauge;
    public required GearGauge skillTreeGauge;

    readonly NewRodThumbnailModel rod = new(null, options: RodThumbnailFlags.ALLOW_NOTHING);

    public OrderedDelegate<RodModel> OnRodButtonClick => rodThumbnail.Clicked;
    public OrderedDelegate OnUpgradeLureButtonClick { get; } = new();
    public OrderedDelegate OnEquipButtonClick { get; } = new();
    public OrderedDelegate OnTutorialButtonClick { get; } = new();
    public OrderedDelegate OnLicenceButtonClick { get; } = new();
    public OrderedDelegate OnSkillTreeButtonClick { get; } = new();
    public OrderedDelegate OnSellLureButtonClick { get; } = new();
    public OrderedDelegate OnFindButtonClick { get; } = new();
    public OrderedDelegate OnMysteriousFishUncoverButtonClick { get; } = new();
    public OrderedDelegate OnMysteriousFishRewardsButtonClick { get; } = new();

    public override void OnModelUpdated()
    {
        base.OnModelUpdated();
        if (Model is null)
            return;
        upgradeLureButton.Node.Active = Model.LureUpgradable;
        upgradeHints.Active = Model.IsUpgradeAffordable;
        upgradeLureButton.Interactable = equipButton.Interactable = !Model.IsBusy;
        weightsText.Node.Active = Model.UpgradeWeights.Length > 0;
        weightsText.Text = Model.UpgradeWeights;
        upgradeLureInfoText.Node.Active = Model.UpgradeExpReward > 0;
        upgradeLureInfoText.Text = Phrasel.Values.BiggerAmountConverter.Convert(
            Phrasel.Values.XpConverter.Convert(Model.UpgradeExpReward.ToString("N0", CultureInfo.CurrentCulture))
        );
        powerScoreText.Node.Active = Model.PowerScore > 0;
        powerScoreText.Text = PowerScoreUtils.More(Model.PowerScore);
        hintText.Node.Active = Model.Hint.Length > 0 && !Model.HasNavigationPopupEnabled;
        findButton.Node.Active = Model.HasNavigationPopupEnabled;
        hintText.Text = findHintText.Text = Model.Hint;
        mysteriousFishUncoverButton.Node.Active = Model.IsMysteriousFishUncoverButtonEnabled;
        mysteriousFishRewardsButton.Node.Active = Model.IsMysteriousFishRewardsButtonEnabled;
        equipButton.Node.Active = Model.IsEquipButtonEnabled;
        equipButton.Node.Below<PhraselText>()!.Setup(Model.IsElsewhere ? "album.fishThere" : "equipAndGoFishing");
        rod.UpdateRodModel(Model.Rod);
        rodThumbnail.Node.Active = Model.Rod is not null;
        sellLureButton.Node.Active = Model.IsLureSellable;
        // The rod lies beside it: an empty bar would only be a riddle.
        rodGauge.Show(Model.WeightBonusesInfo is { Rod: > 0 } bonuses ? bonuses.Rod : null, Model.Heavier.Rod);
        licenceGauge.Show(Model.WeightBonusesInfo?.Licence, Model.Heavier.Licence);
        skillTreeGauge.Show(Model.WeightBonusesInfo?.SkillTree, Model.Heavier.SkillTree);
        gaugesTitle.Active = rodGauge.Node.Active || licenceGauge.Node.Active || skillTreeGauge.Node.Active;
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        rodThumbnail.Setup(rod);
        rodThumbnail.DisableShowNew();
        Listen(upgradeLureButton.OnClick, OnUpgradeLureButtonClick.Invoke);
        Listen(equipButton.OnClick, OnEquipButtonClick.Invoke);
        Listen(tutorialButton.OnClick, OnTutorialButtonClick.Invoke);
        Listen(findButton.OnClick, OnFindButtonClick.Invoke);
        Listen(mysteriousFishUncoverButton.OnClick, OnMysteriousFishUncoverButtonClick.Invoke);
        Listen(mysteriousFishRewardsButton.OnClick, OnMysteriousFishRewardsButtonClick.Invoke);
        Listen(sellLureButton.OnClick, OnSellLureButtonClick.Invoke);
        Listen(licenceGauge.button.OnClick, OnLicenceButtonClick.Invoke);
        Listen(skillTreeGauge.button.OnClick, OnSkillTreeButtonClick.Invoke);
        Listen(
            rodGauge.button.OnClick,
            () =>
            {
                if (Model?.Rod is { } shown)
                    OnRodButtonClick.Invoke(shown);
            }
        );
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        rod.Dispose();
    }
}

/// <summary>A way to heavier fish, and how far the player has come on it.</summary>
public sealed class GearGauge : Component
{
    public required TkButton button;
    public required Bar bar;
    public required Label gainText;

    /// <summary>There is nothing left to do for it.</summary>
    public required Node EnableOnOverflow;

    /// <param name="progress">From 0 to 1; less where it is still locked, none where it does nothing.</param>
    /// <param name="gain">What that brings, as a share.</param>
    public void Show(float? progress, float gain)
    {
        Node.Active = progress >= 0;
        bar.Value = Math.Clamp(progress ?? 0, 0, 1);
        gainText.Text = gain > 0 ? Phrasel.Values.Share(gain, "+0.#") : "";
        EnableOnOverflow.Active = progress >= 1;
    }
}
