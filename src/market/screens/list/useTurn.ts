import { useEffect, useState } from 'react';

const period = 10_000;

const follow = (update: (change: (last: number) => number) => void) => {
  const turn = () => update((last) => (Date.now() - last < period ? last : Date.now()));
  turn();
  const timer = setInterval(turn, period);
  return () => clearInterval(timer);
};

/** Another number every ten seconds: often enough for an order to be true, and seldom enough to tap a row in peace. */
export const useTurn = (isActive: boolean): number => {
  const [turn, update] = useState(() => Date.now());
  useEffect(() => (isActive ? follow(update) : undefined), [isActive]);
  return turn;
};
