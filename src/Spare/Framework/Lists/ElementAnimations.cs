namespace Tarnhook.Framework.Lists;

/// <summary>Another one each time.</summary>
public sealed class RandomOrder : IElementOrder
{
    readonly Dictionary<int, int> lots = [];

    public void Begin() => lots.Clear();

    public int Compare(ViewContainerCreatedElement a, ViewContainerCreatedElement b) => Lot(a).CompareTo(Lot(b));

    int Lot(ViewContainerCreatedElement element) =>
        lots.TryGetValue(element.Position, out var lot) ? lot : lots[element.Position] = Random.Shared.Next();
}
