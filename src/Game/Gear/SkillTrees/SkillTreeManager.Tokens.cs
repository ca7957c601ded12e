/*
 * Leads a player who wants more tokens to a place that sells them. Settings may send him straight
 * to the main shop; otherwise the server is asked for the packs of the fishery, and they open as a
 * state added on top.
 */
using Tarnhook.Content;
using Tarnhook.Features.Shop;
using Tarnhook.Protocol;

namespace Tarnhook.Gear;

// Where more tokens come from, and what developers do without any.
public partial class SkillTreeManager
{
    /// <summary>Opens the little shop for the tokens of one water; where it has none, the great one.</summary>
    public async Task ShowSkillTokenOffers(string fisheryId)
    {
        if (LiveContent.Settings.BuySkillTokensRedirectToShop)
        {
            OpenShop();
            return;
        }
        var reply = await SendRequest<SkillTreeSkillOffersReply>(
            new SkillTreeSkillOffersRequest { fisheryId = fisheryId }
        );
        // Packs that the content does not know are dropped, so a reply full of unknown ids counts
        // as empty below and leads to the shop.
        List<SkillTokenPackShopItemModel> packs =
        [
            .. reply
                .items.Where(each => LiveContent.GetSkillTokenPack(each.id, canBeNull: true) is not null)
                .Select(each => new SkillTokenPackShopItemModel(each)),
        ];
        if (packs.Count > 0)
            Game.GameStateMachine.ChangeState<SkillTokenOffersState, SkillTokenOffersModel>(
                new(packs, Game.PlayerManager.Player.Resources),
                ChangeStateFlag.Add
            );
        else
            OpenShop();
    }

    void OpenShop()
    {
        // The shop opens only if its token category exists and has items; otherwise a popup tells
        // the player.
        if (Game.ShopCategoriesManager.GetCategory(ShopItemType.SKILL_TOKEN) is { ShopItems.Count: > 0 })
            Game.ShopManager.OpenShop(ShopEnterModel.FromSC(), ShopItemType.SKILL_TOKEN);
        else
            Game.PopupsManager.OpenOkPopup("skills.tokens", "skills.tokens.none");
    }

    /// <summary>
    /// Only sends the request; the model of the tree is not touched here.
    /// </summary>
    public void DebugSkillTreeFillAllSkills(SkillTreeModel tree) =>
        SendNotification(
            new DebugSkillTreeFillAllSkillsRequest { skillTreeId = tree.Id, fisheryId = tree.Fishery?.Id }
        );
}
