using Tarnhook.Protocol;
using Tarnhook.Tests;

namespace Tarnhook.Server.Tests;

public sealed class OtherFacesTest
{
    [Fact]
    public void What_is_out_of_season_is_seen_by_who_has_it_and_others_show_what_the_design_gives_them()
    {
        using var played = new PlayedServer(typeof(OtherFacesTest).Assembly, OtherDesign.Content);
        using var client = played.LogIn();
        Assert.Equal([OtherFaces.Past], Hidden());
        client.Command("Looks.AddAll");
        Assert.Empty(Hidden());

        var card = client.Ask<PlayerCardReply>(new PlayerCardRequest { id = "100100" }).info!;
        Assert.Equal(OtherFaces.Sunset, card.vanityItemsPublicInfo!.cardBackgroundId);

        IEnumerable<string?> Hidden() =>
            client
                .Ask<GetVanityItemsReply>(new GetVanityItemsRequest { type = VanityItemType.AVATAR_FRAME })
                .items.Where(each => !each.isVisible)
                .Select(each => each.id);
    }
}
