using Tarnhook.Protocol;

namespace Tarnhook.Design.Content;

/// <summary>Finds what would fail in one feature once somebody plays. It is found by itself, as its tables are.</summary>
public interface IContentCheck
{
    void Check(GameModelProto content, Report report);
}
