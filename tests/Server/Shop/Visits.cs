using System.IO.Compression;
using System.Text;
using Tarnhook.Protocol;

namespace Tarnhook.Server.Tests.Shop;

/// <summary>A player who has come to buy something, and what the server has told him.</summary>
static class Visits
{
    /// <param name="level">0 leaves him as he was.</param>
    public static BareClient Visit(this PlayedServer played, int level = 0)
    {
        if (level == 0)
            return played.LogIn();
        // The shop puts out the goods of the day as soon as it is open.
        var client = played.Enter(level);
        client.Send(new RefreshRequest());
        return client;
    }

    public static void Give(this BareClient client, string resource, int amount)
    {
        var command = new SendDebugCommandRequest { id = "Wallet.Add" };
        command.parameterValues.Add(new() { id = "resource", value = resource });
        command.parameterValues.Add(new() { id = "amount", value = $"{amount}" });
        client.Send(command);
    }

    public static IEnumerable<PlayerInfo> Told(this BareClient client) =>
        client
            .Heard.Select(message => message as PlayerInfo ?? (message as MyProfileReply)?.playerInfo)
            .OfType<PlayerInfo>();

    public static long Has(this BareClient client, string resource) =>
        client.Told().SelectMany(info => info.resources).LastOrDefault(each => each.type!.id == resource)?.value ?? 0;

    public static long Buffs(this BareClient client, string id) =>
        client.Told().SelectMany(info => info.backpack?.buffs ?? []).LastOrDefault(each => each.id == id)?.amount ?? 0;

    /// <summary>None when the server has refused.</summary>
    public static PurchaseOfferedBundleReply? BuyOffer(
        this BareClient client,
        string id,
        int amount = 1,
        string price = "pearls"
    ) =>
        client
            .Send(
                new PurchaseOfferedBundleRequest
                {
                    id = id,
                    priceId = price,
                    amount = unchecked((uint)amount),
                }
            )
            .OfType<PurchaseOfferedBundleReply>()
            .SingleOrDefault();

    /// <summary>Shows the receipt of a payment in money.</summary>
    public static void Verify(this BareClient client, string product, string receipt, string transaction = "1")
    {
        using var packed = new MemoryStream();
        using (var gzip = new GZipStream(packed, CompressionLevel.Fastest))
            gzip.Write(Encoding.UTF8.GetBytes(receipt));
        client.Send(
            new InAppPurchaseVerifyReceiptRequest
            {
                itemId = product,
                store = Store.EDITOR,
                transactionId = transaction,
                receipt = packed.ToArray(),
            }
        );
    }

    /// <summary>Takes all that waits; a second time nothing more comes.</summary>
    public static void Claim(this BareClient client, params IEnumerable<ClaimableReward> rewards)
    {
        foreach (var reward in rewards.ToList())
        foreach (var part in reward.boosters.Prepend(reward.mainPart!))
            for (int i = 0; i < 2; i++)
                client.Send(new ClaimRewardPartRequest { rewardId = reward.id, partId = part.id });
    }
}
