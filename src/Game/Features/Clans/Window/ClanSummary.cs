using Tarnhook.Features.PowerScore;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>What a clan says of itself, and what is known of it.</summary>
public sealed class ClanSummaryView : BaseUpdatableView<ClanModel>
{
    public required ClanAvatarView clanAvatar;
    public required Label clanName;
    public required LoadableImage leagueBadge;
    public required Label leagueName;

    /// <summary>Where no season is played.</summary>
    public required ClanEventLeagueSimpleElement legacyLeague;
    public required Label descriptionText;
    public required Label membersText;
    public required Label clanTypeText;
    public required LoadableImage countryFlag;
    public required Label countryText;
    public required Label powerScoreText;
    public required Label powerScoreRequiredText;
    public required Label donationsText;

    public const float Height = 650;

    /// <summary>What <see cref="Facts"/> leaves out.</summary>
    const float Head = 156;

    public const float FactsHeight = Height - Head;

    public static readonly Template<ClanSummaryView> Column = new("clans/summary", ui => Build(ui, isOnPaper: false));

    /// <summary>Below the clan's flag, which tells its name: only what stands below it, on paper.</summary>
    public static readonly Template<ClanSummaryView> Facts = new("clans/facts", ui => Build(ui, isOnPaper: true));

    static ClanSummaryView Build(Node all, bool isOnPaper)
    {
        all.Place(Centre(514, isOnPaper ? FactsHeight : Height));
        var head = all.Child(Top(Head), "Head");
        head.Active = !isOnPaper;
        var ui = all.Child(Fill.Inset(0, isOnPaper ? -Head : 0, 0, 0), "Facts");
        TextStyle Ink(TextStyle style) => isOnPaper ? style.In(Skin.OnPaper) : style;
        var well = isOnPaper
            ? ClanPostElement.Plate with
            {
                Radius = 14,
                Shadow = 0,
                Edge = 1.5f,
            }
            : Skin.Well with
            {
                Radius = 14,
            };
        var league = head.Child(Top(44).Inset(164, 92, 0, 0), "League");
        int row = 0;
        Label Fact(string key, float inset = 0)
        {
            var line = ui.Child(Top(50).Inset(0, 322 + row++ * 54, 0, 0), key);
            line.Panel(Fill.Inset(0, 2, 0, 2), well);
            line.Phrase(Fill.Inset(18, 0, 230, 0), Ink(Skin.Text.Label.Sized(26).ToLeft), key);
            return line.Text(Fill.Inset(230 + inset, 0, 18, 0), Ink(Skin.Text.Value.Sized(28).ToRight));
        }

        var facts = (
            People: Fact("clan.people"),
            Type: Fact("clan.edit.who"),
            Country: Fact("clan.edit.where", 60),
            Power: Fact("powerscore_power_name"),
            Required: Fact("clan.needs"),
            Given: Fact("clan.givenThisWeek")
        );
        return new()
        {
            clanAvatar = head.Put(ClanAvatarView.Element, Spot(0, 1, 146, 146)),
            clanName = head.Text(Top(64).Inset(164, 18, 0, 0), Skin.Text.Heading.Sized(42).ToLeft),
            leagueBadge = league.Image(Left(44)),
            leagueName = league.Text(Fill.Inset(56, 0, 0, 0), Skin.Text.Label.ToLeft),
            legacyLeague = league.Put(ClanEventLeagueSimpleElement.Line, Fill),
            descriptionText = ui.Text(
                Top(146).Inset(4, 162, 4, 0),
                Ink(Skin.Text.Body.Sized(28).ToLeft with { Wrap = true })
            ),
            membersText = facts.People,
            clanTypeText = facts.Type,
            countryText = facts.Country,
            countryFlag = facts.Country.Node.Parent!.Image(Left(54).High(36).Along(232)),
            powerScoreText = facts.Power,
            powerScoreRequiredText = facts.Required,
            donationsText = facts.Given,
        };
    }

    public override void OnModelUpdated()
    {
        clanAvatar.Setup(Model.CreateBadge());
        clanName.Text = Label.Escape(Model.Name);
        leagueBadge.Node.Active = Model.League is not null;
        leagueBadge.Setup(Model.League?.BadgeIcon.ToDefaultEntry());
        leagueName.Text = Model.League is { } league ? Phrasel.GetPhrasel(league.NamePhraselId) : "";
        legacyLeague.Node.Active = Model is { League: null, LegacyLeague: not null };
        if (Model is { League: null, LegacyLeague: { } legacy })
            legacyLeague.Setup(legacy);
        descriptionText.Text = Label.Escape(Model.Description);
        membersText.Text = $"{Model.MembersCount}/{Model.MembersLimit}";
        clanTypeText.Text = Phrasel.GetPhrasel(ClanModelHelper.GetTranslation(Model.Type));
        bool hasCountry = Model.Country is { IsAnyCountry: false };
        countryFlag.Node.Active = hasCountry;
        countryFlag.Setup(hasCountry ? Model.Country!.FlagBundle?.ToDefaultEntry() : null);
        countryText.Text = Model.Country is { } country ? Phrasel.GetPhrasel(country.TranslationId) : "";
        powerScoreText.Text = Points(Model.PowerScore);
        powerScoreRequiredText.Text =
            Model.PowerScoreRequiredToJoinClan > 0
                ? Points(Model.PowerScoreRequiredToJoinClan)
                : Phrasel.GetPhrasel("clan.needsNothing");
        donationsText.Text = $"{Model.DonationsByWeek}";
    }

    static string Points(long points) => PowerScoreUtils.FormatPowerScorePoints(points, shorten: true);
}
