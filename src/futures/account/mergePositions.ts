import { type Data, toNumberOrNaN, toOptionalId } from '@/network/answer/fields';
import { mergeUpdate } from '@/network/answer/mergeUpdate';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { rawRecords, toPosition } from './accountRecords';
import { type CustomAsset, type FuturesPosition, wsPositionDerivedFields } from './customAsset';

// Between the responses with the whole account, the server pushes positions that have changed.

/**
 * Values of a push that depend on the whole account, such as the margin rate. Undefined if the push omits them: the earlier ones
 * are outdated after a trade, so they aren't kept.
 */
const derivedValuesIn = (push: Data) => {
  const pushed = toPosition(push);
  // `toPosition` reads missing fields as "NaN".
  return Object.fromEntries(
    wsPositionDerivedFields.map((name) => [
      name,
      Number.isNaN(Number(pushed[name])) ? undefined : pushed[name],
    ]),
  ) as Pick<FuturesPosition, (typeof wsPositionDerivedFields)[number]>;
};

/** More or less margin changes only the margin rate and the liquidation price. The next response contains both. */
const withNewMargin = (last: FuturesPosition, { isolatedMargin }: FuturesPosition): FuturesPosition => ({
  ...last,
  isolatedMargin,
  marginRate: undefined,
  maint_price: undefined,
});

/** A trade changes all derived values except for the leverage. Until the next response, only those in the push are known. */
const afterTrade = (merged: FuturesPosition, push: Data, last?: FuturesPosition): FuturesPosition => {
  const derivedValues = derivedValuesIn(push);
  const leverage = derivedValues.leverage ?? last?.leverage;
  return { ...merged, ...derivedValues, leverage, maint_price: undefined };
};

/**
 * Merges a push, which may only contain the changed fields, into a position. Returns `last` itself if neither a trade nor a
 * transfer of margin has changed the position.
 */
const mergePosition = (push: Data, last?: FuturesPosition): FuturesPosition => {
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
  rawRecords.set(position, row);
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
  const allPositions = [...last.positions, ...last.virtualPositions].map((position) => {
    const next = pushed.has(position.position_id) ? pushed.get(position.position_id) : position;
    // In the end, `pushed` only contains new positions.
    pushed.delete(position.position_id);
    return next;
  });
  return [...allPositions, ...pushed.values()].filter((position) => position !== undefined);
};
