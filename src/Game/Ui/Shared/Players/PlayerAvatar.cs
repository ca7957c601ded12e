using Tarnhook.Player;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

public sealed class PlayerAvatarViewModel : IModel
{
    public UpdatableModel<IconModel?> Avatar { get; } = new(null);

    /// <summary>A player without an id has no card.</summary>
    public UpdatableModel<bool> IsInteractable { get; } = new(true);
}

/// <summary>The picture of a player. A press on it opens his card.</summary>
public sealed class PlayerAvatarView : BaseView<PlayerAvatarViewModel>
{
    public required IconElementCanvas avatar;
    public required TkButton button;

    /// <summary>It stands in something that is a button itself.</summary>
    public bool ignoreClick;

    public OrderedDelegate Clicked { get; } = new();

    static readonly PanelLook frame = Skin.Tile with
    {
        Radius = 999,
        Rim = Colour.Hex("#FFF0B0"),
        RimBelow = Colour.Hex("#F0A01C"),
    };

    public static readonly Template<PlayerAvatarView> Element = new(
        "profile/avatar",
        ui =>
        {
            ui.Place(Centre(96, 96));
            var button = ui.Tile(Fill, frame);
            return new() { button = button, avatar = button.IconElement(Fill.Inset(11, 11, 11, 11)) };
        }
    );

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        if (!ignoreClick)
            Listen(button.OnClick, Clicked.Invoke);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model.Avatar, avatar.Setup);
        ModelObserver.Observe(Model.IsInteractable, value => button.Interactable = value && !ignoreClick);
    }
}

/// <inheritdoc cref="PlayerAvatarView"/>
public sealed class PlayerAvatarController
    : BaseViewModelController<PlayerAvatarView, PlayerProfileModel, PlayerAvatarViewModel, TarnhookContext>
{
    Action<PlayerProfileModel>? onClicked;

    /// <summary>In place of the card.</summary>
    public PlayerAvatarController OverrideOnClickAction(Action<PlayerProfileModel> action)
    {
        onClicked = action;
        return this;
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(
            Model,
            () =>
            {
                ViewModel.IsInteractable.Value = Model.Id.Length > 0;
                ViewModel.Avatar.Value = new IconModelHandler().Convert(Model.Avatar);
            }
        );
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.Clicked, () => (onClicked ?? Context.Game.PlayerManager.OpenPlayerCard)(Model));
    }
}
