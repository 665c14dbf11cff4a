import { map } from 'rxjs';
import { $num, useNum, type WriteNumber } from '@/base/texts/numbers';
import { liquidationTip } from '@/bot/futuresGrid/hedge/hedgeWarnings';
import {
  liquidationEnds,
  liquidationIn,
  processLiquidNoTrendPriceDisplay,
} from '@/bot/futuresGrid/liquidationText';
import { bothEnds, type LiquidationPrices } from '@/bot/futuresGrid/shownLiquidation';
import { readTradeInfo, type TradeInfo } from '@/bot/futuresGrid/tradeInfo';
import { convertHedgeGrid } from '@/bot/read/futuresGridRecord';
import { useNearPrice } from '@/bot/screens/create/pieces/useNearPrice';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useQuery } from '@/network/query/useQuery';
import { whileTyped } from '@/network/query/whileTyped';
import { askWithBody, type Fields, hosts } from '@/network/request/ask';

interface LiquidationInfo {
  liquidation: string;
  liquidationPrices: LiquidationPrices;
  /** Empty if there is none. */
  warning: string;
}

interface HedgeInfo extends Partial<LiquidationInfo> {
  isLoading: boolean;
  warning: string;
  /** Total limit for the investment of both grids. */
  most?: string;
}

const ask = (request: Fields) =>
  askWithBody(`${hosts().tradingBotApiHost}/future_hedge_grid/trade_info/`, request).pipe(map(readTradeInfo));

const liquidationInfoOf = (
  info: TradeInfo,
  request: Fields,
  symbol: ExchangeSymbol,
  write: WriteNumber,
): LiquidationInfo => {
  const { estimate_liquidation_price_up: up, estimate_liquidation_price_down: down } = info;
  const { upLiqui, downLiqui } = processLiquidNoTrendPriceDisplay(up, down, symbol.precision);
  const ends = bothEnds({ up: upLiqui, down: downLiqui });
  return {
    liquidation: liquidationEnds('no_trend', (end) => liquidationIn(symbol, ends[end], write)),
    liquidationPrices: ends,
    warning: liquidationTip(convertHedgeGrid(request, symbol), up, down),
  };
};

/** Requests the liquidation prices of a hedge, and a warning if applicable. */
export const askHedgeLiquidation = (request: Fields, symbol: ExchangeSymbol) =>
  ask(request).pipe(map((info) => liquidationInfoOf(info, request, symbol, $num)));

/** Investment limit and liquidation prices of a hedge. `request` is undefined if it has no grids. */
export const useHedgeInfo = (request: Fields | undefined, symbol: ExchangeSymbol): HedgeInfo => {
  const num = useNum();
  const price = useNearPrice(symbol);
  const { data, isLoading } = useQuery({
    key: ['hedgeGridInfo', request, price],
    ask: whileTyped(() => ask(request ?? {})),
    enabled: request !== undefined,
  });
  if (!data || !request) return { isLoading, warning: '' };
  return { isLoading, most: data.max_investment, ...liquidationInfoOf(data, request, symbol, num) };
};
