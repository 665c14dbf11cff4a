import {
  type Data,
  decimalTextField,
  defineRecord,
  enumValue,
  enumWithDefault,
  id,
  text,
  textWithDefault,
  time,
  toDecimalText,
} from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { AssetMarginMode, FutureOrderMarginType } from '@/order/terms';
import type { FuturesBalance, FuturesPosition, QuoteRisk } from './customAsset';
import { reuseIfEqual } from './reuseIfEqual';

// Parses the records of a futures account: its positions, its balances and the risk of each margin coin.

// Fields are read from the same name in snake case, unless another one is given.
export const toPosition: (row: Data) => FuturesPosition = defineRecord({
  position_id: id(),
  symbol: id(),
  position_side: enumValue(['LONG', 'SHORT']),
  isolated_mode: enumWithDefault(FutureOrderMarginType, 'ISOLATED'),
  leverage: decimalTextField(),
  created_time: time(),
  positionQuantity: decimalTextField('qty'),
  // Some servers send a negative price for short positions.
  avgPrice: {
    from: 'avg_price',
    read: (price: unknown) => new SafeDecimal(toDecimalText(price)).abs().toFixed(),
  },
  maint_margin: decimalTextField(),
  initialMargin: decimalTextField('init_margin'),
  // Margin of an isolated position, from which funding fees are paid, too.
  isolatedMargin: text(),
  positionValue: decimalTextField('value'),
  marginRate: decimalTextField(),
  unrealizedPnl: decimalTextField(),
  unrealizedPnlRate: decimalTextField(),
  realizedPnl: decimalTextField('realized_pnl'),
  // Some servers omit it if nothing has been liquidated.
  qty_liquidated: textWithDefault('0'),
  maint_price: text(),
});

export const toBalance: (row: Data) => FuturesBalance = defineRecord({
  coin: id(),
  free: decimalTextField(),
  debts: decimalTextField(),
  unrealized_pnl: decimalTextField(),
  assets: decimalTextField(),
  available: decimalTextField(),
});

export const toRisk: (row: Data) => QuoteRisk = defineRecord({
  assets_margin_mode: enumValue(AssetMarginMode),
  multi_maint_margin: decimalTextField(),
  multi_mode_equity: decimalTextField(),
});

/**
 * Data from which each parsed position or balance was read. Pushes may only contain changed fields, so they are merged into this
 * data before it is parsed again.
 */
export const rawRecords = new WeakMap<object, Data>();

/** Parses a record, or returns `last` if its data or all parsed values are the same. */
export const parseIfChanged = <Parsed extends object>(
  row: Data,
  last: Parsed | undefined,
  read: (row: Data) => Parsed,
): Parsed => {
  const lastRow = last && rawRecords.get(last);
  // `reuseIfEqual` returns `lastRow` itself if all fields are equal.
  const isSameRow = lastRow !== undefined && reuseIfEqual(lastRow, row) === lastRow;
  if (last && isSameRow) return last;
  const parsed = reuseIfEqual(last, read(row));
  rawRecords.set(parsed, row);
  return parsed;
};
