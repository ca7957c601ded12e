namespace Tarnhook.Framework.Root;

/// <summary>Makes managers: created, given the game, added to it, told that they are created.</summary>
public interface IManagerInitializer<M, G>
    where M : IManager<G>
    where G : IGame
{
    T InitManager<T>(G game, params object?[] data)
        where T : M, new();
}
