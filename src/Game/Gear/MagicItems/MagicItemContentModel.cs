using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Gear
{
    /// <summary>Makes a lure better that the player chooses, or gives something else when there is none to choose.</summary>
    public sealed class MagicItemContentModel(MagicItemProto proto)
    {
        PackElementsContentModel? recoItems;

        public string Id => proto.id;
        public string NamePhraselId => proto.namePhraselId;
        public string SubtitlePhraselId => proto.subtitlePhraselId;
        public string DescriptionPhraselId => proto.descriptionPhraselId;
        public bool IsFillToNextLevel => proto.isFillToNextLevel;
        public bool IsInstaUpgrade => proto.isInstaUpgrade;
        public MagicItemType ItemType =>
            IsInstaUpgrade ? MagicItemType.ULTRA_MAGIC_PACK
            : IsFillToNextLevel ? MagicItemType.MAGIC_PACK
            : MagicItemType.MAGIC_LURE;

        /// <summary>So many cards.</summary>
        public int LureUpgradeAmount => ItemType == MagicItemType.MAGIC_LURE ? proto.lureUpgradeAmount : 1;

        /// <summary>The only fishery whose lures can be chosen, if there is one.</summary>
        public string? MagicItemRestrictionsFishery => proto.magicItemRestrictions?.fishery;

        /// <summary>The only rarity that can be chosen, if there is one.</summary>
        public string? MagicItemRestrictionsRarity => proto.magicItemRestrictions?.rarity;
        public AssetBundleEntryModel ItemIcon { get; } = AssetBundleEntryModel.Create(proto.itemIcon);
        public AssetBundleEntryModel ItemWindowBackground { get; } =
            AssetBundleEntryModel.Create(proto.itemWindowBackground);
        public AssetBundleEntryModel CardSmallFisheryCircleIcon { get; } =
            AssetBundleEntryModel.Create(proto.cardSmallFisheryCircleIcon);
        public string ClaimWindowTitlePhraselId => proto.claimWindowTitlePhraselId;
        public string ClaimButtonPhraselId => proto.claimButtonPhraselId;
        public string ExchangeButtonPhraselId => proto.exchangeButtonPhraselId;
        public string ExchangeAndUpgradeButtonPhraselId => proto.exchangeAndUpgradeButtonPhraselId;
        public string UnlockNewLurePhraselId => proto.unlockNewLurePhraselId;
        public string UnlockLowerRarityPhraselId => proto.unlockLowerRarityLurePhraselId;
        public string UnlockLowerFisheryPhraselId => proto.unlockLowerFisheryLurePhraselId;
        public string RecompensationPhraselId => proto.recompensationPhraselId;
        public string OkThanksButtonPhraselId => proto.okThanksButtonPhraselId;
        public string RecompensationWindowTitlePhraselId => proto.recompensationWindowTitlePhraselId;
        public string NoViableCardsWindowTitlePhraselId => proto.noViableCardsWindowTitlePhraselId;
        public string UnlockLowerFisheryAndRarityPhraselId { get; set; } = proto.unlockLowerFisheryAndRarityPhraselId;

        /// <summary>Given when no lure can be chosen; none where the item has no such thing.</summary>
        public PackElementsContentModel? RecompensationItems =>
            proto.recompensationItems.Count == 0 ? null : recoItems ??= new(proto.recompensationItems, priority: 0);

        /// <summary>Fills in what the item is for, and what the server offers instead.</summary>
        public string ReplaceRarityFisheryRegexInText(
            string text,
            string? fishery,
            string? lowerFishery,
            string? lowerRarity
        ) =>
            text.Replace(
                    "{rarity}",
                    string.IsNullOrEmpty(MagicItemRestrictionsRarity)
                        ? ""
                        : Name("rarity." + MagicItemRestrictionsRarity)
                )
                .Replace(
                    "{fishery}",
                    string.IsNullOrEmpty(MagicItemRestrictionsFishery)
                        ? ""
                        : fishery
                            ?? Name(
                                LiveContent
                                    .GetFishery(MagicItemRestrictionsFishery, canBeNull: true)
                                    ?.NoNumberTranslationId
                            )
                )
                .Replace("{lower_fishery}", lowerFishery)
                .Replace("{lower_rarity}", lowerRarity)
                .Replace("{item_phrasel_id}", Name(RecompensationItems?.FirstPackElement?.TranslationId));

        static string Name(string? key) => string.IsNullOrEmpty(key) ? "" : Phrasel.GetPhrasel(key);
    }
}

namespace Tarnhook.Content
{
    /// <summary>A magic item, as rewards show it.</summary>
    public sealed class MagicItemPackElementContentModel(MagicItemContentModel item)
        : PackElementContentModel(item.Id, item.NamePhraselId, item.ItemIcon, item.ItemIcon)
    {
        public override PackElementType Type => PackElementType.MAGIC_ITEM;
        public MagicItemContentModel Item => item;
    }

    public static partial class LiveContent
    {
        static readonly ContentTable<string, MagicItemProto, MagicItemContentModel> magicItems = new(
            108,
            "magicItems",
            c => c.magicItemTable,
            r => r.id,
            r => new(r)
        );

        static readonly RewardKind magicItemElements = new(
            PackElementType.MAGIC_ITEM,
            id => GetMagicItem(id, canBeNull: true) is { } item ? new MagicItemPackElementContentModel(item) : null
        )
        {
            Explain = static reward =>
                reward.MagicItem is { DescriptionPhraselId.Length: > 0 } item
                    ? item.ReplaceRarityFisheryRegexInText(
                        Phrasel.GetPhrasel(item.DescriptionPhraselId),
                        null,
                        null,
                        null
                    )
                    : null,
            Tap = static (game, reward) =>
            {
                if (reward.MagicItem is not { } item)
                    return false;
                game.GameStateMachine.ChangeState<MagicItemDescriptionWindowState, MagicItemDescriptionModel>(
                    new(item, reward.Amount)
                );
                return true;
            },
            Title = "rewardKind.magicItem",
            Icon = "rewards/magic-item",
            Read = static (part, from) =>
                from.Items(
                    part.magicItems,
                    PackElementType.MAGIC_ITEM,
                    (id, amount, element) =>
                        GetMagicItem(id, canBeNull: true) is { } item
                            ? new ClaimableRewardMagicItemModel(item, amount, element)
                            : null
                ),
        };

        public static MagicItemContentModel? GetMagicItem(string? id, bool canBeNull = false) =>
            magicItems.Get(id, canBeNull);
    }
}
