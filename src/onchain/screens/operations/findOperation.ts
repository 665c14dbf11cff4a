import { firstValueFrom, map, type Observable } from 'rxjs';
import { CancelledSince, type SearchResult } from '@/change/change';
import { readRequestValue, saveRequestValue } from '@/change/recovery/requestValues';
import { toRecordOrEmpty } from '@/network/answer/fields';
import type { OperationChoices, OperationKind } from '@/onchain/operations/choices';
import {
  type AcceptedOperation,
  operationKinds,
  operationLockKey,
} from '@/onchain/operations/operationKinds';

// The history can lack an operation that the server has already received. So the app stores which requests the server has
// confirmed: a missing record then doesn't allow the user to send the operation again.

/** Saved with the id of each operation that the server has received. */
const receivedMark = 'taken';
const markReceived = (id: string) => saveRequestValue(operationLockKey, id, receivedMark);
const wasReceived = (id: string) => readRequestValue(operationLockKey, id) === receivedMark;

/** Searches the history after a lost response. If the result is `undefined`, the user can send the operation again. */
export const findAfterLostResponse = <Kind extends OperationKind>(
  kind: Kind,
  choice: OperationChoices[Kind],
  id: string,
): Observable<SearchResult<AcceptedOperation>> => {
  const { find }: (typeof operationKinds)[Kind] = operationKinds[kind];
  return find(choice, id).pipe(
    map((record) => {
      if (record === undefined && wasReceived(id))
        throw new Error('The history does not contain the accepted operation yet');
      return record;
    }),
  );
};

/** Finds an operation after the server has rejected its id as already known, with `error`: an earlier attempt has arrived. */
export const findReceived = async <Kind extends OperationKind>(
  kind: Kind,
  choice: OperationChoices[Kind],
  id: string,
  error: unknown,
): Promise<AcceptedOperation> => {
  const { find }: (typeof operationKinds)[Kind] = operationKinds[kind];
  await markReceived(id);
  const record = await firstValueFrom(find(choice, id)).catch(() => undefined);
  // `isUnknown`: handled like a lost response, so the app goes on searching.
  if (!record) throw { ...toRecordOrEmpty(error), isUnknown: true };
  // Operations that have failed or were cancelled are wrapped. Their field `ended` says so, and `runOperation` reports it.
  return record instanceof CancelledSince ? record.reply : record;
};
