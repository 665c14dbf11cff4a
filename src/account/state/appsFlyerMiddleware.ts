/*
 * Watches the store's actions and turns sign-ins, restored accounts and loaded languages into
 * attribution reports, without emitting actions of its own.
 */
import { ignoreElements, tap } from 'rxjs';
import { isAction, runEffect } from '@/base/store/store';
import { LANGUAGE_LOADED } from '@/base/texts/localeData';
import { collect } from '@/network/report/collector';
import { AccountAction } from './accountInfo';

const addData = (data: object) => collect({ kind: 'attribution', name: 'additional_data', data });

/** Reports the user's id and language for install attribution. */
export const appsFlyerMiddleware = () =>
  runEffect((actions) =>
    actions.pipe(
      tap((action) => {
        if (isAction(action, AccountAction.init, AccountAction.signIn)) {
          // `uid` is the public id, which users can copy.
          const { userId, uid } = action.data;
          // Both ids are required: `userId` '1' without `uid` reports nothing, and a later sign-in
          // with both sends the two reports below.
          if (!userId || !uid) return;
          collect({ kind: 'attribution', name: 'customer_user_id', data: userId });
          addData({ userid: userId, uid });
        } else if (isAction(action, LANGUAGE_LOADED) && action.data) addData({ locale: action.data.locale });
      }),
      ignoreElements(),
    ),
  );
