import { $num } from '@/base/texts/numbers';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import { unknownText } from '@/bot/card/figureTexts';
import { coinName } from '@/market/pair/coinName';
import { fundingsPerYear } from '@/market/quotation/funding/fundingsPerYear';
import { dollarCoinsFor } from '@/network/edition/dollarCoins';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { type FSAIncome, isFunding } from './incomes';

// Texts for the incomes and costs of a futures-spot arbitrage (FSA), a bot that earns funding payments with a perpetual and holds
// the coin to balance its price.

interface IncomeKind {
  title: PlainMessageId;
  /** Explanation below the title. */
  detail?: PlainMessageId;
  /** Transfers and deductions aren't returns, so they show no percentage of the investment. */
  hasNoPercent?: boolean;
  /**
   * Set for incomes that open, change or close the position. The text with this id replaces the sign of their amount. "unknown", if
   * the record doesn't say whether the coins were sold or returned: the amount then stands alone.
   */
  positionChange?: 'transfer_in' | 'transfer_out' | 'unknown';
}

const withoutPercent = (title: PlainMessageId): IncomeKind => ({ title, hasNoPercent: true });
/** By the server's `income_type`. */
const kinds: Partial<Record<string, IncomeKind>> = {
  funding_fee: { title: 'bot_income_funding' },
  funding_fee_expect: { title: 'bot_income_funding_expected' },
  // Marks a time without a funding payment.
  funding_fee_blank: { title: 'bot_income_funding' },
  open_position: { ...withoutPercent('bot_income_open'), positionChange: 'transfer_in' },
  add_position: { ...withoutPercent('bot_income_add'), positionChange: 'transfer_in' },
  reduce_position: {
    ...withoutPercent('bot_income_reduce'),
    positionChange: 'transfer_out',
    detail: 'fsa_income_reduce_position_detail_desc',
  },
  close_position: { ...withoutPercent('bot_income_close'), positionChange: 'unknown' },
  transfer_in_margin: withoutPercent('bot_income_margin_in'),
  transfer_out_margin: withoutPercent('bot_income_margin_out'),
  transfer_out_profit: withoutPercent('bot_income_profit_out'),
  reduce_leverage_reduce_position: withoutPercent('bot_income_leverage_reduce'),
  reduce_leverage_charge_margin: withoutPercent('bot_income_leverage_margin'),
  deduct_strategy_fee: withoutPercent('bot_income_strategy_fee'),
  deduct_insurance_fee: withoutPercent('bot_income_insurance_fee'),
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

/** Changes of the position and expected payments are neither profit nor loss, so they aren't coloured. */
export const isNeutral = ({ income_type }: Pick<FSAIncome, 'income_type'>): boolean =>
  income_type === 'funding_fee_expect' || kinds[income_type]?.positionChange !== undefined;

const dollars: ReadonlySet<string> = new Set(dollarCoinsFor('margin'));

export interface IncomeTerms {
  /** At the time of the income. Undefined if it has changed since. */
  investment: Numeric | undefined;
  /** Price of the base coin; 0 while loading. */
  price: Numeric;
  base: string;
  quote: string;
  /** Coin in which the investment is counted, base or quote. Default: quote. */
  investmentCoin?: string;
  isAnnualized: boolean;
}

/** Whether an income was paid in the quote coin of the pair, or in another dollar coin. */
const isPaidInQuote = (coin: string, { quote }: IncomeTerms) => coin === quote || dollars.has(coin);

/** Whether an income was paid in another coin than that of the investment. */
const needsConversion = (coin: string, terms: IncomeTerms) => {
  const { quote, investmentCoin = quote } = terms;
  const isInvestmentInQuote = investmentCoin === quote;
  return isPaidInQuote(coin, terms) !== isInvestmentInQuote;
};

/** Converts an amount to the coin of the investment. Undefined while the price is loading. */
const toInvestmentCoin = (amount: SafeDecimal | undefined, coin: string, terms: IncomeTerms) => {
  if (!needsConversion(coin, terms)) return amount;
  if (!new SafeDecimal(terms.price).greaterThan(0)) return undefined;
  return isPaidInQuote(coin, terms) ? amount?.div(terms.price) : amount?.times(terms.price);
};

const amountText = (amount: SafeDecimal | undefined, coin: string) =>
  amount ? $num(amount, { precision: 8, sign: 'always', coin: coinName(coin) }) : unknownText;

/**
 * Texts of an income:
 * - `profit`: its amount. Funding is converted to the coin of the investment, other incomes keep their coin.
 * - `subProfit`: the original amount of converted funding, otherwise empty.
 * - `annualized`: its share of the investment. Despite the name, only funding is annualized, and only if `isAnnualized` is set.
 */
export const calculateFSAIncomeProfitDisplay = (income: FSAIncome, terms: IncomeTerms) => {
  const { income_type, coin } = income;
  const { investment, quote, investmentCoin = quote, isAnnualized } = terms;
  // Empty while unknown.
  const amount = income.amount === '' ? undefined : new SafeDecimal(income.amount);
  const investmentAmount = toInvestmentCoin(amount, coin, terms);
  const { positionChange, hasNoPercent = false } = kinds[income_type] ?? {};

  const profit = () => {
    if (isFunding(income)) return amountText(investmentAmount, investmentCoin);
    if (positionChange === undefined) return amountText(amount, coin);
    const unsignedAmount = $num(amount?.abs(), { precision: 8, coin: coinName(coin) });
    if (positionChange === 'unknown') return unsignedAmount;
    // The text `transfer_out` ends with a space.
    const separator = positionChange === 'transfer_in' ? ' ' : '';
    return `${$st(positionChange)}${separator}${unsignedAmount}`;
  };
  const percent = () => {
    if (hasNoPercent) return undefined;
    if (income_type === 'funding_fee_blank') return $st('future_spot_income_funding_blank');
    if (investment === undefined) return undefined;
    if (!investmentAmount || new SafeDecimal(investment).isZero()) return unknownText;
    const ratio = investmentAmount.div(investment);
    return isFunding(income) && isAnnualized
      ? $st('future_spot_income_annualized', {
          percent: $num(ratio.times(fundingsPerYear), { style: 'percent', precision: 2 }),
        })
      : $num(ratio, { style: 'percent', precision: 4 });
  };
  return {
    profit: profit(),
    subProfit:
      isFunding(income) && amount && needsConversion(coin, terms)
        ? `= ${$num(amount, { precision: 8, coin: coinName(coin) })}`
        : '',
    annualized: percent(),
  };
};
