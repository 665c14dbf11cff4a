const coin = (index: number) => `COIN${index}`;

/** A ticker with the short field names of the price stream, see `WireTicker`. */
const wireTicker = (index: number, turn: number) => {
  const price = 100 + index + turn / 100;
  return {
    e: 'velkor.v2',
    b: coin(index),
    q: 'USDT',
    p: String(price),
    u: String(price),
    c: String(turn / 10_000),
    h: String(price * 1.1),
    l: String(price * 0.9),
    v: String(1000 + turn),
    w: String((1000 + turn) * price),
  };
};

/** Pairs distributed over the whole market. */
export const somePairs = (count: number, marketSize: number) =>
  Array.from({ length: count }, (_, i) => ({
    base: coin(Math.floor((i * marketSize) / count)),
    quote: 'USDT',
  }));

/** A price stream message with `count` pairs. Each `turn` has new prices, and other pairs unless it contains the whole market. */
export const tickerFrame = (count: number, marketSize: number, turn: number) =>
  JSON.stringify({
    channel: 'tickers.price',
    data: Array.from({ length: count }, (_, i) => {
      // The primes spread the pairs over the market.
      const index = count === marketSize ? i : (turn * 7919 + i * 127) % marketSize;
      return wireTicker(index, turn);
    }),
  });
