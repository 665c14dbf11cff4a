import { catchError, type Observable, switchMap, throwError } from 'rxjs';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { ask } from '@/component/alert/ask';
import { inSheet } from '@/component/alert/places';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { filterProduct, ratePercent } from '@/earn/dual/products/annualized';
import { getDualCoinPriceData } from '@/earn/dual/questions';
import { DualCoinType, type DualPrice, type DualProduct } from '@/earn/dual/terms';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { isRecord } from '@/network/values';
import { calculateDCFMReturn } from './comesBack';
import { isRequoted, noPrice } from './investErrors';

interface Quote {
  /** A year, as a fraction. */
  rate: string;
  /** What comes back where no coins change hands. */
  amount: string;
}

/**
 * What a product pays at a price. Both quotes of a comparison are worked out at the same time: the same yield is a higher rate
 * a year, the less time is left.
 */
export const quoteOf = (
  product: DualProduct,
  price: Pick<DualPrice, 'base_profit' | 'profit_cos_ratio'>,
  amount: string,
): Quote => {
  const quoted = filterProduct({ ...product, ...price });
  const { below, above } = calculateDCFMReturn(amount, quoted);
  return {
    rate: quoted.annualizedValue,
    amount: (product.dual_type === DualCoinType.base ? below : above).amount,
  };
};

interface Props {
  coin: string;
  before: Quote;
  after: Quote;
  onNo: () => void;
  onYes: () => void;
}
const NewQuote = ({ coin, before, after, onNo, onYes }: Props) => {
  const st = useStr();
  const num = useNum();
  const [old, latest] = [ratePercent(before.rate), ratePercent(after.rate)];
  const money = ({ amount }: Quote) =>
    num(amount, { precision: 8, coin: SymbolDataProvider.getCoinDisplay(coin) });
  return (
    <SheetFrame
      title={st('order_error_confirm_title_annualized', { percent: latest })}
      actions={[
        { text: st('order_choose_again'), onPress: onNo },
        { text: st('leverage_merge_risk_continue_create_order'), onPress: onYes },
      ]}
    >
      {`${st('order_error_confirm_content', { before: old, after: latest })} ${st('dual_requote_amount', {
        before: money(before),
        after: money(after),
      })}`}
    </SheetFrame>
  );
};

/** After a refusal because the product pays something else by now: tells what it pays. A yes gives that price. */
export const confirmChangedAnnualized =
  (product: DualProduct, amount: string) =>
  (refusal: unknown): Observable<DualPrice | false> => {
    if (!isRequoted(refusal)) return throwError(() => refusal);
    const { base, currency, dual_type, product_id, base_profit, origin_profit_cos_ratio } = product;
    return getDualCoinPriceData(base, product_id).pipe(
      catchError(() => throwError(() => noPrice)),
      switchMap((price) => {
        if (!price) return throwError(() => noPrice);
        const quotes = {
          coin: dual_type === DualCoinType.base ? base : currency,
          before: quoteOf(product, { base_profit, profit_cos_ratio: origin_profit_cos_ratio }, amount),
          after: quoteOf(product, price, amount),
        };
        return ask<DualPrice | false>(
          inSheet(),
          ({ answer, leave }) => <NewQuote {...quotes} onNo={leave} onYes={answer(price)} />,
          { ifLeft: false, kind: 'dualQuote' },
        );
      }),
    );
  };

/** The answer to that question. */
export const isPrice = (answer: unknown): answer is DualPrice =>
  isRecord(answer) && 'profit_cos_ratio' in answer;
