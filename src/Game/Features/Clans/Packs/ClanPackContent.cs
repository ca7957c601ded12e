using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Clans;
using Tarnhook.Features.Rewards;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Clans
{
    /// <summary>A pack that a whole clan fills for some time; each level holds more.</summary>
    public sealed class ClanPackContentModel(ClanPackProto proto)
    {
        public string PackId => proto.id;
        public string TitlePhraselId => proto.titlePhraselId;
        public string DescriptionPhraselId => proto.descriptionPhraselId;

        /// <summary>Of what is brought for it.</summary>
        public AssetBundleEntryModel GoalResourceIcon { get; } =
            AssetBundleEntryModel.Create(proto.goalIconAssetBundleEntry);
        public IReadOnlyList<ClanPackLevelContentModel> Levels
        {
            get => field ??= proto.clanPackLevels.ConvertAll(each => new ClanPackLevelContentModel(each));
        }
    }

    /// <summary>How much it takes to pass a level, and what is in the pack while the clan stands there.</summary>
    public sealed class ClanPackLevelContentModel(ClanPackLevelProto proto)
    {
        /// <summary>The first one is 0.</summary>
        public int Level => proto.level;
        public BoosterContentModel? Booster => LiveContent.GetBooster(proto.boosterId, canBeNull: true);
        public float RequiredAmount => (float)proto.requiredAmount;

        /// <summary>With room for "1/5" in it.</summary>
        public string PhraselId => proto.levelPhraselId;
        public AssetBundleEntryModel Icon { get; } = AssetBundleEntryModel.Create(proto.largeIconAssetBundleEntry);
    }
}

namespace Tarnhook.Content
{
    public static partial class LiveContent
    {
        static readonly ContentTable<string, ClanPackProto, ClanPackContentModel> clanPacks = new(
            132,
            "clanPacks",
            c => c.clanPacks,
            r => r.id,
            r => new(r)
        );

        public static ClanPackContentModel? GetClanPack(string? id, bool canBeNull = false) =>
            clanPacks.Get(id, canBeNull);
    }
}
