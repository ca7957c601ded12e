using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Boats;

/// <summary>What can be built next: the player chooses a part, sees it on the boat, and builds it.</summary>
public sealed class BoatPartsController : BaseController<BoatPartsView, BoatHubModel, BoatContext>
{
    int shownLevel;

    FisheryPowerBoatUpgradeModel Upgrade => Model.FisheryPowerModel.BoatUpgradeAvailability;

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Upgrade, Show);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.upgradeButton.OnClick, Build);
    }

    /// <summary>
    /// The first one is chosen already: a press is enough for who doesn't mind. Whoever has chosen keeps it when news come.
    /// </summary>
    void Show()
    {
        var parts = Upgrade.HasUpgrade ? Upgrade.GetBoatLevelContent(Upgrade.BoatUpgradeLevel)!.Parts : [];
        if (parts.All(part => part.Id != Model.SelectedPart.Value))
            Model.SelectedPart.Value = parts.Count > 0 ? parts[0].Id : "";
        if (shownLevel > 0 && shownLevel != Upgrade.BoatUpgradeLevel)
            View.upgradeButton.BeginAnew();
        shownLevel = Upgrade.BoatUpgradeLevel;
        View.Show(parts.Count > 1 ? parts : [], Model.SelectedPart, Upgrade.RequiredFisheryPower);
    }

    async Task Build()
    {
        var part = Model.SelectedPart.Value;
        int level = Upgrade.BoatUpgradeLevel;
        await Context.Game.FisheryPowerManager.SendUpgradeResponse(
            Model.FisheryId,
            level,
            part.Length > 0 ? part : null
        );
        Sound.PlaySoundEffect(SoundName.LURE_UPGRADE);
        Model.FisheryPowerModel.ClearUpgrade(level);
    }
}

/// <inheritdoc cref="BoatPartsController"/>
public sealed class BoatPartsView : BaseView<BoatHubModel>
{
    /// <summary>Two beside each other; more scroll.</summary>
    public required ViewContainer partsContainer;
    public required TkButton upgradeButton;

    /// <summary>The step that has brought it.</summary>
    public required Label levelText;

    public static readonly Template<BoatPartsView> Element = new(
        "boats/parts",
        ui =>
        {
            ui.Place(Centre(690, 258));
            // Not the main one: what is built stays for good, and who has claimed a reward by keyboard may press once more.
            var build = ui.Button(Bottom(112), Skin.Gold, "boats.build");
            return new()
            {
                // The edge of the chosen one reaches over it.
                partsContainer = ui.List(Top(138).Inset(-6, -6, -6, 0), Flow.Right(16, new(6, 0, 6, 0))),
                upgradeButton = build,
                levelText = build.Text(Bottom(34).Up(9), Skin.Text.Small.Sized(24).Edged()),
            };
        }
    );

    /// <param name="parts">Without a choice there are no cards.</param>
    /// <param name="power">The step that has brought the upgrade.</param>
    public void Show(IReadOnlyList<BoatPartContentModel> parts, UpdatableModel<string> selected, int power)
    {
        levelText.Text = Phrasel.GetPhrasel(parts.Count > 1 ? "boats.build.choose" : "boats.build.for", power);
        partsContainer.Setup(
            new TkUniformListAdapter<BoatPartOptionModel>(
                BoatPartOptionView.Card,
                parts.Select(part => new BoatPartOptionModel(part, selected))
            )
        );
    }
}

public sealed record BoatPartOptionModel(BoatPartContentModel Content, UpdatableModel<string> Selected) : IModel;

/// <summary>A part that could be built.</summary>
public sealed class BoatPartOptionView : BaseElement<BoatPartOptionModel>
{
    public required TkButton button;
    public required LoadableImage icon;
    public required PhraselText nameText;

    [States("on", "off")]
    public required TarnhookStateSwitch isSelectedState;

    static readonly PanelLook Plain = Skin.Sheet with { Radius = 20 };

    public static readonly Template<BoatPartOptionView> Card = new(
        "boats/part",
        ui =>
        {
            ui.Place(Centre(337, 126));
            var tile = ui.Tile(Fill, Plain);
            return new()
            {
                button = tile,
                icon = tile.Image(Left(132).Inset(12, 12, 0, 12)),
                nameText = tile.Phrase(Fill.Inset(152, 8, 12, 8), Skin.Text.OnPaper with { Bold = true, Size = 32 }),
                isSelectedState = tile.GoldenEdge(Plain),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => Model.Selected.Value = Model.Content.Id);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.Selected, id => isSelectedState.Show(id == Model.Content.Id));
    }

    protected override void OnModelChanged(BoatPartOptionModel? oldModel, BoatPartOptionModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        icon.Setup(newModel.Content.Icon?.ToDefaultEntry());
        nameText.Setup("boats.part." + newModel.Content.Id);
    }
}
