using Tarnhook.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Player;

/// <summary>Everything that the game knows of a player: the wallet, what he carries and uses, and who he is.</summary>
public class PlayerModel : UpdatableModel
{
    string? currentFisheryId;

    public PlayerModel()
    {
        Resources.Register(NotifyChanged);
        Backpack.Register(NotifyChanged);
        Equipment.Register(NotifyChanged);
        Profile.Register(NotifyChanged);
        Profile.Register(() => Backpack.UpdatePlayerLevel(Profile.Level));
        Backpack.refreshRequest.Add(() => requestRefresh?.Invoke());
    }

    /// <summary>Something has run out, and only the server knows what comes next.</summary>
    public event Action? requestRefresh;

    public ResourcesModel Resources { get; } = new();
    public BackpackModel Backpack { get; } = new();
    public EquipmentModel Equipment { get; } = new();
    public InstantCatcheshModel InstantCatches { get; } = new();
    public PlayerProfileModel Profile { get; set; } = new();
    public string? CurrentFisheryId => currentFisheryId;

    /// <summary>The server has spoken of the player.</summary>
    public bool IsSetup { get; private set; }

    /// <summary>So many of the next upgrades of lures cost this player nothing.</summary>
    public int FreeUpgrades =>
        LiveContent.LureUpgradeSettings is { } gift && gift.IsAvailable(Profile.LureUpgradesAmount, Profile.Level)
            ? gift.UpgradesForFree - Profile.LureUpgradesAmount
            : 0;

    /// <summary>
    /// How many of these lures can be made better now, the cheapest first, as long as the coins last: a badge for what
    /// can't be paid would never go.
    /// </summary>
    public int CountUpgrades(IEnumerable<LureModel> lures)
    {
        var coins = Resources.SoftCurrency.Amount;
        var prices = lures
            .Where(lure => lure is { UpgradeableStatus: UpgradeableStatus.UPGRADEABLE, IsVisibleInCardAlbum: true })
            .Select(lure => lure.NextUpgrade?.UpgradePrice.DefaultPrice)
            .Select(price => price?.ResourceType == ResourceType.SOFT_CURRENCY ? price.Price : 0)
            .Order()
            .ToList();
        var payable = prices.TakeWhile(price => (coins -= price) >= 0).Count();
        return payable == prices.Count ? payable : Math.Min(payable + FreeUpgrades, prices.Count);
    }

    /// <summary>Once the design data is there.</summary>
    public void Setup()
    {
        Backpack.Setup(Profile);
        NotifyChanged();
    }

    /// <summary>Takes over what the server tells, and notifies once at the end.</summary>
    public void Update(PlayerInfo info)
    {
        Lock();
        try
        {
            Profile.InternalUpdate(info);
            if (info.currentFisherySpecified)
                UpdateValue(ref currentFisheryId, info.currentFishery);
            InstantCatches.Update(info);
            Resources.Update(info);
            Backpack.Update(info.backpack, info.extendedGears, info.activationElements, Profile.Level);
            Backpack.Update(info.timeLimitedLureInfo);
            Equipment.Update(Backpack, info.equipment);
            Backpack.CountUpgrades(this);
            IsSetup = true;
        }
        finally
        {
            Unlock();
        }
    }

    public InstantCatchModel? GetInstantCatch(string fisheryId) => InstantCatches.GetInstantCatch(fisheryId);

    public void NotifyClanKickOut() => Profile.NotifyClanKickOut();

    public override void Dispose()
    {
        base.Dispose();
        Resources.Dispose();
        Backpack.Dispose();
        Equipment.Dispose();
        InstantCatches.Dispose();
    }
}
