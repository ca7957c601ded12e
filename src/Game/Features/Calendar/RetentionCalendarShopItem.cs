using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Features.Shop;

namespace Tarnhook.Features.Calendar;

/// <summary>A calendar that lies among the offers while a gift waits in it. Nothing is sold: a press leads there.</summary>
public sealed class RetentionCalendarShopItemSlotModel : UpdatableModel, IShopItem, IOpensWindow
{
    public RetentionCalendarShopItemSlotModel(RetentionCalendarModel calendar)
    {
        CalendarModel = calendar;
        calendar.Register(NotifyChanged);
    }

    public RetentionCalendarModel CalendarModel { get; }
    public string Id => CalendarModel.CalendarId;
    public string TranslationId => CalendarModel.Content.NameTranslationId;
    public string Description => CalendarModel.Content.DescriptionTranslationId;
    public PriceContentModel? Price => null;
    public ShopItemType ShopItemType => ShopItemType.RETENTION_CALENDAR;
    public RewardContentModel? Reward => null;

    /// <summary>Whoever buys nothing finds it behind what is for sale.</summary>
    public int Order => int.MaxValue;
    public string? ShopCategoryId =>
        LiveContent.AllShopCategories.FirstOrDefault(shelf => shelf.ShopItemType == ShopItemType.OFFER_PACK)?.Id;

    /// <summary>Until the next gift opens, or else until the calendar ends.</summary>
    public TimeModel? EndTime =>
        CalendarModel.AllRewards.FirstOrDefault(reward => !reward.Unlocked && !reward.Lost)?.TimeToUnlock
        ?? CalendarModel.CompletionTime
        ?? CalendarModel.EndTime;
    public string Title => CalendarModel.Name;
    public AssetBundleEntryModel? Picture => CalendarModel.Content.IconInShop;
    public IEnumerable<PackAmountElementContentModel> Things =>
        CalendarModel
            .AllRewards.Where(reward => !reward.Claimed)
            .Select(reward => reward.Gift)
            .OfType<PackAmountElementContentModel>();

    public void OpenWindow(Game game) => game.RetentionCalendarManager.SynchCalendarsAndOpen(CalendarModel);

    public override void Dispose()
    {
        CalendarModel.Unregister(NotifyChanged);
        base.Dispose();
    }
}
