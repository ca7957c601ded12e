/*
 * Joins what the content says of a wheel with what the server says of the player's state on it.
 * The constructor builds the fields once from the content; after that, Update writes time, open
 * fields, prices and spins from each new message. The fields keep their claimed state themselves,
 * and a slot on the disc passes their changes on to its own listeners. The sure rewards are worked
 * out from Spins and the stages of the chain, whose lengths are added up in list order.
 */
using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Guests;

/// <summary>A wheel as it stands for the player: what can still be drawn, what a spin costs, how far the next sure reward is.</summary>
public sealed class SingleWheelOfFortuneModel : UpdatableModel, IAmountNotification
{
    public const string DEFAULT_WHEEL_TRANSLATION_ID = "targetGroup_wof";

    readonly WheelOfFortuneContentModel chainModel;
    readonly SingleWheelContentModel contentModel;
    /// <summary>
    /// Fires NotifyChanged when the time is up, so that listeners look at IsActive again although
    /// no message has come.
    /// </summary>
    readonly TimerTask timerTask;
    readonly bool showWheelOfFortuneNotifications = LiveContent.GetAbOption("showWheelOfFortuneNotifications", true);

    /// <exception cref="ContentLookupException">The chain has no such wheel.</exception>
    public SingleWheelOfFortuneModel(FortuneWheel proto, WheelOfFortuneContentModel content)
    {
        // Must exist before Update is called below, which cancels and schedules it.
        timerTask = TimerTask.Create(NotifyChanged, "SingleWheelOfFortuneModelTimer", this, TimerTaskType.OnlyFuture);
        chainModel = content;
        contentModel =
            content.GetSingleWheel(proto.wheelId)
            ?? throw new ContentLookupException($"No wheel {proto.wheelId} in {content.Id}");
        // The index is the place in the content's list. The disc looks up the server's field
        // numbers by that place, so the order must not change.
        Fields = [.. contentModel.Fields.Select((field, index) => new WheelOfFortuneFieldModel(field, index))];
        Update(proto);
    }

    /// <summary>What one spin costs, for the look into the wallet.</summary>
    public PriceContentModel? PriceModel { get; set; }

    /// <summary>The same, to be shown.</summary>
    public SinglePriceContentModel? Price { get; set; }
    public List<WheelOfFortuneFieldModel> Fields { get; }

    /// <summary>-1 for as many as one likes.</summary>
    public int SpinsLeft { get; set; }
    public bool IsVip { get; set; }
    public bool WasSeen { get; set; }

    public string Id => contentModel.Id;
    public string WheelId => contentModel.Id;
    public string ChainId => chainModel.Id;
    public AssetBundleEntryModel Background => contentModel.Background;
    public AssetBundleEntryModel Character => contentModel.Character;
    public AssetBundleEntryModel Icon => contentModel.Icon;
    public TransformModifyParamsContentModel? CharacterTransformParams => contentModel.CharacterTransformParams;
    public bool ShowWaterEffects => contentModel.ShowWaterEffects;
    public string TranslationId => contentModel.TranslationId;

    /// <summary>The key of its name.</summary>
    public string TitleId => TranslationId.Length > 0 ? TranslationId : DEFAULT_WHEEL_TRANSLATION_ID;
    public bool EnableAutospins => contentModel.EnableAutospins;
    public int SkipAnimationsMultispinThreshold => contentModel.SkipAnimationsMultispinThreshold;
    public List<WheelMultiSpinDefinitionModel> MultiSpinDefinitions => contentModel.MultiSpinDefinitions;
    public List<string> TopBarResources => contentModel.TopBarResources;
    public float AnglePerPart => contentModel.AnglePerPart;
    /// <summary>
    /// Belongs to the chain, not to this wheel alone.
    /// </summary>
    public List<WheelOfFortuneGuaranteedRewardContentModel> GuaranteedRewards => chainModel.GuaranteedRewards;

    public TimeModel LeftTime { get; private set; } = TimeModel.FromSecondsFromNow(0);
    public float SecondsLeft => LeftTime.TimeToEnd;

    /// <summary>Of the whole chain; they count for the sure rewards.</summary>
    public int Spins { get; private set; }

    /// <summary>Granted, and not taken yet.</summary>
    public List<ClaimableRewardModel> GuaranteedRewardsToClaim { get; } = [];
    /// <summary>
    /// Needs both time and at least one field that can still be drawn; a wheel that is drawn empty
    /// is over before its time.
    /// </summary>
    public bool IsActive => !LeftTime.IsFinished && Fields.Exists(each => each.IsAvailable);

    /// <summary>How often each field comes, in their order, as parts of 1.</summary>
    public IReadOnlyList<double> Chances =>
        Rules.Guests.Odds.Shares([
            .. Fields.Select(each => each.IsAvailable ? Rules.Guests.Odds.Weight(each.Proto, Spins) : 0),
        ]);

    /// <summary>
    /// Rewards and chances are paired by position, and both follow the order of Fields. A claimed
    /// field stays in the list with weight 0, so the pairs do not shift.
    /// </summary>
    public OddsModel Odds => OddsModel.Of(TitleId, Fields.Select(each => each.Reward).Zip(Chances));

    /// <summary>
    /// UpdateActiveFields notifies before price and spins are written, so new assignments belong
    /// between Lock and Unlock as well.
    /// </summary>
    public void Update(FortuneWheel proto)
    {
        Lock();
        UpdateTimeToLeft(proto.secondsLeftSpecified ? proto.secondsLeft : -1);
        UpdateActiveFields(proto.fields);
        UpdatePrice(proto);
        Spins = proto.guaranteedRewardSpinsSpecified ? proto.guaranteedRewardSpins : proto.spinsLeft;
        // A message without this number means no limit, which is what -1 stands for in the checks
        // below.
        SpinsLeft = proto.spinsLeftSpecified ? proto.spinsLeft : -1;
        IsVip = proto.isVip;
        foreach (var bet in MultiSpinDefinitions)
            bet.UpdatePrice(proto);
        // With the option off, each wheel counts as seen and GetAmountNotification gives 0.
        WasSeen = !showWheelOfFortuneNotifications || proto.wasSeen;
        Unlock();
    }

    public void UpdateTimeToLeft(int secondsLeft)
    {
        // The old deadline must go first, or it would still fire after the time has been changed.
        timerTask.Cancel();
        LeftTime = TimeModel.FromSecondsFromNow(secondsLeft);
        if (!LeftTime.IsFinished)
            timerTask.Schedule(LeftTime.TimeToEnd);
    }

    /// <param name="activeFields">Those that can still be drawn.</param>
    public void UpdateActiveFields(List<string> activeFields)
    {
        // The list names the open fields, so a field missing from it becomes claimed, and an empty
        // list claims them all.
        foreach (var field in Fields)
            field.UpdateIsClaimed(!activeFields.Contains(field.Id));
        NotifyChanged();
    }

    public void UpdatePrice(FortuneWheel proto)
    {
        // A message without a price keeps the one known before.
        if (proto.price is null)
            return;
        Price = new(proto.price);
        PriceModel = new(Price);
    }

    public void UpdateGuaranteedReward(SpinResult result) => AddGuaranteed(result.guaranteedReward);

    public void UpdateGuaranteedReward(MultiSpinWheelReply reply) => AddGuaranteed(reply.guaranteedRewards);

    public void UpdateGuaranteedReward(DebugGetAllFortuneWheelRewardsReply reply) =>
        AddGuaranteed(reply.guaranteedRewards);

    /// <summary>
    /// Adds to what is waiting and replaces nothing, so the rewards pile up until
    /// ClearGuaranteedRewards. Those for which Create gives null are left out by OfType.
    /// </summary>
    void AddGuaranteed(IEnumerable<ClaimableReward> rewards) =>
        GuaranteedRewardsToClaim.AddRange(
            rewards.Select(each => ClaimableRewardModel.Create(each)).OfType<ClaimableRewardModel>()
        );

    public void ClearGuaranteedRewards() => GuaranteedRewardsToClaim.Clear();

    /// <summary>
    /// No field is open in an empty list, so this marks every field as claimed and makes IsActive
    /// false.
    /// </summary>
    public void ClearClaimedFields() => UpdateActiveFields([]);

    /// <summary>The server has it no more.</summary>
    public void MarkAsInactive()
    {
        ClearClaimedFields();
        SpinsLeft = 0;
        UpdateTimeToLeft(-1);
    }

    public void NotifySeen()
    {
        WasSeen = true;
        NotifyChanged();
    }

    public int GetAmountNotification() => WasSeen ? 0 : 1;

    public override void Dispose()
    {
        base.Dispose();
        // The timer holds NotifyChanged of this model, so it must end together with it.
        TimerTask.DestroyTask(timerTask);
    }

    public bool AllowMultiRandom => IsMultiSpinDefinitionAvailable(0);

    /// <summary>
    /// The first definition must be within reach too, not only the count asked for. With 7 spins
    /// left and a first definition of 5, a count of 6 passes and one of 10 does not.
    /// </summary>
    public bool CheckAllowMultiRandom(int spinsCount) =>
        AllowMultiRandom && (SpinsLeft == -1 || SpinsLeft >= spinsCount);

    /// <summary>
    /// False beyond the end of the list, so callers may ask for an index without counting first.
    /// </summary>
    public bool IsMultiSpinDefinitionAvailable(int index) =>
        index < MultiSpinDefinitions.Count
        && (SpinsLeft == -1 || SpinsLeft >= MultiSpinDefinitions[index].MultiRandomCount);

    // What is sure.

    WheelOfFortuneGuaranteedRewardContentModel? CurrentStage =>
        GetGuaranteedRewardCurrentIndex() is >= 0 and var index ? GuaranteedRewards[index] : null;

    public bool IsCurrentGuaranteedRewardLooped => CurrentStage is { Loop: true };
    /// <summary>
    /// 0 when the chain has no stages.
    /// </summary>
    public int CurrentGuaranteedRewardMaxSpins => CurrentStage?.MaxSpins ?? 0;
    public int CurrentGuaranteedRewardMinSpins => CurrentStage?.MinSpins ?? 0;
    /// <summary>
    /// The length of one way through all stages; a looping one counts once.
    /// </summary>
    public int GuaranteedRewardSpinsSum => GuaranteedRewards.Sum(stage => stage.MaxSpins);

    /// <summary>There is one ahead.</summary>
    public bool ShouldCounterBeActive =>
        GuaranteedRewards.Count > 0
        && (Spins < GuaranteedRewardSpinsSum || GuaranteedRewards.Exists(stage => stage.Loop));

    /// <summary>The one that comes next; the last one stays when all are reached.</summary>
    public int GetGuaranteedRewardCurrentIndex() => GetGuaranteedRewardCurrentIndex(Spins);

    /// <inheritdoc cref="GetGuaranteedRewardCurrentIndex()"/>
    public int GetGuaranteedRewardCurrentIndex(int atSpecificSpinsAmount)
    {
        // Adds up the stages until one ends after the given spin. With lengths of 10, 20 and 30
        // the ends are 10, 30 and 60: spin 9 gives index 0, and spin 10 already gives 1.
        int reached = 0;
        for (int end = 0; reached < GuaranteedRewards.Count; reached++)
            if ((end += GuaranteedRewards[reached].MaxSpins) > atSpecificSpinsAmount)
                break;
        // Past the last end the count would be one too high: spin 75 gives 3, cut to 2. Without
        // any stage this returns -1, which CurrentStage turns into null.
        return Math.Min(reached, GuaranteedRewards.Count - 1);
    }

    /// <summary>The spin at which the way to the next one began.</summary>
    public int GetGuaranteedRewardPreviousRewardsSpinsSum()
    {
        // Before its MinSpins a looping stage counts like any other: the way began where the
        // stages before it ended.
        if (CurrentStage is not { Loop: true } stage || Spins < stage.MinSpins)
            return GetGuaranteedRewardPreviousRewardsSpinsSum(GetGuaranteedRewardCurrentIndex());
        // Goes back to the latest turn of the loop. With MinSpins 30, MaxSpins 10 and 47 spins, 17
        // % 10 = 7, so it began at 40. A length of 0 is caught first, as the remainder would
        // throw.
        return stage.MaxSpins == 0 ? 0 : Spins - (Spins - stage.MinSpins) % stage.MaxSpins;
    }

    /// <summary>
    /// Take gives nothing for 0 or -1, so the first stage and an empty chain both yield 0.
    /// </summary>
    public int GetGuaranteedRewardPreviousRewardsSpinsSum(int currentRewardIndex) =>
        GuaranteedRewards.Take(currentRewardIndex).Sum(stage => stage.MaxSpins);

    /// <summary>Whether the spin of this number brings one.</summary>
    public bool IsSureAt(int spins)
    {
        // Carried from stage to stage by the lambda, which relies on Exists going through the list
        // in order.
        int end = 0;
        return GuaranteedRewards.Exists(stage =>
        {
            int before = end;
            end += stage.MaxSpins;
            // The length is asked first, since it guards the remainder below. A plain stage pays
            // only at its end; a looping one pays at MinSpins and every MaxSpins after. With a
            // first stage of 10 and then a loop of 10 from 30, spins 10, 30 and 40 bring one, and
            // 35 does not.
            return stage.MaxSpins > 0
                && spins > before
                && (
                    stage.Loop
                        ? spins >= stage.MinSpins && (spins - stage.MinSpins) % stage.MaxSpins == 0
                        : spins == end
                );
        });
    }
}

/// <summary>A field, and whether it can still be drawn.</summary>
public sealed class WheelOfFortuneFieldModel(WheelFieldContentModel contentItem, int index) : UpdatableModel
{
    bool isClaimed;

    public int Index => index;
    public string Id => contentItem.Id;
    public WheelFieldType Rarity => contentItem.Rarity;
    public RewardContentModel? Reward => contentItem.Reward;
    public bool IsClaimed => isClaimed;
    public bool IsAvailable => !isClaimed;
    internal FieldProto Proto => contentItem.Proto;

    /// <summary>
    /// The only way to change the state, which IsAvailable and the chances then follow.
    /// </summary>
    public void UpdateIsClaimed(bool claimed) => UpdateValue(ref isClaimed, claimed);
}

/// <summary>A field where it lies on the disc.</summary>
public sealed class WheelOfFortuneSlotModel : UpdatableModel
{
    public WheelOfFortuneSlotModel(WheelOfFortuneFieldModel field, float angle, float diameter)
    {
        (Field, PartAngle, PartRadius) = (field, angle, diameter * .5f);
        // Passes a change of the field on to whoever listens to the slot. Dispose must undo it.
        field.Register(NotifyChanged);
    }

    public WheelOfFortuneFieldModel Field { get; }

    /// <summary>In degrees.</summary>
    public float PartAngle { get; }
    public float PartRadius { get; }
    public WheelFieldType Rarity => Field.Rarity;
    public RewardContentModel? Reward => Field.Reward;
    public int Index => Field.Index;
    public string FieldId => Field.Id;
    public bool IsClaimed => Field.IsClaimed;
    public bool IsLegendary => Rarity == WheelFieldType.LEGENDARY;
    public bool IsJackpot => Rarity == WheelFieldType.JACKPOT;
    /// <summary>
    /// Converted anew at each reading; null without a reward or without a first element in it.
    /// </summary>
    public IPackElementModel? RewardPackElement =>
        Reward?.FirstPackElement is { } first ? ModelHandlers.PackModelHandlerInstance.Convert(first) : null;

    public override void Dispose()
    {
        base.Dispose();
        // The field belongs to the wheel and can outlive the slot; still registered, it would go
        // on calling a slot that is gone.
        Field.Unregister(NotifyChanged);
    }
}
