using System.Net;
using System.Net.Sockets;
using Tarnhook.Protocol;

namespace Tarnhook.Server.Tests;

/// <summary>Speaks to a server over a plain socket, one request at a time, as simply as it can be done.</summary>
public sealed class BareClient : IDisposable
{
    readonly Socket socket;
    readonly FrameCodec codec = new();
    readonly byte[] buffer = new byte[1 << 20];
    int buffered;
    int sequenceNo;

    public BareClient(int port)
    {
        socket = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        socket.ReceiveTimeout = 60_000;
        socket.Connect(IPAddress.Loopback, port);
        socket.Send("GET / HTTP/1.1\r\nconnection: upgrade\r\nupgrade: vessik\r\n\r\n"u8);
        int end;
        while ((end = buffer.AsSpan(0, buffered).IndexOf("\r\n\r\n"u8)) < 0)
            buffered += Receive();
        Drop(end + 4);
    }

    /// <summary>Everything that has come so far, also what nobody asked for.</summary>
    public List<ProtoMessage> Heard { get; } = [];

    public Socket Socket => socket;

    /// <summary>Why the server would not do what it was asked last; none when it did.</summary>
    public string? Refusal { get; private set; }

    /// <summary>The reply in whose place it came.</summary>
    Type? refused;

    /// <summary>Sends the request and answers the reply of this type: an empty one when the server has refused.</summary>
    public T Ask<T>(ProtoMessage request)
        where T : ProtoMessage
    {
        var reply = Send(request).OfType<T>();
        return Refusal is null ? reply.Single() : reply.SingleOrDefault() ?? Activator.CreateInstance<T>();
    }

    /// <summary>The last message of this type: an empty one when it has just been refused.</summary>
    public T Last<T>()
        where T : ProtoMessage => refused == typeof(T) ? Activator.CreateInstance<T>() : Heard.OfType<T>().Last();

    /// <summary>Does what only developers may.</summary>
    public List<ProtoMessage> Command(string id, params (string Id, object Value)[] values)
    {
        var command = new SendDebugCommandRequest { id = id };
        command.parameterValues.AddRange(
            values.Select(each => new DebugCommandParameterValue
            {
                id = each.Id,
                value = Convert.ToString(each.Value, System.Globalization.CultureInfo.InvariantCulture),
            })
        );
        return Send(command);
    }

    /// <summary>Sends the request and answers everything that its reply brings.</summary>
    public List<ProtoMessage> Send(ProtoMessage request) => Send(MessageCodes.CodeOf(request), request.ToBytes());

    /// <summary>The same with whatever somebody may send.</summary>
    public List<ProtoMessage> Send(int code, byte[] data)
    {
        sequenceNo++;
        (Refusal, refused) = (null, null);
        socket.Send(codec.Encode(new(code, sequenceNo, sequenceNo, data)));
        while (true)
        {
            var frame = ReceiveFrame();
            var messages = Unfold(frame.code, frame.payload).ToList();
            Heard.AddRange(messages);
            if (frame.requestNo == sequenceNo)
                return messages;
        }
    }

    /// <summary>Waits for something that the server says of its own accord.</summary>
    public List<ProtoMessage> Listen()
    {
        var frame = ReceiveFrame();
        var messages = Unfold(frame.code, frame.payload).ToList();
        Heard.AddRange(messages);
        return messages;
    }

    public MyProfileReply LogIn(string authId)
    {
        Ask<HelloWorldReply>(new HelloWorld { versionCode = 1, authId = authId });
        Ask<LoginReply>(
            new LoginRequest
            {
                authId = authId,
                osVersion = "",
                platform = "",
                deviceInfo = new(),
            }
        );
        return Ask<MyProfileReply>(new MyProfileRequest());
    }

    public Frame ReceiveFrame()
    {
        while (!codec.CanDecode(buffer, buffered))
            buffered += Receive();
        var frame = codec.Decode(buffer, buffered, out int read)!;
        Drop(read);
        return frame;
    }

    IEnumerable<ProtoMessage> Unfold(int code, byte[] data)
    {
        var message = ProtoUtils.DecodeMessage(MessageCodes.TypeOf(code), data);
        if (message is not MultiMessageReply all)
            return [message];
        if (all.replies.Find(each => each.refusalSpecified) is { } no)
            (Refusal, refused) = (no.refusal, MessageCodes.TypeOf((int)no.code));
        return all
            .replies.Where(each => !each.refusalSpecified)
            .SelectMany(each => Unfold((int)each.code, each.data ?? []));
    }

    int Receive()
    {
        int read = socket.Receive(buffer, buffered, buffer.Length - buffered, SocketFlags.None);
        return read > 0 ? read : throw new EndOfStreamException("the server has hung up");
    }

    void Drop(int count)
    {
        buffer.AsSpan(count, buffered - count).CopyTo(buffer);
        buffered -= count;
    }

    public void Dispose() => socket.Dispose();
}
