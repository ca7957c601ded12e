using Tarnhook.Content;
using Tarnhook.Features.BossHunt;
using Tarnhook.Features.Profile;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Profile
{
    public enum ProfileTabs
    {
        Profile = 0,
        Progress = 1,
        VanityItems = 2,
        Inbox = 3,
        Friends = 4,
        VipTiers = 5,
    }

    /// <summary>Whose profile it is.</summary>
    public sealed class ProfileModel(
        PlayerProfileModel profile,
        IEnumerable<FisheryModel> fisheriesModels,
        BossCollectionProfileModel? bosses,
        ProfileTabs tab
    ) : IModel
    {
        public PlayerProfileModel Profile => profile;

        /// <summary>None for who has no album of them.</summary>
        public BossCollectionProfileModel? BossCollectionProfile => bosses;

        /// <summary>As they are shown.</summary>
        public List<FisheryModel> FisheriesModels { get; } = [.. fisheriesModels];

        /// <summary>Whoever changes it turns to that tab.</summary>
        public UpdatableModel<ProfileTabs> CurrentTab { get; } = new(tab);
    }

    /// <summary>For the profile and its tabs.</summary>
    public sealed class ProfileContext : TarnhookContext;

    /// <summary>All that may be known of a player; on the player's own, also what he can change.</summary>
    public sealed class ProfileWindowState
        : BaseWindowState<ProfileWindowState, ProfileMainController, ProfileMainView, ProfileModel, ProfileContext>,
            IOneOfMany
    {
        public bool IsOwn => StateModel.Profile.IsCurrentPlayer;

        public void GoTo(ProfileTabs tab) => StateModel.CurrentTab.Value = tab;
    }

    /// <inheritdoc cref="ProfileWindowState"/>
    public sealed class ProfileMainController : BaseMainController<ProfileMainView, ProfileModel, ProfileContext>
    {
        string[] shown = [];

        protected override void SetupControllers()
        {
            base.SetupControllers();
            Context.Game.EmailAcquisitionManager.SendPlayerProfileEntryNotification();
            if (Model.Profile.IsCurrentPlayer)
                Context.Game.MainScreenWindowManager.LookIntoProfile();
            View.water.Show(Model.Profile.BestFish.Fish?.Fishery?.SmallIcon);
            ShowPages();
        }

        protected override void CreateDispatcher()
        {
            base.CreateDispatcher();
            LifeTimeDispatcher.RegisterEvent(Context.Game.PlayerManager.PagesChanged, ShowPages);
        }

        void ShowPages()
        {
            var pages = Context.Game.PlayerManager.ProfilePages(Model).ToList();
            string[] ids = [.. pages.Select(page => page.Id)];
            if (shown.SequenceEqual(ids))
                return;
            shown = ids;
            View.pages.Change(this, pages, PageOf(Model.CurrentTab.Value));
        }

        /// <summary>The first one stands in for a page that this profile lacks: nobody wants to see an empty window.</summary>
        string PageOf(ProfileTabs tab)
        {
            if (shown.Contains(tab.ToString()))
                return tab.ToString();
            Log.Error($"This profile has no page {tab}", "UI");
            return shown[0];
        }

        protected override void SetupObserver()
        {
            base.SetupObserver();
            ModelObserver.Observe(
                Model.CurrentTab,
                tab =>
                {
                    View.pages.Selected.Value = PageOf(tab);
                    View.Show(Enum.Parse<ProfileTabs>(PageOf(tab)));
                    Context.Game.LevelManager.FirstTimes.Find(PageOf(tab));
                }
            );
            // A press on a tab counts like any other choice.
            ModelObserver.Observe(View.pages.Selected, tab => Model.CurrentTab.Value = Enum.Parse<ProfileTabs>(tab));
        }
    }

    /// <inheritdoc cref="ProfileWindowState"/>
    public sealed class ProfileMainView : TkMainView<ProfileModel>
    {
        public required TabPages pages;

        /// <summary>Where his best fish lives. Behind the other pages hangs a wall of boards.</summary>
        public required GroundFace water;
        public required GroundFace wall;

        public void Show(ProfileTabs tab) => wall.Node.Active = tab != ProfileTabs.Profile;

        [Window(typeof(ProfileWindowState))]
        public static readonly Template<ProfileMainView> Window = new(
            "profile/window",
            ui =>
            {
                var water = ui.Ground(Fill, Ground.Water);
                var frame = ui.FullWindow("profile.title", Ground.Wood);
                return new()
                {
                    water = water,
                    wall = frame.Ground,
                    closeButton = frame.Close,
                    pages = frame.Room.TabPages(Fill),
                };
            }
        )
        {
            Open = Examples.In(game => game.PlayerManager.OpenMyProfile()),
        };
    }
}

namespace Tarnhook.Player
{
    // What the profile window holds.
    public partial class PlayerManager
    {
        readonly SortedDictionary<ProfileTabs, Func<ProfileModel, TabPage?>> profilePages = new()
        {
            [ProfileTabs.Profile] = model =>
                TabPage.Of(
                    nameof(ProfileTabs.Profile),
                    "profile_tab",
                    ProfileTabView.Page,
                    new ProfileTabController(),
                    model,
                    model.Profile.IsCurrentPlayer ? Game.Instance.ProgressiveBadgesManager.NotificationCounter : null
                ),
            [ProfileTabs.Progress] = model =>
                TabPage.Of(
                    nameof(ProfileTabs.Progress),
                    "progress_tab",
                    ProgressTabView.Page,
                    new ProgressTabController(),
                    model
                ),
            [ProfileTabs.VanityItems] = model =>
                model.Profile.IsCurrentPlayer || LiveContent.ProgressiveBadgesSettings.PlayerProfileVanityItemsEnabled
                    ? TabPage.Of(
                        nameof(ProfileTabs.VanityItems),
                        "vanity_tab",
                        Features.Vanity.VanityTabView.Page,
                        new Features.Vanity.VanityTabController(),
                        model.Profile,
                        model.Profile.IsCurrentPlayer ? Game.Instance.VanityItemManager.NotificationCounter : null
                    )
                    : null,
        };

        /// <summary>Raised by a feature whose page comes or goes while the player looks.</summary>
        public OrderedDelegate PagesChanged { get; } = new();

        /// <summary>A feature brings its own tab, or none for this profile.</summary>
        public void AddProfilePage(ProfileTabs tab, Func<ProfileModel, TabPage?> make) => profilePages[tab] = make;

        internal IEnumerable<TabPage> ProfilePages(ProfileModel model) =>
            profilePages.Values.Select(make => make(model)).OfType<TabPage>();
    }
}
