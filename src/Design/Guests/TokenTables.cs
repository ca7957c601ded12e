using Tarnhook.Design.Content;
using Tarnhook.Design.Progress;
using Tarnhook.Protocol;
using static Tarnhook.Design.Content.ContentDraft;

namespace Tarnhook.Design.Guests;

/// <summary>Writes what tokens are: the guests take them, and a tap on them says where they come from.</summary>
sealed class TokenTables : IContentPart
{
    public void Write(ContentDraft draft)
    {
        var popup = new NavigationPopupProto
        {
            id = "tokens",
            enabled = true,
            titleId = "default",
            backgroundImage = new(),
            heroImage = new(),
        };
        Way(
            NavigationPopupSectionProto.SectionType.GET,
            draft.Text("tokens.play", "Come back each day"),
            draft.Text("tokens.play.about", "The gifts of the week bring eight, a derby a few more."),
            draft.Text("tokens.events", "See events"),
            new() { type = "EVENT_HUB" }
        );
        Way(
            NavigationPopupSectionProto.SectionType.BUY,
            draft.Text("tokens.buy", "From the shop"),
            draft.Text("tokens.buy.about", "Five for ten pearls."),
            draft.Text("tokens.shop", "Visit shop"),
            new()
            {
                type = "SHOP",
                parameters =
                {
                    new ShortcutParameterProto { type = "SHOP_ITEM_ID", value = "tokens" },
                },
            }
        );
        draft.Number("tokens.level", LockTables.LevelOf("OFFER_PACK"));
        draft.Root.currencySettingsTable.Add(
            new()
            {
                id = "default",
                enabled = true,
                isDefault = true,
                isSpecialCurrency = true,
                resourceIconId = "default",
                translationId = "default",
                descriptionTranslationId = draft.Text(
                    "tokens.about",
                    "They let you play with the guests on the shore, from level {=tokens.level} on: wheel, bingo and others."
                ),
                navigationPopup = popup,
            }
        );

        void Way(
            NavigationPopupSectionProto.SectionType type,
            string title,
            string about,
            string button,
            ShortcutProto to
        ) =>
            popup.sections.Add(
                new()
                {
                    type = type,
                    titleId = title,
                    descriptionId = about,
                    buttonTextId = button,
                    shortcut = to,
                }
            );
    }
}
