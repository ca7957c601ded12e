using Tarnhook.Content;
using Tarnhook.Features.Events;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Events
{
    /// <summary>A currency that events give out for a while.</summary>
    public sealed class CurrencySettingsContentModel(CurrencySettingsProto proto)
    {
        public string Id => proto.id;
        public bool Enabled => proto.enabled;
        public bool IsSpecialCurrency => proto.isSpecialCurrency;
        public bool IsDefault => proto.isDefault;

        /// <summary>Shown with the pictures of all such currencies while no event gives it out.</summary>
        public bool IsDefaultSpecialCurrency => Enabled && IsDefault && IsSpecialCurrency;
        public string ResourceIconId => proto.resourceIconId;
        public string TranslationId => proto.translationId;
        public string DescriptionTranslationId => proto.descriptionTranslationId;
        public string EcShopPopupTitle => proto.ecShopPopupTitle;
        public string EcShopPopupDescription => proto.ecShopPopupDescription;
        public bool UseAsPricePointInGamePrices => proto.useAsPricePointInGamePrices;
        public bool HideInTopBar => proto.hideInTopBar;
    }
}

namespace Tarnhook.Content
{
    public static partial class LiveContent
    {
        static readonly ContentTable<string, CurrencySettingsProto, CurrencySettingsContentModel> currencySettings =
            new(105, "currencySettings", c => c.currencySettingsTable, r => r.id, r => new(r));

        /// <summary>None for a resource that is no currency of events.</summary>
        public static CurrencySettingsContentModel? GetEventCurrency(string? id) =>
            currencySettings.Get(id, canBeNull: true);
    }
}
