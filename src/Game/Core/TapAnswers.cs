using Tarnhook.Content;
using Tarnhook.Features.Events;
using Tarnhook.Features.HappyHours;
using Tarnhook.Features.LuresAlbum;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Features.Vanity;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Gear;
using Tarnhook.Player;

namespace Tarnhook
{
    public partial class Game
    {
        public TapAnswers TapAnswers { get; private set; } = null!;
    }

    /// <summary>A window that answers some taps in its own way, as the shop does: it turns to another page of its own.</summary>
    public interface IAnswersTaps
    {
        /// <returns>False for the usual answer.</returns>
        bool Answer(string eventType, object value);
    }

    /// <summary>
    /// Opens what tells more about a thing that was tapped. Cards, fish, players and the like raise a named event on the
    /// event sink, and know no window; each feature adds the answers that lead into its own.
    /// </summary>
    public sealed class TapAnswers : AbstractGameManager
    {
        GameStateMachine Windows => Game.GameStateMachine;

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Add<FishContentModel>(
                "Event_FishTapped",
                fish =>
                    Windows.ChangeState<LuresAlbumWindowState, LuresAlbumWindowModel>(
                        new(Game.PlayerManager.Player.Backpack.Lures.FirstOrDefault(lure => lure.Fish == fish), false)
                    )
            );
            Add<BoosterDetailsPopupModel>("Event_BoosterTapped", pack => Game.RewardManager.OpenPack(pack));
            Add<BoosterDetailsPopupModel, Action>("Event_BoosterTappedCallback", Game.RewardManager.OpenPack);
            Add<PlayerProfileModel>("Event_PlayerCardOpened", player => Game.PlayerManager.OpenPlayerCard(player));
            Add<LureModel>(
                "Event_LureInfo",
                lure => Windows.ChangeState<CardUpgradeWindowState, CardUpgradeWindowModel>(new(lure))
            );
            Add<VanityItemContentModel>(
                "Event_VanityItemTapped",
                item => Windows.ChangeState<VanityPopupWindowState, VanityPopupModel>(new(item))
            );
            Add<VanityItemBadgeRankContentModel>(
                "Event_BadgeTapped",
                badge => Game.VanityItemManager.OpenBadgePopup(badge, hideDuplicateLabel: false)
            );
            Add<MagicItemDescriptionModel>(
                "Event_MagicItemTapped",
                item => Windows.ChangeState<MagicItemDescriptionWindowState, MagicItemDescriptionModel>(item)
            );
            Add<FeatureItemContentModel>(
                "Event_FeatureItemTapped",
                item => Windows.ChangeState<FeatureItemDetailsPopupState, FeatureItemDetailsPopupModel>(new(item))
            );
            Add<CurrencySettingsContentModel>(
                "Event_EventCurrencyTapped",
                currency =>
                    Windows.ChangeState<CurrencyNavigationPopupState, CurrencyNavigationPopupModel>(new(currency))
            );
        }

        /// <summary>The answer to an event, while a window is there to open another one on.</summary>
        public void Add<T>(string eventType, Action<T> open)
            where T : notnull =>
            Game.EventSink.Subscribe<T>(
                eventType,
                value =>
                {
                    if (IsAnswered(eventType, value))
                        open(value);
                }
            );

        /// <inheritdoc cref="Add{T}"/>
        public void Add<T1, T2>(string eventType, Action<T1, T2> open)
            where T1 : notnull =>
            Game.EventSink.Subscribe<T1, T2>(
                eventType,
                (value, more) =>
                {
                    if (IsAnswered(eventType, value))
                        open(value, more);
                }
            );

        bool IsAnswered(string eventType, object value) =>
            Windows.CurrentState is IWindowState { IsActive: true } top
            && (top as IAnswersTaps)?.Answer(eventType, value) != true;
    }
}
