import { Refusal } from '../../account/Refusal';
import type { Service } from '../../core/service';
import { spotRowsOf } from '../balances';
import { readMoney } from '../money';
import { type SpotOrder, toWire } from '../spot/spotOrders';
import { type Asked, forTrader } from './forTrader';

const expired = 40101612;

const ownOrder = ({ exchange, userId, params }: Asked): SpotOrder => {
  const order = exchange.spot.find(params.id ?? '');
  if (order?.userId !== userId) throw new Refusal(-2012, 'unknown order');
  return order;
};

const place = ({ exchange, userId, body }: Asked) =>
  exchange.once(userId, body.client_order_id, body, () => {
    const { symbol, side, type, price, amount, spending } = body;
    const pair = exchange.market.find(String(symbol));
    if (!pair) throw new Refusal(-1, 'unknown pair');
    if (side !== 'buy' && side !== 'sell') throw new Refusal(-1, 'unknown side');
    if (type !== 'limit' && type !== 'market' && type !== 'post') throw new Refusal(-1, 'unknown type');
    const order = exchange.spot.place({
      userId,
      pair,
      side,
      type,
      clientId: String(body.client_order_id),
      price: readMoney(price),
      amount: readMoney(amount),
      spending: readMoney(spending),
    });
    return { id: order.id };
  });

/** Orders and balances of the spot market. */
export const spotService: Service = {
  hosts: ['velkorSpotApiHost'],
  register: (app, world) => {
    app.post('/order/', forTrader(world, place, expired));
    app.get(
      '/order/:id/',
      forTrader(world, (asked) => toWire(ownOrder(asked)), expired),
    );
    app.delete(
      '/order/:id/',
      forTrader(
        world,
        (asked) => {
          asked.exchange.spot.cancel(ownOrder(asked));
          return {};
        },
        expired,
      ),
    );
    app.get(
      '/open_orders/',
      forTrader(
        world,
        ({ exchange, userId, query: { symbol, limit = 100, from_id } }) =>
          exchange.spot
            .all()
            .filter((order) => order.userId === userId && order.status === 'open')
            .filter(({ pair }) => !symbol || pair.symbol === symbol)
            .filter(({ id }) => !from_id || Number(id) < Number(from_id))
            .toReversed()
            .slice(0, Number(limit))
            .map(toWire),
        expired,
      ),
    );
    app.get(
      '/balance/',
      forTrader(
        world,
        ({ exchange, userId }) => ({
          timestamp: exchange.stamp(),
          currencies: Object.fromEntries(
            spotRowsOf(exchange.ledger, userId).map(({ coin, free, frozen, assets }) => [
              coin,
              { free, used: frozen, total: assets },
            ]),
          ),
        }),
        expired,
      ),
    );
  },
};
