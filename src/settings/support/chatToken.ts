import { catchError, map, type Observable, of } from 'rxjs';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { askForUser, question, rawToken } from '@/trade_api/requests';

/** Proves to the help desk who the user is. Without it, the chat works all the same. */
export const askChatToken = (): Observable<string | undefined> =>
  askForUser(
    () =>
      question<{ jwt_token?: string }>(
        `${getHostConfig().accountServiceHost}/user/support_chat_token`,
        {},
        rawToken,
      ).pipe(map(({ jwt_token }) => jwt_token)),
    undefined,
  ).pipe(catchError(() => of(undefined)));
