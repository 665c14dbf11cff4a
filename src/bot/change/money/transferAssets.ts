import { catchError, defer, forkJoin, map, type Observable, of, switchMap, take, throwError } from 'rxjs';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import {
  queryTransferRecordFromOlderService,
  queryTransferRecord,
} from '@/bot/detail/records/recordRequests';
import { type Data, toOptionalId } from '@/network/answer/fields';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import { type TransferRequest, transferProfit as startTransfer } from './fundRequests';

const isFinal = ({ status }: Data) => status === 'success' || status === 'error';

/** The server has accepted the transfer. Don't handle this error as a rejection: a retry would transfer the amount twice. */
const pendingError = { code: -1, message: 'The transfer is still under way', isUnknown: true };

/** Transfers of copy bots can be recorded by either of two services. If one fails, only records of the other are returned. */
export const transfersOf = (orderType: string, orderId: string, transferType?: string): Observable<Data[]> =>
  orderType === ExchangeOrderType.copy_bot
    ? forkJoin(
        [queryTransferRecord, queryTransferRecordFromOlderService].map((queryRecords) =>
          queryRecords(orderType, orderId, transferType).pipe(catchError(() => of([]))),
        ),
      ).pipe(map((lists) => lists.flat()))
    : queryTransferRecord(orderType, orderId, transferType);

/** Waits for the final record of a transfer, successful or not. Fails if there is none after 15 retries, or about two minutes. */
const queryOrderTransferRecordObservable = ({
  orderType,
  orderId,
  transfer_id,
  transfer_type,
}: {
  orderType: string;
  orderId: string;
  transfer_id: string;
  transfer_type?: string;
}): Observable<Data> =>
  requestWithRetry(
    () =>
      transfersOf(orderType, orderId, transfer_type).pipe(
        map((records) => {
          const record = records.find(
            (entry) => toOptionalId(entry.transfer_id) === transfer_id && isFinal(entry),
          );
          if (!record) throw pendingError;
          return record;
        }),
      ),
    { name: 'queryOrderTransferRecordObservable', maxRetryCount: 15 },
  );

export const BotTransferUtils = {
  queryOrderTransferRecordObservable,
  /**
   * Transfers funds into or out of a running bot and waits for the result. Emits the record of a failed transfer, too. Views call
   * `transferOfBot` instead.
   */
  transferAssetWithCheck: (
    orderType: string,
    orderId: string,
    request: TransferRequest,
    requestId?: string,
  ) =>
    defer(() => startTransfer(orderType, orderId, request, requestId)).pipe(
      take(1),
      switchMap(({ transfer_id }) =>
        queryOrderTransferRecordObservable({
          orderType,
          orderId,
          transfer_id,
          transfer_type: request.type,
        }).pipe(catchError(() => throwError(() => pendingError))),
      ),
    ),
};
