/*
 * Translates requests of the futures account into calls on `exchange.futures` and
 * `exchange.positions`, and their results back into wire records. Texts from a request pass
 * through `oneOf` and `pairOf` first, which refuse unknown values, so the engine gets only known
 * sides, types, modes and perpetual pairs. Routes for a single order go through `ownOrder`, which
 * ties the id in the path to the user. Nothing is stored here; orders, leverage and modes live in
 * the exchange.
 */
import { Refusal } from '../../account/Refusal';
import type { Service } from '../../core/service';
import type { Item } from '../../market/wire';
import { type FuturesOrder, futuresToWire, highestLeverage } from '../futures/futuresOrders';
import { readMoney } from '../money';
import { type Asked, forTrader } from './forTrader';

/**
 * Returns the entry of `names` and not the input, which narrows an unknown value to the union type
 * without a cast.
 */
const oneOf = <Name extends string>(names: readonly Name[], value: unknown, what: string): Name => {
  const found = names.find((name) => name === value);
  if (!found) throw new Refusal(-1, `unknown ${what}`);
  return found;
};

const pairOf = ({ exchange }: Asked, { symbol }: Item) => {
  const pair = exchange.market.find(String(symbol));
  // A missing pair makes the chain undefined, so unknown symbols and spot pairs are refused alike.
  if (!pair?.base.endsWith('.PERP')) throw new Refusal(-1, 'unknown pair');
  return pair;
};

const place = (asked: Asked) => {
  const { exchange, userId, body } = asked;
  // The client's order id is the key for repeats. The body is read inside the callback, so a bad
  // side, type or pair throws before `futures.place` is called.
  return exchange.once(userId, body.client_order_id, body, () => {
    const order = exchange.futures.place({
      userId,
      pair: pairOf(asked, body),
      clientId: String(body.client_order_id),
      side: oneOf(['BUY', 'SELL'], body.side, 'side'),
      type: oneOf(['LIMIT', 'POST', 'MARKET', 'MARKET_QTY'], body.type, 'type'),
      positionSide: oneOf(['LONG', 'SHORT', 'BOTH'], body.position_side ?? 'BOTH', 'position'),
      isReduceOnly: body.reduce_only === true,
      price: readMoney(body.price) ?? 0n,
      quantity: readMoney(body.qty) ?? 0n,
    });
    return { id: order.id };
  });
};

const ownOrder = ({ exchange, userId, params }: Asked): FuturesOrder => {
  const order = exchange.futures.find(params.id ?? '');
  // An order of another user gets the same answer as one that doesn't exist, so the reply doesn't
  // reveal that the id is in use.
  if (order?.userId !== userId) throw new Refusal(-2012, 'unknown order');
  return order;
};

/** Orders, positions and settings of the futures account. */
export const futuresService: Service = {
  hosts: ['futureApiHostV2'],
  register: (app, world) => {
    app.post('/order/', forTrader(world, place));
    app.get(
      '/order/:id/',
      forTrader(world, (asked) => futuresToWire(ownOrder(asked))),
    );
    app.delete(
      '/order/:id/',
      forTrader(world, (asked) => {
        asked.exchange.futures.cancel(ownOrder(asked));
        return {};
      }),
    );
    // Any status other than `open` selects all orders that are no longer open, whatever ended
    // them. Filters run before the cut, so `limit` counts matching orders only.
    app.get(
      '/orders/',
      forTrader(world, ({ exchange, userId, query: { symbol, status = 'open', limit = 50 } }) => ({
        orders: exchange.futures
          .of(userId)
          .filter((order) => (order.status === 'open') === (status === 'open'))
          .filter(({ pair }) => !symbol || pair.symbol === symbol)
          .toReversed()
          .slice(0, Number(limit))
          .map(futuresToWire),
      })),
    );
    // The spread comes first, so the fields below it win over fields of the same name in the
    // account. `quote_risks` is a fixed answer that doesn't depend on positions.
    app.get(
      '/account/',
      forTrader(world, ({ exchange, userId }) => ({
        ...exchange.positions.accountOf(userId),
        position_mode: exchange.futures.settingsOf(userId).mode,
        quote_risks: [{ assets_margin_mode: 'SINGLE', multi_maint_margin: '0', multi_mode_equity: '0' }],
      })),
    );
    app.post(
      '/leverage/',
      forTrader(world, (asked) => {
        const { exchange, userId, body } = asked;
        exchange.futures.setLeverage(userId, pairOf(asked, body), Number(body.leverage));
        return {};
      }),
    );
    app.post(
      '/position_mode/',
      forTrader(world, ({ exchange, userId, body }) => {
        exchange.futures.setMode(userId, oneOf(['BUYSELL', 'OPENCLOSE'], body.position_mode, 'mode'));
        return {};
      }),
    );
    // The maximum is one constant for all pairs, while leverage and margin mode are looked up for
    // this user and pair. A pair that isn't in the `isolated` set counts as `CROSS`.
    app.get(
      '/symbol_config/',
      forTrader(world, (asked) => {
        const { exchange, userId, query } = asked;
        const pair = pairOf(asked, query);
        return {
          symbol: pair.symbol,
          leverage: String(exchange.futures.leverageOf(userId, pair)),
          max_leverage: String(highestLeverage),
          isolated_mode: exchange.futures.settingsOf(userId).isolated.has(pair.symbol) ? 'ISOLATED' : 'CROSS',
        };
      }),
    );
  },
};
