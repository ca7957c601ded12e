using Tarnhook.Features.Vanity;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Duels;

/// <summary>What is at stake for somebody: his league, and his trophies.</summary>
public sealed class DuelRankElement : Component
{
    public required LoadableImage leagueIcon;
    public required PhraselText leagueName;
    public required Label trophies;

    public static DuelRankElement Build(INode ui, At at)
    {
        var plate = ui.Panel(at, Skin.Small with { Radius = 30, Shadow = 4 });
        plate.Icon(Right(54).High(54).Along(-140), "trophy");
        return plate.Node.Add(
            new DuelRankElement
            {
                leagueIcon = plate.Image(Left(96).High(96).Along(8).Up(4)),
                leagueName = plate.Phrase(Fill.Inset(112, 0, 210, 0), Skin.Text.Value.Sized(30).ToLeft),
                trophies = plate.Text(Right(128), Skin.Text.Heading.ToLeft),
            }
        );
    }

    public void Show(PlayerProfileModel? who)
    {
        // Who has never fought begins in the lowest.
        var league = who?.League ?? Content.LiveContent.Leagues.First();
        leagueIcon.Setup(league.SmallIcon?.ToDefaultEntry());
        leagueName.Setup(league.TranslationId);
        trophies.Text = $"{who?.Trophies ?? 0:N0}";
    }
}

/// <summary>Faces that run by while somebody is looked for: it could be any of them.</summary>
public sealed class MatchFacesElement : Component
{
    const int Faces = 8;
    const float Apart = 236,
        Speed = 520;

    public required IReadOnlyList<LoadableImage> faces;

    float gone;

    public static MatchFacesElement Build(INode ui, At at)
    {
        var well = ui.Child(at, "Faces");
        well.Add(new PanelFace(Skin.Well));
        var room = well.Child(Fill.Inset(8, 8, 8, 8), "Room");
        room.Add(new ClipArea());
        room.Add(new CanvasGroup { Alpha = .55f });
        return well.Add(
            new MatchFacesElement { faces = [.. Enumerable.Range(0, Faces).Select(_ => room.Image(Centre(196, 196)))] }
        );
    }

    public void Run()
    {
        var all = Game.Instance.VanityItemManager.AllVanityItemsOfType(VanityItemType.Avatar).ToArray();
        Random.Shared.Shuffle(all);
        foreach (var (face, look) in faces.Zip(all))
            face.Setup((look.Icon ?? look.Graphic)?.ToDefaultEntry());
    }

    protected override void EachFrame()
    {
        gone += Speed * Clock.Delta;
        foreach (var (index, face) in faces.Index())
            face.Node.AnchoredPosition = new((index * Apart + gone) % (Faces * Apart) - Faces * Apart / 2, 0);
    }
}

/// <summary>A character of the design wears his sign, wherever a match shows who he is.</summary>
static class EncounterLabel
{
    extension(LoadableImage sign)
    {
        public void ShowLabelOf(PlayerCardModel? who)
        {
            var label = (who as EncounterPlayerCardModel)?.CardLabel;
            sign.Node.Active = label is not null;
            sign.Setup(label?.ToDefaultEntry());
        }
    }
}
