using System.Numerics;
using Tarnhook.Localization;
using Tarnhook.Player;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.BossHunt;

/// <summary>A stretch of the path in its own water, with all that can be won on it.</summary>
public sealed class BossHuntSectionElement : BaseUpdatableView<BossHuntSectionModel>
{
    public const float Width = GroundFace.Width;

    /// <summary>Of its water: high up, so that a whole boss has room below it.</summary>
    const float Horizon = 150;

    /// <summary>So far one water melts into the next, half of it on each side.</summary>
    const float Melt = 420;

    /// <summary>The middle of the path, from the lower edge.</summary>
    public const float PathHeight = 350;

    /// <summary>So much less than the path a water moves while one crosses it: it lies further away.</summary>
    const float Drift = 170;

    /// <summary>Who stands at an end of a stretch leaves its boss in sight.</summary>
    const float Start = .06f;

    /// <summary>Seconds for a whole stretch.</summary>
    const float AnimationTime = 1.8f;

    public required GroundFace background;
    public required PathLineGenerator pathLineGenerator;
    public required Node milestones;
    public required BossHuntProgressPlayerAvatar progressPlayerAvatar;

    /// <summary>Lies over a stretch to which the player has not come yet.</summary>
    public required Node locked;

    int animation;

    public OrderedDelegate OnBuyBossPass { get; } = new();

    protected override void OnModelChanged(BossHuntSectionModel? oldModel, BossHuntSectionModel newModel)
    {
        animation++;
        background.Show(newModel.Background);
        pathLineGenerator.IsRepeatable = newModel.Repeatable;
        foreach (var old in milestones.Children.ToArray())
            old.Destroy();
        foreach (var milestone in newModel.Milestones)
        {
            var element = BossHuntMilestoneElement.Element.Make(milestones);
            element.Node.AnchoredPosition = pathLineGenerator.GetPositionAtPointRatio(milestone.DisplayPosition);
            element.OnBuyBossPass.Add(OnBuyBossPass.Invoke);
            element.Setup(new(milestone, newModel));
        }
        base.OnModelChanged(oldModel, newModel);
    }

    /// <summary>As it was shown last: what has been won since then is played.</summary>
    public override void OnModelUpdated()
    {
        locked.Active = !Model.IsUnlocked;
        ShowProgress(Model.PlayerPreviousPoints, Model.PreviousProgress);
    }

    /// <summary>
    /// Puts it in its place. Its water goes behind the paths of all: the milestone at which two stretches meet stands in
    /// both.
    /// </summary>
    /// <param name="margin">Water beyond the first and the last stretch.</param>
    public void PutInto(INode waters, float x, float margin, bool isFirst, bool isLast)
    {
        Node.Place(Left(Width).Along(x));
        float left = isFirst ? margin : Melt / 2,
            right = isLast ? margin : Melt / 2;
        var window = waters.Child(Left(Width + left + right).Along(x - left), "Water");
        float fade = isFirst ? 0 : Melt;
        window.Add(new ClipArea { Fade = window.IsMirrored ? new(0, 0, fade, 0) : new(fade, 0, 0, 0) });
        background.Node.SetParent(window);
        background.Node.Place(Fill.Inset(-Drift, 0, -Drift, 0));
    }

    /// <summary>Called while the strip is moved.</summary>
    /// <param name="middle">Of the screen, as seen from the start of this stretch: 0 to 1 on it.</param>
    public void Lean(float middle) => background.Node.Onward = (Math.Clamp(middle, -.5f, 1.5f) - .5f) * Drift;

    void ShowProgress(long points, float progress)
    {
        pathLineGenerator.LineFillRatio = progress;
        progressPlayerAvatar.Show(
            Model.PlayerProfileModel,
            points,
            Model.IsUnlocked && (!Model.IsCompleted || Model.IsLastSection)
        );
        progressPlayerAvatar.Node.AnchoredPosition =
            pathLineGenerator.GetPositionAtPointRatio(Math.Clamp(progress, Start, 1 - Start)) + new Vector2(0, 46);
    }

    /// <summary>Plays what has been won on this stretch. It ends in any case; another one takes its place.</summary>
    public async Task Animate(Action<float> onStep)
    {
        int mine = ++animation;
        var (from, to) = (Model.PreviousProgress, Model.Progress);
        var (before, after) = (Model.PlayerPreviousPoints, Model.PlayerPoints);
        float seconds = AnimationTime * (to - from);
        for (float time = 0; time < seconds; time += Clock.Delta)
        {
            float share = Curve.EaseInOut.At(time / seconds),
                progress = float.Lerp(from, to, share);
            ShowProgress(before + (long)((after - before) * share), progress);
            onStep(progress);
            await Frames.Next();
            if (IsDestroyed || mine != animation)
                return;
        }
        ShowProgress(after, to);
        onStep(to);
    }

    public static readonly Template<BossHuntSectionElement> Element = new(
        "hunt/section",
        ui =>
        {
            ui.Place(Centre(Width, 1080));
            var water = ui.Ground(Fill, Ground.CutWater);
            water.Line = Horizon / 1080;
            var locked = water.Box(Fill, Colour.Hex("#02121A8C"));
            var way = ui.Child(Bottom(300).Up(PathHeight - 150), "Path");
            return new()
            {
                background = water,
                locked = locked.Node,
                pathLineGenerator = way.Child(Fill, "Line").Add(new PathLineGenerator { TotalLength = Width }),
                milestones = way.Child(Fill, "Milestones"),
                progressPlayerAvatar = way.Put(BossHuntProgressPlayerAvatar.Element, Centre(120, 120)),
            };
        }
    );
}

/// <summary>The player on his way.</summary>
public sealed class BossHuntProgressPlayerAvatar : Component
{
    public required IconElementCanvas avatar;
    public required Label level;
    public required Label pointsLabel;

    public void Show(PlayerProfileModel? player, long points, bool isHere)
    {
        Node.Active = isHere && player is not null;
        if (player is null)
            return;
        avatar.Setup(
            player.VanityItemAvatar is { } own
                ? new IconModelHandler().Convert(own)
                : new IconModelHandler().Convert(player.Avatar)
        );
        level.Text = $"{player.Level}";
        pointsLabel.Node.Active = points > 0;
        pointsLabel.Text = Phrasel.GetPhrasel("events.points", points);
    }

    public static readonly Template<BossHuntProgressPlayerAvatar> Element = new(
        "hunt/avatar",
        ui =>
        {
            ui.Place(Centre(120, 120));
            var face = ui.Panel(Fill, Skin.Tile with { Radius = 999, Top = Skin.Gold.Light, Bottom = Skin.Gold.Body });
            return new()
            {
                avatar = face.IconElement(Fill.Inset(8, 8, 8, 8)),
                level = ui.Level(Spot(1, 0, 50, 54).Along(8).Up(-6)),
                pointsLabel = ui.Text(Top(44).Wide(300).Up(48), Skin.Text.Value.Sized(34).In(Skin.Sun).Edged()),
            };
        }
    );
}
