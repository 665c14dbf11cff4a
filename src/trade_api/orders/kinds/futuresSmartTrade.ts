import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { amounts, type Data, defineRecord, figures, list, results, text } from '../fields';

const convertEntry = defineRecord({
  base: { read: String },
  side: text(),
  mode: text(),
  ...figures('qty_long', 'qty_short', 'amount_long', 'amount_short', 'amount_settle'),
  ...amounts('leverage', 'maint_price', 'hl_reach_price', 'hl_reach_ratio'),
  tp_sl: { read: (value) => value },
});

/** A futures position that a bot opens, guards and closes. */
export const _convertFSTOrderInfo = defineRecord({
  ...figures('quote_amount', 'quote_invest'),
  ...amounts('transfer_in', 'transfer_out', 'funding_fee', 'fee', 'profit', 'trx_24h'),
  ...results(
    'gridProfit',
    'totalProfit',
    'unRealizedProfit',
    'gridProfitPercent',
    'unrealizedProfitPercent',
    'totalProfitPercent',
  ),
  portfolio: list((data: Data) => {
    const entry = convertEntry(data);
    return { ...entry, baseDisplay: SymbolDataProvider.getCoinDisplay(entry.base) };
  }),
});
export type FuturesSmartTradeOrder = ReturnType<typeof _convertFSTOrderInfo>;
