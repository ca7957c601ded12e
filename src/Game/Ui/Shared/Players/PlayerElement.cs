using Tarnhook.Player;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <summary>Somebody in a list whose rows have no controllers: it takes a profile and does the rest by itself.</summary>
public sealed class PlayerElement : BaseElement<PlayerProfileModel>
{
    public required PlayerProfileView view;
    public TkButton? button;

    /// <summary>A press on the row opens his card.</summary>
    public bool showPlayerProfileOnClick = true;

    /// <summary>A press on the row does nothing at all.</summary>
    public bool blockShowProfile;

    PlayerProfileController? controller;
    bool isFromCompetitionMode;

    public OrderedDelegate<PlayerProfileModel> clicked { get; } = new();

    /// <summary><c>ui.Put(PlayerElement.Row, at).Setup(profile)</c></summary>
    public static readonly Template<PlayerElement> Row = new(
        "profile/player",
        ui =>
        {
            ui.Place(Centre(520, 84));
            var view = ui.Put(PlayerProfileView.EdgedRow, Fill);
            view.avatar!.ignoreClick = true;
            // One button for all of it.
            return new() { view = view, button = ui.Button(Fill, Colour.White with { A = 0 }) };
        }
    );

    public void Setup(PlayerProfileModel model, bool isFromCompetitionMode)
    {
        this.isFromCompetitionMode |= isFromCompetitionMode;
        Setup(model);
    }

    public void AllowTapPlayer(bool allow) => showPlayerProfileOnClick = allow;

    public void SetLevelActive(bool isActive) => view.SetLevelActive(isActive);

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(button.Live?.OnClick, ShowPlayerProfile);
    }

    protected override void OnModelChanged(PlayerProfileModel? oldModel, PlayerProfileModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        if (controller is null)
        {
            var context = new PlayerProfileContext();
            context.Resolve(Game.Instance.Resolver);
            controller = new(isFromCompetitionMode);
            controller.Initialize(context);
            controller.Setup(view, newModel);
        }
        else
            controller.Setup(newModel);
        controller.ResumeState();
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        controller?.ReleaseState();
    }

    void ShowPlayerProfile()
    {
        if (blockShowProfile || Model is null)
            return;
        clicked.Invoke(Model);
        if (showPlayerProfileOnClick)
            Game.Instance.PlayerManager.OpenPlayerCard(Model);
    }
}
