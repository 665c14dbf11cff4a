/*
 * Lists the frozen amounts of a coin row that are above 0, each with its field and the text of its
 * reason; a missing row or field counts as 0 and drops out.
 */
import type { PlainMessageId } from '@/base/texts/translate';
import type { CoinRow } from './balanceRecords';

const frozenFields = [
  ['frozen_by_order', 'order_history_manual'],
  ['frozen_by_moveout', 'frozen_coin_earn'],
  ['frozen_by_coinout', 'frozen_coin_withdraw'],
  ['frozen_by_risk', 'unfreeze_held'],
] as const satisfies [keyof CoinRow, PlainMessageId][];

/** Frozen parts of a coin in the spot account, by reason. */
export const frozenParts = (row?: CoinRow) =>
  frozenFields
    .map(([key, reason]) => ({ key, reason, frozen: String(row?.[key] ?? 0) }))
    .filter(({ frozen }) => Number(frozen) > 0);
