using System.Collections;
using Tarnhook.Design.Texts;
using Tarnhook.Protocol;

namespace Tarnhook.Design.Content;

/// <summary>Finds what would fail, or never happen, once somebody plays: each fault with the record it stands in.</summary>
public static class ContentCheck
{
    static readonly string[] textFields = ["translationid", "phraselid", "phrasel", "textid", "descriptionid"];

    public static void Check(GameModelProto content, TextTable texts, Report report)
    {
        CheckIds(content, report);
        foreach (var field in ContentWalk.Fields(content))
        {
            if (field.Value is string key && key.Length > 0 && IsText(field.Name) && !texts.Has(key))
                report.Error($"{field.Place}.{field.Name}", $"no text \"{key}\"");
            if (field.Value is PackElementProto or IList { Count: > 0 } and [PackElementProto, ..])
                CheckRewards(content, field, report);
        }
        LinkCheck.Check(content, report);
        ReachCheck.Check(content, report);
        foreach (var check in Found.All<IContentCheck>())
            check.Check(content, report);
    }

    static bool IsText(string field) => textFields.Any(e => field.EndsWith(e, StringComparison.OrdinalIgnoreCase));

    /// <summary>The second row of an id could never be found, and stops the client in most tables.</summary>
    static void CheckIds(GameModelProto content, Report report)
    {
        foreach (var table in ContentWalk.Tables(content))
        foreach (var twice in table.Rows.GroupBy(ContentWalk.Id).Where(g => g.Count() > 1))
            report.Error($"content.{table.Name}", twice.Key is null ? "a row has no id" : $"two rows \"{twice.Key}\"");
    }

    static void CheckRewards(GameModelProto content, ContentWalk.Field field, Report report)
    {
        var elements = field.Value is PackElementProto one ? [one] : (IEnumerable<PackElementProto>)field.Value;
        foreach (var element in elements)
        {
            var place = $"{field.Place}.{field.Name}";
            var known = element.packElementType switch
            {
                PackElementTypeEnumProto.RESOURCE_PE => content.resourceIconTable.Any(r => r.id == element.id),
                PackElementTypeEnumProto.LURE_PE => content.lureTable.Any(r => r.id == element.id),
                PackElementTypeEnumProto.BUFF_PE => content.buffTable.Any(r => r.id == element.id),
                PackElementTypeEnumProto.BOOSTER_PE => content.boosterTable.Any(r => r.id == element.id),
                PackElementTypeEnumProto.BAIT_PE => content.baitsTable.Any(r => r.id == element.id),
                PackElementTypeEnumProto.ROD_PE => content.rodTable.Any(r => r.id == element.id),
                _ => true,
            };
            if (!known)
                report.Error(place, $"no {element.packElementType} \"{element.id}\"");
            if (element is { amount: <= 0, amountRange: null })
                report.Error(place, $"\"{element.id}\" is given 0 times");
        }
    }
}
