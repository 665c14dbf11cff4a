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

/** Dollar coins have the same value, so an income in any of them counts as paid in the quote coin. */
const isPaidInQuote = (coin: string, { quote }: IncomeTerms) => coin === quote || dollars.has(coin);
const isInvestedInQuote = ({ quote, investmentCoin = quote }: IncomeTerms) => investmentCoin === quote;

const needsConversion = (coin: string, terms: IncomeTerms) =>
  isPaidInQuote(coin, terms) !== isInvestedInQuote(terms);

/** Converts an amount to the coin of the investment. Undefined while the price is loading. */
const toInvestmentCoin = (amount: SafeDecimal | undefined, coin: string, terms: IncomeTerms) => {
  if (!needsConversion(coin, terms)) return amount;
  if (!new SafeDecimal(terms.price).greaterThan(0)) return undefined;
  return isInvestedInQuote(terms) ? amount?.times(terms.price) : amount?.div(terms.price);
};

const unsignedText = (amount: SafeDecimal | undefined, coin: string) =>
  $num(amount, { precision: 8, coin: coinName(coin) });

const signedText = (amount: SafeDecimal | undefined, coin: string) =>
  amount ? $num(amount, { precision: 8, sign: 'always', coin: coinName(coin) }) : unknownText;

/**
 * Share of the investment, such as "0.02%". For funding, it can be extrapolated to a year: "21.9% a year". For a time without
 * funding: "Nothing was paid".
 */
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

/** Funding in the coin of the investment. If it was paid in another coin, `originalText` contains the paid amount. */
const fundingTexts = (
  { coin }: FSAIncome,
  { amount, convertedAmount }: Record<'amount' | 'convertedAmount', SafeDecimal | undefined>,
  terms: IncomeTerms,
) => {
  const { quote, investmentCoin = quote } = terms;
  const isConverted = amount !== undefined && needsConversion(coin, terms);
  return {
    amountText: signedText(convertedAmount, investmentCoin),
    originalText: isConverted ? `= ${unsignedText(amount, coin)}` : '',
  };
};

/** Amount of a cost, a transfer or a change of the position, in its own coin. */
const otherAmountText = ({ income_type, coin }: FSAIncome, amount: SafeDecimal | undefined) => {
  const { isPositionChange, amountLabel } = incomeKinds[income_type] ?? {};
  if (!isPositionChange) return signedText(amount, coin);
  const size = unsignedText(amount?.abs(), coin);
  // Some labels end with a space.
  return amountLabel ? `${$st(amountLabel).trimEnd()} ${size}` : size;
};

/** Texts of an income or a cost. */
export const calculateFSAIncomeProfitDisplay = (income: FSAIncome, terms: IncomeTerms) => {
  // Empty while unknown.
  const amount = income.amount === '' ? undefined : new SafeDecimal(income.amount);
  const convertedAmount = toInvestmentCoin(amount, income.coin, terms);
  const { amountText, originalText } = isFunding(income)
    ? fundingTexts(income, { amount, convertedAmount }, terms)
    : { amountText: otherAmountText(income, amount), originalText: '' };
  return {
    profit: amountText,
    subProfit: originalText,
    annualized: percentText(income, convertedAmount, terms),
  };
};
