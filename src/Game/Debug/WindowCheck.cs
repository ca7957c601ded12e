using System.Numerics;
using Tarnhook.Framework.Looks;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Debug;

/// <summary>Looks for what is wrong with a window as it stands there: texts that can't be read, and buttons that can't be pressed.</summary>
public sealed class WindowCheck(BaseWindow window) : ICorrectnessChecker
{
    /// <summary>Of its width and height: where somebody presses it.</summary>
    static readonly float[] places = [.15f, .5f, .85f];

    readonly List<Hit> hits = [];

    public List<CorrectionError> CheckCorrectness()
    {
        List<CorrectionError> errors = [.. TextFit.Faults(window).Select(fault => Error(window, fault))];
        var buttons = new List<TkButton>();
        window.All(buttons);
        foreach (var button in buttons.Where(IsOffered))
        {
            var isHeard = button.OnClick.Count + button.Pressed.Count > 0;
            var cover = CoverOf(button);
            if (isHeard && cover is not null)
                errors.Add(Error(button, $"\"{button.Below<Label>()?.Text}\" can't be pressed below {cover.Name}"));
            // A silent one may only be held.
            else if (!isHeard && cover is null && button.ClickSound is not null)
                errors.Add(Error(button, $"\"{button.Below<Label>()?.Text}\" does nothing"));
        }
        return errors;
    }

    CorrectionError Error(Component about, string message)
    {
        var names = new List<string>();
        for (var at = about.Node; at is not null && at != window.Node; at = at.Parent)
            names.Insert(0, at.Name);
        return new()
        {
            Target = { string.Join('/', names) },
            targetComponent = about,
            ErrorMessage = message,
        };
    }

    /// <summary>Those in lists come into sight when one scrolls.</summary>
    static bool IsOffered(TkButton button) =>
        button.IsInteractable()
        && TextFit.IsSeen(button.Node)
        && button.Node is { ActiveInTree: true, Size: { X: > 0, Y: > 0 } }
        && button.Node.Above<ScrollArea>() is null;

    /// <summary>What takes every press on it by chance: another button, or a pane that is there for it, is meant.</summary>
    Node? CoverOf(TkButton button)
    {
        Node? cover = null;
        foreach (var x in places)
        foreach (var y in places)
        {
            hits.Clear();
            Pointer.Hits(button.Node.ToScreen(new Vector3(button.Node.Rect.At(x, y), 0)), hits);
            if (hits is not [var (top, _), ..])
                continue;
            if (top.Above<TkButton>() is not null || top.Get<HitBox>() is not null)
                return null;
            cover = top;
        }
        return cover;
    }
}
