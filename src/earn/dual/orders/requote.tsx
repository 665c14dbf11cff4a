import { catchError, type Observable, of, switchMap, tap, throwError } from 'rxjs';
import { useStr } from '@/base/texts/translate';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { getDualCoinPriceData as queryCurrentYield } from '@/earn/dual/dualQueries';
import { filterProduct as withCalculatedRates, ratePercent } from '@/earn/dual/products/annualized';
import type { DualYield, DualProduct } from '@/earn/dual/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { isRecord } from '@/network/values';
import { isRateOutdated, missingYieldError } from './investErrors';

// An order for a dual investment contains the yield that the user saw. If that has changed since, the server rejects the order, and
// the user may have to confirm the new yield.

/**
 * Yearly rate of a product, as a fraction, with another yield of the whole term. Compare only rates that were calculated at the
 * same time: the yearly rate of the same yield rises as less time is left.
 */
export const rateWithYield = (
  product: DualProduct,
  productYield: Pick<DualYield, 'base_profit' | 'profit_cos_ratio'>,
): string => withCalculatedRates({ ...product, ...productYield }).annualizedValue;

interface Props {
  /** Yearly rates as displayed. */
  before: string;
  after: string;
  onCancel: () => void;
  onConfirm: () => void;
}
const NewRate = ({ before, after, onCancel, onConfirm }: Props) => {
  const st = useStr();
  return (
    <SheetFrame
      title={st('order_error_confirm_title_annualized', { percent: after })}
      onClose={onCancel}
      actions={[
        { text: st('order_choose_again'), onPress: onCancel },
        { text: st('leverage_merge_risk_continue_create_order'), onPress: onConfirm },
      ]}
    >
      {st('order_error_confirm_content', { before, after })}
    </SheetFrame>
  );
};

/**
 * Returns a handler for the server's rejection of an outdated yield. It emits the current yield to send instead, or false if the
 * user declines. The user is only asked if the displayed rate changes.
 */
export const confirmChangedAnnualized = (product: DualProduct) => {
  const { base, product_id, base_profit, origin_profit_cos_ratio } = product;
  let confirmed = {
    // An activity can boost the rate. `rateWithYield` adds this boost, so it expects yields without it, like those that the server
    // returns. `product.profit_cos_ratio` already includes it.
    productYield: { base_profit, profit_cos_ratio: origin_profit_cos_ratio },
    /** The rate as displayed to the user. */
    rate: product.annualizedValue,
  };
  /** The current yield was already sent without asking the user, as its displayed rate is the same. */
  let isResent = false;
  return (error: unknown): Observable<DualYield | false> => {
    if (!isRateOutdated(error)) return throwError(() => error);
    return queryCurrentYield(base, product_id).pipe(
      catchError(() => throwError(() => missingYieldError)),
      switchMap((latestYield) => {
        if (!latestYield) return throwError(() => missingYieldError);
        // Yearly rates rise by themselves while less time is left. So both yields are compared for the time that is left now, and
        // the displayed rate is changed by their ratio.
        const confirmedRateNow = rateWithYield(product, confirmed.productYield);
        const latestRateNow = rateWithYield(product, latestYield);
        const rate = new SafeDecimal(latestRateNow).div(confirmedRateNow).times(confirmed.rate).toFixed();
        const [displayedRate, newRate] = [ratePercent(confirmed.rate), ratePercent(rate)];
        if (newRate === displayedRate) {
          // A server that rejects its own yield twice would do so forever.
          if (isResent) return throwError(() => error);
          isResent = true;
          return of(latestYield);
        }
        return showQuestion<DualYield | false>(
          presentInSheet(),
          ({ answerWith, close }) => (
            <NewRate
              before={displayedRate}
              after={newRate}
              onCancel={close}
              onConfirm={answerWith(latestYield)}
            />
          ),
          { answerIfClosed: false, kind: 'dualQuote' },
        ).pipe(
          tap((answer) => {
            if (!answer) return;
            confirmed = { productYield: latestYield, rate };
            isResent = false;
          }),
        );
      }),
    );
  };
};

/** Whether a confirmed yield is to be sent with the next request. */
export const isDualYield = (answer: unknown): answer is DualYield =>
  isRecord(answer) && 'profit_cos_ratio' in answer;
