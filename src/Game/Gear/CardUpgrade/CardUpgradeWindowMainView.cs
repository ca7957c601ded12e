using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.PowerScore;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Rendering;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Gear;

/// <summary>The card, what it does now, and what the next level adds.</summary>
public sealed class CardUpgradeWindowMainView : TkMainView<CardUpgradeViewModel>
{
    public required LureCardMainView cardMainView;
    public required LureCardDetailsView cardDetailsView;
    public required GroundFace ground;

    /// <summary>What the lure brings; it grows with it, into its outline.</summary>
    public required ModelDisplay fish;
    public required LoadableImage outline;
    public required Label upgradeText;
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

    public void EnableUpgradeButtons(bool enabled)
    {
        upgradeButton.Interactable = multiUpgradeButton.Interactable = enabled;
        upgradeButton.Node.Active |= enabled;
    }

    /// <param name="text">None where the next level is all that can be had.</param>
    public void ShowMultiUpgrade(string? text)
    {
        multiUpgradeButton.Node.Active = text is not null;
        multiUpgradeButtonText.Text = text ?? "";
    }

    /// <summary>
    /// The level that stands there has been paid: the button has no price any more, and leads back. Until it does, it is gone:
    /// a grey one looks broken.
    /// </summary>
    public void ShowTaken(LureModel lure)
    {
        cardDetailsView.ShowTaken(lure, Model.CardUpgradeElement);
        ShowPrice(false);
        ShowMultiUpgrade(null);
        upgradeText.Text = Phrasel.GetPhrasel("upgrade.done");
        upgradeButton.Node.Active = false;
    }

    void ShowPrice(bool isShown) =>
        singleUpgradePriceView.icon.Node.Active = singleUpgradePriceView.amountText.Node.Active = isShown;

    public void PlayUpgradeAnimation(bool isGreat, Action onEnd)
    {
        MainThread.Forget(cardMainView.PlayFuseAnimation());
        foreach (var particles in upgradeFX)
            particles.Play();
        var joy = isGreat ? maxAnimation : cardAnimation;
        Sequence.Run(
            fish,
            Step.Scale(fish, CardUpgradeLayout.GrownScale, .5f, Curve.EaseOut),
            Step.Wait(.15f),
            Step.Scale(fish, 1, .3f, Curve.EaseInOut)
        );
        fish.Play("jump");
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
        var lure = newModel.LureModel;
        ground.Show(lure.Fishery?.SmallIcon);
        // A water's own lure brings any fish: the heaviest stands for them.
        var caught = lure.Fish ?? lure.Fishery?.Fish.MaxBy(each => each.Rarity);
        var entry = caught?.AssetModel?.ToDefaultEntry();
        outline.Setup(entry);
        if (entry is not null)
            MainThread.Forget(fish.Show(entry));
        fish.Look = lure.Fish is not null && !lure.WasCaught ? ModelLook.NotCaught : ModelLook.Shown;
        fish.Play("idle");
        upgradeButton.Node.Active = true;
        ShowPrice(true);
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
        var lure = Model.CardUpgradeElement;
        cardDetailsView.Show(lure, Model.LureModel.Fish);
        outline.Node.Active = lure.HasNextUpgrade;
        upgradeText.Text = Phrasel.GetPhrasel(
            Model.IsNext ? "upgrade.next" : "upgrade.toLevel",
            lure.Level + (lure.HasNextUpgrade ? 2 : 1)
        );
    }
}

/// <summary>The values of a lure, each with what the next level adds.</summary>
public sealed class LureCardDetailsView : Component
{
    const float CountSeconds = .7f;

    public required StarRow starsView;
    public required CardUpgradeSingleDetail weightInfo;
    public required CardUpgradeSingleDetail probabilityInfo;
    public required CardUpgradeSingleDetail experienceInfo;
    public required CardUpgradeSingleDetail powerScoreInfo;

    float shownWeight;

    /// <param name="fish">None for a water's own lure, which brings any.</param>
    public void Show(CardUpgradeElement lure, FishContentModel? fish)
    {
        starsView.Lit = lure.Stars;
        // Those that the next level adds are to be seen already.
        for (int i = lure.Stars; i < Math.Min(lure.Stars + lure.NextStarsDelta, starsView.Stars.Count); i++)
            (starsView.Stars[i].Effect, starsView.Stars[i].Tint) = (null, Colour.White with { A = .5f });
        // There it is a share of the heaviest.
        weightInfo
            .title
            ?.Text = fish is null
                ? Phrasel.GetPhrasel("upgrade.share")
                : Phrasel.GetPhrasel("upgrade.usual", Phrasel.GetPhrasel(fish.TranslationId));
        weightInfo.Show(
            Weight(lure.Weight, fish is not null),
            Weight(lure.Weight + lure.NextWeightDelta, fish is not null)
        );
        if (shownWeight > 0 && shownWeight < lure.Weight)
            Sequence.Run(
                weightInfo,
                Step.Value(
                    shownWeight,
                    lure.Weight,
                    CountSeconds,
                    weight => weightInfo.totalText.Text = Weight(weight, fish is not null),
                    Curve.EaseOut
                )
            );
        shownWeight = lure.Weight;
        ShowGains(lure.Probability, lure.Probability + lure.NextProbabilityDelta, lure.NextXpDelta);
    }

    /// <summary>What never changes tells nothing.</summary>
    void ShowGains(float probability, float nextProbability, float xp)
    {
        probabilityInfo.Node.Active = nextProbability != probability;
        probabilityInfo.Show(
            CardUpgradeElement.ProbabilityFormatYEET(probability, false) + " →",
            CardUpgradeElement.ProbabilityFormatYEET(nextProbability, false)
        );
        experienceInfo.Node.Active = xp != 0;
        experienceInfo.Show("", CardUpgradeElement.XpFormatYEET(xp, true));
    }

    /// <summary>The lure has reached what was promised here, or more if it were several levels.</summary>
    public void ShowTaken(LureModel lure, CardUpgradeElement before)
    {
        var now = lure.Upgrades[lure.Level];
        starsView.Lit = lure.GetStarsAmountPerLevel(lure.Level);
        weightInfo.valueText.Text = Weight(now.Weight, lure.Fish is not null);
        int levels = lure.Level - before.Level;
        ShowGains(
            before.Probability,
            now.Probability,
            lure.Upgrades.Skip(before.Level + 1).Take(levels).Sum(each => each.FusionExpReward)
        );
        // Known for one level only: the toast tells what all of them bring.
        if (levels > 1)
            ShowPowerScore(0);
    }

    /// <summary>How much stronger the next level makes the player; hidden where it doesn't.</summary>
    public void ShowPowerScore(double points)
    {
        powerScoreInfo.Node.Active = points > 0;
        powerScoreInfo.Show("", PowerScoreUtils.More(points));
    }

    static string Weight(float weight, bool hasFish) =>
        hasFish
            ? CardUpgradeElement.WeightFormatYEET(weight, false)
            : Phrasel.Values.PercentConverter.Convert((int)MathF.Round(weight));
}

/// <summary>A value as it is and as it will be.</summary>
public sealed class CardUpgradeSingleDetail : Component
{
    public Label? title;
    public required Label totalText;
    public required Label valueText;

    /// <summary>Between both.</summary>
    public Node? arrow;

    public void Show(string now, string next)
    {
        (totalText.Text, valueText.Text) = (now, next == now ? "" : next);
        totalText.Node.Active = now.Length > 0;
        arrow?.Active = next != now;
    }
}
