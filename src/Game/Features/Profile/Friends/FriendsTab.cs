using Tarnhook.Content;
using Tarnhook.Features.Duels;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Ranks;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Profile;

/// <summary>The player among his friends, by the trophies of their duels.</summary>
public sealed class FriendsTabView : BaseView<FriendsRankingModel>
{
    public required RankList friends;
    public required TkButton connectToFacebookButton;
    public required TkButton referralPopupButton;

    [States("on", "off")]
    public required TarnhookStateSwitch facebookStateSwitch;

    public static readonly Template<FriendsTabView> Page = new(
        "profile/friends",
        ui =>
        {
            ui.Place(Centre(1848, 836));
            var facebook = ui.Button(Spot(1, 1, 420, 92).Inset(0, 20, 0, 0), Skin.Blue, "friends.connect", "friends");
            return new()
            {
                friends = ui.RankList(Centre(884, 836)),
                connectToFacebookButton = facebook,
                referralPopupButton = ui.Button(
                    Spot(1, 1, 420, 92).Inset(0, 130, 0, 0),
                    Skin.Gold,
                    "friends.invite",
                    "gift"
                ),
                facebookStateSwitch = ui.Switch("on", "off").Show(facebook, "on"),
            };
        }
    );

    protected override void OnModelChanged(FriendsRankingModel? oldModel, FriendsRankingModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        referralPopupButton.Node.Active = LiveContent.ViralitySettings.Enabled;
    }
}

/// <inheritdoc cref="FriendsTabView"/>
public sealed class FriendsTabController : BaseController<FriendsTabView, FriendsRankingModel, ProfileContext>
{
    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, ShowFriends);
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        ShowFacebook();
        MainThread.Forget(Context.Game.FriendsManager.SyncFriendsRanking());
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        Dispatcher.RegisterEvent(
            View.connectToFacebookButton.OnClick,
            () => Context.Game.FacebookManager.Connect(ShowFacebook, ShowFacebook)
        );
        Dispatcher.RegisterEvent(
            View.referralPopupButton.OnClick,
            () => Context.Game.ShortcutManager.Open(new(ShortcutType.VIRALITY))
        );
    }

    void ShowFriends() =>
        View.friends.Show(
            this,
            [.. (Model.FriendsRanking ?? []).Select(Describe)],
            Model.PlayerRankingPlace is { } own ? Describe(own) : null
        );

    static RankingRowModel Describe(DuelRankingEntryModel entry) =>
        new(entry.Place, entry.Player, $"{entry.Points:N0}");

    void ShowFacebook() =>
        View.facebookStateSwitch.Show(Context.Game.FacebookManager is { IsAvailable: true, Connected: false });
}
