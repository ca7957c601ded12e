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
        Command(client, "Maker.Become", ("level", "20"));
        Command(client, "Wallet.Add", ("resource", "default"), ("amount", $"{100 - Tokens(client)}"));
        Command(client, "Welcome.Call", ("guest", guest));
        played.Clock.Advance(1);
        return client;
    }

    protected BareClient LogIn()
    {
        var client = played.Connect();
        client.LogIn("anna");
        return client;
    }

    protected static void Command(BareClient client, string id, params (string Name, string Value)[] values)
    {
        var command = new SendDebugCommandRequest { id = id };
        command.parameterValues.AddRange(
            values.Select(each => new DebugCommandParameterValue { id = each.Name, value = each.Value })
        );
        client.Send(command);
    }

    protected static long Tokens(BareClient client) => Has(client, "default");

    protected static long Has(BareClient client, string resource) =>
        client
            .Ask<MyProfileReply>(new MyProfileRequest())
            .playerInfo!.resources.Find(each => each.type!.id == resource)
            ?.value
        ?? 0;
}
