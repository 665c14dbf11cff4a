import { useNum } from '@/base/texts/numbers';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { collateralSaleOf, isGranted, isNothingDue, isRefused } from '@/earn/lending/loanState';
import type {
  SLendInvestStatus,
  SLendOrder,
  SLendSettleStatus,
  SLendTransaction,
} from '@/earn/lending/StructuredLendApi';
import { percentText } from '@/earn/views/percentText';
import { useHideBalance } from '@/earn/views/useHideBalance';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useDateFormatter } from '@/network/date/DateFormatter';

/** States that this version doesn't know have no text. */
type ByState<State extends string> = Record<State, PlainMessageId> & { unknown?: undefined };
const requestTexts: ByState<SLendInvestStatus> = {
  SUBMITTED: 'structured_lend_submitted',
  CONFIRMED: 'structured_lend_confirmed',
  FILLED: 'structured_lend_running',
  CANCELLED: 'structured_lend_cancelled',
  REJECTED: 'structured_lend_rejected',
};
const settlementTexts: ByState<SLendSettleStatus> = {
  UNSETTLED: 'structured_lend_running',
  SETTLING: 'structured_lend_settling',
  PAID: 'structured_lend_paid',
  DEFAULT: 'structured_lend_default',
  CLOSEOUT_SETTLING: 'structured_lend_closeout_settling',
  CLOSEOUT_PAID: 'structured_lend_closeout_paid',
};

/** Text id of the state: of the request until the user has received the loan, then of the repayment. Undefined if unknown. */
export const stateTextOf = (order: SLendOrder): PlainMessageId | undefined => {
  const { investment_state, settle_state } = order;
  return isGranted(order) ? settlementTexts[settle_state] : requestTexts[investment_state];
};

const nameOf = (coin: string | undefined) => (coin ? SymbolDataProvider.getCoinDisplay(coin) : '--');

/** Texts and formatters for loans. Unknown values read "--". */
export const useLoanTexts = () => {
  const st = useStr();
  const num = useNum();
  const { year_minute, year_second } = useDateFormatter();
  const { isHidden, HIDDEN_TEXT } = useHideBalance();
  /** `rounding: 'up'` is for debts. */
  const exactAmount = (amount: string | undefined, coin: string | undefined, rounding?: 'up') => {
    if (amount === undefined) return '--';
    const isDollar = coin === 'USDT';
    return num(amount, { precision: isDollar ? 2 : 8, pad: isDollar, coin: nameOf(coin), rounding });
  };
  return {
    st,
    nameOf,
    /** For confirmations: never masked, as the user needs the amount. */
    exactAmount,
    amountText: (...amount: Parameters<typeof exactAmount>) =>
      isHidden ? HIDDEN_TEXT : exactAmount(...amount),
    price: (price: string | undefined) => (Number(price) ? num(price) : '--'),
    rate: (rate: string | undefined) => percentText(rate, num),
    date: (time: number) => (time ? year_minute(time) : '--'),
    fullDate: (time: number) => (time ? year_second(time) : '--'),
  };
};

type LoanTexts = ReturnType<typeof useLoanTexts>;

/** When the user has repaid the loan, and collected the collateral. */
const repaymentAndCollectionDates = (
  { settle_state, transactions, collect_time }: SLendOrder,
  { st, date }: LoanTexts,
) => {
  // Loans can be repaid before `end_time`, which no longer applies then.
  const repayment = settle_state === 'PAID' ? transactions.find(({ type }) => type === 'repay') : undefined;
  return [
    ...(repayment ? [{ title: st('structured_lend_event_repay'), value: date(repayment.time) }] : []),
    ...(collect_time ? [{ title: st('structured_lend_event_collect'), value: date(collect_time) }] : []),
  ];
};

/** Sold collateral, its price, and what is left for the user. */
const saleFigures = (
  { coin, transactions, collect_time, return_amount, return_coin }: SLendOrder,
  sale: Partial<SLendTransaction>,
  { st, amountText, price }: LoanTexts,
) => {
  // After the user has collected the remaining collateral, only the transaction contains its amount.
  const collectedAmount = transactions.find(({ type }) => type === 'collect')?.amount;
  return [
    { title: st('structured_lend_event_closeout'), value: amountText(sale.amount, coin) },
    { title: st('structured_lend_sold_at'), value: price(sale.price) },
    {
      title: st('structured_lend_left'),
      value: amountText(collect_time ? collectedAmount : return_amount, return_coin),
    },
  ];
};

/**
 * Main figures of a loan: its terms, or the result after the collateral was liquidated. `otherRows` are further terms for the
 * detail page. `withEnd` is false if the caller shows the end of the term elsewhere.
 */
export const loanFigures = (order: SLendOrder, texts: LoanTexts, { withEnd = true } = {}) => {
  const { st, rate, date, price } = texts;
  const yearlyRate = { title: st('structured_lend_rate'), value: rate(order.apr) };
  if (isRefused(order)) return { figures: [yearlyRate], otherRows: [] };
  const sale = collateralSaleOf(order);
  if (sale) return { figures: saleFigures(order, sale, texts), otherRows: [yearlyRate] };
  if (isGranted(order) && isNothingDue(order))
    return { figures: [yearlyRate, ...repaymentAndCollectionDates(order, texts)], otherRows: [] };
  return {
    figures: [
      yearlyRate,
      ...(withEnd ? [{ title: st('structured_lend_ends'), value: date(order.end_time) }] : []),
      { title: st('structured_lend_closeout_price'), value: price(order.closeout_price) },
    ],
    otherRows: [],
  };
};
