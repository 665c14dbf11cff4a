import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { _convertGroupOrderInfo } from '@/bot/read/groupRecord';
import { getOrderSymbolImp } from './groupPairs';
import { valueGroup } from './groupProfit';
import type { Prices, SymbolEntry } from './prices';

/** Functions for groups of bots, under the names that other areas use. */
export const OrderGroupUtils = {
  getOrderSymbolImp,
  getOrderGroupSymbol: ({ exchangeGroupOrder, exchange }: ExchangeOrder): SymbolEntry[] =>
    exchangeGroupOrder ? getOrderSymbolImp(exchangeGroupOrder, exchange) : [],
  _convertGroupOrderInfo,
  __calcOrderGroupProfitImp: valueGroup,
  /** Adds value and profit to the group of a running bot. Bots that aren't groups are returned unchanged. */
  _calcOrderGroupProfit: (bot: ExchangeOrder, prices: Prices): ExchangeOrder =>
    bot.exchangeGroupOrder ? { ...bot, exchangeGroupOrder: valueGroup(bot.exchangeGroupOrder, prices) } : bot,
};
