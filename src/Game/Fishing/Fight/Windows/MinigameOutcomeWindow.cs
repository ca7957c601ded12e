using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using Tarnhook.Ui.Switches;
using Tarnhook.Ui.Toolkit;

namespace Tarnhook.Fishing.Fight;

/// <summary>What a catch is and what it is worth, told one thing after the other.</summary>
public sealed class MinigameOutcomeWindow : BaseMainView<MinigameModel>, IHasOwnKeys
{
    const float CountTime = .7f;

    /// <summary>So fast that the points win a star every now and then, and not all at once.</summary>
    const float PointsTime = .9f;
    const float ComboTime = .55f;

    /// <summary>A catch like many others is told in one go.</summary>
    const float QuickTime = .7f;
    const float ChangeTime = .4f;

    /// <summary>The fish has the screen for itself before anything is told of a great one.</summary>
    const float AweTime = 1.1f;

    /// <summary>The same for one of which people will still speak in years.</summary>
    const float LongAweTime = 2.8f;
    const float DegreesForUnit = .35f;

    /// <summary>Two stars share one.</summary>
    const int StarNotes = 5;
    const float AroundRarity = 52;

    /// <summary>So many fly for all of them.</summary>
    const int Coins = 6;

    /// <summary>For who wants to go on before all was told.</summary>
    const float LookTime = .6f;

    /// <summary>The same for one that had a moment of its own. A second press goes on at once.</summary>
    const float LongLookTime = 2;

    /// <summary>Who has landed so many knows that he has all of it, too, when he casts again.</summary>
    const int New = 12;
    internal const float FullHeight = 800;
    internal const float WeightSize = 178;
    const float LongWeightSize = 146;

    /// <summary>For the stars below it, and for the ribbon above.</summary>
    const float RoomBelow = 132;
    const float RoomAbove = 58;

    public required Node windowPanel;

    public required MinigameOutcomeMultiFishingElement multiFishingOutcomeElement;
    public required Node ribbon;
    public required Particles confetti;
    public required Label ribbonText;
    public required Label fishName;

    /// <summary>For one that comes in colours of its own.</summary>
    public required FishVariantBadgeElement fishVariantBadge;
    public required GreatMoment moment;
    public required AnchoredWidget fishNameBox;
    public required Label rarity;
    public required StarRow sizeStars;
    public required Label sizeName;

    /// <summary>On the weight, when luck had a hand in it.</summary>
    public required GearLuckIcon gearLuckIcon;
    public required Label fishWeightText;
    public required Label fishWeightUnit;
    public required Label bestLabel;
    public required Label bestWeight;
    public required Label fishPointsText;

    /// <summary>What a dream fish would have brought without its dream.</summary>
    public required Label dreamFishingComparablePointsText;
    public required PhraselText fishPointsLabel;
    public required Label bonusComboPercent;
    public required PhraselText bonusComboLabel;
    public required Label softCurrencyRewardText;

    /// <summary>What happy hours have brought on top, and how many of the coins a guest of honour has got.</summary>
    public required Label vipBonusText;

    /// <summary>Makes room for that: the coin says it, too.</summary>
    public required PhraselText softCurrencyLabel;

    /// <summary>On the coins: tells for how many more fish of the day they are paid in full.</summary>
    public required GestureHandlers scRewardInfoButton;
    public required Node bestFishContainer;
    public required Label bestFishLabel;
    public required Label bestFishPlace;

    /// <summary>To everybody who has caught such a fish.</summary>
    public required TkButton showBiggestFishButton;

    /// <summary>
    /// What has caught it, or the one for this fish: with its green arrow it can be made better now, and a press leads there.
    /// </summary>
    public required LureCardPreviewProxyElement lureCard;

    /// <summary>On the card of a lure that has not caught it.</summary>
    public required Node isOtherLure;

    /// <summary>How it fights, so that one knows it the next time.</summary>
    public required Label fishTags;

    /// <summary>On the combo, when a skill of this water has added to it.</summary>
    public required LoadableImage comboBonusSkill;

    /// <summary>From here the coins fly off to the purse.</summary>
    public required Picture softCurrencyIcon;
    public required UITargetParticleAnimation coinFlights;

    /// <summary>On the cards: which of them such a fish brings only so often.</summary>
    public required GestureHandlers fishRewardsInfo;

    /// <summary>Beside the weight, for who has seen a heavier one.</summary>
    public required TkButton howToGetBiggerFishButton;

    /// <summary>The first three places shine.</summary>
    public required RankingPlaceStateSwitch rankPlaceStateSwitch;

    /// <summary>Everything that there is to say besides the numbers.</summary>
    public required Node honours;
    public required Template<FishStampElement> stampTemplate;

    /// <summary>The cards of its own lure, for a new species.</summary>
    public required FishRewardsElement fishRewardsElement;

    /// <summary>The new stars of the water, when there are any.</summary>
    public required StarMeterGainElement starMeterLine;

    readonly List<FishStampElement> fishStamps = [];
    public required TkButton claimButton;
    public required PhraselText claimText;
    public required TkButton castAgainButton;
    public required PhraselText castAgainText;
    public required HelpersAlong helpersAlong;

    /// <summary>Catches what is meant for that: it lies there before the panel has come in, as the hand does.</summary>
    public required Node castAgainPlace;
    public required TkButton blende;

    /// <summary>Takes a picture of it all.</summary>
    public required TkButton shareButton;

    /// <summary>On the hanging fish: a drag turns it, a tap makes it wiggle.</summary>
    public required GestureHandlers fishTouchListener;

    /// <summary>What one presses, and what is told of other things than the fish: its picture does without them.</summary>
    public IReadOnlyList<INode> BesideCatch =>
        [
            claimButton,
            castAgainButton,
            shareButton,
            howToGetBiggerFishButton,
            showBiggestFishButton,
            lureCard,
            isOtherLure,
            starMeterLine,
            multiFishingOutcomeElement.leftButton,
            multiFishingOutcomeElement.rightButton,
            .. Node.Get<FightPanels>()!.Places.Values,
        ];

    /// <summary>Everything has been told.</summary>
    public bool IsRevealed { get; private set; }

    /// <summary>Of all that were caught, the one that hangs there.</summary>
    MinigameFishModel fish = null!;

    Sequence? reveal;
    bool wasSoundPlayed;
    bool wasBestBeaten;
    bool hadMoment;

    public OrderedDelegate blendeClicked { get; } = new();
    public OrderedDelegate animationFinished { get; } = new();
    public OrderedDelegate castAgainClicked { get; } = new();
    public OrderedDelegate howToGetBiggerFishClicked { get; } = new();
    public OrderedDelegate showBiggestFish { get; } = new();
    public OrderedDelegate upgradeClicked { get; } = new();
    public OrderedDelegate shareClicked { get; } = new();
    public OrderedDelegate fishTapped { get; } = new();
    public OrderedDelegate<float> fishTurned { get; } = new();

    /// <summary>Another fish of the catch is to hang there.</summary>
    public OrderedDelegate<MinigameFishModel> changeFish { get; } = new();

    /// <summary>Tells it all, in a few seconds.</summary>
    public void Reveal()
    {
        if (reveal is not null)
            Node.Remove(reveal);
        reveal = Node.Add(new Sequence(Steps()));
        reveal.Play(OnRevealed);
    }

    public void SpeedUp()
    {
        if (reveal is { IsPlaying: true })
            reveal.Speed = 6;
    }

    /// <summary>One of several that were caught together. Nobody reads on while the first one is still told of.</summary>
    public void ChangeFish(int index)
    {
        if (!IsRevealed)
        {
            SpeedUp();
            return;
        }
        SetupFish(index);
        changeFish.Invoke(fish);
        ribbon.Scale = new(1);
        foreach (var stamp in fishStamps)
            stamp.Node.Scale = new(1);
        Sequence.Run(windowPanel, Step.Value(0, 1, ChangeTime, ShowShare, Curve.EaseOut));
    }

    /// <summary>Leaves the result on the screen for a moment.</summary>
    public void Linger(Action then) =>
        Node.Add(new Sequence(Step.Wait(hadMoment ? LongLookTime : LookTime))).Play(then);

    /// <summary>While the fish has its moment there is no button yet: who presses where it will be wants to hear the rest.</summary>
    void OnCastAgain()
    {
        if (moment.Node.Active)
            SpeedUp();
        else
            castAgainClicked.Invoke();
    }

    protected override void RegisterEvents()
    {
        Listen(claimButton.OnClick, CloseButtonClicked.Invoke);
        Listen(castAgainButton.OnClick, OnCastAgain);
        Listen(blende.OnClick, blendeClicked.Invoke);
        Listen(howToGetBiggerFishButton.OnClick, OnAdviceClicked);
        Listen(showBiggestFishButton.OnClick, showBiggestFish.Invoke);
        Listen(lureCard.lureCard.OnLureClick, upgradeClicked.Invoke);
        Listen(shareButton.OnClick, shareClicked.Invoke);
        multiFishingOutcomeElement.changeFish.Add(ChangeFish);
        Listen(multiFishingOutcomeElement.leftButton.OnClick, () => multiFishingOutcomeElement.Turn(-1));
        Listen(multiFishingOutcomeElement.rightButton.OnClick, () => multiFishingOutcomeElement.Turn(1));
        scRewardInfoButton.tap.Add(OnCoinsTapped);
        fishRewardsInfo.tap.Add(OnRewardsTapped);
        fishTouchListener.tap.Add(OnFishTapped);
        fishTouchListener.move.Add(OnFishDragged);
    }

    /// <summary>Covered by another window it tells on.</summary>
    protected override void WhenFreed()
    {
        base.WhenFreed();
        Sound.StopSoundEffect(SoundName.FISH_OUT_COUNTER);
    }

    protected override void UnregisterEvents()
    {
        multiFishingOutcomeElement.changeFish.Remove(ChangeFish);
        scRewardInfoButton.tap.Remove(OnCoinsTapped);
        fishRewardsInfo.tap.Remove(OnRewardsTapped);
        fishTouchListener.tap.Remove(OnFishTapped);
        fishTouchListener.move.Remove(OnFishDragged);
    }

    protected override void WhenResized() => Fit();

    /// <summary>A wide screen is low.</summary>
    void Fit()
    {
        var scale = Math.Clamp(Node.Size.Y / (FullHeight + RoomBelow + RoomAbove), .5f, 1);
        windowPanel.Scale = new(scale);
        windowPanel.AnchoredPosition = windowPanel.AnchoredPosition with { Y = RoomBelow * scale - Node.Size.Y / 2 };
    }

    protected override void OnModelChanged(MinigameModel? oldModel, MinigameModel newModel)
    {
        wasSoundPlayed = IsRevealed = false;
        blende.Node.Active = true;
        shareButton.Node.Active = false;
        castAgainButton.Node.Active = newModel.CanCastAgain;
        helpersAlong.ForceSetup(newModel);
        claimButton.Node.Place(MinigameOutcomeLayout.Claim(isAlone: !newModel.CanCastAgain));
        claimText.TranslationId = newModel.OtherFish.Count > 0 ? "claim_all" : "claim";
        castAgainText.TranslationId =
            newModel.Fishery.CaughtFishOnAllFisheries < New ? "fight.claimAndCast" : "fight.again";
        multiFishingOutcomeElement.Setup(newModel.AllFish);
        var finished = newModel.FinishedModel;
        var rewards = finished?.FishRewards?.Filter(reward => reward.CountGiven > 0);
        fishRewardsElement.Node.Active = rewards is { IsEmpty: false };
        if (fishRewardsElement.Node.Active)
            fishRewardsElement.Setup(rewards!);
        SetupFish(0);
        var vipBonus = newModel.FinishedModel?.ScVipBonus ?? 0;
        var hours = MoreCoinsFor(newModel);
        // The common ones bring no more than later.
        var isFirstEver =
            newModel.MainFish is { WeightToBeat: null, Fish.Rarity: not FishRarity.COMMON }
            && newModel.FinishedModel is { SoftCurrencyReward: > 0 };
        vipBonusText.Text = Join(
            "\n",
            Join(
                "  ",
                newModel.DreamFishingTriggered ? $"({WithoutDream(newModel.AllFish):N0})" : "",
                hours > 0 ? Phrasel.GetPhrasel("happyHours.more", MathF.Round(hours * 100)) : "",
                vipBonus > 0 ? Phrasel.GetPhrasel("vip_additional_sc_fishing", vipBonus) : ""
            ),
            isFirstEver ? Phrasel.GetPhrasel("fight.firstEver") : ""
        );
        softCurrencyLabel.Node.Active = vipBonusText.Text.Length == 0;
        // Else one wonders why it is always the same.
        bonusComboLabel.TranslationId = newModel.Combo.IsFull ? "fight.combo.whole" : "fight.combo";
        var skill = newModel.Combo.ComboBonusSkill?.Icon;
        comboBonusSkill.Node.Active = skill is not null;
        comboBonusSkill.Setup(skill?.ToDefaultEntry());
        starMeterLine.Node.Active = NewStars > 0 && newModel.Fishery.StarMeter is { Thresholds.Count: > 0 };
        if (starMeterLine.Node.Active)
            starMeterLine.Setup(newModel.Fishery.StarMeter!);
        // Nobody is led away from a match.
        starMeterLine.button.On = newModel.Contest is null;
    }

    /// <summary>What all of them would have been paid, as with the points beside it.</summary>
    static float WithoutDream(IEnumerable<MinigameFishModel> all) =>
        all.Sum(each => each.DreamFishing.Triggered ? each.DreamFishing.ComparableScReward : each.ScReward);

    static string Join(string between, params string[] texts) =>
        string.Join(between, texts.Where(text => text.Length > 0));

    /// <summary>Everything about one fish but its numbers, which run.</summary>
    void SetupFish(int index)
    {
        fish = Model.AllFish[index];
        multiFishingOutcomeElement.UpdateResult(index);
        fishName.Text = fish.Fish?.GetName(fish.FishVariantId) ?? "";
        var variant = fish.Fish?.Variants.GetValueOrDefault(fish.FishVariantId);
        fishVariantBadge.Setup(new() { HasBadge = variant is not null, BadgeImage = variant?.Badge.ToDefaultEntry() });
        if (fish.Fish is { } species)
            ShowRarity(species);
        fishTags.Text = fish.Fish is null ? "" : TagsOf(fish.Fish);
        sizeName.Text = fish.SizeCategory is { } size
            ? Phrasel.GetPhrasel("fight.size", Phrasel.GetPhrasel(size.TranslationId))
            : "";
        sizeStars.Known = fish.StarsToBeat;
        wasBestBeaten = false;
        bestLabel.Tint = bestWeight.Tint = Colour.White;
        // That it is the first of its kind stands on the ribbon.
        bestLabel.Text = fish.WeightToBeat is null ? "" : Phrasel.GetPhrasel("fight.best");
        bestWeight.Text = fish.WeightToBeat is { } best ? Phrasel.Values.WeightConverter.Convert(best) : "";
        ShowPlace(isFought: index == 0);
        // The only one that luck looks after.
        gearLuckIcon.Show(index == 0 && Model.FinishedModel is { IsLuckActive: true });
        howToGetBiggerFishButton.Node.Active = !Model.IsPvP && fish.WeightToBeat > fish.Weight;
        ShowBadges(fish.FishBadges, fish.DreamFishing.Triggered);
        ShowDream();
        OfferRanking();
        fishNameBox.Revalidate();
    }

    /// <summary>
    /// Its place among the player's own; in a match, where that would look like a place in it, that a better one counts there.
    /// </summary>
    void ShowPlace(bool isFought)
    {
        var best = fish.Fish is { } species ? Model.Contest?.BestOf(species) ?? 0 : 0;
        var isBeaten = best > MathF.Round(fish.BasePoints + fish.BonusComboPoints);
        var place = isFought && !Model.IsPvP ? Model.FinishedModel : null;
        // Where it has brought something there is no room for it.
        bestFishContainer.Active = (isBeaten || place is { HasBestFishPlace: true }) && !fishRewardsElement.Node.Active;
        rankPlaceStateSwitch.Switch(place?.BestFishPlace ?? 0);
        (bestFishPlace.Text, bestFishLabel.Text) = isBeaten
            ? (Phrasel.GetPhrasel("fight.notCounted"), Phrasel.GetPhrasel("contests.beat", best))
            : (Phrasel.GetPhrasel("fight.ranking.place", place?.BestFishPlace), Phrasel.GetPhrasel("fight.ranking"));
    }

    /// <summary>How it fights is a sentence. Tags of another design stand side by side, as in the album.</summary>
    static string TagsOf(FishContentModel species)
    {
        var keys = species.TagKeys;
        return species.Tags.Select(Manner).Where(text => text.Length > 0).ToList() switch
        {
            var moves when moves.Count < keys.Count => string.Join(" · ", keys.Select(key => Phrasel.GetPhrasel(key))),
            [_] => species.Tags.Select(Answer).First(text => text.Length > 0),
            [var one, var other] => Phrasel.GetPhrasel("fish.moves.two", one, other),
            [var one, var other, var third, ..] => Phrasel.GetPhrasel("fish.moves.three", one, other, third),
            _ => "",
        };
    }

    /// <summary>What one does about the only thing that it ever does.</summary>
    static string Answer(string tag) =>
        tag switch
        {
            "runs" => Phrasel.GetPhrasel("fish.answer.runs"),
            "dives" => Phrasel.GetPhrasel("fish.answer.dives"),
            "leaps" => Phrasel.GetPhrasel("fish.answer.leaps"),
            "turns" => Phrasel.GetPhrasel("fish.answer.turns"),
            _ => "",
        };

    static string Manner(string tag) =>
        tag switch
        {
            "runs" => Phrasel.GetPhrasel("fish.tag.runs"),
            "dives" => Phrasel.GetPhrasel("fish.tag.dives"),
            "leaps" => Phrasel.GetPhrasel("fish.tag.leaps"),
            "turns" => Phrasel.GetPhrasel("fish.tag.turns"),
            _ => "",
        };

    /// <summary>A fish that has outgrown itself stands beside what it was.</summary>
    void ShowDream()
    {
        var dream = fish.DreamFishing;
        fishPointsLabel.Node.Active = !dream.Triggered;
        dreamFishingComparablePointsText.Text = dream.Triggered ? $"({dream.ComparablePoints:N0})" : "";
        if (!dream.Triggered)
            return;
        howToGetBiggerFishButton.Node.Active = !Model.IsPvP;
        bestLabel.Text = Phrasel.GetPhrasel("fight.dream.without");
        bestWeight.Text = Phrasel.Values.WeightConverter.Convert(dream.ComparableWeight);
    }

    /// <param name="lure">None in fights without one.</param>
    /// <param name="canUpgrade">It can be paid, too.</param>
    public void OfferUpgrade(LureModel? lure, bool canUpgrade)
    {
        lureCard.Node.Active = lure is not null;
        isOtherLure.Active = lure is not null && lure != Model.EquippedLure;
        if (lure is null)
            return;
        // It is the same one as before, with other cards.
        lureCard.ForceSetup(lure);
        lureCard.lureCard.Card.Ready.Active = canUpgrade;
        lureCard.lureCard.SetIsClickable(canUpgrade);
    }

    /// <summary>Medals go first: there is no room for all of it.</summary>
    void OfferRanking() =>
        showBiggestFishButton.Node.Active =
            bestFishContainer.Active
            && !Model.IsPvP
            && !fishStamps.Exists(stamp => stamp.Node.Active)
            && !LockFeature.GetLockModel(LockFeatureType.RANKING).Locked;

    /// <summary>What a happy hour has brought, as a share; fish that pay nothing get nothing on top.</summary>
    static float MoreCoinsFor(MinigameModel model) =>
        model.FinishedModel is { SoftCurrencyReward: > 0 }
            ? Game.Instance.HappyHoursManager.GetSoftCurrencyBonus(model.EquippedLure)
            : 0;

    int NewStars =>
        LiveContent.StarMeterSettings is { Enabled: true, LineOnMinigameOutcomeEnabled: true }
        && !LockFeature.GetLockModel(LockFeatureType.FISH_COLLECTION).Locked
            ? (Model.FinishedModel as DefaultFishingMinigameFinishedModel)?.StarPoints ?? 0
            : 0;

    bool OnCoinsTapped(TouchInfo touch)
    {
        if (Model.FinishedModel?.FishingCap is not { Limit: > 0 } cap)
            return false;
        var left = Math.Max(0, cap.Limit - cap.Caught);
        var text = left > 0 ? Phrasel.GetPhrasel("fight.pay", left) : Phrasel.GetPhrasel("fight.pay.over");
        if (cap.HasSubscriptionFishCapIncrease)
            text += "\n" + Phrasel.GetPhrasel("fight.pay.more");
        // Not every server tells when it begins anew, and the window may have stood open until then.
        if (cap.ResetTimestamp - Timer.TimeFromStart is > 0 and var wait)
            text +=
                "\n" + Phrasel.GetPhrasel("fight.pay.count", left, cap.Limit, Timer.RemainingTimeToString(wait, false));
        ControlAccess?.Overlay?.ShowTooltip(
            TooltipModel.CreateWithText(scRewardInfoButton, text, isPhraselText: false),
            nonBlocking: true
        );
        return true;
    }

    /// <summary>A fish that has grown by itself is explained; of any other it is told how the next one gets bigger.</summary>
    void OnAdviceClicked()
    {
        if (fish.DreamFishing.Triggered)
            ControlAccess?.Overlay?.ToggleTooltip(
                TooltipModel.CreateWithText(
                    howToGetBiggerFishButton,
                    "rods_tooltip_dream_fishing_default_chance",
                    true
                ),
                nonBlocking: true
            );
        else
            howToGetBiggerFishClicked.Invoke();
    }

    bool OnRewardsTapped(TouchInfo touch)
    {
        var limited = Model.FinishedModel?.FishRewards?.Filter(reward => reward.Limit is not null).ToList() ?? [];
        if (limited.Count == 0)
            return false;
        ControlAccess?.Overlay?.ShowTooltip(
            TooltipModel.CreateWithText(
                fishRewardsInfo,
                string.Join(
                    "\n",
                    limited.Select(reward =>
                        Phrasel.GetPhrasel(
                            "fight.rewards.left",
                            Phrasel.GetPhrasel(reward.TooltipPhrasel),
                            reward.Left,
                            reward.Limit
                        )
                    )
                ),
                isPhraselText: false
            ),
            nonBlocking: true
        );
        return true;
    }

    bool OnFishTapped(TouchInfo touch)
    {
        fishTapped.Invoke();
        return true;
    }

    bool OnFishDragged(PanInfo pan)
    {
        fishTurned.Invoke(-pan.Delta.X * DegreesForUnit);
        return true;
    }

    Step[] Steps()
    {
        var coins = Model.FinishedModel?.SoftCurrencyReward ?? 0;
        Fit();
        ShowWeight(0);
        sizeName.Node.Scale = new(0);
        ShowPoints(0);
        ShowCoins(0);
        var home = windowPanel.AnchoredPosition;
        var away = new System.Numerics.Vector2(windowPanel.IsMirrored ? -1200 : 1200, 0);
        windowPanel.AnchoredPosition = home + away;
        castAgainPlace.AnchoredPosition = -away / windowPanel.Scale.X;
        ribbon.Scale = new(0);
        foreach (var stamp in fishStamps)
            stamp.Node.Scale = new(0);
        starMeterLine.Node.Scale = fishRewardsElement.Node.Scale = new(0);

        // Against others every second counts.
        var isGreat = Model is { IsGreatCatch: true, IsPvP: false };
        var comesIn = isGreat ? .38f : .26f;
        if (isGreat)
            // What is left over from the fight costs nobody the sight of it.
            castAgainButton.BeginAnew();
        var last = Model.LastOfWater?.Fish;
        // Whoever lands the same legend again knows how many there are.
        var isNewLegend = Model.IsLegendary && Model.MainFish.FishBadges.Contains(FishBadge.NEW_FISH);
        hadMoment = isGreat && (last is not null || Model.IsGolden || isNewLegend || Model.IsGiantCatch);
        if (hadMoment && last is not null)
            moment.ShowWater(last);
        else if (hadMoment && Model.IsGolden)
            moment.ShowColour(Model.MainFish.Fish!, Model.Colour!);
        else if (hadMoment && isNewLegend)
            moment.ShowLegend(Model.MainFish.Fish!);
        else if (hadMoment)
            moment.ShowGiant(Model.MainFish.Fish!);
        List<Step> steps =
        [
            .. hadMoment ? moment.Steps(LongAweTime) : [Step.Wait(isGreat ? AweTime : 0)],
            Step.Call(() => Sound.PlaySoundEffect(SoundName.SWOOSH_1)),
            Step.Anchored(windowPanel, home, comesIn, Curve.OutBack),
            Step.Join(Step.Anchored(castAgainPlace, default, comesIn, Curve.OutBack)),
            Step.Call(() => Sound.PlaySoundEffect(SoundName.FISH_OUT_COUNTER, true)),
        ];
        if (isGreat)
            steps.AddRange(TellSlowly(coins));
        else
            steps.AddRange(
                Step.Value(
                    0,
                    1,
                    QuickTime,
                    share =>
                    {
                        ShowShare(share);
                        ShowCoins(coins * share);
                    },
                    Curve.EaseOut
                ),
                Step.Call(() =>
                {
                    Sound.StopSoundEffect(SoundName.FISH_OUT_COUNTER);
                    Sound.PlaySoundEffect(SoundName.GAIN_SC);
                    sizeName.Node.Scale = new(1);
                })
            );
        if (ribbon.Active)
            steps.AddRange(
                Step.Call(() =>
                {
                    Sound.PlaySoundEffect(SoundName.FISH_OUT_STAMP);
                    confetti.Play();
                }),
                Step.Scale(ribbon, 1, .24f, Curve.OutBack)
            );
        foreach (var stamp in fishStamps)
            if (stamp.Node.Active)
                steps.AddRange(
                    Step.Call(() => Sound.PlaySoundEffect(SoundName.FISH_OUT_STAMP)),
                    Step.Scale(stamp, 1, .2f, Curve.OutBack)
                );
        if (fishRewardsElement.Node.Active)
            steps.AddRange(
                Step.Call(() => Sound.PlaySoundEffect(SoundName.FISH_OUT_STAMP)),
                Step.Scale(fishRewardsElement, 1, .24f, Curve.OutBack)
            );
        return [.. steps];
    }

    /// <summary>One thing after the other, and each with its moment.</summary>
    IEnumerable<Step> TellSlowly(int coins)
    {
        var all = fish.BasePoints + fish.BonusComboPoints;
        yield return Step.Value(0, fish.Weight, CountTime * 1.5f, ShowWeight, Curve.OutExpo);
        yield return Step.Call(() => Sound.StopSoundEffect(SoundName.FISH_OUT_COUNTER));
        yield return Step.Punch(fishWeightText, .14f, .3f);
        yield return Step.Value(0, fish.BasePoints, PointsTime, ShowPoints, Curve.EaseOut);
        if (fish.BonusComboPoints > 0)
        {
            yield return Step.Punch(bonusComboPercent, .2f, .3f);
            yield return Step.Join(Step.Value(fish.BasePoints, all, ComboTime, ShowPoints, Curve.EaseOut));
        }
        yield return Step.Call(() => ShowPoints(all));
        yield return Step.Scale(sizeName, 1, .2f, Curve.OutBack);
        yield return Step.Call(() => Sound.PlaySoundEffect(SoundName.GAIN_SC));
        yield return Step.Value(0, coins, CountTime * .6f, ShowCoins, Curve.OutExpo);
    }

    void OnRevealed()
    {
        Sound.StopSoundEffect(SoundName.FISH_OUT_COUNTER);
        if (gearLuckIcon.Node.Active)
            gearLuckIcon.Animate();
        blende.Node.Active = false;
        IsRevealed = true;
        // Who fishes against others has no time for it.
        shareButton.Node.Active = !Model.IsPvP;
        // The coins of any other have just been heard.
        if (!wasSoundPlayed && ribbon.Active)
            Sound.PlaySoundEffect(SoundName.FISH_OUT_BONUS);
        if (!wasSoundPlayed && Model is { FinishedModel.SoftCurrencyReward: > 0, IsPvP: false })
            FlyCoins();
        wasSoundPlayed = true;
        // Nobody has to wait for these.
        if (starMeterLine.Node.Active)
            Sequence.Run(starMeterLine, starMeterLine.Show(starMeterLine.Model.Points - NewStars));
        animationFinished.Invoke();
    }

    /// <summary>Up to where the purse is on the main screen.</summary>
    void FlyCoins()
    {
        var (from, to) = (
            softCurrencyIcon.Node.WorldPosition,
            Node.ToWorld(new(Node.Rect.At(Node.IsMirrored ? .22f : .78f, 1.04f), 0))
        );
        coinFlights
            .GetBuilder(new(from.X, from.Y), new(to.X, to.Y), Coins)
            .SetIcon(softCurrencyIcon.Art)
            .Build()
            .Start();
    }

    void ShowShare(float share)
    {
        ShowWeight(fish.Weight * share);
        ShowPoints((fish.BasePoints + fish.BonusComboPoints) * share);
    }

    void ShowWeight(float shown)
    {
        // As the whole weight is written, from the first number on.
        var (factor, format, unit) = Phrasel.Values.WeightConverter.StyleOf(fish.Weight);
        var whole = fish.Weight * factor;
        // Of a ton nobody counts the grams, and there is no room for them.
        fishWeightText.Text = (shown * factor).ToString(whole >= 1000 ? "n0" : format, CultureInfo.CurrentCulture);
        // With most digits it leaves room for what is beside it.
        var isLong = whole is >= 100 and < 1000 && format == "n2";
        fishWeightText.Style = fishWeightText.Style.Sized(isLong ? LongWeightSize : WeightSize);
        fishWeightUnit.Text = unit.Trim();
        if (wasBestBeaten || fish.DreamFishing.Triggered || !(shown > fish.WeightToBeat))
            return;
        wasBestBeaten = true;
        bestLabel.Text = Phrasel.GetPhrasel("fight.best.beaten");
        bestLabel.Tint = bestWeight.Tint = Skin.Sun;
        Sound.PlaySmall("combo-5");
        Sequence.Run(bestWeight, Step.Punch(bestWeight, .25f, .35f));
    }

    /// <summary>The points of the weight, then those of the combo; on their way they win the stars.</summary>
    void ShowPoints(float shown)
    {
        Show(fishPointsText, (int)MathF.Round(shown), "N0");
        var combo = fish.BasePoints > 0 ? Math.Max(0, shown / fish.BasePoints - 1) : 0;
        bonusComboPercent.Text =
            "+"
            + Phrasel.Values.PercentConverter.Convert(
                ((int)MathF.Round(combo * 100)).ToString(CultureInfo.CurrentCulture)
            );

        var stars = fish.SizeCategory?.StarsCount ?? 0;
        var all = fish.BasePoints + fish.BonusComboPoints;
        var won = all > 0 ? (int)(stars * Math.Min(1, shown / all) + .001f) : stars;
        var had = sizeStars.Lit;
        if (won == had)
            return;
        sizeStars.Lit = won;
        if (won < had)
            return;
        // Each note stands for two stars.
        if ((won + 1) / 2 > (had + 1) / 2)
            Sound.PlaySmall($"star-{Math.Clamp((won + 1) / 2, 1, StarNotes)}");
        for (var i = had; i < Math.Min(won, sizeStars.Stars.Count); i++)
            Sequence.Run(sizeStars.Stars[i], Step.Punch(sizeStars.Stars[i], .8f, .3f));
    }

    void ShowCoins(float shown) => Show(softCurrencyRewardText, (int)MathF.Round(shown), "N0");

    static void Show(Label label, int amount, string format) =>
        label.Text = amount.ToString(format, CultureInfo.CurrentCulture);

    void ShowRarity(FishContentModel species)
    {
        var plate = rarity.Above<PanelFace>()!;
        // That it is a boss stands among its honours.
        plate.Node.Active = !species.IsBoss;
        if (species.IsBoss)
            return;
        var look = Skin.Rarity(species);
        plate.Look = plate.Look with { Top = look.Tone.Light, Bottom = look.Tone.Body };
        rarity.Style = rarity.Style.Edged(look.Tone.Deep);
        rarity.Text = Phrasel.GetPhrasel(species.RarityNamePhrasel);
        plate.Node.SetSize(rarity.Measure().X + AroundRarity, null);
    }

    /// <summary>The greatest honour on the ribbon, the others as medals.</summary>
    /// <param name="hasGrown">A charged rod has made it heavier than it was.</param>
    void ShowBadges(List<FishBadge> badges, bool hasGrown)
    {
        // Of the first catch of a start all waits for this: sorting a new type takes a moment to make ready.
        List<string> shown = [];
        for (var badge = FishBadge.WORLD_RECORD; badge > FishBadge.NONE; badge--)
            if (badges.Exists(each => each == badge))
                shown.Add(
                    badge == FishBadge.NEW_FISH && fish == Model.LastOfWater
                        ? Phrasel.GetPhrasel("fight.allSpecies")
                        : Phrasel.GetPhrasel($"fight.badge.{badge}")
                );
        if (hasGrown)
            shown.Add(Phrasel.GetPhrasel("fight.badge.dream"));
        ribbon.Active = shown.Count > 0;
        if (shown.Count > 0)
            ribbonText.Text = shown[0].ToUpperInvariant();
        fishStamps.EnsureElementsCount(stampTemplate, honours, Math.Max(0, shown.Count - 1));
        for (var i = 1; i < shown.Count; i++)
            fishStamps[i - 1].text.Text = shown[i];
    }
}

/// <summary>A medal for a catch.</summary>
public sealed class FishStampElement : Component
{
    public required Label text;
}
