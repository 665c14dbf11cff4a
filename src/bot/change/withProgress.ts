import { defer, finalize, type Observable } from 'rxjs';
import { ProgressHud, ProgressHUDMaskType } from '@/component/progress/ProgressHud';

/** Shows a progress indicator until the request ends. The page stays usable. */
export const withProgress = <Reply>(request: Observable<Reply>): Observable<Reply> =>
  defer(() => {
    ProgressHud.show(ProgressHUDMaskType.None);
    return request.pipe(finalize(ProgressHud.dismiss));
  });
