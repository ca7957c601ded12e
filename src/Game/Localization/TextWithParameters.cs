using System.Text;

namespace Tarnhook.Localization;

/// <summary>A text, by key or as it stands, with {names} that are filled in when it is read.</summary>
public class TextWithParameters
{
    readonly Dictionary<string, string> parameters = [];
    readonly Dictionary<string, string> rawParameters = [];
    bool isRaw;
    bool isTextProcessed;
    string processedText = "";
    string text = "";

    public TextWithParameters() { }

    public TextWithParameters(string text, bool isRaw) => Setup(text, isRaw);

    public bool IsSet { get; private set; }
    public string Text => GetProcessedText();

    public void Setup(string text, bool isRaw)
    {
        this.text = text;
        this.isRaw = isRaw;
        isTextProcessed = false;
        IsSet = true;
    }

    /// <summary>The value is a key, or several with commas between.</summary>
    public void AddParameter(string key, string value)
    {
        parameters[$"{{{key}}}"] = value;
        isTextProcessed = false;
    }

    /// <summary>The value is filled in as it is.</summary>
    public void AddRawParameter(string key, string value)
    {
        rawParameters[$"{{{key}}}"] = value;
        isTextProcessed = false;
    }

    public void Clear()
    {
        IsSet = false;
        isTextProcessed = false;
        text = "";
        parameters.Clear();
        rawParameters.Clear();
    }

    public string GetProcessedText()
    {
        if (isTextProcessed)
            return processedText;
        processedText = IsSet ? Process() : "";
        isTextProcessed = true;
        return processedText;
    }

    string Process()
    {
        var result = new StringBuilder(isRaw ? text : Phrasel.GetPhrasel(text));
        foreach (var (place, value) in parameters)
            result.Replace(place, string.Join(", ", value.Split(',').Select(item => Translate(place, item))));
        foreach (var (place, value) in rawParameters)
            result.Replace(place, value);
        return result.ToString();
    }

    static string Translate(string place, string item) =>
        place switch
        {
            "{FISHERY_IDS}" or "{FISHERY_ID}" => DynamicTextBuilder.FisheryName(item) ?? "#" + item,
            "{FISH_VARIANT_IDS}" or "{FISH_VARIANT}" => Phrasel.GetPhrasel(
                item == "variant_2" ? "elite_variant_tab" : "uncommon_variant_tab"
            ),
            _ => Phrasel.GetPhrasel(item),
        };
}
