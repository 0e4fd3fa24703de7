[assembly: AssemblyFixture(typeof(MatchLog))]
