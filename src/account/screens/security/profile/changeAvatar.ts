import { EMPTY, finalize, switchMap, tap } from 'rxjs';
import { AccountAction } from '@/account/state/accountInfo';
import { dispatch } from '@/base/store/store';
import { $st } from '@/base/texts/translate';
import { commonPickImage, parsePickImageError } from '@/component/picture/commonPickImage';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { showErrorToast, toast } from '@/component/toast/toast';
import { sendAvatar } from './profileRequests';

const side = 512;
const options = {
  cropping: true,
  compressImageMaxWidth: side,
  compressImageMaxHeight: side,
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

/** Has the user choose a picture, and shows it as theirs from then on. */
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
