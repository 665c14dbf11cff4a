import { SafeDecimal } from '@/network/number/SafeDecimal';
import { type GridForm, startPriceOf } from './gridForm';
import { gridLevels } from './levels';
import { ordersAtPrice } from './volume';

/** What the distribution of an investment depends on. */
type OpeningForm = Pick<
  GridForm,
  | 'top'
  | 'bottom'
  | 'count'
  | 'gridType'
  | 'invest'
  | 'earnCoin'
  | 'useAllCoins'
  | 'fee'
  | 'triggerPrice'
  | 'currentPrice'
> & { symbol: Pick<GridForm['symbol'], 'base' | 'amount'> };

interface InitialFunds {
  /** Size of each order in the base coin. */
  orderSize: SafeDecimal;
  /** Amount of the base coin for the sell orders, and its value as a fraction of the investment. */
  coins: SafeDecimal;
  baseShare: SafeDecimal;
  /** Unused amount in the quote coin, and its fraction of the investment. */
  idle: SafeDecimal;
  idleShare: SafeDecimal;
}

/** `costForSizeOne`: cost of the whole grid with an order size of one coin. It grows in proportion to the order size. */
const orderSizeAndInvestment = (
  { invest, symbol, earnCoin, useAllCoins }: OpeningForm,
  { price, costForSizeOne }: Record<'price' | 'costForSizeOne', SafeDecimal>,
) => {
  // For grids that invest both coins, the user enters the order size. For all others, the user enters the investment.
  if (useAllCoins) {
    const orderSize = new SafeDecimal(invest);
    return { orderSize, investment: orderSize.times(costForSizeOne) };
  }
  const enteredInvestment = new SafeDecimal(invest);
  // In the quote coin.
  const investment = earnCoin === symbol.base ? enteredInvestment.times(price) : enteredInvestment;
  const orderSize = investment.div(costForSizeOne).toDecimalPlaces(symbol.amount, SafeDecimal.ROUND_DOWN);
  return { orderSize, investment };
};

/**
 * Predicts how the server distributes the investment when a spot grid starts. Order sizes are rounded to the pair's precision, which
 * can leave a large unused part.
 */
export const initialFundsOf = (form: OpeningForm): InitialFunds | undefined => {
  const price = new SafeDecimal(startPriceOf(form));
  const grid = gridLevels(form);
  if (!grid || !price.greaterThan(0)) return undefined;
  // An unknown fee changes the result by less than 0.1 %, so it may be missing.
  const feeFactor = new SafeDecimal(form.fee ?? 0).plus(1);
  const { sellOrderCount, buyCost } = ordersAtPrice(grid, price);
  const costForSizeOne = price.times(sellOrderCount).plus(buyCost).times(feeFactor);
  const { orderSize, investment } = orderSizeAndInvestment(form, { price, costForSizeOne });
  if (!orderSize.greaterThan(0)) return undefined;
  const idle = investment.minus(orderSize.times(costForSizeOne));
  const coins = orderSize.times(sellOrderCount);
  return {
    orderSize,
    coins,
    baseShare: coins.times(price).div(investment),
    idle,
    idleShare: idle.div(investment),
  };
};
