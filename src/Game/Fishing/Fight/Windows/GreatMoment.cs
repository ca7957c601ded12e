using Tarnhook.Content;
using Tarnhook.Fishing.Fisheries;
using Tarnhook.Localization;
using Tarnhook.Ui.Shared;
using static Tarnhook.Engine.At;

namespace Tarnhook.Fishing.Fight;

/// <summary>
/// Stands beside a fish of which people will still speak in years, before anything is told of it: its name, and all others
/// of its like, those that are still to be caught as shadows.
/// </summary>
public sealed class GreatMoment : Component
{
    const int Most = 12;

    const float RowWidth = 880,
        Between = 12;
    static readonly PaintEffect empty = PaintEffect.Silhouette(Colour.Hex("#06212CC0"));

    public required PhraselText ribbon;
    public required Label title;
    public required Label count;
    public required GridGroup grid;
    public required IReadOnlyList<LoadableImage> row;
    public required Particles sparks;
    public required CanvasGroup group;

    readonly List<(CaughtColoursModel Colours, Action Refresh)> listening = [];

    /// <summary>One that a bait has brought in a colour of its own, among the species of its water in that colour.</summary>
    public void ShowColour(FishContentModel fish, FishVariantContentModel colour)
    {
        var manager = Game.Instance.FishVariantManager;
        var species = LiveContent
            .AllFish.Where(each =>
                each.Fishery?.Id == fish.Fishery?.Id && each.GetVariant(colour.Id) is { Enabled: true }
            )
            .Take(Most)
            .ToList();
        ribbon.TranslationId = "variants.golden";
        title.Text = Phrasel.GetPhrasel("variants.caught", fish.GetName(colour.Id));
        Refresh();
        foreach (var each in species)
        {
            var colours = manager.ColoursOf(each);
            colours.Register(Refresh);
            listening.Add((colours, Refresh));
        }

        void Refresh()
        {
            var known = species.FindAll(each => each.Id == fish.Id || manager.IsKnown(each, colour.Id));
            Show(species, known, each => each.GetVariant(colour.Id)!.Icon);
            count.Text = Phrasel.GetPhrasel("variants.of-water", known.Count, species.Count, fish.Fishery?.Name ?? "");
        }
    }

    /// <summary>A legend, among those of all waters.</summary>
    public void ShowLegend(FishContentModel fish)
    {
        var waters = Game.Instance.FisheryManager;
        var legends = LiveContent
            .AllFish.Where(each => each is { Rarity: FishRarity.LEGENDARY, Fishery: not null })
            .OrderBy(each => each.Fishery!.Index)
            .Take(Most)
            .ToList();
        var known = legends.FindAll(each =>
            each.Id == fish.Id || waters.GetFishery(each.Fishery!.Id)?.CaughtFish.Contains(each.Id) == true
        );
        ribbon.TranslationId = "fight.legend";
        title.Text = Phrasel.GetPhrasel("variants.caught", fish.GetName(null));
        count.Text = Phrasel.GetPhrasel("fight.legends", known.Count, legends.Count);
        Show(legends, known, each => each.SmallIcon);
    }

    /// <summary>The last one of its water, among all that live there.</summary>
    public void ShowWater(FishContentModel fish)
    {
        var species = Game.Instance.FisheryManager.GetFishery(fish.Fishery!.Id)!.ContentItem.Fish;
        ribbon.TranslationId = "fight.allSpecies";
        title.Text = Phrasel.GetPhrasel("variants.caught", fish.GetName(null));
        count.Text = Phrasel.GetPhrasel("variants.of-water", species.Count, species.Count, fish.Fishery.Name ?? "");
        List<FishContentModel> shown = [.. species.Take(Most)];
        Show(shown, shown, each => each.SmallIcon);
    }

    /// <summary>One that is far larger than what usually bites: nothing is collected with it.</summary>
    public void ShowGiant(FishContentModel fish)
    {
        ribbon.TranslationId = "fight.giant.caught";
        title.Text = Phrasel.GetPhrasel("variants.caught", fish.GetName(null));
        count.Text = Phrasel.GetPhrasel("fight.giants");
        Show([], [], each => each.SmallIcon);
    }

    void Show(
        List<FishContentModel> species,
        List<FishContentModel> known,
        Func<FishContentModel, Assets.AssetBundleEntryModel?> pictureOf
    )
    {
        // In two rows, the first one full.
        grid.Columns = Math.Max(4, (species.Count + 1) / 2);
        grid.CellSize = new(RowWidth / grid.Columns - Between, 134);
        foreach (var (i, place) in row.Index())
        {
            place.Node.Active = i < species.Count;
            if (i >= species.Count)
                continue;
            place.Setup(pictureOf(species[i])?.ToDefaultEntry());
            place.Component!.Effect = known.Contains(species[i]) ? PaintEffect.Raised : empty;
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

    public static GreatMoment Build(INode ui)
    {
        var part = ui.Child(Centre(1000, 760).Along(390), "Great moment");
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
        var ribbon = part.Ribbon(Top(86).Wide(480).Up(-90)).Node.Add(new PhraselText());
        var title = part.Text(Top(130).Up(-200), Skin.Text.Praise.Sized(92));
        var places = part.Child(Fill.Inset(60, 372, 60, 110), "Row");
        var made = part.Add(
            new GreatMoment
            {
                group = group,
                sparks = sparks,
                ribbon = ribbon,
                title = title,
                count = part.Text(Top(50).Up(-320), Skin.Text.Value.Sized(38).Edged()),
                grid = places.Add(new GridGroup { Spacing = new(Between, Between) }),
                row = [.. Enumerable.Range(0, Most).Select(_ => Place(places))],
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
