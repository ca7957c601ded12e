using Tarnhook.Localization;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>A sentence, by its key. Of several that wait only the last is still true, unless it says otherwise.</summary>
/// <param name="arguments">Take the places in the text.</param>
public sealed class TextToastModel(string messageId, params object?[] arguments)
    : IToastModel,
        IIdentifiable,
        IMergeable<TextToastModel>
{
    public string Id => StaysTrue ? "" : messageId;
    public string MessageId => messageId;
    public object?[] Arguments { get; private set; } = arguments;
    public bool ForceShow { get; init; }
    public bool IsNews { get; init; }
    public bool StaysTrue { get; init; }
    public bool IsAnswer => !IsNews;

    /// <summary>Whether it is still so: asked when its turn has come.</summary>
    public Func<bool>? Holds { get; set; }
    public bool IsSettled => Holds?.Invoke() == false;

    /// <summary>The finished sentence, where the key alone does not give it.</summary>
    public string? Text { get; set; }

    public void Merge(TextToastModel other) => (Arguments, Text, Holds) = (other.Arguments, other.Text, other.Holds);
}

/// <summary>A sentence that comes and goes.</summary>
public sealed class ToastElement : Component, IToastElement<TextToastModel>
{
    /// <summary>At both ends of the text.</summary>
    internal const float Room = 50;

    public required PhraselText messageText;
    public required Sequence hideAnimation;

    public void Setup(TextToastModel model)
    {
        messageText.Setup(model.MessageId);
        if (model.Text is not null || model.Arguments.Length > 0)
            messageText.Get<Label>()!.Text = model.Text ?? Phrasel.GetPhrasel(model.MessageId, model.Arguments);
        // No wider than it must be: beside it stands what to do next.
        Node.SetSize(Math.Min(Node.Size.X, messageText.Get<Label>()!.Measure().X + 2 * Room), null);
    }

    public async Task Show() => await hideAnimation.PlayAsync();
}

/// <summary>The looks of toasts.</summary>
public static class Toasts
{
    /// <summary>Below what stands along the upper edge of most screens: the fishery's name and the wallet.</summary>
    const float FromTop = 150;

    /// <summary>So much higher they stand over a popup: clear of its title.</summary>
    internal const float HigherOverPopups = 136;

    /// <summary>The tip of the main screen lies to the left.</summary>
    const float Aside = 100;

    /// <summary>Where every toast stands.</summary>
    public static At Place(float width, float height) =>
        Spot(.5f, 1, width, height).Inset(0, FromTop, 0, 0).Along(Aside);

    /// <summary>How every toast comes and goes, with so many seconds to read it.</summary>
    public static Step[] ComesAndGoes(INode plate, float seconds) =>
        [
            Step.Fade(plate, 0, 0),
            Step.Anchored(plate, new(0, 24), 0),
            Step.Fade(plate, 1, .15f),
            Step.Join(Step.Anchored(plate, default, .25f, Curve.OutBack)),
            Step.Wait(seconds),
            Step.Fade(plate, 0, .25f),
        ];

    public static readonly Template<ToastElement> Text = new(
        "shared/toast",
        ui =>
        {
            ui.Place(Place(1060, 110));
            var plate = ui.Panel(Fill, Skin.Small);
            var group = plate.Node.Add(new CanvasGroup { Alpha = 0, BlocksPointer = false });
            return new()
            {
                messageText = plate
                    .Text(Fill.Inset(ToastElement.Room, 8, ToastElement.Room, 8), Skin.Text.Body)
                    .Node.Add(new PhraselText()),
                hideAnimation = ui.Sequence(ComesAndGoes(plate, 1.6f)),
            };
        }
    );
}
