using Tarnhook.Content;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fisheries;

/// <summary>
/// Stands beside a fish that has come up in a colour of its own, before anything is told of it: the species of its water
/// in that colour, and among them the new one.
/// </summary>
public sealed class GoldenMoment : Component
{
    const int Most = 12;
    static readonly PaintEffect empty = PaintEffect.Silhouette(Colour.Hex("#06212CC0"));

    public required Label title;
    public required Label count;
    public required IReadOnlyList<LoadableImage> row;
    public required Particles sparks;
    public required CanvasGroup group;

    readonly List<(CaughtColoursModel Colours, Action Refresh)> listening = [];
    string isNew = "";

    public void Show(FishContentModel fish, FishVariantContentModel colour)
    {
        title.Text = Phrasel.GetPhrasel("variants.caught", fish.GetName(colour.Id));
        isNew = fish.Id;
        var species = LiveContent
            .AllFish.Where(each =>
                each.Fishery?.Id == fish.Fishery?.Id && each.GetVariant(colour.Id) is { Enabled: true }
            )
            .Take(Most)
            .ToList();
        Forget();
        foreach (var (i, place) in row.Index())
        {
            place.Node.Active = i < species.Count;
            if (i >= species.Count)
                continue;
            place.Setup(species[i].GetVariant(colour.Id)!.Icon?.ToDefaultEntry());
            var colours = Game.Instance.FishVariantManager.ColoursOf(species[i]);
            var id = species[i].Id;
            void Refresh()
            {
                var has = id == isNew || colours.Has(colour.Id);
                place.Component!.Effect = has ? PaintEffect.Raised : empty;
                count.Text = Phrasel.GetPhrasel(
                    "variants.of-water",
                    species.Count(each =>
                        each.Id == isNew || Game.Instance.FishVariantManager.IsKnown(each, colour.Id)
                    ),
                    species.Count,
                    fish.Fishery?.Name ?? ""
                );
            }
            colours.Register(Refresh);
            listening.Add((colours, Refresh));
            Refresh();
        }
    }

    void Forget()
    {
        foreach (var (colours, refresh) in listening)
            colours.Unregister(refresh);
        listening.Clear();
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        Forget();
    }

    /// <summary>It comes, stands for some seconds, and makes room.</summary>
    public Step[] Steps(float seconds) =>
        [
            Step.Call(() =>
            {
                Node.Active = true;
                Sound.PlaySmall("achievement-complete");
                sparks.Play();
            }),
            Step.Fade(group, 0, 0),
            Step.Scale(title, 1.7f, 0),
            Step.Fade(group, 1, .2f),
            Step.Join(Step.Scale(title, 1, .4f, Curve.OutBack)),
            Step.Wait(seconds),
            Step.Fade(group, 0, .25f),
            Step.Call(() => Node.Active = false),
        ];

    public static GoldenMoment Build(INode ui)
    {
        var part = ui.Child(Centre(1000, 760).Along(390), "Golden");
        var group = part.Add(new CanvasGroup());
        var sparks = part.Child(Centre(10, 10).Up(150), "Sparks")
            .Add(
                new Particles
                {
                    Burst = 90,
                    Life = 1.8f,
                    Speed = 900,
                    Spread = 360,
                    Gravity = 500,
                    From = Skin.Sun,
                    To = Skin.Gold.Light with { A = 0 },
                    SizeOverLife = new Curve(new CurveKey(0, 2.4f), new CurveKey(1, .6f)),
                }
            );
        part.Ribbon(Top(86).Wide(480).Up(-90), "variants.golden");
        var title = part.Text(Top(130).Up(-200), Skin.Text.Praise.Sized(92));
        var grid = part.Child(Fill.Inset(60, 372, 60, 110), "Row");
        grid.Add(
            new GridGroup
            {
                CellSize = new(132, 120),
                Spacing = new(12, 12),
                Columns = 6,
            }
        );
        var made = part.Add(
            new GoldenMoment
            {
                group = group,
                sparks = sparks,
                title = title,
                count = part.Text(Top(50).Up(-320), Skin.Text.Value.Sized(38).Edged()),
                row = [.. Enumerable.Range(0, Most).Select(_ => Place(grid))],
            }
        );
        part.Active = false;
        return made;
    }

    static LoadableImage Place(Node grid)
    {
        var node = grid.Child("Fish");
        node.Add(new Picture { Mode = PictureMode.Contain, CatchesPointer = false });
        return node.Add(new LoadableImage());
    }
}
