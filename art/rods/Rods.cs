namespace Tarnhook.Tools.Art.Gear;

/// <summary>The rods: form, then the colours of blank, trim, metal, grip and reel.</summary>
static class Rods
{
    public static readonly RodSpec[] All =
    [
        new("tarnrunner", RodForm.Spinning, "#14607E", "#D93A1A", "#E89A1C", "#D9A868", "#12506C"),
        new("willow", RodForm.Willow, "#B9A04A", "#5E8A2E", "#D9A040", "#D9A868", "#8A5A2E"),
        new("coralqueen", RodForm.Sea, "#E8507A", "#FFE3C4", "#F2C6A0", "#8E3A5A", "#B82A5A"),
        new("kelp", RodForm.Sea, "#1C7A5E", "#B6E24A", "#C9B45A", "#3A4A34", "#105044"),
        new("frostbite", RodForm.Ice, "#BFE3EE", "#2B8FE0", "#E6F2F6", "#4E6A80", "#2E7EB8"),
        new("nightheron", RodForm.Spinning, "#1E2440", "#7C5CF0", "#AEB8D8", "#2E3244", "#262C52"),
        new("copperline", RodForm.Spinning, "#8A3E1E", "#F0B24A", "#D9803C", "#B07A48", "#6E2E18"),
        new("marigold", RodForm.Willow, "#F0A41C", "#C2401E", "#F7D25A", "#8A5E3C", "#B85A1E"),
        new("ironwood", RodForm.Spinning, "#3E2A20", "#5FA838", "#8E9AA0", "#6E4A30", "#2C3A34"),
        new("orchid", RodForm.Willow, "#B878C8", "#E0509A", "#F2D6A0", "#6A4A5E", "#7A2E8E"),
        new("albatross", RodForm.Sea, "#E9EEF0", "#1E5A9E", "#C2CED6", "#3A4A5A", "#4A6E92"),
        new("horizon", RodForm.Sea, "#0E2A5E", "#FF9A3C", "#FFD98A", "#2A4A7E", "#1A4A8E"),
        new("icicle", RodForm.Ice, "#F2EEFF", "#9A7CF0", "#E0DAF4", "#6E6490", "#7A6AC8"),
        new("snowgoose", RodForm.Ice, "#F6F2EA", "#E8542E", "#D6C2A0", "#A8704A", "#B8402A"),
        new("bittern", RodForm.Willow, "#8A6A3A", "#2E2A1C", "#D8B46A", "#B48A54", "#5A4424"),
        new("kingfisher", RodForm.Spinning, "#1E8EA8", "#F07A2A", "#F2E2C0", "#C2905E", "#14607E"),
    ];
}
