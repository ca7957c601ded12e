using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Contests;
using Tarnhook.Features.Events;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Messages;
using Tarnhook.Features.Offers;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;
using State = Tarnhook.Protocol.ChallengeStatusMessagePart.State;

namespace Tarnhook
{
    public partial class Game
    {
        public ChallengesManager ChallengesManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Contests
{
    /// <summary>Among whom a challenge is.</summary>
    public enum ChallengeType
    {
        NORMAL = 0,

        /// <summary>Between the best of the clans.</summary>
        GRAND_CHALLENGE = 1,
        VIP = 2,
    }

    /// <summary>A contest for the greatest single catch, and how the player stands in it.</summary>
    public sealed class ChallengeModel : ContestModel
    {
        const string NoSource = "none-source";

        ChallengeContentNotification content = new();

        public ChallengeModel(ChallengeContentNotification content)
        {
            Id = content.id!;
            Explain(content);
        }

        /// <returns>False when its terms are what they were.</returns>
        public bool Explain(ChallengeContentNotification terms)
        {
            if (content.ToBytes().AsSpan().SequenceEqual(terms.ToBytes()))
                return false;
            content = terms;
            Rewards = LiveContent.GetChallengeRewards(content.rewardsId)?.GetRewards() ?? [];
            Fish = FishWith(null);
            NotifyChanged();
            return true;
        }

        public State State { get; private set; } = State.UNASSIGNED;
        public ChallengeType Type { get; private set; }

        /// <summary>His own fish don't count here.</summary>
        public override bool IsViewer => State == State.VIEWER;

        /// <summary>The places in a clan from which one may take part; none where everybody may.</summary>
        public IReadOnlyList<int> AllowedChampionPlaces => content.championPlaces;

        bool IsForAllChampions =>
            AllowedChampionPlaces.Count > 0 && AllowedChampionPlaces.Max() == AllowedChampionPlaces.Count;

        /// <summary>What he lacks, and how he comes by it.</summary>
        public string Condition =>
            IsForAllChampions ? Phrasel.GetPhrasel("contests.champions", AllowedChampionPlaces.Count) : NextAim ?? "";

        public override string SignLine => IsViewer ? NextAim ?? "" : base.SignLine;

        /// <summary>Sold for this challenge alone; none where nothing is.</summary>
        public ShopBundleModel? Bundle =>
            content.shopBundleId is { Length: > 0 } id ? Game.Instance.OfferedBundleManager.GetShopBundle(id) : null;

        /// <summary>It is over, and what was won waits.</summary>
        public bool CanClaim => State == State.REWARD;

        /// <summary>Of its water only fish of one rarity count.</summary>
        public bool HasRarity => content.rarity is { Length: > 0 };
        string Rarity => content.rarity!;

        public override FishVariantContentModel? Wanted(FishContentModel fish) => fish.GetVariant(content.fishVariant);

        /// <summary>Who only watches reads who may take part.</summary>
        public override string? NextAim =>
            IsViewer && IsForAllChampions ? Phrasel.GetPhrasel("new_tournament_setup_champions_only")
            : IsViewer && AllowedChampionPlaces.Count > 0
                ? Phrasel
                    .GetPhrasel("new_tournament_setup_champions_only_with_places")
                    .Replace("{places}", string.Join(", ", AllowedChampionPlaces))
            : base.NextAim;

        /// <summary>Empty where each fish of the water counts.</summary>
        public string FishId => content.fish ?? "";
        public bool IsWholeFisheryActive => content.fish is not { Length: > 0 };

        public override Door Door => Type == ChallengeType.GRAND_CHALLENGE ? Door.Clan : Door.Contests;
        public override LockFeatureType LockedBy => LockFeatureType.CHALLENGE;

        public override string PlankName =>
            Phrasel.GetPhrasel(Type == ChallengeType.GRAND_CHALLENGE ? "contests.clan" : "contests.challenge")
            + (Type == ChallengeType.VIP ? " " + Phrasel.GetPhrasel("contests.forVips") : "");
        public override string Title =>
            IsWholeFisheryActive
                ? DynamicTextBuilder.FisheryName(content.fishery!) ?? ""
                : LiveContent.GetFish(content.fish!, canBeNull: true)?.NameText ?? "";
        public override string Description =>
            Phrasel
                .GetPhrasel(content.header!)
                .Replace(
                    "{rarity}",
                    HasRarity ? Phrasel.GetPhrasel(LiveContent.GetFishRarity(Rarity).RarityNamePhraselId) : ""
                ) + (Type == ChallengeType.GRAND_CHALLENGE ? " " + Phrasel.GetPhrasel("contests.forClans") : "");

        /// <summary>What tells it from those that are on beside it.</summary>
        public AssetBundleEntryModel? Badge =>
            IconOf(
                Type switch
                {
                    ChallengeType.VIP => "crown",
                    ChallengeType.GRAND_CHALLENGE => "clan",
                    _ => "fish",
                }
            );
        public override string? InfoPopupId => "challenge";

        /// <summary>
        /// Where several species count, the one that his lures make the heaviest. Where only one colour does, the bait that
        /// brings it.
        /// </summary>
        public override string? Advice =>
            State == State.PARTICIPATION
            && MyPlace != 1
            && Target is { Fish: var fish }
            && (
                BaitFor(fish) is { } bait ? Phrasel.GetPhrasel(LiveContent.GetBait(bait.Id)!.TranslationId)
                : Fish.Count > 1 ? fish.NameText
                : null
            )
                is { } best
                ? Phrasel.GetPhrasel("contests.chance", best)
                : null;
        public override AssetBundleEntryModel? Icon =>
            IsWholeFisheryActive ? IconOf("map")
            : LiveContent.GetFish(content.fish!, canBeNull: true) is { } fish ? Wanted(fish)?.Icon ?? fish.SmallIcon
            : null;

        /// <summary>The best that he has; without any the one that he would make for it.</summary>
        public override BaitModel? BaitFor(FishContentModel fish)
        {
            if (Wanted(fish) is not { } colour)
                return null;
            var rarity = fish.Rarity.ToRarityEnum();
            return Game.Instance.BaitManager.Model.Baits.Values.Where(each =>
                        each.Amount > 0 && each.IsRarityType(rarity)
                    )
                    .MaxBy(each => each.Level)
                ?? Game.Instance.FishVariantManager.GetRecommendedBaitForVariant(rarity, colour.Id);
        }

        IReadOnlyList<ContestFishModel> FishWith(ChallengeFish? best)
        {
            IEnumerable<FishContentModel?> one = [LiveContent.GetFish(content.fish ?? "", canBeNull: true)];
            var all = IsWholeFisheryActive ? LiveContent.GetFishery(content.fishery, canBeNull: true)?.Fish ?? [] : one;
            return
            [
                .. from fish in all.OfType<FishContentModel>()
                where !HasRarity || fish.Rarity.ToRarityId() == Rarity
                let isBest = best?.id == fish.Id
                orderby isBest descending
                select new ContestFishModel(fish, isBest ? best!.score : 0, isBest ? StarsOf(best!.fishSizeId) : 0),
            ];
        }

        public void Update(ChallengeStatusMessagePart part)
        {
            State = part.state;
            // What has a source of its own comes from the clan. Some servers have a word for none.
            Type =
                part.isVip ? ChallengeType.VIP
                : part.sourceId == part.challengeId || part.sourceId == NoSource ? ChallengeType.NORMAL
                : ChallengeType.GRAND_CHALLENGE;
            bool isOn = State is State.PARTICIPATION or State.VIEWER;
            Status.Update(isOn ? EventState.Active : EventState.Finished, 0, isOn ? SecondsToEnd(part) : 0);
            Rise(part.score, State == State.VIEWER ? 0 : part.place);
            HasBeenSeen = part.seen;
            NotifyChanged();
        }

        /// <summary>Its last second counts, too.</summary>
        internal static int SecondsToEnd(ChallengeStatusMessagePart part) => (int)Math.Ceiling(part.timeToEnd / 1000d);

        CancellationTokenSource questions = new();

        /// <summary>For what is asked about it: once it is gone nobody answers.</summary>
        internal CancellationToken UntilGone => questions.Token;

        /// <summary>It is over, and has brought nothing, or what it has brought was taken.</summary>
        internal void End()
        {
            questions.Cancel();
            questions = new();
            State = State.UNASSIGNED;
            Status.Update(EventState.Finished, 0, 0);
            NotifyChanged();
        }

        public void Update(ChallengeRanking ranking, PlayerProfileModel me)
        {
            Ranking =
            [
                .. ranking.ranking.Select(each =>
                    Entry(each.place, each.points, each.playerInfo!, each.gearInfo, me) with
                    {
                        FishVariant = LiveContent
                            .GetFish(each.fishId ?? "", canBeNull: true)
                            ?.GetVariant(each.fishVariantId),
                        FishId = each.fishId,
                    }
                ),
            ];
            Fish = FishWith(ranking.myFish);
            NotifyChanged();
        }

        public override int GetAmountNotification() => CanClaim ? 1 : base.GetAmountNotification();
    }

    /// <summary>A challenge that nobody knows more of than its time.</summary>
    /// <param name="Length">In seconds; 0 where nobody has said it.</param>
    public sealed record NextChallenge(TimeModel Begins, int Length)
    {
        /// <summary>It can be days away.</summary>
        public void Explain(ToastManager toasts) =>
            toasts.ShowTextToast(
                Length > 0 ? "contests.next.when" : "contests.next.in",
                Timer.RemainingTimeToString(Begins.TimeToEnd, false),
                Timer.RemainingTimeToStringShorten(Length)
            );
    }

    /// <summary>The challenges that are on, and those whose prize waits.</summary>
    public sealed partial class ChallengesManager : AbstractRequestGameManager
    {
        readonly Dictionary<string, ChallengeModel> models = [];

        /// <summary>The ids that the last status has named.</summary>
        HashSet<string> listed = [];
        TimerTask? refresh;

        public OrderedDelegate StatusReceived { get; } = new();

        /// <summary>As the server lists them now.</summary>
        public IReadOnlyList<ChallengeModel> Current { get; private set; } = [];

        /// <summary>None while nobody knows when it begins.</summary>
        public NextChallenge? Next { get; private set; }

        public ChallengeModel? GetCurrent(ChallengeType type) => Current.FirstOrDefault(each => each.Type == type);

        /// <summary>The species that count for a challenge the player takes part in.</summary>
        public IEnumerable<string> GetActiveChallengeFishes() =>
            Current
                .Where(each => each.State == State.PARTICIPATION)
                .SelectMany(each => each.Fish)
                .Select(each => each.Fish.Id);

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            models.Clear();
            (Current, Next) = ([], null);
            refresh = new(SendRefreshRequest, this, "RefreshChallengesTimer", TimerTaskType.OnlyFuture);
            Register<ChallengeContentNotification>(OnContentReceived);
            Register<ChallengeStatusMessage>(OnStatusesReceived);
            Register<ChallengeGivenRewardMessage>(OnGivenRewardReceived);
            Game.EventManager.AddSource(new(() => Current, StatusReceived, () => Task.CompletedTask, Open));
            Game.MainScreenWindowManager.AddPlank(
                () =>
                    Next is { Begins.IsFinished: false } next && GetCurrent(ChallengeType.NORMAL) is null
                        ? new(Door.Contests, "contests.challenge", "timer", () => next.Explain(Game.ToastManager))
                        {
                            Begins = next.Begins,
                            Lock = LockFeatureType.CHALLENGE,
                        }
                        : null,
                isPassing: true
            );
            Game.ShortcutManager.AddOpener(ShortcutType.CHALLENGE, shortcut => Open(Choose(shortcut)));
            Game.ShortcutManager.AddOpener(
                ShortcutType.GRAND_CHALLENGE,
                shortcut =>
                    Open(Choose(shortcut.GetParameter(ShortcutParameterType.FISH_ID), [ChallengeType.GRAND_CHALLENGE]))
            );
        }

        /// <summary>By its fish, else by its kind, else the player's own.</summary>
        ChallengeModel? Choose(ShortcutContentModel shortcut) =>
            shortcut.TryGetParameter(ShortcutParameterType.FISH_ID, out var fish)
                ? Choose(fish, [ChallengeType.NORMAL, ChallengeType.VIP])
            : Enum.TryParse<ChallengeType>(
                shortcut.GetParameter(ShortcutParameterType.CHALLENGE_TYPE),
                ignoreCase: true,
                out var type
            )
                ? GetCurrent(type)
            : Choose(null, [ChallengeType.NORMAL, ChallengeType.VIP]);

        ChallengeModel? Choose(string? fishId, ChallengeType[] types) =>
            types
                .SelectMany(type => Current.Where(each => each.Type == type))
                .FirstOrDefault(each => fishId is null || each.FishId == fishId);

        void OnContentReceived(ChallengeContentNotification content)
        {
            // One whose prizes nobody knows is of no use.
            if (LiveContent.GetChallengeRewards(content.rewardsId) is null)
                return;
            if (models.TryGetValue(content.id!, out var known))
            {
                if (known.Explain(content))
                    MainThread.Forget(GetCurrentRanking(known));
                return;
            }
            models[content.id!] = new(content);
            // How it stands was said before anybody knew what it is.
            if (listed.Contains(content.id!))
                SendRefreshRequest();
        }

        void OnStatusesReceived(ChallengeStatusMessage message)
        {
            bool isRankingAsked = LiveContent.GetAbOption("requestRankingsOnChallengeStatusMessage", false);
            List<ChallengeModel> current = [];
            listed = [.. message.challengeStatuses.Select(part => part.challengeId!)];
            foreach (var part in message.challengeStatuses)
                if (models.TryGetValue(part.challengeId!, out var model))
                {
                    bool hasRisen = part.score > model.Score;
                    model.Update(part);
                    if (hasRisen || isRankingAsked)
                        MainThread.Forget(GetCurrentRanking(model));
                    if (model.State != State.UNASSIGNED)
                        current.Add(model);
                }
            foreach (var gone in Current.Except(current))
                gone.End();
            Current = current;
            // What is not said again still holds.
            if (message.timeToNextAvailableChallengeSpecified)
                Next =
                    message.timeToNextAvailableChallenge > 0
                        ? new(
                            TimeModel.FromSecondsFromNow(message.timeToNextAvailableChallenge),
                            message.nextAvailableChallengeLength
                        )
                        : null;
            // The end of what is on, a prize that comes by itself, or the next one: whatever is nearest.
            var next = message
                .challengeStatuses.SelectMany(part => new[] { ChallengeModel.SecondsToEnd(part), part.timeToAutoClaim })
                .Append(message.timeToNextAvailableChallenge)
                .Where(seconds => seconds > 0)
                .ToList();
            refresh?.Cancel();
            if (next.Count > 0)
                refresh?.Schedule(next.Min() + 1);
            StatusReceived.Invoke();
        }

        public void SendRefreshRequest() =>
            MainThread.Forget(AskUntilAnswered<ChallengeRefreshReply>(new ChallengeRefreshRequest()));

        public async Task GetCurrentRanking(ChallengeModel challenge)
        {
            if (challenge.State == State.UNASSIGNED)
                return;
            var reply = await AskUntilAnswered<ChallengeRankingReply>(
                new ChallengeRankingRequest { challengeId = challenge.Id },
                challenge.UntilGone
            );
            if (reply.ranking is { } ranking)
                challenge.Update(ranking, Game.PlayerManager.Player.Profile);
        }

        public async Task ClaimReward(ChallengeModel challenge)
        {
            await SendRequest<ChallengeRewardClaimReply>(
                new ChallengeRewardClaimRequest { challengeId = challenge.Id }
            );
            SendRefreshRequest();
        }

        public void SendWindowEnterNotification(ChallengeModel challenge) =>
            SendNotification(new ChallengeWindowEnterRequest { challengeId = challenge.Id });

        bool Open(EventModel? model)
        {
            if (model is not ChallengeModel challenge)
                return false;
            Game.GameStateMachine.ChangeState<ContestWindowState, ContestModel>(challenge);
            return true;
        }

        void OnGivenRewardReceived(ChallengeGivenRewardMessage message)
        {
            var over = models.GetValueOrDefault(message.challengeId ?? "");
            Game.MessagesManager.AddMessage(
                ContestRewardMessage.Of(
                    Game,
                    AsynchronousMessageType.CHALLENGE_REWARD,
                    message.reward,
                    over?.Title ?? Phrasel.GetPhrasel("contests.challenge"),
                    "fish",
                    message.place,
                    () => over?.Rewards.LastOrDefault()?.MaxPlace
                )
            );
        }
    }
}
