import { map, type Observable } from 'rxjs';
import { invalidForm } from '@/bot/invalidForm';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { type Check, type CheckWarning, OutdatedError } from '@/change/checks';
import { isStillPromised } from '@/change/priceMoves';
import type { Numeric } from '@/network/number/SafeDecimal';
import { liqBeforeStopLoss } from './liqBeforeStopLoss';
import type { CheckInfo } from './useChangePreview';

/** A sum that comes back to the account, or is taken from it with a minus: as the sheet has told it, and as it is now. */
export interface PromisedSum<Info> {
  seen: Numeric;
  now: (info: Info) => Numeric | undefined;
}

interface Judge<Info> {
  /** What the change comes to at the price of now. */
  ask: () => Observable<Info>;
  /** Why it is refused, in words. */
  reasonOf: (info: Info) => string;
  /** What the yes promises beside the amounts that go along with it: another device can have changed the bot since. */
  sum: PromisedSum<Info> | 'as typed';
  /** Whoever goes on has to know that the bot would be liquidated before its stop-loss. Nothing where that goes anyway. */
  askLiquidation?: CheckWarning['ask'];
}

/** Has the servers judge a change of a futures grid once more. Its sheet has told their last answer. */
export const checkAnew =
  <Info extends CheckInfo>(
    { exchangeGridV4FuturesOrder: grid }: ExchangeOrder,
    { ask, reasonOf, sum, askLiquidation }: Judge<Info>,
  ): Check =>
  () =>
    ask().pipe(
      map((info) => {
        if (!info.check_result) throw invalidForm(reasonOf(info));
        if (sum !== 'as typed' && !isStillPromised(sum.now(info), sum.seen)) throw new OutdatedError();
        return askLiquidation && grid && liqBeforeStopLoss(grid, info)
          ? { about: 'liquidation', ask: askLiquidation }
          : true;
      }),
    );
