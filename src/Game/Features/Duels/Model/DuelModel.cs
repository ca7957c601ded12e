/*
 * Keeps one duel in step with the server's messages, whether it starts now, went on during a login
 * or is told by a clan member. The constructors build two linked DuelPlayerModel sides and the
 * lures, and a DuelModelPartsCollection holds side matters such as chat, the opponent's casts and
 * the finish. Server messages go through Change, which locks the model, lets the parts prepare,
 * applies the message, lets the parts follow and unlocks. The time left is worked out from the
 * last LifeTime told and the game clock.
 */
using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Vanity;
using Tarnhook.Fishing.Fight;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Duels;

/// <summary>A duel as the server tells it: two sides, the fish that count, and the time that is left.</summary>
public sealed class DuelModel : MatchOfTwo
{
    /// <summary>
    /// How many seconds the first told time may exceed the fishery's DuelDuration and still count
    /// as introduction. With a duration of 120, a first 130 gives a FullDuelTime of 120, and
    /// SecondsLeft stays at 120 for the first 10 seconds. A first 180 is 60 over and a first 100
    /// falls short, so both are taken as they are.
    /// </summary>
    const int LongestIntroduction = 15;

    readonly DuelModelPartsCollection parts = new();
    readonly TimeModel end = new(0);
    IReadOnlyList<LureModel>? fishLures;
    bool isPaused;
    /// <summary>
    /// 0 means not told yet. A duel told by the clan begins without it, so its FullDuelTime and
    /// SecondsLeft are 0.
    /// </summary>
    int firstLifeTime;

    /// <summary>For a result of which the beginning was never seen.</summary>
    public DuelModel(Game game)
    {
        // The accessors below fetch these with Get and a suppressed null, so a part left out here
        // fails at its first use. The hand is for beginners: with a limit of 3 it is on for
        // somebody who has played 0, 1 or 2 duels.
        foreach (
            var part in (DuelModelPart[])
                [
                    new DuelLureHandModel(
                        game.PlayerManager.Player.Profile.DuelsPlayed < Settings.MaxDuelNumberToShowLureHand
                    ),
                    new DuelChatModel(),
                    new DuelOpponentActionModel(),
                    new DuelFinishModel(),
                    new DuelBonusABOptionsModel(),
                    new DuelShareModel(),
                    new DuelShowLureLevelABOptionsModel(),
                    new DuelLeagueDependentHooksABOptionsModel(),
                ]
        )
            parts.Register(part);
        // Comes after the last Register, since later parts would not be set up, and before the
        // sides exist: a part's Setup may keep the duel but not read Player or Opponent.
        parts.Setup(game, this);
    }

    public DuelModel(Game game, DuelStartMessage message, DuelInitModel init)
        : this(
            game,
            init.Opponent,
            init.FisheryModel,
            message.fishIds,
            message.opponentLureLevels,
            message.lifeTime,
            message.paused,
            message.instantBuyLureIds
        ) { }

    /// <summary>One that went on while the game was closed.</summary>
    public DuelModel(Game game, AfterLoginDuelStatusMessage message)
        : this(
            game,
            new(message.opponentCard!),
            MatchContent.Water(message.fisheryId),
            message.inDuelInfo!.fishInDuelIds,
            message.inDuelInfo.opponentLureLevels,
            message.inDuelInfo.lifeTime,
            message.inDuelInfo.paused,
            message.inDuelInfo.instantBuyLureIds
        ) { }

    /// <summary>One that a member of the clan tells of.</summary>
    public DuelModel(Game game, ClanDuelResult told)
        : this(game)
    {
        // Somebody who has not landed one need not be told of it.
        var fish = MatchContent.Known(
            told.player!.scores.Concat(told.opponent!.scores).Select(score => score.fishId!).Distinct()
        );
        DuelPlayerModel Side(bool isPlayer, ClanDuelResultPlayer side) =>
            new(isPlayer, null, new(side.playerProfile!), fish, side.scores)
            {
                Perks = side.gear is { } gear ? BasePerkModel.CreateFromSimpleExtendedGearInfo(gear) : [],
                Rod = RodModel.CreateFromRodInfo(side.gear?.rod, checkIfUnlocked: true),
            };
        FishLures = MatchContent.Lures(fish);
        SetSides(Side(true, told.player), Side(false, told.opponent));
        FisheryModel = MatchContent.Water(told.fisheryId);
        // Set directly, as this constructor has no DuelFinishedMessage to go by; only the outcome
        // is passed on, and trophies, leagues and rewards keep their defaults.
        State = DuelState.FINISHED;
        DuelFinish.Tell(told.result);
    }

    DuelModel(
        Game game,
        PlayerCardModel opponent,
        FisheryContentModel fishery,
        List<string> fishIds,
        List<int> opponentLureLevels,
        int lifeTime,
        bool paused,
        List<string> instantBuyLureIds
    )
        : this(game)
    {
        // Has to come before the player's levels are set, as they are read from FishLures.
        FishLures = MatchContent.Lures(fishIds);
        FisheryModel = fishery;
        var own = game.VanityItemManager.PlayerCard;
        var known = MatchContent.Known(fishIds);
        SetSides(new(true, own, own.Profile!, known), new(false, opponent, opponent.Profile!, known));
        Player.SetLureLevels(known, FishLures.Select(lure => lure.ShowLevel));
        // These levels are paired with the full fishIds and not with known, which may be shorter
        // and would shift them. They are raised by one, so a told 0 becomes 1.
        Opponent.SetLureLevels(fishIds, opponentLureLevels.Select(level => level + 1));
        (isPaused, LifeTime, InstantBuyLuresIdList) = (paused, lifeTime, [.. instantBuyLureIds]);
        // Without an available lure there is nothing the hand could ask a beginner to change to.
        if (!FishLures.Any(lure => lure.IsAvailable))
            LureHandModel.Disable();
    }

    public static DuelSettingsModel Settings => LiveContent.DuelSettings;

    public DuelState State { get; private set; }
    public DuelPlayerModel Player { get; private set; } = null!;
    public DuelPlayerModel Opponent { get; private set; } = null!;
    public FisheryContentModel FisheryModel { get; private set; } = null!;

    /// <summary>The player's lure for each fish of the duel, in their order.</summary>
    public IReadOnlyList<LureModel>? FishLures
    {
        get => fishLures;
        // Sets Fish along with the lures, so that one index means the same fish in both lists.
        private set
        {
            fishLures = value;
            Fish = value is null ? null : [.. value.Select(lure => lure.Fish!)];
        }
    }
    public IReadOnlyList<FishContentModel>? Fish { get; private set; }
    public List<string> InstantBuyLuresIdList { get; } = [];
    public BoosterParamsContentModel? TimedBoosterParamsContentModel { get; private set; }
    public int LureIndex { get; private set; }

    /// <summary>In seconds, as the server has told last.</summary>
    public int LifeTime
    {
        get;
        // Each told value moves the end of the clock, but only the first that is not 0 is kept for
        // FullDuelTime: 130 and then 80 leave it at 130.
        private set
        {
            end.Follow(value);
            if (firstLifeTime == 0)
                firstLifeTime = value;
            UpdateValue(ref field, value);
        }
    }

    /// <summary>On the game clock.</summary>
    public float EndTimestamp => end.Timestamp;

    /// <summary>The first seconds belong to the introduction, and those before the first cast to a beginner.</summary>
    public override float SecondsLeft =>
        Paused ? FullDuelTime : Math.Clamp(EndTimestamp - Timer.TimeFromStart, 0, FullDuelTime);

    /// <summary>As the design says, where the server goes by it; else what it has told first.</summary>
    public float FullDuelTime =>
        firstLifeTime - FisheryModel.DuelDuration is >= 0 and <= LongestIntroduction
            ? FisheryModel.DuelDuration
            : firstLifeTime;
    public override bool Paused => isPaused;

    public override bool IsOver => State == DuelState.FINISHED;
    /// <summary>
    /// A setting of 0 or less turns it off. With 30, it is offered from 30 seconds left on, or at
    /// any point of a pause, as long as the time is not over.
    /// </summary>
    public override bool CanGiveUp =>
        Settings.SecondsToDisplayButtonQuitDuel is > 0 and var last && (Paused || SecondsLeft <= last) && !IsTimeOver;
    public override IMatchSide Near => Player;
    public override IMatchSide Far => Opponent;
    public override IReadOnlyList<LureModel> MatchLures => FishLures ?? [];
    public override FisheryContentModel Water => FisheryModel;
    public override MatchTalk Talk => Chat.Talk;
    public override bool IsOpponentFishing => OpponentAction.IsOpponentFishing;
    public override ShownInTurn<OpponentFishingAction> OpponentResults => OpponentAction.Results;

    public override bool ShowsBonuses => AB_ShowBonus.Value;

    /// <summary>
    /// 0 says that levels are not to be shown. The first argument is an index into Fish, which is
    /// read only when the option is on.
    /// </summary>
    public override int LureLevel(int fish, bool isNear) =>
        AB_ShowLureLevel.Value ? (isNear ? Player : Opponent).GetLureLevelForFish(Fish![fish].Id) : 0;

    public DuelLureHandModel LureHandModel => parts.Get<DuelLureHandModel>()!;
    public DuelChatModel Chat => parts.Get<DuelChatModel>()!;
    public DuelOpponentActionModel OpponentAction => parts.Get<DuelOpponentActionModel>()!;
    public DuelFinishModel DuelFinish => parts.Get<DuelFinishModel>()!;
    public DuelShareModel Share => parts.Get<DuelShareModel>()!;
    public DuelBonusABOptionsModel AB_ShowBonus => parts.Get<DuelBonusABOptionsModel>()!;
    public DuelShowLureLevelABOptionsModel AB_ShowLureLevel => parts.Get<DuelShowLureLevelABOptionsModel>()!;
    public DuelLeagueDependentHooksABOptionsModel AB_LeagueDependentHooks =>
        parts.Get<DuelLeagueDependentHooksABOptionsModel>()!;

    /// <summary>
    /// New sides have to come in through here, since without Register their changes would not reach
    /// the duel's listeners. The finish puts in new objects, so a Player kept from before gets no
    /// more updates.
    /// </summary>
    void SetSides(DuelPlayerModel player, DuelPlayerModel opponent)
    {
        (Player, Opponent) = (player, opponent);
        DuelPlayerModel.Link(player, opponent);
        player.Register(NotifyChanged);
        opponent.Register(NotifyChanged);
    }

    public void Update(DuelStatusMessage message) =>
        Change(() =>
        {
            // Time and points are set before the parts and Calls.Judge run, so that those see the
            // new state.
            isPaused = message.paused;
            LifeTime = message.lifeTime;
            Player.Update(message.playerFishScores);
            Opponent.Update(message.opponentFishScores);
            parts.OnUpdate(message);
            Calls.Judge();
        });

    /// <summary>The last word.</summary>
    public void Update(
        Game game,
        DuelFinishedMessage message,
        ClaimableRewardModel? reward,
        ClaimableRewardModel? duelReward
    ) =>
        Change(() =>
        {
            var player = game.PlayerManager.Player;
            var own = game.VanityItemManager.PlayerCard;
            var opponent = new PlayerCardModel(message.opponentCard!);
            var fish = MatchContent.Known(message.fishIds);
            // The sides are built anew from the message, so this also serves a duel of which only
            // the result was seen. The player's gear is what he wears now, the opponent's is what
            // the message tells.
            SetSides(
                new(true, own, own.Profile!, fish, message.playerFishScores)
                {
                    Perks = player.Equipment.ExtendedGearModel?.Perks ?? [],
                    Rod = player.Equipment.EquippedRod,
                },
                new(false, opponent, opponent.Profile!, fish, message.opponentFishScores)
                {
                    Perks = message.opponentExtendedGearInfo is { } gear
                        ? BasePerkModel.CreateFromSimpleExtendedGearInfo(gear)
                        : [],
                    Rod = RodModel.CreateFromRodInfo(message.opponentExtendedGearInfo?.rod, true),
                }
            );
            FisheryModel = MatchContent.Water(message.fisheryId);
            FishLures = MatchContent.Lures(fish);
            // Set before the parts are told, so that one that asks the duel finds it over.
            State = DuelState.FINISHED;
            parts.OnUpdate(message, reward, duelReward);
        });

    public void Update(SendDuelResultToClanWallReply reply) => Change(() => parts.OnUpdate(reply));

    /// <summary>
    /// The parts have no say in this, so it skips Change and notifies directly; null clears the
    /// booster.
    /// </summary>
    public void Update(BoosterParamsContentModel? boosterParams)
    {
        TimedBoosterParamsContentModel = boosterParams;
        NotifyChanged();
    }

    public void UpdateEmotes(IEnumerable<VanityItemModel> emotes) => Chat.UpdateEmotes(emotes);

    /// <summary>
    /// Only stores the index; listeners are not told.
    /// </summary>
    public void SetLureIndex(int index) => LureIndex = index;

    /// <summary>Tells its listeners once, whatever has changed.</summary>
    void Change(Action change)
    {
        // If the change throws, AfterUpdate is skipped but the lock is still released; otherwise
        // the model would stay locked.
        Lock();
        try
        {
            parts.BeforeUpdate();
            change();
            parts.AfterUpdate();
        }
        finally
        {
            Unlock();
        }
    }
}
