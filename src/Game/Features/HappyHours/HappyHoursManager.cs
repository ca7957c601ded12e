using Tarnhook.Content;
using Tarnhook.Features.HappyHours;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Messages;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Protocol;

namespace Tarnhook
{
    public partial class Game
    {
        public HappyHoursManager HappyHoursManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.HappyHours
{
    /// <summary>Knows which happy hours run, and what they do for a lure, a water or a helper.</summary>
    public sealed class HappyHoursManager : AbstractRequestGameManager
    {
        public const string SONAR_BUFF_SHOP_ID = "sonar.buff";

        public AllHappyHoursModel Model { get; } = new();

        /// <summary>
        /// One wants to be seen. Its window stops nobody on his way to the water: the main screen says the same in its tip
        /// and beside the cast.
        /// </summary>
        public OrderedDelegate<HappyHoursMessage> HappyHoursNotificationReceived { get; } = new();

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            // That they have begun is news, but nothing to take.
            Game.MainScreenWindowManager.AddTip(() =>
                Model.HasNewHappyHourNotification.GetAmountNotification() > 0
                && Model.GetModelWithHighestPriority() is { } begun
                    ? new(
                        Pull.Ending,
                        "timer",
                        begun.Name,
                        Phrasel.GetPhrasel(begun.Popup.SecondaryTextId),
                        () => OpenHappyHoursHub()
                    )
                    {
                        Picture = begun.Popup.MainscreenButtonImage?.ToDefaultEntry(),
                        Until = begun.EndTime,
                    }
                    : null
            );
            Game.MainScreenWindowManager.AddPlank(
                () =>
                    Model.GetModelWithHighestPriority() is { } first
                        ? new(Door.Events, "happyHours.title", "timer", () => OpenHappyHoursHub())
                        {
                            // Which one it is; several share the plank.
                            Name = first.Name,
                            Line =
                                Model.HappyHoursCount > 1
                                    ? Phrasel.GetPhrasel("mainScreen.more", Model.HappyHoursCount - 1)
                                    : "",
                            Picture = first.Popup.MainscreenButtonImage?.ToDefaultEntry(),
                            Until = first.EndTime,
                        }
                        : null,
                isPassing: true
            );
            Register<HappyHoursNotification>(told =>
            {
                if (Model.Update(told.models) is { } first)
                    HappyHoursNotificationReceived.Invoke(new(first.Id));
            });
        }

        /// <param name="modelId">None for the one that ends soonest.</param>
        /// <returns>False when it does not run.</returns>
        public bool OpenHappyHoursHub(string? modelId = null, ChangeStateFlag flag = ChangeStateFlag.Add)
        {
            var hours = string.IsNullOrEmpty(modelId) ? Model.Running.FirstOrDefault() : Model.Find(modelId);
            if (hours is not null)
                Game.GameStateMachine.ChangeState<HappyHoursHubState, HappyHoursModel>(hours, flag);
            return hours is not null;
        }

        /// <summary>The one that does this for the lure; empty for none.</summary>
        public string TryGetCompatibleModelId(LureModel lure, HappyHourBonusType type) => Find(lure, type)?.Id ?? "";

        public bool CheckForBonus(LureModel lure, HappyHourBonusType type) => Find(lure, type) is not null;

        /// <summary>How many more coins a catch with this lure brings, as a share.</summary>
        public float GetSoftCurrencyBonus(LureModel? lure) =>
            lure is null ? 0 : Find(lure, HappyHourBonusType.SOFT_CURRENCY)?.ScBonusValue ?? 0;

        /// <summary>The happy hour that lets a guest of honour hook more fish at once, and how many; empty for none.</summary>
        public (string Id, IReadOnlyList<uint> Multipliers) GetMultifishingBonus(string? vipTier, LureModel lure) =>
            Find(lure, HappyHourBonusType.MULTIFISHING) is { } hours
                ? (hours.Id, hours.GetAdditionalMultifishingForVipTier(vipTier))
                : ("", []);

        public bool CheckPerkBonusForFishery(string fisheryId) => FindForPerks(fisheryId) is not null;

        /// <param name="slot">From 0 on.</param>
        public HappyHoursModel? GetPerksBonusForSlot(int slot, string fisheryId) =>
            FindForPerks(fisheryId) is { } effect && effect.HasPerkEffectOnSlot(slot) ? Model.Find(effect.Id) : null;

        /// <summary>What is not used up with this lure: helpers, or the goods that bring them.</summary>
        IReadOnlyList<string> GetInfiniteBuffs(LureModel? lure) =>
            lure is null
                ? []
                :
                [
                    .. Effects
                        .Where(each => each.HasBonus(HappyHourBonusType.UNLIMITED_BUFF) && each.Covers(lure))
                        .Select(each => each.UnlimitedBuffId!),
                ];

        public bool IsBuffInfinite(LureModel? lure, BuffModel buff) =>
            GetInfiniteBuffs(lure).Any(id => id == buff.Id || id == buff.ShopItemId);

        public bool IsSonarInfinite(LureModel? lure) => GetInfiniteBuffs(lure).Contains(SONAR_BUFF_SHOP_ID);

        /// <summary>With some lure, in some water.</summary>
        public bool HasInfiniteSonar => Effects.Any(each => each.UnlimitedBuffId == SONAR_BUFF_SHOP_ID);

        IEnumerable<HappyHourEffectContentModel> Effects => Model.Running.Select(each => each.Content);

        HappyHourEffectContentModel? Find(LureModel lure, HappyHourBonusType type) =>
            Effects.FirstOrDefault(each => each.HasBonus(type) && each.Covers(lure));

        HappyHourEffectContentModel? FindForPerks(string fisheryId) =>
            Effects.FirstOrDefault(each =>
                each.HasBonus(HappyHourBonusType.PERK) && each.Covers(LiveContent.GetFishery(fisheryId)!)
            );
    }

    /// <summary>Shows happy hours that have just begun.</summary>
    public sealed class HappyHoursMessage(string id) : AsynchronousMessage
    {
        public override AsynchronousMessageType Type => AsynchronousMessageType.HAPPY_HOURS_POPUP;
        public override bool RemoveAllPreviousMessages => true;
        public string Id => id;

        public override void ShowMessage(Game game)
        {
            if (!game.HappyHoursManager.OpenHappyHoursHub(id, ChangeStateFlag.Replace))
                End();
        }
    }
}
