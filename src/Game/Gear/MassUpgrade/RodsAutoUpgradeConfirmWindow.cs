using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <summary>
/// What the better rods will be able to do, before any other is used up. It answers true when they are to be merged.
/// </summary>
public sealed class RodsAutoUpgradeConfirmState
    : BaseWindowState<
        RodsAutoUpgradeConfirmState,
        RodsAutoUpgradeConfirmController,
        RodsAutoUpgradeConfirmView,
        RodMassAutoUpgradeModel,
        GearContext
    >,
        IPopup;

/// <inheritdoc cref="RodsAutoUpgradeConfirmState"/>
public sealed class RodsAutoUpgradeConfirmController
    : BaseMainController<RodsAutoUpgradeConfirmView, RodMassAutoUpgradeModel, GearContext>
{
    public override void Setup(RodMassAutoUpgradeModel model)
    {
        Result = false;
        base.Setup(model);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.OnConfirmButtonClicked,
            () =>
            {
                Result = true;
                Context.GoBackToPreviousState();
            }
        );
    }
}

/// <inheritdoc cref="RodsAutoUpgradeConfirmState"/>
public sealed class RodsAutoUpgradeConfirmView : TkMainView<RodMassAutoUpgradeModel>
{
    public required Label usedUpText;
    public required ViewContainer buttonsViewContainer;
    public required TkButton confirmButton;

    public OrderedDelegate OnConfirmButtonClicked { get; } = new();

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(confirmButton.OnClick, OnConfirmButtonClicked.Invoke);
    }

    protected override void OnModelChanged(RodMassAutoUpgradeModel? oldModel, RodMassAutoUpgradeModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var chosen = newModel.ChosenLevels.ToList();
        usedUpText.Text = Phrasel.GetPhrasel(
            "rods_auto_upgrade_used_up",
            chosen.Sum(level => level.AmountFrom - level.AmountTo)
        );
        buttonsViewContainer.Setup(
            new TkUniformListAdapter<RodMassAutoUpgradeRodLevelModel>(BetterRodsElement.Line, chosen)
        );
    }

    [Window(typeof(RodsAutoUpgradeConfirmState), Size = WindowSize.POPUP)]
    public static readonly Template<RodsAutoUpgradeConfirmView> Window = new(
        "gear/merge-confirm",
        ui =>
        {
            var popup = ui.QuestionWindow(Centre(860, 720), "rods_auto_upgrade_sure");
            return new()
            {
                closeButton = popup.Close,
                buttonsViewContainer = popup.List(Fill.Inset(50, 84, 50, 206), Flow.Down(10).InMiddle()),
                usedUpText = popup.Text(Bottom(44).Inset(50, 0, 50, 0).Up(152), Skin.Text.Value.Sized(32)),
                confirmButton = popup.FootButton(Skin.Green, "rods_auto_upgrade_merge", "up").AsMain(),
            };
        }
    )
    {
        Open = Examples.Window<RodsAutoUpgradeConfirmState, RodMassAutoUpgradeModel>(game =>
        {
            var model = new RodMassAutoUpgradeModel(game.FisheryManager.GetFishery("lake")!, 3);
            var rod = game.PlayerManager.Player.Backpack.Rods.First().ContentItem;
            foreach (int level in (int[])[1, 2])
            {
                model.TryGetLevelModel(level)!.Growth = RodGrowth.Between(rod.GetLevel(level), rod.GetLevel(level + 1));
                model.UpdateLevel(level, level + 1, 12 - 2 * level, 6 - level);
            }
            model.SelectLevels(all: true);
            return model;
        }),
    };
}

/// <summary>How many better rods there will be of a level, and what each of them gains.</summary>
public sealed class BetterRodsElement : BaseElement<RodMassAutoUpgradeRodLevelModel>
{
    public required Label amount;
    public required List<Picture> stars;
    public required Label gains;

    protected override void OnModelChanged(
        RodMassAutoUpgradeRodLevelModel? oldModel,
        RodMassAutoUpgradeRodLevelModel newModel
    )
    {
        base.OnModelChanged(oldModel, newModel);
        amount.Text = $"{newModel.AmountTo}";
        foreach (var (i, star) in stars.Index())
            star.Node.Active = i < newModel.LevelTo;
        gains.Text = string.Join(
            '\n',
            newModel.Growth.Select(each => each.Gain).Append(Phrasel.GetPhrasel("rodUpgrade.more"))
        );
    }

    public static readonly Template<BetterRodsElement> Line = new(
        "gear/merge-line",
        ui =>
        {
            ui.Place(Centre(760, 136));
            var line = ui.Panel(Fill, Skin.Well);
            return new()
            {
                amount = line.Text(
                    Left(230).High(90).Along(20).Up(18),
                    Skin.Text.Title.Sized(72).In(Skin.Green.Light).Edged()
                ),
                stars = StarsBelow(line, Left(230).High(34).Along(20).Up(-42)),
                gains = line.Text(Fill.Inset(280, 8, 20, 8), Skin.Text.Value.Sized(30).ToLeft),
            };
        }
    );

    /// <summary>In the middle of their place.</summary>
    static List<Picture> StarsBelow(INode ui, At at)
    {
        var line = ui.Child(at, "Stars");
        line.Add(
            new HorizontalGroup
            {
                Spacing = 2,
                Align = new(.5f, .5f),
                ControlWidth = true,
                ControlHeight = true,
            }
        );
        return RodAtLength.StarsIn(line, 30);
    }
}
