import { map } from 'rxjs';
import { $num, type FormatNum, useNum } from '@/base/texts/numbers';
import { type LiquidationPrices, toLiquidationPrices } from '@/bot/futuresGrid/displayedLiquidation';
import { liquidationTip } from '@/bot/futuresGrid/hedge/hedgeWarnings';
import {
  liquidationIn,
  liquidationLimits,
  processLiquidNoTrendPriceDisplay as roundTowardsMarket,
} from '@/bot/futuresGrid/liquidationText';
import { hedgeTradeInfoOf, type TradeInfo } from '@/bot/futuresGrid/tradeInfo';
import { convertHedgeGrid } from '@/bot/read/hedgeGridRecord';
import { useApproximatePrice } from '@/bot/screens/create/components/useApproximatePrice';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { debounceQuery } from '@/network/query/debounceQuery';
import { useQuery } from '@/network/query/useQuery';
import type { Fields } from '@/network/request/requests';

// A hedge runs two futures grids at once: one profits from rising prices (long), the other from falling ones (short). So there are
// two liquidation prices, above and below the market price.

interface LiquidationInfo {
  /** Text with both prices. */
  liquidation: string;
  liquidationPrices: LiquidationPrices;
  /** Empty if there is none. */
  warning: string;
}

interface HedgeInfo extends Partial<LiquidationInfo> {
  isLoading: boolean;
  warning: string;
  /** Total limit for the investment of both grids. */
  maxInvestment?: string;
  /** The server's estimate, from which the other values follow. */
  info?: TradeInfo;
}

const liquidationInfoOf = (
  info: TradeInfo,
  request: Fields,
  symbol: ExchangeSymbol,
  formatNumber: FormatNum,
): LiquidationInfo => {
  const { estimate_liquidation_price_up: up, estimate_liquidation_price_down: down } = info;
  const { upLiqui, downLiqui } = roundTowardsMarket(up, down, symbol.precision);
  const prices = toLiquidationPrices({ up: upLiqui, down: downLiqui });
  const textOf = (direction: 'up' | 'down') => liquidationIn(symbol, prices[direction], formatNumber);
  return {
    // Returns both texts, as a hedge as a whole has no trend.
    liquidation: liquidationLimits('no_trend', textOf),
    liquidationPrices: prices,
    // The request describes both grids with the same fields as a record.
    warning: liquidationTip(convertHedgeGrid(request, symbol), up, down),
  };
};

/** Requests the liquidation prices of a hedge, and a warning if applicable. */
export const requestHedgeLiquidation = (request: Fields, symbol: ExchangeSymbol) =>
  hedgeTradeInfoOf(request).pipe(map((info) => liquidationInfoOf(info, request, symbol, $num)));

/** Investment limit and liquidation prices of a hedge. `request`: undefined while the form is incomplete. */
export const useHedgeInfo = (request: Fields | undefined, symbol: ExchangeSymbol): HedgeInfo => {
  const num = useNum();
  const price = useApproximatePrice(symbol);
  const { data, isLoading } = useQuery({
    // The price isn't sent. It is in the key to repeat the request when the market moves noticeably.
    key: ['hedgeGridInfo', request, price],
    queryFn: debounceQuery(() => hedgeTradeInfoOf(request ?? {})),
    enabled: request !== undefined,
  });
  if (!data || !request) return { isLoading, warning: '' };
  return {
    isLoading,
    maxInvestment: data.max_investment,
    info: data,
    ...liquidationInfoOf(data, request, symbol, num),
  };
};
