// Simulates one-click spot orders.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import type { Pair } from '../../../market/pairs';
import type { JsonObject } from '../../../market/wire';
import type { Kind } from '../../bots/bot';
import { divide, formatMoney, multiply, parseMoney, roundDown, sumOf } from '../../money';
import { affordableAmount, spotFee } from '../../spot/trade';
import { belowMinimumError, minOrderSize, parseRatio } from '../shares';
import { withinSlippage } from './withinSlippage';

const isBuying = ({ side }: JsonObject) => /^buy$/i.test(String(side));
const amountOf = ({ amount }: JsonObject, { amountDecimals }: Pair) =>
  roundDown(parseMoney(amount) ?? 0n, amountDecimals);

/** A spot market order with a slippage that can be changed while it is open. */
export const spotOneClick: Kind = {
  type: 'spot_lite',
  isOrder: true,
  terms: (request, pair, core) => {
    if (request.type !== 'market')
      throw new RejectedRequestError(-1, 'a one-click order has no price of its own');
    const minimum = minOrderSize(core, pair.quote);
    const isBuy = isBuying(request);
    // Purchases state the amount to spend, in the quote coin; sales the quantity to sell.
    const amount = isBuy ? (parseMoney(request.spending) ?? 0n) : amountOf(request, pair);
    if ((isBuy ? amount : multiply(core.priceOf(pair), amount)) < minimum) throw belowMinimumError(minimum);
    return { funds: [[isBuy ? pair.quote : pair.base, amount]], minInvestment: minimum };
  },
  start: (desk, request) => {
    const { pair } = desk;
    const side = isBuying(request) ? 'buy' : 'sell';
    const rate = spotFee.taker;
    const marketOrder = withinSlippage(desk, {
      side,
      slippage: parseRatio(request.slippage),
      // What the remaining money can buy at this price (`undefined`: without a maximum), or the coins that are not sold yet.
      wantedAt: (price) =>
        side === 'buy'
          ? affordableAmount(pair, desk.botBalance(pair.quote), price, undefined, rate)
          : desk.botBalance(pair.base),
      trade: (amount, price) => desk.trade(side, amount, price, { rate }),
      wait: desk.changed,
      done: desk.end,
    });
    // Delayed, as a bot can't end before it has started.
    desk.at(desk.now(), marketOrder.fill);

    return {
      record: () => {
        const [filled, cost] = [
          sumOf(desk.trades, ({ amount }) => amount),
          sumOf(desk.trades, ({ value }) => value),
        ];
        return {
          slippage: formatMoney(marketOrder.slippage()),
          filled: formatMoney(filled),
          cost: formatMoney(cost),
          average: formatMoney(filled && divide(cost, filled)),
          fee: formatMoney(sumOf(desk.trades, ({ fee }) => fee)),
        };
      },
      // The rest of a canceled order returns to the user as it is.
      close: () => {},
      actions: { slippage: ({ slippage }) => marketOrder.allow(parseRatio(slippage)) },
    };
  },
};
