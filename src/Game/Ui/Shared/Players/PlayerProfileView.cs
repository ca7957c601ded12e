using System.Globalization;
using Tarnhook.Player;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

public sealed class PlayerProfileViewModel : IModel
{
    public UpdatableModel<string> Name { get; } = new("");
    public UpdatableModel<string> Level { get; } = new("");

    /// <summary>"on" for the player who sits here.</summary>
    public UpdatableModel<string> IsMeState { get; } = new(TarnhookStateSwitch.Off);
}

/// <summary>Who somebody is, in one row. A layout leaves out what it has no room for.</summary>
public sealed class PlayerProfileView : BaseView<PlayerProfileViewModel>
{
    public Label? name;
    public Label? level;
    public PlayerAvatarView? avatar;

    [States("on", "off")]
    public TarnhookStateSwitch? isMeStateSwitch;

    /// <summary>Picture, level and name: <c>player = row.Put(PlayerProfileView.Row, Fill)</c>.</summary>
    public static readonly Template<PlayerProfileView> Row = new(
        "profile/row",
        ui =>
        {
            ui.Place(Centre(520, 84));
            var avatar = ui.Put(PlayerAvatarView.Element, Left(84));
            var name = ui.Text(Fill.Inset(100, 0, 10, 0), Skin.Text.Value.Sized(34).ToLeft);
            return new()
            {
                avatar = avatar,
                level = ui.Badge(Spot(0, 0, 32, 32).Along(56)),
                name = name,
                isMeStateSwitch = ui.Switch("on", "off")
                    .Change(
                        name,
                        n => n.Style,
                        (n, style) => n.Style = style,
                        null,
                        name.Style,
                        ("on", name.Style.In(Skin.Sun))
                    ),
            };
        }
    )
    {
        Example = view =>
            view.Setup(
                new()
                {
                    Name = { Value = "Silver Otter" },
                    Level = { Value = "12" },
                    IsMeState = { Value = "on" },
                }
            ),
    };

    protected override void SetupObserver()
    {
        base.SetupObserver();
        if (name.Live is { } nameLabel)
            ModelObserver.Observe(Model.Name, value => nameLabel.Text = Label.Escape(value));
        if (level.Live is { } levelLabel)
            ModelObserver.Observe(Model.Level, value => levelLabel.Text = value);
        if (isMeStateSwitch.Live is { } isMe)
            ModelObserver.Observe(Model.IsMeState, isMe.ChangeState);
    }
}

/// <inheritdoc cref="PlayerProfileView"/>
public sealed class PlayerProfileController
    : BaseViewModelController<PlayerProfileView, PlayerProfileModel, PlayerProfileViewModel, TarnhookContext>
{
    readonly PlayerAvatarController playerAvatarController = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        // The own picture follows the player, whatever copy of his profile the row was given.
        if (View.avatar.Live is { } avatar)
            SetupChild(
                playerAvatarController,
                avatar,
                Model.IsCurrentPlayer ? Context.Game.PlayerManager.Player.Profile : Model
            );
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Model,
            () =>
            {
                ViewModel.Name.Value = Model.Name;
                ViewModel.Level.Value = Model.Level.ToString(CultureInfo.CurrentCulture);
                ViewModel.IsMeState.Value = TarnhookStateSwitch.Get(Model.IsCurrentPlayer);
            }
        );
    }
}
