using Tarnhook.Debug;
using Tarnhook.Features.Clans;
using Tarnhook.Features.MainScreen;
using Tarnhook.Player;
using Tarnhook.Protocol;
using Tarnhook.Tests.Gear;
using static Tarnhook.Protocol.ClanPackInfo.ClanPackStatus;

namespace Tarnhook.Tests.Clans;

public sealed class ClanPackTests
{
    static readonly Dictionary<string, ClanPackContentModel> contents = new[] { "one", "two", "three" }.ToDictionary(
        id => id,
        id => new ClanPackContentModel(
            new()
            {
                id = id,
                goalIconAssetBundleEntry = new(),
                clanPackLevels =
                {
                    new() { requiredAmount = 10, largeIconAssetBundleEntry = new() },
                    new()
                    {
                        level = 1,
                        requiredAmount = 20,
                        largeIconAssetBundleEntry = new(),
                    },
                },
            }
        )
    );

    readonly ClanPacksPanelModel packs = new();

    void Tell(bool clean, params ClanPackInfo[] told) =>
        packs.Update(
            told.Select(info => (info, contents[info.packId!])),
            id => id == 99 ? null : new(0, RoleInClan.Member, 0, new PlayerProfileModel(), false),
            clean
        );

    IEnumerable<string> Shown => packs.SlotModels.Select(slot => slot.ContentModel.PackId);

    [Fact]
    public void Who_has_brought_equally_much_shares_a_place_and_strangers_have_none()
    {
        var info = new ClanPackInfo { packId = "one" };
        info.members.AddRange(
            new double[] { 10, 30, 5, 10, 30, 40 }.Select(
                (amount, i) => new ClanPackPlayerInfo { id = amount == 40 ? 99 : i, contributionAmount = amount }
            )
        );
        Tell(false, info);
        Assert.Equal([1, 1, 2, 2, 3], packs.SlotModels[0].Contributors.Select(each => each.Place));
    }

    [Fact]
    public void Who_is_not_named_again_has_still_brought_something()
    {
        Tell(false, With((1, 30), (2, 10)));
        Tell(false, With((2, 40)));
        Assert.Equal([40, 30], packs.SlotModels[0].Contributors.Select(each => each.ContributionAmount));

        static ClanPackInfo With(params (int Id, double Amount)[] members)
        {
            var info = new ClanPackInfo { packId = "one" };
            info.members.AddRange(
                members.Select(each => new ClanPackPlayerInfo { id = each.Id, contributionAmount = each.Amount })
            );
            return info;
        }
    }

    sealed class Forgetful : StubRequestProcessor
    {
        public Forgetful() => Answer<GetPlayerGeneralInfosRequest>(_ => []);
    }

    sealed class Counter : StubRequestProcessor
    {
        public int Asked { get; private set; }

        public Counter() =>
            Answer<RefreshClanPacksNotification>(_ =>
            {
                Asked++;
                return [];
            });
    }

    /// <summary>With a pack in the design, in a clan.</summary>
    static PlayedGame Play(bool arePacksOn = false)
    {
        var played = new PlayedGame(change: root =>
        {
            root.clanSettings!.clanPackEnabled = arePacksOn;
            root.clanPacks.Add(
                new()
                {
                    id = "one",
                    goalIconAssetBundleEntry = new(),
                    clanPackLevels =
                    {
                        new() { requiredAmount = 10, largeIconAssetBundleEntry = new() },
                    },
                }
            );
        });
        played.Ask<ApplyToClanReply>(new ApplyToClanRequest { clanId = 2, message = "" });
        var refresh = played.Game.ClanManager.Refresh();
        played.Until(() => refresh.IsCompleted);
        return played;
    }

    sealed class Teller : StubRequestProcessor
    {
        public Teller() =>
            Answer<RefreshClanPacksNotification>(_ =>
                [new ClanPacksRefreshedNotification { clanPacks = { new ClanPackInfo { packId = "one" } } }]
            );
    }

    /// <summary>After a login the clan itself has not been asked for yet.</summary>
    [Fact]
    public void A_way_to_a_pack_leads_there_before_anybody_has_looked_at_the_clan()
    {
        using var played = Play(arePacksOn: true);
        played.Game.ConnectionManager.Add(new Teller());
        played.Hear(new KickedOutFromClanMessage());
        played.Until(() => !played.Game.ClanManager.HasClan);
        played.Player.Profile.Clan.Update(2, "", null, null);
        played.Game.ShortcutManager.Open(
            new ShortcutContentModel(ShortcutType.CLAN_PACK).SetParameter(ShortcutParameterType.CLAN_PACK_ID, "one")
        );
        played.Until(() => played.Game.ClanPacksManager.ClanPacksPanelModel.Chosen is not null);
    }

    [Fact]
    public void The_packs_do_not_wait_until_it_is_known_who_else_has_helped()
    {
        using var played = Play();
        played.Game.ConnectionManager.Add(new Forgetful());
        var gone = new ClanPackPlayerInfo { id = 123_456, contributionAmount = 3 };
        played.Hear(
            new ClanPacksRefreshedNotification
            {
                clanPacks =
                {
                    new ClanPackInfo { packId = "one", members = { gone } },
                },
            }
        );
        played.Engine.Run(5);
        Assert.Single(played.Game.ClanPacksManager.ClanPacksPanelModel.SlotModels);
    }

    /// <summary>Some servers say only when it ends, not when it changes next.</summary>
    [Fact]
    public void When_a_pack_has_ended_the_server_is_asked_what_is_in_it()
    {
        using var played = Play();
        var counter = new Counter();
        played.Game.ConnectionManager.Add(counter);
        played.Hear(
            new ClanPacksRefreshedNotification
            {
                clanPacks =
                {
                    new ClanPackInfo
                    {
                        packId = "one",
                        status = ACTIVE,
                        timeToEnd = 2,
                    },
                },
            }
        );
        played.Until(() => counter.Asked > 0);
    }

    [Fact]
    public void What_the_player_can_join_comes_first_and_what_is_gone_goes_only_when_asked()
    {
        var late = new ClanPackInfo { packId = "one", status = ACTIVE };
        var running = new ClanPackInfo
        {
            packId = "two",
            status = ACTIVE,
            canParticipate = true,
        };
        var coming = new ClanPackInfo
        {
            packId = "three",
            status = APPROACHING,
            canParticipate = true,
        };
        Tell(false, late, coming, running);
        Assert.Equal(["two", "three", "one"], Shown);
        Tell(false, coming);
        Assert.Equal(3, packs.SlotModels.Count);
        Tell(true, coming);
        Assert.Equal(["three"], Shown);
    }

    [Theory]
    [InlineData(ACTIVE, 0, 100, true, false, "NORMAL")]
    [InlineData(APPROACHING, 0, 100, true, false, "WAITING")]
    [InlineData(ACTIVE, 0, 100, false, false, "LOCKED")]
    [InlineData(READY_TO_OPEN, 1, 0, true, false, "LOCKED")]
    [InlineData(READY_TO_OPEN, 1, 0, false, true, "CLAIMED")]
    public void A_card_says_what_can_be_done(
        ClanPackInfo.ClanPackStatus status,
        int level,
        int seconds,
        bool canJoin,
        bool isClaimed,
        string state
    )
    {
        Tell(
            false,
            new ClanPackInfo
            {
                packId = "one",
                status = status,
                currentLevel = level,
                currentAmount = 15,
                timeToEnd = seconds,
                canParticipate = canJoin,
                wasClaimed = isClaimed,
            }
        );
        Assert.Equal(state, ClanPackSlotElement.StateOf(packs.SlotModels[0]).State);
    }
}
