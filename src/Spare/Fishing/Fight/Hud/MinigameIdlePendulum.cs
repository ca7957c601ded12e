using Tarnhook.Localization;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Fishing.Fight;

/// <summary>A needle that swings, to be stopped: the nearer to the middle, the more combo the fight begins with.</summary>
public sealed class MinigameIdlePendulum : BaseView<MinigameModel>
{
    const float Widest = 90;

    public required TkButton button;
    public required Node marker;
    public required Label comboValueText;

    readonly BasePendulumController needle = new();

    public OrderedDelegate<float> Finished { get; } = new();

    /// <summary>From −1 to 1.</summary>
    public float Progress => needle.Position;

    public float GetResultCombo()
    {
        var off = MathF.Abs(Progress);
        float full = Model.Content.PendulumMaxCombo,
            none = 1 - Model.Content.PendulumZeroCombo;
        return off < full ? 1
            : off > none || none == full ? 0
            : Math.Clamp((off - none) / (full - none), 0, 1);
    }

    protected override void RegisterEvents() => Listen(button.OnClick, Finish);

    protected override void OnModelChanged(MinigameModel? oldModel, MinigameModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        needle.isMoving = button.Interactable = true;
    }

    protected override void EachFrame()
    {
        if (!needle.isMoving)
            return;
        if (Model.MainFish.Fish is { } fish)
            needle.speed = Model.Content.GetPendulumButtonSpeed(fish.Rarity);
        needle.Update(Clock.Delta);
        marker.Euler = new(0, 0, Progress * Widest);
        comboValueText.Text = Phrasel.Values.PercentConverter.Convert((int)MathF.Ceiling(GetResultCombo() * 100));
        if (Keyboard.Down(KeyCode.Space))
            Finish();
    }

    void Finish()
    {
        if (!needle.isMoving)
            return;
        needle.isMoving = button.Interactable = false;
        Finished.Invoke(GetResultCombo());
    }
}
