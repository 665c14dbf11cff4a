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
  /** The text names the stopped pair. Despite the name, also used for bots with several pairs, of which only one may be stopped. */
  isManualTrade?: boolean;
  /** Rules of the server's market menu. They contain the texts for closed stock markets. */
  tagRules?: TagRules;
}

/** Explains why the first stopped pair can't be traded. Empty if none is stopped. */
export const getDetail = (query: MaintenanceQuery): string => {
  const { symbol, $st: st, isGroup, isManualTrade: namesPair, tagRules, botType, trend } = query;
  const { maintainSymbol, closeMarketSymbol } = maintenancePoller();
  const stopped = [symbol ?? []].flat().find((candidate) => maintainSymbol.has(candidate.symbol));
  if (!stopped) return '';
  // Not under maintenance, but closed like its stock market. New futures grids can wait until that opens.
  if (enableCloseMarketPreset({ symbol: stopped, botType, trend })) return st('us_stock_preset_order_tips');
  // All other trading has to wait until then.
  if (closeMarketSymbol.has(stopped.symbol)) {
    const id = MarketMenuNS.getSymbolNonTradingDisplayi18nKey(stopped.tags, tagRules);
    const text = (id && findText(id)) || st('snarlow_ame_coin_trade_time_warning');
    return namesPair ? `${nameWithMarket(stopped, st)}: ${text}` : text;
  }
  if (isGroup) return st('symbol_maintain_desc_group');
  if (!namesPair) return st('symbol_maintain_desc_normal');
  return st('symbol_maintain_desc_manual_trade', { symbol: nameWithMarket(stopped, st) });
};
