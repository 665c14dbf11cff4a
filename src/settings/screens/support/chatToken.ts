import { catchError, map, type Observable, of } from 'rxjs';
import { toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { queryForUser, rawToken, sendQuery } from '@/network/request/requests';

/** Requests the token that identifies the user in the support chat. Undefined for guests and after errors, as it is optional. */
export const requestChatToken = (): Observable<string | undefined> =>
  queryForUser(
    () =>
      sendQuery(`${getHostConfig().accountServiceHost}/user/support_chat_token`, {}, rawToken).pipe(
        map((response) => toOptionalText(toRecordOrEmpty(response).jwt_token)),
      ),
    undefined,
  ).pipe(catchError(() => of(undefined)));
