using Tarnhook.Ui.Shared;

namespace Tarnhook.Fishing.Fight;

/// <summary>
/// The time until the fish gets away, in fights that end by it: the last minute in tenths of a second. It beats in its last
/// seconds.
/// </summary>
public sealed class MinigameTimerView : BaseUpdatableView<MinigameModel>
{
    const int Last = 10;

    public required Node panel;
    public required Label text;

    int tenths,
        seconds;

    public override void OnModelUpdated()
    {
        panel.Active = Model is { Status: MinigameStatus.FIGHTING, Moment.TimeLeft: not null };
        if (!panel.Active || (int)MathF.Ceiling(Model.Moment.TimeLeft!.Value * 10) is var now && now == tenths)
            return;
        tenths = now;
        int left = (now + 9) / 10;
        text.Text = now < 600 ? $"{now / 10f:0.0}" : $"{left / 60}:{left % 60:00}";
        if (left == seconds)
            return;
        seconds = left;
        text.Tint = left <= Last ? Skin.Sun : Colour.White;
        if (left <= Last)
            Sequence.Run(panel, Step.Punch(panel, .14f, .4f));
    }

    protected override void OnModelChanged(MinigameModel? oldModel, MinigameModel newModel)
    {
        tenths = seconds = -1;
        base.OnModelChanged(oldModel, newModel);
    }
}
