import { botOrders } from '@/trade_api/live/botOrders';
import { merge } from '@/trade_api/live/mergeRecord';
import { tellFigure } from '../market/tell';
import { timeOf } from '../market/timeOf';
import { botRecord, convert, someBots } from './someBots';
import { tellGain } from './tellGain';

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
  tellFigure(`readers that hear of a push for one of ${listed} bots`, told, 'in all', 1);

  const time = timeOf((turn) => botOrders.apply(convert(read(turn))), turns);
  const plain = timeOf((turn) => {
    const pushed = convert(read(turn));
    return bots.map(({ id, originOrderData }) =>
      convert(id === pushed.id ? merge(originOrderData, pushed.originOrderData) : originOrderData),
    );
  }, 20);
  tellGain(`push for one of ${listed} bots`, time, 50, { name: 'the whole list anew', time: plain });
  for (const stop of stops) stop();
  botOrders.clear();
};
