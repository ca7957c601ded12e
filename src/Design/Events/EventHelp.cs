using Tarnhook.Design.Content;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;
using static Tarnhook.Protocol.PackElementTypeEnumProto;

namespace Tarnhook.Design.Events;

/// <summary>
/// Writes the pages that explain events and contests: they come once by themselves, and later behind the "i" of each
/// window. On the last page of some lies what one needs for a first try.
/// </summary>
sealed class EventHelp : IContentPart
{
    public void Write(ContentDraft draft)
    {
        Explain(
            "derby",
            "trophy",
            ("derby.help.goals", "fish"),
            ("derby.help.bar", "gift"),
            ("derby.help.place", "medal")
        );
        Explain(
            "flash",
            "energy",
            ("flash.help.begin", "fish"),
            ("flash.help.slots", "refresh"),
            ("flash.help.bar", "gift")
        );
        Explain(
            "flash.quiet",
            "energy",
            ("flash.help.begin", "fish"),
            ("flash.help.slots", "refresh"),
            ("flash.help.quiet", "gift")
        );
        Explain(
            "championship",
            "medal",
            ("championship.help.best", "fish"),
            ("championship.help.evening", "lure"),
            ("championship.help.rivals", "medal"),
            ("championship.help.prize", "gift")
        );
        Explain(
            "challenge",
            "fish",
            ("challenge.help.best", "fish"),
            ("challenge.help.rivals", "lure"),
            ("challenge.help.prize", "gift")
        );
        Explain("cup", "trophy", ("cup.help.day", "clan"), ("cup.help.ladder", "trophy"), ("cup.help.own", "gift"));

        void Explain(string id, string picture, params (string Text, string Icon)[] lines)
        {
            var page = Page(id, id.Split('.')[0] + ".help");
            page.image = Asset("icons", picture);
            page.descriptions.AddRange(
                lines.Select(line => new InfoPopupDescriptionProto
                {
                    descriptionId = line.Text,
                    descriptionColor = White,
                    icon = Asset("icons", line.Icon),
                    actionEnabled = ways.ContainsKey(line.Text),
                    shortcut = new() { type = ways.GetValueOrDefault(line.Text, "NONE") },
                    // A page has room for four small ones.
                    size =
                        lines.Length > 3
                            ? InfoPopupDescriptionProto.InfoPopupDescriptionSizeEnum.SMALL
                            : InfoPopupDescriptionProto.InfoPopupDescriptionSizeEnum.MEDIUM,
                })
            );
            var leaflet = new InfoPopupProto { id = id, infoPopups = { page } };
            if (Array.Find(gifts, gift => gift.Id == id).Gift is { } gift)
            {
                // Its button leads on to the gift.
                page.nextButtonTextId = "";
                var last = Page(id + ".gift", "events.first-try");
                last.rewardId = draft.Pack(
                    last.id,
                    [.. gift.Select(each => Reward(BUFF_PE, each.Helper, each.Amount))]
                );
                leaflet.infoPopups.Add(last);
            }
            draft.Root.infoPopupTable.Add(leaflet);
        }
    }

    /// <summary>Where some lines lead.</summary>
    static readonly Dictionary<string, string> ways = new()
    {
        ["championship.help.evening"] = "CARD_ALBUM",
        ["challenge.help.rivals"] = "CARD_ALBUM",
        ["cup.help.day"] = "DUEL",
    };

    static readonly (string Id, (string Helper, int Amount)[] Gift)[] gifts =
    [
        ("derby", [("sonar.buff", 2), ("lure.buff", 1)]),
        ("championship", [("lure.buff", 2), ("damage.buff", 1)]),
    ];

    static InfoPopupSingleWindowProto Page(string id, string title) =>
        new()
        {
            id = id,
            titleId = title,
            titleColor = White,
            titleDescriptionColor = White,
            backgroundBackImage = new(),
            nextButtonTextId = "events.understood",
            nextButtonShortcut = new(),
        };

    static ColorProto White =>
        new()
        {
            r = 1,
            g = 1,
            b = 1,
        };
}
