using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <param name="Made">At least one.</param>
/// <param name="Rods">All of that water.</param>
/// <param name="Lures">Those that the player fishes with there.</param>
/// <param name="UsedBefore">The rod that he fished with until now.</param>
public sealed record MergedRodsModel(
    IReadOnlyList<RodModel> Made,
    IReadOnlyList<RodModel> Rods,
    IReadOnlyList<LureModel> Lures,
    RodModel? UsedBefore
) : IModel
{
    /// <summary>The one to fish with from now on, or else the one with most stars.</summary>
    public RodModel Best =>
        Made.OrderByDescending(rod => rod == UsedNow)
            .ThenByDescending(rod => rod.Level)
            .ThenByDescending(rod => rod.RarityRank)
            .First();

    RodModel? UsedNow => RodComparison.InUse(Rods, Lures);

    /// <summary>What it is for, seen from the rod that the player knows.</summary>
    public string News =>
        UsedBefore is not null && Best == UsedNow
            ? Phrasel.GetPhrasel(
                "gear.thanBefore",
                RodComparison.WhyInsteadOf(UsedBefore, Best, Best.AvailableAssignedLures)
            )
        : Best.HasAvailableLureAssigned ? Phrasel.GetPhrasel("gear.inUse", Best.AvailableAssignedLures.Count)
        : UsedBefore is null ? ""
        : Phrasel.GetPhrasel(
            RodComparison.Compare(Best, Rods, Lures) switch
            {
                > 0 => "gear.better",
                0 => "gear.same",
                null => "gear.otherwise",
                _ => "gear.oldStays",
            }
        );
}

/// <summary>What spare rods have become: the best of the new ones, with what it is good at now.</summary>
public sealed class MergedRodsState
    : BaseWindowState<MergedRodsState, MergedRodsController, MergedRodsView, MergedRodsModel, GearContext>,
        IPopup;

/// <inheritdoc cref="MergedRodsState"/>
public sealed class MergedRodsController : BaseMainController<MergedRodsView, MergedRodsModel, GearContext>
{
    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.doneButton.OnClick, Context.GoBackToPreviousState);
    }

    protected override void OnFirstResumeState()
    {
        base.OnFirstResumeState();
        View.Shine();
    }
}

/// <inheritdoc cref="MergedRodsState"/>
public sealed class MergedRodsView : TkMainView<MergedRodsModel>
{
    const float CountAfter = .4f;

    public required RodOnShow rod;

    /// <summary>The player fishes with it from now on.</summary>
    public required Node onLine;
    public required RodGrowthCounters counters;
    public required ViewContainer strengths;
    public required Label news;
    public required Label amount;
    public required TkButton doneButton;
    public required Particles sparks;

    protected override void OnModelChanged(MergedRodsModel? oldModel, MergedRodsModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var best = newModel.Best;
        rod.Show(best);
        onLine.Active = best.IsOnLine;
        news.Text = newModel.News;
        amount.Text = Phrasel.GetPhrasel("rods_auto_upgrade_done", newModel.Made.Count);
        strengths.Setup(
            new RodPropertiesAdapter(
                StrengthElement.Row,
                RodPropertiesAdapter.GetProperties(best, canUpgrade: false).Take(best.Level)
            )
        );
    }

    public void Shine()
    {
        Sound.PlaySoundEffect(SoundName.LEVEL_UP);
        sparks.Play();
        counters.CountUp(RodGrowth.Between(Model.Best.PreviousLevel, Model.Best.CurrentLevel), CountAfter);
        Sequence.Run(
            rod.Picture,
            Step.Scale(rod.Picture, 1.14f, .16f, Curve.EaseOut),
            Step.Scale(rod.Picture, 1, .34f, Curve.OutBack)
        );
    }

    [Window(typeof(MergedRodsState), Size = WindowSize.POPUP)]
    public static readonly Template<MergedRodsView> Window = new(
        "gear/merged",
        ui =>
        {
            var popup = ui.PopupWindow(Centre(1100, 940), face: Ground.Wood);
            popup.Rays(Centre(1300, 1300).Up(210), Skin.Sun with { A = .45f });
            var rod = RodOnShow.Build(popup);
            var sheet = popup.Panel(Fill.Inset(50, 378, 50, 214), Skin.Sheet);
            var counter = Spot(0, 1, 388, 52);
            return new()
            {
                closeButton = popup.Close,
                rod = rod,
                sparks = popup.Child(Centre(10, 10).Up(210), "Sparks").Add(CardUpgradeLayout.Sparks()),
                onLine = OnLinePlate.Build(popup, Top(60).Wide(500).Along(170).Up(-296)),
                counters = RodGrowthCounters.Build(
                    sheet.Node,
                    counter.Inset(30, 36, 0, 0),
                    counter.Inset(30, 116, 0, 0)
                ),
                strengths = sheet.List(Right(580).Inset(0, 22, 14, 8), Flow.Down(2, new(0, 6, 0, 6))),
                news = popup.Text(Bottom(46).Inset(40, 0, 40, 0).Up(152), Skin.Text.Value.Sized(38).Edged()),
                amount = popup.Text(Bottom(40).Inset(40, 0, 40, 0).Up(112), Skin.Text.Value.Sized(30).Edged()),
                doneButton = popup.FootButton(Skin.Gold, "packs.done").AsMain(),
            };
        }
    )
    {
        Open = Examples.Window<MergedRodsState, MergedRodsModel>(game =>
        {
            var water = game.FisheryManager.CurrentFisheryModel!;
            List<RodModel> rods =
            [
                .. game.PlayerManager.Player.Backpack.GetRodsForExtendedGearId(water.ExtendedGearModel!.Id),
            ];
            return new(rods, rods, [.. water.AvailableLures], rods.Find(rod => !rod.IsOnLine));
        }),
    };
}
