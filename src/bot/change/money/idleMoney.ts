import { map } from 'rxjs';
import { idleFunds } from '@/bot/change/botActions';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { maxWithdrawable, recordsOf } from '@/network/answer/fields';

/** How much of its quote coin a bot can do without. */
export const idleMoney = ({ id, orderType, quote }: ExchangeOrder) =>
  idleFunds(id, orderType).pipe(
    map(({ idle_funds }) =>
      maxWithdrawable.read(recordsOf(idle_funds).find(({ coin }) => coin === quote)?.transferable),
    ),
  );
