using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Buffs;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Buffs
{
    /// <summary>What a buff does for a fight.</summary>
    public enum BuffType
    {
        LURE_LEVEL = 0,
        FISH_PROBABILITY = 1,
        DAMAGE = 2,
        SONAR = 3,
        GOOD_LUCK = 4,
        MULTI_HOOK = 5,
        FISHING_LINE = 6,
    }

    /// <summary>A helper that is used up in a fight.</summary>
    public class BuffContentModel(BuffProto proto)
        : IconItemContentModel(proto.id, proto.translationId, proto.icon, proto.icon)
    {
        // The design data numbers the types in its own way.
        public BuffType Type { get; } = Enum.Parse<BuffType>(proto.type.ToString());
        public int Order => proto.order;
        public string ShopItemId => proto.shopItemId;
        public string LockId => proto.lockId;
        public bool AvailableInDuel => proto.availableInDuel;
        public bool MultiBuyEnabled => proto.isMultiBuyEnabled;
        public string ModifierTranslationId => proto.modifierTranslationId;
        public float Modifier => proto.modifier;
        public float ComboBonusFraction => proto.comboBonusFraction;
        public AssetBundleEntryModel InfiniteIcon { get; } = AssetBundleEntryModel.Create(proto.infiniteIcon);
        public bool CanBeInfinite => InfiniteIcon.IsValid;
        public bool HasModifier => Type is not (BuffType.SONAR or BuffType.MULTI_HOOK);
        public string ModifierText => Phrasel.GetPhrasel(proto.hintTranslationId, (int)MathF.Floor(Modifier * 100));
    }
}

namespace Tarnhook.Content
{
    public static partial class LiveContent
    {
        static readonly ContentTable<string, BuffProto, BuffContentModel> buffs = new(
            25,
            "buffs",
            c => c.buffTable,
            r => r.id,
            r => new(r)
        );

        public static IReadOnlyCollection<BuffContentModel> AllBuffs => buffs.All;

        public static BuffContentModel GetBuff(string id) => buffs.Get(id);

        public static BuffContentModel? GetBuff(string? id, bool canBeNull) => buffs.Get(id, canBeNull);
    }
}
