import { type ActionName, actionName, defineSlice, isAction } from '@/base/store/store';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { isRecord } from '@/network/values';

// These actions only change the state in memory. To select a pair, call `changeExchangeSymbolInfo` or `changeFutureSymbolInfo`,
// which also store it for the next start.
export const TYPE_TRADE_PAIR_CHANGED = actionName<ExchangeSymbol | undefined>('type_trade_pair_changed');
export const TYPE_FUTURE_PAIR_CHANGED = actionName<ExchangeSymbol | undefined>('type_future_pair_changed');
export const TYPE_FUTURE_COIN_PAIR_CHANGED = actionName<ExchangeSymbol | undefined>(
  'type_future_coin_pair_changed',
);
export const TYPE_FUTURE_USDT_PAIR_CHANGED = actionName<ExchangeSymbol | undefined>(
  'type_future_usdt_pair_changed',
);

const isSymbol = (value: unknown): value is ExchangeSymbol =>
  isRecord(value) && typeof value.base === 'string' && typeof value.quote === 'string';

type Changed = ActionName<ExchangeSymbol | undefined>;

/** `null` until restored. Actions without a valid pair are ignored. */
const symbolSlice = (name: string, changed: Changed) =>
  defineSlice<ExchangeSymbol | null>(name, null, (symbol, action) =>
    isAction(action, changed) && isSymbol(action.data) ? action.data : symbol,
  );

/** Selected pair of the spot trade pages. */
export const exchangeSymbolInfo = symbolSlice('exchangeSymbolInfo', TYPE_TRADE_PAIR_CHANGED);
/** Selected pair of the futures trade pages. */
export const futureSymbolInfo = symbolSlice('futureSymbolInfo', TYPE_FUTURE_PAIR_CHANGED);
/** Last selected pairs of the coin-margined and the USDT-margined futures tabs. */
export const futureCoinSymbolInfo = symbolSlice('futureCoinSymbolInfo', TYPE_FUTURE_COIN_PAIR_CHANGED);
export const futureUsdtSymbolInfo = symbolSlice('futureUsdtSymbolInfo', TYPE_FUTURE_USDT_PAIR_CHANGED);
