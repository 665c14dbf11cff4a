import { map, type Observable } from 'rxjs';
import { invalidFormError } from '@/bot/invalidFormError';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { type Check, type CheckWarning, OutdatedError } from '@/change/checks';
import { isPromisedAmountStillAcceptable } from '@/change/priceMoves';
import type { Numeric } from '@/network/number/SafeDecimal';
import { liqBeforeStopLoss } from './liqBeforeStopLoss';
import type { PreviewInfo } from './useChangePreview';

/** An amount paid to the account, negative if taken from it. */
export interface ConfirmedAmount<Info> {
  /** Amount in the sheet that the user confirmed. */
  displayed: Numeric;
  /** Reads the amount from the repeated preview. If it is undefined, the change is rejected. */
  latest: (info: Info) => Numeric | undefined;
}

interface RepeatedCheck<Info> {
  /** Requests the preview at the current price. */
  fetchPreview: () => Observable<Info>;
  /** Text of a rejection. */
  reasonOf: (info: Info) => string;
  /**
   * Amount that the user has confirmed. Another device can have changed the bot since. `as typed`: the request contains the
   * amount itself, so there is nothing to compare.
   */
  confirmedAmount: ConfirmedAmount<Info> | 'as typed';
  /** Asks the user whether the bot may be liquidated before its stop-loss. Without it, the change is sent anyway. */
  askLiquidation?: CheckWarning['ask'];
}

/** Repeats the server's check of a futures grid change before sending it. The sheet displayed an earlier result. */
export const repeatCheck =
  <Info extends PreviewInfo>(
    { exchangeGridV4FuturesOrder: grid }: ExchangeOrder,
    { fetchPreview, reasonOf, confirmedAmount, askLiquidation }: RepeatedCheck<Info>,
  ): Check =>
  () =>
    fetchPreview().pipe(
      map((info) => {
        if (!info.check_result) throw invalidFormError(reasonOf(info));
        const isAmountAcceptable =
          confirmedAmount === 'as typed' ||
          isPromisedAmountStillAcceptable(confirmedAmount.latest(info), confirmedAmount.displayed);
        if (!isAmountAcceptable) throw new OutdatedError();
        if (!askLiquidation || !grid || !liqBeforeStopLoss(grid, info)) return true;
        return { about: 'liquidation', ask: askLiquidation };
      }),
    );
