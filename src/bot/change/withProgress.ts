import { defer, finalize, type Observable } from 'rxjs';
import { ProgressHud, ProgressHUDMaskType } from '@/component/progress/ProgressHud';

/** Shows a progress indicator during a request. It covers the screen only until the response arrives. */
export const withProgress = <Reply>(request: Observable<Reply>): Observable<Reply> =>
  defer(() => {
    ProgressHud.show(ProgressHUDMaskType.None);
    return request.pipe(finalize(ProgressHud.dismiss));
  });
