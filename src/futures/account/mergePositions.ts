import { type Data, toNumberOrNaN, toOptionalId } from '@/network/answer/fields';
import { mergeUpdate } from '@/network/answer/mergeUpdate';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { rawRecords, toPosition } from './accountRecords';
import type { CustomAsset, FuturesPosition, wsPositionDerivedFields } from './customAsset';

// Between the responses with the whole account, the server pushes positions that have changed.

type DerivedField = (typeof wsPositionDerivedFields)[number];

/** With more or less margin, the margin rate and the liquidation price are unknown until the next response. */
const withNewMargin = (last: FuturesPosition, { isolatedMargin }: FuturesPosition): FuturesPosition => ({
  ...last,
  isolatedMargin,
  marginRate: undefined,
  maint_price: undefined,
});

/**
 * After a trade, earlier values that depend on the position's size are outdated. They are unknown until the next response, except
 * for those that the push contains. The leverage stays the same.
 */
const afterTrade = (merged: FuturesPosition, push: Data, last?: FuturesPosition): FuturesPosition => {
  const pushed = toPosition(push);
  // `toPosition` reads missing fields as "NaN".
  const pushedValue = (name: DerivedField) => (Number.isNaN(Number(pushed[name])) ? undefined : pushed[name]);
  const derivedValues: Record<DerivedField, string | undefined> = {
    leverage: pushedValue('leverage') ?? last?.leverage,
    marginRate: pushedValue('marginRate'),
    initialMargin: pushedValue('initialMargin'),
    positionValue: pushedValue('positionValue'),
    unrealizedPnl: pushedValue('unrealizedPnl'),
    unrealizedPnlRate: pushedValue('unrealizedPnlRate'),
  };
  // `maint_price` is the liquidation price. Only the next response has the new one.
  return { ...merged, ...derivedValues, maint_price: undefined };
};

/**
 * Merges a push, which may only contain the changed fields, into a position. Returns `last` itself if neither its trades nor its
 * margin have changed.
 */
const mergePosition = (push: Data, last?: FuturesPosition): FuturesPosition => {
  // Pushes have the server's field names, so they are merged into the record from which `last` was parsed.
  const row = mergeUpdate(last && rawRecords.get(last), push);
  const merged = toPosition(row);
  // Servers write the same amount as "70" or "70.00".
  const isSameAmount = (name: 'positionQuantity' | 'avgPrice' | 'qty_liquidated' | 'isolatedMargin') =>
    last?.[name] === merged[name] || new SafeDecimal(orNaN(last?.[name])).equals(orNaN(merged[name]));
  /** No trade or liquidation since the last update. Only the margin may have changed. */
  const hasSameTrades =
    last?.isolated_mode === merged.isolated_mode &&
    (['positionQuantity', 'avgPrice', 'qty_liquidated'] as const).every(isSameAmount);
  if (last && hasSameTrades && isSameAmount('isolatedMargin')) return last;
  const position = last && hasSameTrades ? withNewMargin(last, merged) : afterTrade(merged, push, last);
  // The next response can contain the same data, but `position` lacks values that have to be read from it, such as the liquidation
  // price. Without the margin rate, the data always differs, so `parseIfChanged` reads the response.
  rawRecords.set(position, { ...row, margin_rate: undefined });
  return position;
};

/** Merges a push into the open positions. Their order stays the same, and new ones are appended. */
export const mergePositions = (rows: Data[], last: CustomAsset): FuturesPosition[] => {
  /** Changed positions by id. Undefined if they were closed. */
  const pushed = new Map<string, FuturesPosition | undefined>();
  for (const row of rows) {
    const positionId = toOptionalId(row.position_id);
    if (!positionId) continue;
    const known = last.positionIdMap[positionId];
    // Without its pair, a new position can't be shown before the next response.
    if (!known && !toOptionalId(row.symbol)) continue;
    const isClosed = toNumberOrNaN(row.qty) === 0;
    pushed.set(positionId, isClosed ? undefined : mergePosition(row, known));
  }
  // Virtual positions are those in the demo currency.
  const knownPositions = [...last.positions, ...last.virtualPositions].map((position) => {
    const next = pushed.has(position.position_id) ? pushed.get(position.position_id) : position;
    // In the end, `pushed` only contains new positions.
    pushed.delete(position.position_id);
    return next;
  });
  return [...knownPositions, ...pushed.values()].filter((position) => position !== undefined);
};
