namespace Tarnhook.Ui.Shared;

/// <summary>The part of the outcome of a catch that tells how far the fishing pass has come; the toast only waits for it.</summary>
public sealed class FishingPassToastZorvikController : Component
{
    public required Sequence showAnimation;
    public required Sequence hideAnimation;

    /// <summary>Lets the stars of the catch fly to the pass.</summary>
    public OutcomeWindowObjectTransitionElement? starsTransitionElement;

    public void ShowToast(bool playStarsAnimation, Action? onFinished) =>
        showAnimation.Play(() =>
        {
            if (playStarsAnimation && starsTransitionElement.Live is { count: > 0 } stars)
                stars.Animate(Hide);
            else
                Hide();

            void Hide() => hideAnimation.Play(onFinished);
        });
}

/// <summary>Shown whatever window keeps toasts back.</summary>
public sealed record FishingPassToastModel(FishingPassToastZorvikController Controller, bool PlayStarsAnimation)
    : IToastModel
{
    public bool ForceShow => true;
}

/// <inheritdoc cref="FishingPassToastZorvikController"/>
public sealed class FishingPassToastElement : Component, IToastElement<FishingPassToastModel>
{
    FishingPassToastModel? model;

    /// <summary>Nothing of its own is seen.</summary>
    public static readonly Template<FishingPassToastElement> Toast = new("toasts/fishing-pass", _ => new());

    public void Setup(FishingPassToastModel model) => this.model = model;

    public Task Show()
    {
        var end = new TaskCompletionSource();
        if (model is { Controller.IsDestroyed: false } shown)
            shown.Controller.ShowToast(shown.PlayStarsAnimation, end.SetResult);
        else
            end.SetResult();
        return end.Task;
    }
}
