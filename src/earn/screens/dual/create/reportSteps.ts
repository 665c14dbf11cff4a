import { dualInvestmentEvents as events } from '@/earn/dual/dualInvestmentEvents';
import { getRemainingDays } from '@/earn/dual/products/annualized';
import type { DualBotChoice } from '@/earn/dual/strategies/createOrder';
import { DualCoinType } from '@/earn/dual/terms';

// Analytics of the steps of creating a bot. Only two kinds have such events: `price_limit` with a fixed price, and
// `price_limit_market_bound` ("pro" in the events) with a distance from the market price.

// These events take a list of values without names. Their order is that of the fields in `dualInvestmentEvents`.

/** Events of `price_limit` bots that buy a coin at a low price. */
const dipEvents = {
  btc: {
    productsBack: events.reportBTCDipProductsBackBtnClick,
    productsNext: events.reportBTCDipProductsNextBtnClick,
    confirmBack: events.reportBTCDipConfirmBackBtnClick,
    confirmOk: events.reportBTCDipConfirmOkBtnClick,
    warning: events.reportBTCDipConfirmWarningShow,
  },
  others: {
    productsBack: events.reportDipProductsBackBtnClick,
    productsNext: events.reportDipProductsNextBtnClick,
    confirmBack: events.reportDipConfirmBackBtnClick,
    confirmOk: events.reportDipConfirmOkBtnClick,
    warning: events.reportDipConfirmWarningShow,
  },
};
/** Events of `price_limit` bots that sell a coin with a profit. */
const gainEvents = {
  productsBack: events.reportTakeProfitProductsBackBtnClick,
  productsNext: events.reportTakeProfitProductsNextBtnClick,
  confirmBack: events.reportTakeProfitConfirmBackBtnClick,
  confirmOk: events.reportTakeProfitConfirmOkBtnClick,
  warning: events.reportTakeProfitConfirmWarningShow,
};

type ReportedChoice = Pick<DualBotChoice, 'kind' | 'product' | 'inputs'> & Partial<DualBotChoice>;

const termsOf = ({ strike, expire_time, annualized }: DualBotChoice['product']) =>
  [strike, getRemainingDays(expire_time), annualized] as const;

const valuesOf = ({ product, inputs, amount }: ReportedChoice) =>
  [
    inputs.price,
    product.dual_type === DualCoinType.base ? product.base : product.currency,
    amount,
    inputs.lowestRate,
    ...termsOf(product),
  ] as const;

/** `warning` is the reason why the user couldn't continue. */
export const reportStep = (step: keyof typeof gainEvents, choice?: ReportedChoice, warning?: string) => {
  if (choice?.kind !== 'price_limit') return;
  const { product, inputs, reinvests } = choice;
  const values = valuesOf(choice);
  // Products of the type `base` sell the coin, others buy it.
  if (product.dual_type === DualCoinType.base) {
    if (step === 'warning') gainEvents.warning(...values, reinvests, warning);
    else gainEvents[step](...values, reinvests);
    return;
  }
  // `price_limit` bots have no settings for the undefined fields.
  const allValues = [
    ...values,
    undefined, // lowest_price
    undefined, // highest_price
    inputs.longestPeriod,
    undefined, // shortest_period
    undefined, // highest_apy
    inputs.lowestRate, // lowest_apy: the same rate as `apy`, which is one of `values`
  ] as const;
  const reportsByStep = dipEvents[product.base === 'BTC' ? 'btc' : 'others'];
  if (step === 'warning') reportsByStep.warning(...allValues, reinvests, warning);
  else reportsByStep[step](...allValues, reinvests);
};

/** Reports that a product was selected. Other kinds of bots have no such event. */
export const reportProduct = ({ kind, product, inputs }: ReportedChoice) => {
  const terms = [inputs.lowestRate, ...termsOf(product)] as const;
  const isSale = product.dual_type === DualCoinType.base;
  if (kind === 'price_limit_market_bound') {
    if (isSale) events.reportGCProHomePageProductClick(inputs.distance, ...terms);
    else events.reportBuyTheDipProHomePageProductClick(inputs.distance, ...terms);
  } else if (kind === 'price_limit' && !isSale && product.base === 'BTC')
    events.reportBTCBuyTheDipHomePageProductClick(inputs.price, ...terms);
};
