using Tarnhook.Protocol;

namespace Tarnhook.Tests;

/// <summary>In the library one field stands in the column of what it builds on, and is named before that.</summary>
sealed class OtherVillage : IDesignChange
{
    public const string Parent = "long_bench",
        Field = "nimble_hands";

    public void Change(GameModelProto design)
    {
        var columns = design.researchTree!.levels;
        columns.ForEach(column => column.researchFieldIds.Remove(Field));
        columns.Find(column => column.researchFieldIds.Contains(Parent))!.researchFieldIds.Insert(0, Field);
    }
}
