import { catchError, type Observable, of, switchMap, tap, throwError } from 'rxjs';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { getDualCoinPriceData } from '@/earn/dual/dualQueries';
import { filterProduct, hasTrialMoney, ratePercent } from '@/earn/dual/products/annualized';
import { DualCoinType, type DualPrice, type DualProduct } from '@/earn/dual/terms';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { isRecord } from '@/network/values';
import { isRateOutdated, missingPriceError } from './investErrors';
import { calculateDCFMReturn } from './settlementPayouts';

interface Quote {
  /** Yearly rate, as a fraction. */
  rate: string;
  /** Payout without a conversion. */
  amount: string;
}

/**
 * Yearly rate and payout if `amount` is invested at a price. A "price" of a dual investment is what sets its yield. Compare only
 * quotes that were calculated at the same time: the yearly rate of the same yield rises as less time is left.
 */
export const quoteOf = (
  product: DualProduct,
  price: Pick<DualPrice, 'base_profit' | 'profit_cos_ratio'>,
  amount: string,
): Quote => {
  // Despite its name, `filterProduct` adds the calculated rates.
  const quoted = filterProduct({ ...product, ...price });
  const { below, above } = calculateDCFMReturn(amount, quoted);
  return {
    rate: quoted.annualizedValue,
    amount: (product.dual_type === DualCoinType.base ? below : above).amount,
  };
};

interface Props {
  coin: string;
  /** Trial money isn't paid out, only its interest. */
  isTrial: boolean;
  before: Quote;
  after: Quote;
  onCancel: () => void;
  onConfirm: () => void;
}
const NewQuote = ({ coin, isTrial, before, after, onCancel, onConfirm }: Props) => {
  const st = useStr();
  const num = useNum();
  const [old, latest] = [ratePercent(before.rate), ratePercent(after.rate)];
  const payoutText = ({ amount }: Quote) =>
    num(amount, { precision: 8, coin: SymbolDataProvider.getCoinDisplay(coin) });
  return (
    <SheetFrame
      title={st('order_error_confirm_title_annualized', { percent: latest })}
      onClose={onCancel}
      actions={[
        { text: st('order_choose_again'), onPress: onCancel },
        { text: st('leverage_merge_risk_continue_create_order'), onPress: onConfirm },
      ]}
    >
      {[
        st('order_error_confirm_content', { before: old, after: latest }),
        !isTrial && st('dual_requote_amount', { before: payoutText(before), after: payoutText(after) }),
      ]
        .filter(Boolean)
        .join(' ')}
    </SheetFrame>
  );
};

/**
 * Returns a handler for the server's rejection of an outdated price. It emits the current price to send instead, or false if the
 * user declines. The user is only asked if the displayed rate changes.
 */
export const confirmChangedAnnualized = (product: DualProduct, amount: string) => {
  const { base, currency, dual_type, product_id, base_profit, origin_profit_cos_ratio } = product;
  let confirmed = {
    // The original ratio, as `quoteOf` adds the bonus of an activity, which `profit_cos_ratio` already includes.
    price: { base_profit, profit_cos_ratio: origin_profit_cos_ratio },
    /** The rate as displayed to the user. */
    rate: product.annualizedValue,
  };
  let isResent = false;
  return (error: unknown): Observable<DualPrice | false> => {
    if (!isRateOutdated(error)) return throwError(() => error);
    return getDualCoinPriceData(base, product_id).pipe(
      catchError(() => throwError(() => missingPriceError)),
      switchMap((price) => {
        if (!price) return throwError(() => missingPriceError);
        const before = quoteOf(product, confirmed.price, amount);
        const latest = quoteOf(product, price, amount);
        // Scales the displayed rate by the change in yield, leaving out the change by the shorter remaining time.
        const rate = new SafeDecimal(latest.rate).div(before.rate).times(confirmed.rate).toFixed();
        if (ratePercent(rate) === ratePercent(confirmed.rate)) {
          // A server that rejects its own price twice would do so forever.
          if (isResent) return throwError(() => error);
          isResent = true;
          return of(price);
        }
        const quotes = {
          coin: dual_type === DualCoinType.base ? base : currency,
          isTrial: hasTrialMoney(product.extra),
          before: { ...before, rate: confirmed.rate },
          after: { ...latest, rate },
        };
        return showQuestion<DualPrice | false>(
          presentInSheet(),
          ({ answer, leave }) => <NewQuote {...quotes} onCancel={leave} onConfirm={answer(price)} />,
          { answerIfClosed: false, kind: 'dualQuote' },
        ).pipe(
          tap((answer) => {
            if (!answer) return;
            confirmed = { price, rate };
            isResent = false;
          }),
        );
      }),
    );
  };
};

/** Whether a confirmed price is to be sent with the next request. */
export const isDualPrice = (answer: unknown): answer is DualPrice =>
  isRecord(answer) && 'profit_cos_ratio' in answer;
