using Tarnhook.Content;
using Tarnhook.Features.Events;
using Tarnhook.Features.MainScreen;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public SpecialCurrencyPopupManager SpecialCurrencyPopupManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Events
{
    /// <summary>A currency that belongs to an event: what it is called, how long it can be gathered and used.</summary>
    public sealed class CurrencySettingsContentModel(CurrencySettingsProto proto)
    {
        public string Id => proto.id;
        public bool Enabled => proto.enabled;
        public bool IsSpecialCurrency => proto.isSpecialCurrency;
        public bool IsDefault => proto.isDefault;
        public string ResourceIconId => proto.resourceIconId;
        public string TranslationId => proto.translationId;
        public string DescriptionTranslationId => proto.descriptionTranslationId;
        public string EcShopPopupTitle => proto.ecShopPopupTitle;
        public string EcShopPopupDescription => proto.ecShopPopupDescription;
        public bool UseAsPricePointInGamePrices => proto.useAsPricePointInGamePrices;
        public bool HideInTopBar => proto.hideInTopBar;
        public TimeModel GatherDate { get; } = OnGameClock(proto.gatherDate);
        public TimeModel EndDate { get; } = OnGameClock(proto.endDate);

        /// <summary>It has an end.</summary>
        public bool IsTimeRestricted => proto.endDate is not null;

        /// <summary>Says where to get it.</summary>
        public NavigationPopupContentModel? NavigationPopup { get; } =
            proto.navigationPopup is { } popup ? new(popup) : null;
        public bool IsNavigationPopupEnabled => NavigationPopup is { Enabled: true };
        public bool IsDefaultSpecialCurrency => Enabled && IsDefault && IsSpecialCurrency;

        static TimeModel OnGameClock(DateProto? date) =>
            TimeModel.FromSecondsFromNow((float)(date.ToDateTime() - DateTime.UtcNow).TotalSeconds);
    }

    /// <summary>Asks how long an event currency can still be had.</summary>
    public sealed class SpecialCurrencyPopupManager : AbstractGameManager
    {
        /// <param name="onSeconds">Not called when the server does not say.</param>
        public void RequestServerTime(string currencyId, Action<long> onSeconds) =>
            Game.ConnectionManager.SendDataAndRegister(
                new GetEventCurrencyEndTimeRequest { eventCurrencyId = currencyId },
                (GetEventCurrencyEndTimeReply reply) => onSeconds(reply.endsIn)
            );
    }
}

namespace Tarnhook.Content
{
    // The currencies of events.
    public static partial class LiveContent
    {
        static readonly ContentTable<string, CurrencySettingsProto, CurrencySettingsContentModel> currencySettings =
            new(105, "currencySettings", c => c.currencySettingsTable, r => r.id, r => new(r));

        /// <summary>None for coins, pearls and whatever else lasts.</summary>
        public static CurrencySettingsContentModel? GetEventCurrency(string? id) =>
            currencySettings.Get(id, canBeNull: true);
    }
}
