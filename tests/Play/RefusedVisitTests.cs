using Tarnhook.Engine;
using Tarnhook.Features.BossHunt;
using Tarnhook.Features.Guests;
using Tarnhook.Features.MainScreen;
using Tarnhook.Features.Shop;
using Tarnhook.Protocol;
using Tarnhook.Server.Developers;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Play;

/// <summary>Hunts and guests stay only for a while: one refusal must not cost the player the visit.</summary>
public sealed class RefusedVisitTests : IDisposable
{
    readonly PlayedGame played = new(new Trial(30, DayOfWeek.Tuesday));

    public void Dispose() => played.Dispose();

    BonanzaManager Bonanza => played.Game.BonanzaManager;

    [Fact]
    public void A_hunt_is_on_though_the_question_what_it_is_about_is_refused_once()
    {
        // On some days there is one as soon as the game begins.
        played.RefuseOnce<BossHuntDynamicModelRequest>();
        played.ReachMainScreen();
        played.Game.Command("BossHunts.Call");
        played.Until(() => played.Game.BossHuntManager.AllEvents.Any(hunt => hunt.BossHuntModel.IsValid));
        Assert.NotEmpty(played.Refusals);
    }

    [Fact]
    public void Nobody_is_kept_at_the_cards_whose_reward_is_refused_and_it_waits()
    {
        BeginRound();
        foreach (var _ in Bonanza.CurrentRound!.Fishes)
            played.Game.Command("Bonanza.Land", ("points", 100_000));
        played.Until(() => Bonanza.CurrentRound!.IsEnded);
        played.Engine.Run(60);
        played.Refuse<BonanzaRoundClaimRewardsRequest>();
        played.Engine.Tap(KeyCode.Escape);
        played.UntilOpen<MainScreenWindowState>();
        Assert.NotNull(Bonanza.CurrentRound);
        played.Server.Trouble = null;
        Bonanza.OnBonanzaClicked();
        played.UntilOpen<BonanzaRoundWindowState>();
        played.Engine.Run(60);
        played.Engine.Tap(played.Find<BonanzaRoundWindow>().claimButton);
        played.Until(() => Bonanza.CurrentRound is null);
    }

    [Fact]
    public void Whoever_cannot_reach_the_water_of_his_fish_stays_at_the_cards()
    {
        BeginRound();
        var here = played.Game.FisheryManager.CurrentFisheryModel;
        var away = played.Game.PlayerManager.Player.Backpack.Lures.First(lure =>
            lure is { IsActive: true, Fish: not null } && lure.Fishery is { } water && water.Id != here!.Id
        );
        played.Refuse<ChangeFisheryRequest>();
        var chosen = Bonanza.OnRoundRedrawFishChosen(away.Fish!.Id);
        played.Until(() => chosen.IsCompleted);
        Assert.False(chosen.Result);
        Assert.Equal(here, played.Game.FisheryManager.CurrentFisheryModel);
    }

    BonanzaLureRevealWindow RevealCards()
    {
        BeginRound();
        played.Engine.Run(60);
        played.Engine.Tap(played.Find<BonanzaRoundWindow>().revealButton);
        played.UntilOpen<BonanzaLureRevealWindowState>();
        var cards = played.Find<BonanzaLureRevealWindow>();
        played.Until(() => cards.below is { Interactable: true, Alpha: 1 });
        return cards;
    }

    [Fact]
    public void A_chosen_fish_that_is_refused_lies_with_the_other_cards_again()
    {
        var cards = RevealCards();
        played.Refuse<BonanzaFishingStartRequest>();
        played.Engine.Tap(cards.leftFishChoseButton);
        played.UntilOpen<BonanzaRoundWindowState>();
        played.Server.Trouble = null;
        played.Engine.Run(60);
        played.Engine.Tap(played.Find<BonanzaRoundWindow>().revealButton);
        played.UntilOpen<BonanzaMainscreenWindowState>();
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void When_the_guest_has_gone_his_fish_lead_nowhere_but_back(bool isAtWater)
    {
        var cards = RevealCards();
        if (isAtWater)
        {
            played.Engine.Tap(cards.leftFishChoseButton);
            played.UntilOpen<BonanzaMainscreenWindowState>();
            played.Engine.Run(60);
        }
        played.Game.Command("Maker.Wait", ("hours", 48));
        played.Until(() => Bonanza.CurrentRound is null);
        played.Engine.Tap(isAtWater ? played.Find<BonanzaMainscreenWindow>().castButton : cards.leftFishChoseButton);
        // Nor is he kept at the table.
        played.Until(() =>
            played.Window
                is not (BonanzaMainscreenWindowState or BonanzaLureRevealWindowState or BonanzaRoundWindowState)
        );
    }

    [Fact]
    public void Nobody_is_asked_for_tokens_when_the_guest_has_gone()
    {
        Call("bonanza", () => Bonanza.Visit);
        Bonanza.OnBonanzaClicked();
        played.UntilOpen<ConfirmBuyPopupState>();
        played.Game.Command("Maker.Wait", ("hours", 48));
        // Others may have something to say after two days.
        played.Until(() => played.Window is not ConfirmBuyPopupState);
        Assert.Null(Bonanza.CurrentRound);
    }

    [Fact]
    public void Whoever_has_pressed_twice_can_say_no_twice()
    {
        Call("bonanza", () => Bonanza.Visit);
        Bonanza.OnBonanzaClicked();
        Bonanza.OnBonanzaClicked();
        played.UntilOpen<ConfirmBuyPopupState>();
        int frame = 0;
        played.Until(() =>
        {
            if (++frame % 40 == 0 && played.Window is ConfirmBuyPopupState)
                played.Engine.Tap(KeyCode.Escape);
            return frame > 240;
        });
        Assert.IsNotType<ConfirmBuyPopupState>(played.Window);
    }

    [Fact]
    public void From_above_the_cards_the_way_back_ends_at_them_and_leaving_them_by_any_way_ends_the_round_window()
    {
        BeginRound();
        var states = played.Game.GameStateMachine;
        played.Game.ShopManager.OpenShop(ShopEnterModel.FromSC());
        played.Engine.Run(60);
        states.BackToMainscreen();
        played.UntilOpen<BonanzaRoundWindowState>();
        states.PopManyStates(state => state is MainScreenWindowState);
        played.UntilOpen<MainScreenWindowState>();
        // What is told now is heard at once.
        Bonanza.EventAvailabilityModel.Update(new() { status = BonanzaEventAvailability.Status.UNAVAILABLE });
        Assert.False(Bonanza.EventAvailabilityModel.EventPlayable);
    }

    [Fact]
    public void A_card_whose_draws_grow_dearer_says_so()
    {
        Call("bingo", () => played.Game.BingoManager.Visit);
        var card = played.Game.BingoManager.Model.AvailableModels[0].CurrentCardModel;
        var told = new BingoCard
        {
            bingoCardId = card.CardId,
            ascendingDiagonalRewardField = Tell(card.AllFields[^2]),
            descendingDiagonalRewardField = Tell(card.AllFields[^1]),
            singleDrawPrice = new()
            {
                price = card.SingleDrawPrice!.Price + 1,
                resource = new() { id = "default" },
            },
            multiDrawPrice = new()
            {
                price = card.MultiDrawPrice!.Price + 2,
                resource = new() { id = "default" },
            },
        };
        told.matrixFields.AddRange(card.AllFields.SkipLast(2).Select(Tell));
        var (one, many) = (card.SingleDrawPrice.Price, card.MultiDrawPrice.Price);
        card.Update(told);
        Assert.Equal((one + 1, many + 2), (card.SingleDrawPrice.Price, card.MultiDrawPrice.Price));

        static BingoCardField Tell(BingoCardFieldModel field) => new() { fieldId = field.FieldId };
    }

    void BeginRound()
    {
        Call("bonanza", () => Bonanza.Visit);
        Bonanza.OnBonanzaClicked();
        played.UntilOpen<ConfirmBuyPopupState>();
        played.Engine.Run(40);
        played.Engine.Tap(played.Find<ConfirmBuyPopup>().priceButton);
        played.UntilOpen<BonanzaRoundWindowState>();
    }

    [Fact]
    public void Reels_whose_pull_is_refused_come_to_rest_and_can_be_pulled_again()
    {
        Call("slots", () => played.Game.SlotMachineManager.Visit);
        // Not by the manager: it would remember that for the next game of this program, too.
        played.Game.SlotMachineManager.AvailableMachines.SlotMachines.ForEach(machine => machine.NotifySeen());
        played.Game.SlotMachineManager.OpenSlotMachineWindow();
        played.UntilOpen<SlotMachineWindowState>();
        played.Engine.Run(60);
        var window = played.Find<SlotMachineWindowView>();
        played.Refuse<SlotMachineDrawRequest>();
        played.Engine.Tap(window.drawButton.button);
        played.Until(() => !played.Refusals.IsEmpty);
        played.Until(() => window.drawButton.button.IsInteractable());
        played.Server.Trouble = null;
        int before = Tokens;
        played.Engine.Tap(window.drawButton.button);
        played.Until(() => Tokens < before);
    }

    [Fact]
    public void The_wheel_stays_though_the_question_how_long_is_refused()
    {
        Call("wheel", () => played.Game.WheelOfFortuneManager.Visit);
        var wheels = played.Game.WheelOfFortuneManager;
        played.Refuse<FortuneWheelStatusRequest>();
        wheels.SendScheduleRequest();
        played.Until(() => !played.Refusals.IsEmpty);
        // Answers come in the order of the questions.
        var later = wheels.SendGetWheelsListRequest();
        played.Until(() => later.IsCompleted);
        Assert.True(wheels.Visit.IsOn);
    }

    [Fact]
    public void Energy_that_is_refused_is_not_celebrated()
    {
        played.ReachMainScreen();
        var passes = played.Game.BattlePassManager;
        var pass = passes.BattlePassModels.First(each => each.IsBuyEnergyAvailable);
        bool isBought = false;
        played.Refuse<BattlePassBuyEnergyRequest>();
        passes.BuyEnergy(pass.Id, () => isBought = true);
        played.Until(() => !played.Refusals.IsEmpty);
        played.Until(() => !played.Game.WindowManager.IsBlocking);
        played.Engine.Run(60);
        Assert.False(isBought);
        played.Server.Trouble = null;
        passes.BuyEnergy(pass.Id, () => isBought = true);
        played.Until(() => isBought);
    }

    int Tokens => played.Game.PlayerManager.Player.Resources.GetOrCreateResource("default").Amount;

    void Call(string guest, Func<GuestVisit> visit)
    {
        played.ReachMainScreen();
        played.Game.Command("Welcome.Call", ("guest", guest));
        played.Until(() => visit().IsOn);
    }

    [Fact]
    public void What_is_won_while_the_player_takes_the_rest_stays_to_be_taken()
    {
        Call("bingo", () => played.Game.BingoManager.Visit);
        played.Game.BingoManager.OpenBingoWindow();
        played.UntilOpen<BingoWindowState>();
        played.Engine.Run(60);
        var window = played.Find<BingoMainView>();
        Draw();
        played.Until(() => window.blockable[0].Interactable);
        Draw();
        played.Engine.Tap(window.rewardPanel.claimButton);
        played.Until(() => played.Window is not BingoWindowState);
        // Plain rewards go by themselves; packs want to be opened.
        int frame = 0;
        played.Until(() =>
        {
            if (++frame % 60 == 0 && played.Window is { IsActive: true } and not BingoWindowState)
                played.Engine.Tap(KeyCode.Space);
            return played.Window is BingoWindowState { IsActive: true };
        });
        played.Until(() => window.blockable[0].Interactable);
        Assert.Equal("on", window.rewardPanel.Model.VisibleState.Value);

        void Draw()
        {
            played.Engine.Tap(window.singleDrawButton.button);
            played.Until(() => !window.blockable[0].Interactable);
        }
    }
}
