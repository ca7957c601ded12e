using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.MainScreen;

/// <summary>The experience that the player has, and what the next level needs.</summary>
public readonly record struct XpStatus(int Min, int Max)
{
    public float Progress => Max > 0 ? (float)Min / Max : 1;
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
    public Bar? xpProgressBar;
    public Label? levelText;
    public Label? xpText;

    public override void OnModelUpdated()
    {
        var (min, max) = Model.XpProgress;
        if (levelText is not null)
            levelText.Text = Model.Level.ToString(CultureInfo.InvariantCulture);
        if (xpText is not null)
            // Experience that is enough for the next level stays only where there is none.
            xpText.Text =
                min < max
                    ? Phrasel.Values.XpConverter.Convert(
                        string.Create(CultureInfo.CurrentCulture, $"{min:N0} / {max:N0}")
                    )
                    : Phrasel.GetPhrasel("mainScreen.highestLevel");
        if (xpProgressBar is not { } bar || bar.Value == Model.XpProgress.Progress)
            return;
        // A new level begins with an empty bar.
        var from = bar.Value < Model.XpProgress.Progress && this.Running ? bar.Value : 0;
        filling.Live?.Kill();
        filling = Sequence.Run(
            bar,
            Step.Value(from, Model.XpProgress.Progress, FillTime, v => bar.Value = v, Curve.OutExpo)
        );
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
        ModelObserver.Observe(
            Model.Resources.Experience,
            () =>
            {
                Fill(ViewModel);
                ViewModel.NotifyChanged();
            }
        );
    }

    void Fill(XpStatusViewModel viewModel)
    {
        var level = Model.Profile.Level;
        viewModel.Level = level;
        viewModel.XpProgress = new(
            Model.Resources.Experience.Amount,
            LiveContent.GetLevel(level + 1)?.ExpNeeded ?? Model.Resources.Experience.Amount
        );
    }
}
