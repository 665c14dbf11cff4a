import { map } from 'rxjs';
import { useIsLogin } from '@/account/state/accountHooks';
import { useNum } from '@/base/texts/numbers';
import { toLiquidationPrice } from '@/bot/futuresGrid/liquidationPrice';
import { liquidationIn } from '@/bot/futuresGrid/liquidationText';
import { problemOf } from '@/bot/invalidForm';
import { type FuturesMartingaleForm, getFuturesMartingaleRequest } from '@/bot/martingale/futuresRequest';
import { textOf } from '@/network/answer/fields';
import { useQuery } from '@/network/query/useQuery';
import { whileTyped } from '@/network/query/whileTyped';
import { checkCreation } from './previewOrders';

/**
 * Where exactly this bot would be liquidated if it began at its price, as the servers estimate it; nothing while that isn't
 * known.
 */
export const useLiquidation = (form: FuturesMartingaleForm) => {
  const num = useNum();
  const isSignedIn = useIsLogin();
  const isWhole = isSignedIn && problemOf(() => getFuturesMartingaleRequest(form)) === undefined;
  const request = isWhole ? getFuturesMartingaleRequest(form) : {};
  const { data, isLoading } = useQuery({
    key: ['futuresMartingaleLiquidation', request, form.currentPrice],
    ask: whileTyped(() =>
      checkCreation(request).pipe(map((answer) => textOf(answer.estimate_liquidation_price) ?? '')),
    ),
    enabled: isWhole,
  });
  const liquidation = isWhole && data ? liquidationIn(form.symbol, toLiquidationPrice(data), num) : undefined;
  return { liquidation, isLoading };
};
