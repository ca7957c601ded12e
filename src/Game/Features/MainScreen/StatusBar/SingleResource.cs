using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Features.MainScreen;

public sealed class SingleResourceViewModel : UpdatableModel
{
    public int Amount { get; set; }

    /// <summary>The path of its picture.</summary>
    public string Icon { get; set; } = "";
}

/// <summary>One resource: its picture and how much there is. A change counts up or down before the player's eyes.</summary>
public sealed class SingleResourceView : BaseUpdatableView<SingleResourceViewModel>
{
    const float CountTime = .7f;

    Sequence? counting;
    int? shown;

    public required Pill Pill { get; init; }

    public override void OnModelUpdated()
    {
        if (Pill.Icon.Art is null && Model.Icon.Length > 0 && AssetFiles.Load<Art>(Model.Icon) is { } art)
        {
            Pill.Icon.Art = art;
            Node.Lifetime.Register(() => AssetFiles.Release(art));
        }
        if (shown == Model.Amount)
            return;
        var from = shown;
        shown = Model.Amount;
        counting.Live?.Kill();
        if (from is not { } before || !this.Running)
            Show(Model.Amount);
        else
            counting = Sequence.Run(
                Node,
                Step.Value(
                    0,
                    1,
                    CountTime,
                    t => Show(before + (int)MathF.Round((Model.Amount - before) * t)),
                    Curve.OutExpo
                )
            );
    }

    void Show(int amount) => Pill.Value.Text = amount.ToString("N0", CultureInfo.CurrentCulture);
}

/// <summary>Follows one entry of the wallet.</summary>
public sealed class SingleResourceStatusController
    : BaseViewModelController<SingleResourceView, ResourceModel, SingleResourceViewModel, StatusBarContext>
{
    protected override SingleResourceViewModel CreateViewModel() =>
        new()
        {
            Amount = Model.Amount,
            Icon = LiveContent.GetResourcePackElement(Model.Id)?.SmallIcon?.DefaultModel.Path ?? "",
        };

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, OnAmountChanged);
    }

    void OnAmountChanged()
    {
        ViewModel.Amount = Model.Amount;
        ViewModel.NotifyChanged();
    }
}
