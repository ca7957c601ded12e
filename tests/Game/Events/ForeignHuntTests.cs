using Tarnhook.Content;
using Tarnhook.Debug;
using Tarnhook.Features.BossHunt;
using Tarnhook.Features.Events;
using Tarnhook.Localization;
using Tarnhook.Protocol;
using Tarnhook.Rendering;
using Tarnhook.Tests.Gear;
using Tarnhook.Ui.Shared;

namespace Tarnhook.Tests.Events;

/// <summary>A hunt of a server that tells no more than it must, and what it tells later.</summary>
public sealed class ForeignHuntTests : IDisposable
{
    sealed class Plain : StubRequestProcessor
    {
        public BossHuntInfo Told { get; } = new() { bossHuntId = "hunt", points = 60 };
        public int Claims { get; private set; }

        /// <summary>Whom the first stretch is about.</summary>
        public string First { get; set; } = "mossback";

        public Plain()
        {
            var design = new BossHuntDynamicModel
            {
                id = "hunt",
                ticketResourceId = "TICKET",
                segment = new()
                {
                    introduction = new() { featuredBossId = "mossback" },
                    sectionIds = { "bare", "first", "last" },
                },
            };
            Answer<BossHuntDynamicModelRequest>(_ =>
                [
                    new BossHuntDynamicModelReply
                    {
                        bossHuntModels = { design },
                        bossHuntSectionModels =
                        {
                            new() { id = "bare" },
                            Stretch("first", 0),
                            Stretch("last", 100),
                        },
                    },
                ]
            );
            Answer<BossHuntInfoRequest>(_ => [new BossHuntInfoReply { info = Told }]);
            Answer<BossHuntClaimMilestoneRewardsRequest>(_ =>
            {
                Claims++;
                return [new BossHuntClaimMilestoneRewardsReply()];
            });
        }

        BossHuntSectionDynamicModel Stretch(string id, int from) =>
            new()
            {
                id = id,
                featuredBossId = id == "last" ? "lanternjaw" : First,
                milestones =
                {
                    new() { id = $"{id}.1", points = from },
                    new()
                    {
                        id = $"{id}.2",
                        points = from + 100,
                        displayPositionX = 1,
                    },
                },
                bets =
                {
                    new()
                    {
                        id = "one",
                        resourceCost = 1,
                        scoreMultiplier = 1,
                    },
                },
            };
    }

    readonly PlayedGame played;
    readonly Plain server = new();

    public ForeignHuntTests()
    {
        played = new(change: design =>
            design.bossCollectionTable.ForEach(page => page.entries.Add(new() { id = "long gone" }))
        );
        played.Game.ConnectionManager.Add(server);
    }

    public void Dispose() => played.Dispose();

    BossHuntManager Hunts => played.Game.BossHuntManager;

    BossHuntModel Tell(string? section, BossHuntInfo.BossHuntStatus status = BossHuntInfo.BossHuntStatus.ACTIVE)
    {
        (server.Told.currentSectionId, server.Told.status) = (section, status);
        played.Hear(new BossHuntInfoNotification { infos = { server.Told } });
        played.Until(() => Hunts.AllEvents.Any(hunt => hunt.Id == "hunt"), 10);
        return Hunts.AllEvents.First(hunt => hunt.Id == "hunt").BossHuntModel;
    }

    BossHuntWindow Open(BossHuntModel hunt)
    {
        Hunts.OpenMainWindow(hunt, ChangeStateFlag.Add);
        played.Until(() => played.Game.GameStateMachine.CurrentState is BossHuntWindowState { IsActive: true });
        played.Until(() => server.Claims > 0, 10);
        played.UntilCalm();
        return played.View<BossHuntWindow>();
    }

    [Fact]
    public void Who_is_through_with_it_stands_at_its_end_though_no_stretch_is_named()
    {
        server.Told.points = 250;
        var window = Open(Tell(null));
        Assert.Equal(
            ("The end", Phrasel.GetPhrasel(LiveContent.GetBossHuntBoss("lanternjaw").NameId), false),
            (
                window.fightElement.bossHuntCompleteText.Node.Active ? "The end" : "Nowhere",
                window.bossNameElement.nameText.Get<Label>()!.Text,
                window.headerElement.durationTimerText.Node.Active
            )
        );
    }

    /// <summary>Else the water there is empty.</summary>
    [Theory]
    [InlineData("mossback", ModelLook.Shown)]
    [InlineData("", ModelLook.NotCaught)]
    public void A_stretch_about_nobody_shows_only_a_shape(string boss, ModelLook look)
    {
        server.First = boss;
        var swimming = Open(Tell("first")).fishModelRenderer.Swimming;
        played.Until(() => swimming.Current == FishModelRenderer.State.Shown, 10);
        Assert.Equal(look, swimming.Fish.Look);
    }

    [Fact]
    public void Points_that_come_while_its_path_is_open_are_shown_and_paid_at_once()
    {
        var hunt = Tell("first");
        Open(hunt);
        int claims = server.Claims;
        server.Told.points = 120;
        Tell("last");
        played.Until(() => server.Claims > claims, 10);
        Assert.Equal(120, hunt.PreviousPoints);
        Assert.Equal(claims + 1, server.Claims);
    }

    [Fact]
    public void One_that_is_not_on_says_so_and_leaves_the_player_where_he_is()
    {
        server.Told.timeToStart = 3 * 86_400;
        var hunt = Tell("first", BossHuntInfo.BossHuntStatus.APPROACHING).BossHuntEventModel!;
        played.Game.EventManager.OpenEventWindow(hunt);
        played.Until(() => played.Game.GameStateMachine.CurrentState is SimplePopupState { IsActive: true });
        var popup = played.View<SimpleMainPopupView>();
        Assert.Contains("3", popup.Model.Description);
    }

    [Fact]
    public void What_the_design_has_dropped_costs_neither_tickets_nor_album()
    {
        played.Hear(
            new BossHuntTicketOffersStatusNotification
            {
                offers =
                {
                    new() { id = "long gone" },
                    new() { id = "tickets.1" },
                },
                iapOffers = { new BossHuntTicketIAPOfferStatus { id = "long gone" } },
            }
        );
        played.Engine.Run(5);
        Assert.Equal(["tickets.1"], Hunts.GetTicketOffers(null).Select(offer => offer.OfferId));
        Assert.NotNull(played.Game.BossCollectionManager.BossCollectionProfileModel);
    }
}
