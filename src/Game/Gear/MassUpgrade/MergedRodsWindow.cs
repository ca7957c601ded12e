using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Gear;

/// <param name="Made">At least one.</param>
public sealed record MergedRodsModel(IReadOnlyList<RodModel> Made) : IModel
{
    public RodModel Best => Made.OrderByDescending(rod => rod.Level).ThenByDescending(rod => rod.RarityRank).First();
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
    public required RodOnShow rod;
    public required ViewContainer strengths;
    public required Label amount;
    public required TkButton doneButton;
    public required Particles sparks;

    protected override void OnModelChanged(MergedRodsModel? oldModel, MergedRodsModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        var best = newModel.Best;
        rod.Show(best);
        amount.Text = Phrasel.GetPhrasel("rods_auto_upgrade_done", newModel.Made.Count);
        strengths.Setup(
            new RodPropertiesAdapter(StrengthElement.Row, RodPropertiesAdapter.GetProperties(best, canUpgrade: false))
        );
    }

    public void Shine()
    {
        Sound.PlaySoundEffect(SoundName.LEVEL_UP);
        sparks.Play();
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
            var popup = ui.PopupWindow(Centre(1100, 860), face: Ground.Wood);
            popup.Rays(Centre(1300, 1300).Up(170), Skin.Sun with { A = .45f });
            var rod = RodOnShow.Build(popup);
            var sheet = popup.Panel(Fill.Inset(230, 372, 230, 178), Skin.Sheet);
            return new()
            {
                closeButton = popup.Close,
                rod = rod,
                sparks = popup.Child(Centre(10, 10).Up(170), "Sparks").Add(CardUpgradeLayout.Sparks()),
                strengths = sheet.List(Fill.Inset(40, 16, 40, 16), Flow.Down(2, new(0, 6, 0, 6))),
                amount = popup.Text(Bottom(46).Inset(40, 0, 40, 0).Up(112), Skin.Text.Value.Sized(34).Edged()),
                doneButton = popup.FootButton(Skin.Gold, "packs.done").AsMain(),
            };
        }
    )
    {
        Open = Examples.Window<MergedRodsState, MergedRodsModel>(game =>
            new([.. game.PlayerManager.Player.Backpack.Rods.Take(3)])
        ),
    };
}
