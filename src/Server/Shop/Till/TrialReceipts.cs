using System.Text.Json;
using Tarnhook.Protocol;

namespace Tarnhook.Server.Shop;

/// <summary>Believes the trial store of makers, and no other.</summary>
public sealed class TrialReceipts : IReceipts
{
    public StoreEnumProto Store => StoreEnumProto.EDITOR;

    public Receipt? Read(Protocol.Store store, string receipt)
    {
        try
        {
            return
                store == Protocol.Store.EDITOR
                && JsonSerializer.Deserialize<Receipt>(receipt)
                    is { Product: not null, Payload: not null, Transaction: not null } read
                ? read
                : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
