using Tarnhook.Features.PowerScore;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>What a clan says of itself, and what is known of it.</summary>
public sealed class ClanSummaryView : BaseUpdatableView<ClanModel>
{
    public required Label descriptionText;
    public required Label membersText;
    public required Label clanTypeText;
    public required LoadableImage countryFlag;
    public required Label countryText;
    public required Label powerScoreText;
    public required Label powerScoreRequiredText;
    public required Label donationsText;

    public const float Height = 494;

    /// <summary>On paper, below the flag of the clan, which tells its name.</summary>
    public static readonly Template<ClanSummaryView> Facts = new("clans/facts", Build);

    static ClanSummaryView Build(Node ui)
    {
        ui.Place(Centre(514, Height));
        var well = ClanPostElement.Plate with { Radius = 14, Shadow = 0, Edge = 1.5f };
        int row = 0;
        Label Fact(string key, float inset = 0)
        {
            var line = ui.Child(Top(50).Inset(0, 166 + row++ * 54, 0, 0), key);
            line.Panel(Fill.Inset(0, 2, 0, 2), well);
            line.Phrase(Fill.Inset(18, 0, 230, 0), Skin.Text.Label.Sized(26).ToLeft.In(Skin.OnPaper), key);
            return line.Text(Fill.Inset(230 + inset, 0, 18, 0), Skin.Text.Value.Sized(28).ToRight.In(Skin.OnPaper));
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
            descriptionText = ui.Text(Top(146).Inset(4, 6, 4, 0), Skin.Text.Body.Sized(28).ToLeft.In(Skin.OnPaper)),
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
