using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using static Tarnhook.Engine.At;

namespace Tarnhook.Ui.Shared;

/// <param name="Enabled">The design wants it there.</param>
public sealed record LoyaltyClubButtonModel(bool Enabled) : IModel
{
    /// <param name="option">The switch of the place, such as "loyaltyButtonInEventsEnabled".</param>
    public static LoyaltyClubButtonModel For(string option) => new(LiveContent.GetAbOption(option, false));
}

/// <summary>Leads to the player's page at the maker of the game; it is there only where the design wants it.</summary>
public sealed class LoyaltyClubButtonView : BaseView<LoyaltyClubButtonModel>
{
    public required TkButton loyaltyClubButton;

    public OrderedDelegate Click { get; } = new();

    public static readonly Template<LoyaltyClubButtonView> Element = new(
        "shared/loyalty-club",
        ui =>
        {
            ui.Place(Centre(64, 64));
            return new() { loyaltyClubButton = ui.RoundButton(Fill, "crown") };
        }
    )
    {
        Example = view => view.Setup(new(true)),
    };

    protected override void OnModelChanged(LoyaltyClubButtonModel? oldModel, LoyaltyClubButtonModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        loyaltyClubButton.Node.Active = newModel.Enabled;
    }

    protected override void RegisterEvents()
    {
        base.RegisterEvents();
        Listen(loyaltyClubButton.OnClick, Click.Invoke);
    }
}

/// <inheritdoc cref="LoyaltyClubButtonView"/>
public sealed class LoyaltyClubButtonController
    : BaseController<LoyaltyClubButtonView, LoyaltyClubButtonModel, TarnhookContext>
{
    /// <summary>The server knows the address.</summary>
    const string Link = "account_login_link";

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.Click,
            () => Context.Game.ShortcutManager.Open(ShortcutContentModel.ToExternalLink(Link))
        );
    }
}
