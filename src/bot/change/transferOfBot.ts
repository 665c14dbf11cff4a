import { catchError, defaultIfEmpty, firstValueFrom, map, type Observable, of, takeUntil } from 'rxjs';
import { ExchangeOrderType, TransferType } from '@/base/trade/orderTypes';
import type { Check } from '@/change/checks';
import { noPrecondition } from '@/change/precondition';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { type Data, toOptionalText } from '@/network/answer/fields';
import { userChange$ } from '@/network/user/userChange';
import { type Bot, type BotWithPrecondition, changeBot, type OutcomeReporter } from './changeBot';
import type { TransferRequest } from './money/fundRequests';
import { BotTransferUtils } from './money/transferAssets';

/** Result of a transfer that the server has accepted. `reason`: text of a failure, if known. */
export interface TransferResult {
  state: 'done' | 'failed' | 'underWay';
  reason?: string;
}

const pendingTransfer: TransferResult = { state: 'underWay' };

/** Waits for the result of a transfer. If it can't be determined, the transfer counts as pending. */
export const waitForTransfer = (result: Observable<TransferResult>): Promise<TransferResult> =>
  firstValueFrom(
    result.pipe(
      catchError(() => of(pendingTransfer)),
      takeUntil(userChange$),
      defaultIfEmpty(pendingTransfer),
    ),
  );

/** Waits for the final record of a transfer. It is found by its id only: records can have another type than the request. */
export const transferResultOf = (
  { id, orderType }: Bot,
  { transfer_id }: Data,
): Observable<TransferResult> => {
  const transferId = toOptionalText(transfer_id);
  if (!transferId) return of(pendingTransfer);
  const query = { orderType, orderId: id, transfer_id: transferId };
  return BotTransferUtils.queryOrderTransferRecordObservable(query).pipe(
    map(({ status, error }) =>
      status === 'success' ? { state: 'done' } : { state: 'failed', reason: toOptionalText(error) },
    ),
  );
};

/** The server expects a number as the margin of a hedge. All other amounts are sent as texts. */
const expectsNumber = ({ orderType }: Bot, { type }: TransferRequest) =>
  orderType === ExchangeOrderType.gridV4FuturesHedgeGrid && type === TransferType.margin;

/**
 * Transfers money between the account and a running bot, and waits for the result. That can take minutes: `onAccepted` is called
 * as soon as the server has accepted the transfer. `limit` checks the amount before it is sent.
 *
 * By default, the transfer is sent even if another device has changed the bot meanwhile. If the form also displays values that the
 * user decides by, such as the liquidation price, pass a `BotWithPrecondition`, which checks that they are unchanged.
 */
export const transferOfBot = (
  bot: Bot & Partial<BotWithPrecondition>,
  request: TransferRequest,
  {
    limit,
    onAccepted,
    onOutcome,
  }: {
    limit?: Check;
    onAccepted?: () => void;
    onOutcome?: OutcomeReporter<TransferResult>;
  } = {},
): Promise<ChangeOutcome<TransferResult>> =>
  changeBot(
    { precondition: noPrecondition('moves the typed amount'), ...bot },
    `transfer/${request.type}`,
    request,
    async (requested, { check, send }) => {
      if (limit) await check(limit);
      const body = {
        ...requested,
        ...(expectsNumber(bot, requested) && { amount: Number(requested.amount) }),
      };
      const changeResponse = await send('transfer', body, { createsRecord: true });
      onAccepted?.();
      return waitForTransfer(transferResultOf(bot, changeResponse));
    },
    onOutcome,
  );
