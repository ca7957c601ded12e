using System.Numerics;
using Tarnhook.Engine;
using Tarnhook.Framework.Lists;
using Tarnhook.Framework.Mvc;
using Tarnhook.Ui.Shared;
using Tarnhook.Ui.Toolkit;
using static Tarnhook.Engine.At;

namespace Tarnhook.App.Gallery;

/// <summary>Lists that move: a ranking of thousands, a carousel without end, a chat, entries to choose from.</summary>
static class ListsPage
{
    const int Ranked = 5000;

    static readonly string[] names =
    [
        "Silver Otter",
        "Kari",
        "Old Reed",
        "Mistral",
        "Captain Bream",
        "Nightjar",
        "Little Heron",
        "Tove",
        "River King",
        "Anton",
    ];
    static readonly string[] said =
    [
        "Anybody at the harbour?",
        "Three pikes before breakfast!",
        "The big one got away again. It looked at me as if it knew my name, and then it was gone.",
        "Use a spoon when it rains.",
        "Good night, all of you.",
    ];

    [GalleryPage("Lists", 52)]
    static void Build(Node page)
    {
        Stage.Open();
        Ranking(page.Child(Left(600)));
        var rest = page.Child(Fill.Inset(620, 0, 0, 0));
        Carousel(rest.Child(Top(330)));
        var below = rest.Child(Fill.Inset(0, 350, 0, 0));
        below.Add(
            new HorizontalGroup
            {
                Spacing = 20,
                ControlWidth = true,
                ControlHeight = true,
                ExpandWidth = true,
                ExpandHeight = true,
            }
        );
        Chat(below.Child());
        Choice(below.Child());
    }

    /// <summary>A ranking that can be scrolled and changed, and says how many frames a second it has.</summary>
    internal static RecycleViewContainer Ranking(Node place)
    {
        var panel = place.Panel(Fill, Skin.Panel);
        var list = panel.List(Fill.Inset(16, 16, 16, 110), Flow.Down(8));
        list.Animations.Show = ViewContainerPerElementAnimation.Grow(.25f, .04f);
        list.Animations.Reorder = new ConstantTimeReorderAnimation(.6f, Curve.EaseInOut);
        var adapter = new TkUniformListAdapter<RankedRow>(
            RankedRowElement.Row,
            Enumerable.Range(0, Ranked).Select(i => new RankedRow(names[i % names.Length], 900_000 - 171 * i))
        );
        list.Setup(adapter);
        list.ScrollBar();
        var scroll = list.Above<ScrollArea>()!;
        var drive = panel.Add(new Drive { Scroll = scroll, On = false });
        panel.Add(new FrameCount { Text = panel.Text(Bottom(76).Inset(16, 0, 16, 18), Skin.Text.Value.Sized(26)) });
        var row = panel.Child(Bottom(76).Inset(16, 0, 16, 18));
        row.Button(Left(240), Skin.Green, "Somebody climbs").OnClick += () => Climb(list);
        row.Button(Right(180), Skin.Blue, "Scroll").OnClick += () => drive.On = !drive.On;
        return list;
    }

    /// <summary>Somebody from further down comes into sight.</summary>
    internal static void Climb(RecycleViewContainer list)
    {
        var ranking = (TkUniformListAdapter<RankedRow>)list.Adapter!;
        var place = list.CreatedElements[0].Position + 2;
        var climber = ranking.Models[Math.Min(Ranked - 1, place + 30)];
        var others = ranking.Models.Where(m => m != climber).ToList();
        ranking.Reorder([.. others[..place], climber, .. others[place..]]);
    }

    static void Carousel(Node place)
    {
        var panel = place.Panel(Fill, Skin.Panel);
        var list = panel.LoopedList(Fill.Inset(90, 10, 90, 10), Flow.Right());
        var snap = list.Snap(ScrollSnap.Grow(1, .62f, .5f));
        list.Setup(new TkUniformListAdapter<string>(CardElement.Card, names));
        panel.RoundButton(Left(76).High(76).Along(10), "back").OnClick += () => snap.Step(-1);
        var next = panel.RoundButton(Right(76).High(76).Along(-10), "back");
        next.Below<Picture>()!.FlipX = true;
        next.OnClick += () => snap.Step(1);
    }

    static void Chat(Node place)
    {
        var panel = place.Panel(Fill, Skin.Panel);
        var list = panel.Chat(Fill.Inset(16, 16, 16, 110), Flow.Down(12));
        var count = 0;
        string Next() => said[count++ % said.Length];
        var chat = new TkUniformListAdapter<string>(
            BubbleElement.Bubble,
            Enumerable.Range(0, 12).Select(_ => Next()),
            SizeCacheType.PerItem
        );
        list.Setup(chat);
        var row = panel.Child(Bottom(76).Inset(16, 0, 16, 18));
        row.Button(Left(190), Skin.Blue, "Older").OnClick += () =>
            chat.Reorder([.. Enumerable.Range(0, 10).Select(_ => Next() + " "), .. chat.Models]);
        row.Button(Right(190), Skin.Green, "Say").OnClick += () => chat.AddElement(Next());
    }

    static void Choice(Node place)
    {
        var panel = place.Panel(Fill, Skin.Panel);
        var list = panel.List(Fill.Inset(12, 16, 12, 16), Flow.Wrap(10, 12));
        list.Animations.Show = ViewContainerPerElementAnimation.Fade(.3f, .03f);
        list.Selection<string>();
        Adapter Title(string text) =>
            new TkUniformListAdapter<TitleRow>(TitleElement.Title, [new(text)]).WithValueForEveryItem(
                FlexBoxLayoutGenerator.NEW_LINE_AFTER,
                null
            );
        Adapter Chips(int from, int count) =>
            new TkUniformListAdapter<string>(ChipElement.Chip, Enumerable.Range(from, count).Select(i => $"{i}"));
        list.Setup(CompoundAdapter.Concatenate(Title("Rivers"), Chips(1, 14), Title("Lakes"), Chips(21, 50)));
    }

    /// <summary>Scrolls through the whole list and back, as fast as a finger would.</summary>
    sealed class Drive : Component
    {
        const float Speed = 2400;

        float way = 1;

        public required ScrollArea Scroll { get; init; }

        protected override void EachFrame()
        {
            var at = Scroll.Normalized.Y;
            way =
                at <= 0 ? -1
                : at >= 1 ? 1
                : way;
            Scroll.Content.AnchoredPosition += new Vector2(0, way * Speed * Clock.Delta);
        }
    }

    /// <summary>Frames of the last second.</summary>
    sealed class FrameCount : Component
    {
        int frames;
        float since;

        public required Label Text { get; init; }

        protected override void EachFrame()
        {
            frames++;
            if (Clock.Now - since < 1)
                return;
            Text.Text = $"{frames / (Clock.Now - since):0}";
            (frames, since) = (0, Clock.Now);
        }
    }

    sealed record RankedRow(string Name, int Points);

    sealed record TitleRow(string Text);

    sealed class RankedRowElement : BaseElement<RankedRow>
    {
        public required RankingPlaceElement place;
        public required Label name;
        public required Label points;
        public required Bar bar;

        public static readonly Template<RankedRowElement> Row = new(
            "gallery/ranked",
            ui =>
            {
                ui.Place(Centre(540, 92));
                ui.Panel(Fill, Skin.Tile);
                return new()
                {
                    place = ui.Put(RankingPlaceElement.Template, Left(64).High(64).Along(14)),
                    name = ui.Text(Fill.Inset(96, 8, 170, 36), Skin.Text.Value.Sized(30).ToLeft),
                    points = ui.Text(Right(150).Along(-20), Skin.Text.Value.Sized(30).ToRight),
                    bar = ui.Bar(Fill.Inset(96, 56, 190, 14), Skin.Gold),
                };
            }
        );

        protected override void OnModelChanged(RankedRow? oldModel, RankedRow newModel)
        {
            base.OnModelChanged(oldModel, newModel);
            place.Setup(new(1 + (900_000 - newModel.Points) / 171));
            name.Text = newModel.Name;
            points.Text = $"{newModel.Points:N0}";
            bar.Value = newModel.Points / 900_000f;
        }
    }

    /// <summary>What only shows a text.</summary>
    abstract class TextElement<T> : BaseElement<T>
    {
        public required Label text;

        protected override void OnModelChanged(T? oldModel, T newModel)
        {
            base.OnModelChanged(oldModel, newModel);
            text.Text = newModel is TitleRow title ? title.Text : $"{newModel}";
        }
    }

    sealed class CardElement : TextElement<string>
    {
        public static readonly Template<CardElement> Card = new(
            "gallery/card",
            ui =>
            {
                ui.Place(Centre(230, 290));
                var card = ui.Panel(Fill.Inset(6, 6, 6, 6), Skin.Tile);
                card.Icon(Centre(110, 110).Up(36), "fish");
                return new() { text = card.Text(Bottom(70).Inset(10, 0, 10, 16), Skin.Text.Value.Sized(28)) };
            }
        );
    }

    sealed class BubbleElement : TextElement<string>
    {
        public static readonly Template<BubbleElement> Bubble = new(
            "gallery/bubble",
            ui =>
            {
                ui.Place(Centre(380, 60));
                ui.Add(new PanelFace(Skin.Paper));
                ui.Add(
                    new VerticalGroup
                    {
                        Padding = new(22, 14, 22, 14),
                        ControlHeight = true,
                        ControlWidth = true,
                    }
                );
                ui.Add(new FitContent { Height = true });
                return new() { text = ui.Text(Fill, Skin.Text.OnPaper.Sized(24).ToLeft) };
            }
        );
    }

    sealed class ChipElement : TextElement<string>
    {
        public static readonly Template<ChipElement> Chip = new(
            "gallery/chip",
            ui =>
            {
                ui.Place(Centre(72, 72));
                ui.Panel(Fill, Skin.Tile);
                ui.WhenSelected(ui.Panel(Fill, Skin.Upgrade));
                return new() { text = ui.Text(Fill.Inset(6, 6, 6, 6), Skin.Text.Value.Sized(30)) };
            }
        );
    }

    sealed class TitleElement : TextElement<TitleRow>
    {
        public static readonly Template<TitleElement> Title = new(
            "gallery/title",
            ui =>
            {
                ui.Place(Centre(300, 44));
                return new() { text = ui.Text(Fill, Skin.Text.Value.Sized(30).ToLeft) };
            }
        );
    }
}
