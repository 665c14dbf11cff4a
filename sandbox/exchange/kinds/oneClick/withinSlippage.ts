import { second } from '../../../core/spans';
import type { Desk } from '../../bots/bot';
import { least, type Money, money, times } from '../../money';
import type { Deal } from '../../spot/trade';

interface Step {
  side: Deal['side'];
  /** A part of the price at which the step was given; 0 for any price. */
  slippage: Money;
  /** What is still to be traded, at a price. */
  wantedAt: (price: Money) => Money;
  trade: (amount: Money, price: Money) => void;
  done: () => void;
}

const one = money(1);

/**
 * A step at the market, which takes from the book no further than its slippage. What is left waits for the price to come
 * back, or for more slippage.
 */
export const withinSlippage = (desk: Desk, { side, wantedAt, trade, done, ...given }: Step) => {
  const { market, events } = desk.core;
  const [isBuy, givenAt] = [side === 'buy', desk.price()];
  let { slippage } = given;
  let stopWaiting: (() => void) | undefined;

  const worst = () => times(givenAt, isBuy ? one + slippage : one - slippage);
  const isWithin = (price: Money) => !slippage || (isBuy ? price <= worst() : price >= worst());

  const take = () => {
    const { bids, asks } = market.orderBook(desk.pair, events.now(), 50);
    for (const level of isBuy ? asks : bids) {
      const price = money(level.price.toFixed(desk.pair.decimals));
      const amount = least(wantedAt(price), money(level.quantity.toFixed(desk.pair.amountDecimals)));
      if (!amount || !isWithin(price)) break;
      trade(amount, price);
    }
    const price = desk.price();
    if (!wantedAt(price)) return done();
    // The book fills up again, while the price is there.
    stopWaiting = isWithin(price)
      ? desk.at(desk.now() + second, take)
      : desk.atPrice(isBuy ? 'below' : 'above', worst(), take);
    desk.changed();
  };

  return {
    take,
    slippage: () => slippage,
    allow: (wanted: Money) => {
      slippage = wanted;
      stopWaiting?.();
      stopWaiting = desk.at(desk.now(), take);
    },
  };
};
export type MarketStep = ReturnType<typeof withinSlippage>;
