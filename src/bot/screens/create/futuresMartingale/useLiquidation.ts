import { map } from 'rxjs';
import { useIsLogin } from '@/account/state/accountHooks';
import { useNum } from '@/base/texts/numbers';
import { toLiquidationPrice } from '@/bot/futuresGrid/liquidationPrice';
import { liquidationIn } from '@/bot/futuresGrid/liquidationText';
import { problemOf } from '@/bot/invalidFormError';
import { checkCreation } from '@/bot/martingale/checkCreation';
import { type FuturesMartingaleForm, getFuturesMartingaleRequest } from '@/bot/martingale/futuresRequest';
import { toOptionalText } from '@/network/answer/fields';
import { debounceQuery } from '@/network/query/debounceQuery';
import { useQuery } from '@/network/query/useQuery';

/**
 * The price at which a futures martingale with these settings would be liquidated, as estimated by the server for a start now:
 * `liquidation` is its text, `liquidationPrice` its value. Without an estimate, they are undefined and "unknown": while loading,
 * for guests, and while the form is incomplete.
 */
export const useLiquidation = (form: FuturesMartingaleForm) => {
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
