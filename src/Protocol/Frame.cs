namespace Tarnhook.Protocol;

/// <summary>One message on its way between the game and its server.</summary>
/// <param name="code">The wire code of the message.</param>
/// <param name="sequenceNo">The sender's running number of this frame; 0 for none.</param>
/// <param name="requestNo">Pairs a reply with its request; 0 when the frame is neither.</param>
/// <param name="payload">The message in proto2 form; empty for an empty message.</param>
public sealed record Frame(int code, int sequenceNo, int requestNo, byte[] payload);
