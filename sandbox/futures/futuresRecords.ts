// Simulates the histories of futures positions.

import { RejectedRequestError } from '../account/RejectedRequestError';
import { futuresToWire } from '../exchange/futures/order';
import { marginAccountOf, type Position, positionToWire } from '../exchange/futures/position';
import { houseAccount } from '../exchange/ledger';
import { absolute, divide, formatMoney, type Money } from '../exchange/money';
import type { RequestContext } from '../exchange/services/authenticatedRoute';
import { matchesQueryPair, pageOf, perpetualOf, splitNames } from './futuresRequests';

// Histories of positions, calculated from ledger entries, and the index prices of pairs.

const positionsOf = ({ exchange, userId }: RequestContext): Position[] => [
  ...exchange.positions.endedOf(userId),
  ...exchange.positions.of(userId),
];

/**
 * Profit, fees and funding that positions exchange with the house. Positive if the user receives them. Of an entry, `of` is the
 * position's id, and `why` the type of payment.
 */
const flowsOf = ({ exchange }: RequestContext, ids: readonly string[]) =>
  exchange.ledger.journal
    .filter(({ from, to, of = '' }) => (from === houseAccount || to === houseAccount) && ids.includes(of))
    .map(({ from, amount, ...entry }) => ({ ...entry, amount: from === houseAccount ? amount : -amount }));

/** Flows of all positions in the requested pair. An entry's id is its index, which never changes as entries are only appended. */
const entriesOf = (context: RequestContext) => {
  // Keys select the flows and values label them, so one pass over the user's ended and open
  // positions serves both. Without a symbol in the query, positions of all pairs are kept.
  const pairs = new Map(
    positionsOf(context)
      .filter(matchesQueryPair(context))
      .map(({ id, pair }) => [id, pair.symbol]),
  );
  // The index counts within the selected flows, not the whole journal. An entry with id "2" in the
  // list of all pairs can have id "0" when a symbol is requested, so a cursor only fits the query
  // that it came from.
  return flowsOf(context, [...pairs.keys()]).map((entry, index) => ({
    ...entry,
    id: String(index),
    symbol: pairs.get(entry.of ?? ''),
  }));
};

/** Margin that the user has added to the requested isolated position, or removed from it. Empty without `position_id`. */
const transfersOf = ({ exchange, query }: RequestContext, positions: readonly Position[]) => {
  // Only the user's own positions are searched, so the id of another user's position gives an
  // empty list rather than an error.
  const position = positions.find(({ id }) => id === query.position_id);
  if (!position) return [];
  // Selecting inside `flatMap` keeps `index` the position in the whole journal. A separate
  // `filter` before it would renumber the entries.
  return exchange.ledger.journal.flatMap(({ why, of, to, amount, ...entry }, index) => {
    if (why !== 'transfer' || of !== position.id) return [];
    // Seen from the position's margin: adding 50 and then removing 20 gives 50 and -20.
    const signedAmount = to === marginAccountOf(position) ? amount : -amount;
    return { ...entry, to, id: String(index), symbol: position.pair.symbol, of, why, amount: signedAmount };
  });
};

/**
 * Adds up flows by type and coin, as amounts in different coins can't be summed. Funding of 3 and
 * -1 and a fee of -2, all in one coin, become funding 2 and fee -2. Totals keep the order in which
 * their keys first appear.
 */
const totalsOf = (flows: ReturnType<typeof flowsOf>) => {
  const totals = new Map<string, { type: string; coin: string; amount: Money }>();
  for (const { why, coin, amount } of flows) {
    const total = totals.get(`${why} ${coin}`) ?? { type: why, coin, amount: 0n };
    totals.set(`${why} ${coin}`, { ...total, amount: total.amount + amount });
  }
  return [...totals.values()];
};

/** Entries of the user's cash flow list: transfers of margin, or else profit, fees and funding. */
const requestedFlows = (context: RequestContext) =>
  context.query.filter_type === 'transfer' ? transfersOf(context, positionsOf(context)) : entriesOf(context);

/**
 * Without a liquidated size this returns `0n`, which adds no fields when spread and avoids a
 * division by zero. The size can be negative, so the price uses its absolute value: 300 / |-3| =
 * 100.
 */
const liquidatedToWire = ({ size, value, fee }: Position['liquidated']) =>
  size && {
    amount_liquidated: formatMoney(value),
    takeoverPrice: formatMoney(divide(value, absolute(size))),
    summary: { liquidationFee: formatMoney(fee) },
  };

/**
 * The fields after the first spread replace those of the same name from `positionToWire`, so the
 * spread must stay first.
 */
const endedToWire = (position: Position) => ({
  ...positionToWire(position),
  leverage: String(position.leverage),
  qty: formatMoney(position.closed.size),
  close_avg_price: formatMoney(divide(position.closed.value, absolute(position.closed.size))),
  // In a takeover, the exchange liquidates the position.
  isTakeover: position.ended?.flag === 'TAKEOVER',
  updated_time: position.ended?.time,
  ...liquidatedToWire(position.liquidated),
});

export const registerPositionRecords = (
  get: (path: string, handler: (context: RequestContext) => unknown) => void,
) => {
  get('/positions/history', (context) => {
    const { start_time = 0, end_time = Infinity } = context.query;
    // The start is included and the end excluded, so adjacent periods never share a position. A
    // missing time counts as 0.
    const isInPeriod = (time = 0) => time >= Number(start_time) && time < Number(end_time);
    const closedPositions = context.exchange.positions
      .endedOf(context.userId)
      .filter(matchesQueryPair(context));
    const positionsInPeriod = closedPositions.filter((position) => isInPeriod(position.ended?.time));
    return pageOf(context, 'positions', positionsInPeriod, endedToWire);
  });
  get('/positions/cashflow_summary', (context) => {
    // Without `position_ids` the list is empty, and so is `cashflows`. Ids that aren't among the
    // user's positions are left out of the response.
    const requestedIds = splitNames(context.query.position_ids);
    const requestedPositions = positionsOf(context).filter(({ id }) => requestedIds.includes(id));
    return {
      cashflows: Object.fromEntries(
        requestedPositions.map(({ id }) => {
          // Each item holds a single coin, so a type that was paid in two coins appears as two
          // items.
          const items = totalsOf(flowsOf(context, [id])).map(({ type, coin, amount }) => ({
            type,
            coins: [{ coin, amount: formatMoney(amount) }],
          }));
          return [id, { items }];
        }),
      ),
    };
  });
  get('/positions/:id/orders', (context) => {
    // Finds both open and ended positions, but only the user's own.
    const position = positionsOf(context).find(({ id }) => id === context.params.id);
    if (!position) throw new RejectedRequestError(-2027, 'unknown position');
    const orders = context.exchange.futures.of(context.userId);
    return { orders: orders.filter(({ positionId }) => positionId === position.id).map(futuresToWire) };
  });
  get('/trade/funding_fee', (context) => {
    // Ids are assigned before this filter, so those of funding payments can have gaps but stay in
    // journal order.
    const payments = entriesOf(context).filter(({ why }) => why === 'funding');
    return pageOf(context, 'fundings', payments, ({ symbol, of, time, coin, amount }) => ({
      symbol,
      position_id: of,
      timestamp: time,
      funding_coin: coin,
      funding_fee: formatMoney(amount),
    }));
  });
  // Transfers are numbered by journal index and the other flows by their own index, so a cursor
  // must be used with the same `filter_type`.
  get('/trade/cashflow', (context) =>
    pageOf(context, 'cashflows', requestedFlows(context), ({ symbol, of, why, time, coin, amount }) => ({
      symbol,
      position_id: of,
      type: why,
      timestamp: time,
      coin,
      amount: formatMoney(amount),
    })),
  );
  // One unknown symbol rejects the whole request, as `perpetualOf` throws. Without symbols the
  // response is an empty array.
  get('/indexes', (context) =>
    splitNames(context.query.symbols).map((symbol) => {
      const { market, events } = context.exchange;
      const { indexPrice, markPrice, nextRate, nextTime } = market.funding(
        perpetualOf(context, symbol),
        events.now(),
      );
      return {
        symbol,
        index_price: String(indexPrice),
        mark_price: String(markPrice),
        next_funding_rate: String(nextRate),
        next_funding_time: nextTime,
      };
    }),
  );
};
