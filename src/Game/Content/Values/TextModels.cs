using System.Numerics;
using Tarnhook.Protocol;

namespace Tarnhook.Content;

/// <summary>Texts that take turns in one place.</summary>
public sealed class LoopedTextContentModel(LoopedTextProto proto)
{
    const float ShortestExposition = 1;

    public enum LoopBehaviour
    {
        Random = 1,
        Sequence = 2,
    }

    public Vector2? TextContainerOffset { get; } = proto.positionOffset.Convert();
    public List<string> Texts { get; } = [.. proto.texts];

    /// <summary>Seconds for each.</summary>
    public float ExpositionTime { get; } = Math.Max(ShortestExposition, proto.expositionTime);
    public LoopBehaviour LoopBehaviourMode { get; } = (LoopBehaviour)proto.loopBehaviour;
    public bool HasAnyText => Texts.Count > 0;
}

/// <summary>A text that may have a size and a colour of its own.</summary>
public sealed class TextParamsContentModel(TextParamsProto proto)
{
    public string Text => proto.text;
    public float FontSize => proto.fontSize;

    /// <summary>With "#" in front, or empty.</summary>
    public string FontColor { get; } =
        proto.fontColor.Length == 0 || proto.fontColor[0] == '#' ? proto.fontColor : $"#{proto.fontColor}";
    public bool HasText => Text.Length > 0;
    public bool HasFontSize => FontSize > 0;
    public bool HasFontColor => FontColor.Length > 0;
}
