import { botOrders } from '@/bot/live/botOrders';
import { mergeUpdate } from '../../src/network/answer/mergeUpdate';
import { tell } from '../tell';
import { tellGain } from '../timesOf';
import { botRecord, convert, someBots } from './someBots';

const listed = 500;
const turns = 200;

/** A push for one bot among those of a long list, each of which has a reader. */
export const measureBotPushes = () => {
  const bots = someBots(listed, 100);
  let told = 0;
  botOrders.put(bots);
  const stops = bots.map(({ id }) =>
    botOrders.follow(id, () => {
      told += 1;
    }),
  );
  const frames = Array.from({ length: turns }, (_, turn) =>
    JSON.stringify(botRecord((turn * 31) % listed, 100, turn)),
  );
  const read = (turn: number): unknown => JSON.parse(frames[turn] ?? '');

  botOrders.apply(convert(read(1)));
  tell(`readers that hear of a push for one of ${listed} bots`, told, 'in all', { atMost: 1 });

  const push = (turn: number) => botOrders.apply(convert(read(turn)));
  const readAll = (turn: number) => {
    const pushed = convert(read(turn));
    return bots.map(({ id, originOrderData }) =>
      convert(id === pushed.id ? mergeUpdate(originOrderData, pushed.originOrderData) : originOrderData),
    );
  };
  tellGain(
    { name: `push for one of ${listed} bots`, run: push, runs: turns },
    { name: 'the whole list anew', run: readAll, runs: 20 },
    50,
  );
  for (const stop of stops) stop();
  botOrders.clear();
};
