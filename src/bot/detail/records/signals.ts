import { map } from 'rxjs';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { StrategySignalType } from '@/bot/terms';
import { type Data, textOf, timeOf } from '@/network/answer/fields';
import { given } from '@/network/request/ask';
import { toPage } from './recordPage';
import { querySignalHistory } from './recordRequests';
import { useRecords } from './useRecords';

/** What a signal has said of a coin. */
export interface Signal {
  base: string;
  /** One of `StrategySignalType`. */
  kind: string;
  isBuy: boolean;
  price?: string;
  /** Milliseconds. */
  time: number;
}
const toSignal = (data: Data): Signal => ({
  base: textOf(data.base) ?? '',
  kind: textOf(data.signal) ?? '',
  isBuy: data.signal === StrategySignalType.long || data.signal === StrategySignalType.stop_short,
  price: textOf(data.price),
  time: timeOf(data.create_time),
});
const idOfSignal = ({ base, time, kind, price }: Signal) => [base, time, kind, price].join('/');

/** What the signal has said that a bot follows, whether it could go along or not; `base` picks one of its coins. */
export const useSignals = (
  { id, orderType, isPublished }: Pick<ExchangeOrder, 'id' | 'orderType' | 'isPublished'>,
  isVisible: boolean,
  base?: string,
) =>
  useRecords({
    botId: id,
    isPublished,
    isVisible,
    name: ['signals', base],
    ask: (page_token) =>
      querySignalHistory({ orderId: id, orderType, isPublished, ...given({ base, page_token }) }).pipe(
        map(toPage(toSignal, 'signals')),
      ),
    idOf: idOfSignal,
  });
