using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>Bars that run to their value, for layouts.</summary>
public static class ProgressBars
{
    /// <summary>One step of a <see cref="StepProgressBar"/>.</summary>
    public static readonly Template<SkinProgressBar> Step = new(
        "shared/progress-step",
        ui =>
        {
            ui.Place(Centre(80, 26));
            return new(ui.Bar(Fill, Skin.Blue));
        }
    );

    extension(INode ui)
    {
        /// <summary>So many bars side by side that fill one after another.</summary>
        public StepProgressBar StepBar(At at, int count, float gap = 10)
        {
            var row = ui.Child(at, "Steps");
            row.Add(
                new HorizontalGroup
                {
                    Spacing = gap,
                    ControlWidth = true,
                    ExpandWidth = true,
                    ControlHeight = true,
                    ExpandHeight = true,
                }
            );
            return row.Add(new StepProgressBar { elementPrefab = Step, ElementsCount = count });
        }

        /// <summary>A bar with its amount on it, between marks that stand at even distances.</summary>
        public SplitProgressBar SplitBar(At at, Tone tone)
        {
            var bar = ui.Bar(at, tone);
            return bar.Node.Add(
                new SplitProgressBar
                {
                    bar = bar.Node.Add(new SkinProgressBar(bar)),
                    valueText = bar.Text(Fill.Inset(16, 0, 16, 0), Skin.Text.Small.Edged()),
                    TextValueDisplayType = ValueDisplayType.MIN_AND_MAX_INTEGER,
                }
            );
        }
    }
}
