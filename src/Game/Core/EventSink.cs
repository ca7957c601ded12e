namespace Tarnhook;

/// <summary>The game's named events: an element says that it was tapped without knowing which window answers.</summary>
public sealed class EventSink : BaseEventSink
{
    static readonly HashSet<string> known =
    [
        "Event_PlayerCardOpened",
        "Event_ClanInfoOpened",
        "Event_DuelRodTapped",
        "Event_FishTapped",
        "Event_BoosterTapped",
        "Event_BoosterTappedCallback",
        "Event_VanityItemTapped",
        "Event_CouponItemTapped",
        "Event_MagicItemTapped",
        "Event_BadgeTapped",
        "Event_LeagueTaped",
        "Event_PerkPreviewTaped",
        "Event_LureInfo",
        "Event_LureCardPreview",
        "Event_PowerScoreTapped",
        "Event_PowerScoreGoToTapped",
        "Event_LicenceVoucherTapped",
        "Event_SuperchargeVoucherTapped",
        "Event_EventCurrencyTapped",
        "Event_FeatureItemTapped",
    ];

    protected override bool IsKnown(string eventType) => known.Contains(eventType);

    protected override IEventSinkDelegate CreateDelegate() => new OrderedDelegate();

    protected override IEventSinkDelegate<T> CreateDelegate<T>() => new OrderedDelegate<T>();

    protected override IEventSinkDelegate<T1, T2> CreateDelegate<T1, T2>() => new OrderedDelegate<T1, T2>();

    protected override IEventSinkDelegate<T1, T2, T3> CreateDelegate<T1, T2, T3>() => new OrderedDelegate<T1, T2, T3>();
}
