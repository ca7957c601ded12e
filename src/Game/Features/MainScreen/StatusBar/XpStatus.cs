using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using Tarnhook.Ui.Tweens;

namespace Tarnhook.Features.MainScreen;

/// <summary>The experience that the player has, and what the next level needs.</summary>
/// <param name="Max">None at the highest level.</param>
public readonly record struct XpStatus(int Min, int? Max)
{
    /// <summary>Some servers leave a level waiting until the player has seen it.</summary>
    public float Progress => Max is > 0 and var most ? Math.Min(1, (float)Min / most) : 1;
}

public sealed class XpStatusViewModel : UpdatableModel
{
    public int Level { get; set; }
    public XpStatus XpProgress { get; set; }
}

public sealed class XpStatusView : BaseUpdatableView<XpStatusViewModel>
{
    const float FillTime = .7f;

    Sequence? filling;
    XpStatus? shown;
    public Bar? xpProgressBar;
    public Label? levelText;
    public Label? xpText;

    /// <summary>Stars that fly into the bar from the middle of the window.</summary>
    public GainExpAnimation? gainAnimation;

    public override void OnModelUpdated()
    {
        if (levelText is not null)
            levelText.Text = Model.Level.ToString(CultureInfo.InvariantCulture);
        if (xpText is not null)
            xpText.Text = Model.XpProgress is (var min, { } max)
                ? Phrasel.Values.XpConverter.Convert(string.Create(CultureInfo.CurrentCulture, $"{min:N0} / {max:N0}"))
                : Phrasel.GetPhrasel("mainScreen.highestLevel");
        ShowProgress();
    }

    /// <summary>What has come while the player was away is shown to him when he is back.</summary>
    protected override void WhenEnabled()
    {
        base.WhenEnabled();
        ShowProgress();
    }

    void ShowProgress()
    {
        if (!this.Running || Model is null || shown == Model.XpProgress)
            return;
        var wait = ShowGain(Model.XpProgress);
        if (xpProgressBar is not { } bar)
            return;
        // A new level begins with an empty bar.
        var from = bar.Value < Model.XpProgress.Progress ? bar.Value : 0;
        filling.Live?.Kill();
        filling = Sequence.Run(
            bar,
            Step.Wait(wait),
            Step.Call(() =>
            {
                if (wait > 0)
                    Sound.PlaySoundEffect(SoundName.LEVEL_UP_COUNTER);
            }),
            Step.Value(from, Model.XpProgress.Progress, FillTime, v => bar.Value = v, Curve.OutExpo)
        );
    }

    /// <returns>Seconds until the first star is there.</returns>
    float ShowGain(XpStatus now)
    {
        var before = shown;
        shown = now;
        // What was over at the last level counts as well.
        var gain = before is not { } last ? 0 : now.Min - last.Min + (now.Max == last.Max ? 0 : last.Max ?? 0);
        if (gain <= 0 || gainAnimation.Live is not { } stars)
            return 0;
        var options = LiveContent.GetExpAnimationOptions(gain);
        stars.Node.WorldPosition = this.Above<BaseWindow>()?.Node.WorldPosition ?? stars.Node.WorldPosition;
        MainThread.Forget(stars.Run(new Dictionary<string, object> { ["options"] = options }));
        return options.StartMoveTime;
    }
}

/// <summary>Follows the player's experience from level to level.</summary>
public sealed class XpStatusController
    : BaseViewModelController<XpStatusView, PlayerModel, XpStatusViewModel, StatusBarContext>
{
    protected override XpStatusViewModel CreateViewModel()
    {
        var viewModel = new XpStatusViewModel();
        Fill(viewModel);
        return viewModel;
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.Resources.Experience, Refresh);
        // After a new level the player may have just as much experience as before.
        ModelObserver.Observe(Model, Refresh);
    }

    void Refresh()
    {
        Fill(ViewModel);
        ViewModel.NotifyChanged();
    }

    void Fill(XpStatusViewModel viewModel)
    {
        var level = Model.Profile.Level;
        viewModel.Level = level;
        viewModel.XpProgress = new(Model.Resources.Experience.Amount, LiveContent.GetLevel(level + 1)?.ExpNeeded);
    }
}
