import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { amount, amounts, type Data, defineRecord, list, results, text } from '../fields';

const convertEntry = defineRecord({
  base: { read: String },
  side: text(),
  mode: text(),
  ...amounts(
    'leverage',
    'qty_long',
    'qty_short',
    'amount_long',
    'amount_short',
    'amount_settle',
    'maint_price',
    'hl_reach_price',
    'hl_reach_ratio',
  ),
  tp_sl: { read: (value) => value },
});

/** A futures position that a bot opens, guards and closes. */
export const _convertFSTOrderInfo = defineRecord({
  ...amounts('funding_fee', 'fee', 'quote_amount', 'quote_invest', 'transfer_in', 'transfer_out', 'trx_24h'),
  profit: amount(),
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
