import { defer, finalize, map, type Observable, of } from 'rxjs';
import { VerifiedRequest } from '@/change/change';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { type Fields, hosts } from '@/network/request/requests';
import { isRecord } from '@/network/values';
import type { ChangeDescription } from './changeDescription';
import { verifyCardAction } from './verification/verifyCardAction';

interface CardRequest<Result> {
  request: (id: string) => Observable<Result | VerifiedRequest<Result>>;
  startsWithVerification: boolean;
}

/**
 * Creates the request of a card change, for the function `send` of `change`. If the service requires a verification, `request` asks
 * the user for it, but sends nothing yet: it emits a `VerifiedRequest`, which `send` sends after it has repeated its checks.
 */
export const createCardRequest = <Choice, Result>(
  description: ChangeDescription<Choice, Result>,
  choice: Choice,
): CardRequest<Result> => {
  const body = description.body(choice);
  const post = (id: string, verification: Fields = {}) =>
    Network.post({
      url: `${hosts().straitsXHost}/${description.path(choice)}`,
      data: { ...body, ...verification },
      authType: AuthType.Access,
      // `true` sends no id. The service stores none for changes such as new limits, as repeating them does no harm.
      once: description.storesRequestId ? id : true,
    }).pipe(map((response) => description.parseResponse(isRecord(response) ? response : {}, choice)));

  const actionToVerify = description.verificationAction?.(choice);
  if (actionToVerify) {
    const verify = () => verifyCardAction(actionToVerify, body, (txn_id) => of(txn_id));
    return {
      request: (id) => verify().pipe(map((txn_id) => new VerifiedRequest(() => post(id, { txn_id })))),
      startsWithVerification: true,
    };
  }
  const postWithProgress = (id: string) =>
    defer(() => {
      ProgressHud.show();
      return post(id);
    }).pipe(finalize(ProgressHud.dismiss));
  return { request: postWithProgress, startsWithVerification: false };
};
