using Tarnhook.Content;
using Tarnhook.Features.Rewards;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Gear;
using Tarnhook.Net;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Ui.Shared;

namespace Tarnhook
{
    public partial class Game
    {
        public MagicItemsManager MagicItemsManager { get; private set; } = null!;
    }
}

namespace Tarnhook.Gear
{
    /// <summary>Which lures a magic item is good for: the server decides, the player chooses.</summary>
    public sealed class MagicItemsManager : AbstractRequestGameManager
    {
        /// <param name="Lures">Those to choose from; without any the player gets something else.</param>
        /// <param name="NewAmount">So many copies a magic lure brings.</param>
        public sealed record MagicItemFilteredChoiceModel(IReadOnlyList<LureModel> Lures, int NewAmount)
        {
            /// <summary>By the level that opens them.</summary>
            public IReadOnlyList<FisheryContentModel> Fisheries { get; } =
            [
                .. Lures
                    .Select(lure => lure.Fishery)
                    .OfType<FisheryContentModel>()
                    .Distinct()
                    .OrderBy(fishery => fishery.MinimalLevel),
            ];

            public LureRarity HighestRarity => Lures.Select(lure => lure.Rarity).DefaultIfEmpty().Max();
        }

        /// <param name="blockInput">The player waits for it.</param>
        public async Task<MagicItemFilteredChoiceModel> GetFilteredByServerMagicItemChoice(
            MagicItemContentModel item,
            bool blockInput = true
        )
        {
            var reply = await SendRequest<MagicItemChoiceReply>(
                new MagicItemChoiceRequest { magicItemId = item.Id },
                blockInput
            );
            var lures = reply
                .lureIds.Select(Game.PlayerManager.Player.Backpack.TryGetLure)
                .OfType<LureModel>()
                .ToList();
            // A server may settle on one water.
            var there = lures.FindAll(lure => lure.Fishery?.Id == reply.fisheryId);
            return new(
                there.Count > 0 ? there : lures,
                reply.newAmount > 0 ? (int)reply.newAmount : item.LureUpgradeAmount
            );
        }

        /// <summary>Asks the player, and keeps his answer for the claim. Without one the server takes the rarest.</summary>
        /// <returns>The lure that gets it, if any does.</returns>
        internal async Task<LureModel?> Choose(ClaimableRewardMagicItemModel item)
        {
            if (await ChooseRarest(item, blockInput: true) is not { } choice)
                return null;
            var model = new MagicItemWindowModel(item.MagicItem, choice);
            // The design may want that to be read first.
            if (model.IsForOthers && item.MagicItem.OkThanksButtonPhraselId is { Length: > 0 } understood)
                await Game
                    .PopupsManager.OpenPopup(
                        BasePopupModel.CreateOkPopupModel(model.Title, model.Description, PopupType.Info, understood)
                    )
                    .WaitForClose();
            var window = Game.GameStateMachine.ChangeState<MagicItemExchangeWindowState, MagicItemWindowModel>(model);
            await window.WaitForClose();
            var chosen = window.Chosen ?? choice.Lures.MaxBy(lure => lure.Rarity);
            item.ChosenLureId = chosen?.Id;
            return chosen;
        }

        /// <summary>For a claim that nobody sees: not every server chooses by itself.</summary>
        /// <returns>None when the server has not said which lures there are.</returns>
        internal async Task<MagicItemFilteredChoiceModel?> ChooseRarest(
            ClaimableRewardMagicItemModel item,
            bool blockInput = false
        )
        {
            try
            {
                var choice = await GetFilteredByServerMagicItemChoice(item.MagicItem, blockInput);
                item.IsGrantRecompensation = choice.Lures.Count == 0;
                item.ChosenLureId = choice.Lures.MaxBy(lure => lure.Rarity)?.Id;
                return choice;
            }
            catch (UnansweredException)
            {
                return null;
            }
        }
    }
}
