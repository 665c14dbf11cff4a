import { findText, type Translate } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { nameWithMarket } from '@/market/pair/nameWithMarket';
import type { TagRules } from '@/market/tags/marketMenu';
import { MarketMenuNS } from '@/market/tags/MarketMenuNS';
import { type BotOnSymbol, enableCloseMarketPreset as canWaitForMarket } from './closedMarketPreset';
import { maintenancePoller } from './maintenancePoller';

export interface MaintenanceQuery extends Pick<BotOnSymbol, 'botType' | 'trend'> {
  symbol: ExchangeSymbol | readonly ExchangeSymbol[] | undefined;
  $st: Translate;
  /** The pairs belong to a group of bots. */
  isGroup?: boolean;
  /** The text names the stopped pair. Despite the name, also used for bots with several pairs, of which only one may be stopped. */
  isManualTrade?: boolean;
  /** Rules of the server's market menu. They contain the texts for closed stock markets. */
  tagRules?: TagRules;
}

/** Explains why the first stopped pair can't be traded. Empty if none is stopped. */
export const getDetail = (query: MaintenanceQuery): string => {
  const { symbol, $st: st, isGroup, isManualTrade: namesPair, tagRules, botType, trend } = query;
  const { maintainSymbol, closeMarketSymbol } = maintenancePoller();
  // `maintainSymbol` contains all pairs that can't be traded now: for maintenance, or because their stock market is closed.
  const stopped = [symbol ?? []].flat().find((candidate) => maintainSymbol.has(candidate.symbol));
  if (!stopped) return '';
  // A new futures grid can be created now, and starts when the market opens.
  if (canWaitForMarket({ symbol: stopped, botType, trend })) return st('us_stock_preset_order_tips');
  if (closeMarketSymbol.has(stopped.symbol)) {
    const id = MarketMenuNS.getSymbolNonTradingDisplayi18nKey(stopped.tags, tagRules);
    const text = (id && findText(id)) || st('snarlow_ame_coin_trade_time_warning');
    return namesPair ? `${nameWithMarket(stopped, st)}: ${text}` : text;
  }
  if (isGroup) return st('symbol_maintain_desc_group');
  if (!namesPair) return st('symbol_maintain_desc_normal');
  return st('symbol_maintain_desc_manual_trade', { symbol: nameWithMarket(stopped, st) });
};
