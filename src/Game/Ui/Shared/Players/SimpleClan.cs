using Tarnhook.Features.Clans;
using Tarnhook.Player;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>The sign of a clan, and the frame of its league.</summary>
public sealed class ClanAvatarModel(SimpleClanModel clan) : IModel
{
    public IconModel? Avatar { get; set; } = new(clan.Avatar?.Icon.ToDefaultEntry(), null, false);
    public IconModel? Frame { get; set; } = new(clan.Frame?.ToDefaultEntry(), null, false);
}

/// <inheritdoc cref="ClanAvatarModel"/>
public sealed class ClanAvatarView : BaseView<ClanAvatarModel>
{
    public required IconElementCanvas avatar;
    public required IconElementCanvas frame;

    public static readonly Template<ClanAvatarView> Element = new(
        "profile/clan-avatar",
        ui =>
        {
            ui.Place(Centre(64, 64));
            return new() { avatar = ui.IconElement(Fill.Inset(6, 6, 6, 6)), frame = ui.IconElement(Fill) };
        }
    )
    {
        Example = view =>
            view.Setup(new(new()) { Avatar = new(LoadEntry.CreateFromResource("clans/heron"), null, false) }),
    };

    protected override void OnModelChanged(ClanAvatarModel? oldModel, ClanAvatarModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        foreach (var (part, icon) in new[] { (avatar, newModel.Avatar), (frame, newModel.Frame) })
        {
            part.Node.Active = icon is not null;
            if (icon is not null)
                part.Setup(icon);
        }
    }
}

/// <inheritdoc cref="ClanAvatarModel"/>
public sealed class ClanAvatarController : BaseController<ClanAvatarView, ClanAvatarModel, ClanContext>;

public sealed class SimpleClanViewModel : IModel
{
    /// <summary>"on" for who is in a clan.</summary>
    public UpdatableModel<string> EnabledState { get; } = new(TarnhookStateSwitch.Off);
    public UpdatableModel<string> Name { get; } = new("");
    public UpdatableModel<ILoadEntry?> Avatar { get; } = new(null);
    public UpdatableModel<ILoadEntry?> Frame { get; } = new(null);
}

/// <summary>The clan of a player, small. A layout leaves out what it has no room for.</summary>
public sealed class SimpleClanView : BaseView<SimpleClanViewModel>
{
    public TkButton? button;

    [States("on", "off")]
    public TarnhookStateSwitch? enabledStateSwitch;
    public Label? nameText;
    public ClanAvatarView? avatar;
    public PowerScoreView? powerScoreView;

    /// <summary>For whoever leads a clan, beside a player without one.</summary>
    public ClanInviteButtonView? inviteButton;

    public OrderedDelegate Clicked { get; } = new();

    public static readonly Template<SimpleClanView> Element = new(
        "profile/clan",
        ui =>
        {
            ui.Place(Centre(320, 40));
            return Build(ui, ui.Child(Fill, "Clan"));
        }
    )
    {
        Example = view => view.Setup(new() { Name = { Value = "Harbour Herons" }, EnabledState = { Value = "on" } }),
    };

    /// <summary>A press opens the clan. In a row of people it would mean the player.</summary>
    public static readonly Template<SimpleClanView> Button = new(
        "profile/clan-button",
        ui =>
        {
            ui.Place(Centre(320, 40));
            var button = ui.Button(Fill, Colour.White with { A = 0 });
            var view = Build(ui, button.Node);
            view.button = button;
            return view;
        }
    );

    static SimpleClanView Build(Node ui, Node row) =>
        new()
        {
            avatar = row.Put(ClanAvatarView.Element, Left(40)),
            nameText = row.Text(Fill.Inset(46, 0, 0, 0), Skin.Text.Label.Sized(26).ToLeft),
            enabledStateSwitch = ui.Switch("on", "off").Show(row, "on"),
        };

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.Live?.OnClick, Clicked.Invoke);
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        if (enabledStateSwitch.Live is { } hasClan)
            ModelObserver.Observe(Model.EnabledState, hasClan.ChangeState);
        if (nameText.Live is { } label)
            ModelObserver.Observe(Model.Name, value => label.Text = Label.Escape(value));
    }
}

/// <summary>Shows a clan, whatever it is known from.</summary>
public abstract class SimpleClanBaseController<T>
    : BaseViewModelController<SimpleClanView, T, SimpleClanViewModel, PlayerProfileContext>
    where T : IUpdatableModel
{
    readonly ClanAvatarController clanAvatarController = new();

    (object?, object?) sign;

    protected abstract SimpleClanModel ClanModel { get; }

    protected override void SetupControllers()
    {
        base.SetupControllers();
        ShowSign();
    }

    void ShowSign()
    {
        sign = (ClanModel.Avatar, ClanModel.Frame);
        if (View.avatar.Live is { } avatar)
            SetupChild(clanAvatarController, avatar, new ClanAvatarModel(ClanModel));
    }

    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, OnModelUpdated);
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(View.Clicked, OnGoToClan);
    }

    void OnGoToClan()
    {
        if (ClanModel.HasClan)
            Context.Game.EventSink.Invoke("Event_ClanInfoOpened", ClanModel.ClanId);
    }

    protected virtual void OnModelUpdated()
    {
        ViewModel.EnabledState.Value = TarnhookStateSwitch.Get(ClanModel.HasClan);
        ViewModel.Name.Value = ClanModel.Name;
        ViewModel.Avatar.Value = ClanModel.Avatar?.Icon.ToDefaultEntry();
        ViewModel.Frame.Value = ClanModel.Frame?.ToDefaultEntry();
        // He may join another while the window is open.
        if (sign != (ClanModel.Avatar, ClanModel.Frame))
            ShowSign();
    }
}

/// <summary>The clan that a player is in.</summary>
public sealed class SimpleClanController : SimpleClanBaseController<PlayerProfileModel>
{
    readonly PowerScoreController powerScoreController = new();
    readonly ClanInviteButtonController inviteController = new();

    protected override SimpleClanModel ClanModel => Model.Clan;

    protected override void SetupControllers()
    {
        base.SetupControllers();
        if (View.inviteButton.Live is { } invite)
            SetupChild(inviteController, invite, new(Model));
        if (View.powerScoreView.Live is { } powerScore)
            SetupChild(powerScoreController, powerScore, Model.PowerScoreModel);
    }
}
