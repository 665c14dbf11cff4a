/*
 * Measures the cost of applying small changes to a large order book, relative to only parsing the
 * same messages. The book is filled once, and the runs then change this one instance, so its state
 * carries over from run to run.
 */
import { OrderBookCache } from '@/market/depth/OrderBookCache';
import { printCost } from '../timesOf';

const levels = 1000;
const turns = 500;

/** Changes ten levels per side. Even turns add levels between the existing ones, and an amount of 0 removes a level. */
const changes = (turn: number, isBid: boolean) =>
  Array.from({ length: 10 }, (_, i) => {
    // Odd turns hit whole prices, even ones halves: the first bid of turn 1 is 99968, that of turn
    // 2 is 99936.5.
    const distance = ((turn * 31 + i * 97) % levels) + (turn % 2 ? 1 : 1.5);
    return [String(100_000 + (isBid ? -distance : distance)), String((turn + i) % 3)];
  });
const whole = (isBid: boolean) =>
  Array.from({ length: levels }, (_, i) => [String(100_000 + (isBid ? -1 - i : i + 1)), '1']);

export const measureBookChanges = () => {
  const book = new OrderBookCache(() => {});
  const pair = { b: 'BTC', q: 'USDT' };
  let seq = 0;
  book.updateSymbolOrderBookCache({ ...pair, seq, full: true, bids: whole(true), asks: whole(false) });
  const frames = Array.from({ length: turns }, (_, turn) =>
    JSON.stringify({ bids: changes(turn, true), asks: changes(turn, false) }),
  );
  const change = (i: number) => {
    // The frames carry no `seq`, so a frame that runs again still gets a new number.
    seq += 1;
    book.updateSymbolOrderBookCache({ ...pair, seq, ...JSON.parse(frames[i] ?? '{}') });
  };
  printCost(
    { name: '20 changes in a book of 1,000 levels a side', run: change, runs: turns },
    { name: 'reading their text alone', run: (i) => JSON.parse(frames[i] ?? ''), runs: turns },
    // At most 35 times as long.
    35,
  );
  if (book.getBook('BTC', 'USDT')?.isBroken) throw new Error('The book was broken: nothing was measured');
};
