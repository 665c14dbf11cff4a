import { defer, finalize, type Observable } from 'rxjs';
import { ProgressHud, ProgressHUDMaskType } from '@/component/progress/ProgressHud';

/** Covers the screen only while it asks the servers: the user may go on meanwhile. */
export const withProgress = <Reply>(request: Observable<Reply>): Observable<Reply> =>
  defer(() => {
    ProgressHud.show(ProgressHUDMaskType.None);
    return request.pipe(finalize(ProgressHud.dismiss));
  });
