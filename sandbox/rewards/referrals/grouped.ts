// Groups the entries of simulated referral statistics.

/** Groups entries by name, in the order of each name's first entry. */
export const grouped = <Entry>(entries: readonly Entry[], nameOf: (entry: Entry) => string) => {
  const groups = new Map<string, Entry[]>();
  for (const entry of entries) {
    const name = nameOf(entry);
    const group = groups.get(name);
    if (group) group.push(entry);
    else groups.set(name, [entry]);
  }
  return groups;
};
