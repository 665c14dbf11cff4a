// Simulates market orders with a maximum slippage.

import { second } from '../../../core/spans';
import type { TradingDesk } from '../../bots/tradingDesk';
import { minOf, type Money, money, multiply } from '../../money';
import type { Deal } from '../../spot/trade';

interface MarketOrderOptions {
  side: Deal['side'];
  /** Maximum deviation from the price at the start, as a fraction; 0 for no limit. */
  slippage: Money;
  /** Remaining amount in the base coin. It depends on the price if the user has chosen an amount to spend. */
  wantedAt: (price: Money) => Money;
  /** Executes the order, or a part of it. */
  trade: (amount: Money, price: Money) => void;
  /** Called when the rest has to wait. Has to call `desk.changed`, as `fill` sends no changed record. */
  wait: () => void;
  /** Called once nothing is left to trade. Has to call `desk.changed` or end the bot. */
  done: () => void;
}

const one = money(1);

/**
 * A market order that fills from the order book within its slippage, once the caller has called `fill`. The rest waits until the
 * price returns or the slippage is raised.
 */
export const withinSlippage = (
  desk: TradingDesk,
  { side, wantedAt, trade, wait, done, ...options }: MarketOrderOptions,
) => {
  const { market, events } = desk.core;
  const [isBuy, startPrice] = [side === 'buy', desk.price()];
  let { slippage } = options;
  let stopWaiting: (() => void) | undefined;

  const worstPrice = () => multiply(startPrice, isBuy ? one + slippage : one - slippage);
  const isWithinSlippage = (price: Money) =>
    !slippage || (isBuy ? price <= worstPrice() : price >= worstPrice());

  const fill = () => {
    const { bids, asks } = market.orderBook(desk.pair, events.now(), 50);
    for (const level of isBuy ? asks : bids) {
      const price = money(level.price.toFixed(desk.pair.decimals));
      const amount = minOf(wantedAt(price), money(level.quantity.toFixed(desk.pair.amountDecimals)));
      if (!amount || !isWithinSlippage(price)) break;
      trade(amount, price);
    }
    const price = desk.price();
    if (!wantedAt(price)) return done();
    // Within the slippage, the order book gets new orders after a second.
    stopWaiting = isWithinSlippage(price)
      ? desk.at(desk.now() + second, fill)
      : desk.atPrice(isBuy ? 'below' : 'above', worstPrice(), fill);
    wait();
  };

  return {
    fill,
    slippage: () => slippage,
    /** Changes the slippage, and continues to fill the order. */
    allow: (newSlippage: Money) => {
      slippage = newSlippage;
      stopWaiting?.();
      stopWaiting = desk.at(desk.now(), fill);
    },
  };
};
export type MarketOrder = ReturnType<typeof withinSlippage>;
