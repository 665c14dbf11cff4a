import { useState } from 'react';
import { dispatch } from '@/base/store/store';
import { AccountAction } from '../../../state/accountInfo';
import { sendNickname } from './profileRequests';

interface Outcome {
  onChanged: () => void;
  onRefused: (error: unknown) => void;
}

/** Gives the user another name, one attempt at a time. */
export const useChangeNickName = () => {
  const [isBusy, setBusy] = useState(false);
  const changeNickName = (nickname: string, { onChanged, onRefused }: Outcome) => {
    if (isBusy) return;
    setBusy(true);
    sendNickname(nickname).subscribe({
      next: () => {
        setBusy(false);
        dispatch(AccountAction.refreshInfo, { nickname });
        onChanged();
      },
      error: (error: unknown) => {
        setBusy(false);
        onRefused(error);
      },
    });
  };
  return { isBusy, changeNickName };
};
