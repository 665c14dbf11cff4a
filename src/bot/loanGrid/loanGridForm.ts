import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { formTermsOf } from '@/bot/create/formTerms';
import type { LiquidationPrice } from '@/bot/futuresGrid/liquidationPrice';
import { type GridForm, startPriceOf } from '@/bot/grid/gridForm';
import { getPerGridValume as orderSizeOf } from '@/bot/grid/volume';
import { isPositive } from '@/bot/isPositive';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { calculateLiquidationPrice } from './liquidationPrice';

// The form for a new spot grid that trades with borrowed funds. There are two types:
//
// - A leverage grid trades with the user's own funds and the loan. With 500 USDT and a `leverageRate` of 2, it trades 1000 USDT, and
//   owes 500.
// - A loan grid trades only with the loan: the user's funds are its collateral. With the same values, it trades and owes 1000 USDT.

export interface LoanGridForm extends GridForm {
  /** The user's own funds, in `earnCoin`. */
  invest: GridForm['invest'];
  /** The traded funds, as a multiple of the user's own funds. */
  leverageRate: Numeric;
  /** Ratio of the debt to the bot's value at which the server liquidates the bot. Undefined while loading. */
  liquidationBar?: Numeric;
}

/** Expected liquidation price. */
export const loanGridLiquidationPrice = (form: LoanGridForm): LiquidationPrice => {
  const { symbol, earnCoin, trend, invest, liquidationBar } = form;
  const price = new SafeDecimal(startPriceOf(form));
  if (!isPositive(price) || !isPositive(form.leverageRate)) return 'unknown';
  const isBase = earnCoin === symbol.base;
  // In the quote coin, like the next two values.
  const ownFunds = new SafeDecimal(invest).times(isBase ? price : 1);
  const tradedFunds = ownFunds.times(form.leverageRate);
  const hasCollateral = formTermsOf(form.botType).borrows === 'loan';
  const debt = hasCollateral ? tradedFunds : tradedFunds.minus(ownFunds);
  return calculateLiquidationPrice(form, {
    price,
    perVolume: orderSizeOf(form, { base: 0, quote: tradedFunds, price }),
    // Long grids borrow the quote coin, short ones the base coin.
    borrowed: trend === GridFuturesTrend.long ? debt : debt.div(price),
    trend,
    liquidationBar,
    // Collateral isn't traded, so it adds to the grid's value. Without collateral, the traded funds include the user's own.
    baseMargin: hasCollateral && isBase ? invest : 0,
    quoteMargin: hasCollateral && !isBase ? invest : 0,
  });
};
