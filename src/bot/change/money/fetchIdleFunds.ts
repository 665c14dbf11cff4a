import { map } from 'rxjs';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { maxWithdrawable, toRecordList } from '@/network/answer/fields';
import { idleFunds } from './fundRequests';

/**
 * Amount of the quote coin that a bot doesn't need, as a decimal text: "0" if the server sends a debt, undefined if it sends
 * nothing.
 */
export const fetchIdleFunds = ({ id, orderType, quote }: ExchangeOrder) =>
  idleFunds(id, orderType).pipe(
    map(({ idle_funds }) =>
      maxWithdrawable.read(toRecordList(idle_funds).find(({ coin }) => coin === quote)?.transferable),
    ),
  );
