import { findText, type Translate } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { nameWithMarket } from '@/market/pair/nameWithMarket';
import type { TagRules } from '@/market/tags/marketMenu';
import { MarketMenuNS } from '@/market/tags/MarketMenuNS';
import { type BotOnSymbol, enableCloseMarketPreset } from './closedMarketPreset';
import { maintenancePoller } from './maintenancePoller';

export interface MaintenanceQuery extends Pick<BotOnSymbol, 'botType' | 'trend'> {
  symbol: ExchangeSymbol | readonly ExchangeSymbol[] | undefined;
  $st: Translate;
  /** The pairs belong to a group of bots. */
  isGroup?: boolean;
  /** The text names the pair: for manual trading, and for bots with several pairs. */
  isManualTrade?: boolean;
  /** Rules of the server's market menu. They contain the texts for closed stock markets. */
  tagRules?: TagRules;
}

/** Explains why the first stopped pair can't be traded. Empty if none is stopped. */
export const getDetail = (query: MaintenanceQuery): string => {
  const { symbol, $st: st, isGroup, isManualTrade, tagRules, botType, trend } = query;
  const { maintainSymbol, closeMarketSymbol } = maintenancePoller();
  const stopped = [symbol ?? []].flat().find((candidate) => maintainSymbol.has(candidate.symbol));
  if (!stopped) return '';
  // New futures grids can wait until the stock market opens.
  if (enableCloseMarketPreset({ symbol: stopped, botType, trend })) return st('us_stock_preset_order_tips');
  // Trading is stopped because the underlying stock market is closed.
  if (closeMarketSymbol.has(stopped.symbol)) {
    const id = MarketMenuNS.getSymbolNonTradingDisplayi18nKey(stopped.tags, tagRules);
    const text = (id && findText(id)) || st('snarlow_ame_coin_trade_time_warning');
    // The other pairs of a bot can still be traded.
    return isManualTrade ? `${nameWithMarket(stopped, st)}: ${text}` : text;
  }
  if (isGroup) return st('symbol_maintain_desc_group');
  if (!isManualTrade) return st('symbol_maintain_desc_normal');
  return st('symbol_maintain_desc_manual_trade', { symbol: nameWithMarket(stopped, st) });
};
