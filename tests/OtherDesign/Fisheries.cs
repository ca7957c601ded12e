using Tarnhook.Protocol;

namespace Tarnhook.Tests;

/// <summary>White Tarn has another picture while its season is on, and each fish a tag of this design.</summary>
sealed class OtherFisheries : IDesignChange
{
    public const string Seasonal = "tarn",
        Tag = "rests";

    public void Change(GameModelProto design)
    {
        design.fisheryTable.Find(water => water.id == Seasonal)!.featuredIconAssetBundleEntry = design
            .fisheryTable.Find(water => water.id == "reef")!
            .largeIconAssetBundleEntry;
        design.fishTable.ForEach(fish => fish.tags!.tagsList.Add(Tag));
    }
}
