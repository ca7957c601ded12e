using Tarnhook.Content;
using Tarnhook.Features.BossHunt;
using Tarnhook.Features.Events;
using Tarnhook.Features.MainScreen;
using Tarnhook.Localization;
using Tarnhook.Net;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public BossHuntManager BossHuntManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.BossHunt
{
    /// <summary>The hunts that the server has told of. What each is about is asked for once.</summary>
    public sealed partial class BossHuntManager : AbstractRequestGameManager
    {
        const float SecondsToNextTry = 5;

        readonly Dictionary<string, BossHuntEventModel> models = [];
        readonly List<BossHuntTicketOfferContentModel> cachedTicketOffers = [];
        readonly List<BossHuntClanPackOfferContentModel> cachedClanPackOffers = [];

        /// <summary>None for a hunt of which the server knows nothing.</summary>
        readonly Dictionary<string, BossHuntContentModel?> contentModels = [];
        readonly Dictionary<string, BossHuntSectionContentModel> sectionContentModels = [];

        /// <summary>Hunts of which the server has said only that they are there.</summary>
        readonly HashSet<string> awaited = [];
        Task updating = Task.CompletedTask;

        public OrderedDelegate EventListChanged { get; } = new();

        /// <summary>In the order in which they were first seen; one that is over stays.</summary>
        public IReadOnlyCollection<BossHuntEventModel> AllEvents => models.Values;

        /// <summary>The hunt that is on, else the next one.</summary>
        public BossHuntEventModel? NextHunt =>
            AllEvents
                .Where(each => each.Status.State != EventState.Finished)
                .Order(Comparer<BossHuntEventModel>.Create(EventHelper.Compare))
                .FirstOrDefault();

        PlayerProfileModel Profile => Game.PlayerManager.Player.Profile;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            models.Clear();
            Register<BossHuntInfoNotification>(OnBossHuntInfoNotification);
            Register<BossHuntTicketOffersStatusNotification>(OnBossHuntTicketOffersStatusNotification);
            Register<BossHuntMilestoneRewardsNotification>(OnBossHuntMilestoneRewardsNotification);
            Game.BossCollectionManager.OnCollectionProfileUpdated.Add(OnCollectionProfileUpdated);
            Game.EventManager.AddSource(new(() => AllEvents, EventListChanged, RefreshAll, OpenEvent));
            Game.ShortcutManager.AddOpener(ShortcutType.BOSS_HUNT, _ => OpenFirst());
            Game.MainScreenWindowManager.AddTip(TipOfHunt);
        }

        /// <summary>While he has tickets for it.</summary>
        Tip? TipOfHunt() =>
            AllEvents.FirstOrDefault(each => each.BossHuntModel.IsValid) is { BossHuntModel: var hunt }
            && hunt is { IsComplete: false, CurrentSectionModel: { FeaturedBoss: { } boss, Bets: [var least, ..] } }
            && hunt.TicketResourceModel.Amount is > 0 and var tickets
            && tickets >= least.ResourceCost
                ? new(
                    Pull.Ending,
                    "ticket",
                    Phrasel.GetPhrasel("hunt.tip", Phrasel.GetPhrasel(boss.NameId)),
                    Phrasel.GetPhrasel("hunt.tip.tickets", tickets),
                    () => OpenMainWindow(hunt, ChangeStateFlag.Add)
                )
                {
                    Picture = boss.Assets.Icon?.ToDefaultEntry(),
                    Until = hunt.EndTimeModel,
                }
                : null;

        public Task RefreshAll() => Refresh(AllEvents.Where(hunt => hunt.Status.State != EventState.Finished));

        /// <summary>Asks how these hunts stand. One that gets no answer keeps nobody waiting.</summary>
        public Task Refresh(IEnumerable<BossHuntEventModel> hunts) =>
            Task.WhenAll([.. hunts.Select(each => Refresh(each))]);

        async Task Refresh(BossHuntEventModel hunt, bool blockInput = false)
        {
            try
            {
                var reply = await SendRequest<BossHuntInfoReply>(
                    new BossHuntInfoRequest { bossHuntId = hunt.Id },
                    blockInput
                );
                if (reply.info is { } info)
                    UpdateSingleBossHunt(info, Profile);
            }
            catch (UnansweredException) { }
        }

        public void UpdateSingleBossHunt(BossHuntInfo info, PlayerProfileModel profile)
        {
            if (info.bossHuntId is { } id && models.TryGetValue(id, out var hunt))
                hunt.Update(info, profile);
        }

        void OnBossHuntInfoNotification(BossHuntInfoNotification notification) =>
            MainThread.Forget(updating = UpdateEvents(updating, notification.infos));

        /// <summary>
        /// Who hunts sees his points at once. New hunts are made one after the other: two that bring the same would make it
        /// twice.
        /// </summary>
        async Task UpdateEvents(Task before, List<BossHuntInfo> infos)
        {
            var known = infos.ToLookup(info => info.bossHuntId is { } id && models.ContainsKey(id));
            await Update(known[true]);
            bool isNews = known[false].Any();
            if (!isNews)
                EventListChanged.Invoke();
            // Also without news, so that whoever comes next waits for all before him.
            await before;
            if (!isNews)
                return;
            await Update(known[false]);
            EventListChanged.Invoke();
        }

        async Task Update(IEnumerable<BossHuntInfo> infos)
        {
            foreach (var info in infos)
                try
                {
                    if (models.ContainsKey(info.bossHuntId!))
                        UpdateSingleBossHunt(info, Profile);
                    else if (await CreateModel(info, Profile) is { } hunt)
                        models[hunt.Id] = hunt;
                }
                catch (UnansweredException)
                {
                    MainThread.Forget(TryAgain(info));
                }
                catch (Exception e)
                {
                    // The others are still worth hunting.
                    Log.Exception($"The hunt {info.bossHuntId} cannot be shown", e, LogTags.BOSS_HUNT_TAG);
                }
        }

        /// <summary>The server tells of a hunt once: what it is about is asked until there is an answer.</summary>
        async Task TryAgain(BossHuntInfo info)
        {
            if (!awaited.Add(info.bossHuntId!))
                return;
            await Frames.Seconds(SecondsToNextTry);
            awaited.Remove(info.bossHuntId!);
            if (Game.IsDestroyed || models.ContainsKey(info.bossHuntId!))
                return;
            var told = new BossHuntInfoNotification();
            told.infos.Add(info);
            OnBossHuntInfoNotification(told);
            await updating;
            // Meanwhile it has gone on.
            if (models.TryGetValue(info.bossHuntId!, out var hunt))
                await Refresh(hunt);
        }

        async Task<BossHuntEventModel?> CreateModel(BossHuntInfo info, PlayerProfileModel profile)
        {
            if (await GetBossHuntContent(info.bossHuntId!) is not { } content)
                return null;
            var segment = content.Segment;
            var sections = segment
                .SectionIds.Select(GetSectionContent)
                .OfType<BossHuntSectionContentModel>()
                .Where(section => section.Milestones.Count > 0)
                .ToList();
            BossHuntBossPassContentModel? pass = null;
            RewardContentModel? passReward = null;
            if (!string.IsNullOrWhiteSpace(segment.BossPassId))
            {
                pass = LiveContent.GetBossHuntBossPass(segment.BossPassId);
                passReward = LiveContent.GetReward(pass?.RewardsId);
                if (passReward is null)
                {
                    Log.Error(
                        $"The boss hunt boss pass reward {pass?.RewardsId} is not in the content for boss hunt: {content.Id}",
                        LogTags.BOSS_HUNT_TAG
                    );
                    return null;
                }
            }
            var hunt = new BossHuntModel(
                content,
                segment,
                LiveContent.GetBossHuntBoss(segment.Introduction.FeaturedBossId),
                sections,
                sections.ConvertAll(GetFeaturedBoss),
                content.RareBossesIds.Select(LiveContent.FindBossHuntBoss).OfType<BossHuntBossContentModel>(),
                Game.PlayerManager.Player.Resources.GetOrCreateResource(content.TicketResourceId),
                pass,
                passReward,
                info
            );
            if (Game.BossCollectionManager.BossCollectionProfileModel is { } album)
                MarkNewBosses(hunt, album);
            Game.BossHuntRankingsManager.UpdateRankings(hunt.Rankings, info);
            return new(hunt, info, profile);
        }

        static BossHuntBossContentModel? GetFeaturedBoss(BossHuntSectionContentModel section)
        {
            if (string.IsNullOrEmpty(section.FeaturedBossId))
                return null;
            try
            {
                return LiveContent.GetBossHuntBoss(section.FeaturedBossId);
            }
            catch (ContentLookupException e)
            {
                Log.Error(
                    $"[Boss Hunt #{section.Id}] Exception when retrieving '{section.FeaturedBossId} - '{e.Message}'",
                    "HVN"
                );
                throw;
            }
        }

        async Task<BossHuntContentModel?> GetBossHuntContent(string id)
        {
            if (contentModels.TryGetValue(id, out var known))
                return known;
            var reply = await AskUntilAnswered<BossHuntDynamicModelReply>(
                new BossHuntDynamicModelRequest { bossHuntIds = { id } }
            );
            foreach (var hunt in reply.bossHuntModels)
                contentModels.TryAdd(hunt.id!, new(hunt));
            foreach (var section in reply.bossHuntSectionModels)
                sectionContentModels.TryAdd(section.id!, new(section));
            contentModels.TryAdd(id, null);
            return contentModels[id];
        }

        public BossHuntSectionContentModel? GetSectionContent(string id) => sectionContentModels.GetValueOrDefault(id);

        /// <summary>What the design has dropped takes nothing else off the shelf.</summary>
        void OnBossHuntTicketOffersStatusNotification(BossHuntTicketOffersStatusNotification status)
        {
            cachedTicketOffers.Clear();
            cachedTicketOffers.AddRange(
                status
                    .offers.Select(offer => LiveContent.GetBossHuntTicketOffer(offer.id, canBeNull: true))
                    .OfType<BossHuntTicketOfferContentModel>()
            );
            cachedClanPackOffers.Clear();
            foreach (var each in status.iapOffers)
            {
                if (LiveContent.GetBossHuntClanPackOfferContentModel(each.id, canBeNull: true) is not { } offer)
                    continue;
                offer.UpdatePurchaseCount(each.purchaseCount);
                cachedClanPackOffers.Add(offer);
            }
        }

        /// <param name="resourceId">Empty for all.</param>
        public IEnumerable<BossHuntTicketOfferContentModel> GetTicketOffers(string? resourceId) =>
            cachedTicketOffers.Where(offer => string.IsNullOrEmpty(resourceId) || offer.ResourceId == resourceId);

        void OnCollectionProfileUpdated(BossCollectionProfileModel album)
        {
            foreach (var hunt in models.Values)
            {
                MarkNewBosses(hunt.BossHuntModel, album);
                hunt.BossHuntModel.NotifyChanged();
            }
        }

        static void MarkNewBosses(BossHuntModel hunt, BossCollectionProfileModel album)
        {
            foreach (var section in hunt.SectionModels)
                section.IsFeaturedBossNew = !album.Contains(section.FeaturedBossId);
        }
    }
}
