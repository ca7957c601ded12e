using Tarnhook.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Player;

/// <summary>How much the player has of one resource.</summary>
public sealed class ResourceModel(string id) : GameObjectModel(id);

/// <summary>The wallet. Coins, pearls and experience are always in it; others join when the server names them.</summary>
public sealed class ResourcesModel : UpdatableModel
{
    readonly Dictionary<string, ResourceModel> resources = [];
    int previousLevel;
    List<string> activeEventCurrenciesIds = [];

    public ResourcesModel()
    {
        CreateResource(ResourceType.SOFT_CURRENCY.Id);
        CreateResource(ResourceType.HARD_CURRENCY.Id);
        CreateResource(ResourceType.EXPERIENCE.Id);
    }

    public ResourceModel SoftCurrency => resources[ResourceType.SOFT_CURRENCY.Id];
    public ResourceModel HardCurrency => resources[ResourceType.HARD_CURRENCY.Id];
    public ResourceModel Experience => resources[ResourceType.EXPERIENCE.Id];

    /// <summary>The event currency that prices may be paid in; none until there is one.</summary>
    public ResourceModel? PricePointInGamePrice { get; set; }
    public List<ResourceModel> ActiveEventCurrencies { get; set; } = [];
    public List<ResourceModel> TopBarEventCurrencies { get; set; } = [];

    public ResourceModel? GetResource(ResourceType? type) => type is null ? null : GetResource(type.Id);

    public ResourceModel? GetResource(string id) => resources.GetValueOrDefault(id);

    public ResourceModel GetOrCreateResource(string id)
    {
        CreateResource(id);
        return resources[id];
    }

    public void CreateResource(string id)
    {
        if (resources.ContainsKey(id))
            return;
        var resource = resources[id] = new(id);
        resource.Register(NotifyChanged);
    }

    public bool IsOneOfActiveEventCurrencies(string currencyId) => activeEventCurrenciesIds.Contains(currencyId);

    /// <summary>Tells each amount that has changed at once, and the wallet at the end.</summary>
    public void Update(PlayerInfo info)
    {
        Lock();
        UpdateEventCurrencies(info.activeEventCurrencies);
        foreach (var resource in info.resources)
            // The server counts further than the game can show.
            GetOrCreateResource(resource.type?.id ?? "").Amount = (int)Math.Min(resource.value, int.MaxValue);

        // The bar of a new level runs to another number, even when the amount is the same.
        if (info.resources.Count > 0 && info.generalInfo is { } general && general.level != previousLevel)
        {
            previousLevel = general.level;
            Experience.NotifyChanged();
        }
        Unlock();
    }

    public override void Dispose()
    {
        base.Dispose();
        foreach (var resource in resources.Values)
            resource.Dispose();
        resources.Clear();
    }

    void UpdateEventCurrencies(List<string> ids)
    {
        if (ids.Count == 0)
            return;
        activeEventCurrenciesIds = ids;
        ActiveEventCurrencies = ids.ConvertAll(GetOrCreateResource);
        TopBarEventCurrencies = ActiveEventCurrencies.FindAll(currency =>
            LiveContent.GetEventCurrency(currency.Id) is not { HideInTopBar: true }
        );
        PricePointInGamePrice ??= ActiveEventCurrencies.Find(currency =>
            LiveContent.GetEventCurrency(currency.Id) is { UseAsPricePointInGamePrices: true }
        );
    }
}
