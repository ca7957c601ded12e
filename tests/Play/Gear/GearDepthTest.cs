using Tarnhook.Engine;
using Tarnhook.Features.Rewards;
using Tarnhook.Framework.Root;
using Tarnhook.Gear;
using Tarnhook.Server.Developers;

namespace Tarnhook.Tests.Play.Gear;

/// <summary>What keeps a player busy after the tenth hour, done once by hand. Pictures lie in "out/film/gear".</summary>
[Trait("Speed", "Slow")]
public sealed class GearDepthTest : IDisposable
{
    readonly PlayedGame played = new(new Trial(Level: 30));

    public GearDepthTest() => played.ReachMainScreen();

    public void Dispose() => played.Dispose();

    Game Game => played.Game;

    void Shoot(string name) => played.Shoot($"gear/{name}");

    void Open(GearPanelType page)
    {
        Game.GameStateMachine.ChangeState<GearWindowState, GearStateModel>(
            new(page) { InitialFishery = Game.FisheryManager.GetFishery("lake") },
            ChangeStateFlag.Add
        );
        played.UntilOpen<GearWindowState>();
        played.Engine.Run(60);
    }

    [Fact]
    public void Skills_are_learnt_for_tokens_and_for_pearls()
    {
        Game.Command("SkillBook.Give", ("water", "lake"), ("amount", "4"));
        Open(GearPanelType.SKILL_TREE);
        Shoot("skills");
        var tree = Game.SkillTreeManager.GetSkillTreeForFishery("lake")!;
        var details = played.Find<SkillDetailsView>();
        played.Engine.Tap(details.buyButton);
        played.Until(() => tree.RootSkill.CurrentLevel == 1);
        played.Engine.Tap(details.buyButton);
        played.Until(() => tree.RootSkill.CurrentLevel == 2);
        Assert.Equal(1, tree.SkillToken!.Amount);

        // The third level takes three tokens, and only one is left.
        played.Engine.Run(60);
        Shoot("skills-learnt");
        int pearls = Game.PlayerManager.Player.Resources.HardCurrency.Amount;
        played.Engine.Tap(details.supplyOfferBuyButton);
        played.UntilOpen<Ui.Shared.ConfirmBuyPopupState>();
        played.Engine.Run(40);
        Shoot("skills-pearls");
        played.Engine.Tap(played.Find<Ui.Shared.ConfirmBuyPopup>().priceButton);
        played.Until(() => tree.RootSkill.CurrentLevel == 3);
        Assert.Equal(
            (0, pearls - 24),
            (tree.SkillToken.Amount, Game.PlayerManager.Player.Resources.HardCurrency.Amount)
        );
    }
}
