import { catchError, map, type Observable, of } from 'rxjs';
import { dataOf, textOf } from '@/network/answer/fields';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { askForUser, question, rawToken } from '@/network/request/ask';

/** Proves to the help desk who the user is. Without it, the chat works all the same. */
export const askChatToken = (): Observable<string | undefined> =>
  askForUser(
    () =>
      question(`${getHostConfig().accountServiceHost}/user/support_chat_token`, {}, rawToken).pipe(
        map((reply) => textOf(dataOf(reply).jwt_token)),
      ),
    undefined,
  ).pipe(catchError(() => of(undefined)));
