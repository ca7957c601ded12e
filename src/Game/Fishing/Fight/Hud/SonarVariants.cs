using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fight;

/// <summary>How many fish in colours of their own the sonar has found, a badge for each kind.</summary>
public sealed class SonarVariants : Component
{
    const int Slots = 2,
        Width = 92;

    readonly List<(LoadableImage Badge, Label Amount)> slots = [];

    public bool HasAny { get; private set; }

    public static SonarVariants Make(INode ui, At at)
    {
        var row = ui.Child(at, "Variants");
        var made = row.Add(new SonarVariants());
        for (int i = 0; i < Slots; i++)
        {
            var slot = row.Child(Left(Width).Along(i * Width), "Variant");
            made.slots.Add((slot.Image(Left(46).High(46)), slot.Text(Fill.Inset(50, 0, 0, 0), Skin.Text.Small.ToLeft)));
        }
        return made;
    }

    public void Show(IEnumerable<MinigameFishModel> fish)
    {
        var found = Count(
            fish.Select(each => each.Fish?.GetVariant(each.FishVariantId)).OfType<FishVariantContentModel>(),
            Slots
        );
        HasAny = found.Count > 0;
        foreach (var (i, (badge, amount)) in slots.Index())
        {
            badge.Node.Parent!.Active = i < found.Count;
            if (i >= found.Count)
                continue;
            badge.Setup(found[i].Variant.Badge.ToDefaultEntry());
            amount.Text = Phrasel.Values.AmountConverter.Convert(found[i].Amount);
        }
    }

    /// <summary>The most frequent ones, as they stand in the design.</summary>
    public static List<(FishVariantContentModel Variant, int Amount)> Count(
        IEnumerable<FishVariantContentModel> variants,
        int most
    ) =>
        [
            .. variants
                .GroupBy(each => each.Id)
                .OrderByDescending(each => each.Count())
                .Take(most)
                .Select(each => (each.First(), each.Count()))
                .OrderBy(each => each.Item1.Order),
        ];
}
