/** Polyfill of `Map.groupBy` for older phones. */
export const groupBy = <Key, Item>(
  items: Iterable<Item>,
  keyOf: (item: Item, index: number) => Key,
): Map<Key, Item[]> => {
  // A Map keeps insertion order, so groups appear in the order in which their keys first occur.
  const groups = new Map<Key, Item[]>();
  let index = 0;
  for (const item of items) {
    const key = keyOf(item, index++);
    const group = groups.get(key);
    if (group) group.push(item);
    else groups.set(key, [item]);
  }
  return groups;
};

// Runs on import, and keeps a built-in version where there is one.
Map.groupBy ??= groupBy;
