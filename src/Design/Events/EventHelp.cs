using Tarnhook.Design.Content;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;

namespace Tarnhook.Design.Events;

/// <summary>
/// Writes the pages that explain events and contests: they come once by themselves, and later behind the "i" of each
/// window.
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
            var page = new InfoPopupSingleWindowProto
            {
                id = id,
                titleId = id + ".help",
                titleColor = White,
                titleDescriptionColor = White,
                image = Asset("icons", picture),
                backgroundBackImage = new(),
                nextButtonTextId = "events.understood",
                nextButtonShortcut = new(),
            };
            page.descriptions.AddRange(
                lines.Select(line => new InfoPopupDescriptionProto
                {
                    descriptionId = line.Text,
                    descriptionColor = White,
                    icon = Asset("icons", line.Icon),
                    shortcut = new(),
                    size = InfoPopupDescriptionProto.InfoPopupDescriptionSizeEnum.MEDIUM,
                })
            );
            draft.Root.infoPopupTable.Add(new() { id = id, infoPopups = { page } });
        }
    }

    static ColorProto White =>
        new()
        {
            r = 1,
            g = 1,
            b = 1,
        };
}
