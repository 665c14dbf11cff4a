/*
 * Answers requests about a user's positions, both running and ended: their history, cash flows,
 * funding fees and orders, and the index prices of pairs. Cash flows are worked out from the
 * ledger's journal on each request. Entries are picked by the ids of the user's positions and
 * signed from the user's side, then either summed by type and coin or listed one by one with their
 * pair. Amounts stay `Money` until the last step, where they become text for the response.
 */
import { Refusal } from '../../../account/Refusal';
import { futuresToWire } from '../../futures/order';
import { type Position, positionToWire, purseOf } from '../../futures/position';
import { house } from '../../ledger';
import { absolute, type Money, over, textOf } from '../../money';
import type { Asked } from '../authenticatedRoute';
import { isAsked, listed, pageOf, perpetualOf } from './futuresRequests';

// What has become of positions, told from the ledger's own entries.

const positionsOf = ({ exchange, userId }: Asked): Position[] => [
  ...exchange.positions.endedOf(userId),
  ...exchange.positions.of(userId),
];

/** What a position has earned and paid, with its sign. Margin that only changed its place doesn't count. */
const flowsOf = ({ exchange }: Asked, ids: readonly string[]) =>
  exchange.ledger.journal
    .filter(({ from, to, of = '' }) => (from === house || to === house) && ids.includes(of))
    .map(({ from, amount, ...entry }) => ({ ...entry, amount: from === house ? amount : -amount }));

/** The same one by one, each with its pair. Their places never change: later entries come behind. */
const entriesOf = (asked: Asked) => {
  // The keys select the ledger entries, and the values give each entry its symbol. A position that
  // `isAsked` filters out here loses all its entries too.
  const pairs = new Map(
    positionsOf(asked)
      .filter(isAsked(asked))
      .map(({ id, pair }) => [id, pair.symbol]),
  );
  return flowsOf(asked, [...pairs.keys()]).map((flow, place) => ({
    ...flow,
    id: String(place),
    symbol: pairs.get(flow.of ?? ''),
  }));
};

/** Margin that the user has moved into an isolated position, or out of it. */
const transfersOf = ({ exchange, query }: Asked, positions: readonly Position[]) =>
  exchange.ledger.journal.flatMap(({ why, of, to, amount, ...entry }, place) => {
    // `position_id` is required in effect: without it no id matches, and the list is empty.
    const position = positions.find(({ id }) => why === 'transfer' && id === of && id === query.position_id);
    if (!position) return [];
    // Counted from the position's side: 50 moved into its purse is 50, and 50 moved out is -50.
    const signed = to === purseOf(position) ? amount : -amount;
    // The id is the entry's place in the whole journal, not among the transfers, so skipped
    // entries leave gaps.
    return { ...entry, to, id: String(place), symbol: position.pair.symbol, of, why, amount: signed };
  });

/**
 * Adds up flows that share both type and coin. Amounts keep their signs, so funding of 3 received
 * and 5 paid gives one sum of -2.
 */
const sumsOf = (flows: ReturnType<typeof flowsOf>) => {
  const sums = new Map<string, { type: string; coin: string; amount: Money }>();
  for (const { why, coin, amount } of flows) {
    // Coins can't be added to each other, so the coin is part of the key. One type in two coins
    // gives two sums.
    const sum = sums.get(`${why} ${coin}`) ?? { type: why, coin, amount: 0n };
    sums.set(`${why} ${coin}`, { ...sum, amount: sum.amount + amount });
  }
  return [...sums.values()];
};

const flowsAsked = (asked: Asked) =>
  asked.query.filter_type === 'transfer' ? transfersOf(asked, positionsOf(asked)) : entriesOf(asked);

/**
 * A size of 0 is returned as it is. Spreading it in `endedToWire` adds no fields, so positions
 * without a liquidated part lack these three.
 */
const liquidatedToWire = ({ size, value, fee }: Position['liquidated']) =>
  size && {
    amount_liquidated: textOf(value),
    takeoverPrice: textOf(over(value, absolute(size))),
    summary: { liquidationFee: textOf(fee) },
  };

/**
 * Fields after the first spread replace those of the same name from `positionToWire`. The size
 * keeps its sign in `qty`, but the average price divides by the absolute size, so that a negative
 * size can't make the price negative.
 */
const endedToWire = (position: Position) => ({
  ...positionToWire(position),
  leverage: String(position.leverage),
  qty: textOf(position.closed.size),
  close_avg_price: textOf(over(position.closed.value, absolute(position.closed.size))),
  isTakeover: position.ended?.flag === 'TAKEOVER',
  updated_time: position.ended?.time,
  ...liquidatedToWire(position.liquidated),
});

/**
 * Gets `get` from the caller, so these routes are wrapped in the same way as the caller's own.
 */
export const registerPositionRecords = (get: (path: string, answer: (asked: Asked) => unknown) => void) => {
  get('/positions/history', (asked) => {
    const { start_time = 0, end_time = Infinity } = asked.query;
    // The start is included and the end is not, so adjoining ranges never return a position twice:
    // from 1000 to 2000, an end at 1000 counts and one at 2000 doesn't.
    const isThen = (time = 0) => time >= Number(start_time) && time < Number(end_time);
    const ended = asked.exchange.positions.endedOf(asked.userId).filter(isAsked(asked));
    const then = ended.filter((position) => isThen(position.ended?.time));
    return pageOf(asked, 'positions', then, endedToWire);
  });
  get('/positions/cashflow_summary', (asked) => {
    const wanted = listed(asked.query.position_ids);
    // Ids that aren't the user's own are left out of the response without an error.
    const own = positionsOf(asked).filter(({ id }) => wanted.includes(id));
    return {
      cashflows: Object.fromEntries(
        own.map(({ id }) => {
          // Summed separately for each position. One without flows still appears, with an empty
          // list.
          const items = sumsOf(flowsOf(asked, [id])).map(({ type, coin, amount }) => ({
            type,
            coins: [{ coin, amount: textOf(amount) }],
          }));
          return [id, { items }];
        }),
      ),
    };
  });
  get('/positions/:id/orders', (asked) => {
    // Only the user's own positions are searched, so the id of another user's position is refused
    // like one that doesn't exist.
    const position = positionsOf(asked).find(({ id }) => id === asked.params.id);
    if (!position) throw new Refusal(-2027, 'unknown position');
    const orders = asked.exchange.futures.of(asked.userId);
    return { orders: orders.filter(({ positionId }) => positionId === position.id).map(futuresToWire) };
  });
  get('/trade/funding_fee', (asked) => {
    // The sign is the user's: funding received is positive, funding paid is negative.
    const paid = entriesOf(asked).filter(({ why }) => why === 'funding');
    return pageOf(asked, 'fundings', paid, ({ symbol, of, time, coin, amount }) => ({
      symbol,
      position_id: of,
      timestamp: time,
      funding_coin: coin,
      funding_fee: textOf(amount),
    }));
  });
  get('/trade/cashflow', (asked) =>
    pageOf(asked, 'cashflows', flowsAsked(asked), ({ symbol, of, why, time, coin, amount }) => ({
      symbol,
      position_id: of,
      type: why,
      timestamp: time,
      coin,
      amount: textOf(amount),
    })),
  );
  get('/indexes', (asked) =>
    listed(asked.query.symbols).map((symbol) => {
      const { market, events } = asked.exchange;
      const { indexPrice, markPrice, nextRate, nextTime } = market.funding(
        perpetualOf(asked, symbol),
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
