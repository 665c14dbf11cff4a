interface Pair {
  base: string;
  quote: string;
}

const isSame = (a: Pair | undefined, b: Pair | undefined) => a?.base === b?.base && a?.quote === b?.quote;

/** What became of a list of pairs: whether some are gone, and whether the others stand in another order. */
export const getSymbolListOrderChangType = (before?: readonly Pair[], after?: readonly Pair[]) => {
  const del = before?.length !== after?.length;
  if (!before?.length || !after?.length) return { del, sort: false };
  const [longer, shorter] = before.length > after.length ? [before, after] : [after, before];
  const common = longer.filter((pair) => shorter.some((other) => isSame(pair, other)));
  return { del, sort: shorter.some((pair, place) => !isSame(pair, common[place])) };
};
