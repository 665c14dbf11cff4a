import { catchError, type Observable, of, switchMap, tap, throwError } from 'rxjs';
import { useStr } from '@/base/texts/translate';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { getDualCoinPriceData as queryCurrentYield } from '@/earn/dual/dualQueries';
import { ratePercent } from '@/earn/dual/products/annualized';
import type { DualYield, DualProduct } from '@/earn/dual/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { isRecord } from '@/network/values';
import { isRateOutdated, missingYieldError } from './investErrors';

// The yield of a dual investment is for its whole term. The app displays it as a yearly rate. An order contains the yield that the
// user saw. If that has changed since, the server rejects the order, and the user may have to confirm the new rate.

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

/** The server sends the yield as two factors. */
const toFraction = ({ base_profit, profit_cos_ratio }: Omit<DualYield, 'product_id'>) =>
  new SafeDecimal(base_profit).times(profit_cos_ratio);

/**
 * Returns a handler for the server's rejection of an outdated yield. It emits the current yield to send instead, or false if the
 * user declines. The user is only asked if the displayed rate changes.
 */
export const confirmChangedAnnualized = (product: DualProduct) => {
  const { base, product_id, base_profit, origin_profit_cos_ratio } = product;
  let confirmedYield = toFraction({ base_profit, profit_cos_ratio: origin_profit_cos_ratio });
  let confirmedRate = product.annualizedValue;
  /** The current yield was already sent without asking the user, as its displayed rate is the same. */
  let isResent = false;
  return (error: unknown): Observable<DualYield | false> => {
    if (!isRateOutdated(error)) return throwError(() => error);
    return queryCurrentYield(base, product_id).pipe(
      catchError(() => throwError(() => missingYieldError)),
      switchMap((latestYield) => {
        if (!latestYield) return throwError(() => missingYieldError);
        // The rate changes in proportion to the yield. Calculated anew, it would also rise because less time is left.
        const yieldChange = toFraction(latestYield).div(confirmedYield);
        const latestRate = yieldChange.times(confirmedRate).toFixed();
        const before = ratePercent(confirmedRate);
        const after = ratePercent(latestRate);
        if (after === before) {
          // A server that rejects its own yield twice would do so forever.
          if (isResent) return throwError(() => error);
          isResent = true;
          return of(latestYield);
        }
        return showQuestion<DualYield | false>(
          presentInSheet(),
          ({ answerWith, close }) => (
            <NewRate before={before} after={after} onCancel={close} onConfirm={answerWith(latestYield)} />
          ),
          { answerIfClosed: false, kind: 'dualQuote' },
        ).pipe(
          tap((answer) => {
            if (!answer) return;
            confirmedYield = toFraction(latestYield);
            confirmedRate = latestRate;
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
