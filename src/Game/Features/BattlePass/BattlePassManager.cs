using Tarnhook.Content;
using Tarnhook.Features.BattlePass;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Shop;
using Tarnhook.Localization;
using Tarnhook.Net;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public BattlePassManager BattlePassManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.BattlePass
{
    /// <summary>The passes that run, and what can be claimed and bought in them.</summary>
    public sealed partial class BattlePassManager : AbstractRequestGameManager
    {
        readonly Dictionary<string, BattlePassModel> models = [];
        BattlePassModel? current;

        /// <summary>Also when there is none any longer.</summary>
        public OrderedDelegate CurrentBattlePassChanged { get; } = new();

        /// <summary>One of them is over, and no longer among the others.</summary>
        public OrderedDelegate PassEnded { get; } = new();

        /// <summary>The most important first.</summary>
        public List<BattlePassModel> BattlePassModels { get; private set; } = [];

        /// <summary>Those whose gold pass the player does not have.</summary>
        public List<BattlePassModel> AvailableGoldPassModels { get; } = [];
        public OrderedDelegate AvailableGoldPassModelsChanged { get; } = new();

        /// <summary>The one that the main screen shows: a reward waits there, or else it is the first.</summary>
        public BattlePassModel? CurrentBattlePass
        {
            get
            {
                if (current is null && BattlePassModels.Count > 0)
                    ChooseCurrent();
                return current;
            }
        }

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Game.MainScreenWindowManager.AddPlank(() => BattlePassModels is [var first, ..] ? PlankOf(first) : null);
            Game.MainScreenWindowManager.AddPlanks(() => BattlePassModels.Skip(1).Select(PlankOf));
            Register<BattlePassInfoNotification>(OnInfo);
            Register<BattlePassMissionProgressNotification>(progress =>
                models.GetValueOrDefault(progress.battlePassId ?? "")?.UpdateMissionProgress(progress)
            );
            Game.ShortcutManager.AddOpener(
                ShortcutType.BATTLE_PASS,
                shortcut =>
                    shortcut.TryFind(ShortcutParameterType.BATTLE_PASS_ID, models.ContainsKey, out var id) && Open(id)
            );
        }

        Plank PlankOf(BattlePassModel pass)
        {
            var (points, target) = pass.OnTheWay;
            var next = pass.DailyMissions.Missions.FirstOrDefault(mission =>
                mission is { Completed: false, IsClosed: false }
            );
            return new(Door.Events, "pass.title", "ticket", () => Open(pass.Id))
            {
                Name = Phrasel.GetPhrasel(pass.TitleId),
                Picture = (
                    pass.IsPremiumUnlocked ? pass.Content.GoldPassIcon : pass.Content.MainscreenIcon
                )?.ToDefaultEntry(),
                Line = pass.StepText,
                // Before that there is nothing to hurry for.
                Until = pass.EndTime is { TimeToEnd: < 3 * Timer.DAY } end ? end : null,
                Badge = pass.GetAmountNotification(),
                Lock = LockFeatureType.FISHING_PASS,
                Goal =
                    target <= 0 ? null
                    : pass.WaitingStep is null && next is not null
                        ? new(next.Progress.Value, next.RequiredProgress, next.EnergyIcon.ToDefaultEntry())
                        {
                            Task = next.Description,
                        }
                    : new(points, target),
            };
        }

        /// <param name="id">None for the current one.</param>
        public bool Open(string? id = null)
        {
            if (
                (string.IsNullOrEmpty(id) ? CurrentBattlePass : models.GetValueOrDefault(id)) is not { } pass
                || LockFeature.GetLockModel(LockFeatureType.FISHING_PASS).Locked
            )
                return false;
            Game.GameStateMachine.ChangeState<BattlePassWindowState, BattlePassModel>(pass);
            return true;
        }

        void OnInfo(BattlePassInfoNotification message)
        {
            foreach (var info in message.basicInfos)
                GetOrCreate(info.id)?.Update(info);
            foreach (var info in message.energyInfos)
                GetOrCreate(info.id)?.Update(info);
            foreach (var info in message.progressionInfos)
                GetOrCreate(info.id)?.Update(info);
            foreach (var info in message.missionsInfos)
                GetOrCreate(info.id)?.Update(info);
            foreach (var info in message.thresholdsInfos)
                GetOrCreate(info.id)?.Update(info);
            ChooseCurrent();
            RefreshGoldPasses();
        }

        /// <summary>None for a pass that the design data does not have.</summary>
        BattlePassModel? GetOrCreate(string? id)
        {
            if (id is null || models.TryGetValue(id, out var known))
                return id is null ? null : models[id];
            if (LiveContent.GetBattlePass(id) is null)
                return null;
            var pass = BattlePassModel.Create(id);
            pass.NextFillUpInTimerFinished.Add(Refresh);
            pass.NextMissionsTimerFinished.Add(Refresh);
            pass.Finished.Add(OnFinished);
            models[id] = pass;
            ListModels();
            if (current != BattlePassModels[0])
                current = null;
            return pass;
        }

        void ListModels() => BattlePassModels = [.. models.Values.OrderByDescending(pass => pass.Content.Priority)];

        void Refresh(string id) => SendNotification(new BattlePassRefreshRequest { battlePassId = id });

        /// <summary>A little later: whoever has told of it is still at work with the pass.</summary>
        void OnFinished() => MainThread.Post(ChooseCurrent);

        void ChooseCurrent()
        {
            var ended = BattlePassModels.FindAll(pass => pass.IsFinished || pass.IsInfiniteAndFinished);
            foreach (var over in ended)
            {
                models.Remove(over.Id);
                over.Dispose();
                ListModels();
            }
            var chosen = BattlePassModels.Find(pass => pass.HasRewardToClaim) ?? BattlePassModels.FirstOrDefault();
            var hasChanged = chosen != current;
            current = chosen;
            if (ended.Count > 0)
            {
                RefreshGoldPasses();
                PassEnded.Invoke();
            }
            if (!hasChanged)
                return;
            CurrentBattlePassChanged.Invoke();
            // What is shown there is no more.
            if (chosen is null && IsLookedAt)
                Game.GameStateMachine.BackToMainscreen();
        }

        /// <summary>Whoever has gone on from there, as to a duel, is not called back: the window closes when he returns.</summary>
        bool IsLookedAt =>
            Game.GameStateMachine.States.LastOrDefault(static state => !state.IsPopupState()) is BattlePassWindowState;

        void RefreshGoldPasses()
        {
            var gone = AvailableGoldPassModels.RemoveAll(pass =>
                pass.IsPremiumUnlocked || !BattlePassModels.Contains(pass)
            );
            var added = BattlePassModels.FindAll(pass =>
                !pass.IsPremiumUnlocked && !AvailableGoldPassModels.Contains(pass)
            );
            AvailableGoldPassModels.AddRange(added);
            if (gone + added.Count > 0)
                AvailableGoldPassModelsChanged.Invoke();
        }

        /// <summary>
        /// Whatever is sold for it goes. Above the window of the passes all closes by itself where no other pass is left.
        /// </summary>
        public bool HasGivenWayToOthers(BattlePassModel pass) =>
            !BattlePassModels.Contains(pass) && (BattlePassModels.Count > 0 || !IsLookedAt);

        public bool IsGoldenPassActive(string id) => models.GetValueOrDefault(id) is { IsPremiumUnlocked: true };

        BattlePassModel? Live(string id) =>
            models.GetValueOrDefault(id) is { IsAlmostFinished: false } pass ? pass : null;

        /// <summary>None when the pass ends just now.</summary>
        public async Task<ClaimableRewardModel?> ClaimThreshold(string id, string thresholdId)
        {
            if (Live(id) is null)
                return null;
            var request = new BattlePassClaimThresholdRewardRequest { battlePassId = id, thresholdId = thresholdId };
            try
            {
                var reply = await SendRequest<BattlePassClaimThresholdRewardReply>(request);
                models.GetValueOrDefault(id)?.OnThresholdClaimed(thresholdId);
                return Game.RewardManager.Create(reply.reward);
            }
            catch (UnansweredException)
            {
                models.GetValueOrDefault(id)?.ForgetJustClaimed();
                throw;
            }
        }

        public async Task<IReadOnlyList<ClaimableRewardModel>> ClaimBonusReward(string id)
        {
            if (Live(id) is null)
                return [];
            var request = new BattlePassClaimBonusRewardRequest { battlePassId = id };
            var rewards = (await SendRequest<BattlePassClaimBonusRewardReply>(request)).rewards;
            models.GetValueOrDefault(id)?.OnBonusRewardClaimed();
            return [.. rewards.Select(reward => Game.RewardManager.Create(reward))];
        }

        /// <summary>The server tells how the pass stands before it answers.</summary>
        public async Task<IReadOnlyList<ClaimableRewardModel>> ClaimAllRewards(string id)
        {
            if (Live(id) is null)
                return [];
            var request = new BattlePassClaimAllRewardsRequest { battlePassId = id };
            var rewards = (await SendRequest<BattlePassClaimAllRewardsReply>(request)).rewards;
            return [.. rewards.Select(reward => Game.RewardManager.Create(reward))];
        }

        /// <param name="onBought">Not called when nothing was bought.</param>
        public void BuyEnergy(string id, Action? onBought)
        {
            if (Live(id) is { IsBuyEnergyAvailable: true } pass)
                Game.ShopManager.CheckResources(
                    pass.BuyEnergyPrice!,
                    price => MainThread.Forget(BuyEnergy(pass, price, onBought)),
                    ShopEnterModel.FromBattlePassWindow()
                );
        }

        async Task BuyEnergy(BattlePassModel pass, SinglePriceContentModel price, Action? onBought)
        {
            await SendRequest<BattlePassBuyEnergyReply>(
                new BattlePassBuyEnergyRequest { battlePassId = pass.Id, singlePriceModelId = price.Id }
            );
            pass.ShowBuyEnergyAnimation = true;
            onBought?.Invoke();
        }

        /// <summary>What was bought shows in <see cref="BattlePassModel.IsPremiumUnlocked"/>.</summary>
        public void BuyGoldPass(BattlePassModel pass, PurchaseSourceType source)
        {
            if (pass.IsAlmostFinished)
                return;
            if (pass.InAppPrice is { UseAltInGamePrice: false } money)
                MainThread.Forget(PayGoldPass(pass, money, source));
            else if ((pass.InAppPrice?.AltInGamePrice ?? pass.GoldPassPrice) is { } price)
                Game.ShopManager.CheckResources(
                    price,
                    paid => MainThread.Forget(BuyGoldPass(pass, paid, source)),
                    ShopEnterModel.FromBattlePassWindow()
                );
        }

        async Task PayGoldPass(BattlePassModel pass, InAppPriceModel price, PurchaseSourceType source)
        {
            if (
                await Game.PaymentManager.BuyItem(price, pass.Id, PurchasePackTypeEnum.GOLD_PASS_CN, source)
                is not { } reward
            )
                return;
            // Whoever still has the offer before him has seen what it brings.
            var isSeen =
                Game.GameStateMachine.HasState<BattlePassBuyPremiumWindowState>()
                || Game.GameStateMachine.HasState<FishingPassBuyPremiumWindowState>();
            await Game.ClaimableRewardManager.ClaimRewardAsync(reward, isSeen);
            Game.VipTiersManager.ShowObtainedVipPoints(null);
        }

        async Task BuyGoldPass(BattlePassModel pass, SinglePriceContentModel paid, PurchaseSourceType source)
        {
            await SendRequest<BattlePassBuyGoldPassReply>(
                new BattlePassBuyGoldPassRequest
                {
                    battlePassId = pass.Id,
                    singlePriceModelId = paid.Id,
                    purchaseSource = source.Convert(),
                }
            );
            Game.VipTiersManager.ShowObtainedVipPoints(null);
        }

        public void ShowBuyGoldPassPopup(string id)
        {
            if (Live(id) is { IsFishingPass: true })
                ShowFishingPassGoldPassWindow(id);
            else if (Live(id) is { } pass)
                Game.GameStateMachine.ChangeState<BattlePassBuyPremiumWindowState, BattlePassModel>(
                    pass,
                    ChangeStateFlag.Add
                );
        }

        public void ShowFishingPassGoldPassWindow(string id)
        {
            if (Live(id) is { } pass)
                Game.GameStateMachine.ChangeState<FishingPassBuyPremiumWindowState, BattlePassModel>(
                    pass,
                    ChangeStateFlag.Add
                );
        }

        public void NotifyInfoWindowShown(BattlePassModel pass)
        {
            SendNotification(new BattlePassNotifyInfoWindowShownRequest { battlePassId = pass.Id });
            pass.NotifyInfoWindowShow();
        }

        public void NotifyGoldPassWindowShown(BattlePassModel pass)
        {
            SendNotification(new BattlePassNotifyGoldPassWindowShownRequest { battlePassId = pass.Id });
            pass.NotifyGoldPassWindowShow();
        }

        public void NotifyPremiumBoughtWindowShown(BattlePassModel pass)
        {
            SendNotification(new BattlePassNotifyPremiumBoughtWindowShownRequest { battlePassId = pass.Id });
            pass.NotifyPremiumBoughtWindowShown();
        }

        /// <summary>Outside of production a mission can be finished at once.</summary>
        public void FinishMission(BattlePassMissionModel mission) =>
            SendNotification(
                new DebugBattlePassCompleteGoalRequest
                {
                    battlePassId = mission.BattlePassId,
                    missionId = mission.MissionId,
                }
            );

        /// <summary>The fishing pass that the last catch has brought further; each catch is told once.</summary>
        public BattlePassModel? GetLastProgressedFishingPassAndReset()
        {
            var progressed = BattlePassModels.Find(pass => pass is { IsFishingPass: true, IsEnergyUpdated: true });
            foreach (var pass in BattlePassModels)
                pass.IsEnergyUpdated = false;
            return progressed;
        }

        public override void OnGameStopped()
        {
            base.OnGameStopped();
            CurrentBattlePassChanged.Clear();
            PassEnded.Clear();
            foreach (var pass in models.Values)
                pass.Dispose();
            models.Clear();
            BattlePassModels = [];
        }
    }
}
