/*
 * Builds a podium of three crates and shows on each who has taken that place and what it wins.
 * BuildAll lays out the views and returns them by place, from the first to the third, whatever
 * their order on screen. For each model the view sets the plain texts and hides what is missing,
 * while PodiumStepController attaches the child controllers for face, origin and prizes and
 * answers the presses. Rise and LeapFrom only move what is already built and do not read the
 * model.
 */
using System.Numerics;
using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Ranks;

/// <param name="Who">None while nobody has taken this place.</param>
/// <param name="Prizes">What it wins.</param>
public sealed record PodiumStepModel(int Place, RankingRowModel? Who, RewardContentModel? Prizes = null) : IModel;

/// <summary>One of the first three, on his crate. A press on the face opens his card, one on the rod tells about it.</summary>
public sealed class PodiumStepView : BaseView<PodiumStepModel>
{
    /// <summary>Of a crate, and how high each of them stands.</summary>
    const float Width = 302;
    /// <summary>
    /// By place, counted from 0: the first stands 352 high, the third 230.
    /// </summary>
    static readonly float[] heights = [352, 276, 230];

    /// <summary>From the left: the second, the first, the third.</summary>
    static readonly int[] order = [1, 0, 2];

    /// <summary>
    /// Holds all that belongs to the player, so hiding or moving this one node takes face, rod and
    /// texts along, while medal and prizes stay with the crate.
    /// </summary>
    public required Node person;
    public required PlayerAvatarView avatar;
    public required Label level;
    public required Label nameText;
    public required Label points;
    public required TkButton rodButton;
    public required LoadableImage rod;
    public required RewardListView prizes;
    public required TkButton prizesButton;

    /// <summary>Flag and clan, where all kinds of people meet.</summary>
    public PlayerProfileView? origin;

    protected override void OnModelChanged(PodiumStepModel? oldModel, PodiumStepModel newModel)
    {
        base.OnModelChanged(oldModel, newModel);
        prizes.Node.Active = newModel.Prizes is not null;
        person.Active = newModel.Who is not null;
        // On an empty place the texts keep what they had, which does not show because the person
        // is hidden above.
        if (newModel.Who is not { } who)
            return;
        level.Text = $"{who.Player.Level}";
        // A name is the player's own text, so it is escaped before the label gets it.
        nameText.Text = Label.Escape(who.Player.Name);
        points.Text = who.Points;
        // A flag alone stands in the middle.
        origin.Live?.flag!.Node.Place((who.Player.IsInClan ? Left(36) : Centre(36, 24)).High(24));
        // Without a rod the button goes too, and the picture with it, as it lies inside the
        // button.
        rodButton.Node.Active = who.Rod is not null;
        rod.Setup(who.Rod?.Picture?.ToDefaultEntry());
    }

    /// <summary>It grows to its height.</summary>
    public void Rise(float after) =>
        Sequence.Run(Node, Step.Scale(Node, .001f, 0), Step.Wait(after), Step.Scale(Node, 1, .34f, Curve.OutBack));

    /// <summary>Whoever stands here now stood on another crate when the podium was last seen: he leaps over.</summary>
    public void LeapFrom(PodiumStepView before, float after)
    {
        // How high the leap goes above the way between the crates.
        const float Over = 120;
        // Read as he stands now, so he must be at rest on his own crate when this is called.
        var home = person.AnchoredPosition;
        // From his own crate to the one before, which must be of the same podium. For a leap from
        // the second crate to the first this is 0 - 290 = -290 across and 276 - 352 = -76 in
        // height, so he starts on the left and lower.
        var way = new Vector2(
            before.Node.AnchoredPosition.X - Node.AnchoredPosition.X,
            before.Node.Size.Y - Node.Size.Y
        );
        Sequence.Run(
            person,
            Step.Anchored(person, home + way, 0),
            Step.Wait(after),
            Step.Call(() => Sound.PlaySoundEffect(SoundName.SWOOSH_1)),
            Step.Jump(person, home, Over, .55f)
        );
    }

    /// <summary>Three crates side by side, the best in the middle; their feet stand on the lower edge.</summary>
    public static IReadOnlyList<PodiumStepView> BuildAll(INode ui, At at, bool isWhole = false)
    {
        var stand = ui.Child(at, "Podium");
        // Filled by place and not from left to right, so steps[0] is the first although it is
        // built second. Each crate begins 302 - 12 = 290 after the last, so neighbours overlap by
        // 12.
        var steps = new PodiumStepView[order.Length];
        foreach (var (index, place) in order.Index())
            steps[place] = Build(
                stand,
                Spot(0, 0, Width, heights[place]).Along(index * (Width - 12)).Turn(.5f, 0),
                place,
                isWhole
            );
        return steps;
    }

    static PodiumStepView Build(Node stand, At at, int place, bool isWhole)
    {
        // The prizes are laid out at 302 / .5 = 604 wide and then scaled by half, so they fill the
        // crate's width at half their usual size.
        const float Small = .5f,
            Rod = 250;
        var isFirst = place == 0;
        float face = isFirst ? 176 : 154;
        var step = stand.Child(at, $"Place {place + 1}");
        var crate = step.Child(Fill.Inset(0, -32, 0, 0), "Crate");
        // The picture is about 403 high at this width, more than any of the crates, so the clip
        // cuts off what hangs below. It sits on the crate alone, or medal and person would be cut
        // as well.
        crate.Add(new ClipArea());
        crate.Picture(Top(Width * 350 / 262), "ui/podium").Mode = PictureMode.Contain;
        var medal = step.Put(RankingPlaceElement.Template, Top(64).Wide(64).Up(isFirst ? -72 : -44));
        medal.Node.Scale = new(1.5f);
        medal.Setup(new(place + 1));
        var person = step.Child(Top(face + 110).Up(face + 140), "Who");
        // An unseen button, 70 by 250, since the picture inside is turned by 80 degrees and the
        // rod stands almost upright.
        var rod = person.Button(Centre(70, Rod).Along(face * .62f).Up(76), Colour.White with { A = 0 });
        var rodPicture = rod.Image(Centre(Rod, Rod / Gear.RodAtLength.Shape));
        rodPicture.Node.Euler = new(0, 0, 80);
        var prizes = step.Put(RewardElements.List, Bottom(200).Wide(Width / Small).Up(-42));
        prizes.Node.Scale = new(Small);
        return step.Add(
            new PodiumStepView
            {
                person = person,
                rodButton = rod,
                rod = rodPicture,
                avatar = person.Put(PlayerAvatarView.Element, Top(face).Wide(face)),
                level = person.Level(Top(64).Wide(58).Along(face * .36f).Up(-face + 56)),
                nameText = person.Text(Top(44).Up(-face - 4), Skin.Text.Value.Sized(31).Edged()),
                points = person.Text(Top(40).Up(-face - 46), Skin.Text.Value.Sized(30).In(Skin.Sun).Edged()),
                prizes = prizes,
                prizesButton = step.Button(Bottom(140), Colour.White with { A = 0 }),
                origin = isWhole ? Origin(person.Child(Top(30).Wide(250).Up(-face - 86), "Origin")) : null,
            }
        );
    }

    /// <summary>
    /// The flag takes 36 at the left and the clan begins at 44, which leaves 8 between them.
    /// </summary>
    static PlayerProfileView Origin(Node row)
    {
        var clan = row.Put(SimpleClanView.Element, Fill.Inset(44, 0, 0, 0));
        clan.nameText!.Style = clan.nameText.Style.Sized(25).In(Colour.White).Edged();
        return row.Add(new PlayerProfileView { flag = row.Image(Left(36).High(24), "Flag"), clan = clan });
    }
}

/// <inheritdoc cref="PodiumStepView"/>
public sealed class PodiumStepController : BaseController<PodiumStepView, PodiumStepModel, TarnhookContext>
{
    readonly PlayerAvatarController face = new();
    readonly PlayerProfileController origin = new();
    readonly RewardListController prizes = new();

    /// <summary>A press on what is to be won.</summary>
    public Action? PrizesClicked { get; init; }

    /// <summary>
    /// Children are attached only where the model has something for them, matching what the view
    /// hides.
    /// </summary>
    protected override void SetupControllers()
    {
        base.SetupControllers();
        if (Model.Who is { } who)
        {
            SetupChild(face, View.avatar, who.Player);
            if (View.origin is { } from)
                SetupChild(origin, from, who.Player);
        }
        if (Model.Prizes is { } won)
            SetupChild(prizes, View.prizes, RewardListModel.CreateFromRewardContentModel(won));
    }

    protected override void CreateDispatcher()
    {
        base.CreateDispatcher();
        // Without a handler the button is switched off, so PrizesClicked has to be given when the
        // controller is created.
        View.prizesButton.On = PrizesClicked is not null;
        Dispatcher.RegisterEvent(View.prizesButton.OnClick, () => PrizesClicked?.Invoke());
        Dispatcher.RegisterEvent(View.rodButton.OnClick, OpenRod);
    }

    void OpenRod()
    {
        if (Model.Who is not { Rod: { } rod } who)
            return;
        // With perks the rod is shown as this player has it; without them only the rod itself is
        // passed on.
        if (who.Perks is { } perks)
            Context.Game.GearManager.OpenRodInfo(rod, perks);
        else
            Context.Game.GearManager.OpenRodInfo(rod);
    }
}
