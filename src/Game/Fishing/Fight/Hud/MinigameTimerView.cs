using Tarnhook.Ui.Shared;

namespace Tarnhook.Fishing.Fight;

/// <summary>The time until the fish gets away, in fights that end by it. It beats in its last seconds.</summary>
public sealed class MinigameTimerView : BaseUpdatableView<MinigameModel>
{
    const int Last = 10;

    public required Node panel;
    public required Label text;

    int shown;

    public override void OnModelUpdated()
    {
        panel.Active = Model is { Status: MinigameStatus.FIGHTING, Moment.TimeLeft: not null };
        if (!panel.Active || (int)MathF.Ceiling(Model.Moment.TimeLeft!.Value) is var left && left == shown)
            return;
        shown = left;
        text.Text = $"{left / 60}:{left % 60:00}";
        text.Tint = left <= Last ? Skin.Sun : Colour.White;
        if (left <= Last)
            Sequence.Run(panel, Step.Punch(panel, .14f, .4f));
    }

    protected override void OnModelChanged(MinigameModel? oldModel, MinigameModel newModel)
    {
        shown = -1;
        base.OnModelChanged(oldModel, newModel);
    }
}
