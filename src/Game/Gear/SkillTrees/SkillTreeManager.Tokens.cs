using Tarnhook.Content;
using Tarnhook.Protocol;

namespace Tarnhook.Gear;

// Where more tokens come from, and what developers do without any.
public partial class SkillTreeManager
{
    /// <summary>Opens the little shop for the tokens of one water.</summary>
    public async Task ShowSkillTokenOffers(string fisheryId)
    {
        var reply = await SendRequest<SkillTreeSkillOffersReply>(
            new SkillTreeSkillOffersRequest { fisheryId = fisheryId }
        );
        List<SkillTokenPackShopItemModel> packs =
        [
            .. reply.items.Select(each => new SkillTokenPackShopItemModel(each)),
        ];
        if (packs.Count == 0)
            Game.PopupsManager.OpenOkPopup("skills.tokens", "skills.tokens.none");
        else
            Game.GameStateMachine.ChangeState<SkillTokenOffersState, SkillTokenOffersModel>(
                new(packs, Game.PlayerManager.Player.Resources),
                ChangeStateFlag.Add
            );
    }

    public void DebugSkillTreeFillAllSkills(SkillTreeModel tree) =>
        SendNotification(
            new DebugSkillTreeFillAllSkillsRequest { skillTreeId = tree.Id, fisheryId = tree.Fishery?.Id }
        );
}
