import { catchError, defer, map, type Observable, switchMap, take, throwError } from 'rxjs';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import { type TransferRequest, transferProfit } from '../bots/botActions';
import { queryTransferRecord } from '../bots/botRecords';
import type { Data } from '../orders/fields';

const isFinal = ({ status }: Data) => status === 'success' || status === 'error';

/** The servers have taken the transfer: whoever takes this for a refusal moves the money twice. */
const underWay = { code: -1, message: 'The transfer is still under way', isUnknown: true };

/** What has become of a transfer, once that is known. */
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
      queryTransferRecord(orderType, orderId, transfer_type).pipe(
        map((records) => {
          const record = records.find((known) => known.transfer_id === transfer_id);
          if (!record || !isFinal(record)) throw underWay;
          return record;
        }),
      ),
    { name: 'queryOrderTransferRecordObservable', maxRetryCount: 15 },
  );

export const BotTransferUtils = {
  queryOrderTransferRecordObservable,
  /** Moves money into or out of a running bot, and waits until it has arrived or has failed: a failure is an answer. */
  transferAssetWithCheck: (orderType: string, orderId: string, request: TransferRequest, once?: string) =>
    defer(() => transferProfit(orderType, orderId, request, once)).pipe(
      take(1),
      switchMap(({ transfer_id }) =>
        queryOrderTransferRecordObservable({
          orderType,
          orderId,
          transfer_id,
          transfer_type: request.type,
        }).pipe(catchError(() => throwError(() => underWay))),
      ),
    ),
};
