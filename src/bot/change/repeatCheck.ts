import { map, type Observable } from 'rxjs';
import { invalidFormError } from '@/bot/invalidFormError';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { type Check, type CheckWarning, OutdatedError } from '@/change/checks';
import { isPromisedAmountStillAcceptable } from '@/change/priceMoves';
import type { Numeric } from '@/network/number/SafeDecimal';
import { liqBeforeStopLoss } from './liqBeforeStopLoss';
import type { PreviewInfo } from './useChangePreview';

/** Amount that the change pays to the user's account, negative if it takes money from there. */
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
   * Amount that the user has confirmed. The change is rejected if it has become worse since, for example by a change on another
   * device. Undefined if the request contains the amount that the user has typed, or if the caller has compared it.
   */
  confirmedAmount: ConfirmedAmount<Info> | undefined;
  /** Asks the user whether the bot may be liquidated before its stop-loss. Without it, the change is sent anyway. */
  askLiquidation?: CheckWarning['ask'];
}

/**
 * For changes of a running futures grid, such as its leverage. While the user fills in the form, the server checks the change, and
 * returns a preview of its effects. Right before the change is sent, this requests the preview again, as prices have moved since.
 */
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
          !confirmedAmount ||
          isPromisedAmountStillAcceptable(confirmedAmount.latest(info), confirmedAmount.displayed);
        if (!isAmountAcceptable) throw new OutdatedError();
        if (!askLiquidation || !grid || !liqBeforeStopLoss(grid, info)) return true;
        return { about: 'liquidation', ask: askLiquidation };
      }),
    );
