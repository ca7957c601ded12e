/*
 * Slides a praise label across when the combo multiplier rises to a value that has a message. Each
 * model update passes the multiplier to SetMultiplier, which hands a found message to ShowMessage.
 * That either plays the slide or keeps the message in a single slot, which the callback at the end
 * of the slide empties.
 */
using System.Numerics;
using Tarnhook.Localization;

namespace Tarnhook.Fishing.Fight;

/// <summary>Praise that slides across, the way one reads, when the combo has grown.</summary>
public sealed class ComboGratificationMessage : BaseUpdatableView<MinigameModel>
{
    const float moveDistance = 1500;
    const float inAnimationTime = .18f;
    const float restTime = .7f;
    const float outAnimationTime = .25f;

    public required Label textContent;

    Sequence? slide;
    int previousMultiplier;
    (string Text, Colour Colour)? waitingMessage;

    public override void OnModelUpdated() => SetMultiplier(Model.Combo.ComboMultiplier);

    /// <summary>One message is shown at a time, and the newest of the others waits.</summary>
    public void ShowMessage(string text, Colour colour)
    {
        if (slide is { IsPlaying: true })
            waitingMessage = (text, colour);
        else
            DoShowMessage(text, colour);
    }

    /// <summary>The way across is built once for the place where it rests.</summary>
    public void RestAt(Vector2 place)
    {
        var text = textContent.Node;
        if (text.AnchoredPosition == place)
            return;
        // The built steps hold the old resting place, so the sequence is dropped and the next
        // message builds a new one.
        slide?.Kill();
        slide = null;
        text.AnchoredPosition = place;
    }

    protected override void OnModelChanged(MinigameModel? oldModel, MinigameModel newModel)
    {
        slide?.Kill();
        textContent.Node.Active = false;
        (previousMultiplier, waitingMessage) = (0, null);
        base.OnModelChanged(oldModel, newModel);
    }

    void SetMultiplier(int value)
    {
        var rises = value > previousMultiplier;
        // Stored on a fall too, so going 3, 1, 3 asks for the message of 3 again, while a jump
        // from 1 to 4 asks only for that of 4.
        previousMultiplier = value;
        if (rises && Model.Combo.GratificationMessages.GetMessageForMultiplier(value) is { } message)
            ShowMessage(Phrasel.GetPhrasel(message.MessageTranslationId), message.Color);
    }

    void DoShowMessage(string text, Colour colour)
    {
        textContent.Text = text;
        textContent.Style = textContent.Style with { Colour = Colour.Mix(colour, Colour.White, .35f) };
        slide ??= BuildSlide();
        slide.Play(() =>
        {
            textContent.Node.Active = false;
            if (waitingMessage is not { } waiting)
                return;
            // Emptied before the replay, or the same message would come round again at each end.
            waitingMessage = null;
            DoShowMessage(waiting.Text, waiting.Colour);
        });
    }

    Sequence BuildSlide()
    {
        var text = textContent.Node;
        // Taken once at building, because a finished run leaves the label at the far side and not
        // at its resting place.
        var home = text.AnchoredPosition;
        // Normally the label enters from X -1500 and leaves to 1500; mirrored, it runs from 1500
        // to -1500.
        var ahead = text.IsMirrored ? -moveDistance : moveDistance;
        return Node.Sequence(
            Step.Call(() =>
            {
                text.Active = true;
                text.AnchoredPosition = home with { X = -ahead };
            }),
            Step.Anchored(text, home, inAnimationTime, Curve.OutBack),
            Step.Join(Step.Fade(text, 1, inAnimationTime)),
            Step.Wait(restTime),
            Step.Anchored(text, home with { X = ahead }, outAnimationTime, Curve.EaseIn),
            Step.Join(Step.Fade(text, 0, outAnimationTime))
        );
    }
}
