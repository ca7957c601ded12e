using Tarnhook.Protocol;
using Tarnhook.Server.Deeds;
using Tarnhook.Server.Developers;
using Tarnhook.Server.State;

namespace Tarnhook.Server.Account;

/// <summary>Coins, pearls, experience and whatever else is counted.</summary>
public sealed class Wallet : PlayerPart
{
    public const string Coins = "SOFT_CURRENCY";
    public const string Pearls = "HARD_CURRENCY";

    /// <summary>Never in the wallet: a reward turns it into coins.</summary>
    public const string Purse = Rules.Progress.Purse.Id;
    public const string Experience = "EXPERIENCE";

    /// <summary>For wheel, slots and the other guests.</summary>
    public const string Tokens = "default";

    /// <summary>For hunts, monsters and trips.</summary>
    public const string Tickets = "TICKET";

    /// <summary>Clients count in 32 bits.</summary>
    const long Most = int.MaxValue;

    public Dictionary<string, long> Amounts { get; set; } = [];

    public long this[string resource]
    {
        get => Amounts.GetValueOrDefault(resource);
        internal set => Amounts[resource] = Math.Clamp(value, 0, Most);
    }

    /// <summary>The only way in for whatever is earned.</summary>
    [Command("Adds coins, pearls or any other resource")]
    public void Add(string resource, long amount)
    {
        this[resource] += amount;
        if (amount > 0)
            Player.Did(new(DeedKind.Earned, resource, amount));
    }

    public override void Begin()
    {
        foreach (var resource in (string[])[Coins, Pearls, Experience])
            this[resource] += 0;
        foreach (var gift in World.Content.Start.wallet)
            this[gift.resource!] += gift.amount;
    }

    /// <summary>Takes one of the ways to pay that a price offers.</summary>
    /// <exception cref="RefusedException">The price has no such way, or there is too little.</exception>
    public void Pay(PriceModelProto? price, string? priceId, int times = 1) => Pay(price?.prices, priceId, times);

    /// <inheritdoc cref="Pay(PriceModelProto?, string?, int)"/>
    public void Pay(List<SinglePriceModelProto>? prices, string? priceId, int times = 1)
    {
        // What has no price is free.
        if (prices is not { Count: > 0 })
            return;
        var way = prices.Find(each => each.id == priceId) ?? throw new RefusedException($"no price \"{priceId}\"");
        Take(way.resource!, (long)way.price * times);
    }

    /// <summary>The only way out.</summary>
    /// <exception cref="RefusedException">There is too little.</exception>
    [Command("Spends coins, pearls or any other resource")]
    public void Take(string resource, long amount)
    {
        RefusedException.Unless(amount >= 0 && this[resource] >= amount, $"{amount} {resource} are too much");
        this[resource] -= amount;
        if (amount > 0)
            Player.Did(new(DeedKind.Spent, resource, amount));
    }

    public override void Tell(PlayerInfo info)
    {
        foreach (var (resource, amount) in Amounts)
            info.resources.Add(
                new()
                {
                    type = new() { id = resource },
                    value = (uint)amount,
                }
            );
    }
}
