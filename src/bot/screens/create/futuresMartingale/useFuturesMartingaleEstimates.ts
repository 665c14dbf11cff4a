import { map } from 'rxjs';
import { useIsLogin } from '@/account/state/accountHooks';
import { useNum } from '@/base/texts/numbers';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { toLiquidationPrice } from '@/bot/futuresGrid/liquidationPrice';
import { liquidationIn } from '@/bot/futuresGrid/liquidationText';
import { useFeeRate } from '@/bot/grid/feeRate';
import { problemOf } from '@/bot/invalidFormError';
import { isPositive } from '@/bot/isPositive';
import { checkCreation } from '@/bot/martingale/checkCreation';
import {
  type FuturesMartingaleForm,
  futuresMartingaleTerms,
  getFuturesMartingaleRequest,
} from '@/bot/martingale/futuresRequest';
import { investmentDecimals } from '@/bot/orderSize/moneyDecimals';
import { useMinInvestment } from '@/bot/orderSize/serverMinInvestment';
import { useMaxInvestment } from '@/bot/orderSize/useMaxInvestment';
import { toOptionalText } from '@/network/answer/fields';
import { debounceQuery } from '@/network/query/debounceQuery';
import { useQuery } from '@/network/query/useQuery';
import type { FuturesMartingale } from './futuresDraft';
import { withSufficientBalance } from './futuresMartingaleBot';

/**
 * The price at which a futures martingale with these settings would be liquidated, as estimated by the server for a start now:
 * `liquidation` is its text, `liquidationPrice` its value. Without an estimate, they are undefined and "unknown": while loading,
 * for guests, and while the form is incomplete.
 */
const useLiquidation = (form: FuturesMartingaleForm) => {
  const num = useNum();
  const isSignedIn = useIsLogin();
  const isComplete = isSignedIn && problemOf(() => getFuturesMartingaleRequest(form)) === undefined;
  const request = isComplete ? getFuturesMartingaleRequest(form) : {};
  const { data, isLoading } = useQuery({
    // The server's estimate depends on the current price, which the request doesn't contain.
    key: ['futuresMartingaleLiquidation', request, form.currentPrice],
    queryFn: debounceQuery(() =>
      checkCreation(request).pipe(
        map((response) => toOptionalText(response.estimate_liquidation_price) ?? ''),
      ),
    ),
    enabled: isComplete,
  });
  const price = isComplete && data ? toLiquidationPrice(data) : undefined;
  return {
    liquidation: price && liquidationIn(form.symbol, price, num),
    liquidationPrice: price ?? 'unknown',
    isLoading,
  };
};

/**
 * Limits for the investment, fee rate and liquidation price of a new futures martingale. `price` is an approximate one, which only
 * changes when the market moves noticeably.
 */
export const useFuturesMartingaleEstimates = (
  bot: FuturesMartingale & { leverage: number },
  price: string,
) => {
  const { symbol, leverage } = bot;
  const precision = investmentDecimals(symbol);
  const isComplete = isPositive(bot.priceScale) && isPositive(bot.takeProfit);
  const { minInvestment } = useMinInvestment(
    ExchangeOrderType.futures_martingale,
    isComplete ? futuresMartingaleTerms({ ...bot, currentPrice: price }) : undefined,
    precision,
  );
  const maxInvestment = useMaxInvestment({
    symbol: symbol.symbol,
    leverage,
    positionPerUnit: leverage,
    precision,
  });
  // Also estimated for users who can't afford the bot.
  const { liquidation, liquidationPrice, isLoading } = useLiquidation(
    withSufficientBalance(bot, { invest: bot.invest, currentPrice: price }),
  );
  const feeRate = useFeeRate(symbol);
  return {
    /** Undefined while loading. */
    minInvestment,
    maxInvestment,
    /** Text and value of the liquidation price. */
    liquidation,
    liquidationPrice,
    /** The liquidation price is loading. */
    isEstimating: isLoading,
    /** Empty while loading. */
    feeRate,
  };
};
