using Tarnhook.Content;
using Tarnhook.Features.Duels;
using Tarnhook.Features.Ranks;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Profile;

/// <summary>The player among his friends, by the trophies of their duels, and how he finds more of them.</summary>
public sealed class FriendsTabView : BaseView<FriendsRankingModel>
{
    public required PaperRankList friends;
    public required Node nobody;
    public required Label friendsCount;
    public required Label code;
    public required Node invitation;
    public required TkButton shareInvitationButton;
    public required TkButton connectToFacebookButton;
    public required TkButton referralPopupButton;

    /// <summary>Whoever has been given a code looks for a place to type it in. Others are invited beside it as well.</summary>
    public required PhraselText referralPopupText;

    [States("on", "off")]
    public required TarnhookStateSwitch facebookStateSwitch;

    public static readonly Template<FriendsTabView> Page = new(
        "profile/friends",
        ui =>
        {
            ui.Place(Centre(1848, 836));
            var sheet = ui.Panel(Left(812).Inset(20, 14, 0, 10), Skin.Sheet);
            sheet.Held(By.Pin, .4f);
            var facebook = ui.Button(Spot(1, 0, 420, 92).Inset(0, 0, 240, 0), Skin.Blue, "friends.connect", "friends");

            var invitation = ui.Child(Right(900).Inset(0, 0, 24, 0), "Invitation");
            var note = invitation.Panel(Spot(.5f, 1, 720, 420).Inset(0, 60, 0, 0), Skin.Sheet);
            note.Held(By.Pin, 1.5f);
            note.Icon(Spot(0, 1, 110, 110).Inset(34, 34, 0, 0), "friends");
            note.Phrase(Top(110).Inset(164, 34, 30, 0), Skin.Text.Heading.ToLeft.In(Skin.OnPaper), "friends.more");
            note.Phrase(Top(130).Inset(40, 156, 40, 0), Skin.Text.OnPaper.Sized(31), "friends.more.text");
            var popup = invitation.Button(
                Spot(.5f, 0, 400, 92).Inset(0, 0, 0, 120).Along(-212),
                Skin.Gold,
                "friends.haveCode",
                "gift"
            );
            return new()
            {
                friends = PaperRankList.Build(sheet, Fill.Inset(26, 84, 26, 24)),
                friendsCount = sheet.Text(Top(50).Inset(40, 24, 40, 0), Skin.Text.Value.In(Skin.OnPaper).ToLeft),
                nobody = sheet.Phrase(Centre(640, 220).Up(-90), Skin.Text.OnPaper.Sized(34), "friends.nobody").Node,
                code = note.Text(Bottom(110).Inset(30, 0, 30, 0).Up(18), Skin.Text.Title.Sized(76).In(Skin.OnPaper)),
                invitation = invitation,
                referralPopupButton = popup,
                referralPopupText = popup.Node.Below<PhraselText>()!,
                shareInvitationButton = invitation.Button(
                    Spot(.5f, 0, 400, 92).Inset(0, 0, 0, 120).Along(212),
                    Skin.Blue,
                    "friends.link",
                    "share"
                ),
                connectToFacebookButton = facebook,
                facebookStateSwitch = ui.Switch("on", "off").Show(facebook, "on"),
            };
        }
    )
    {
        Open = Examples.In(game =>
        {
            foreach (var number in (int[])[100777, 100912, 101200])
                game.Command("Friends.Add", ("number", number));
            game.PlayerManager.OpenMyProfile(ProfileTabs.Friends);
        }),
    };
}

/// <inheritdoc cref="FriendsTabView"/>
public sealed class FriendsTabController : BaseController<FriendsTabView, FriendsRankingModel, ProfileContext>
{
    protected override void SetupObserver()
    {
        base.SetupObserver();
        ModelObserver.Observe(Model, ShowFriends);
        ModelObserver.Observe(Context.Game.ViralityManager.ViralityModel, ShowCode);
    }

    protected override void OnResumeState()
    {
        base.OnResumeState();
        ShowFacebook();
        ShowCode();
        MainThread.Forget(Context.Game.FriendsManager.SyncFriendsRanking());
    }

    void ShowCode()
    {
        var codes = Context.Game.ViralityManager.ViralityModel;
        View.code.Text = codes.ReferralCode;
        View.referralPopupText.Setup(codes.IsReferralClaimed ? "friends.invite" : "friends.haveCode");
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
            () => Context.Game.ViralityManager.OpenViralityPopup()
        );
        Dispatcher.RegisterEvent(
            View.shareInvitationButton.OnClick,
            () => Context.Game.FriendsManager.ShareInviteLink(isToClan: false)
        );
    }

    void ShowFriends()
    {
        var friends = Model.FriendsRanking ?? [];
        View.friends.Node.Active = friends.Count > 0;
        View.nobody.Active = friends.Count == 0;
        View.friendsCount.Node.Active = friends.Count > 0;
        View.friendsCount.Text = Phrasel.GetPhrasel("friends.count", friends.Count);
        View.invitation.Active = LiveContent.ViralitySettings.Enabled;
        View.shareInvitationButton.Node.Active = FriendsManager.CanInviteFriends(friends.Count);
        var next = friends.LastOrDefault(friend => friend.Points > Model.PlayerRankingPlace?.Points);
        View.friends.Show(
            this,
            [.. friends.Select(Describe)],
            Model.PlayerRankingPlace is { } own
                ? Describe(own) with
                {
                    Aim = next is null
                        ? Phrasel.GetPhrasel("friends.first")
                        : Phrasel.GetPhrasel(
                            "friends.aim",
                            next.Points - own.Points + 1,
                            Label.Escape(next.Player.Name)
                        ),
                }
                : null,
            isNews: true
        );
    }

    static RankingRowModel Describe(DuelRankingEntryModel entry) =>
        new(entry.Place, entry.Player, $"{entry.Points:N0}");

    void ShowFacebook() =>
        View.facebookStateSwitch.Show(Context.Game.FacebookManager is { IsAvailable: true, Connected: false });
}
