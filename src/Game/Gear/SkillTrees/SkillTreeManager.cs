using Tarnhook.Content;
using Tarnhook.Gear;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook
{
    public partial class Game
    {
        public SkillTreeManager SkillTreeManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Gear
{
    /// <summary>The player's skills in every fishery: kept up to date, bought, and their tokens sold.</summary>
    public partial class SkillTreeManager : AbstractRequestGameManager
    {
        readonly Dictionary<string, SkillTreeModel> skillTrees = [];
        Dictionary<string, SkillTokenModel> skillTokens = [];

        /// <summary>News that came before the fisheries were there.</summary>
        readonly List<SkillTreeInfo> early = [];

        public Func<SkillTreeContentModel, SkillTreeModel>? ModelGenerator { get; set; }
        public Func<string, SkillTreeContentModel?> SkillTreeForFisheryGenerator { get; set; } =
            static fishery => LiveContent.GetFishery(fishery)!.SkillTree;

        /// <summary>After all trees that the server has spoken of.</summary>
        public UpdatableModelSignal SkillTreesUpdated { get; } = new();
        public IReadOnlyDictionary<string, SkillTokenModel> SkillTokens => skillTokens;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            ModelGenerator ??= CreateModel;
            Game.FisheryManager.initialized.Add(Initialize);
        }

        /// <summary>A fishery without skills has a tree, too; it says that they are missing.</summary>
        public SkillTreeModel? GetSkillTreeForFishery(string fisheryId) => skillTrees.GetValueOrDefault(fisheryId);

        public SkillTreeModel CreateModel(SkillTreeContentModel content) => Create(content, content.Fishery?.Id);

        /// <summary>The power of a fishery has reached another level.</summary>
        public void UpdateFisheryPowerSkills(string fisheryId, string skillId, int unlockedLevel, int nextFisheryPower)
        {
            if (skillTrees[fisheryId].GetSkill(skillId) is { } skill)
                skill.UpdateLevelUnlockedByFisheryPower(unlockedLevel, nextFisheryPower);
            else
                Log.Error($"The skills of {fisheryId} have no {skillId}");
        }

        /// <summary>Buys the next level for tokens. What comes of it is news of the player.</summary>
        public void Upgrade(SkillModel skill, Action? onFinish) =>
            Buy(new SkillUpgradeRequest { skillId = skill.Id, fisheryId = skill.Fishery?.Id }, onFinish);

        /// <summary>Buys the missing tokens as well. Who cannot pay for them is not asked to.</summary>
        public void BuySupplyOfferAndUpgrade(SkillModel skill, Action? onFinish)
        {
            if (skill.SupplyTokensOfferHcPrice?.IsPriceAffordable(Game.PlayerManager.Player.Resources) == true)
                Buy(new SkillUpgradeSupplyOfferRequest { skillId = skill.Id, fisheryId = skill.Fishery?.Id }, onFinish);
        }

        public void NotifySkillTreeWindowShown(string fisheryId) =>
            SendNotification(new NotifySkillTreeWindowShown { fisheryId = fisheryId });

        public void NotifySkillTreeWindowHidden() => SendNotification(new NotifySkillTreeWindowHidden());

        /// <exception cref="Net.UnansweredException">The server does not buy them.</exception>
        public Task SellSkillToken(SkillTokenModel token, int amount) => Sell([GetSkillTokenToSell(token, amount)]);

        /// <summary>All of each kind.</summary>
        /// <exception cref="Net.UnansweredException">The server does not buy them.</exception>
        public Task SellSkillTokens(IEnumerable<SkillTokenModel> tokens) =>
            Sell(tokens.Select(token => GetSkillTokenToSell(token, token.Amount)));

        /// <inheritdoc cref="LureManager.SellLures(IEnumerable{Packs.SellableItem})"/>
        public Task SellSkillTokens(IEnumerable<Packs.SellableItem> tokens) =>
            Sell(tokens.Select(item => new SkillTokenToSell { fisheryId = item.Id, amount = item.GetAmountAndSell() }));

        protected override void OnPlayerInfo(PlayerInfo info)
        {
            base.OnPlayerInfo(info);
            if (info.skillTrees.Count == 0)
                return;
            if (skillTrees.Count == 0)
                early.AddRange(info.skillTrees);
            else
                Update(info.skillTrees);
        }

        void Initialize()
        {
            skillTrees.Clear();
            foreach (var fishery in LiveContent.AllFisheries)
                if (!Faults.Run(fishery.Id, Plant))
                    skillTrees[fishery.Id] = Create(null, fishery.Id);
            skillTokens = skillTrees
                .Values.Select(tree => tree.SkillToken)
                .OfType<SkillTokenModel>()
                .ToDictionarySafe(token => token.Id, token => token);
            if (early.Count > 0)
                Update(early);
            early.Clear();
        }

        void Plant(string fisheryId) =>
            skillTrees[fisheryId] = SkillTreeForFisheryGenerator(fisheryId) is { } content
                ? ModelGenerator!(content)
                : Create(null, fisheryId);

        SkillTreeModel Create(SkillTreeContentModel? content, string? fisheryId) =>
            new(content, Game.FisheryManager.GetFishery(fisheryId), Game.PlayerManager.Player.Backpack);

        void Update(List<SkillTreeInfo> infos)
        {
            foreach (var info in infos)
                GetSkillTreeForFishery(info.fisheryId)?.Update(info);
            SkillTreesUpdated.NotifyChanged();
        }

        /// <summary>The window that waits goes on, however it ends.</summary>
        void Buy<TRequest>(TRequest request, Action? onFinish)
            where TRequest : ProtoMessage =>
            SendGeneralRequest<TRequest, SkillUpgradeReply>(request, onFinish, onFinish);

        async Task Sell(IEnumerable<SkillTokenToSell> tokens)
        {
            var request = new SellSkillTokensRequest { sellType = Game.GameStateMachine.CurrentState?.Name };
            request.skillTokensToSell.AddRange(tokens);
            await SendRequest<SellSkillTokensReply>(request);
        }

        static SkillTokenToSell GetSkillTokenToSell(SkillTokenModel token, int amount) =>
            new() { fisheryId = token.Id, amount = amount };
    }
}
