/*
 * Turns the server's descriptions of shop bundles and offer packs into models that the shop and
 * the offer windows can read, and keeps the tables that hand them out by id. A bundle model works
 * out the reward, the price and the titles in its constructor. A pack model wraps one bundle,
 * passes most questions on to it and adds the look of its own window. Both constructors ask
 * LiveContent for other content, so rewards and popup templates have to be there before a bundle
 * or pack is made.
 */
using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Offers;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Offers
{
    /// <summary>What everything that is offered has in common.</summary>
    public abstract class BaseOfferContentModel : UpdatableModel
    {
        /// <summary>
        /// Empty until Setup has run, and never null after it, so each constructor here calls
        /// Setup.
        /// </summary>
        public string Id { get; private set; } = "";

        /// <summary>The look of its card in the shop.</summary>
        public string? ShopPrefabPath { get; private set; }

        public abstract RewardContentModel Reward { get; }

        /// <summary>What the clan mates of the buyer find on their wall.</summary>
        public abstract RewardContentModel? ClanWallReward { get; }
        public abstract OfferValueMultiplier ValueMultiplier { get; }
        public abstract InAppPriceModel? InAppPrice { get; }
        /// <summary>
        /// Tells which of the two prices counts. BaseOfferedModel also reads it to rule out buying
        /// several at once for such an offer.
        /// </summary>
        public abstract bool UseInAppPrice { get; }
        /// <summary>
        /// BaseOfferedModel copies this once, when it is constructed, while it reads most other
        /// values through the content each time.
        /// </summary>
        public abstract PriceContentModel? Price { get; }
        public abstract TextWithParameters ParametrizedShopTitle { get; }
        /// <summary>
        /// Only one of the conditions: BaseOfferedModel also wants an in-game price, more than one
        /// purchase left, an offer that can still be bought and the general setting turned on.
        /// </summary>
        public abstract bool ContentMultiPurchaseEnabled { get; }

        /// <summary>Nobody is told how long it lasts.</summary>
        public abstract bool HideTimer { get; }

        /// <summary>
        /// Meant for the constructors of the derived models. It sends no change notice, so a later
        /// call would go unnoticed by those who watch the model.
        /// </summary>
        public void Setup(string? id, string? shopPrefabPath) => (Id, ShopPrefabPath) = (id ?? "", shopPrefabPath);
    }

    public enum OfferValueMultiplierType
    {
        /// <summary>
        /// FormattedValue is empty for this one, but Text still returns the phrase around it, so
        /// look at Type before showing Text.
        /// </summary>
        None = 0,
        Percent = 1,
        MultiplyValue = 2,
    }

    /// <summary>How much more the things are worth than they cost together.</summary>
    public sealed class OfferValueMultiplier(float multiplierValue, float percentValue)
    {
        /// <summary>
        /// The multiplier goes before the percentage when both are given: (1.5, 30) is
        /// MultiplyValue, (0, 30) is Percent and (0, 0) is None.
        /// </summary>
        public OfferValueMultiplierType Type { get; } =
            multiplierValue != 0 ? OfferValueMultiplierType.MultiplyValue
            : percentValue != 0 ? OfferValueMultiplierType.Percent
            : OfferValueMultiplierType.None;
        /// <summary>
        /// Has to test in the same order as Type, or a percentage would be written out as a
        /// multiplier. With (1.5, 30) it is 1.5, with (0, 0) it is 0.
        /// </summary>
        public float Value { get; } = multiplierValue != 0 ? multiplierValue : percentValue;

        /// <summary>"×1.5", "30%" or nothing.</summary>
        public string FormattedValue =>
            Type switch
            {
                OfferValueMultiplierType.MultiplyValue => Phrasel.Values.AmountConverter.Convert(Value),
                OfferValueMultiplierType.Percent => Phrasel.Values.PercentConverter.Convert(Value),
                _ => "",
            };

        /// <summary>The same with a word for it.</summary>
        public string Text =>
            Phrasel.GetPhrasel("chains.worth").Replace("{x}", FormattedValue, StringComparison.Ordinal);
    }

    /// <summary>The colours of an offer that differ from the usual ones; a colour counts when its flag is set.</summary>
    public readonly record struct OfferDesign(
        bool frameColorSpecified,
        bool frameGlowColorSpecified,
        bool labelColorSpecified,
        bool textColorSpecified,
        bool spacerColorSpecified,
        Colour frameColor,
        Colour frameGlowColor,
        Colour labelColor,
        Colour textColor,
        Colour spacerColor
    )
    {
        /// <summary>
        /// All five colours are converted, even those whose flag is not set, so a colour means
        /// nothing without its flag.
        /// </summary>
        public OfferDesign(ShopBundleProto proto)
            : this(
                proto.frameColorSpecified,
                proto.frameGlowColorSpecified,
                proto.labelColorSpecified,
                proto.textColorSpecified,
                proto.spacerColorSpecified,
                ColorHelper.FromHex(proto.frameColor),
                ColorHelper.FromHex(proto.frameGlowColor),
                ColorHelper.FromHex(proto.labelColor),
                ColorHelper.FromHex(proto.textColor),
                ColorHelper.FromHex(proto.spacerColor)
            ) { }
    }

    /// <summary>Things that are sold together, for a while and only so often.</summary>
    public sealed class ShopBundleContentModel : BaseOfferContentModel
    {
        /// <param name="wrapperId">Of the offer pack that it belongs to; it lends its id to a bundle without one.</param>
        public ShopBundleContentModel(ShopBundleProto proto, string? wrapperId = null)
        {
            // A bundle "" inside a pack "spring" gets the id "spring". With neither id, Setup
            // makes it an empty string.
            Setup(proto.id is { Length: > 0 } id ? id : wrapperId, proto.shopModel);
            // Both parameters are floats, so swapping them would still compile and turn
            // percentages into multipliers.
            ValueMultiplier = new(proto.valueMultiplier, proto.valuePercent);
            // A named reward wins over the listed elements. The elements are used when no reward
            // is named and also when GetReward finds none under that name.
            Reward =
                (proto.rewardId is { Length: > 0 } reward ? LiveContent.GetReward(reward) : null)
                ?? new RewardContentModel(proto.packElements);
            ClanWallReward = LiveContent.GetClanWallReward(proto.clanWallRewardId)?.Reward;
            // A price message can be present and yet empty, so it counts only with at least one
            // price or a unified price id. Just one of InAppPrice and Price is set here and the
            // other stays null.
            if (proto.price is { } price && (price.prices.Count > 0 || price.unifiedStorePurchasePriceId.Length > 0))
                InAppPrice = new(price);
            else
                Price = new(proto.inGamePrice);
            TitleTranslationId = proto.titleTranslationId;
            ContentTranslationId = proto.contentTranslationId;
            ParametrizedShopTitle = DynamicTextBuilder.CreateFromTranslationProto(
                proto.parametrizedTitle,
                proto.titleTranslationId
            );
            (IsVipOffer, AutoClaim, RecolorStarterPack) = (proto.isVip, proto.autoClaim, proto.recolorStarterPack);
            OfferDesign = new(proto);
            (ShopPriority, ShopCategoryId) = (proto.shopPriority, proto.shopCategoryId);
            (HideInShop, HideTimer) = (proto.hideInShop, proto.hideTimer);
            ContentMultiPurchaseEnabled = proto.enableMultiPurchase;
        }

        public override RewardContentModel Reward { get; }
        public override RewardContentModel? ClanWallReward { get; }
        public override OfferValueMultiplier ValueMultiplier { get; }
        public override InAppPriceModel? InAppPrice { get; }
        /// <summary>
        /// Derived from InAppPrice, so the two cannot disagree. When it is false, Price is the one
        /// that was filled in.
        /// </summary>
        public override bool UseInAppPrice => InAppPrice is not null;
        public override PriceContentModel? Price { get; }
        public override TextWithParameters ParametrizedShopTitle { get; }
        public override bool ContentMultiPurchaseEnabled { get; }
        public string TitleTranslationId { get; }
        public string ContentTranslationId { get; }
        public bool IsVipOffer { get; }
        public AutoClaimEnumProto AutoClaim { get; }
        public bool RecolorStarterPack { get; }
        public OfferDesign OfferDesign { get; }
        public int ShopPriority { get; }
        public string? ShopCategoryId { get; }
        public bool HideInShop { get; }
        public override bool HideTimer { get; }
    }

    /// <summary>A bundle that is put forward in a window of its own.</summary>
    public sealed class OfferPackContentModel : BaseOfferContentModel
    {
        /// <exception cref="InvalidOperationException">No usual window has room for so many things.</exception>
        public OfferPackContentModel(OfferPackProto proto)
        {
            // A pack without a bundle is treated as one with an empty bundle, so ShopBundle is
            // never null and the properties that forward to it need no check.
            var bundle = proto.shopBundle ?? new();
            // Counts only the listed elements. A bundle that gets its things through a reward id
            // and lists none counts as 0.
            var count = bundle.packElements.Count;
            // Needs a template entry for exactly this count. A missing or unknown template id
            // leads to the default template, not to null.
            var usual = LiveContent.GetPopupModelTemplateOfferpackModel(proto.popupModel?.templateId, count);
            // Refused only when nothing says how to draw it. Seven elements with no entry for
            // seven throw without a style, but pass with one; a pack with no listed elements
            // passes either way.
            if (usual is null && proto.style is null && count > 0)
                throw new InvalidOperationException(
                    $"Offerpack '${proto.id}' contains '${count}', - Only custom Offerpacks can contain more than 4 elements"
                );
            // The card of the pack comes from the template, while the bundle inside keeps the card
            // named in its own message, so the two paths can differ. Without a template entry this
            // one is null.
            Setup(proto.id, usual?.shopModel);
            // Null for a pack that got through on its style alone or because it lists nothing, so
            // whoever opens the window must allow for that.
            OfferPackWindowPrefabPath = usual?.popupModel;
            MainscreenIcon = AssetBundleEntryModel.Create(proto.mainscreenIconAssetBundleEntry);
            // The pack's id goes along so that a bundle without an id still gets one. This model
            // belongs to the pack and does not come from the shopBundles table.
            ShopBundle = new(bundle, proto.id);
            // The id as the pack names it, or empty. It does not tell that the default template
            // was used instead.
            PopupModelTemplateId = proto.popupModel?.templateId ?? "";
            ParametrizedShopTitle = DynamicTextBuilder.CreateFromTranslationProto(
                bundle.parametrizedTitle,
                bundle.titleTranslationId
            );
            Style = OfferPackStyle.FromProto(proto.style);
            IsPopupOffer = proto.isPopupOffer;
            DisableGlow = proto.disableGlow;
            CloseButtonIsGray = proto.closeButtonIsGray;
            CloseButtonIsNotAvailable = proto.closeButtonIsNotAvailable;
            BuyButtonTranslationId = proto.buyButtonTranslationId;
            // Taken from the pack itself. The bundle has a flag of the same name, which is not
            // consulted here, unlike the values that are forwarded.
            HideTimer = proto.hideTimer;
        }

        /// <summary>
        /// Most properties below read through to it, so the constructor must set it before any of
        /// them is used.
        /// </summary>
        public ShopBundleContentModel ShopBundle { get; }
        public override RewardContentModel Reward => ShopBundle.Reward;
        public override RewardContentModel? ClanWallReward => ShopBundle.ClanWallReward;
        public override OfferValueMultiplier ValueMultiplier => ShopBundle.ValueMultiplier;
        public override InAppPriceModel? InAppPrice => ShopBundle.InAppPrice;
        public override bool UseInAppPrice => ShopBundle.UseInAppPrice;
        public override PriceContentModel? Price => ShopBundle.Price;
        public override TextWithParameters ParametrizedShopTitle { get; }
        public override bool ContentMultiPurchaseEnabled => ShopBundle.ContentMultiPurchaseEnabled;
        public int ShopPriority => ShopBundle.ShopPriority;
        public string? ShopCategoryId => ShopBundle.ShopCategoryId;
        public string PopupModelTemplateId { get; }
        public string PopupTitleTranslationId => ShopBundle.TitleTranslationId;
        public string PopupDescriptionTranslationId => ShopBundle.ContentTranslationId;
        public AssetBundleEntryModel MainscreenIcon { get; }
        public OfferPackStyle? Style { get; }
        public AutoClaimEnumProto AutoClaim => ShopBundle.AutoClaim;
        public bool RecolorStarterPack => ShopBundle.RecolorStarterPack;
        public OfferDesign OfferDesign => ShopBundle.OfferDesign;
        public string? OfferPackWindowPrefabPath { get; }
        public bool IsPopupOffer { get; }
        public bool DisableGlow { get; }
        public bool CloseButtonIsGray { get; }
        public bool CloseButtonIsNotAvailable { get; }
        public string BuyButtonTranslationId { get; }
        public override bool HideTimer { get; }
    }
}

namespace Tarnhook.Content
{
    public static partial class LiveContent
    {
        /// <summary>
        /// The rows are kept just as they come. The table must have a row "default", since
        /// GetPopupModelTemplate falls back on it without allowing null.
        /// </summary>
        static readonly ContentTable<
            string,
            DefaultOfferpackPopupModelProto,
            DefaultOfferpackPopupModelProto
        > offerPackPopupModels = new(
            5,
            "defaulOfferpackPopupModels",
            c => c.defaultOfferpackPopupModelTable,
            r => r.id,
            r => r
        );

        /// <summary>
        /// No wrapper id is passed, so these bundles go by their own id alone.
        /// </summary>
        static readonly LazyContentTable<string, ShopBundleProto, ShopBundleContentModel> shopBundles = new(
            15,
            "shopBundles",
            c => c.ShopBundleTable,
            r => r.id,
            r => new(r)
        );

        /// <summary>
        /// Making a pack can throw when its elements fit no template and it has no style. It also
        /// looks into offerPackPopupModels, so that table has to be filled first.
        /// </summary>
        static readonly LazyContentTable<string, OfferPackProto, OfferPackContentModel> offerPacks = new(
            16,
            "offerPacks",
            c => c.OfferPackTable,
            r => r.id,
            r => new(r)
        );

        /// <summary>
        /// An id that is not in the table is an expected case and gives null, so the caller has to
        /// check.
        /// </summary>
        public static ShopBundleContentModel? GetShopBundle(string? id) => shopBundles.Get(id, canBeNull: true);

        public static OfferPackContentModel? GetOfferPack(string? id) => offerPacks.Get(id, canBeNull: true);

        /// <summary>The usual looks of an offer with so many things; none when there are none for that.</summary>
        public static OfferpackModelProto? GetPopupModelTemplateOfferpackModel(string? templateId, int count) =>
            GetPopupModelTemplate(templateId).models.Find(each => each.count == count);

        /// <summary>The usual one where none is named, or one that the design does not have.</summary>
        public static DefaultOfferpackPopupModelProto GetPopupModelTemplate(string? templateId) =>
            offerPackPopupModels.Get(templateId, canBeNull: true) ?? offerPackPopupModels.Get("default");
    }
}
