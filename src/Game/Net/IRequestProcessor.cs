using Tarnhook.Protocol;

namespace Tarnhook.Net;

/// <summary>Whether a processor takes a request, and whether others may take it too.</summary>
public enum AcceptRequestMode
{
    NoAccept = 0,
    Accept = 1,
    AcceptAndBlock = 2,
}

/// <summary>Whether a processor wants to see what another one delivers.</summary>
public enum AcceptResponseMode
{
    NoAccept = 0,
    Accept = 1,
}

/// <summary>Delivers a reply or pushed message under the serial number of the batch that it answers.</summary>
public delegate void ResponseDelegate(IRequestProcessor processor, int serialNumber, ProtoMessage response);

/// <summary>Takes messages that go out and delivers those that come in: the network, or a stand-in that answers itself.</summary>
public interface IRequestProcessor
{
    bool IsEnabled { get; }
    ResponseDelegate? OnResponse { get; set; }
    AcceptRequestMode AcceptRequest(ProtoMessage request);
    AcceptResponseMode AcceptResponse(ProtoMessage response);
    void ProcessRequests(int serialNumber, List<ProtoMessage> requests);

    /// <summary>False keeps a message that another processor delivered from every listener.</summary>
    bool ProcessResponse(ProtoMessage response);
    string GetName();
    void Connect();
    void Disconnect();
    void Reconnect();
    void SetEnabled(bool isEnabled);
    void SetupWithGame(IGame game);
    void SetupWithContentModel();
}

/// <summary>A processor that takes nothing: the base of those that do.</summary>
public abstract class RequestProcessor : IRequestProcessor
{
    protected Game? game;

    public bool IsEnabled { get; private set; } = true;

    public ResponseDelegate? OnResponse { get; set; }

    public virtual AcceptRequestMode AcceptRequest(ProtoMessage request) => AcceptRequestMode.NoAccept;

    public virtual AcceptResponseMode AcceptResponse(ProtoMessage response) => AcceptResponseMode.NoAccept;

    public virtual void ProcessRequests(int serialNumber, List<ProtoMessage> requests) { }

    public virtual bool ProcessResponse(ProtoMessage response) => true;

    public virtual string GetName() => GetType().Name;

    public virtual void Connect() { }

    public virtual void Disconnect() { }

    public virtual void Reconnect() { }

    public void SetEnabled(bool isEnabled) => IsEnabled = isEnabled;

    public virtual void SetupWithGame(IGame game) => this.game = game as Game;

    public virtual void SetupWithContentModel() { }

    /// <summary>One that cannot be written is left out and logged: it must not cost the others.</summary>
    protected MultiMessageRequest GenerateMultiMessage(List<ProtoMessage> requests)
    {
        var all = new MultiMessageRequest();
        foreach (var request in requests)
            Faults.Run(
                this,
                request,
                (_, message) =>
                    all.requests.Add(new() { code = (uint)MessageCodes.CodeOf(message), data = message.ToBytes() })
            );
        return all;
    }
}
