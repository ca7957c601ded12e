using System.Globalization;
using Tarnhook.Content;
using Tarnhook.Player;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

public sealed class PlayerProfileViewModel : IModel
{
    public UpdatableModel<string> Name { get; } = new("");
    public UpdatableModel<ILoadEntry?> Flag { get; } = new(null);
    public UpdatableModel<string> Level { get; } = new("");

    /// <summary>His trophies from duels; empty while he has none.</summary>
    public UpdatableModel<string> Elo { get; } = new("");

    /// <summary>"on" for the player who sits here.</summary>
    public UpdatableModel<string> IsMeState { get; } = new(TarnhookStateSwitch.Off);
}

/// <summary>Who somebody is, in one row. A layout leaves out what it has no room for.</summary>
public sealed class PlayerProfileView : BaseView<PlayerProfileViewModel>
{
    public Label? name;
    public LoadableImage? flag;
    public Label? level;

    /// <summary>With whatever it stands on, which is its parent.</summary>
    public Label? elo;
    public PowerScoreView? powerScore;
    public PlayerAvatarView? avatar;
    public SimpleClanView? clan;

    [States("on", "off")]
    public TarnhookStateSwitch? isMeStateSwitch;
    public Node? levelContainer;

    /// <summary>Picture, level, name, flag and clan: <c>player = row.Put(PlayerProfileView.Row, Fill)</c>.</summary>
    public static readonly Template<PlayerProfileView> Row = new("profile/row", ui => BuildRow(ui, isEdged: false))
    {
        Example = view =>
            view.Setup(
                new()
                {
                    Name = { Value = "Silver Otter" },
                    Flag = { Value = LoadEntry.CreateFromResource("resources/flags/no") },
                    Level = { Value = "12" },
                    IsMeState = { Value = "on" },
                }
            ),
    };

    /// <summary>The same where no panel lies behind it.</summary>
    public static readonly Template<PlayerProfileView> EdgedRow = new(
        "profile/edged-row",
        ui => BuildRow(ui, isEdged: true)
    );

    static PlayerProfileView BuildRow(Node ui, bool isEdged)
    {
        ui.Place(Centre(520, 84));
        var style = Skin.Text.Value.Sized(34).ToLeft;
        var avatar = ui.Put(PlayerAvatarView.Element, Left(84));
        var name = ui.Text(Fill.Inset(100, 2, 10, 32), isEdged ? style.Edged() : style);
        var level = ui.Level(Spot(0, 0, 36, 40).Along(54).Up(-4));
        var clan = ui.Put(SimpleClanView.Element, Bottom(32).Inset(148, 0, 10, 0).Up(3));
        if (isEdged)
            clan.nameText!.Style = clan.nameText.Style.Edged();
        return new()
        {
            avatar = avatar,
            level = level,
            levelContainer = level.Node.Parent,
            name = name,
            flag = ui.Image(Spot(0, 0, 38, 26).Inset(102, 0, 0, 6), "Flag"),
            clan = clan,
            isMeStateSwitch = ui.Switch("on", "off")
                .Change(
                    name,
                    n => n.Style,
                    (n, look) => n.Style = look,
                    null,
                    name.Style,
                    ("on", name.Style.In(Skin.Sun))
                ),
        };
    }

    public void SetLevelActive(bool isActive)
    {
        if (levelContainer is { } container)
            container.Active = isActive;
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        if (flag.Live is { } flagImage)
            ModelObserver.Observe(Model.Flag, flagImage.Setup);
        if (elo.Live is { } eloLabel)
            ModelObserver.Observe(
                Model.Elo,
                value =>
                {
                    eloLabel.Text = value;
                    eloLabel.Node.Parent!.Active = value.Length > 0;
                }
            );
        if (name.Live is { } nameLabel)
            ModelObserver.Observe(Model.Name, value => nameLabel.Text = Label.Escape(value));
        if (level.Live is { } levelLabel)
            ModelObserver.Observe(Model.Level, value => levelLabel.Text = value);
        if (isMeStateSwitch.Live is { } isMe)
            ModelObserver.Observe(Model.IsMeState, isMe.ChangeState);
    }
}

/// <inheritdoc cref="PlayerProfileView"/>
/// <param name="isInCompetitionMode">There the design may hide how strong somebody is.</param>
public sealed class PlayerProfileController(bool isInCompetitionMode)
    : BaseViewModelController<PlayerProfileView, PlayerProfileModel, PlayerProfileViewModel, PlayerProfileContext>
{
    readonly PlayerAvatarController playerAvatarController = new();
    readonly SimpleClanController simpleClanController = new();
    readonly PowerScoreController powerScoreController = new();

    public PlayerProfileController()
        : this(false) { }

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
        if (View.clan.Live is { } clan)
            SetupChild(simpleClanController, clan, Model);
        if (View.powerScore.Live is not { } powerScore)
            return;
        var isHidden =
            !Model.IsPowerScoreEnabled || isInCompetitionMode && LiveContent.Settings.HidePowerScoreInCompetition;
        powerScore.Node.Active = !isHidden;
        if (isHidden)
            return;
        SetupChild(powerScoreController, powerScore, Model.PowerScoreModel);
        // It opens what the player's own power is made of. Of others a press tells what their row or card tells.
        (powerScore.Get<CanvasGroup>() ?? powerScore.Node.Add(new CanvasGroup())).BlocksPointer = Model.IsCurrentPlayer;
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Model,
            () =>
            {
                ViewModel.Name.Value = Model.Name;
                ViewModel.Flag.Value = Model.FlagBundle?.ToDefaultEntry();
                ViewModel.Level.Value = Model.Level.ToString(CultureInfo.CurrentCulture);
                ViewModel.Elo.Value = Model.Trophies > 0 ? $"{Model.Trophies:N0}" : "";
                ViewModel.IsMeState.Value = TarnhookStateSwitch.Get(Model.IsCurrentPlayer);
            }
        );
    }
}
