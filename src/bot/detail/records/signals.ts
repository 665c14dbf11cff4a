import { map } from 'rxjs';
import { type Data, textOf, timeOf } from '@/network/answer/fields';
import { given } from '@/network/request/ask';
import { querySignalHistory } from '@/trade_api/bots/botRecords';
import { StrategySignalType } from '@/trade_api/botTerms';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { toPage } from './recordPage';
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
