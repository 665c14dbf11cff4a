import { map } from 'rxjs';
import { useTranslators } from '@/base/texts/numbers';
import { liquidationTip } from '@/bot/futuresGrid/hedge/hedgeWarnings';
import { formatLiqPrice, processLiquidNoTrendPriceDisplay } from '@/bot/futuresGrid/liquidationText';
import { readTradeInfo } from '@/bot/futuresGrid/requests/tradeInfo';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useQuery } from '@/network/query/useQuery';
import { whileTyped } from '@/network/query/whileTyped';
import { askWithBody, type Fields, hosts } from '@/network/request/ask';
import { convertHedgeGrid } from '@/trade_api/orders/kinds/futuresGrids';

/** What a hedge may take, and where it would be liquidated, by its request; nothing for one without any grid. */
export const useHedgeInfo = (request: Fields | undefined, symbol: ExchangeSymbol) => {
  const { $num } = useTranslators();
  const { data, isLoading } = useQuery({
    key: ['hedgeGridInfo', request],
    ask: whileTyped(() =>
      askWithBody(`${hosts().tradingBotApiHost}/future_hedge_grid/trade_info/`, request ?? {}).pipe(
        map(readTradeInfo),
      ),
    ),
    enabled: request !== undefined,
  });
  if (!data || !request) return { isLoading, warning: '' };
  const { estimate_liquidation_price_up: up, estimate_liquidation_price_down: down, max_investment } = data;
  const { precision, quoteDisplay } = symbol;
  const ends = processLiquidNoTrendPriceDisplay(up, down, precision);
  const textOf = (end: string) => formatLiqPrice({ $num, originalPrice: end, quoteDisplay, precision });
  return {
    isLoading,
    liquidation: `↑ ${textOf(ends.upLiqui)}\n↓ ${textOf(ends.downLiqui)}`,
    liquidationPrices: { up: ends.upLiqui, down: ends.downLiqui },
    /** What both grids may take together. */
    most: max_investment,
    warning: liquidationTip(convertHedgeGrid(request, symbol), up, down),
  };
};
