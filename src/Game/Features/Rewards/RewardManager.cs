using Tarnhook.Content;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Rewards;
using Tarnhook.Gear;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;

namespace Tarnhook
{
    public partial class Game
    {
        public RewardManager RewardManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Features.Rewards
{
    /// <summary>Makes rewards from what the server grants, keeps those that wait, and opens what a tapped one is about.</summary>
    public partial class RewardManager : RewardManagerBase
    {
        public override void OnCreated()
        {
            base.OnCreated();
            ClaimableRewardModel.SetupManager(this);
            LiveContent.IsEventCurrencyActive = id =>
                Game.PlayerManager?.Player?.Resources.IsOneOfActiveEventCurrencies(id) == true;
            claims = new(Game, parts = new(Game));
        }

        public override void OnGameStarted()
        {
            base.OnGameStarted();
            Register<Protocol.AfterLoginClaimableRewards>(OnAfterLoginClaimableRewards);
            Register<Protocol.SingleWindowRewardsNotification>(OnSingleWindowRewardsNotification);
            Game.MainScreenWindowManager.AddCheck(MainScreenCheck.SingleRewardWindow, ShowSrwGroups);
        }

        /// <summary>Opens what tells more about a thing; false when nothing does.</summary>
        public virtual bool OnRewardClick(IPackElementModel reward)
        {
            if (reward.Booster is not { } pack)
                return LiveContent.GetRewardKind(reward.PackElement?.Type)?.Tap?.Invoke(Game, reward) == true
                    || TryOpenNavigationPopup(reward.ResourceId);
            OpenPack(new(pack, reward.BoosterParams));
            return true;
        }

        /// <summary>Tells what is in a pack. One with a single rod in it shows the rod.</summary>
        /// <param name="onClose">Runs when the player has seen enough of it.</param>
        public void OpenPack(BoosterDetailsPopupModel pack, Action? onClose = null)
        {
            if (pack.Params?.SpecifiedRodCard is { } rod)
                Game.GameStateMachine.ChangeState<BuyRodPopupState, BuyRodPopupModel>(new(rod, pack.ShopItem))
                    .RegisterForClose(onClose);
            else
                Game.GameStateMachine.ChangeState<BoosterDetailsPopupState, BoosterDetailsPopupModel>(pack)
                    .RegisterForClose(onClose);
        }

        /// <summary>Event currencies say where they come from.</summary>
        bool TryOpenNavigationPopup(string? resourceId)
        {
            if (LiveContent.GetEventCurrency(resourceId) is not { IsNavigationPopupEnabled: true } currency)
                return false;
            Game.GameStateMachine.ChangeState<CurrencyNavigationPopupState, CurrencyNavigationPopupModel>(
                new(currency)
            );
            return true;
        }

        /// <summary>What a thing is good for, in a few words; null where its name says it all.</summary>
        public static string? UseOf(IPackElementModel thing) =>
            LiveContent.GetRewardKind(thing.PackElement?.Type)?.Explain?.Invoke(thing);

        /// <summary>
        /// For windows in which something is won: what its helpers, potions and vouchers do, a line for each. Lures and rods show
        /// it elsewhere.
        /// </summary>
        public static List<string> UsesOf(IEnumerable<IPackElementModel> things)
        {
            List<IPackElementModel> all = [.. things];
            return
            [
                .. from each in all
                where each is { Lure: null, Rod: null, TooltipId.Length: > 0 }
                let use = UseOf(each)
                where !string.IsNullOrEmpty(use)
                select all.Count == 1 ? use : $"{Phrasel.GetPhrasel(each.TooltipId!)}: {use}",
            ];
        }

        /// <summary>The same; where nothing opens, the thing says what it is called and what it is good for.</summary>
        public void OnRewardClick(RewardData reward, IControlAccess? shownBy)
        {
            if (OnRewardClick(reward.Model) || reward.Model.TooltipId is not { Length: > 0 } name)
                return;
            var use = UseOf(reward.Model);
            var tooltip = string.IsNullOrEmpty(use)
                ? TooltipModel.CreateWithText(reward.Element, name, true)
                : TooltipModel.CreateWithTitleAndText(reward.Element, use, false, name, true);
            tooltip.CheckForMaskVisibility = true;
            shownBy?.Overlay?.ShowTooltip(tooltip, nonBlocking: true);
        }
    }

    /// <summary>For windows with rewards.</summary>
    public class RewardsContext : Ui.Shared.TarnhookContext;
}
