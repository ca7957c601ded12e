namespace Tarnhook.Fishing.Fight.Simulation;

/// <summary>All that decides a fight before its first step.</summary>
public sealed record FightSetup(FightTuning Tuning, FightStaging Staging, ulong Seed);

/// <summary>An order and the step that obeyed it.</summary>
public readonly record struct TimedOrder(int Step, FightOrder Order);

/// <summary>A whole fight in little: played again, it takes the same course to the last step.</summary>
public sealed record FightRecording(FightSetup Setup, IReadOnlyList<TimedOrder> Orders);
