/*
 * Builds a card from the player info as usual, then puts the name, avatar, background and label
 * from the bot's content over it. Without custom visuals for that id, the card stays as the info
 * describes it.
 */
using Tarnhook.Assets;
using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Protocol;

namespace Tarnhook.Features.Vanity;

/// <summary>The card of a character of the design: it may look like nobody else.</summary>
public sealed class EncounterPlayerCardModel : PlayerCardModel
{
    readonly VanityItemCardBackgroundContentModel? background;

    public EncounterPlayerCardModel(CardPlayerInfo info, string botEncounterId)
        : base(info)
    {
        if (LiveContent.GetEncounterBotContentModel(botEncounterId) is not { CustomVisuals: { } looks })
            return;
        // The base constructor used here always creates a Profile.
        Profile!.Update(Phrasel.GetPhrasel(looks.NameId));
        background = new(looks.CardRecord, looks.IsCardAnimated);
        Profile.Avatar = looks.Avatar.ToDefaultEntry();
        CardLabel = looks.CardLabel;
    }

    public override VanityItemCardBackgroundContentModel CardBackground => background ?? base.CardBackground;
    public AssetBundleEntryModel? CardLabel { get; }
}
