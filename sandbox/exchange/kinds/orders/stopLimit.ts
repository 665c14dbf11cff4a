import { Refusal } from '../../../account/Refusal';
import type { Item } from '../../../market/wire';
import type { Kind } from '../../bots/bot';
import { type Money, money, over, readMoney, sumOf, textOf, times } from '../../money';
import { boughtWith, spotFee, withFee } from '../../spot/trade';
import { amountIn, checkValue, leastValue, quantityOf } from './amounts';

/** What a purchase at the market spends instead of an amount. */
const spendingOf = ({ type, side, quantity }: Item) =>
  type === 'market' && side === 'buy' ? readMoney(quantity) : undefined;

/** An order that is placed once the price gets to its trigger: at a limit, or at the market where it names none. */
export const stopLimit = (type: string): Kind => ({
  type,
  isOrder: true,
  terms: (request, pair, core) => {
    const [stop, limit] = [amountIn(request.stop), amountIn(request.limit)];
    if (stop <= 0n) throw new Refusal(-3001, 'invalid trigger price');
    const quantity = quantityOf(request, pair);
    // At the market it may cost a little more than the trigger says.
    const spending = spendingOf(request);
    const value = spending ?? times(limit || times(stop, money('1.05')), quantity);
    checkValue(value);
    const isBuy = request.side === 'buy';
    return {
      // An order for all that there is pays its fee out of that, and buys a little less.
      funds: [isBuy ? [pair.quote, spending ?? withFee(value), value] : [pair.base, quantity]],
      least: isBuy ? leastValue : over(leastValue, core.priceOf(pair)),
    };
  },
  start: (desk, request) => {
    const { pair } = desk;
    const [stop, limit] = [amountIn(request.stop), amountIn(request.limit)];
    const side = request.side === 'buy' ? 'buy' : 'sell';
    const fill = (price: Money, rate: Money) => {
      const wanted = quantityOf(request, pair);
      const most = spendingOf(request) === undefined ? wanted : undefined;
      const amount = side === 'buy' ? boughtWith(pair, desk.balance(pair.quote), price, most, rate) : wanted;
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
        filled_amount: textOf(sumOf(desk.trades, ({ amount }) => amount)),
        filled_value: textOf(sumOf(desk.trades, ({ value }) => value)),
      }),
      close: () => {},
    };
  },
});
