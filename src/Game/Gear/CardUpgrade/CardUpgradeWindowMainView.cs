using System.Numerics;
using Tarnhook.Content;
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

    /// <summary>Where he has just paid: whoever presses there once more goes back, and buys nothing.</summary>
    public required TkButton doneButton;

    /// <summary>Several levels at once, beside the one for the next.</summary>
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
    public OrderedDelegate Done { get; } = new();

    public OrderedDelegate OnSimulatedScoreDepleted => fishScorePanel.OnSimulatedScoreDepleted;

    /// <param name="canLeave">Until then the way back is gone: a grey one looks broken.</param>
    public void EnableButtons(bool canUpgrade, bool canLeave)
    {
        upgradeButton.Interactable = multiUpgradeButton.Interactable = canUpgrade;
        doneButton.Node.Active = canLeave;
    }

    /// <param name="text">None where the next level is all that can be had.</param>
    public void ShowMultiUpgrade(string? text)
    {
        multiUpgradeButton.Node.Active = text is not null;
        multiUpgradeButtonText.Text = text ?? "";
        Arrange();
    }

    /// <summary>Once a level has been taken here, the next ones stand beside its place, one above the other.</summary>
    void Arrange()
    {
        var aside = CardUpgradeLayout.Aside;
        bool areTwo = Model.HasTaken && multiUpgradeButton.Node.Active;
        upgradeButton.Node.Place(
            !Model.HasTaken ? CardUpgradeLayout.Main
            : areTwo ? aside.High(74).Up(41)
            : aside
        );
        multiUpgradeButton.Node.Place(areTwo ? aside.High(74).Up(-41) : aside);
        upgradeText.Style = Model.HasTaken ? CardUpgradeLayout.OnAside : CardUpgradeLayout.OnMain;
    }

    /// <summary>What he has just paid for stands where it was promised, until he takes a further step.</summary>
    public void ShowTaken(LureModel lure)
    {
        if (Model.IsNext)
            fishScorePanel.GoOn();
        cardDetailsView.ShowTaken(lure, Model.CardUpgradeElement);
    }

    /// <summary>Nothing more can be had here.</summary>
    public void ShowDone()
    {
        upgradeButton.Node.Active = false;
        ShowMultiUpgrade(null);
    }

    public void PlayUpgradeAnimation(bool isGreat, Action onEnd)
    {
        MainThread.Forget(cardMainView.PlayFuseAnimation());
        foreach (var particles in upgradeFX)
            particles.Play();
        var joy = isGreat ? maxAnimation : cardAnimation;
        // It stays as large as it was promised. Further levels only let it swell for a moment: there is no more room.
        Sequence.Run(
            fish,
            Step.Scale(fish, CardUpgradeLayout.GrownScale * 1.06f, .5f, Curve.EaseOut),
            Step.Call(() => outline.Node.Active = false),
            Step.Scale(fish, CardUpgradeLayout.GrownScale, .3f, Curve.EaseInOut)
        );
        fish.Play("wiggle");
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
        var caught = lure.Fish ?? ExampleFor(lure);
        cardDetailsView.Setup(lure, caught);
        var entry = caught?.AssetModel?.ToDefaultEntry();
        outline.Setup(entry);
        if (entry is not null)
            MainThread.Forget(fish.Show(entry));
        fish.Look = lure.Fish is not null && !lure.WasCaught ? ModelLook.NotCaught : ModelLook.Shown;
        fish.Node.Scale = Vector3.One;
        fish.Play("idle");
        upgradeButton.Node.Active = true;
        Show();
    }

    /// <summary>A water's own lure brings any fish: the rarest that the player knows stands for them.</summary>
    static FishContentModel? ExampleFor(LureModel lure)
    {
        var water = Game.Instance.FisheryManager.GetFishery(lure.Fishery?.Id);
        var fish = lure.Fishery?.Fish.Where(each => each.Rarity <= FishRarity.LEGENDARY).OrderBy(each => each.Rarity);
        return fish?.LastOrDefault(each => water?.CaughtFish.Contains(each.Id) == true) ?? fish?.FirstOrDefault();
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(upgradeButton.OnClick, Upgrade.Invoke);
        Listen(doneButton.OnClick, Done.Invoke);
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
        if (Model.IsNext)
            cardDetailsView.ShowNext(lure);
        else
            cardDetailsView.Show(lure);
        // The fish grows into it, and leaves it behind.
        if (!Model.HasTaken)
            outline.Node.Active = lure.HasNextUpgrade;
        upgradeText.Text = Phrasel.GetPhrasel(
            Model.HasTaken ? "upgrade.next" : "upgrade.toLevel",
            lure.Level + (lure.HasNextUpgrade ? 2 : 1)
        );
    }
}

/// <summary>The values of a lure, each with what the next level adds.</summary>
public sealed class LureCardDetailsView : Component
{
    const float CountSeconds = .7f;

    /// <summary>The level that has just been reached; empty until then.</summary>
    public required Label reachedText;

    /// <summary>Whose stars they are.</summary>
    public required Label levelText;
    public required StarRow starsView;

    /// <summary>What a further level would bring, in the place of the stars.</summary>
    public required Label nextText;
    public required CardUpgradeSingleDetail weightInfo;
    public required CardUpgradeSingleDetail probabilityInfo;
    public required CardUpgradeSingleDetail experienceInfo;
    public required CardUpgradeSingleDetail powerScoreInfo;

    /// <summary>A water's own lure has its weights in per cent of the heaviest.</summary>
    float unit = 1;

    /// <param name="fish">What the lure brings, or an example of it.</param>
    public void Setup(LureModel lure, FishContentModel? fish)
    {
        unit = lure.Fish is null && fish is not null ? fish.MaxFishWeight / 100 : 1;
        weightInfo
            .title
            ?.Text = fish is null ? "" : Phrasel.GetPhrasel("upgrade.usual", Phrasel.GetPhrasel(fish.TranslationId));
    }

    public void Show(CardUpgradeElement lure)
    {
        reachedText.Text = "";
        ShowStars(lure.Level, lure.Stars);
        // Those that the next level adds are to be seen already.
        for (int i = lure.Stars; i < Math.Min(lure.Stars + lure.NextStarsDelta, starsView.Stars.Count); i++)
            (starsView.Stars[i].Effect, starsView.Stars[i].Tint) = (null, Colour.White with { A = .5f });
        weightInfo.Show(Weight(lure.Weight), Weight(lure.Weight + lure.NextWeightDelta));
        ShowGains(lure);
    }

    /// <summary>Beside the level that has just been taken.</summary>
    public void ShowNext(CardUpgradeElement lure)
    {
        starsView.Node.Parent!.Active = levelText.Node.Active = false;
        nextText.Node.Active = true;
        nextText.Text = Phrasel.GetPhrasel("upgrade.offer", lure.Level + 2, Weight(lure.Weight + lure.NextWeightDelta));
        ShowGains(lure);
    }

    void ShowStars(int level, int count)
    {
        starsView.Node.Parent!.Active = levelText.Node.Active = true;
        levelText.Text = Phrasel.GetPhrasel("upgrade.level", level + 1);
        nextText.Node.Active = false;
        starsView.Lit = count;
    }

    void ShowGains(CardUpgradeElement lure) =>
        ShowGains(lure.Probability, lure.Probability + lure.NextProbabilityDelta, lure.NextXpDelta);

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
        reachedText.Text = Phrasel.GetPhrasel("upgrade.reached", lure.Level + 1);
        ShowStars(lure.Level, lure.GetStarsAmountPerLevel(lure.Level));
        weightInfo.Show(Weight(before.Weight), Weight(now.Weight));
        Sequence.Run(
            weightInfo,
            Step.Value(
                before.Weight,
                now.Weight,
                CountSeconds,
                weight => weightInfo.valueText.Text = Weight(weight),
                Curve.EaseOut
            )
        );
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

    string Weight(float weight) => CardUpgradeElement.WeightFormatYEET(weight * unit, false);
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
