// Subscribers only update if they receive another object. These functions therefore return the previous one if nothing has changed.

/** Returns the previous object if all fields are equal. */
export const reuseIfEqual = <Value extends object>(last: Value | undefined, next: Value): Value => {
  if (!last) return next;
  /** Number of fields of `last` for which `next` has no equal one. */
  let unmatchedFields = 0;
  for (const name in last) if (Object.hasOwn(last, name)) unmatchedFields += 1;
  for (const name in next) {
    if (!Object.is(next[name], last[name])) return next;
    unmatchedFields -= 1;
  }
  return unmatchedFields === 0 ? last : next;
};

/** Returns the previous list if it has the same items. */
export const reuseListIfEqual = <Item>(last: Item[] | undefined, next: Item[]): Item[] =>
  last?.length === next.length && next.every((item, index) => item === last[index]) ? last : next;
