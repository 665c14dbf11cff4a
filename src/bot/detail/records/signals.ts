import { map, reduce } from 'rxjs';
import { recordsKeyOf } from '@/bot/change/changeBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { StrategySignalType } from '@/bot/terms';
import { type Data, toOptionalText, toTimestamp } from '@/network/answer/fields';
import type { ServerQuery } from '@/network/query/cache';
import { omitEmptyFields } from '@/network/request/requests';
import { pageByPage, toPage } from './recordPage';
import { querySignalHistory } from './recordRequests';
import { useRecords } from './useRecords';

/** A signal to open or close a position in a coin. */
export interface Signal {
  base: string;
  /** One of `StrategySignalType`. */
  kind: string;
  /** Opens a long position or closes a short one. */
  isBuy: boolean;
  price?: string;
  /** Milliseconds. */
  time: number;
}
const toSignal = (data: Data): Signal => ({
  base: toOptionalText(data.base) ?? '',
  kind: toOptionalText(data.signal) ?? '',
  isBuy: data.signal === StrategySignalType.long || data.signal === StrategySignalType.stop_short,
  price: toOptionalText(data.price),
  time: toTimestamp(data.create_time),
});
const idOfSignal = ({ base, time, kind, price }: Signal) => [base, time, kind, price].join('/');

/** A bot that follows signals. `isPublished`: it is read from the page of a published bot. */
type Follower = Pick<ExchangeOrder, 'id' | 'orderType' | 'isPublished'>;

const signalPage = (
  { id, orderType, isPublished }: Follower,
  query: { base?: string; page_token?: string; limit?: number },
) =>
  querySignalHistory({ orderId: id, orderType, isPublished, ...omitEmptyFields(query) }).pipe(
    map(toPage(toSignal, 'signals')),
  );

/** Limits of the chart, which draws the latest signals. */
const [maxPages, pageSize] = [10, 100];

/** Signals for a coin, for display in a chart. */
export const signalsForChart = (bot: Follower, base: string): ServerQuery<Signal[]> => {
  const fetchPage = (page_token?: string) => signalPage(bot, { base, page_token, limit: pageSize });
  return {
    key: [...recordsKeyOf(bot.id), bot.isPublished, 'drawnSignals', base],
    queryFn: () =>
      pageByPage(fetchPage, maxPages).pipe(reduce((all: Signal[], { records }) => [...all, ...records], [])),
  };
};

/** Signals of a bot, including those that it couldn't follow. `base`: selects one coin. */
export const useSignals = (bot: Follower, isVisible: boolean, base?: string) =>
  useRecords({
    botId: bot.id,
    isPublished: bot.isPublished,
    isVisible,
    name: ['signals', base],
    queryFn: (page_token) => signalPage(bot, { base, page_token }),
    idOf: idOfSignal,
  });
