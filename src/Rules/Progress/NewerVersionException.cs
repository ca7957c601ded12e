namespace Tarnhook.Rules.Progress;

/// <summary>What the players own was saved by a newer version of the game, and this one would lose some of it.</summary>
public sealed class NewerVersionException(string message) : Exception(message);
