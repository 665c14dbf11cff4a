import type { NamedSource } from './transferSources';

/** An account that money can leave: the card, or one of the sources for it. */
export interface BoardBalance {
  /** The `product_id` of a source. */
  key: string;
  name: string;
  coin: string;
  /** "NaN" while it isn't known. */
  free: string;
  /** What shops hold. */
  frozen?: string;
  /** Where money for the card comes from; nothing for the card itself. */
  source?: NamedSource;
}

/** What the user has put together on the board. */
export type BoardTransfer = { from: string; to: string; coin: string; amount: string } & (
  | { direction: 'IN'; source: NamedSource; product_id: string }
  | { direction: 'OUT' }
);

interface Chosen {
  selected: BoardBalance;
  /** The account at the other end. */
  to: string;
  amount: string;
}

/** One choice tells the way, both accounts and the product. What has left the list meanwhile can't be taken from. */
export const toBoardTransfer = (
  sources: readonly BoardBalance[],
  { selected, to, amount }: Chosen,
): BoardTransfer | undefined => {
  const { name: from, coin, source } = selected;
  const about = { from, to, coin, amount };
  if (!source) return { ...about, direction: 'OUT' };
  const product_id = sources.find(({ key }) => key === selected.key)?.key;
  return product_id === undefined ? undefined : { ...about, direction: 'IN', source, product_id };
};
