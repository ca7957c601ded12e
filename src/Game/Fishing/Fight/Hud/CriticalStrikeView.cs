using Tarnhook.Ui.Shared;

namespace Tarnhook.Fishing.Fight;

/// <summary>How much strength the next strike has gathered. It lights up while it gathers more.</summary>
public sealed class CriticalStrikeView : BaseUpdatableView<MinigameModel>
{
    /// <summary>How fast the light comes and goes, in a second.</summary>
    const float LightPace = 9;
    const float MostLight = .45f;

    public required Node panel;
    public required Bar progress;
    public required Box glow;

    /// <summary>Jumps when the strike falls.</summary>
    public required Sequence effect;

    float lit;

    public override void OnModelUpdated()
    {
        var charge = Model.Status == MinigameStatus.FIGHTING ? Model.Moment.StrikeCharge : null;
        panel.Active = charge is not null;
        if (!panel.Active)
            return;
        progress.Value = charge!.Value;
        lit += ((Model.Combo.IsComboActive ? 1 : 0) - lit) * (1 - MathF.Exp(-LightPace * Clock.Delta));
        glow.Tint = Skin.Sun with { A = MostLight * lit };
    }

    protected override void OnModelChanged(MinigameModel? oldModel, MinigameModel newModel)
    {
        oldModel?.CriticalStrikes.Remove(PlayEffect);
        newModel.CriticalStrikes.Add(PlayEffect);
        lit = 0;
        base.OnModelChanged(oldModel, newModel);
    }

    void PlayEffect(float damage) => effect.Play();
}
