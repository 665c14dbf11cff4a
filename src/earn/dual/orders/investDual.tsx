/*
 * Sends an investment in a dual product, and turns its failures into texts. `investDual` hands
 * three functions to `tools.send`: one that sends the request, one that looks for the order among
 * the user's records, and one that handles a refusal. If the refusal says that the rate has
 * changed, the current price is loaded and shown next to the old one. A price that the user
 * accepts goes into the next request in place of the product's own. The product itself is never
 * modified, so its old rate stays available for the comparison.
 */
import { catchError, map, type Observable, switchMap, throwError } from 'rxjs';
import { useTranslators } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { ask } from '@/component/alert/ask';
import { inSheet } from '@/component/alert/places';
import { change } from '@/component/change/change';
import { findSent, type Sent } from '@/component/change/findSent';
import type { End } from '@/component/change/tellEnd';
import { formatterToString } from '@/component/link/formatterToString';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { isRecord } from '@/network/values';
import { ParseErrorUtils } from '@/trade_api/errorText/ParseErrorUtils';
import type { Fields } from '@/trade_api/requests';
import { getAnnualizedInfo, isUserFirstActivity } from '../products/annualized';
import { type DualActivity, DCMV2 } from '../DCMV2';
import { earnInWork } from '../../money/changeEarn';
import { getDualCoinPriceData } from '../questions';
import { refreshDual } from '../refreshDual';
import { DualCoinType, type DualInvestTag, type DualPrice, type DualProduct } from '../terms';

export interface DualChoice {
  product: DualProduct;
  investTag: DualInvestTag;
  /**
   * Counted in the invested coin: `requestOf` sends it as `base_amount` if `dual_type` is the base
   * coin, and as `currency_amount` otherwise.
   */
  amount: string;
  /** Lends the money. */
  activity?: DualActivity;
}

/**
 * Codes are compared as strings, so the number 40600200 and the string '40600200' are the same. An
 * error without a code gives an empty string, which matches no code below.
 */
const codeOf = (error: unknown): string => (isRecord(error) && error.code ? String(error.code) : '');

/** The product pays something else by now. */
const requoted = '40600200';
/**
 * `requoted` is left out, as the user can still accept the new price. Both codes also have an
 * entry in `texts`, so such an error can be explained too.
 */
const gone: ReadonlySet<string> = new Set(['40600100', '40300100']);
export const isGone = (error: unknown) => gone.has(codeOf(error));

const unreadPrice = 'NO_PRICE';
const texts = {
  [unreadPrice]: 'network_error_retry_later',
  40600100: 'trade_error_params_out_of_date',
  50401800: 'request_time_out',
  40300100: 'trade_error_DCFM_quota_not_enough',
  40400500: 'trade_error_product_out_of_date',
  40300940: 'trade_error_DCFM_need_bind_email',
  50020299: 'not_enough_balance',
  40021108: 'ordering_none_available_code_40021108',
} as const;
/**
 * Keys such as 40600100 have a number type. The template type turns them into the strings that
 * `codeOf` returns.
 */
const hasText = (code: string): code is `${keyof typeof texts}` => code in texts;

/** Why an investment has failed, in words. */
export const DCFMTradingFormatterInvestError = (error: unknown): string => {
  const code = codeOf(error);
  // The texts above take precedence over those of `parseTradeError`, and the general formatter is
  // the last resort.
  if (hasText(code)) return $st(texts[code]);
  const known = ParseErrorUtils.parseTradeError(error, (id, values) => $st(id, values, id));
  return known ?? formatterToString(error);
};

/** What is sent. What an activity adds to the ratio is for show: the service knows its own. */
export const requestOf = ({ product, investTag, amount }: DualChoice, price?: DualPrice): Fields => {
  const { base, product_id, dual_type, extra, origin_profit_cos_ratio } = product;
  const { escape_history: _, ...sent } = extra ?? {};
  // `base_profit` and `profit_cos_ratio` fall back separately to the product's values. The ratio
  // comes after the spread, so a field of that name in `extra` can't replace it. Spreading `false`
  // adds nothing.
  return {
    base,
    product_id,
    invest_tag: investTag,
    [dual_type === DualCoinType.base ? 'base_amount' : 'currency_amount']: amount,
    base_profit: price?.base_profit ?? product.base_profit,
    ...(isUserFirstActivity(extra) && sent),
    profit_cos_ratio: price?.profit_cos_ratio ?? origin_profit_cos_ratio,
  };
};

const send = (choice: DualChoice, price: DualPrice | undefined, once: string) => {
  const { activity, product } = choice;
  if (!activity) return DCMV2.invest(requestOf(choice, price), once);
  // With an activity, the choice's own `amount` and `investTag` aren't sent. The product's fields
  // come after `about`, and so win over fields of the same name.
  const { activity_type: _, ...about } = activity;
  return DCMV2.investActivity(
    {
      ...about,
      product_id: product.product_id,
      base_profit: price?.base_profit ?? product.base_profit,
      profit_cos_ratio: price?.profit_cos_ratio ?? product.origin_profit_cos_ratio,
    },
    once,
  );
};

const findOrder = ({ product, amount, activity }: DualChoice, sent: Sent) => {
  // Records have one filled amount for each coin of the pair. The requested amount can only be
  // compared with that of the invested coin.
  const filled = product.dual_type === DualCoinType.base ? 'base_filled' : 'currency_filled';
  return DCMV2.queryInvestRecordsV2({ limit: 20 }).pipe(
    map(({ records }) =>
      findSent(
        records,
        sent,
        { id: 'client_dual_id', ownId: 'client_order_id', time: 'create_time' },
        // What an activity lends is its own affair.
        { product_id: product.product_id, [filled]: activity ? undefined : amount },
      ),
    ),
  );
};

interface QuoteProps {
  /** Fractions a year. */
  before: string;
  after: string;
  onNo: () => void;
  onYes: () => void;
}
const NewQuote = ({ onNo, onYes, ...rates }: QuoteProps) => {
  const { $st: st, $num } = useTranslators();
  const show = (rate: string) => $num(rate, { style: 'percent', precision: 3, sign: 'always' });
  // The new rate appears in both the title and the text, so it is formatted once and reads the
  // same in both.
  const [before, after] = [show(rates.before), show(rates.after)];
  return (
    <SheetFrame
      title={st('order_error_confirm_title_annualized', { percent: after })}
      actions={[
        { text: st('order_choose_again'), onPress: onNo },
        { text: st('leverage_merge_risk_continue_create_order'), onPress: onYes },
      ]}
    >
      {st('order_error_confirm_content', { before, after })}
    </SheetFrame>
  );
};

/**
 * A function, as `throwError` calls it for each subscriber. Its code leads to the text
 * `network_error_retry_later`.
 */
const unread = () => ({ code: unreadPrice });

/** Tells what the product pays now. A yes gives that price. */
const agreeToQuote =
  (product: DualProduct) =>
  (refusal: unknown): Observable<DualPrice | false> => {
    // Other refusals are passed on unchanged, so that their own code still selects the error text.
    if (codeOf(refusal) !== requoted) return throwError(() => refusal);
    const { base, product_id, expire_time, extra, annualizedValue: before } = product;
    return getDualCoinPriceData(base, product_id).pipe(
      catchError(() => throwError(unread)),
      switchMap((price) => {
        // An empty answer counts as a failed load: without a price, there is nothing that the user
        // could agree to.
        if (!price) return throwError(unread);
        // Uses the end time and `extra` of the chosen product, so that only the price differs
        // between the old and the new rate.
        const { annualizedValue: after } = getAnnualizedInfo({ ...price, expire_time, extra });
        // Accepting returns the very `price` whose rate was displayed, so the request can't
        // contain another one. Leaving the sheet gives `false`.
        return ask<DualPrice | false>(
          inSheet([260]),
          ({ answer, leave }) => (
            <NewQuote before={before} after={after} onNo={leave} onYes={answer(price)} />
          ),
          { ifLeft: false, kind: 'dualQuote' },
        );
      }),
    );
  };

/**
 * Tells an accepted price from `false` and from a missing answer, for which the product's own
 * price is sent.
 */
const isPrice = (answer: unknown): answer is DualPrice => isRecord(answer) && 'profit_cos_ratio' in answer;

/** Puts money into a product. If it pays something else by now, the user is asked first. */
export const investDual = (chosen: DualChoice, tell: (end: End) => void): Promise<End> =>
  change({
    thing: earnInWork(chosen.product.product_id),
    what: 'invest',
    choice: chosen,
    // Rates move by themselves.
    sameBy: ({ product, investTag, amount }) => [product.product_id, investTag, amount],
    // The sent request, the search and the question all use the `choice` passed in here, so they
    // concern the same product.
    steps: (choice, tools) =>
      tools.send<unknown>(
        (once, price) => send(choice, isPrice(price) ? price : undefined, once),
        (sent) => findOrder(choice, sent),
        agreeToQuote(choice.product),
      ),
    // Refreshes whatever the end is, and before the caller hears of it.
    tell: (end) => {
      refreshDual();
      tell(end);
    },
  });
