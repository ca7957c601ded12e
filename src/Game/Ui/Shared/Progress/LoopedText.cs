using Tarnhook.Content;

namespace Tarnhook.Ui.Shared;

/// <summary>Texts that take turns; none comes again before all have been shown.</summary>
public sealed class LoopedTextModel : IDisposable
{
    readonly List<string> textsToUse;
    readonly TimerTask loopTimer;

    /// <exception cref="ArgumentException">There is no text.</exception>
    public LoopedTextModel(LoopedTextContentModel content, bool startLooping)
    {
        if (!content.HasAnyText)
            throw new ArgumentException("Cannot create an instance of LoopedTextModel without any texts defined");
        ContentModel = content;
        textsToUse = new(content.Texts.Count);
        loopTimer = new(OnTimerTaskFinished, this, "LoopedTextModelTimer", TimerTaskType.OnlyFuture);
        UpdateText();
        if (startLooping)
            StartLoop();
    }

    public OrderedDelegate<string> TextChanged { get; } = new();
    public string Text { get; private set; } = "";
    public LoopedTextContentModel ContentModel { get; }
    public System.Numerics.Vector2? TextContainerOffset => ContentModel.TextContainerOffset;

    public void StartLoop() => loopTimer.Schedule(ContentModel.ExpositionTime, autoStart: true, isRepeating: false);

    public void StopLoop() => loopTimer.Cancel();

    public void Dispose()
    {
        loopTimer.Dispose();
        TextChanged.Clear();
    }

    void OnTimerTaskFinished()
    {
        UpdateText();
        TextChanged.Invoke(Text);
        StartLoop();
    }

    void UpdateText()
    {
        if (textsToUse.Count == 0)
            textsToUse.AddRange(ContentModel.Texts);
        var next =
            ContentModel.LoopBehaviourMode == LoopedTextContentModel.LoopBehaviour.Random
                ? Dice.Common.Range(0, textsToUse.Count)
                : 0;
        Text = textsToUse[next];
        textsToUse.RemoveAt(next);
    }
}
