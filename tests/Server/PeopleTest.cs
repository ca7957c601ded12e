using System.Text;
using Tarnhook.Protocol;

namespace Tarnhook.Server.Tests;

/// <summary>What players own, wear and see of each other.</summary>
public sealed class PeopleTest : IDisposable
{
    readonly PlayedServer played = new();
    readonly BareClient client;

    public PeopleTest() => client = played.Connect();

    public void Dispose()
    {
        client.Dispose();
        played.Dispose();
    }

    [Fact]
    public void Who_came_from_nowhere_has_a_country_as_soon_as_his_machine_names_it()
    {
        string? From(string country)
        {
            using var server = LocalServer.Start(played.Folder + "/home", PlayedServer.Content, country: country);
            using var anna = new BareClient(server.Port);
            return anna.LogIn("anna").playerInfo!.generalInfo!.country;
        }
        Assert.Equal(["--", "DE", "DE"], [From(""), From("DE"), From("US")]);
    }

    [Fact]
    public void Nothing_is_left_of_an_erased_account()
    {
        const string key = "the-key-of-anna";
        const string name = "Annabelle";
        int first = NumberOf(client.LogIn(key));
        client.Ask<NameChangeReply>(
            new NameChangeRequest { newName = name, source = NameChangeRequest.Source.SETTINGS }
        );
        Fish(1);
        client.Send(new DeleteAccountNotification());

        using (var again = played.Connect())
        {
            var anew = again.LogIn(key);
            Assert.NotEqual(first, NumberOf(anew));
            Assert.NotEqual(name, anew.playerInfo!.generalInfo!.name);
            Assert.False(again.Ask<PlayerProfileReply>(new PlayerProfileRequest { id = $"{first}" }).result);
            again.Send(new DeleteAccountNotification());
        }
        played.Server.Dispose();
        foreach (var file in Directory.GetFiles(played.Folder))
        {
            var bytes = File.ReadAllBytes(file).AsSpan();
            Assert.True(bytes.IndexOf(Encoding.UTF8.GetBytes(name)) < 0, file);
            Assert.True(bytes.IndexOf(Encoding.UTF8.GetBytes(key)) < 0, file);
        }
        // The numbers that were given are all that is remembered.
        played.Restart();
        using var last = played.Connect();
        Assert.True(NumberOf(last.LogIn(key)) > first + 1);
    }

    [Fact]
    public void Friends_know_each_other_also_after_the_server_has_been_away()
    {
        int anna = NumberOf(client.LogIn("anna"));
        using (var other = played.Connect())
        {
            int bea = NumberOf(other.LogIn("bea"));
            other.Send(new MakeFriendsRequest { SenderPlatformId = $"{anna}", ReceiverPlatformId = $"{bea}" });
        }
        played.Restart();
        using var again = played.Connect();
        again.LogIn("anna");
        Assert.Single(again.Ask<GetFriendsMessagesReply>(new GetFriendsMessagesRequest()).messages);
    }

    [Fact]
    public void Nobody_has_more_trophies_than_he_ever_had()
    {
        client.LogIn("anna");
        var ranking = client.Ask<GetDuelRankingReply>(new GetDuelRankingRequest()).global;
        Assert.NotEmpty(ranking);
        foreach (var other in ranking.Select(each => each.playerInfo!).Where(each => each.throphies > 0))
            if (client.Ask<PlayerProfileReply>(new PlayerProfileRequest { id = other.id }).profile is { } profile)
                Assert.True(
                    profile.vanityStats.Find(each => each.type == VanityStatType.HIGHEST_ELO)!.value >= other.throphies
                );
    }

    [Fact]
    public void Only_what_was_won_can_be_worn()
    {
        client.LogIn("anna");
        Assert.False(client.Ask<SetAvatarReply>(new SetAvatarRequest { id = "octopus" }).result);
        Assert.True(client.Ask<SetAvatarReply>(new SetAvatarRequest { id = "yuki" }).result);
        using var other = played.Connect();
        int number = NumberOf(client.LogIn("anna"));
        other.LogIn("bert");
        var card = other.Ask<PlayerCardReply>(new PlayerCardRequest { id = $"{number}" });
        Assert.Equal("yuki", card.info!.generalInfo!.avatarId);
    }

    [Fact]
    public void Achievements_letters_and_badges_pay_once()
    {
        client.LogIn("anna");
        var achievement = new ClaimAchievementRequest { achievementId = "fish" };
        Assert.False(IsPaid(achievement));
        Fish(10);
        Assert.True(IsPaid(achievement));
        Assert.False(IsPaid(achievement));

        var letter = client.Ask<InboxOpenedReply>(new InboxOpenedRequest()).messagesToShow.Single();
        Assert.True(IsPaid(new ClaimInboxRewardRequest { messageId = letter }));
        Assert.False(IsPaid(new ClaimInboxRewardRequest { messageId = letter }));
        Assert.Empty(client.Ask<InboxOpenedReply>(new InboxOpenedRequest()).messagesToShow);

        Fish(15);
        var badges = client.Ask<ProgressiveBadgesReply>(new ProgressiveBadgesRequest()).badges;
        var ready = badges.SelectMany(badge => badge.levels).First(level => level.achieved && !level.rewardsClaimed);
        Assert.True(IsPaid(new ProgressiveBadgeClaimRewardRequest { progressiveBadgeLevelId = ready.id }));
        Assert.False(IsPaid(new ProgressiveBadgeClaimRewardRequest { progressiveBadgeLevelId = ready.id }));
    }

    [Fact]
    public void An_achievement_that_nobody_can_judge_costs_nobody_the_others()
    {
        var design = ProtoMessage.Parse<GameModelProto>(
            File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "resources", "model.bytes"))
        );
        string asked = design.achievementTable[0].achievementLevels[0].questId;
        design.questTable.Find(quest => quest.id == asked)!.goal!.goalType =
            QuestGoalTypeEnumProto.SUM_COMPLETED_DAILY_QUEST_GROUP;
        using var server = new PlayedServer(content: new(design));
        using var player = server.Connect();
        Assert.Equal(design.achievementTable.Count - 1, player.LogIn("anna").playerInfo!.achievements.Count);
    }

    [Fact]
    public void A_gift_that_is_overlooked_comes_by_itself_once()
    {
        client.LogIn("anna");
        Fish(1);
        var ask = new GetMainscreenMessageRequest();
        Assert.Null(client.Ask<GetMainscreenMessageReply>(ask).message);
        played.Clock.Advance(24 * 3600);
        var message = ProtoMessage.Parse<MainscreenMessageProto>(client.Ask<GetMainscreenMessageReply>(ask).message!);
        Assert.Null(client.Ask<GetMainscreenMessageReply>(ask).message);
        Assert.True(IsPaid(new ClaimInboxRewardRequest { messageId = message.id }));
    }

    [Fact]
    public void The_first_half_hour_brings_an_achievement_and_a_badge()
    {
        new Angler(client, played.Clock, PlayedServer.Content, seed: 1).PlayUntil(1800);
        var info = client.Ask<MyProfileReply>(new MyProfileRequest()).playerInfo!;
        Assert.Contains(info.achievements, each => each.readyToClaim);
        var badges = client.Ask<ProgressiveBadgesReply>(new ProgressiveBadgesRequest()).badges;
        // Everybody has the first level of each.
        Assert.Contains(badges, badge => badge.levels.Count(level => level.achieved) > 1);
    }

    [Fact]
    public void A_profile_tells_others_nothing_of_the_purse()
    {
        int number = NumberOf(client.LogIn("anna"));
        Fish(1);
        using var other = played.Connect();
        other.LogIn("bert");
        var seen = other.Ask<PlayerProfileReply>(new PlayerProfileRequest { id = $"{number}" }).profile!;
        Assert.Equal($"{number}", seen.generalInfo!.id);
        Assert.Empty(seen.resources);
        Assert.Null(seen.equipment);
    }

    static int NumberOf(MyProfileReply reply) => int.Parse(reply.playerInfo!.generalInfo!.id!);

    bool IsPaid(ProtoMessage claim) =>
        client
            .Send(claim)
            .Any(reply =>
                reply
                    is ClaimAchievementReply { reward: not null }
                        or ClaimInboxRewardReply { reward: not null }
                        or ProgressiveBadgeClaimRewardReply { reward: not null }
            );

    void Fish(int count)
    {
        for (int i = 0; i < count; i++)
        {
            client.Send(new StartFishingRequest());
            played.Clock.Advance(60);
            client.Send(FirstHourTest.Success(1));
        }
    }
}
