import { map } from 'rxjs';
import { recordsOf, textOf } from '@/network/answer/fields';
import { idleFunds } from '@/trade_api/bots/botActions';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';

/** How much of its quote coin a bot can do without. */
export const idleMoney = ({ id, orderType, quote }: ExchangeOrder) =>
  idleFunds(id, orderType).pipe(
    map(({ idle_funds }) => textOf(recordsOf(idle_funds).find(({ coin }) => coin === quote)?.transferable)),
  );
