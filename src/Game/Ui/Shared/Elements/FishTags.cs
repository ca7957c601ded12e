using Tarnhook.Localization;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>What a fish counts as: the keys of its tags.</summary>
public sealed class FishTagsModel : IModel
{
    public List<string> FishTags { get; init; } = [];
    public int Count => FishTags.Count;
}

/// <summary>One of them.</summary>
public sealed class FishTagSingleElement : Component, ISetupable<string>
{
    public required PhraselText Text { get; init; }

    public void Setup(string tag) => Text.Setup(tag);
}

/// <summary>Shows as many plates side by side as the fish has tags: <c>panel.Put(FishTagsControlElement.Row, at)</c>.</summary>
public sealed class FishTagsControlElement : BaseElement<FishTagsModel>
{
    readonly List<FishTagSingleElement> tagElements = [];

    public static readonly Template<FishTagsControlElement> Row = new(
        "shared/fish-tags",
        ui =>
        {
            ui.Place(Centre(560, 44));
            ui.Add(new HorizontalGroup { Spacing = 8, Align = new(0, .5f) });
            return new();
        }
    )
    {
        Example = row => row.Setup(new() { FishTags = ["rarity.RARE", "rarity.EPIC"] }),
    };

    protected override void OnModelChanged(FishTagsModel? oldModel, FishTagsModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        while (tagElements.Count < newModel.Count)
            tagElements.Add(Plate());
        foreach (var (i, element) in tagElements.Index())
        {
            element.Node.Active = i < newModel.Count;
            if (element.Node.Active)
                element.Setup(newModel.FishTags[i]);
        }
    }

    FishTagSingleElement Plate()
    {
        var plate = Node.Panel(Centre(150, 44), Skin.Small).Node;
        return plate.Add(
            new FishTagSingleElement { Text = plate.Phrase(Fill.Inset(10, 0, 10, 0), Skin.Text.Small.Sized(26)) }
        );
    }
}
