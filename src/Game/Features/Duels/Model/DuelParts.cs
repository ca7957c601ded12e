/*
 * Follows what goes on in a duel beside the points: a hint for beginners, emotes, the opponent's
 * casts, the result, its sharing and the options under trial. The parts are set up once by
 * DuelModel and then fed with the server's messages through OnUpdate, except that the hint is
 * driven by its Notify methods and the options are read in Setup. OpponentFishingAction and
 * BonusModel are records that turn a told catch into something to show, leaving out what this
 * game's content does not know.
 */
using Tarnhook.Content;
using Tarnhook.Features.Buffs;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.TimedBoosters;
using Tarnhook.Features.Vanity;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;
using VanityItemType = Tarnhook.Features.Vanity.VanityItemType;

namespace Tarnhook.Features.Duels;

/// <summary>Shows a beginner that there are two lures: first the cards, then, when he has changed, the cast.</summary>
public sealed class DuelLureHandModel(bool enabled) : DuelModelPart
{
    /// <summary>
    /// Starts as the constructor's argument and hides it from then on, so the methods below work on
    /// the field.
    /// </summary>
    bool enabled = enabled;

    public bool ShouldShowLureHand { get; private set; }
    public bool ShouldShowCastButtonHand { get; private set; }

    /// <summary>
    /// Stops further steps but does not take away a hand already shown; DuelModel calls it while
    /// being built, when there is none.
    /// </summary>
    public void Disable() => enabled = false;

    public void NotifyLureChanged()
    {
        // A change counts only while the hand points at the cards; before the first cast has ended
        // it does nothing.
        if (enabled && ShouldShowLureHand)
            (ShouldShowCastButtonHand, ShouldShowLureHand) = (true, false);
    }

    public void NotifyFinishedFishing()
    {
        if (!enabled)
            return;
        // The first cast that ends brings the lure hand, which stays through further casts until
        // the lure is changed. Then the cast hand shows, and the end of the next cast takes it
        // away and ends the hint for this duel.
        if (ShouldShowCastButtonHand)
            (ShouldShowCastButtonHand, enabled) = (false, false);
        else
            ShouldShowLureHand = true;
    }
}

/// <summary>What the two say to each other.</summary>
public sealed class DuelChatModel : DuelModelPart
{
    public MatchTalk Talk { get; private set; } = null!;
    public IReadOnlyList<VanityItemModel> OwnedEmotes => Talk.OwnedEmotes;
    public bool CanChatBeSend => Talk.CanSend;

    public override void Setup(Game game, DuelModel duel)
    {
        base.Setup(game, duel);
        // Only settings are read here; the two sides do not exist yet, so their ids are looked up
        // when an emote is sent or heard.
        Talk = new(
            game,
            DuelModel.Settings.ChatShowTime,
            DuelModel.Settings.MinimalTimeBetweenChatMessages,
            isInTurn: false
        );
    }

    public void UpdateEmotes(IEnumerable<VanityItemModel> emotes) => Talk.UpdateEmotes(emotes);

    public void NotifyPlayerChat(string id) => Talk.Say(Duel.Player.Profile.Id, id);

    public override void OnUpdate(DuelStatusMessage message) =>
        message.opponentChats.ForEach(id => Talk.Hear(Duel.Opponent.Profile.Id, id));
}

/// <summary>Something that has made a catch heavier.</summary>
public sealed record BonusModel(Assets.AssetBundleEntryModel? Icon, string Value, bool ValueExist, Colour Color)
{
    const string WeightEffect = "GPE_FISH_WEIGHT";

    public static BonusModel Of(BuffContentModel buff) => new(buff.SmallIcon, "", false, Colour.White);

    /// <summary>
    /// The content has to know the perk, which OpponentFishingAction.Of checks beforehand. The
    /// weight effect is a fraction: 0.125 goes to the converter as 12.5. A perk without that effect
    /// has an icon, no text and ValueExist false.
    /// </summary>
    public static BonusModel Of(PerkInSlot info)
    {
        var perk = LiveContent.GetExtendedGearPerk(info.perkId!);
        var weight = info.perkEffects.Find(effect => effect.perkType.ToString() == WeightEffect);
        return new(
            perk.Icon,
            weight is null ? "" : Phrasel.Values.AddPercentConverter.Convert((weight.effect * 100).ToString("F1")),
            weight is not null,
            perk.IconColor
        );
    }
}

/// <summary>A cast of the other one that has ended.</summary>
/// <param name="Fish">None for one that got away.</param>
/// <param name="Lure">The player's own of the same kind.</param>
public sealed record OpponentFishingAction(
    FishContentModel? Fish,
    LureModel? Lure,
    int Points,
    IReadOnlyList<BonusModel> Bonuses
)
{
    /// <summary>
    /// One object can serve for all failed casts, as it holds nothing of the cast itself.
    /// </summary>
    public static readonly OpponentFishingAction Failed = new(null, null, 0, []);

    /// <summary>It is shown for so much longer than the design says, while it comes and goes.</summary>
    public const float Turn = .2f;

    /// <summary>None for a fish that this game does not know.</summary>
    public static OpponentFishingAction? Of(Game game, CaughtFish? caught)
    {
        // Covers a status without a catch too: the id is then null, and the code below relies on
        // no fish being found for it.
        if (LiveContent.GetFish(caught?.fishId, canBeNull: true) is not { } fish)
            return null;
        // OfType drops the nulls left by unknown buffs, while perks are checked before they are
        // looked up. The player may lack the lure, so it can be null.
        return new(
            fish,
            game.PlayerManager.Player.Backpack.TryGetLure(fish.Lure?.Id),
            caught!.fishPoints,
            [
                // His game may know more of them.
                .. caught
                    .buffs.Select(id => LiveContent.GetBuff(id, canBeNull: true))
                    .OfType<BuffContentModel>()
                    .Select(BonusModel.Of),
                .. caught
                    .perks.Where(perk => perk.perkId is { } id && LiveContent.HasExtendedGearPerk(id))
                    .Select(BonusModel.Of),
            ]
        );
    }

    public bool Success => Fish is not null;
}

/// <summary>What the other one is doing.</summary>
public sealed class DuelOpponentActionModel : DuelModelPart
{
    public bool IsOpponentFishing { get; private set; }
    public ShownInTurn<OpponentFishingAction> Results { get; } = new();

    public override void OnUpdate(DuelStatusMessage message)
    {
        IsOpponentFishing = message.isOpponentFishing;
        // The failure is added before the catch, should one message tell of both. With a show time
        // of 2 seconds the entry gets 2.2.
        if (message.hasOpponentFailedFishing)
            Results.Add(
                OpponentFishingAction.Failed,
                DuelModel.Settings.OpponentShowFishingFailTime + OpponentFishingAction.Turn
            );
        if (OpponentFishingAction.Of(Game, message.caughtFish) is { } caught)
            Results.Add(caught, DuelModel.Settings.OpponentFishShowTime + OpponentFishingAction.Turn);
    }

    public override void OnUpdate(
        DuelFinishedMessage message,
        ClaimableRewardModel? reward,
        ClaimableRewardModel? duelReward
    )
    {
        // A cast still running, or a result still waiting to be shown, must not outlive the duel.
        IsOpponentFishing = false;
        Results.Clear();
    }
}

/// <summary>How it has ended, and what it has brought.</summary>
public sealed class DuelFinishModel : DuelModelPart
{
    public DuelWinningStatus Result { get; private set; }
    public int PreviousThropies { get; private set; }
    public int FinishThropies { get; private set; }
    public LeagueContentModel? PreviousLeague { get; private set; }
    public LeagueContentModel? FinishLeague { get; private set; }
    public bool ReachLevel { get; private set; }
    public int EarnedAnchors { get; private set; }
    public int OpponentEarnedAnchors { get; private set; }
    public int EarnedClanAnchors { get; private set; }
    public int GainTrophies { get; private set; }
    public int OpponentGainTrophies { get; private set; }
    public bool OpponentCanceled { get; private set; }
    public ClaimableRewardModel? Reward { get; private set; }

    /// <summary>The pack that was won.</summary>
    public ClaimableRewardModel? DuelReward { get; private set; }
    public string? TimedBoosterId { get; private set; }
    public TimedBoosterContentModel? Booster => LiveContent.GetTimedBooster(TimedBoosterId);
    public bool CanParticipateInChest { get; private set; }
    public bool AgainstBot { get; private set; }

    /// <summary>
    /// Any value other than WIN and LOOSE counts as a draw, so a new kind of result would show as
    /// one.
    /// </summary>
    public static DuelWinningStatus Convert(DuelResult result) =>
        result switch
        {
            DuelResult.WIN => DuelWinningStatus.PLAYER_WINNING,
            DuelResult.LOOSE => DuelWinningStatus.OPPONENT_WINNING,
            _ => DuelWinningStatus.DRAW,
        };

    /// <summary>All that is known of a duel of somebody else.</summary>
    internal void Tell(DuelResult result) => Result = Convert(result);

    public override void OnUpdate(
        DuelFinishedMessage message,
        ClaimableRewardModel? reward,
        ClaimableRewardModel? duelReward
    )
    {
        Result = Convert(message.result);
        (PreviousThropies, FinishThropies) = (message.previousThropies, message.finishThropies);
        PreviousLeague = LiveContent.FindLeague(message.previousLeague);
        FinishLeague = LiveContent.FindLeague(message.finishLeague);
        ReachLevel = message.reachLimit;
        (EarnedAnchors, OpponentEarnedAnchors) = (message.playerEarnedAnchors, message.opponentEarnedAnchors);
        EarnedClanAnchors = message.playerEarnedClanAnchors;
        (GainTrophies, OpponentGainTrophies) = (message.gainTrophies, message.opponentGainTrophies);
        // Needs the Result set above: a cancelled duel is marked only when the player has won it,
        // not for a loss or a draw.
        OpponentCanceled = message.opponentCanceled && Result == DuelWinningStatus.PLAYER_WINNING;
        (Reward, DuelReward) = (reward, duelReward);
        // The first timed booster of the pack counts. Where there is no pack, main part or
        // booster, the id from before is kept.
        TimedBoosterId = message.duelRewardByOrder?.mainPart?.timedBoosters.FirstOrDefault()?.id ?? TimedBoosterId;
        CanParticipateInChest = message.canParticipateInchest;
        // A missing flag counts as a bot; only one that is there and false gives false.
        AgainstBot = !message.againstBotSpecified || message.againstBot;
    }
}

/// <summary>Whether the result can be shown to the clan, and whether it was.</summary>
public sealed class DuelShareModel : DuelModelPart
{
    public OrderedDelegate shareSend { get; } = new OrderedDelegate().WithMode(OrderedDelegateMode.SavedState);
    public bool ShareAvailable { get; private set; }
    public bool WasShared { get; private set; }
    public bool IsOpponentBot { get; private set; }

    public override void OnUpdate(
        DuelFinishedMessage message,
        ClaimableRewardModel? reward,
        ClaimableRewardModel? duelReward
    )
    {
        IsOpponentBot = message.againstBot;
        // Worked out once at the finish, so joining or leaving a clan afterwards does not change
        // it.
        ShareAvailable = !IsOpponentBot && Game.PlayerManager.Player.Profile.IsInClan;
    }

    public override void OnUpdate(SendDuelResultToClanWallReply reply)
    {
        // A refusal leaves the state as it was and tells nobody.
        if (!reply.result)
            return;
        // Set before the invoke, so that listeners already read the result as shared.
        WasShared = true;
        shareSend.Invoke();
    }
}

/// <summary>Something that the design tries with some players; it stays the same for a whole duel.</summary>
public abstract class DuelABModelPart : DuelModelPart
{
    public bool Value { get; private set; }

    /// <summary>
    /// Called from within Setup, so an override must not depend on anything that is set later.
    /// </summary>
    protected abstract string GetFieldName();

    /// <summary>
    /// Asks the content anew at each call, with false as the fallback; Value keeps the answer given
    /// at Setup, so read that during a duel.
    /// </summary>
    public bool GetValueABOption() => LiveContent.GetAbOption(GetFieldName(), false);

    public override void Setup(Game game, DuelModel duel)
    {
        base.Setup(game, duel);
        Value = GetValueABOption();
    }
}

/// <summary>Catches of the other one say what has made them heavier.</summary>
public sealed class DuelBonusABOptionsModel : DuelABModelPart
{
    /// <summary>
    /// Reaches the match windows as DuelModel.ShowsBonuses.
    /// </summary>
    protected override string GetFieldName() => "duelShowBonusesInfo";
}

/// <summary>Fish say of which level the lure for them is.</summary>
public sealed class DuelShowLureLevelABOptionsModel : DuelABModelPart
{
    /// <summary>
    /// While this is off, DuelModel.LureLevel gives 0 for both sides.
    /// </summary>
    protected override string GetFieldName() => "duelShowLureLevel";
}

/// <summary>The league says how many hooks a duel brings.</summary>
public sealed class DuelLeagueDependentHooksABOptionsModel : DuelABModelPart
{
    /// <summary>
    /// DuelModel only hands this out, as AB_LeagueDependentHooks, and counts no hooks itself.
    /// </summary>
    protected override string GetFieldName() => "duelHookAmountNewCalculationEnabled";
}
