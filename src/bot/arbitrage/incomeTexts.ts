import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { unknownText } from '@/bot/card/figureTexts';
import { coinName } from '@/market/pair/coinName';
import { fundingsPerYear } from '@/market/quotation/funding/fundingsPerYear';
import { dollarCoinsFor } from '@/network/edition/dollarCoins';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { incomeKinds } from './incomeKinds';
import { type FSAIncome, isFunding } from './incomes';

// Amounts and percentages for the incomes of a futures-spot arbitrage (FSA), a bot that earns funding payments with a perpetual and
// holds the coin to balance its price.

export interface IncomeTerms {
  /** At the time of the income. Undefined if it has changed since. */
  investment: Numeric | undefined;
  /** Price of the base coin; 0 while loading. */
  price: Numeric;
  quote: string;
  /** Coin in which the investment is counted, base or quote. Default: quote. */
  investmentCoin?: string;
  isAnnualized: boolean;
}

const dollars: ReadonlySet<string> = new Set(dollarCoinsFor('margin'));

/**
 * How to convert an income to the coin of the investment. Undefined if it was paid in that coin. Dollar coins have the same value, so
 * an income in any of them counts as paid in the quote coin.
 */
const conversionOf = (coin: string, { quote, investmentCoin = quote }: IncomeTerms) => {
  const isPaidInBase = coin !== quote && !dollars.has(coin);
  const isInvestedInBase = investmentCoin !== quote;
  if (isPaidInBase && !isInvestedInBase) return 'baseToQuote';
  if (!isPaidInBase && isInvestedInBase) return 'quoteToBase';
  return undefined;
};

/** Converts an amount to the coin of the investment. Undefined while the price is loading. */
const toInvestmentCoin = (amount: SafeDecimal | undefined, coin: string, terms: IncomeTerms) => {
  const conversion = conversionOf(coin, terms);
  if (!conversion) return amount;
  if (!new SafeDecimal(terms.price).greaterThan(0)) return undefined;
  return conversion === 'baseToQuote' ? amount?.times(terms.price) : amount?.div(terms.price);
};

const unsignedText = (amount: SafeDecimal | undefined, coin: string) =>
  $num(amount, { precision: 8, coin: coinName(coin) });

const signedText = (amount: SafeDecimal | undefined, coin: string) =>
  amount ? $num(amount, { precision: 8, sign: 'always', coin: coinName(coin) }) : unknownText;

/** Share of the investment, such as "0.02%". For funding, it can be extrapolated to a year: "21.9% a year". */
const percentText = (income: FSAIncome, convertedAmount: SafeDecimal | undefined, terms: IncomeTerms) => {
  const { investment, isAnnualized } = terms;
  if (incomeKinds[income.income_type]?.hasNoPercent) return undefined;
  if (income.income_type === 'funding_fee_blank') return $st('future_spot_income_funding_blank');
  if (investment === undefined) return undefined;
  if (!convertedAmount || new SafeDecimal(investment).isZero()) return unknownText;
  const share = convertedAmount.div(investment);
  if (!isFunding(income) || !isAnnualized) return $num(share, { style: 'percent', precision: 4 });
  return $st('future_spot_income_annualized', {
    percent: $num(share.times(fundingsPerYear), { style: 'percent', precision: 2 }),
  });
};

/**
 * Texts of an income. Some of the names say something else:
 * - `profit`: the amount, also of costs. Funding is converted to the coin of the investment, other incomes keep their coin.
 * - `subProfit`: the original amount of converted funding, otherwise empty.
 * - `annualized`: the share of the investment, also if it isn't annualized. "Nothing was paid" for a time without funding.
 */
export const calculateFSAIncomeProfitDisplay = (income: FSAIncome, terms: IncomeTerms) => {
  const { income_type, coin } = income;
  const { quote, investmentCoin = quote } = terms;
  // Empty while unknown.
  const amount = income.amount === '' ? undefined : new SafeDecimal(income.amount);
  const convertedAmount = toInvestmentCoin(amount, coin, terms);
  const annualized = percentText(income, convertedAmount, terms);

  if (isFunding(income)) {
    const isConverted = amount !== undefined && conversionOf(coin, terms) !== undefined;
    return {
      profit: signedText(convertedAmount, investmentCoin),
      subProfit: isConverted ? `= ${unsignedText(amount, coin)}` : '',
      annualized,
    };
  }
  const { isPositionChange, amountLabel } = incomeKinds[income_type] ?? {};
  if (!isPositionChange) return { profit: signedText(amount, coin), subProfit: '', annualized };
  const size = unsignedText(amount?.abs(), coin);
  // Some labels end with a space.
  const profit = amountLabel ? `${$st(amountLabel).trimEnd()} ${size}` : size;
  return { profit, subProfit: '', annualized };
};
