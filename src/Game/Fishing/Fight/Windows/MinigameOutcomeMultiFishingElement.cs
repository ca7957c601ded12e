using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using Tarnhook.Ui.Switches;
using Tarnhook.Ui.Toolkit;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fight;

/// <summary>Leads through a catch of several fish: one hangs there, the others wait at the edge. A single one has no use for it.</summary>
public sealed class MinigameOutcomeMultiFishingElement : Component
{
    public required ViewContainer fishContainer;
    public required TkButton leftButton;
    public required TkButton rightButton;

    /// <summary>Which one of how many.</summary>
    public required Label resultText;

    /// <summary>An hour lets the player have more hooks.</summary>
    public required Node happyHour;
    readonly UpdatableModel<MinigameFishModel?> shown = new(null);
    List<MinigameFishModel> fish = [];

    /// <summary>The player wants to see this one.</summary>
    public OrderedDelegate<int> changeFish { get; } = new();

    /// <summary>The first one hangs there.</summary>
    public void Setup(IReadOnlyList<MinigameFishModel> all)
    {
        fish = [.. all];
        Node.Active = all.Count > 1;
        happyHour.Active = Game.Instance.MultiFishingManager.Model.HasHappyHourEffect;
        fishContainer.Setup(
            new TkUniformListAdapter<FishOfCatchModel>(
                FishOfCatchElement.Chip,
                all.Select(each => new FishOfCatchModel(each, shown))
            ).WithAction(chip => ((FishOfCatchElement)chip).Clicked = each => changeFish.Invoke(fish.IndexOf(each)))
        );
        UpdateResult(0);
    }

    public void UpdateResult(int index)
    {
        shown.Value = fish[index];
        resultText.Text = $"{index + 1}/{fish.Count}";
        leftButton.Node.Active = index > 0;
        rightButton.Node.Active = index < fish.Count - 1;
    }

    /// <param name="by">-1 for the one before; nothing happens at either end.</param>
    public void Turn(int by)
    {
        var index = fish.FindIndex(each => each == shown.Value) + by;
        if (index >= 0 && index < fish.Count)
            changeFish.Invoke(index);
    }

    /// <summary>At both sides of the hanging fish, and along the edge beside it.</summary>
    internal static MinigameOutcomeMultiFishingElement Build(Node ui)
    {
        var part = ui.Child(Left(880), "Several fish");
        var count = part.Panel(Spot(0, 1, 150, 60).Inset(24, 28, 0, 0), Skin.Small);
        count.Icon(Left(40).High(40).Along(14), "hook");
        return part.Add(
            new MinigameOutcomeMultiFishingElement
            {
                happyHour = count.Icon(Spot(1, 1, 44, 44).Inset(0, -14, -14, 0), "timer").Node,
                resultText = count.Text(Fill.Inset(54, 0, 14, 0), Skin.Text.Value.Sized(34)),
                fishContainer = part.PlainList(Left(150).Inset(24, 104, 0, 150), Flow.Down(14)),
                leftButton = part.RoundButton(Spot(0, .5f, 76, 76).Along(206), "back"),
                rightButton = part.RoundButton(Spot(0, .5f, 76, 76).Along(738), "right"),
            }
        );
    }
}

/// <param name="Shown">Which one of the catch hangs there.</param>
public sealed record FishOfCatchModel(MinigameFishModel Fish, UpdatableModel<MinigameFishModel?> Shown) : IModel;

/// <summary>One of several fish that were caught together: its picture, its weight, and whether there is more to say of it.</summary>
public sealed class FishOfCatchElement : BaseElement<FishOfCatchModel>
{
    public required LoadableImage picture;
    public required Label weightText;
    public required Node badge;
    public required TkButton button;

    [States("on", "off")]
    public required TarnhookStateSwitch isShownStateSwitch;

    public Action<MinigameFishModel>? Clicked { get; set; }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.OnClick, () => Clicked?.Invoke(Model.Fish));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Model.Shown,
            shown => isShownStateSwitch.ChangeState(TarnhookStateSwitch.Get(shown == Model.Fish))
        );
    }

    protected override void OnModelChanged(FishOfCatchModel? oldModel, FishOfCatchModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var fish = newModel.Fish;
        picture.Setup(fish.Fish?.SmallIcon?.ToDefaultEntry());
        weightText.Text = Phrasel.Values.WeightConverter.Convert(fish.Weight);
        badge.Active = fish.DreamFishing.Triggered || fish.FishBadges.Exists(each => each != FishBadge.NONE);
    }

    public static readonly Template<FishOfCatchElement> Chip = new(
        "fight/fish-of-catch",
        ui =>
        {
            ui.Place(Centre(150, 126));
            var tile = ui.Tile(Fill, Skin.Tile with { Radius = 24 });
            var shown = tile.ChosenRim();
            return new()
            {
                button = tile,
                picture = tile.Image(Fill.Inset(12, 8, 12, 42)),
                weightText = tile.Text(Bottom(38).Inset(8, 0, 8, 0).Up(6), Skin.Text.Value.Sized(27)),
                badge = tile.Medal(Spot(1, 1, 44, 44).Inset(0, -10, -10, 0), "star").Node.Parent!.Parent!,
                isShownStateSwitch = ui.Switch("on", "off").Show(shown, "on"),
            };
        }
    );
}
