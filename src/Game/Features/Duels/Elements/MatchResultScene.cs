using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Features.Duels;

/// <summary>How a match of two has ended, told under water: both sides on the sky, their fish face to face below.</summary>
public sealed class MatchResultScene : Component
{
    /// <summary>Of two smaller pairs side by side.</summary>
    const float Beside = .72f;

    public required Node stage;
    public required GroundFace water;
    public required Node shine;
    public required DuelSummaryPlayerElement player;
    public required DuelSummaryPlayerElement opponent;
    public required IReadOnlyList<DuelFishPair> fish;
    public required PhraselText result;

    /// <summary>The same, for who has won, in large letters for a moment: on the sky, so that his fish are seen.</summary>
    public required Node cheer;
    public required Particles confetti;

    DuelWinningStatus status;

    /// <summary>The player has seen how it ended.</summary>
    public bool IsTold { get; private set; }

    public static MatchResultScene Build(INode ui)
    {
        var water = ui.Ground(Fill, Ground.CutWater);
        water.Line = .24f;
        var stage = ui.Stage();
        var shine = stage.Rays(Centre(1500, 1300).Along(-440).Up(60), Skin.Sun with { A = .2f });
        // The one that decided it is the large one.
        List<DuelFishPair> pairs =
        [
            DuelFishPair.Build(stage, Centre(1860, 400).Up(50)),
            DuelFishPair.Build(stage, Centre(1240, 200).Up(-200)),
            DuelFishPair.Build(stage, Centre(1240, 200).Up(-200)),
        ];
        return stage.Add(
            new MatchResultScene
            {
                stage = stage,
                water = water,
                shine = shine.Node,
                fish = pairs,
                result = stage.Ribbon(Top(88).Wide(480).Up(-26)).Node.Add(new PhraselText()),
                player = DuelSummaryPlayerElement.Build(stage, isPlayer: true),
                opponent = DuelSummaryPlayerElement.Build(stage, isPlayer: false),
                cheer = stage.Phrase(Top(150).Wide(620).Up(2), Skin.Text.Praise.Sized(140), "duel.won").Node,
                confetti = stage.Child(Top(10).Wide(10)).Add(Confetti.Burst()),
            }
        );
    }

    /// <param name="status">As the server has judged it: who gives up has lost, whatever he has caught.</param>
    public void Show(MatchOfTwo match, DuelWinningStatus status)
    {
        (this.status, IsTold) = (status, false);
        water.Show(match.Water?.SmallIcon);
        shine.Active = status == DuelWinningStatus.PLAYER_WINNING;
        cheer.Active = false;
        var order = Enumerable
            .Range(0, match.MatchLures.Count)
            .OrderByDescending(index =>
                (match.Near.PointsFor(index) - match.Far.PointsFor(index)) * (match.Lead < 0 ? -1 : 1)
            )
            .ToList();
        var areBeside = order.Count > 2;
        foreach (var (place, pair) in fish.Index())
        {
            pair.Node.Active = place < order.Count;
            if (!pair.Node.Active)
                continue;
            pair.Show(match, order[place]);
            if (place == 0)
                continue;
            pair.FullSize = areBeside ? Beside : 1;
            pair.Node.Onward = areBeside ? (place * 2 - 3) * 470 : 0;
        }
        (player.points.Tint, opponent.points.Tint) = status switch
        {
            DuelWinningStatus.PLAYER_WINNING => (Skin.Sun, Colour.White),
            DuelWinningStatus.OPPONENT_WINNING => (Colour.White, Skin.Sun),
            _ => (Colour.White, Colour.White),
        };
        result.Setup(
            status switch
            {
                DuelWinningStatus.PLAYER_WINNING => "duel.won",
                DuelWinningStatus.OPPONENT_WINNING => "duel.defeat",
                _ => "duel.draw",
            }
        );
    }

    /// <summary>Fish by fish, the one that decided it last, then the result, then what it brings.</summary>
    public void Reveal(params IEnumerable<Step> afterwards)
    {
        var hasWon = status == DuelWinningStatus.PLAYER_WINNING;
        var ribbon = result.Node.Parent!;
        // Gold is for who has won.
        ribbon.Get<RibbonFace>()!.Tone = hasWon ? Skin.Gold : Skin.Blue;
        List<Step> steps = [Step.Scale(ribbon, .001f, 0)];
        foreach (var pair in fish.Where(each => each.Node.Active).Reverse())
            steps.AddRange(
                Step.Scale(pair, .001f, 0),
                Step.Call(() => Sound.PlaySoundEffect(SoundName.FISH_OUT_STAMP)),
                Step.Scale(pair, pair.FullSize, .28f, Curve.OutBack),
                Step.Wait(.15f)
            );
        steps.Add(
            Step.Call(() =>
            {
                Sound.PlaySoundEffect(hasWon ? SoundName.PVP_WIN_DONG : SoundName.PVP_LOOSE);
                if (!hasWon)
                    return;
                Sound.PlaySoundEffect(SoundName.PVP_WIN_SPLASH);
                confetti.Play();
            })
        );
        if (hasWon)
            steps.AddRange(
                Step.Call(() => cheer.Active = true),
                Step.Fade(cheer, 1, 0),
                Step.Scale(cheer, .3f, 0),
                Step.Scale(cheer, 1, .3f, Curve.OutBack),
                Step.Call(Tell),
                Step.Wait(.8f),
                Step.Scale(cheer, 1.4f, .25f, Curve.EaseIn),
                Step.Join(Step.Fade(cheer, 0, .25f)),
                Step.Call(() => cheer.Active = false)
            );
        steps.AddRange(Step.Scale(ribbon, 1, .4f, Curve.OutBack), Step.Call(Tell));
        steps.AddRange(afterwards);
        Sequence.Run(this, [.. steps]);
    }

    void Tell() => IsTold = true;
}
