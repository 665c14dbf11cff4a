// Simulates stop-limit orders.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import type { JsonObject } from '../../../market/wire';
import type { Kind } from '../../bots/bot';
import { divide, formatMoney, type Money, money, multiply, parseMoney, sumOf } from '../../money';
import { affordableAmount, spotFee, withFee } from '../../spot/trade';
import { amountIn, checkValue, minValue, quantityOf } from './amounts';

/** Market buy orders can specify the value to spend as `quantity`, instead of an `amount` of coins. */
const spendingOf = ({ type, side, quantity }: JsonObject) =>
  type === 'market' && side === 'buy' ? parseMoney(quantity) : undefined;

/** Placed when the trigger price is reached: as a limit order, or as a market order if there is no limit price. */
export const stopLimit = (type: string): Kind => ({
  type,
  isOrder: true,
  terms: (request, pair, core) => {
    const [stop, limit] = [amountIn(request.stop), amountIn(request.limit)];
    if (stop <= 0n) throw new RejectedRequestError(-3001, 'invalid trigger price');
    const quantity = quantityOf(request, pair);
    const spending = spendingOf(request);
    // Without a limit price (0), the market price can be slightly higher than the trigger price.
    const value = spending ?? multiply(limit || multiply(stop, money('1.05')), quantity);
    checkValue(value);
    const isBuy = request.side === 'buy';
    return {
      // A purchase reserves its value and the fee. The third entry is the minimum: if the balance only covers the value, the order
      // buys less, so that it can pay the fee.
      funds: [isBuy ? [pair.quote, spending ?? withFee(value, spotFee.taker), value] : [pair.base, quantity]],
      minInvestment: isBuy ? minValue : divide(minValue, core.priceOf(pair)),
    };
  },
  start: (desk, request) => {
    const { pair } = desk;
    const [stop, limit] = [amountIn(request.stop), amountIn(request.limit)];
    const side = request.side === 'buy' ? 'buy' : 'sell';
    const fill = (price: Money, rate: Money) => {
      const requestedAmount = quantityOf(request, pair);
      // An order for a value has no maximum amount: it buys as much as the value covers.
      const maxAmount = spendingOf(request) === undefined ? requestedAmount : undefined;
      const amount =
        side === 'buy'
          ? affordableAmount(pair, desk.botBalance(pair.quote), price, maxAmount, rate)
          : requestedAmount;
      desk.trade(side, amount, price, { rate });
      desk.end();
    };
    const place = () => {
      const price = desk.price();
      const isReached = !limit || (side === 'buy' ? price <= limit : price >= limit);
      if (isReached) fill(price, spotFee.taker);
      else desk.atPrice(side === 'buy' ? 'below' : 'above', limit, () => fill(limit, spotFee.maker));
    };
    desk.atPrice(stop > desk.price() ? 'above' : 'below', stop, place);
    return {
      record: () => ({
        filled_amount: formatMoney(sumOf(desk.trades, ({ amount }) => amount)),
        filled_value: formatMoney(sumOf(desk.trades, ({ value }) => value)),
      }),
      // The coins of a canceled order return to the user as they are.
      close: () => {},
    };
  },
});
