using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Vanity;
using Tarnhook.Localization;
using VanityItemType = Tarnhook.Features.Vanity.VanityItemType;

namespace Tarnhook.Features.Vanity
{
    /// <summary>Something to wear, as rewards show it.</summary>
    public sealed class VanityItemPackElementContentModel(VanityItemContentModel item, PackElementType type)
        : PackElementContentModel(item.Id, item.Title, item.Icon, item.Icon)
    {
        public override PackElementType Type => type;
        public VanityItemContentModel Item => item;
    }

    /// <summary>Something to wear that the server has granted.</summary>
    public sealed class ClaimableRewardVanityItemModel(
        VanityItemContentModel item,
        PackElementContentModel? packElement,
        bool isVipItem = false
    )
        : ClaimableRewardItemModel<VanityItemContentModel>(
            item,
            ClaimableRewardItemType.VanityItem,
            1,
            packElement,
            isVipItem
        )
    {
        public override ClaimableRewardItemModel Clone() =>
            new ClaimableRewardVanityItemModel(Item, PackElement, IsVipItem);
    }
}

namespace Tarnhook.Content
{
    // Looks as rewards.
    public static partial class LiveContent
    {
        /// <summary>Reads the looks of all kinds, as a reward lists them together.</summary>
        static readonly RewardKind avatarElements = new(
            PackElementType.VANITY_AVATAR,
            Look(VanityItemType.Avatar, PackElementType.VANITY_AVATAR)
        )
        {
            Title = "looks.faces",
            Icon = "rewards/portrait",
            Tap = ShowLook,
            Explain = static _ => Phrasel.GetPhrasel("rewardUse.face"),
            Read = static (part, _) =>
                part
                    .vanityItems.Select(each => (Type: each.type.Named<VanityItemType>(), each.id))
                    .Where(each => GetVanityItem(each.Type, each.id) is not null)
                    .Select(each => new ClaimableRewardVanityItemModel(
                        GetVanityItem(each.Type, each.id)!,
                        GetPackElement(ElementOf(each.Type), each.id!)
                    )),
        };

        static readonly RewardKind avatarFrameElements = Wearable(
            VanityItemType.AvatarFrame,
            PackElementType.VANITY_AVATAR_FRAME,
            "rewards/frame",
            "rewardUse.frame",
            FramePreviewElement.Face
        );
        static readonly RewardKind emoteElements = Wearable(
            VanityItemType.Emote,
            PackElementType.VANITY_EMOTE,
            "rewards/emote",
            "rewardUse.emote"
        );
        static readonly RewardKind gearSkinElements = Wearable(
            VanityItemType.GearSkin,
            PackElementType.VANITY_GEAR_SKIN,
            "rewards/paint"
        );
        static readonly RewardKind cardBackgroundElements = Wearable(
            VanityItemType.CardBackground,
            PackElementType.VANITY_CARD_BACKGROUND,
            "rewards/frame",
            "rewardUse.view"
        );
        static readonly RewardKind cardFrameElements = Wearable(
            VanityItemType.CardFrame,
            PackElementType.VANITY_CARD_FRAME,
            "rewards/frame",
            "rewardUse.border",
            FramePreviewElement.Card
        );
        static readonly RewardKind badgeElements = Wearable(
            VanityItemType.Badge,
            PackElementType.VANITY_BADGE,
            "rewards/badge",
            "rewardUse.badge"
        );
        static readonly RewardKind boatSkinElements = Wearable(
            VanityItemType.BoatSkin,
            PackElementType.VANITY_BOAT_SKIN_PE,
            "rewards/paint",
            "rewardUse.boat"
        );
        static readonly RewardKind boatStickerElements = Wearable(
            VanityItemType.BoatSticker,
            PackElementType.VANITY_BOAT_STICKER_PE,
            "rewards/paint",
            "rewardUse.boat"
        );
        static readonly RewardKind monsterTrophyElements = Wearable(
            VanityItemType.BoatMonsterTrophy,
            PackElementType.VANITY_MONSTER_TROPY_PE,
            "icons/trophy",
            "rewardUse.boat"
        );

        /// <param name="icon">For those that have no picture of their own.</param>
        /// <param name="use">The key of what it is for: a frame called "Rope" could be anything.</param>
        /// <param name="picture">In place of the thing alone.</param>
        static RewardKind Wearable(
            VanityItemType type,
            PackElementType element,
            string icon,
            string? use = null,
            ITemplate? picture = null
        ) =>
            new(element, Look(type, element))
            {
                Tap = ShowLook,
                Explain = use is null ? null : _ => Phrasel.GetPhrasel(use),
                Icon = icon,
                Picture = picture,
            };

        static Func<string, PackElementContentModel?> Look(VanityItemType type, PackElementType element) =>
            id => GetVanityItem(type, id) is { } item ? new VanityItemPackElementContentModel(item, element) : null;

        static bool ShowLook(Game game, IPackElementModel reward)
        {
            if (reward.PackElement is not VanityItemPackElementContentModel { Item: var item })
                return false;
            if (item is VanityItemBadgeRankContentModel badge)
                game.VanityItemManager.OpenBadgePopup(badge, hideDuplicateLabel: false);
            else
                game.GameStateMachine.ChangeState<VanityPopupWindowState, VanityPopupModel>(
                    new(item, RewardManager.UseOf(reward))
                );
            return true;
        }

        static PackElementType ElementOf(VanityItemType type) =>
            type switch
            {
                VanityItemType.AvatarFrame => PackElementType.VANITY_AVATAR_FRAME,
                VanityItemType.Emote => PackElementType.VANITY_EMOTE,
                VanityItemType.GearSkin => PackElementType.VANITY_GEAR_SKIN,
                VanityItemType.CardBackground => PackElementType.VANITY_CARD_BACKGROUND,
                VanityItemType.CardFrame => PackElementType.VANITY_CARD_FRAME,
                VanityItemType.Badge => PackElementType.VANITY_BADGE,
                VanityItemType.BoatSkin => PackElementType.VANITY_BOAT_SKIN_PE,
                VanityItemType.BoatSticker => PackElementType.VANITY_BOAT_STICKER_PE,
                VanityItemType.BoatMonsterTrophy => PackElementType.VANITY_MONSTER_TROPY_PE,
                _ => PackElementType.VANITY_AVATAR,
            };
    }
}
