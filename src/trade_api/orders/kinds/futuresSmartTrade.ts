/*
 * Turns the raw record of a futures position into a typed order. The outer converter reads the
 * bot's own amounts and profits, and passes each entry of its portfolio through a second converter
 * for one coin. The order's type is inferred from the converter, so fields are declared once.
 */
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import {
  amounts,
  asTold,
  type Data,
  defineRecord,
  figures,
  id,
  list,
  results,
  text,
} from '@/network/answer/fields';

const convertEntry = defineRecord({
  base: id(),
  side: text(),
  mode: text(),
  ...figures('qty_long', 'qty_short', 'amount_long', 'amount_short', 'amount_settle'),
  ...figures('leverage', 'maint_price', 'hl_reach_price', 'hl_reach_ratio'),
  tp_sl: asTold,
});

/** A futures position that a bot opens, guards and closes. */
export const _convertFSTOrderInfo = defineRecord({
  ...figures('quote_amount', 'quote_invest'),
  ...figures('funding_fee', 'fee', 'trx_24h'),
  // Told only where there was any.
  ...amounts('transfer_in', 'transfer_out', 'profit'),
  ...results(
    'gridProfit',
    'totalProfit',
    'unRealizedProfit',
    'gridProfitPercent',
    'unrealizedProfitPercent',
    'totalProfitPercent',
  ),
  portfolio: list((data: Data) => {
    // The display name is looked up by the converted base, so conversion comes first.
    const entry = convertEntry(data);
    return { ...entry, baseDisplay: SymbolDataProvider.getCoinDisplay(entry.base) };
  }),
});
export type FuturesSmartTradeOrder = ReturnType<typeof _convertFSTOrderInfo>;
