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

interface Told {
  liquidation: string;
  liquidationPrices: LiquidationPrices;
  /** Empty where there is no reason for one. */
  warning: string;
}

interface HedgeInfo extends Partial<Told> {
  isLoading: boolean;
  warning: string;
  /** What both grids may take together. */
  most?: string;
}

const ask = (request: Fields) =>
  askWithBody(`${hosts().tradingBotApiHost}/future_hedge_grid/trade_info/`, request).pipe(map(readTradeInfo));

const toldOf = (info: TradeInfo, request: Fields, symbol: ExchangeSymbol, write: WriteNumber): Told => {
  const { estimate_liquidation_price_up: up, estimate_liquidation_price_down: down } = info;
  const { upLiqui, downLiqui } = processLiquidNoTrendPriceDisplay(up, down, symbol.precision);
  const ends = bothEnds({ up: upLiqui, down: downLiqui });
  return {
    liquidation: liquidationEnds('no_trend', (end) => liquidationIn(symbol, ends[end], write)),
    liquidationPrices: ends,
    warning: liquidationTip(convertHedgeGrid(request, symbol), up, down),
  };
};

/** Where a hedge would be liquidated, by its request, with the warning that it may need. */
export const askHedgeLiquidation = (request: Fields, symbol: ExchangeSymbol) =>
  ask(request).pipe(map((info) => toldOf(info, request, symbol, $num)));

/** What a hedge may take, and where it would be liquidated, by its request; nothing for one without any grid. */
export const useHedgeInfo = (request: Fields | undefined, symbol: ExchangeSymbol): HedgeInfo => {
  const num = useNum();
  const price = useNearPrice(symbol);
  const { data, isLoading } = useQuery({
    key: ['hedgeGridInfo', request, price],
    ask: whileTyped(() => ask(request ?? {})),
    enabled: request !== undefined,
  });
  if (!data || !request) return { isLoading, warning: '' };
  return { isLoading, most: data.max_investment, ...toldOf(data, request, symbol, num) };
};
