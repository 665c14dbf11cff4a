/*
 * Simulates a market order that is filled from the order book in rounds. `terms` validates the
 * request and names the coin and amount it needs, and `start` schedules the first round of `take`.
 * Each round trades what the book offers within the limit, and then either ends the bot or plans
 * the next round. `stopWaiting` holds the function that cancels this plan, so that a change of the
 * slippage can replace it with a new round.
 */
import { Refusal } from '../../account/Refusal';
import type { Pair } from '../../market/pairs';
import type { Item } from '../../market/wire';
import type { Kind } from '../bot';
import { cut, least, type Money, money, over, readMoney, sumOf, textOf, times } from '../money';
import { boughtWith } from '../spot/trade';
import { leastOrder, shareOf, tooLittle } from './shares';

const one = money(1);
const second = 1000;

const isBuying = ({ side }: Item) => /^buy$/i.test(String(side));
const amountOf = ({ amount }: Item, { amountDecimals }: Pair) => cut(readMoney(amount) ?? 0n, amountDecimals);

/**
 * An order at the best price, which takes from the book no further than its slippage from the price at which it was
 * given. What is left waits for the price to come back, or for more slippage.
 */
export const spotOneClick: Kind = {
  type: 'spot_lite',
  terms: (request, pair, core) => {
    if (request.type !== 'market') throw new Refusal(-1, 'a one-click order has no price of its own');
    const minimum = leastOrder(core, pair.quote);
    const isBuy = isBuying(request);
    // A purchase is given in the quote coin and a sale in the base coin, so only the sale is
    // multiplied by the price before the comparison with the minimum.
    const amount = isBuy ? (readMoney(request.spending) ?? 0n) : amountOf(request, pair);
    if ((isBuy ? amount : times(core.priceOf(pair), amount)) < minimum) throw tooLittle(minimum);
    return { funds: [[isBuy ? pair.quote : pair.base, amount]], least: minimum };
  },
  start: (desk, request) => {
    const { pair } = desk;
    const { market, events } = desk.core;
    const [isBuy, givenAt] = [isBuying(request), desk.price()];
    let slippage = shareOf(request.slippage);
    let stopWaiting: (() => void) | undefined;

    /** Nobody is asked for more, or gets less; 0 without a limit. */
    const worst = () => slippage && times(givenAt, isBuy ? one + slippage : one - slippage);
    // With a price of 50,000 at the start and a slippage of 0.005, a purchase accepts up to 50,250
    // and a sale down to 49,750.
    const isWithin = (price: Money) => !worst() || (isBuy ? price <= worst() : price >= worst());
    const wantedAt = (price: Money) =>
      isBuy ? boughtWith(pair, desk.balance(pair.quote), price) : desk.balance(pair.base);

    const take = () => {
      stopWaiting = undefined;
      const { bids, asks } = market.orderBook(pair, events.now(), 50);
      for (const level of isBuy ? asks : bids) {
        const price = money(level.price.toFixed(pair.decimals));
        const amount = least(wantedAt(price), money(level.quantity.toFixed(pair.amountDecimals)));
        // Leaving the loop at the first level beyond the limit relies on the book listing its
        // levels from the best price on.
        if (!amount || !isWithin(price)) break;
        desk.trade(isBuy ? 'buy' : 'sell', amount, price);
      }
      const price = desk.price();
      if (!wantedAt(price)) return desk.end();
      // The book fills up again, while the price is there.
      stopWaiting = isWithin(price)
        ? desk.at(desk.now() + second, take)
        : desk.atPrice(isBuy ? 'below' : 'above', worst(), take);
      desk.changed();
    };
    stopWaiting = desk.at(desk.now(), take);

    return {
      record: () => {
        const [filled, cost] = [
          sumOf(desk.trades, ({ amount }) => amount),
          sumOf(desk.trades, ({ value }) => value),
        ];
        // Before the first trade, `filled` is 0, and the average is then 0 instead of a division
        // by zero.
        return {
          slippage: textOf(slippage),
          filled: textOf(filled),
          cost: textOf(cost),
          average: textOf(filled && over(cost, filled)),
          fee: textOf(sumOf(desk.trades, ({ fee }) => fee)),
        };
      },
      close: () => {},
      actions: {
        slippage: (body) => {
          slippage = shareOf(body.slippage);
          // Without this, the earlier plan would stay active next to the new one, and both would
          // go on trading.
          stopWaiting?.();
          stopWaiting = desk.at(desk.now(), take);
        },
      },
    };
  },
};
