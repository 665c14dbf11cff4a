import { EMPTY, finalize, switchMap, tap } from 'rxjs';
import { AccountAction } from '@/account/state/accountInfo';
import { dispatch } from '@/base/store/store';
import { $st } from '@/base/texts/translate';
import { commonPickImage, parsePickImageError } from '@/component/picture/commonPickImage';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { showErrorToast, toast } from '@/component/toast/toast';
import { sendAvatar } from './profileRequests';

const maxSize = 512;
const options = {
  cropping: true,
  compressImageMaxWidth: maxSize,
  compressImageMaxHeight: maxSize,
  compressImageQuality: 0.8,
  includeBase64: true,
};

const upload = (jpeg: string) => {
  ProgressHud.show();
  return sendAvatar(jpeg).pipe(
    tap({ next: (avatar) => dispatch(AccountAction.refreshInfo, { avatar }), error: showErrorToast }),
    finalize(ProgressHud.dismiss),
  );
};

/** Lets the user select a picture, and uploads it as profile picture. */
export const changeAvatar = () =>
  commonPickImage(options, $st)
    .pipe(
      tap({ error: (error: unknown) => toast(parsePickImageError($st, error)) }),
      switchMap((picked) => {
        if (typeof picked === 'string') toast(picked);
        return typeof picked === 'object' && 'data' in picked && picked.data ? upload(picked.data) : EMPTY;
      }),
    )
    .subscribe({ error: () => undefined });
