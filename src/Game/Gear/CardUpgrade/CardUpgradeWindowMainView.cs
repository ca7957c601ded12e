using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.PowerScore;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Gear;

/// <summary>The card, what it does now, and what the next level adds.</summary>
public sealed class CardUpgradeWindowMainView : TkMainView<CardUpgradeViewModel>
{
    public required LureCardMainView cardMainView;
    public required LureCardDetailsView cardDetailsView;
    public required PriceView singleUpgradePriceView;
    public required TkButton upgradeButton;

    /// <summary>Several levels at once, below the one for the next.</summary>
    public required TkButton multiUpgradeButton;
    public required Label multiUpgradeButtonText;
    public required PriceView multiUpgradePriceView;
    public required FishScorePanel fishScorePanel;
    public required Particles[] upgradeFX;

    /// <summary>The joy of a new level, and the greater one of the last.</summary>
    public required Sequence cardAnimation;
    public required Sequence maxAnimation;

    public OrderedDelegate Upgrade { get; } = new();
    public PriceView SingleUpgradePriceView => singleUpgradePriceView;

    public OrderedDelegate MultiUpgrade { get; } = new();

    public OrderedDelegate OnSimulatedScoreDepleted => fishScorePanel.OnSimulatedScoreDepleted;

    public void EnableUpgradeButtons(bool enabled) =>
        upgradeButton.Interactable = multiUpgradeButton.Interactable = enabled;

    /// <param name="text">None where the next level is all that can be had.</param>
    public void ShowMultiUpgrade(string? text)
    {
        multiUpgradeButton.Node.Active = text is not null;
        multiUpgradeButtonText.Text = text ?? "";
    }

    public void PlayUpgradeAnimation(bool isLast, Action onEnd)
    {
        MainThread.Forget(cardMainView.PlayFuseAnimation());
        foreach (var particles in upgradeFX)
            particles.Play();
        var joy = isLast ? maxAnimation : cardAnimation;
        joy.Rewind();
        joy.Play(onEnd);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, Show);
        ModelObserver.Observe(Model.FishScoreData, ShowScore);
        ModelObserver.Observe(Model.PowerScore, cardDetailsView.ShowPowerScore);
    }

    protected override void OnModelChanged(CardUpgradeViewModel? oldModel, CardUpgradeViewModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        Show();
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(upgradeButton.OnClick, Upgrade.Invoke);
        Listen(multiUpgradeButton.OnClick, MultiUpgrade.Invoke);
    }

    void ShowScore(FishScoreUIData? score)
    {
        if (score is null)
            fishScorePanel.Node.Active = false;
        else
            fishScorePanel.Setup(score);
    }

    void Show()
    {
        cardDetailsView.Show(Model.CardUpgradeElement, Model.LureModel.Fish is not null);
    }
}

/// <summary>The values of a lure, each with what the next level adds.</summary>
public sealed class LureCardDetailsView : Component
{
    public required StarRow starsView;
    public required CardUpgradeSingleDetail levelInfo;
    public required CardUpgradeSingleDetail weightInfo;
    public required CardUpgradeSingleDetail probabilityInfo;
    public required CardUpgradeSingleDetail experienceInfo;
    public required CardUpgradeSingleDetail powerScoreInfo;

    public void Show(CardUpgradeElement lure, bool hasFish)
    {
        starsView.Lit = lure.Stars;
        levelInfo.Show($"{lure.Level + 1}", lure.HasNextUpgrade ? $"{lure.Level + 2}" : "");
        // A water's own lure brings any fish: there it is a share of the heaviest.
        weightInfo.title.Setup(hasFish ? "upgrade.weight" : "upgrade.share");
        weightInfo.Show(Weight(lure.Weight, hasFish), Weight(lure.Weight + lure.NextWeightDelta, hasFish));
        // Where it never changes it tells nothing.
        probabilityInfo.Node.Active = lure.HasNextProbabilityDelta;
        probabilityInfo.Show(
            CardUpgradeElement.ProbabilityFormatYEET(lure.Probability, false),
            CardUpgradeElement.ProbabilityFormatYEET(lure.Probability + lure.NextProbabilityDelta, false)
        );
        experienceInfo.Node.Active = lure.HasNextXpDelta;
        experienceInfo.Show("", CardUpgradeElement.XpFormatYEET(lure.NextXpDelta, true));
    }

    /// <summary>How much stronger the next level makes the player; hidden where it doesn't.</summary>
    public void ShowPowerScore(double points)
    {
        powerScoreInfo.Node.Active = points > 0;
        powerScoreInfo.Show("", PowerScoreUtils.FormatPointsWithSign(points, PowerScoreFormat.SCORE, shorten: false));
    }

    static string Weight(float weight, bool hasFish) =>
        hasFish
            ? CardUpgradeElement.WeightFormatYEET(weight, false)
            : Phrasel.Values.PercentConverter.Convert((int)MathF.Round(weight));
}

/// <summary>A value as it is and as it will be.</summary>
public sealed class CardUpgradeSingleDetail : Component
{
    public required PhraselText title;
    public required Label totalText;
    public required Label valueText;

    public void Show(string now, string next) => (totalText.Text, valueText.Text) = (now, next == now ? "" : next);
}
