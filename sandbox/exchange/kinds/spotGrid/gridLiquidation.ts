// Simulates the liquidation of spot grids with loans.

import type { OpenOrder } from '../../bots/bot';
import type { TradingDesk } from '../../bots/tradingDesk';
import { divide, type Money, money, multiply } from '../../money';
import { spotFee } from '../../spot/trade';

/** The highest ratio of debt to total value. */
export const liquidationBar = '0.95';

/** `debt`: in USDT for long grids, in coins for short ones. */
export const createGridLiquidation = (
  desk: TradingDesk,
  { isShort, debt }: { isShort: boolean; debt: () => Money },
) => {
  const { base, quote } = desk.pair;
  /** Price at which a grid with these balances is liquidated; 0 if there is none. */
  const priceFor = (coins: Money, cash: Money): Money => {
    // Value of the balances at the liquidation, in the borrowed coin.
    const requiredValue = divide(debt(), money(liquidationBar));
    // Solves one of these equations for the price:
    //   long, USDT borrowed:    coins × price + cash = requiredValue
    //   short, coins borrowed:  coins + cash / price = requiredValue
    const [quoteAmount, baseAmount] = isShort ? [cash, requiredValue - coins] : [requiredValue - cash, coins];
    return quoteAmount > 0n && baseAmount > 0n ? divide(quoteAmount, baseAmount) : 0n;
  };

  /** For long grids, which buy while the price falls towards the liquidation price. */
  const priceAfterPurchases = (buyOrders: readonly OpenOrder[]): Money => {
    let [coins, cash] = [desk.botBalance(base), desk.botBalance(quote)];
    for (const { price, amount } of buyOrders) {
      const liquidationPrice = priceFor(coins, cash);
      if (liquidationPrice && liquidationPrice >= price) return liquidationPrice;
      const value = multiply(price, amount);
      coins += amount;
      cash -= value + multiply(value, spotFee.maker);
    }
    return priceFor(coins, cash);
  };
  /** For short grids, which sell while the price rises towards the liquidation price. */
  const priceAfterSales = (sellOrders: readonly OpenOrder[]): Money => {
    let [coins, cash] = [desk.botBalance(base), desk.botBalance(quote)];
    for (const { price, amount } of sellOrders) {
      const liquidationPrice = priceFor(coins, cash);
      if (liquidationPrice && liquidationPrice <= price) return liquidationPrice;
      const value = multiply(price, amount);
      coins -= amount;
      cash += value - multiply(value, spotFee.maker);
    }
    return priceFor(coins, cash);
  };

  let stopWatching: (() => void) | undefined;
  return {
    /** Liquidation price including the grid orders that are filled on the way. Expects the nearest orders first. */
    estimatePrice: (orders: readonly OpenOrder[]): Money => {
      if (!debt()) return 0n;
      return isShort
        ? priceAfterSales(orders.filter(({ side }) => side === 'sell'))
        : priceAfterPurchases(orders.filter(({ side }) => side === 'buy'));
    },
    /** Ends the grid at its liquidation price. Call it again after changes of the debt; trades are taken into account. */
    watch: () => {
      stopWatching?.();
      stopWatching = desk.watchBalances((cancelWatch) => {
        const price = priceFor(desk.botBalance(base), desk.botBalance(quote));
        if (!price) return undefined;
        return desk.atPrice(isShort ? 'above' : 'below', price, () => {
          cancelWatch();
          desk.end('force_liquidation', { close_sell_model: 'TO_QUOTE' });
        });
      });
    },
  };
};
