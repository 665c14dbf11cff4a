import { map, type Observable } from 'rxjs';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { Check, Doubt } from '@/change/checks';
import { invalidForm } from '@/bot/invalidForm';
import { liqBeforeStopLoss } from './liqBeforeStopLoss';
import type { CheckInfo } from './useCheck';

interface Judge<Info> {
  /** What the change comes to at the price of now. */
  ask: () => Observable<Info>;
  /** Why it is refused, in words. */
  reasonOf: (info: Info) => string;
  /** Whoever goes on has to know that the bot would be liquidated before its stop-loss. Nothing where that goes anyway. */
  askLiquidation?: Doubt['ask'];
}

/** Has the servers judge a change of a futures grid once more. Its sheet has told their last answer. */
export const checkAnew =
  <Info extends CheckInfo>(
    { exchangeGridV4FuturesOrder: grid }: ExchangeOrder,
    { ask, reasonOf, askLiquidation }: Judge<Info>,
  ): Check =>
  () =>
    ask().pipe(
      map((info) => {
        if (!info.check_result) throw invalidForm(reasonOf(info));
        return askLiquidation && grid && liqBeforeStopLoss(grid, info)
          ? { about: 'liquidation', ask: askLiquidation }
          : true;
      }),
    );
