import { defer, firstValueFrom, map } from 'rxjs';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { changeFutures, FutureAccountType } from '@/futures/requests';
import { AccountTradeType } from '@/network/edition/edition';
import { isRejection } from '@/network/request/isRejection';
import { accountLockKey } from './futuresAccount';

/** Emits true if the user has a futures account, else undefined, which `send` takes as "not found". */
const findAccount = () =>
  defer(() => AccountManager.shared.hmAccount.getUserInfo()).pipe(
    map(({ account_type_opened }) => account_type_opened?.includes(FutureAccountType) || undefined),
  );

/**
 * Opens the user's futures account, after they have passed a quiz about the risks. The cached trading tokens don't include it: the
 * caller has to renew them afterwards.
 */
export const registerManualAccount = (onOutcome: (outcome: ChangeOutcome) => void) =>
  change({
    lockKey: accountLockKey,
    kind: 'futures.openAccount',
    choice: FutureAccountType,
    precondition: noPrecondition('opens an account once'),
    steps: (_account, { send }) =>
      send(
        // Sent with the token for the spot account ("bot"), as there is none for the futures account yet.
        (requestId) =>
          changeFutures('/account/open', {}, { accountType: AccountTradeType.bot, requestId }).pipe(
            map(() => true),
          ),
        findAccount,
      ).catch(async (error: unknown) => {
        // The user may have opened it on another device during the quiz.
        if (isRejection(error) && (await firstValueFrom(findAccount()).catch(() => undefined))) return true;
        throw error;
      }),
    onOutcome,
  });
