using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Fishing.Fight;

/// <summary>Lands the fish without a fight, for a player who has saved up for it.</summary>
public sealed class InstantCatchElement : BaseUpdatableView<InstantCatchModel>
{
    const float GainTime = .6f;

    public required TkButton button;
    public required Label amount;

    Sequence? gain;

    public OrderedDelegate use { get; } = new();

    public override void OnModelUpdated()
    {
        var available = Model.IsAvailable;
        button.Node.Active = available;
        if (available && Model.AnimateGained && this.Running)
        {
            Sound.PlaySoundEffect(SoundName.MINIGAME_INSTA_CATCH_ADDED);
            gain ??= button.Sequence(Step.Punch(button, .3f, GainTime));
            gain.Play();
            Model.MarkGainedAnimated();
        }
        amount.Text = $"×{Model.Amount}";
    }

    /// <summary>What was won before the bite jumps where the player sees it.</summary>
    protected override void WhenEnabled()
    {
        base.WhenEnabled();
        if (Model is not null)
            OnModelUpdated();
    }

    protected override void RegisterEvents() => Listen(button.OnClick, use.Invoke);
}
