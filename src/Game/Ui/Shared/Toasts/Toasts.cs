using Tarnhook.Localization;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>A sentence, by its key.</summary>
public sealed record TextToastModel(string MessageId) : IToastModel
{
    public bool ForceShow => false;
}

/// <summary>A sentence that comes and goes.</summary>
public sealed class ToastElement : Component, IToastElement<TextToastModel>
{
    public required PhraselText messageText;
    public required Sequence hideAnimation;

    public void Setup(TextToastModel model) => messageText.Setup(model.MessageId);

    public async Task Show() => await hideAnimation.PlayAsync();
}

/// <summary>The looks of toasts.</summary>
public static class Toasts
{
    public static readonly Template<ToastElement> Text = new(
        "shared/toast",
        ui =>
        {
            ui.Place(Spot(.5f, .9f, 1060, 110));
            var plate = ui.Panel(Fill, Skin.Small);
            var group = plate.Node.Add(new CanvasGroup { Alpha = 0, BlocksPointer = false });
            return new()
            {
                messageText = plate.Text(Fill.Inset(50, 8, 50, 8), Skin.Text.Body).Node.Add(new PhraselText()),
                hideAnimation = ui.Sequence(
                    Step.Fade(plate, 0, 0),
                    Step.Anchored(plate, new(0, -24), 0),
                    Step.Fade(plate, 1, .15f),
                    Step.Join(Step.Anchored(plate, new(0, 0), .25f, Curve.OutBack)),
                    Step.Wait(1.6f),
                    Step.Fade(plate, 0, .25f)
                ),
            };
        }
    );
}
