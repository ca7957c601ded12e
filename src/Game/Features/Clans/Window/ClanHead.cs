using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Clans;

/// <summary>The flag over the clan's window: whose it is, how many they are, and where they stand.</summary>
public sealed class ClanHead : BaseUpdatableView<ClanModel>
{
    public required ClanFlag flag;

    /// <summary>Stands there while the player has no clan.</summary>
    public required Label title;
    public required Node missingBadge;

    /// <summary>Below it: why one would want to have one.</summary>
    public required Node gives;
    public required ClanAvatarView badge;
    public required Label clanName;
    public required TkButton membersButton;
    public required Label members;
    public required ClanLeagueTitleView league;
    public required TkButton infoButton;

    public const float Height = 206;
    const float Text = 412,
        Gap = 34;

    public static ClanHead Build(WindowFrame frame)
    {
        var ui = frame.Stage;
        var people = ui.Button(Spot(0, 1, 300, 60).Inset(Text, 130, 0, 0), Colour.White with { A = 0 });
        var missing = ui.Child(Spot(0, 1, 176, 204).Inset(168, 18, 0, 0), "No sign");
        missing.Add(new EmptyCrest { CatchesPointer = false });
        frame.Title.Node.Place(Spot(0, 1, 600, 100).Inset(Text, 32, 0, 0));
        return ui.Add(
            new ClanHead
            {
                flag = frame.Ground.Node.FlyingFlag(Height, Skin.Grey),
                title = frame.Title,
                missingBadge = missing,
                gives = ui.Phrase(
                    Spot(0, 1, 1300, 60).Inset(Text, 130, 0, 0),
                    Skin.Text.Value.Sized(32).In(Colour.White).ToLeft.Edged(),
                    "clan.gives"
                ).Node,
                badge = ui.Put(ClanAvatarView.Element, Spot(0, 1, 236, 236).Inset(138, 10, 0, 0)),
                clanName = ui.Text(Spot(0, 1, 630, 96).Inset(Text, 32, 0, 0), Skin.Text.Title.Sized(84).ToLeft.Edged()),
                membersButton = people,
                members = people.Text(Fill, Skin.Text.Value.Sized(36).In(Colour.White).ToLeft.Edged()),
                league = ui.Put(ClanLeagueTitleView.Line, Spot(0, 1, 700, 60).Inset(Text + 300, 130, 0, 0)),
                infoButton = ui.RoundButton(Spot(1, 1, 64, 64).Inset(0, 128, 46, 0), "info"),
            }
        );
    }

    /// <param name="clan">None for who is looking for one.</param>
    public void Show(ClanModel? clan)
    {
        title.Node.Active = missingBadge.Active = gives.Active = clan is null;
        badge.Node.Active = clanName.Node.Active = membersButton.Node.Active = clan is not null;
        infoButton.Node.Active = clan is not null;
        if (clan is not null)
            Setup(clan);
        else
            flag.Tone = ClanFlags.ClothOf(null);
    }

    public override void OnModelUpdated()
    {
        flag.Tone = ClanFlags.ClothOf(Model.Avatar);
        badge.Setup(Model.CreateBadge());
        clanName.Text = Label.Escape(Model.Name);
        members.Text = Phrasel.GetPhrasel("clan.members", Model.MembersCount, Model.MembersLimit);
        float width = members.Measure().X;
        membersButton.Node.Place(Spot(0, 1, width + 10, 60).Inset(Text, 130, 0, 0));
        league.Node.Place(Spot(0, 1, 700, 60).Inset(Text + width + Gap, 130, 0, 0));
    }
}
