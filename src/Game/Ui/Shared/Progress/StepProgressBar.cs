namespace Tarnhook.Ui.Shared;

/// <summary>Equal bars that fill one after another, or of which one is lit. It makes as many as it is told to have.</summary>
public sealed class StepProgressBar : ProgressBar
{
    readonly List<ProgressBar> createdElements = [];

    /// <summary>The template of a <see cref="ProgressBar"/>.</summary>
    public required ITemplate elementPrefab;
    public bool singleElementMode;

    /// <summary>The colours of the first and of the last one; those between are mixed.</summary>
    public (Colour Start, Colour End)? gradient;

    /// <summary>There are more of them now.</summary>
    public OrderedDelegate ElementListChanged { get; } = new();
    public IReadOnlyList<ProgressBar> CreatedElements => createdElements;

    public int ElementsCount
    {
        get;
        set
        {
            field = Math.Max(0, value);
            if (createdElements.Count > 0)
                SetValue(Value);
        }
    } = 5;

    protected override void SetValue(float progress)
    {
        UpdateElements();
        int count = ElementsCount,
            lit = (int)MathF.Round(progress * (count - 1));
        for (int i = 0; i < count; i++)
            createdElements[i]
                .Setup(
                    singleElementMode
                        ? i == lit
                            ? 1
                            : 0
                        : Math.Clamp(progress * count - i, 0, 1)
                );
    }

    void UpdateElements()
    {
        int before = createdElements.Count;
        while (createdElements.Count < ElementsCount)
            createdElements.Add((ProgressBar)elementPrefab.Make(this));
        for (int i = 0; i < createdElements.Count; i++)
            createdElements[i].Node.Active = i < ElementsCount;
        if (gradient is { } colours)
            for (int i = 0; i < ElementsCount; i++)
                Dye(createdElements[i], ElementsCount < 2 ? 0 : i / (ElementsCount - 1f), colours);
        if (createdElements.Count > before)
            ElementListChanged.Invoke();
    }

    static void Dye(ProgressBar element, float at, (Colour Start, Colour End) colours)
    {
        var colour = Colour.Mix(colours.Start, colours.End, at);
        if (element.Get<IColorReceiver>() is { } receiver)
            receiver.SetupColor(colour);
        else if (element.Get<Visual>() is { } visual)
            visual.Tint = colour;
    }
}
