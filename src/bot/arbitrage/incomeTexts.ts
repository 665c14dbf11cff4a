import { $num } from '@/base/texts/numbers';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import { coinName, unknown } from '@/bot/card/figureTexts';
import { fundingsPerYear } from '@/market/quotation/funding/fundingsPerYear';
import { dollarCoinsFor } from '@/network/edition/dollarCoins';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { type FSAIncome, isFunding } from './incomes';

interface IncomeKind {
  title: PlainMessageId;
  detail?: PlainMessageId;
  /** It is no earning or cost that could be held against the investment. */
  hasNoPercent?: boolean;
  /** The position takes it, or gives it up. */
  way?: 'transfer_in' | 'transfer_out';
}

const moved = (title: PlainMessageId): IncomeKind => ({ title, hasNoPercent: true });
const kinds: Partial<Record<string, IncomeKind>> = {
  funding_fee: { title: 'bot_income_funding' },
  funding_fee_expect: { title: 'bot_income_funding_expected' },
  funding_fee_blank: { title: 'bot_income_funding' },
  open_position: { ...moved('bot_income_open'), way: 'transfer_in' },
  add_position: { ...moved('bot_income_add'), way: 'transfer_in' },
  reduce_position: {
    ...moved('bot_income_reduce'),
    way: 'transfer_out',
    detail: 'fsa_income_reduce_position_detail_desc',
  },
  close_position: { ...moved('bot_income_close'), way: 'transfer_out' },
  transfer_in_margin: moved('bot_income_margin_in'),
  transfer_out_margin: moved('bot_income_margin_out'),
  transfer_out_profit: moved('bot_income_profit_out'),
  reduce_leverage_reduce_position: moved('bot_income_leverage_reduce'),
  reduce_leverage_charge_margin: moved('bot_income_leverage_margin'),
  deduct_strategy_fee: moved('bot_income_strategy_fee'),
  deduct_insurance_fee: moved('bot_income_insurance_fee'),
  add_position_fee: { title: 'bot_income_trading_fee', detail: 'fsa_add_position_desc' },
  reduce_position_fee: { title: 'bot_income_trading_fee', detail: 'fsa_subtract_position_desc' },
  reduce_leverage_fee: { title: 'bot_income_trading_fee', detail: 'fas_auto_reduce_leverage_desc' },
  auto_settlement_realized_funding_fee: { title: 'bot_income_sold' },
  auto_settlement_realized_funding_fee_value: { title: 'bot_income_sold_for' },
};

export const transFSAIncomeDesc = (kind: string): string => $st(kinds[kind]?.title ?? 'bot_income_other');

export const transFSAIncomeDetailDesc = (kind: string): string => {
  const detail = kinds[kind]?.detail;
  return detail ? $st(detail) : '';
};

/** Whether it moves the arbitrage's own money, so that its colour would say nothing. */
export const isNeutral = ({ income_type }: Pick<FSAIncome, 'income_type'>): boolean =>
  income_type === 'funding_fee_expect' || kinds[income_type]?.way !== undefined;

const dollars: ReadonlySet<string> = new Set(dollarCoinsFor('margin'));

export interface IncomeTerms {
  investment: Numeric;
  /** Of the coin; 0 while it isn't known. */
  price: Numeric;
  base: string;
  quote: string;
  /** In which of the two its investment counts; else in the quote coin. */
  countsIn?: string;
  isAnnualized: boolean;
}

/** What an amount is worth in the coin in which its bot counts; nothing while that isn't known. */
const countedOf = (
  amount: SafeDecimal | undefined,
  coin: string,
  { price, quote, countsIn = quote }: IncomeTerms,
) => {
  const isMoney = coin === quote || dollars.has(coin);
  const isInMoney = countsIn === quote;
  if (isMoney === isInMoney) return amount;
  if (!new SafeDecimal(price).greaterThan(0)) return undefined;
  return isMoney ? amount?.div(price) : amount?.times(price);
};

/** An amount with its coin. What isn't known has no value. */
const amountText = (amount: SafeDecimal | undefined, coin: string) =>
  amount ? $num(amount, { precision: 8, sign: 'always', coin: coinName(coin) }) : unknown;

/** What came in or left, what that is in the coin in which it came, and what it is of the investment. */
export const calculateFSAIncomeProfitDisplay = (income: FSAIncome, terms: IncomeTerms) => {
  const { income_type, coin } = income;
  const { investment, quote, countsIn = quote, isAnnualized } = terms;
  const amount = income.amount === '' ? undefined : new SafeDecimal(income.amount);
  const counted = countedOf(amount, coin, terms);
  const { way, hasNoPercent = false } = kinds[income_type] ?? {};

  const profit = () => {
    if (isFunding(income)) return amountText(counted, countsIn);
    const size = $num(amount?.abs(), { precision: 8, coin: coinName(coin) });
    if (way === 'transfer_in') return `${$st(way)} ${size}`;
    return way ? `${$st(way)}${size}` : amountText(amount, coin);
  };
  const percent = () => {
    if (hasNoPercent) return undefined;
    if (income_type === 'funding_fee_blank') return $st('future_spot_income_funding_blank');
    if (!counted || new SafeDecimal(investment).isZero()) return unknown;
    const ratio = counted.div(investment);
    return isFunding(income) && isAnnualized
      ? $st('future_spot_income_annualized', {
          percent: $num(ratio.times(fundingsPerYear), { style: 'percent', precision: 2 }),
        })
      : $num(ratio, { style: 'percent', precision: 4 });
  };
  return {
    profit: profit(),
    subProfit:
      isFunding(income) && amount && counted !== amount
        ? `= ${$num(amount, { precision: 8, coin: coinName(coin) })}`
        : '',
    annualized: percent(),
  };
};
