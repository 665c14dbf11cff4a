import { ignoreElements, tap } from 'rxjs';
import { runEffect } from '@/base/store/store';
import { LANGUAGE_LOADED, type LanguageInfo } from '@/base/texts/localeData';
import { collect } from '@/network/report/collector';
import { AccountAction, type AccountInfo } from './accountInfo';

const addData = (data: object) => collect({ kind: 'attribution', name: 'additional_data', data });

/** Tells install attribution who the user is, and which language they read. */
export const appsFlyerMiddleware = () =>
  runEffect((actions) =>
    actions.pipe(
      tap(({ type, data }) => {
        if (type === AccountAction.init || type === AccountAction.signIn) {
          const { userId, uid } = data as AccountInfo;
          if (!userId || !uid) return;
          collect({ kind: 'attribution', name: 'customer_user_id', data: userId });
          addData({ userid: userId, uid });
        } else if (type === LANGUAGE_LOADED && data) addData({ locale: (data as LanguageInfo).locale });
      }),
      ignoreElements(),
    ),
  );
