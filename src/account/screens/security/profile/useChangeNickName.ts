import { defer, map } from 'rxjs';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { AccountAction } from '@/account/state/accountInfo';
import { dispatch } from '@/base/store/store';
import { useBusy } from '@/change/busy';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { sendNickname } from './profileRequests';

/** Callbacks for the outcome. Not called if the user signs out in the meantime. */
interface Outcome {
  onChanged: () => void;
  /** `error` is undefined if the outcome is unknown. */
  onRejected: (error?: unknown) => void;
}

const lockKey = 'account/nickname';

/** Looks up the outcome after a lost response. `undefined` if the account has another nickname: `change` then repeats this. */
const findNickname = (nickname: string) =>
  defer(() => AccountManager.shared.hmAccount.getUserInfo()).pipe(
    map((user) => user.nickname === nickname || undefined),
  );

/** Changes the user's nickname. Allows one request at a time. */
export const useChangeNickName = () => {
  const isBusy = useBusy(lockKey);
  const changeNickName = (nickname: string, { onChanged, onRejected }: Outcome) =>
    void change({
      lockKey,
      kind: 'account.nickname',
      choice: { nickname },
      precondition: noPrecondition('a name replaces the last one, and nothing else'),
      steps: (choice, { send }) =>
        send(
          () => sendNickname(choice.nickname).pipe(map(() => true)),
          () => findNickname(choice.nickname),
        ),
      onOutcome: (outcome) => {
        if (outcome.status === 'accepted') {
          dispatch(AccountAction.refreshInfo, { nickname });
          onChanged();
        } else if (outcome.status === 'rejected') onRejected(outcome.error);
        else if (outcome.status === 'unknown') onRejected();
      },
    });
  return { isBusy, changeNickName };
};
