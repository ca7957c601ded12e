using Tarnhook.Content;
using Tarnhook.Features.Vanity;
using Tarnhook.Player;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

public sealed class PlayerAvatarViewModel : IModel
{
    public UpdatableModel<IconModel?> Avatar { get; } = new(null);
    public UpdatableModel<IconModel?> Frame { get; } = new(null);

    /// <summary>A player without an id has no card.</summary>
    public UpdatableModel<bool> IsInteractable { get; } = new(true);
}

/// <summary>The picture of a player. A press on it opens his card.</summary>
public sealed class PlayerAvatarView : BaseView<PlayerAvatarViewModel>
{
    public required IconElementCanvas avatar;
    public IconElementCanvas? frame;
    public required TkButton button;
    public bool enableButton = true;

    /// <summary>It stands in something that is a button itself, or nobody shall look at cards there.</summary>
    public bool ignoreClick;

    public OrderedDelegate Clicked { get; } = new();

    public static readonly Template<PlayerAvatarView> Element = new(
        "profile/avatar",
        ui =>
        {
            ui.Place(Centre(96, 96));
            var button = ui.Button(Fill, Colour.White with { A = 0 });
            return new()
            {
                button = button,
                avatar = button.IconElement(Fill.Inset(7, 7, 7, 7)),
                frame = button.IconElement(Fill),
            };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(
            button.OnClick,
            () =>
            {
                if (!ignoreClick)
                    Clicked.Invoke();
            }
        );
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.Avatar, avatar.Setup);
        if (frame.Live is { } around)
            ModelObserver.Observe(Model.Frame, around.Setup);
        ModelObserver.Observe(
            Model.IsInteractable,
            // Else it is a picture, which makes no sound either.
            value => button.On = button.Interactable = value && enableButton && !ignoreClick
        );
    }
}

/// <inheritdoc cref="PlayerAvatarView"/>
public sealed class PlayerAvatarController
    : BaseViewModelController<PlayerAvatarView, PlayerProfileModel, PlayerAvatarViewModel, PlayerProfileContext>
{
    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Model,
            () =>
            {
                ViewModel.Frame.Value = Model.HasVanityAvatarFrame ? IconOf(Model.VanityItemAvatarFrame!) : null;
                ViewModel.IsInteractable.Value = Model.Id.Length > 0;
                ViewModel.Avatar.Value =
                    Model.UseFacebookAvatar
                        ? Context.Game.FacebookManager.GetAvatar(Model.FacebookUserId, Model.IsCurrentPlayer)
                    : Model.HasVanityAvatar ? IconOf(Model.VanityItemAvatar!)
                    : new IconModelHandler().Convert(Model.Avatar);
            }
        );
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.Clicked, () => Context.Game.PlayerManager.OpenPlayerCard(Model));
    }

    static IconModel IconOf(VanityItemContentModel item) => new IconModelHandler().Convert(item);
}

/// <summary>A player's face with a light that tells when he was last here.</summary>
public sealed class ActivityPlayerAvatarView : BaseView<PlayerProfileModel>
{
    public required PlayerAvatarView avatarView;

    [States("Undefined", "Offline", "Online", "Last_Hour", "Last_Day")]
    public required TarnhookStateSwitch activityStateSwitch;

    public static readonly Template<ActivityPlayerAvatarView> Element = new(
        "profile/activity-avatar",
        ui =>
        {
            ui.Place(Centre(96, 96));
            var avatar = ui.Put(PlayerAvatarView.Element, Fill);
            var light = ui.Panel(Spot(1, 0, 24, 24).Inset(0, 0, 2, 2), Skin.Tile with { Radius = 999, Shadow = 0 });
            PanelLook In(Tone tone) => light.Look with { Top = tone.Light, Bottom = tone.Body };
            return new()
            {
                avatarView = avatar,
                activityStateSwitch = ui.Switch("Undefined", "Offline", "Online", "Last_Hour", "Last_Day")
                    .Show(light, "Offline", "Online", "Last_Hour", "Last_Day")
                    .Change(
                        light,
                        l => l.Look,
                        (l, look) => l.Look = look,
                        null,
                        In(Skin.Grey),
                        ("Online", In(Skin.Green)),
                        ("Last_Hour", In(Skin.Gold))
                    ),
            };
        }
    );

    protected override void OnModelChanged(PlayerProfileModel? oldModel, PlayerProfileModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        activityStateSwitch.ChangeState(ConvertState(newModel.LastActivityModel));
    }

    public static string ConvertState(PlayerLastActivityModel? activity) =>
        activity?.State switch
        {
            null => "Undefined",
            "NO_LAST_ACTIVITIES" => "Offline",
            "LAST_HOURS" => "Last_Hour",
            "LAST_DAYS" => "Last_Day",
            _ => "Online",
        };
}

/// <inheritdoc cref="ActivityPlayerAvatarView"/>
public sealed class ActivityPlayerAvatarController
    : BaseController<ActivityPlayerAvatarView, PlayerProfileModel, PlayerProfileContext>
{
    readonly PlayerAvatarController avatarController = new();

    protected override void SetupControllers()
    {
        base.SetupControllers();
        SetupChild(avatarController, View.avatarView, Model, Context);
    }
}
