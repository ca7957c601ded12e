/*
 * Works out what a rod's critical strike chance and combo bonus gain from one level to another,
 * and shows it. Between sets the old and new value of each side by side and keeps those that rise;
 * CountUp takes such a list and runs each number from old to new, one after another. The places
 * for them are made once in Build, and filled or hidden anew at each CountUp. The red plate at the
 * end stands apart from this.
 */
using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>Something that a rod has by its level, and what one level more makes of it.</summary>
public sealed record RodGrowth(string Name, AssetBundleEntryModel Icon, float Before, float After)
{
    /// <summary>
    /// The plus is fixed text and suits a rise, which is what Between lets through: from .05 to
    /// .08, the share written is that of .03.
    /// </summary>
    public string Gain => $"{Phrasel.GetPhrasel(Name)} +{Phrasel.Values.Share(After - Before)}";

    /// <summary>Only what gets better.</summary>
    public static IReadOnlyList<RodGrowth> Between(RodLevelContentModel? before, RodLevelContentModel? after) =>
        before is null || after is null
            ? []
            :
            [
                .. new RodGrowth[]
                {
                    new(
                        "criticalStrikeChanceDescription",
                        LiveContent.Settings.RodCriticalStrikeChanceIcon,
                        before.CriticalStrikeChance,
                        after.CriticalStrikeChance
                    ),
                    new(
                        "comboBonusDescription",
                        LiveContent.Settings.RodComboBonusIcon,
                        before.ComboBonus,
                        after.ComboBonus
                    ),
                }.Where(each => each.After > each.Before),
            ];
}

/// <summary>The same on paper, counting up.</summary>
public sealed class RodGrowthCounters : Component
{
    /// <summary>
    /// Both the length of a count and the time between two starts, so that each begins as the one
    /// before arrives: with after at 1, the first runs from 1 to 1.5, the second from 1.5 to 2.
    /// </summary>
    const float Seconds = .5f;

    public required IReadOnlyList<(LoadableImage Icon, Label Value)> counters;

    /// <param name="after">So many seconds.</param>
    public void CountUp(IReadOnlyList<RodGrowth> growing, float after)
    {
        // Goes over the places, not the gains, so that places left over are hidden; gains beyond
        // the last place are not shown.
        foreach (var (i, (icon, value)) in counters.Index())
        {
            icon.Node.Active = value.Node.Active = i < growing.Count;
            if (i >= growing.Count)
                continue;
            var each = growing[i];
            icon.Setup(each.Icon.ToDefaultEntry());
            // The old value has to stand there through the wait, or the text of an earlier call
            // would.
            Show(each.Before);
            Sequence.Run(
                value,
                Step.Wait(after + i * Seconds),
                Step.Value(each.Before, each.After, Seconds, Show, Curve.EaseInOut),
                Step.Punch(value, .2f, .25f)
            );

            void Show(float share) => value.Text = $"{Phrasel.GetPhrasel(each.Name)} {Phrasel.Values.Share(share)}";
        }
    }

    /// <param name="places">Each 388 wide and 52 high.</param>
    public static RodGrowthCounters Build(Node ui, params At[] places) =>
        ui.Add(
            new RodGrowthCounters
            {
                counters =
                [
                    .. places.Select(at =>
                    {
                        // Of the 388, the icon takes 52 and the text begins at 64, which leaves it
                        // 324.
                        var place = ui.Child(at, "Counter");
                        return (
                            place.Image(Left(52).High(52)),
                            place.Text(
                                Fill.Inset(64, 0, 0, 0),
                                Skin.Text.Value.Sized(32).ToLeft.In(StrengthElement.Good)
                            )
                        );
                    }),
                ],
            }
        );
}

/// <summary>Says that a rod is the one to fish with now.</summary>
static class OnLinePlate
{
    public static Node Build(INode ui, At at)
    {
        var plate = ui.Panel(at, Skin.Small with { Top = Skin.Red.Body, Bottom = Skin.Red.Deep }).Node;
        plate.Phrase(Fill.Inset(20, 4, 20, 4), Skin.Text.Value.Sized(32).Edged(Skin.Red.Deep), "gear.nowOnLine");
        return plate;
    }
}
