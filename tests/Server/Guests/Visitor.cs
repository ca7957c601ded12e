using Tarnhook.Protocol;

namespace Tarnhook.Server.Tests.Guests;

/// <summary>Somebody for whom all guests are open, with a hundred tokens.</summary>
public abstract class Visitor : IDisposable
{
    protected readonly PlayedServer played = new(typeof(Visitor).Assembly);

    public void Dispose()
    {
        GC.SuppressFinalize(this);
        played.Dispose();
    }

    protected BareClient Enter(string guest)
    {
        var client = LogIn();
        client.Command("Maker.Become", ("level", "20"));
        client.Command("Wallet.Add", ("resource", "default"), ("amount", $"{100 - Tokens(client)}"));
        client.Command("Welcome.Call", ("guest", guest));
        played.Clock.Advance(1);
        return client;
    }

    protected BareClient LogIn() => played.LogIn();

    protected static long Tokens(BareClient client) => Has(client, "default");

    protected static long Has(BareClient client, string resource) =>
        client
            .Ask<MyProfileReply>(new MyProfileRequest())
            .playerInfo!.resources.Find(each => each.type!.id == resource)
            ?.value
        ?? 0;
}
