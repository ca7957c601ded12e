using Tarnhook.Design.Content;
using Tarnhook.Design.Fisheries;
using Tarnhook.Protocol;
using static Tarnhook.Protocol.NavigationPopupSectionProto;

namespace Tarnhook.Design.Gear;

/// <summary>What the album says to who has too few copies of a lure, and the main screen to who wants a new level.</summary>
static class LureWays
{
    /// <summary>Only better lures bring experience; the cards for them come with the stars.</summary>
    public static NavigationPopupProto ToNextLevel(ContentDraft draft)
    {
        var popup = Popup(
            "experience",
            Way(
                SectionType.GET,
                draft.Text("experience.lures", "Upgrade your lures"),
                draft.Text("experience.lures.about", "Only this brings XP, and fish get heavier."),
                draft.Text("experience.toLures", "See the lures"),
                "CARD_ALBUM"
            ),
            Way(
                SectionType.GET,
                "lures.stars",
                draft.Text("experience.stars.about", "They bring the cards for your lures."),
                "lures.toStars",
                "STARMETER"
            )
        );
        popup.titleId = draft.Text("experience.ways", "{0} XP to level {1}");
        return popup;
    }

    /// <summary>They come in packs, and from the clan.</summary>
    public static NavigationPopupProto ToMost(ContentDraft draft)
    {
        draft.Text("lures.ways", "More cards");
        draft.Text("lures.stars", "Collect stars");
        draft.Text("lures.stars.about", "Heavy fish of this water bring stars, and the stars bring this lure.");
        draft.Text("lures.toStars", "See the stars");
        draft.Text("lures.cards", "Buy cards");
        draft.Text("lures.cards.about", "When the stars have no more of it, the shop sells some now and then.");
        return Popup(
            "lures",
            Way(
                SectionType.GET,
                draft.Text("lures.duel", "Win duels"),
                draft.Text("lures.duel.about", "A won duel brings a pack of lures."),
                draft.Text("lures.toDuel", "Find a duel"),
                "DUEL"
            ),
            Way(
                SectionType.GET,
                draft.Text("lures.clan", "Ask your clan"),
                draft.Text("lures.clan.about", "Wish for a lure, and others give you theirs."),
                draft.Text("lures.toClan", "Ask the clan"),
                "CLAN_WINDOW"
            ),
            Way(
                SectionType.BUY,
                "lures.cards",
                draft.Text("lures.shop.about", "The shop has others each day."),
                "tokens.shop",
                "SHOP"
            ),
            // The only way that is open to everybody.
            Way(
                SectionType.GET,
                "lures.stars",
                draft.Text("lures.stars.bags", "The more stars your fish bring, the more packs."),
                "lures.toStars",
                "STARMETER"
            )
        );
    }

    /// <summary>The stars of its water bring it, and after them the shop.</summary>
    public static NavigationPopupProto ToOwnLure(FisheryDesign fishery)
    {
        var stars = Way(SectionType.GET, "lures.stars", "lures.stars.about", "lures.toStars", "STARMETER");
        stars.shortcut!.parameters.Add(new() { type = "FISHERY_ID", value = fishery.Id });
        return Popup(
            fishery.Id + ".lure",
            stars,
            Way(SectionType.BUY, "lures.cards", "lures.cards.about", "tokens.shop", "SHOP")
        );
    }

    static NavigationPopupProto Popup(string id, params ReadOnlySpan<NavigationPopupSectionProto> ways)
    {
        var popup = new NavigationPopupProto
        {
            id = id,
            enabled = true,
            titleId = "lures.ways",
            backgroundImage = new(),
            heroImage = new(),
        };
        foreach (var way in ways)
            popup.sections.Add(way);
        return popup;
    }

    static NavigationPopupSectionProto Way(SectionType type, string title, string about, string button, string to) =>
        new()
        {
            type = type,
            titleId = title,
            descriptionId = about,
            buttonTextId = button,
            shortcut = new() { type = to },
        };
}
