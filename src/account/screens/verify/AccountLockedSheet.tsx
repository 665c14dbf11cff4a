/*
 * Pushes a sheet onto the app's sheets from a plain function rather than a component, so the
 * caller hands in the translator and the date texts that hooks would otherwise supply.
 * `lockedText` builds the message from the failure, and also learns whether the locked action was
 * a sign-in.
 */
import { lockedText } from '@/account/errors/lockedText';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { navigate } from '@/base/route/navigation';
import type { Translate } from '@/base/texts/translate';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import type { DateTexts } from '@/network/date/DateFormatter';

/** Opens a sheet which explains that the account is locked after too many wrong attempts, and until when. */
export const AccountLockedSheet = (
  st: Translate,
  failure: unknown,
  action: VerifyCodeAction,
  dates: DateTexts,
) =>
  appSheet.push({
    content: (
      <SheetContentWrap
        title={st('account_locked_title')}
        content={lockedText(st, failure, action === VerifyCodeAction.login, dates)}
        cancelButton={st('dw_warning_contact')}
        onCancel={() => {
          // Support takes the cancel slot here, so `onCancel` leads to another page, while the
          // confirm button merely closes.
          appSheet.dismissAll();
          navigate('SupportPage');
        }}
        confirmButton={st('got_it_title')}
        onConfirm={appSheet.dismissAll}
      />
    ),
  });
