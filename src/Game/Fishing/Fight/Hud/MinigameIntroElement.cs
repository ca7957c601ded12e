using Tarnhook.Localization;

namespace Tarnhook.Fishing.Fight;

/// <summary>What is said before a fish like no other bites.</summary>
public sealed class MinigameIntroElement : BaseView<MinigameModel>
{
    const float Stays = 3;

    public required Label textContent;

    Sequence? told;

    protected override void OnModelChanged(MinigameModel? oldModel, MinigameModel newModel)
    {
        told?.Kill();
        Hide();
        base.OnModelChanged(oldModel, newModel);
        if (newModel.EntranceTextId is { Length: > 0 } text)
            Show(text);
    }

    public void Show(string textId)
    {
        textContent.Text = Phrasel.GetPhrasel(textId);
        textContent.Node.Active = true;
        told ??= Node.Sequence(
            Step.Fade(textContent, 1, .4f),
            Step.Wait(Stays),
            Step.Fade(textContent, 0, .5f),
            Step.Call(Hide)
        );
        told.Play();
    }

    public void Hide() => textContent.Node.Active = false;
}
