using Tarnhook.Server.Fishing;

namespace Tarnhook.Server.State;

public partial class Player
{
    public Catches Catches => Part<Catches>();
    public Fight Fight => Part<Fight>();
    public SavedCatches SavedCatches => Part<SavedCatches>();
}
