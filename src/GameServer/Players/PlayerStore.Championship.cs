using System.Text.Json;
using Game.Common.Entities.Champ;

namespace GameServer.Players;

/// <summary>
/// The groups of championships, with a row for each player and week, which is written together with the profile. It stays unchanged after the
/// week, so that all members of a group see the same result, whenever they return.
/// </summary>
internal sealed partial class PlayerStore
{
    // Players who return later see fictitious rivals in place of the real ones.
    private const int WeeksKept = 8;

    /// <summary>Adds the player to a group of their league.</summary>
    /// <returns>The number of the group, from 1.</returns>
    public int JoinGroup(PlayerSave save, long week, int league, int size)
    {
        using var transaction = _connection.BeginTransaction();
        // Later weeks were written while the clock was ahead.
        using (var forget = Command("DELETE FROM rivals WHERE player = $player AND (week >= $week OR week < $week - $kept)"))
        {
            forget.Parameters.AddWithValue("$player", save.Profile.Id);
            forget.Parameters.AddWithValue("$week", week);
            forget.Parameters.AddWithValue("$kept", WeeksKept);
            forget.ExecuteNonQuery();
        }
        var (team, members) = FindLastGroup(week, league);
        if (team == 0 || members >= size)
            team++;
        using (var join = Command("INSERT INTO rivals (week, league, team, player, entry) VALUES ($week, $league, $team, $player, $entry)"))
        {
            join.Parameters.AddWithValue("$week", week);
            join.Parameters.AddWithValue("$league", league);
            join.Parameters.AddWithValue("$team", team);
            join.Parameters.AddWithValue("$player", save.Profile.Id);
            join.Parameters.AddWithValue("$entry", JsonSerializer.Serialize(Championship.Describe(save), Format));
            join.ExecuteNonQuery();
        }
        transaction.Commit();
        return team;
    }

    /// <summary>Returns the real players of a group, in any order.</summary>
    public List<ChampBinUserEntry> GetGroup(long week, int league, int group)
    {
        using var command = Command("SELECT entry FROM rivals WHERE week = $week AND league = $league AND team = $team");
        command.Parameters.AddWithValue("$week", week);
        command.Parameters.AddWithValue("$league", league);
        command.Parameters.AddWithValue("$team", group);
        using var rows = command.ExecuteReader();
        var users = new List<ChampBinUserEntry>();
        while (rows.Read())
            users.Add(JsonSerializer.Deserialize<ChampBinUserEntry>(rows.GetString(0), Format)!);
        return users;
    }

    private (int Group, int Members) FindLastGroup(long week, int league)
    {
        using var command = Command(
            """
            SELECT team, COUNT(*) FROM rivals WHERE week = $week AND league = $league
            AND team = (SELECT MAX(team) FROM rivals WHERE week = $week AND league = $league) GROUP BY team
            """);
        command.Parameters.AddWithValue("$week", week);
        command.Parameters.AddWithValue("$league", league);
        using var row = command.ExecuteReader();
        return row.Read() ? (row.GetInt32(0), row.GetInt32(1)) : default;
    }

    private void WriteRival(PlayerSave save)
    {
        if (save.Championship is not { Group: > 0 } championship)
            return;
        using var command = Command("UPDATE rivals SET entry = $entry WHERE player = $player AND week = $week");
        command.Parameters.AddWithValue("$player", save.Profile.Id);
        command.Parameters.AddWithValue("$week", championship.Id);
        command.Parameters.AddWithValue("$entry", JsonSerializer.Serialize(Championship.Describe(save), Format));
        command.ExecuteNonQuery();
    }
}
