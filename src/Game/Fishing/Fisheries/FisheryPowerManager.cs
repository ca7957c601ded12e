using System.Diagnostics.CodeAnalysis;
using Tarnhook.Content;
using Tarnhook.Features.Boats;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Vanity;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook
{
    public partial class Game
    {
        public FisheryPowerManager FisheryPowerManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Fishing.Fisheries
{
    /// <summary>
    /// The power in each water for which the server has told one. It opens places for perks and levels of a skill, brings
    /// bonuses, and lets the boat grow.
    /// </summary>
    public sealed partial class FisheryPowerManager : AbstractRequestGameManager
    {
        public FisheriesPowerModel Model { get; } = new();

        /// <summary>Those who fish in a water, the strongest first.</summary>
        public BoatHubRankingModel CurrentRankingModel { get; } = new();

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Register<FisheryPowerNotification>(message =>
            {
                Model.Update(message);
                UpdateExternalSystems(message.scores?.fisheryId);
            });
            Register<FisheryPowersNotification>(message =>
            {
                Model.Update(message);
                UpdateExternalSystems();
                Game.BoatManager.OnFisheryChanged();
            });
            Register<FisheryPowerChangeNotification>(UpdateFisheryOnChange);
            Register<BoatUpgradesNotification>(Model.SetUpgradesForBoat);
            // Skills and licences may come later than the first news.
            Game.SkillTreeManager.SkillTreesUpdated.Register(UpdateExternalSystems);
            Game.FisheryManager.initialized.Add(UpdateExternalSystems);
            Game.MainScreenWindowManager.AddPlank(CreatePlank, isPassing: true);
            Game.MainScreenWindowManager.AddTip(TipOfBoat);
        }

        public override void OnGameModelAvailable()
        {
            base.OnGameModelAvailable();
            Game.FisheryManager.FisherySceneChangedEvent.Add(OnFisheryChanged);
        }

        public override void OnGameStopped()
        {
            base.OnGameStopped();
            Game.FisheryManager.FisherySceneChangedEvent.Remove(OnFisheryChanged);
        }

        public bool TryGetModel(string? fisheryId, [NotNullWhen(true)] out FisheryPowerModel? model) =>
            Model.TryGetFisheryPower(fisheryId, out model);

        public PlayerCardModel GetLocalPlayerCard(string fisheryId)
        {
            Game.BoatManager.Model.TryGetForFishery(fisheryId, out var boat);
            return new(Game.PlayerManager.Player.Profile) { BoatModel = boat };
        }

        /// <summary>By how much the boat's skill raises the bonuses of a water: a share of them.</summary>
        public float GetSkillBonus(FisheryPowerModel power) =>
            power.Status.GetLastUnlockedSkillLevel() is { SkillTreeId: var id }
                ? Game.SkillTreeManager.GetSkillTreeForFishery(power.FisheryId)?.GetSkill(id)?.CurrentLevelModel?.Value
                    ?? 0
                : 0;

        /// <summary>What the power of a water brings now, with what the boat's skill adds.</summary>
        public FisheryPowerBonusesModel GetBonuses(FisheryPowerModel power) =>
            power.BonusUpgrade.Bonus.Times(1 + GetSkillBonus(power));

        public async Task UpdateRanking(string fisheryId) =>
            CurrentRankingModel.Update(
                await AskUntilAnswered<FisheryPowerRankingReply>(
                    new FisheryPowerRankingRequest { fisheryId = fisheryId }
                ),
                GetLocalPlayerCard(fisheryId),
                LiveContent.GetFisheryPowerSettings(fisheryId)?.RankingRewards ?? [],
                fisheryId
            );

        /// <summary>Builds the next upgrade of a boat.</summary>
        /// <param name="partId">The one that the player has chosen for it.</param>
        public async Task SendUpgradeResponse(string fisheryId, int newLevel, string? partId)
        {
            await SendRequest<BoatUpgradeReply>(
                new BoatUpgradeRequest
                {
                    fisheryId = fisheryId,
                    level = newLevel,
                    partId = partId,
                }
            );
            Game.BoatManager.NextLevel(fisheryId, partId);
        }

        public async Task<ClaimableReward> GetClaimableReward(string fisheryId, string factorRewardId) =>
            (
                await SendRequest<ClaimFisheryPowerFactorRewardReply>(
                    new ClaimFisheryPowerFactorRewardRequest { fisheryId = fisheryId, factorRewardId = factorRewardId }
                )
            ).reward!;

        void UpdateFisheryOnChange(FisheryPowerChangeNotification message)
        {
            if (!TryGetModel(message.score?.fisheryId, out var power))
                return;
            if (!Game.RodoManager.NeedRodoClaim)
                Game.ToastManager.ShowToast(
                    FisheryPowerToasts.Changed,
                    new FisheryPowerChangedToastModel(
                        (int)(message.prevScore?.total ?? 0),
                        (int)message.score!.total,
                        power.FisheryId,
                        from now in message.score.factors
                        where now.score != message.prevScore?.factors.Find(each => each.factor == now.factor)?.score
                        select $"{now.factor}"
                    )
                );
            power.Update(message.score, message.maxScore);
            if (!power.Levels.WasLevelUpdated)
                return;
            if (!Game.RodoManager.NeedRodoClaim)
                Game.ToastManager.ShowToast(
                    FisheryPowerToasts.Upgraded,
                    new FisheryPowerUpgradeToastModel(
                        power.BonusUpgrade.PreviousBonus,
                        power.BonusUpgrade.Bonus,
                        power.FisheryId,
                        power.BonusesSettings
                    )
                );
            UpdateExternalSystems(power.FisheryId);
        }

        void OnFisheryChanged()
        {
            if (!Game.FisheryManager.TemporaryFisheryEnabled)
                CurrentRankingModel.Clear();
        }

        void UpdateExternalSystems()
        {
            foreach (var power in Model.All)
                UpdateExternalSystems(power.FisheryId);
        }

        void UpdateExternalSystems(string? fisheryId)
        {
            if (!TryGetModel(fisheryId, out var power))
                return;
            UpdateSkillTree(power);
            Game.PlayerManager.Player.Backpack.UpdateFisheryPowerLicence(
                power.FisheryId,
                power.Status.GetLicenceSlots()
            );
        }

        void UpdateSkillTree(FisheryPowerModel power)
        {
            var levels = power.Status.GetSkillTreeLevels();
            if (levels.Count == 0 || Game.SkillTreeManager.GetSkillTreeForFishery(power.FisheryId) is null)
                return;
            int unlocked = levels.Count(each => each.IsUnlocked);
            var next = levels[Math.Min(unlocked, levels.Count - 1)];
            Game.SkillTreeManager.UpdateFisheryPowerSkills(
                power.FisheryId,
                next.SkillTreeId,
                unlocked,
                next.RequiredLevel
            );
        }

        Tip? TipOfBoat() =>
            Model.All.FirstOrDefault(each => each.BoatUpgradeAvailability.GetAmountNotification() > 0) is { } grows
                ? new(
                    // There is one in each water, and it runs away from nobody: prizes and baits come first.
                    Pull.Stronger,
                    "boat",
                    Phrasel.GetPhrasel("boats.tip"),
                    Phrasel.GetPhrasel(
                        "boats.tipWhy",
                        Game.FisheryManager.GetFishery(grows.FisheryId)?.FisheryTranslatedNameWithoutNumber ?? ""
                    ),
                    () => Game.ShortcutManager.Open(ShortcutContentModel.ToBoatHub(grows.FisheryId))
                )
                : null;

        /// <summary>
        /// To the boat of the water where the player is. Others that can be built on call with it. Who has none yet may read
        /// about them, where the design wants it.
        /// </summary>
        Plank? CreatePlank() =>
            Game.FisheryManager.CurrentFisheryModel?.Id is { } water
            && TryGetModel(water, out var power)
            && power.Status.Enabled
                ? new(
                    Door.Harbour,
                    "boats.title",
                    "boat",
                    () => Game.ShortcutManager.Open(ShortcutContentModel.ToBoatHub(water))
                )
                {
                    Line = power.Levels.AreAllLevelsClaimed(false)
                        ? Phrasel.GetPhrasel("boats.power", power.Levels.CurrentLevel)
                        : Phrasel.GetPhrasel(
                            "boats.way",
                            power.Levels.CurrentLevel,
                            Phrasel.Values.Share(power.Levels.GetProgress(power.Status.CurrentScore), "0"),
                            power.Levels.GetNextLevelModel(false)!.Level
                        ),
                    Picture = LiveContent.FisheryPowerGlobalSettings.MainscreenIcon.OrNone?.ToDefaultEntry(),
                    Badge =
                        Model.All.Sum(each => each.Notifications.GetAmountNotification())
                        + Game.BoatManager.Trophies.GetForFishery(water).NewCounter.GetAmountNotification(),
                }
            : Model.All.Count == 0
            && !Game.BonanzaManager.EventAvailabilityModel.EventVisible
            && LiveContent.GetAbOption("showBoatOnMainscreen", true)
            && LiveContent.GetAbOption("showBoatInboxId", "") is { Length: > 0 } about
                ? new(Door.Harbour, "boats.title", "boat", () => Game.InfoPopupManager.OpenInfoPopup(about))
            : null;
    }
}
