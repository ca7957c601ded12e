namespace Tarnhook.Protocol;

/// <summary>Bytes that are no message, or a message that cannot be written.</summary>
public sealed class ProtoException(string message) : FormatException(message);
