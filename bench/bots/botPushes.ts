import { botOrders } from '@/bot/live/botOrders';
import { mergeUpdate } from '../../src/network/answer/mergeUpdate';
import { printResult } from '../printResult';
import { printSpeedup } from '../timesOf';
import { botRecord, convert, someBots } from './someBots';

/** Number of bots in the list. They trade 100 pairs. */
const botCount = 500;
const updateCount = 200;

/** Measures an update of one bot in a long list, in which each bot has a subscriber. */
export const measureBotPushes = () => {
  const bots = someBots(botCount, 100);
  let notifications = 0;
  botOrders.put(bots);
  const stops = bots.map(({ id }) =>
    botOrders.follow(id, () => {
      notifications += 1;
    }),
  );
  // Each update gives another bot a new profit, `turn`. 31 spreads the updates over the list.
  const frames = Array.from({ length: updateCount }, (_, turn) =>
    JSON.stringify(botRecord((turn * 31) % botCount, 100, turn)),
  );
  const read = (turn: number): unknown => JSON.parse(frames[turn] ?? '');

  botOrders.apply(convert(read(1)));
  printResult(`readers that hear of a push for one of ${botCount} bots`, notifications, 'in all', {
    atMost: 1,
  });

  const push = (turn: number) => botOrders.apply(convert(read(turn)));
  // For comparison: converts all bots after each update, not only the changed one.
  const parseAll = (turn: number) => {
    const pushed = convert(read(turn));
    return bots.map(({ id, originOrderData }) =>
      convert(id === pushed.id ? mergeUpdate(originOrderData, pushed.originOrderData) : originOrderData),
    );
  };
  printSpeedup(
    { name: `push for one of ${botCount} bots`, run: push, runs: updateCount },
    { name: 'the whole list anew', run: parseAll, runs: 20 },
    // At least 50 times as fast.
    50,
  );
  for (const stop of stops) stop();
  botOrders.clear();
};
