using Tarnhook.Gear.Packs;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Rewards;

/// <inheritdoc cref="BoosterSummaryState"/>
public sealed class BoosterSummaryMainView : BaseMainView<BoosterSummaryModel>
{
    public required BoosterSummaryElement summary;
    public required TkButton claimAllButton;

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(claimAllButton.OnClick, CloseButtonClicked.Invoke);
    }
}

static class BoosterSummaryWindowLayout
{
    [Window(typeof(BoosterSummaryState))]
    public static readonly Template<BoosterSummaryMainView> Window = new(
        "rewards/summary",
        ui =>
        {
            var water = ui.Picture(Fill, "ui/underwater");
            (water.Mode, water.Keep, water.Tint) = (PictureMode.Cover, true, Colour.Hex("#3D7A92"));
            var all = Winnings.Ground(ui, hasMoney: false).Child(Fill, "Summary");
            var done = all.Button(Bottom(96).Wide(420).Up(40), Skin.Gold, "packs.done").AsMain();
            return new() { summary = BoosterSummaryLayout.Build(all, done), claimAllButton = done };
        }
    )
    {
        Open = Examples.Window<BoosterSummaryState, BoosterSummaryModel>(game =>
            new(game.RewardManager.Create(game.Reward()).Parts)
        ),
    };
}
