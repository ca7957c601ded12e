using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fight;

/// <summary>Everything that comes along into the fight, while the player waits for a bite.</summary>
public sealed class MinigameUseEffectPanel : BaseUpdatableView<MinigameUseEffectPanelModel>
{
    const int Most = 13;
    const float Row = 52;

    /// <summary>Ends where the score of a match begins.</summary>
    const float Width = 344;
    const float SlideTime = .35f;

    readonly List<EffectRow> rows = [];
    public required Node content;

    sealed record EffectRow(Node Node, LoadableImage Icon, Label Name, Label Value);

    public static readonly Template<MinigameUseEffectPanel> Element = new(
        "fight/effects",
        ui =>
        {
            ui.Place(Centre(Width, Most * Row));
            return new() { content = ui.Child(Fill, "Content") };
        }
    );

    public override void OnModelUpdated()
    {
        foreach (var (place, effect) in Model.Effects.Take(Most).Index())
        {
            if (rows.Count == place)
                rows.Add(Build(place));
            var row = rows[place];
            row.Icon.Setup(effect.Icon?.ToDefaultEntry());
            (row.Name.Text, row.Value.Text) = (effect.Name, effect.Value);
        }
        foreach (var (place, row) in rows.Index())
            row.Node.Active = place < Model.Effects.Count;
    }

    /// <summary>Comes in from the side.</summary>
    protected override void OnModelChanged(MinigameUseEffectPanelModel? oldModel, MinigameUseEffectPanelModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        content.AnchoredPosition = new(-Width - 40, 0);
        Sequence.Run(content, Step.Anchored(content, default, SlideTime, Curve.OutExpo));
    }

    EffectRow Build(int place)
    {
        var row = content.Panel(Top(Row - 6).Up(-place * Row), Skin.Small).Node;
        return new(
            row,
            row.Image(Left(34).High(34).Along(14)),
            row.Text(Fill.Inset(58, 0, 104, 0), Skin.Text.Value.Sized(26).ToLeft),
            row.Text(Right(90).Inset(0, 0, 16, 0), Skin.Text.Value.Sized(28).ToRight.In(Skin.Sun))
        );
    }
}

/// <summary>The same beside the fight.</summary>
[FightPanel(FightPlace.Left, FightStage.Waiting)]
sealed class EffectsFightPanel
    : FightPanel<
        MinigameUseEffectPanel,
        MinigameUseEffectPanelModel,
        MinigameUseEffectPanelModel,
        MinigameUseEffectPanelController,
        TarnhookContext
    >
{
    protected override Template<MinigameUseEffectPanel> Template => MinigameUseEffectPanel.Element;

    protected override MinigameUseEffectPanelModel? ModelOf(MinigameModel fight) =>
        fight is { EffectPanelActive: true, EffectPanelModel: { Effects.Count: > 0 } effects } ? effects : null;
}

/// <inheritdoc cref="MinigameUseEffectPanel"/>
public sealed class MinigameUseEffectPanelController
    : BaseController<MinigameUseEffectPanel, MinigameUseEffectPanelModel, TarnhookContext>;
