/*
 * Links the coins of a group's bots to USDT and the group's own coin, with pairs turned round
 * where the catalogue only lists the opposite direction.
 */
import type { GroupOrder } from '@/bot/read/groupRecord';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import type { SymbolEntry } from './prices';

/** Pairs whose prices are needed for a group. */
export const getOrderSymbolImp = (group: GroupOrder, market = ''): SymbolEntry[] => {
  const entries = new Map<string, SymbolEntry>();
  const add = (coin: string, target = '') => {
    // A pair listed in neither direction stays as given.
    const isReverse =
      !SymbolDataProvider.getSymbol(coin, target) && SymbolDataProvider.getSymbol(target, coin);
    const [base, quote] = isReverse ? [target, coin] : [coin, target];
    // Skips missing coins and pairs such as USDT/USDT, which line up when the group's coin is
    // USDT.
    if (base && quote && base !== quote) entries.set(`${base}/${quote}`, { base, quote, market });
  };
  for (const { quote, position_list, current_portfolio_list } of group.sub_order_list) {
    for (const { base } of position_list) add(base, quote);
    for (const { base } of current_portfolio_list) add(base, 'USDT');
    add(quote ?? '', group.quote_type);
  }
  add(group.quote_type ?? '', 'USDT');
  return [...entries.values()];
};
